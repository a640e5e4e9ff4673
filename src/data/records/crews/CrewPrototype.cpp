/*
 * Turns the JSON texts of crew members into skills and modifiers when they are first asked for,
 * and finds crew levels by number or by skill. The Init methods keep what they read in mutable
 * members, so the first call of a const getter changes the object. A wrong skill text throws to
 * the caller, whereas a wrong modifier text is only logged.
 */
#include "data/records/crews/CrewPrototype.h"

#include <stdexcept>

#include "data/config/JsonReading.h"
#include "data/records/crews/Modifiers.h"
#include "foundation/logging/Log.h"

namespace Corvane::Ironvale::Common::Prototype {

namespace {

// None for an empty list.
Ptr<IntTuple> ParsePair(std::string_view text, std::size_t first, std::size_t second) {
    const Json list = ParseJsonList(text);
    if (list.empty()) return nullptr;
    return MakePtr<IntTuple>(IntTuple{JsonWhole(list, first), JsonWhole(list, second)});
}

} // namespace

std::vector<PropertyModifier> ParseModifiers(std::string_view text) {
    std::vector<PropertyModifier> modifiers;
    for (const Json& entry : ParseJson(text))
        modifiers.emplace_back(JsonWhole(entry, 0), JsonWhole(entry, 1),
                               static_cast<ValueType>(JsonWhole(entry, 2)), JsonFloat(JsonAt(entry, 3)));
    return modifiers;
}

void SubCrewPrototype::InitSkill() const {
    // A text of [2, 901] gives Item1 901 and Item2 2.
    unlockableSkill = ParsePair(UnlockableSkillStr, 1, 0); // the table has the skill's level first
}

Ptr<IntTuple> SubCrewPrototype::UnlockableSkill() const {
    // None also stands for not read yet, so a level without a skill parses its text at every call.
    if (!unlockableSkill) InitSkill();
    return unlockableSkill;
}

void SubCrewPrototype::InitAttributes() const {
    // Set before parsing, so that a wrong text leaves an empty list for Modifiers to dereference
    // and is logged once, not at every call.
    modifiers = MakePtr<std::vector<PropertyModifier>>();
    try {
        *modifiers = ParseModifiers(Attributes);
    } catch (const std::invalid_argument& wrong) {
        logger->ErrorFormat("Changes of a crew member's level {0}: {1}", Level, wrong.what());
    }
}

const std::vector<PropertyModifier>& SubCrewPrototype::Modifiers() const {
    if (!modifiers) InitAttributes();
    return *modifiers;
}

// Unlike a level's skill, this pair keeps the order of the text: crew level in Item1, skill id in
// Item2.
void CrewPrototype::InitUnlockSkillLevel() const { unlockSkillLevel = ParsePair(UnlockSkillStr, 0, 1); }

Ptr<IntTuple> CrewPrototype::UnlockSkillLevel() const {
    if (!unlockSkillLevel) InitUnlockSkillLevel();
    return unlockSkillLevel;
}

Ptr<SubCrewPrototype> CrewPrototype::GetSubCrew(std::int32_t level) const {
    if (!HasLevel(UpgradeableCrews, level))
        throw std::out_of_range("crew member " + std::to_string(Id) + " has no level " +
                                std::to_string(level));
    return UpgradeableCrews[static_cast<std::size_t>(level) - 1];
}

std::int32_t CrewPrototype::GetUpgradeSkillLevel(std::int32_t skillLevel) const {
    // For skillLevel 2 this looks for Item2 == 3; the lowest such crew level wins, as level 1
    // comes first.
    for (const Ptr<SubCrewPrototype>& crew : UpgradeableCrews)
        if (const Ptr<IntTuple> skill = crew->UnlockableSkill(); skill && skill->Item2 == skillLevel + 1)
            return crew->Level;
    return 0;
}

} // namespace Corvane::Ironvale::Common::Prototype
