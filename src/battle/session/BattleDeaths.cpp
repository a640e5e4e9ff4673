// Deaths, respawns and how the battle stands.

#include <algorithm>

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "battle/session/PacketNumbers.h"
#include "battle/session/Post.h"
#include "data/records/battles/Survival.h"
#include "engine/core/EngineLog.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/score/BattleFieldDataManager.h"
#include "ui/battle/tips/BattleTipsManager.h"
#include "ui/battle/tips/KillTipsManager.h"
#include "ui/battle/voice/BattleVoiceManager.h"

namespace Client::Battle {

using UI::Battle::BattleTipsManager;
using UI::Battle::BattleVoiceManager;
using UI::Battle::BattleVoiceType;

namespace {

// Reads a message that another one carries.
template <class Message>
Ptr<Message> Read(std::string_view data) {
    // The inner message arrives as plain bytes, so it is parsed here and passed through Bounded by
    // itself.
    return Bounded(Protobuf::Deserialize<Message>(data));
}

} // namespace

// Takes a death in by the kind of victim: players go through OnPlayerKilled, buildings and other
// NPCs are ended here. The score table comes last and for all but summons. An unknown victim is
// ignored.
void BattleManager::OnBattleReportChanged(const Ptr<Pb::BattleReportChanged>& report) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    const std::int64_t victimId = report->under_attack_player_id();
    const Ptr<BattlePlayer> victim = GetPlayerData(victimId);
    if (!victim) return;
    // Read before the death is handled, because the situation in the report can overwrite Point.
    // In Hunt, a victim who had 3 and is set to 0 is still entered with 3.
    const std::int32_t pointBefore = victim->Point;
    if (!IsNPCPlayer(victimId)) {
        OnPlayerKilled(report, victim, now);
    } else if (victim->IsBuilder()) {
        if (const Engine::Ref<GameBuilder> builder = GetGameBuilder(victimId)) builder->Dead();
    } else if (const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(victimId)) {
        victim->Death(now);
        tank->Dead(report->dead_reason());
        SyncDestroyedTankPosition(*tank, now);
    }
    if (!victim->IsSlaveNpc()) // a summon isn't listed, and its end is nobody's kill
        UI::Battle::BattleFieldDataManager::Instance().SetBattleFieldBattleReportData(
            GetModeId(), report->attack_player_id(), victimId, report->respawn_at(), pointBefore);
}

// The order matters: tips take the points from before the death, then the data and the tank are
// marked dead, and only then come the steps that ask who is still alive.
void BattleManager::OnPlayerKilled(const Ptr<Pb::BattleReportChanged>& report,
                                   const Ptr<BattlePlayer>& victim, std::int64_t now) {
    const std::int64_t own = PlayerData::OwnId();
    const std::int64_t victimId = victim->PlayerId(), attackerId = report->attack_player_id();
    const std::int32_t mode = GetModeId();
    if (mode != BattleModeId::Boss && mode != BattleModeId::Newbie)
        Post("ShowKillTips", attackerId, victimId, victim->Point,
             static_cast<Pb::DeadReason>(report->dead_reason()));
    PlayKillVoice(*report, *victim);
    victim->Death(now);
    victim->RespawnAt = report->respawn_at();
    // Without a respawn time there is no countdown to show, so PlayerDead isn't posted for a death
    // that is final.
    if (victimId == own && report->respawn_at() > 0) {
        shownRespawnAt = report->respawn_at();
        Post("PlayerDead", report->respawn_at(), attackerId,
             static_cast<Pb::DeadReason>(report->dead_reason()));
    }
    if (const Engine::Ref<Tank::GameTank> tank = GetTank(victimId)) {
        tank->Dead(report->dead_reason());
        SyncDestroyedTankPosition(*tank, now);
        // When the player's own tank dies, every enemy HUD is set, not just the killer's, so that
        // the mark of an earlier killer goes out.
        if (tank->IsPlayerTank)
            for (const Engine::Ref<Tank::GameTank>& each : allTanks)
                if (each && each->Alliance() != tank->Alliance() && each->Hud())
                    each->Hud()->ShowRevenge(each->PlayerId() == attackerId);
    }
    // Comes after the tank is marked dead: with one player left, the survival branch looks for the
    // last living tank and must not find this one.
    if (report->has_battle_situation()) UpdateBattleSituation(report->battle_situation());
    UpdateVerification();
    UpdateBaseModeCirclePlayer(*victim);
    // IsOut reads the same marks, so this has to follow the death as well.
    CheckIsShowWatchBattleUI(*report);
    UI::Battle::KillTipsManager::Instance().UpdateKillTips(*report);
    if (attackerId == own)
        BattleTipsManager::Instance().AddBattleTipsInQuene(
            BattleTipsManager::TipType::DeadReson, {static_cast<Pb::DeadReason>(report->dead_reason())});
    if (mode == BattleModeId::Boss && victim->Alliance == PlayerAlliacne())
        Post("UI_BossModeTeamDead", report->respawn_at(), victimId);
}

// Speaks one line at most, and the first case that fits wins: own death, own kill of an enemy,
// loss of a teammate, a teammate's kill. A teammate shot by the player himself therefore counts as
// a loss, and a kill among other teams stays silent.
void BattleManager::PlayKillVoice(const Pb::BattleReportChanged& report, const BattlePlayer& victim) const {
    const Engine::Ref<BattleVoiceManager> announcer = BattleVoiceManager::Instance;
    if (!announcer) return;
    const std::int64_t own = PlayerData::OwnId();
    const bool isFriend = victim.Alliance == PlayerAlliacne();
    if (victim.PlayerId() == own)
        announcer->PlayBattleVoice(BattleVoiceType::BeDestroyed);
    else if (report.attack_player_id() == own && !isFriend)
        announcer->PlayBattleVoice(report.dead_reason() == Pb::AmmobaysBreakdown
                                       ? BattleVoiceType::KillEnemyTankAmmo
                                       : BattleVoiceType::KillEnemyTank);
    else if (isFriend)
        announcer->PlayBattleVoice(BattleVoiceType::FriendDestroyed);
    else if (IsPlayersTheSameAlliacne(report.attack_player_id(), own))
        announcer->PlayBattleVoice(BattleVoiceType::EnemyDestroyed);
}

