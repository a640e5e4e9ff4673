// Changes of players and whole snapshots, as the battle server sends them.

#include "battle/objects/GameBuilder.h"
#include "battle/session/BattleManager.h"
#include "battle/session/Post.h"
#include "engine/core/EngineLog.h"
#include "engine/core/OrderedMap.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/util/Numbers.h"
#include "session/player/PlayerData.h"
#include "session/service/OnlineManager.h"
#include "tank/GameTank.h"
#include "tank/fire/TankBaseFireController.h"
#include "tank/hud/TankHUDController.h"
#include "ui/battle/score/BattleFieldDataManager.h"

namespace Client::Battle {

using Engine::EngineLog;

namespace {

// Gives null both for a player without a tank and for a tank without a HUD, so callers need one
// test. BattleManager::Instance must be set.
Engine::Ref<Tank::TankHUDController> HudOf(std::int64_t playerId) {
    const Engine::Ref<Tank::GameTank> tank = BattleManager::Instance->GetTankOrSummonNPC(playerId);
    return tank ? tank->Hud() : nullptr;
}

void SetTankState(TankObject& tank, const Pb::PbTankState& state, std::int64_t now) {
    tank.SetHealth(state.health(), now);
    for (const Pb::PbModuleState& change : state.modules())
        if (BaseObject* const module = tank.GetModule(static_cast<ModuleType>(change.type()))) {
            module->SetHealth(change.health(), now);
            module->SetProperties(change.properties());
        }
}

// A skill may have swapped the gun while this client was away.
void SetGun(const BattlePlayer& player, std::int64_t weaponId) {
    TankObject& record = *player.Tank;
    // A gun that is already mounted ends it here, so a snapshot doesn't switch weapons each time
    // it arrives.
    if (!record.MainWeapon() || record.MainWeapon()->WeaponId == weaponId) return;
    const Ptr<TankGunModule> gun = record.GetWeapon(static_cast<std::int32_t>(weaponId));
    if (!gun) return;
    // The record comes first: SwitchMainWeapon() is told nothing of the gun, so the new one has to
    // be mounted by then. Without a tank on the field the record alone changes.
    record.MountGun(gun);
    const Engine::Ref<Tank::GameTank> tank = BattleManager::Instance->GetTank(player.PlayerId());
    if (tank && tank->FireCtrl()) tank->FireCtrl()->SwitchMainWeapon();
}

// Makes up for the player's deaths and respawns that this client has missed.
void SetLife(BattlePlayer& player, const Pb::PbPlayerState& state, std::int64_t now) {
    // Only a difference between message and record counts: destroyed in both or alive in both
    // calls neither Death() nor Rebirth().
    if (state.destroyed() && !player.Tank->Destroyed) player.Death(now);
    if (!state.destroyed() && player.Tank->Destroyed) player.Rebirth(state.score());
    player.RespawnAt = state.respawn_at();
}

} // namespace

void BattleManager::OnPlayerPointChanged(const Ptr<Pb::PbPlayerPoints>& points) {
    for (const Pb::PbPlayerPoint& each : points->player_points()) {
        const Ptr<BattlePlayer> player = GetPlayerData(each.player_id());
        if (!player) continue;
        player->Point = each.point();
        if (const auto hud = HudOf(each.player_id())) hud->SetPoint(each.point());
        if (player->Alliance == PlayerAlliacne()) Post("FlushPlayerBattleData");
    }
    Post("UI_FlushBattleFieldData");
}

// Applies the changes player by player, each in the order tank, buffs, skills. NPCs are left out,
// and players this client doesn't know are skipped without an error.
void BattleManager::OnPlayerStateChanged(const Ptr<Pb::PbPlayerChangedList>& changes) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (const Pb::PbPlayerChanged& change : changes->players()) {
        const std::int64_t id = change.player_id();
        if (IsNPCPlayer(id)) continue;
        const Ptr<BattlePlayer> player = GetPlayerData(id);
        if (!player) continue;
        if (change.has_changed_tank()) OnPlayerTankChanged(*player, change.changed_tank(), now);
        ChangeBuffs(change.changed_buffs(), now);
        for (const Pb::ReleasedSkill& skill : change.released_skills())
            PlayerReleaseSkill(id, skill);
    }
}

// One packet may change the buffs of several players: they are applied player by player.
void BattleManager::ChangeBuffs(const Pb::PbBuffChanged& changes, std::int64_t now) {
    Engine::OrderedMap<std::int64_t, google::protobuf::RepeatedPtrField<Pb::PbBuffChanged::Info>> byPlayer;
    // Entries for players 7, 9 and 7 become a list of two for 7 and a list of one for 9, so each
    // HUD is refreshed once with everything that was added.
    for (const Pb::PbBuffChanged::Info& change : changes.buffs())
        *byPlayer[change.player_id()].Add() = change;
    for (const auto& [id, own] : byPlayer) {
        const Ptr<BattlePlayer> player = GetPlayerData(id);
        if (!player) continue;
        BattlePlayer::PbBuffs added;
        player->OnBuffChanged(own, now, &added);
        // Called even if nothing was added, since a change that only removes buffs must reach the
        // HUD too.
        NotifyAddBuffs(*player, added);
    }
}

