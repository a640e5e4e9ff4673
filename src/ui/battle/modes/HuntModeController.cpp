/*
 * Turns the battle's notifications into calls on the hunt's presenter. Scores take two steps:
 * FlushBattleStar only stores them there, and the texts change later, when EnemyStarFly's delay is
 * over or ShowBattleState shows them at once. Icons follow the reports of hits and respawns one
 * player at a time, while InitPlayerData and ShowBattleState go through the whole list.
 */
#include "ui/battle/modes/HuntModeController.h"

#include "battle/session/BattleManager.h"
#include "engine/tween/Tweens.h"
#include "session/player/PlayerData.h"

namespace Client::UI::Battle {

void HuntModeController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "FlushBattleStar", &HuntModeController::FlushBattleStar);
    center.AddObserver(this, "StarFlyAnim", &HuntModeController::EnemyStarFly);
    center.AddObserver(this, "InitPlayerData", &HuntModeController::InitPlayerData);
    center.AddObserver(this, "OnBattleReportChanged", &HuntModeController::OnBattleReportChanged);
    center.AddObserver(this, "OnRespawn", &HuntModeController::OnRespawn);
    center.AddObserver(this, "ShowBattleState", &HuntModeController::ShowBattleState);
    // Fills the panel now in case the player's data is there already; if not, the InitPlayerData
    // notification does it later.
    InitPlayerData();
}

void HuntModeController::InitPlayerData() {
    if (!BattleManager::Instance || !BattleManager::Instance->Players().Contains(PlayerData::OwnId())) return;
    const Pb::PlayerInfo& own = *BattleManager::Instance->Player()->Info;
    Presenter().SetAvatar(own.avatar());
    Presenter().SetPlayerName(own.name());
    Presenter().RefreshTankTypeIcons(BattleManager::Instance->GetAllPlayerDataList());
}

void HuntModeController::FlushBattleStar(Arguments& args) {
    const auto& stars = args.at(0).As<Ptr<Pb::PbHunterSituation>>()->team_honor_stars();
    // Alliance 1 has its stars at index 0, any other at index 1. For a player of alliance 2 and
    // stars {3, 5}, own is 1, so 5 is passed on as the own score and 3 as the enemy's.
    const int own = BattleManager::Instance->PlayerAlliacne() == 1 ? 0 : 1;
    // A report with fewer than two entries counts as 0 for the missing side.
    const auto of = [&](int side) { return side < stars.size() ? stars[side] : 0; };
    Presenter().FlushKillModelTopInfo(of(own), of(1 - own));
}

// The stars fly from the kill's sign to the score, which changes when they are there.
void HuntModeController::EnemyStarFly(Arguments& args) {
    const bool isOwnSide = args.at(1).As<bool>();
    Engine::Tweens::Later(
        this, args.at(2).As<float>(), [this, isOwnSide] { Presenter().SetKillNumTxtScale(isOwnSide); }, true);
}

void HuntModeController::OnBattleReportChanged(Arguments& args) {
    const std::int64_t victim = args.at(0).As<Ptr<Pb::BattleReportChanged>>()->under_attack_player_id();
    if (BattleManager::IsNPCPlayer(victim)) return;
    if (const Ptr<BattlePlayer> player = BattleManager::Instance->GetPlayerData(victim))
        Presenter().RefreshTankTypeState(*player);
}

void HuntModeController::OnRespawn(Arguments& args) {
    const auto& player = args.at(0).As<Ptr<BattlePlayer>>();
    if (player && !player->IsNpc) Presenter().RefreshTankTypeState(*player);
}

// After a reconnect the scores are shown at once: no stars fly for what happened meanwhile.
void HuntModeController::ShowBattleState() {
    Presenter().ShowKillNums();
    Presenter().RefreshTankTypeIcons(BattleManager::Instance->GetAllPlayerDataList());
}

} // namespace Client::UI::Battle
