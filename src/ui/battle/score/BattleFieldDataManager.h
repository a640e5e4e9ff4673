#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "proto/battle_event.pb.h"
#include "ui/battle/score/BattleFieldData.h"

namespace Client::UI::Battle {

// Keeps the score of every participant while the battle runs, for the scoreboard. The client counts by
// itself; the battle server's snapshots put it right.
//
//              totleKillNum                          totleDeadNum
//     base     damage to buildings                   -
//     hunt     points of the tanks he destroyed      deaths
//     others   tanks he destroyed                    deaths
class BattleFieldDataManager {
public:
    static BattleFieldDataManager& Instance();

    Ptr<BattleFieldData> GetBattleFieldDataById(std::int64_t playerId) const; // none before he is mentioned
    void ClearBattleFieldData();                                              // the battle is over

    // Takes the scores of a snapshot. Statistics that are missing are 0.
    void UpdateServiceBattleFieldData(std::int32_t mode,
                                      const google::protobuf::RepeatedPtrField<Pb::PbPlayerState>& states);
    void ServiceBattleFieldData(std::int32_t mode, std::int64_t playerId, std::int32_t first,
                                std::int32_t second);

    // Counts a death. "respawnAt" is when the victim is back, "point" how many points he had.
    void SetBattleFieldBattleReportData(std::int32_t mode, std::int64_t attacker, std::int64_t victim,
                                        std::int64_t respawnAt, std::int32_t point);
    void SetBattleFieldRespawnData(std::int64_t playerId); // he is back, maybe early
    // Counts damage to a building or the boss.
    void SetBattleFieldBattleReportData(std::int32_t mode, std::int64_t attacker, std::int32_t damage);

    // A tank enters or leaves a circle that sides can take.
    void SetCaptureModeEnterCircleData(std::int32_t circle, std::int64_t playerId);
    void SetCaptureModeExitCircleData(std::int32_t circle, std::int64_t playerId);

private:
    BattleFieldData& Row(std::int64_t playerId); // made when there is none
    void ServiceHuntModeData(std::int64_t playerId, std::int32_t first, std::int32_t second);
    void SericeBossModeData(std::int64_t playerId, std::int32_t first, std::int32_t second);
    void SericeCaptureModeData(std::int64_t playerId, std::int32_t first, std::int32_t second);

    void SetHuntModeBattleFieldData(std::int64_t attacker, std::int64_t victim, std::int64_t respawnAt,
                                    std::int32_t point);
    void SetSurvivalModeBattleFieldData(std::int32_t mode, std::int64_t attacker, std::int64_t victim,
                                        std::int64_t respawnAt, std::int32_t point);
    void SetModeBattleFieldDeadData(std::int64_t playerId, std::int64_t respawnAt);
    void StatisticsUnderAttackData(std::int64_t victim, std::int64_t respawnAt);
    static bool CheckTeamIsAllDead(std::int64_t alliance);

    void AddCirclePointDic(std::int32_t circle, std::int64_t playerId);
    bool OnPlayerExitCircle(std::int32_t circle, std::int64_t playerId); // false when he wasn't there
    void RemovePlayerExitCircleDead(std::int64_t playerId);

    std::vector<Ptr<BattleFieldData>> battleFieldDatas;
    Engine::OrderedMap<std::int32_t, std::vector<std::int64_t>> circlePlayerIdDic; // who is in which circle
};

} // namespace Client::UI::Battle
