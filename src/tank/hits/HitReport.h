#pragma once

#include <cstdint>

#include "battle/projectiles/ProjectileBase.h"
#include "engine/core/Math.h"
#include "engine/core/Ptr.h"
#include "proto/battle_event.pb.h"
#include "rules/tank/TankGunModule.h"

namespace Client::Tank {

// What the client that simulates a struck object tells the battle server, which works out the damage.
struct HitReport {
    // The weapon that fired the projectile. None, and a line in the log, when the shooter or his weapon isn't
    // known here; nothing is reported then.
    static Ptr<TankGunModule> WeaponOf(const Battle::ProjectileBase& bullet);

    // Begins a report: who hit whom, with what and where.
    static Pb::UnderAttackPacket Begin(const Battle::ProjectileBase& bullet, std::int64_t victim,
                                       const Engine::Vector3& point);
    static void Send(const Pb::UnderAttackPacket& report);

    static void Write(Pb::PbPoint& point, const Engine::Vector3& value);
};

} // namespace Client::Tank
