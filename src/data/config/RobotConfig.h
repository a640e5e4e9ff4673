#pragma once

#include <cstdint>
#include <string>
#include <unordered_set>
#include <vector>

#include "data/config/RecordLists.h"
#include "data/records/robots/RobotRecords.h"
#include "data/records/tanks/TankPrototype.h"

namespace Corvane::Ironvale::Common {

// The participants that no player drives: by id, by mode, by mode and room level.
class RobotConfig {
public:
    using ByType = OrderedMap<TankType, std::vector<Ptr<BattleRobot>>>;

    explicit RobotConfig(const RecordList<TankPrototype>& aiTanks);

    Ptr<BattleRobot> GetRobot(std::int32_t id) const; // none for an unknown id
    std::vector<std::string> GetRobotNames(std::int32_t count) const;
    // The tank types of a mode's robots; none when it has no robots on this room level.
    const std::unordered_set<TankType>* GetModelAiTankTypes(std::int32_t modelId,
                                                            std::int32_t roomLevel) const;
    ByType RandomRobots(std::int32_t modelId, std::int32_t roomLevel) const; // each list shuffled
    // "count" different robots of a mode, or all if there are fewer; empty, and a line in the log, for a mode
    // without robots.
    RecordList<BattleRobot> NewRandomRobots(std::int32_t modelId, std::int64_t count);

    RecordList<BattleRobot> Robots;
    RecordsById<RobotTank> RobotTankById;
    RecordGroups<BattleRobot> RobotByMode;
    RecordList<TankPrototype> AiTanks; // what robots may drive
    std::vector<std::int32_t> AiTankTypes;
    RecordGroups<TankPrototype, TankType> AiTankByType;
    std::vector<std::string> RobotNames; // nothing fills it

private:
    RecordsById<BattleRobot> _robotById;
    OrderedMap<std::string, ModelRobots> _robotsByModeBattleCnt;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::RobotConfig;
