#pragma once

#include <cstdint>

#include "rules/buffs/Buff.h"
#include "rules/buffs/ModuleBuffs.h"

// Broken parts and stunned crews on the client: the tank's controllers are told, and its player sees and
// hears it.
namespace Client::Battle {

// A track is broken. The tank moves again once both are whole.
class ClientSuspensionBreakdownHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
    void OnPlayFX(Buff& /*buff*/) override {} // the track shows it
    void OnEndFX(Buff& /*buff*/) override {}
};

class ClientGunbreakdownBreakdownHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientEngineBreakdownHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientRotatorBreakdownHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientDeviceBreakdownHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

class ClientStunHandler : public BreakdownHandler {
public:
    void OnStart(Buff& buff, std::int64_t now) override;
    void OnEnd(Buff& buff, std::int64_t now) override;
};

} // namespace Client::Battle