void BattleManager::OnPlayerTankChanged(BattlePlayer& player, const Pb::PbTankChanged& change,
                                        std::int64_t now) {
    const bool isOwn = player.PlayerId() == PlayerData::OwnId();
    player.UpdateUpdateBuffCb(); // first the buff updates that the server has counted in
    TankObject& tank = *player.Tank;
    // Has to be worked out before SetHealth() gets the new value. From 800 to 950 gives 150, which
    // is posted as healing; a loss gives a negative number and posts nothing. Health is widened to
    // 64 bits before it is negated, so even the lowest 32-bit value doesn't overflow there.
    const std::int32_t healed = isOwn ? SaturatingSum(change.health(), -std::int64_t{tank.Health}) : 0;
    tank.SetHealth(change.health(), now);
    if (const auto hud = HudOf(player.PlayerId()))
        hud->InitTankBlood(static_cast<float>(change.health()), static_cast<float>(tank.MaxHealth()));
    if (healed > 0) Post("SkillAddBlood", healed);
    for (const Pb::PbTankChanged::ModuleInfo& each : change.changed_modules())
        if (BaseObject* const module = tank.GetModule(static_cast<ModuleType>(each.type())))
            module->SetHealth(each.health(), now);
    if (isOwn) Post("FlushPlayerHp");
}

// Brings the records in line with a whole snapshot. Objects go before players: NoticeReturn
// records a death that was missed, and SetLife, called through UpdatePlayer, can then find the
// record destroyed but the message alive and call Rebirth().
void BattleManager::OnSceneStateChanged(const Ptr<Pb::PbSceneState>& state) {
    if (state->has_battle_situation()) UpdateBattleSituation(state->battle_situation());
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    UpdateNPCPlayerState(*state);
    for (const Pb::PbGameObject& object : state->objects().objects())
        NoticeReturn(object, now);
    std::string alive;
    int count = 0;
    for (const Pb::PbPlayerState& each : state->players()) {
        const Ptr<BattlePlayer> player = GetPlayerData(each.player_id());
        if (!player) continue;
        // The counter also places the commas: living players 3, 8 and 12 give "3,8,12" and a count
        // of 3.
        if (!each.destroyed()) alive += (count++ ? "," : "") + std::to_string(each.player_id());
        UpdatePlayer(each, player, now);
    }
    EngineLog::Error("[TANK] Update Scene State  total:{1} alivePlayers:{0} ", alive, count);
    // Must follow the loop, because the mask is built from the Destroyed flags that SetLife has
    // just brought up to date.
    UpdateVerification();
    if (state->has_items()) Post("SyncItemObjects", Ptr<Pb::PbItemObjects>(state, state->mutable_items()));
    if (GetModeId() != BattleModeId::Newbie)
        UI::Battle::BattleFieldDataManager::Instance().UpdateServiceBattleFieldData(GetModeId(),
                                                                                    state->players());
}

// Life goes first, so that the points, anger, gun and health of the message are written over
// whatever Death() or Rebirth() has left.
void BattleManager::UpdatePlayer(const Pb::PbPlayerState& state, const Ptr<BattlePlayer>& player,
                                 std::int64_t now) {
    SetLife(*player, state, now);
    player->Point = state.score();
    OnPlayerAngerChanged(player, state.anger());
    // Here the first extra value is the id of the mounted weapon; UpdateBuilder reads the same
    // list as player ids.
    if (!state.extra().values().empty()) SetGun(*player, state.extra().values(0));
    if (state.has_tank()) SetTankState(*player->Tank, state.tank(), now);
    ShowBuffs(state, *player, now);
}

// Notices a player who was destroyed and is back while this client saw neither: his object is a newer one.
void BattleManager::NoticeReturn(const Pb::PbGameObject& object, std::int64_t now) {
    const Ptr<BattlePlayer> player = GetPlayerData(object.player_id());
    const Engine::Ref<Tank::GameTank> tank = GetTank(object.player_id());
    if (!player || !tank || !player->Tank->Object()) return;
    // A later creation time means a death in between: a record from 5,000 and a message with 9,000
    // go on, while equal times stop here.
    if (object.created_at() <= player->Tank->Object()->created_at()) return;
    player->Death(now);
    if (tank->IsPlayerTank && !tank->IsWreck) { // his screen still shows the old life
        // ShowDeath posts PlayerDead only for a respawn time later than the last one shown, and
        // the current time serves as that.
        player->RespawnAt = now;
        ShowDeath(*player, *tank);
    }
    tank->IsWreck = true;
}

void BattleManager::ShowBuffs(const Pb::PbPlayerState& state, BattlePlayer& player, std::int64_t now) {
    // The message replaces the old buffs and isn't merged with them, so those that ended unseen
    // disappear as well.
    player.ClearBuffers(now, false);
    if (!state.has_buffs()) return;
    player.AddBuffs(state.buffs().buffs());
    NotifyAddBuffs(player, state.buffs().buffs());
}

