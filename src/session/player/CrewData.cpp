/*
 * Joins the player's inventory with the crew configuration to tell which members he owns and which
 * he can upgrade. The red dot count runs the upgrade check over the configured members, and that
 * check needs the owned record and enough of both prices.
 */
#include "session/player/CrewData.h"

#include "data/config/ConfigManager.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"

using Client::UI::MainUIMenuManager;

Ptr<Pb::PlayerCrew> CrewData::GetPlayerCrewDataById(std::int32_t crewId) const {
    const Ptr<CrewEntity> crew = PlayerData::Instance().ItemEntities->GetCrew(crewId);
    return crew ? crew->PlayerCrew() : nullptr;
}

std::int32_t CrewData::GetUpgradeMaterialCount(const CrewPrototype& crew) const {
    return PlayerData::Instance().ItemEntities->GetItemCount(crew.UpgradeMaterial);
}

bool CrewData::IsCanLevelUp(const CrewPrototype& crew) const {
    const Ptr<Pb::PlayerCrew> owned = GetPlayerCrewDataById(crew.Id);
    if (!owned || owned->level() >= crew.MaxLevel || !crew.UpgradedConfig) return false;
    // Costs are looked up by the level to be reached: a member at level 3 needs the entry for 4.
    // Without an entry there is no upgrade.
    const Ptr<ItemUpgradedCost> cost = crew.UpgradedConfig->GetConfig(owned->level() + 1);
    return cost && PlayerData::Instance().ItemEntities->GetItemCount(cost->Cost.id()) >= cost->Cost.value() &&
           GetUpgradeMaterialCount(crew) >= cost->ItemCount;
}

std::int32_t CrewData::GetCrewRedDot() const {
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::Crew, false)) return 0;
    std::int32_t count = 0;
    // The bool adds 1 or 0. Members he doesn't own fail the check and add nothing.
    for (const Ptr<CrewPrototype>& crew : ConfigManager::Instance()->Crews())
        count += IsCanLevelUp(*crew);
    return count;
}

RecordList<Pb::PlayerCrew> CrewData::GetHaveCrewList() const {
    RecordList<Pb::PlayerCrew> crews;
    for (const auto& [id, crew] : PlayerData::Instance().ItemEntities->CrewDict())
        crews.push_back(crew->PlayerCrew());
    return crews;
}
