#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "proto/battle_event.pb.h"

namespace Client::UI::Battle {

// Keeps the score of every player while the battle runs.
class BattleFieldDataManager {
public:
    static BattleFieldDataManager& Instance() {
        static BattleFieldDataManager instance;
        return instance;
    }

    void ClearBattleFieldData() {}
    void UpdateServiceBattleFieldData(std::int32_t,
                                      const google::protobuf::RepeatedPtrField<Pb::PbPlayerState>&) {
        NotYet("BattleFieldDataManager.UpdateServiceBattleFieldData");
    }
    // A death: attacker, victim, when he is back, his points before.
    void SetBattleFieldBattleReportData(std::int32_t, std::int64_t, std::int64_t, std::int64_t,
                                        std::int32_t) {
        NotYet("BattleFieldDataManager.SetBattleFieldBattleReportData");
    }
    // Damage to a base or the boss.
    void SetBattleFieldBattleReportData(std::int32_t, std::int64_t, std::int32_t) {
        NotYet("BattleFieldDataManager.SetBattleFieldBattleReportData");
    }
};

} // namespace Client::UI::Battle
