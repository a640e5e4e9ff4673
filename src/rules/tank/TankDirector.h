#pragma once

#include "proto/match.pb.h"
#include "rules/tank/TankObject.h"

namespace Corvane::Ironvale::Common {

namespace Entity {
class TankEntity;
}

// Makes battle tanks. Client and battle server have to come to the same numbers.
class TankDirector {
public:
    // None, and a line in the log, for a tank or level that the tables don't know. Throws std::runtime_error
    // when the imposed properties can't be read.
    static Ptr<TankObject> CreateTank(const Pb::PbBattleTank& tank);
    // What CreateTank needs for a tank of the player's inventory.
    static Ptr<Pb::PbBattleTank> CreateBattleTank(Entity::TankEntity& tank);
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankDirector;
