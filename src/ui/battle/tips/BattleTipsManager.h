#pragma once

#include <cstdint>
#include <vector>

#include "battle/NotYet.h"
#include "engine/core/Value.h"

namespace Client::UI::Battle {

// Queues the short notices of a battle.
class BattleTipsManager {
public:
    // The lower number is shown first.
    enum class TipType : std::int32_t {
        KillTips = -10,
        SurvivalModel = -8,
        BaseMode = -6,
        FinalityKill = -5,
        DeadReson = 1,  // Pb::DeadReason
        WeaponType = 2, // Pb::BreakdownType, int32 weapon type
        LockTank = 10,
        BuffBegin = 11,
        BuffEnd = 12,
        ReleaseSkill = 13, // int32 skill
        SkillError = 15,   // string
        SelfBaseOpen = 16,
        EnemyBaseOpen = 17,
        GenerealText = 18, // string
        None = 9999,
    };

    static BattleTipsManager& Instance() {
        static BattleTipsManager instance;
        return instance;
    }

    void AddBattleTipsInQuene(TipType, const std::vector<Value>&) {
        NotYet("BattleTipsManager.AddBattleTipsInQuene");
    }
};

} // namespace Client::UI::Battle
