#pragma once

#include <cstdint>
#include <string>

#include "data/records/skills/BuffId.h"
#include "data/records/skills/EffectTypes.h"
#include "engine/core/Ptr.h"

namespace Corvane::Ironvale::Common {

class BuffHandler;

namespace Prototype {

struct BuffPrototype {
    std::string I18NBeginTips() const;
    std::string I18NEndTips() const;

    BuffId Id{};
    std::string Name;
    std::string Icon;
    std::string Type;
    std::string I18NDesc;
    std::string I18NName;
    BuffPileType PileType{};
    Common::EffectPos EffectPos{};
    std::string HandlerName; // no table fills it
    // The handler that was registered when the tables were loaded; the buff rules fill in a later one.
    Ptr<BuffHandler> Handler;
    bool NeedPeriodUpdate = false;
    std::int32_t TipsOrder = 0;
    std::string BeginEffect; // names of what is seen
    std::string EndEffect;
    std::string SustainedEffect;
    std::string SpecialEffect; // JSON object of replacements
};

} // namespace Prototype
} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::Prototype::BuffPrototype;
