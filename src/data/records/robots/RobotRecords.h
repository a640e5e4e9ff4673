#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "data/records/tanks/TankTypes.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/battle_object.pb.h"
#include "proto/match.pb.h"

namespace Corvane::Ironvale::Common {

struct RobotTankLevel {
    std::int64_t Level = 0;
    std::int64_t DecorationId = 0;
    std::string Crews; // nothing fills it
    Pb::PbTankModules OverridedProperties;
    Ptr<Pb::PbBattleTank> BattleTank; // with which a robot fights
};

// The tank that robots drive, by level.
struct RobotTank {
    // A level that the table lacks is made at the first call, without crew and changed properties.
    Ptr<Pb::PbBattleTank> GetBattleTank(std::int32_t level) { return GetBattleTankLevel(level)->BattleTank; }
    Ptr<RobotTankLevel> GetBattleTankLevel(std::int32_t level);

    std::int32_t Id = 0;
    std::int32_t TankId = 0;
    Prototype::TankType TankType{};
    std::vector<Ptr<RobotTankLevel>> SubTanks;
};

struct BattleRobot {
    std::int32_t Id = 0;
    std::string I18NName;
    std::int32_t BattleModeId = 0;
    Ptr<Common::RobotTank> RobotTank; // may be none
    std::int32_t Cups = 0;
    std::int32_t RoomLevel = 0;
};

// The robots of one mode and room level.
struct ModelRobots {
    static std::string GetKey(std::int32_t modelId, std::int32_t roomLevel);
    void AddRobot(const Ptr<BattleRobot>& robot);

    std::int32_t ModelId = 0;
    std::int32_t RoomLevel = 0;
    std::string Key; // GetKey of the two
    OrderedMap<Prototype::TankType, std::vector<Ptr<BattleRobot>>> RobotbyType;
    std::unordered_set<Prototype::TankType> AiTankTypes;
};

namespace Prototype {

// First and second halves of names; any two make a name.
struct RandomNamePrototype {
    std::vector<std::string> SurName;
    std::vector<std::string> LastName;
};

} // namespace Prototype
} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BattleRobot;
using Corvane::Ironvale::Common::ModelRobots;
using Corvane::Ironvale::Common::RobotTank;
using Corvane::Ironvale::Common::RobotTankLevel;
using Corvane::Ironvale::Common::Prototype::RandomNamePrototype;
