/*
 * Turns the crew tables into plain values for the cards: the career's key, the skill's unlock
 * level, and what a given level grants. Lookups that parse table texts go through OrNothing, so a
 * malformed text costs one value and not the whole card.
 */
#include "ui/hall/crew/CrewLevel.h"

#include <stdexcept>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Crew {

namespace {

template <class Read>
auto OrNothing(const CrewPrototype& crew, const Read& read) -> std::decay_t<decltype(read())> {
    // Catches std::invalid_argument alone; other exceptions pass through. The empty result is a
    // null pointer or 0, depending on what the reader returns, and callers treat it as absent.
    try {
        return read();
    } catch (const std::invalid_argument& wrong) {
        Engine::EngineLog::Error("Crew member {0}: {1}", crew.Id, wrong.what());
        return {};
    }
}

} // namespace

std::string CareerKey(const CrewPrototype& crew) {
    switch (crew.Type()) {
    case CrewType::CrewConductor: return "CrewConductor";
    case CrewType::CrewGunner: return "CrewGunner";
    case CrewType::CrewDriver: return "CrewDriver";
    case CrewType::CrewLoader: return "CrewLoader";
    }
    return {};
}

std::string CareerKey(std::string_view subFamily) {
    if (subFamily == "crew_conductor") return "CrewConductor";
    if (subFamily == "crew_gunner") return "CrewGunner";
    if (subFamily == "crew_driver") return "CrewDriver";
    if (subFamily == "crew_loader") return "CrewLoader";
    return {};
}

CrewSkill::CrewSkill(const CrewPrototype& crew) {
    // Without a result both fields stay 0, so IsLockedAt is false from level 0 upwards.
    if (const Ptr<IntTuple> own = OrNothing(crew, [&] { return crew.UnlockSkillLevel(); }))
        unlockLevel = own->Item1, id = own->Item2;
}

std::int32_t CrewSkill::RisesAt(const CrewPrototype& crew, std::int32_t skillLevel) {
    return OrNothing(crew, [&] { return crew.GetUpgradeSkillLevel(skillLevel); });
}

CrewLevel::CrewLevel(const CrewPrototype& crew, std::int32_t level) {
    const Ptr<SubCrewPrototype>& record = crew.NearestSubCrew(level);
    modifiers = record->Modifiers();
    if (const Ptr<IntTuple> granted = OrNothing(crew, [&] { return record->UnlockableSkill(); }))
        skill = *granted;
    const Ptr<SkillFigures> all =
        ClientUtil::GetSkillDic(ConfigManager::Instance()->GetLocalization(record->I18NUpgrade));
    // Searches by the crew member's own skill id, because the id in "skill" is still 0 before the
    // unlock. The found list belongs to "all" and is therefore copied.
    const std::vector<UISkillDes>* own = all ? all->Find(CrewSkill(crew).id) : nullptr;
    if (own) figures = *own;
}

} // namespace Client::UI::Crew
