#pragma once

#include <cstdint>
#include <vector>

#include "battle/NotYet.h"
#include "proto/battle_event.pb.h"
#include "rules/BattlePlayer.h"

namespace Client::UI::Battle {

// Announces streaks, survivors and the damage to bases.
class KillTipsManager {
public:
    static KillTipsManager& Instance() {
        static KillTipsManager instance;
        return instance;
    }

    void InitData() { NotYet("KillTipsManager.InitData"); }
    void UpdateKillTips(const Pb::BattleReportChanged&) { NotYet("KillTipsManager.UpdateKillTips"); }
    // The last side's players when a single player is left, else none.
    void UpdateSurvivalModelTips(std::int32_t, std::int32_t, const std::vector<Ptr<BattlePlayer>>&) {
        NotYet("KillTipsManager.UpdateSurvivalModelTips");
    }
    void SetBaseModeHurtTips(std::int64_t, std::int64_t, std::int32_t) {
        NotYet("KillTipsManager.SetBaseModeHurtTips");
    }
};

} // namespace Client::UI::Battle
