/*
 * Answers where the storm's circle lies, from the battle's record and the scale that
 * DropOutManager holds at the moment. Nothing is kept between calls, so the answers follow the
 * wall as it moves. Without a storm Radius is empty, IsAt is false and ShelterNear returns the
 * point unchanged.
 */
#include "battle/field/Storm.h"

#include "battle/field/DropOutManager.h"
#include "data/config/ConfigManager.h"
#include "rules/StormShelter.h"
#include "session/player/PlayerData.h"
#include "tank/fire/Ballistics.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::Battle {

Engine::Vector3 Storm::Center() {
    const ConfigManager& tables = *ConfigManager::Instance();
    const Ptr<BattlePrototype> battle = tables.GetBattle(PlayerData::Instance().BattleId);
    return ClientExtensions::ToVector3(tables.GetScene(ClientUtil::GetModeSeceneId(battle))->Center);
}

std::optional<float> Storm::Radius() {
    const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(PlayerData::Instance().BattleId);
    if (!battle || !battle->StormCircleConfig) return std::nullopt;
    // The scale is a share of the first radius: 0.5 with an InitRadius of 300 gives 150. Without a
    // manager the full circle counts.
    const float scale = DropOutManager::Instance ? DropOutManager::Instance->CurStromScale() : 1;
    return scale * battle->StormCircleConfig->InitRadius;
}

bool Storm::IsAt(const Engine::Vector3& point, float within) {
    const std::optional<float> radius = Radius();
    // With a radius of 100 and a margin of 10, a point 95 from the center counts as reached, one
    // at exactly 90 doesn't.
    return radius && Tank::FlatDistance(point, Center()) > *radius - within;
}

Engine::Vector3 Storm::ShelterNear(const Engine::Vector3& point) {
    const std::optional<float> radius = Radius();
    return radius ? StormShelter(point, Center(), *radius) : point;
}

} // namespace Client::Battle
