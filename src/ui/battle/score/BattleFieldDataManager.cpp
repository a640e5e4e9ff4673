/*
 * Keeps one row for each participant and feeds it from two sides: reports of deaths, damage and
 * circles add to it, while snapshots overwrite its counts. On both ways the mode decides which
 * field a number goes to. A stay in a circle is open while enterCircleTime is above 0 and goes
 * into circleTime when it ends, by leaving or by death. After an update TellChange lets the
 * display know.
 */
#include "ui/battle/score/BattleFieldDataManager.h"

#include <algorithm>
#include <cmath>

#include "battle/session/BattleManager.h"
#include "engine/core/Sandbox.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/util/Numbers.h"
#include "session/service/OnlineManager.h"

namespace Client::UI::Battle {

namespace {

void Add(std::int32_t& sum, std::int32_t more) { sum = SaturatingSum(sum, more); }

// A player who destroys a teammate, or himself, gets nothing for it.
bool Scores(std::int64_t attacker, std::int64_t victim) {
    // Without a battle manager nobody can be asked about alliances, so then only destroying
    // oneself is left out.
    return attacker != victim &&
           !(BattleManager::Instance && BattleManager::Instance->IsPlayersTheSameAlliacne(attacker, victim));
}

// Carries no arguments, so an observer has to fetch the rows itself.
void TellChange() { NotificationCenter::DefaultCenter().PostNotification("UI_FlushBattleFieldData"); }

} // namespace

BattleFieldDataManager& BattleFieldDataManager::Instance() {
    static BattleFieldDataManager _instance;
    return Engine::Sandbox::Own(_instance);
}

Ptr<BattleFieldData> BattleFieldDataManager::GetBattleFieldDataById(std::int64_t playerId) const {
    const auto row = std::ranges::find(battleFieldDatas, playerId, &BattleFieldData::playerId);
    return row == battleFieldDatas.end() ? nullptr : *row;
}

// The list holds pointers, so the returned reference stays valid when further rows make the vector
// grow, but not beyond ClearBattleFieldData.
BattleFieldData& BattleFieldDataManager::Row(std::int64_t playerId) {
    if (const Ptr<BattleFieldData> row = GetBattleFieldDataById(playerId)) return *row;
    const Ptr<BattleFieldData> row = MakePtr<BattleFieldData>();
    row->playerId = playerId;
    battleFieldDatas.push_back(row);
    return *row;
}

// Also empties the circles: players who are still in one must not be there in the next battle.
void BattleFieldDataManager::ClearBattleFieldData() {
    battleFieldDatas.clear();
    circlePlayerIdDic = {};
}

// --- snapshots

void BattleFieldDataManager::UpdateServiceBattleFieldData(
    std::int32_t mode, const google::protobuf::RepeatedPtrField<Pb::PbPlayerState>& states) {
    // In the other modes a second value isn't taken as a score, even if the server sends one.
    const bool hasTwo =
        mode == BattleModeId::Hunt || mode == BattleModeId::Boss || mode == BattleModeId::Capture;
    for (const Pb::PbPlayerState& state : states) {
        BattleFieldData& row = Row(state.player_id());
        // A destroyed player without a respawn time is out for good. He needs -1, since 0 is what
        // SetBattleFieldRespawnData stores for one who is back.
        row.spawnAt = state.destroyed() && state.respawn_at() == 0 ? -1 : state.respawn_at();
        // The report of his death may have been missed.
        if (state.destroyed()) RemovePlayerExitCircleDead(state.player_id());
        const auto& values = state.statistics().values();
        ServiceBattleFieldData(mode, state.player_id(), values.empty() ? 0 : values[0],
                               hasTwo && values.size() > 1 ? values[1] : 0);
    }
}

// The meaning of the two numbers depends on the mode: damage and kills for Boss, seconds in
// circles and kills for Capture, and the two totals in their order for the rest.
void BattleFieldDataManager::ServiceBattleFieldData(std::int32_t mode, std::int64_t playerId,
                                                    std::int32_t first, std::int32_t second) {
    switch (mode) {
    case BattleModeId::Base:
    case BattleModeId::Hunt:
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: ServiceHuntModeData(playerId, first, second); break;
    case BattleModeId::Boss: SericeBossModeData(playerId, first, second); break;
    case BattleModeId::Capture: SericeCaptureModeData(playerId, first, second); break;
    default: break;
    }
    // Runs once for each state, so a snapshot of ten players posts ten notifications.
    TellChange();
}

void BattleFieldDataManager::ServiceHuntModeData(std::int64_t playerId, std::int32_t first,
                                                 std::int32_t second) {
    BattleFieldData& row = Row(playerId);
    row.totleKillNum = first;
    row.totleDeadNum = second;
}

void BattleFieldDataManager::SericeBossModeData(std::int64_t playerId, std::int32_t first,
                                                std::int32_t second) {
    BattleFieldData& row = Row(playerId);
    row.bossHurt = first;
    row.totleKillNum = second;
}

void BattleFieldDataManager::SericeCaptureModeData(std::int64_t playerId, std::int32_t first,
                                                   std::int32_t second) {
    BattleFieldData& row = Row(playerId);
    row.circleTime = first;
    // Only an open stay is moved; setting the time for a player outside would open one. With 12 s
    // in the snapshot and an exit 2.5 s later, the exit adds 3 and gives 15, instead of adding the
    // whole stay again.
    if (row.enterCircleTime > 0)
        row.enterCircleTime = OnlineManager::ServerNowTimestamp(); // circleTime includes the time until now
    row.totleKillNum = second;
}

// --- deaths and damage

void BattleFieldDataManager::SetBattleFieldBattleReportData(std::int32_t mode, std::int64_t attacker,
                                                            std::int64_t victim, std::int64_t respawnAt,
                                                            std::int32_t point) {
    switch (mode) {
    // Only the respawn time changes here: in this mode totleKillNum holds damage, which a death
    // must not touch.
    case BattleModeId::Base: SetModeBattleFieldDeadData(victim, respawnAt); break;
    // Hunt is the one mode that passes on the victim's points; elsewhere a destroyed tank counts
    // 1.
    case BattleModeId::Hunt: SetHuntModeBattleFieldData(attacker, victim, respawnAt, point); break;
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: SetSurvivalModeBattleFieldData(mode, attacker, victim, respawnAt, 1); break;
    case BattleModeId::Boss:
    case BattleModeId::Capture: SetHuntModeBattleFieldData(attacker, victim, respawnAt, 1); break;
    default: break;
    }
    TellChange();
}

void BattleFieldDataManager::SetBattleFieldRespawnData(std::int64_t playerId) {
    const Ptr<BattleFieldData> row = GetBattleFieldDataById(playerId);
    // Looks up without making a row: a player who has none has no respawn time to clear either.
    if (!row) return;
    row->spawnAt = 0;
    TellChange();
}

void BattleFieldDataManager::SetBattleFieldBattleReportData(std::int32_t mode, std::int64_t attacker,
                                                            std::int32_t damage) {
    if (mode == BattleModeId::Boss) Add(Row(attacker).bossHurt, damage);
    if (mode == BattleModeId::Base) Add(Row(attacker).totleKillNum, damage);
    TellChange();
}

void BattleFieldDataManager::SetHuntModeBattleFieldData(std::int64_t attacker, std::int64_t victim,
                                                        std::int64_t respawnAt, std::int32_t point) {
    // The victim's death is counted below even when the attacker gets nothing.
    if (Scores(attacker, victim)) Add(Row(attacker).totleKillNum, point);
    StatisticsUnderAttackData(victim, respawnAt);
}

void BattleFieldDataManager::SetSurvivalModeBattleFieldData(std::int32_t mode, std::int64_t attacker,
                                                            std::int64_t victim, std::int64_t respawnAt,
                                                            std::int32_t point) {
    if (Scores(attacker, victim)) Add(Row(attacker).totleKillNum, point);
    if (mode == BattleModeId::Survival && BattleManager::Instance) {
        const Ptr<BattlePlayer> dead = BattleManager::Instance->GetPlayerData(victim);
        // The victim's own tank is tested too, so it must be marked as destroyed before this
        // report is handled. Otherwise his team still passes for alive.
        if (dead && CheckTeamIsAllDead(dead->Alliance)) { // none of them comes back
            // Members who were still waiting lose the respawn time they had been given: -1
            // replaces it.
            for (const Ptr<BattlePlayer>& member :
                 BattleManager::Instance->GetPlayerDataListByAllience(dead->Alliance))
                StatisticsUnderAttackData(member->PlayerId(), -1);
            // The loop has dealt with the victim as a member of his alliance. Going on would count
            // his death again and replace his -1 with respawnAt.
            return;
        }
    }
    StatisticsUnderAttackData(victim, respawnAt);
}

void BattleFieldDataManager::SetModeBattleFieldDeadData(std::int64_t playerId, std::int64_t respawnAt) {
    Row(playerId).spawnAt = respawnAt;
}

void BattleFieldDataManager::StatisticsUnderAttackData(std::int64_t victim, std::int64_t respawnAt) {
    BattleFieldData& row = Row(victim);
    ++row.totleDeadNum;
    row.spawnAt = respawnAt;
    // Closes his stay in a circle, so that the time until he is back doesn't count as time inside.
    RemovePlayerExitCircleDead(victim);
}

// Also true for an alliance without members. The caller has to make sure that there is a
// BattleManager.
bool BattleFieldDataManager::CheckTeamIsAllDead(std::int64_t alliance) {
    return std::ranges::all_of(BattleManager::Instance->GetPlayerDataListByAllience(alliance),
                               [](const Ptr<BattlePlayer>& member) { return member->Tank->Destroyed; });
}

// --- circles

void BattleFieldDataManager::SetCaptureModeEnterCircleData(std::int32_t circle, std::int64_t playerId) {
    AddCirclePointDic(circle, playerId);
    Row(playerId).enterCircleTime = OnlineManager::ServerNowTimestamp();
    TellChange();
}

void BattleFieldDataManager::SetCaptureModeExitCircleData(std::int32_t circle, std::int64_t playerId) {
    // An exit that was dealt with before, for example at the player's death, stops here and can't
    // add its time twice.
    if (!OnPlayerExitCircle(circle, playerId)) return;
    const Ptr<BattleFieldData> row = GetBattleFieldDataById(playerId);
    if (!row) return;
    if (row->enterCircleTime > 0) {
        const std::int64_t stay = OnlineManager::ServerNowTimestamp() - row->enterCircleTime;
        // Each stay is rounded up to whole seconds by itself: 2100 ms count as 3.
        Add(row->circleTime, static_cast<std::int32_t>(std::ceil(static_cast<double>(stay) * 0.001)));
    }
    // Marks him as outside, so the next snapshot doesn't start a new stay for him.
    row->enterCircleTime = 0;
    TellChange();
}

void BattleFieldDataManager::AddCirclePointDic(std::int32_t circle, std::int64_t playerId) {
    std::vector<std::int64_t>& inside = circlePlayerIdDic[circle];
    // A repeated report of entering adds no second entry.
    if (std::ranges::count(inside, playerId) == 0) inside.push_back(playerId);
}

bool BattleFieldDataManager::OnPlayerExitCircle(std::int32_t circle, std::int64_t playerId) {
    // Contains is asked first because access by index, as in AddCirclePointDic, makes a list for a
    // circle that has none.
    return circlePlayerIdDic.Contains(circle) && std::erase(circlePlayerIdDic[circle], playerId) > 0;
}

// Searches for the circle, since a death doesn't tell it, and then takes the way of a normal exit,
// so that the time inside is credited. The search ends at the first circle that holds him.
void BattleFieldDataManager::RemovePlayerExitCircleDead(std::int64_t playerId) {
    for (const auto& [circle, inside] : circlePlayerIdDic)
        if (std::ranges::count(inside, playerId) > 0) {
            if (circle >= 0) SetCaptureModeExitCircleData(circle, playerId);
            return;
        }
}

} // namespace Client::UI::Battle
