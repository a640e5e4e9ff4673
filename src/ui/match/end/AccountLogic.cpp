/*
 * Leads through the panels after a battle by events. OnStart shows the end panel with the report
 * kept in BattleFlowController; that panel's continue command posts EnterAccountUI, which fills
 * the account panel and sets up the tank. ShowMatchUI takes this scene down and opens the menu
 * with the next queue, or leaves for the hall.
 */
#include "ui/match/end/AccountLogic.h"

#include "engine/scene/World.h"
#include "program/GameManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/battle/flow/BattleFlowController.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/tanks/TankMiNiStage.h"

using Client::UI::MainTabMenu;
using Client::UI::MainUIMenuManager;
using Client::UI::TankMiNiStage;
using Client::UI::Battle::BattleFlowController;
using Engine::Ref;

void AccountLogic::OnStart() {
    NotificationCenter& center = NotificationCenter::DefaultCenter();
    center.AddObserver(this, "EnterAccountUI", &AccountLogic::EnterAccountUI);
    center.AddObserver(this, "ShowMatchUI", &AccountLogic::ShowMatchUI);
    topMenuObj->SetActive(false);
    battleCtrl->ShowCanvas(true);
    battleCtrl->Refresh(BattleFlowController::reportNotify);
}

// Undoes the registrations of OnStart, so that no event is sent to an object that is gone.
void AccountLogic::OnDestroy() { NotificationCenter::DefaultCenter().RemoveObserver(this); }

void AccountLogic::EnterAccountUI(NotificationArgs& args) {
    accountCtrl->GetObject()->SetActive(true);
    // The event must carry the report as its first argument, as BattleEndController::Continue
    // posts it.
    accountCtrl->Refresh(args.at(0).As<Ptr<Pb::PbBattleReport>>());
    CreateTank();
}

void AccountLogic::CreateTank() {
    const PlayerData& player = PlayerData::Instance();
    const Ptr<TankEntity> tank = player.ItemEntities->GetTank(player.CurrentTankId());
    const Ref<TankMiNiStage>& stage = TankMiNiStage::Instance;
    // Without a tank or a stage the account panel is shown all the same.
    if (!tank || !stage) return;
    stage->ShowTankMiNi(true);
    stage->CreateTank(tank->PrototypeId(), tank->Level());
    // A decoration of 0 stands for none and isn't passed on.
    if (tank->Decoration() != 0) stage->SetTankDecoration(tank->Decoration());
}

void AccountLogic::ShowMatchUI() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (menus.CheckUIActive(MenuType::MatchUI)) return; // in a team, the event comes twice
    tankMiNiStageObj->SetActive(false);
    topMenuObj->SetActive(true);
    if (const Ref<Engine::Object> money = GetWorld().Find("topmenue/all/currency")) money->SetActive(false);
    if (!menus.CheckUIIsOpen(&MenuType::MatchUI, true)) {
        Client::GameManager::Instance()->EnterMainScene(); // the queue is switched off: only the hall is left
        return;
    }
    groundObj->SetActive(false); // the stands are seen in its place, in a light of their own
    if (const Ref<Engine::Object> sun = GetWorld().Find("Sun")) sun->SetActive(false);
    eyeObj->SetActive(true);

    PlayerData& player = PlayerData::Instance();
    const bool isAlone = !player.Info()->has_joined_team();
    if (isAlone) player.BattleId = player.CurrentBattleId(); // the menu shows its name
    menus.ChangeToMainTabMenu(MainTabMenu::MatchUI);
    // Uses the BattleId set above, so it can't come before that. For a team, neither the id nor
    // the queue is touched here.
    if (isAlone) ServiceUtil::Queue(player.ModelSlotId(), player.BattleId); // a team's queue runs already
}

void AccountLogic::ChangeTankLayers(const Ref<Engine::Object>& tank) {
    TankMiNiStage::ChangeTankLayers(tank);
}
