/*
 * Announces for five seconds who or what destroyed the player. "PlayerDead" brings the killer's id
 * as its second argument and, optionally, the reason as its third. Either ShowStorm or ShowKiller
 * fills the widgets, and only then does the shared end of PlayerDead show the panel, shrink it
 * into place and book its hiding.
 */
#include "ui/battle/panels/PlayerBeKillTipsController.h"

#include "battle/SideColors.h"
#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Format.h"
#include "engine/tween/Tweens.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

using Client::ClientUtil;
using Engine::Tweens;
using Engine::Vector3;

void PlayerBeKillTipsController::Initialize() {
    killBgImg->GetObject()->SetActive(false);
    NotificationCenter::DefaultCenter().AddObserver(this, "PlayerDead",
                                                    &PlayerBeKillTipsController::PlayerDead);
}

// After a lost connection the event may come without the killer.
void PlayerBeKillTipsController::PlayerDead(NotificationArgs& args) {
    if (args.size() < 2) return;
    // Decided before the killer is looked up, since the storm is no player and the lookup would
    // end the method.
    const bool byStorm = args.size() > 2 && args[2].As<Pb::DeadReason>() == Pb::StormCircle;
    if (byStorm) {
        ShowStorm();
    } else {
        const Ptr<BattlePlayer> killer = BattleManager::Instance->GetPlayerData(args[1].As<std::int64_t>());
        // ShowKiller reads the tank without a check, so a killer who is unknown or has none is not
        // announced.
        if (!killer || !killer->Tank) return;
        ShowKiller(*killer);
    }

    const Engine::Ref<Engine::Object> panel = killBgImg->GetObject();
    panel->SetActive(true);
    // A scaling still running from the last death would otherwise work against the new start at
    // five times the size.
    Tweens::Stop(panel);
    panel->SetLocalScale(Vector3(5));
    Tweens::Scale(panel, Vector3(1), {.seconds = 0.2f});
    // Without this the earlier timer would cut the new message short: after deaths at 0 and 3
    // seconds the panel should go at 8, not at 5.
    CancelCalls("Hide");
    CallLater("Hide", 5, [panel] { panel->SetActive(false); });
}

void PlayerBeKillTipsController::ShowStorm() {
    playerNameTxt->SetText(ConfigManager::Instance()->GetLocalization("L284-Storm"));
    playerNameTxt->SetColor(Client::kEnemyColor);
    playerHeadImg->SetImageScale(ClientUtil::GetSprite("avatar", "systemavatar"));
    tankNameTxt->SetText("");
    // ShowKiller switches it on again, as the same panel serves both cases.
    tankObj->SetActive(false);
}

void PlayerBeKillTipsController::ShowKiller(const BattlePlayer& killer) {
    tankObj->SetActive(true);
    const TankPrototype& tank = *killer.Tank->TankPrototype;
    const std::int32_t level = killer.Tank->Tank->level();
    const std::string tankName = ConfigManager::Instance()->GetLocalization(tank.GetI18NName(level));
    levelNumTxt->SetText(Engine::Format("{0}", level));
    // A boss goes by the name of its tank, so the separate line for the tank is emptied below to
    // avoid showing it twice.
    playerNameTxt->SetText(killer.IsBoss() ? tankName : ClientUtil::GetPlayerName(killer));
    // The killer can be on the own side, and his name then gets the friendly colour.
    const bool isMate = killer.Alliance == BattleManager::Instance->PlayerAlliacne();
    playerNameTxt->SetColor(isMate ? Client::kFriendColor : Client::kEnemyColor);
    tankNameTxt->SetText(killer.IsBoss() ? "" : tankName);
    tankIconImg->SetImageScale(ClientExtensions::GetTankSprite(tank, level));
    playerHeadImg->SetImageScale(ClientUtil::GetBattleTankAvatar(killer));
}
