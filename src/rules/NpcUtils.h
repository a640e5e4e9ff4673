#pragma once

#include <cstdint>

#include "data/records/robots/RobotRecords.h"
#include "rules/BattlePlayer.h"

namespace Corvane::Ironvale::Common {

// Makes participants that no player drives.
class NpcUtils {
public:
    static bool IsNpcPlayer(std::int64_t playerId) { return playerId == -20'000; }

    // The record of a robot in a seat. Throws NoneError for a robot without a tank.
    static Ptr<Pb::PbBattlePlayer> CrateNpc(const BattleRobot& robot, std::int64_t npcId,
                                            std::int32_t alliance, std::int32_t level, std::int32_t avatar);
    // A computer player that the battle server announced. None, and a line in the log, when the tables don't
    // know its robot or the robot's tank.
    static Ptr<BattlePlayer> CrateNpc(const Pb::PbNpcPlayer& npc);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::NpcUtils;
