/*
 * Builds the localisation keys of a buff's begin and end texts by putting its Id into fixed
 * patterns.
 */
#include "data/records/skills/BuffPrototype.h"

#include "engine/core/Format.h"

namespace Corvane::Ironvale::Common::Prototype {

std::string BuffPrototype::I18NBeginTips() const { return Engine::Format("Buff_Begin_Tips_{0}", Id); }

std::string BuffPrototype::I18NEndTips() const { return Engine::Format("Buff_End_Tips_{0}", Id); }

} // namespace Corvane::Ironvale::Common::Prototype
