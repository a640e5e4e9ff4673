#pragma once

#include <cstdint>

#include "battle/buffs/BuffOwner.h"
#include "rules/buffs/DamageBuffs.h"
#include "rules/buffs/ModuleBuffs.h"
#include "rules/buffs/PropertyBuffs.h"

// Buffs that change what a tank can do, on the client: the rules change the tank's record, and these handlers
// tell its controllers.
namespace Client::Battle {

struct ClientBuffAccuracyHandler : BuffAccuracyHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientBuffCounterattackHandler : BuffCounterattackHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientBuffStableDrivingHandler : BuffStableDrivingHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientBuffToTurnToHandler : BuffToTurnToHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientEnhanceFireControl : EnhanceFireControlHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientHesojinPropellant : HesojinPropellantHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientIncrMainShellRangeDamageHandler : IncrMainShellRangeDamageHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientSurplusPropellantHandler : SurplusPropellantHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClinetBuffAccelerateHandler : BuffAccelerateHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyTurretAndGun(buff); }
};

struct ClientBuffAttackHandler : BuffAttackHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyEngine(buff); }
};

struct ClientEnhanceEngine : EnhanceEngineHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyEngine(buff); }
};

struct ClientSlowDownHandler : BuffSlowDownHandler {
    void OnChanged(Buff& buff) override;
};

struct ClientBuffUpdateInvisibilityHandler : BuffUpdateInvisibilityHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyRadar(buff); }
};

struct ClientDebuffInvisibilityHandler : DebuffInvisibilityHandler {
    void OnChanged(Buff& buff) override { BuffOwner::ApplyRadar(buff); }
};

// The player also sees covered enemies, as through a heat camera.
class ClientBuffEnhanceViewHandler : public BuffEnhanceViewHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;

protected:
    void OnChanged(Buff& buff) override { BuffOwner::ApplyRadar(buff); }
};

// A laser hits the tank: its player can't see well.
class ClientLaserBlindingHandler : public LaserBlindingHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;

protected:
    void OnChanged(Buff& buff) override;
};

// A reload that is under way becomes shorter or longer, too.
class ClientIncrLoadingSpeed : public IncrLoadingSpeedHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

// Energy (1002) only changes how much health a tank can have, so showing that is enough; all others change
// how it drives and fights.
class ClientModifyPropertiesHandler : public ModifyPropertiesHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientDebuffWheelBreakdown : public ClientModifyPropertiesHandler {
public:
    void OnEnd(Buff& buff, std::int64_t now) override;
};

// While it lasts, neither driving nor turning widens the gun's cone.
class ClientBallisticComputer : public BuffHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

// Shows a sign over a tank whose weak side is known.
class ClientModifyDamageHandler : public ModifyDamageHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

} // namespace Client::Battle