void BattleManager::UpdateBaseModeCirclePlayer(const BattlePlayer& player) {
    if (GetModeId() != BattleModeId::Base) return;
    // Which building's circle he stood in isn't asked; each one is told to drop him.
    for (const auto& [id, builder] : allBuildDic)
        if (builder) builder->RemovePlayerId(player.PlayerId());
}

void BattleManager::CheckIsShowWatchBattleUI(const Pb::BattleReportChanged& report) {
    const std::int64_t own = PlayerData::OwnId(), victimId = report.under_attack_player_id();
    if (!IsSurvival(GetModeId()) || !IsPlayersTheSameAlliacne(own, victimId)) return;
    // After his own death the player watches only if IsOut holds. After a teammate's death he
    // watches if he is dead himself; if he still lives, he is just told of the loss.
    if (victimId == own ? IsOut() : IsPlayerDead())
        Watch();
    else if (victimId != own)
        Post("SurvivalModeTeamDead", victimId, report.respawn_at());
}

// Whether the player has no part left in a survival battle. Alone, his own death is enough; in a
// team, no tank of his alliance may be left. With three in the team and two destroyed, the third
// keeps him in.
bool BattleManager::IsOut() const {
    if (!IsSurvival(GetModeId()) || !IsPlayerDead()) return false;
    return GetModeId() == BattleModeId::SurvivalSolo ||
           std::ranges::none_of(allTanks, [&](const Engine::Ref<Tank::GameTank>& tank) {
               // A tank not yet marked destroyed counts as alive, the player's own included, so
               // Dead must have been called on it before.
               return tank && tank->Alliance() == PlayerAlliacne() && !tank->IsDestroyed();
           });
}

void BattleManager::Watch() {
    isWatching = true;
    Post("ShowWatchBattleUI");
}

// What a player starts with again depends on the mode. SurvivalSolo has no case, so nobody is
// reborn there.
void BattleManager::Respawn(std::int64_t playerId) {
    if (const Ptr<BattlePlayer> player = GetPlayerData(playerId)) {
        const bool isFriend = player->Alliance == PlayerAlliacne();
        switch (GetModeId()) {
        case BattleModeId::Base:
        case BattleModeId::Hunt:
        case BattleModeId::Newbie:
            // These modes give back the initial stars, 2 unless the mode's prototype sets another
            // number; the modes below restart at 0.
            player->Rebirth(ModePrototype()->GetOption("player_initial_stars", 2));
            if (playerId == PlayerData::OwnId()) Post("FlushPlayerBattleData");
            break;
        case BattleModeId::Survival:
            player->Rebirth(0);
            // Here a teammate's return refreshes the panel too, while the modes above do so only
            // for the player himself.
            if (isFriend) Post("FlushPlayerBattleData");
            break;
        case BattleModeId::Boss:
            player->Rebirth(0);
            if (isFriend) Post("UI_BossModeRebirthTeam", player);
            break;
        case BattleModeId::Capture: player->Rebirth(0); break;
        default: break;
        }
    }
    // Done for any id, even if the player is unknown or the mode has no rebirth.
    UI::Battle::BattleFieldDataManager::Instance().SetBattleFieldRespawnData(playerId);
    UpdateVerification();
}

// The bytes don't say which message they hold; the mode alone decides, so each case must read the
// type that its mode sends.
void BattleManager::UpdateBattleSituation(std::string_view data) {
    switch (GetModeId()) {
    case BattleModeId::Base: Post("FlushBaseModeProgress", Read<Pb::PbSituation>(data)); break;
    case BattleModeId::Hunt: {
        const auto situation = Read<Pb::PbHunterSituation>(data);
        for (const Pb::PbPlayerPoint& each : situation->player_points()) {
            const Ptr<BattlePlayer> player = GetPlayerData(each.player_id());
            if (!player) continue;
            // The server sends totals, which replace the old points instead of adding to them.
            // Players who aren't known here are skipped, and a missing tank or HUD costs only the
            // display.
            player->Point = each.point();
            const Engine::Ref<Tank::GameTank> tank = GetTank(each.player_id());
            if (tank && tank->Hud()) tank->Hud()->SetPoint(each.point());
        }
        Post("FlushBattleStar", situation);
        break;
    }
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: {
        const std::int32_t alive = Read<Pb::PbSurvivorSituation>(data)->alive_player_count();
        Post("FlushAlivePlayer", alive);
        // The last tank is looked for only when exactly one player is left; its alliance then
        // gives the list of survivors. At any other number the tips get an empty list.
        const Engine::Ref<Tank::GameTank> last = alive == 1 ? GetAliveGameTank() : nullptr;
        UI::Battle::KillTipsManager::Instance().UpdateSurvivalModelTips(
            alive, GetModeId(),
            last ? GetAliveBattlePlayerList(static_cast<std::int32_t>(last->Alliance())) : PlayerList());
        break;
    }
    case BattleModeId::Capture: Post("UI_FlushCaptureSituation", Read<Pb::PbCaptureSituation>(data)); break;
    default: break;
    }
}

} // namespace Client::Battle
