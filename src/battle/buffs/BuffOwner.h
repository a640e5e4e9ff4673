#pragma once

#include "engine/core/Ref.h"
#include "rules/buffs/Buff.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::Battle {

// What the client's buff handlers have in common: whom they show a buff on.
struct BuffOwner {
    // None without a battle, and as long as the owner's tank isn't built.
    static Engine::Ref<Tank::GameTank> TankOf(const Buff& buff);
    static bool IsLocal(const Buff& buff);      // he plays on this client
    static bool IsPlayerTank(const Buff& buff); // and his tank is there

    // Hand the tank's record, as the buff has changed it, to the controllers. Nothing without a tank.
    static void ApplyTurretAndGun(const Buff& buff);
    static void ApplyEngine(const Buff& buff);
    static void ApplyRadar(const Buff& buff);
    static void ApplyAll(const Buff& buff);

    static void Blur(const Buff& buff, bool on); // the picture of the player whose tank it is, while it lives
};

} // namespace Client::Battle
