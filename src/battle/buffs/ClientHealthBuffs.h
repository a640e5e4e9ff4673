#pragma once

#include <cstdint>

#include "rules/buffs/Buff.h"
#include "rules/buffs/HealthBuffs.h"

// Buffs that take or give something at every tick, as the client has them: each tick is shown over the tank,
// and on the panel of its player.
namespace Client::Battle {

class ClientFireHandler : public DebuffFireHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnUpdate(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
    void OnPlayFX(Buff& /*buff*/) override {} // the tank itself burns
    void OnEndFX(Buff& /*buff*/) override {}
};

class ClientBloodLossHandler : public BloodLossHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnUpdate(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientBloodIncrHandler : public IncrHealthHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientRestoreHealth : public RestoreHealthHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientBuffDroneHandler : public BuffDroneHandler {
public:
    void OnUpdate(Buff& buff, std::int64_t now) override;
};

} // namespace Client::Battle
