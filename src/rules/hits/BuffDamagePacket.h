#pragma once

#include <cstdint>

#include "engine/core/Ptr.h"
#include "rules/buffs/Buff.h"

// What one tick of a buff did to a tank's health, for those who show it. A debuff took the health, any other
// buff gave it.
struct BuffDamagePacket {
    std::int64_t AttackPlayerId = 0;      // who caused the buff
    std::int64_t UnderAttackPlayerId = 0; // who has it
    std::int32_t WeaponType = 0;          // always 99, as for ramming
    std::int32_t Damage = 0;              // never negative
    Ptr<Buff> buff;
};
