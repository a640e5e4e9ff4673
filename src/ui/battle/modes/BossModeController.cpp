/*
 * Runs the panel of a boss fight: the boss's health, one icon per ally, and the camera that moves
 * between allies once the player's tank is destroyed. FlushModeDownTime collects the allies and
 * their tanks, on which the later notifications and ChangeWatch depend. Ally events find their
 * icon by player id. The death of the player starts a short delay before watching begins, and his
 * rebirth, a new boss or the end of the battle calls it off.
 */
#include "ui/battle/modes/BossModeController.h"

#include "battle/session/BattleManager.h"
#include "session/player/PlayerData.h"
#include "tank/GameTank.h"
#include "tank/TankCameraController.h"
#include "ui/battle/modes/BossModeTeamIconController.h"

using Engine::Ref;

namespace Client::UI::Battle {

void BossModeController::Initialize() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "UI_InitBossHP", &BossModeController::InitBossHp);
    center.AddObserver(this, "UI_FlushBossHP", &BossModeController::FlushBossHp);
    center.AddObserver(this, "UI_BossModeTeamHpReduce", &BossModeController::TeamHpReduce);
    center.AddObserver(this, "UI_BossModeTeamDead", &BossModeController::TeamDead);
    center.AddObserver(this, "UI_BossModeRebirthTeam", &BossModeController::RebirthTeam);
    center.AddObserver(this, "PlayerDead", &BossModeController::OnPlayerDead);
    center.AddObserver(this, "PlayerRebirth", &BossModeController::HideWatch);
    center.AddObserver(this, "BattleEnd", &BossModeController::BattleEnd);
}

void BossModeController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<BossModeController> commands{{"watch", &BossModeController::Watch}};
    commands.Run(*this, command, args);
}

void BossModeController::FlushModeDownTime(std::int64_t end) {
    ModeBase::FlushModeDownTime(end);
    const BattleManager& battle = *BattleManager::Instance;
    std::vector<Ptr<BattlePlayer>> allies = battle.GetPlayerDataListByAllience(battle.PlayerAlliacne());
    // The player himself gets no icon, so events that carry his id find none in IconOf and are
    // dropped.
    std::erase_if(allies,
                  [](const Ptr<BattlePlayer>& each) { return each->PlayerId() == PlayerData::OwnId(); });
    CreateModeTeamIcon(allies);
    SelectAllGameTank();
}

// --- the boss

void BossModeController::InitBossHp(Arguments& args) {
    // Kept because later updates bring only the current health. Until this arrives there is no
    // maximum to compare with.
    maxHp = args.at(0).As<std::int32_t>();
    Presenter().SetHpPercent(maxHp, maxHp);
    HideWatch();
}

void BossModeController::FlushBossHp(Arguments& args) {
    Presenter().SetHpPercent(args.at(0).As<float>(), maxHp);
}

// --- allies

void BossModeController::CreateModeTeamIcon(const std::vector<Ptr<BattlePlayer>>& players) {
    // The map is rebuilt so that ids from an earlier list no longer lead to an icon. The icons
    // themselves are reused: with 4 icons and 3 players, the fourth is hidden and none is made.
    teamIconDic = {};
    while (bossModeTeamIcons.size() < players.size())
        bossModeTeamIcons.push_back(
            BossModeTeamIconController::ShowBossModeTeamIcon(Presenter().IconParentTran()));
    for (std::size_t i = 0; i < bossModeTeamIcons.size(); ++i) {
        const Ref<BossModeTeamIconController>& icon = bossModeTeamIcons[i];
        // An icon that couldn't be created still takes its place in the list, which lets the loop
        // above end. Its player has no entry in the map.
        if (!icon) continue;
        icon->GetObject()->SetActive(i < players.size());
        if (i >= players.size()) continue;
        icon->FlushIconData(*players[i]);
        teamIconDic.Set(players[i]->PlayerId(), icon);
    }
}

Ref<BossModeTeamIconController> BossModeController::IconOf(std::int64_t playerId) const {
    const Ref<BossModeTeamIconController>* const icon = teamIconDic.Find(playerId);
    return icon ? *icon : nullptr;
}

void BossModeController::TeamHpReduce(Arguments& args) {
    const auto& player = args.at(0).As<Ptr<BattlePlayer>>();
    if (const auto icon = IconOf(player->PlayerId())) icon->FlushTeamHp(*player);
}

void BossModeController::TeamDead(Arguments& args) {
    // The arguments come as the respawn time first and the player id second.
    if (const auto icon = IconOf(args.at(1).As<std::int64_t>()))
        icon->SetRebirthTime(args.at(0).As<std::int64_t>());
}

void BossModeController::RebirthTeam(Arguments& args) {
    const auto& player = args.at(0).As<Ptr<BattlePlayer>>();
    if (const auto icon = IconOf(player->PlayerId())) icon->RebirthSuccess(*player);
}

// --- watching

void BossModeController::SelectAllGameTank() {
    // A list taken at this moment. Tanks may be destroyed afterwards, so ChangeWatch tests each
    // one again before it uses it.
    gameTanks = BattleManager::Instance->AllTanks();
    std::erase_if(gameTanks, [](const Ref<GameTank>& tank) {
        return !tank || tank->Alliance() != BattleManager::Instance->PlayerAlliacne() ||
               tank->PlayerId() == PlayerData::OwnId();
    });
}

bool BossModeController::ChangeWatch() {
    // Tries each tank at most once, so the search ends even if no ally lives. viewIndex is left
    // one past the chosen tank, and the next call goes on from there. With 3 tanks and viewIndex
    // 2, a dead tank 2 is skipped, the index wraps to 0 and tank 0 is tried. A sole survivor is
    // chosen again each time.
    for (std::size_t tried = 0; tried < gameTanks.size(); ++tried) {
        if (viewIndex >= gameTanks.size()) viewIndex = 0;
        const Ref<GameTank> tank = gameTanks[viewIndex++];
        if (!tank || tank->IsDestroyed() || tank->Durability() <= 0) continue;
        if (const auto camera = tank->CameraController()) camera->AttachCamera();
        NotificationCenter::DefaultCenter().PostNotification("OnGameTankChanged", tank);
        return true;
    }
    return false;
}

// The camera stays on the explosion for a moment before it goes to an ally.
void BossModeController::OnPlayerDead(Arguments&) {
    viewIndex = 0;
    watchDelay.Stop();
    // The earlier delay is stopped first, so only one switch is pending. The watch button appears
    // only if a living ally was found.
    watchDelay = Engine::Tweens::Later(this, 1, [this] { Presenter().SetWatchActive(ChangeWatch()); }, true);
}

// Also cancels a switch to an ally that is still pending, so that a player who drives again keeps his own
// camera.
void BossModeController::HideWatch() {
    watchDelay.Stop();
    Presenter().SetWatchActive(false);
}

} // namespace Client::UI::Battle
