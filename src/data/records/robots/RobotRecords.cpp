/*
 * Finds or makes the tank a robot drives at a level, and groups robots by tank type.
 */
#include "data/records/robots/RobotRecords.h"

#include <algorithm>

namespace Corvane::Ironvale::Common {

Ptr<RobotTankLevel> RobotTank::GetBattleTankLevel(std::int32_t level) {
    const auto known = std::ranges::find(SubTanks, level, [](const auto& tank) { return tank->Level; });
    if (known != SubTanks.end()) return *known;
    const Ptr<RobotTankLevel> made = MakePtr<RobotTankLevel>();
    // GetBattleTank reads BattleTank from the result, so a made level needs one too.
    made->Level = level;
    made->BattleTank = MakePtr<Pb::PbBattleTank>();
    Pb::PlayerTank& tank = *made->BattleTank->mutable_player_tank();
    tank.set_id(Id);
    tank.set_prototype_id(TankId);
    tank.set_level(level);
    // Kept, so that later calls for this level share the same object.
    SubTanks.push_back(made);
    return made;
}

std::string ModelRobots::GetKey(std::int32_t modelId, std::int32_t roomLevel) {
    // The dash keeps 1 and 23 ("1-23") apart from 12 and 3 ("12-3").
    return std::to_string(modelId) + '-' + std::to_string(roomLevel);
}

void ModelRobots::AddRobot(const Ptr<BattleRobot>& robot) {
    if (!robot->RobotTank) return; // without a tank the robot has no type
    RobotbyType[robot->RobotTank->TankType].push_back(robot);
    AiTankTypes.insert(robot->RobotTank->TankType);
}

} // namespace Corvane::Ironvale::Common
