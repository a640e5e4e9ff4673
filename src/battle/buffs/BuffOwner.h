#pragma once

#include "engine/core/Ref.h"
#include "rules/buffs/Buff.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::Battle {

// What the client's buff handlers have in common: whom they show a buff on.
struct BuffOwner {
    // None without a battle, or until the owner's tank is built.
    static Engine::Ref<Tank::GameTank> TankOf(const Buff& buff);
    static bool IsLocal(const Buff& buff);      // the owner plays on this client
    static bool IsPlayerTank(const Buff& buff); // his tank is there, and is the player's own

    // Tell the tank's controllers what the buff changed in its record. They do nothing without a tank.
    static void ApplyTurretAndGun(const Buff& buff);
    static void ApplyEngine(const Buff& buff);
    static void ApplyRadar(const Buff& buff);
    static void ApplyAll(const Buff& buff);

    static void Blur(const Buff& buff, bool on); // the player's own picture, while his tank lives
};

} // namespace Client::Battle