void BattleManager::UpdateNPCPlayerState(const Pb::PbSceneState& state) {
    const std::int64_t now = OnlineManager::ServerNowTimestamp();
    for (const Pb::PbPlayerState& each : state.npcs()) {
        const Ptr<BattlePlayer> npc = GetNpcPlayer(each.player_id());
        if (!npc)
            EngineLog::Error("NPC查找不到：{0}", each.player_id());
        else if (npc->IsBuilder())
            UpdateBuilder(each, *npc, now);
        else
            UpdateNpc(each, npc, now);
    }
}

// A builder takes its tank state, its owner and the players in its circle from the message; life,
// anger, gun and buffs are not updated as they are in UpdateNpc.
void BattleManager::UpdateBuilder(const Pb::PbPlayerState& state, BattlePlayer& npc, std::int64_t now) {
    const Engine::Ref<GameBuilder> builder = GetGameBuilder(state.player_id());
    if (!builder) {
        EngineLog::Error("基地查找不到：{0}", state.player_id());
        return;
    }
    if (state.has_tank()) SetTankState(*npc.Tank, state.tank(), now);
    builder->InitBuildHp(builder->Durability());
    builder->SetNpcReduceHp(builder->Durability(), 0);
    builder->OwnerId = state.controller_id();
    // A message without extra leaves the circle as it was, while an empty list is passed on as an
    // empty circle.
    if (!state.has_extra()) return;
    const auto& inside = state.extra().values();
    builder->SetCirclePlayers({inside.begin(), inside.end()});
    if (GetModeId() != BattleModeId::Base) return;
    const Ptr<Pb::PbBaseApertureSwitch> change = MakePtr<Pb::PbBaseApertureSwitch>();
    change->set_npc_id(state.player_id());
    *change->mutable_player_ids() = inside;
    Post("OpenBaseProtectionCover", change);
}

void BattleManager::UpdateNpc(const Pb::PbPlayerState& state, const Ptr<BattlePlayer>& npc,
                              std::int64_t now) {
    SetLife(*npc, state, now);
    OnPlayerAngerChanged(npc, state.anger());
    if (!state.extra().values().empty()) SetGun(*npc, state.extra().values(0));
    if (state.has_tank()) SetTankState(*npc->Tank, state.tank(), now);
    ShowBuffs(state, *npc, now);
}

// --- what the screen shows of it

void BattleManager::ShowState() {
    // Draws what the records hold, so a snapshot has to be applied before this is called.
    for (const auto& [id, player] : players)
        ShowPlayer(player);
    Post("FlushPlayerHp");
    Post("FlushPlayerBattleData");
    if (IsOut() && !isWatching) Watch();
    Post("ShowBattleState");
}

void BattleManager::ShowPlayer(const Ptr<BattlePlayer>& player) {
    const Engine::Ref<Tank::GameTank> tank = GetTankOrSummonNPC(player->PlayerId());
    if (!tank) return;
    if (player->Tank->Destroyed) ShowDeath(*player, *tank);
    if (const auto hud = tank->Hud()) {
        hud->InitTankBlood(tank->Durability(), tank->MaxDurability());
        hud->SetPoint(player->Point);
    }
    SetBuff(*player, nullptr);
    if (player->Alliance == PlayerAlliacne() && player->PlayerId() != PlayerData::OwnId()) ShowFriend(player);
}

void BattleManager::ShowDeath(const BattlePlayer& player, Tank::GameTank& tank) {
    const bool isOwn = player.PlayerId() == PlayerData::OwnId();
    // shownRespawnAt keeps one death from being announced twice: a respawn time of 20,000 is
    // posted once, and only a later one, such as 45,000, is posted again. This stands before the
    // wreck test, so a tank that is already a wreck doesn't suppress it.
    if (isOwn && player.RespawnAt > shownRespawnAt) {
        shownRespawnAt = player.RespawnAt;
        Post("PlayerDead", player.RespawnAt);
    }
    if (tank.IsWreck) return;
    tank.Dead(Pb::Nomarl);
    if (isOwn) Post("OnSinperModeChanged", false);
}

// Boss mode hears of a friend whether dead or alive; Survival mode only of a dead one while
// IsPlayerDead() is false. Mind the order of arguments: the Boss message has the respawn time
// first, the Survival message the player's id.
void BattleManager::ShowFriend(const Ptr<BattlePlayer>& player) {
    const bool isDead = player->Tank->Destroyed;
    if (GetModeId() == BattleModeId::Boss) {
        if (isDead)
            Post("UI_BossModeTeamDead", player->RespawnAt, player->PlayerId());
        else
            Post("UI_BossModeRebirthTeam", player);
    } else if (GetModeId() == BattleModeId::Survival && isDead && !IsPlayerDead()) {
        Post("SurvivalModeTeamDead", player->PlayerId(), player->RespawnAt);
    }
}

} // namespace Client::Battle
