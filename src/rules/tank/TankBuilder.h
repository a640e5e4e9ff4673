#pragma once

#include "proto/match.pb.h"
#include "rules/tank/TankObject.h"

namespace Corvane::Ironvale::Common {

// Builds one tank, once: from the tables, then changed by its decoration, then by its crew, then by what the
// server imposes. The order decides which value wins.
class TankBuilder {
public:
    explicit TankBuilder(const Pb::PbBattleTank& battleTank) : _battleTank(battleTank) {}

    Ptr<TankObject> GetTank(); // see TankDirector

    // Its steps.
    void SetGeneral(const Ptr<TankComponentPrototype>& component);
    void SetHull(const Ptr<TankComponentPrototype>& component);
    void SetTurret(const Ptr<TankComponentPrototype>& component);
    void SetSuspension(const Ptr<TankComponentPrototype>& component);
    void SetGun(const Ptr<TankComponentPrototype>& component);
    void SetComponent(const Ptr<TankComponentPrototype>& component);
    void SetDecoration(std::int32_t decorationId);
    void SetTankCrewsProperty();
    void OverridedProperties();

private:
    void Apply(const std::vector<PropertyModifier>& modifiers);

    const Pb::PbBattleTank& _battleTank;
    Ptr<TankObject> _tank;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankBuilder;
