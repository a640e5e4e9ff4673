/*
 * Runs the screen of one tank: it takes the tank from the menu's arguments, sends the player's
 * commands to the services and brings the screen up to date when notifications report the results.
 * currentTankEntity is what nearly everything here works on; it is null until the first Refresh
 * with a tank, so handlers that can run earlier test it. Requests for equipping and ranks store
 * the tank's id, because the player may have moved on to another tank before the answer comes.
 */
#include "ui/hall/garage/GarageInfoController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/sound/Sounds.h"
#include "foundation/effects/GameSoundManager.h"
#include "session/player/NewTanks.h"
#include "session/player/PlayerData.h"
#include "session/player/season/SeasonData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/garage/GarageCrewPanelController.h"
#include "ui/hall/garage/GarageInfoDecorateController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/skills/UnlockTipController.h"
#include "ui/social/expression/ExpressionUiController.h"
#include "ui/tanks/TankModelStage.h"

using Assets::Scripts::Service::ServiceUtil;
using Engine::EngineLog;

namespace Client::UI::Garage {

void GarageInfoController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "ClickProperty", &GarageInfoController::ClickProperty);
    events.AddObserver(this, "ShowNextProperty", &GarageInfoController::ShowNextProperty);
    events.AddObserver(this, "EquipTankSuccess", &GarageInfoController::EquipTankSuccess);
    events.AddObserver(this, "UpgradeItemSuccess", &GarageInfoController::UpgradeItemSuccess);
    events.AddObserver(this, "CloseAllGarageInfoTip", &GarageInfoController::CloseAllTip);
    events.AddObserver(this, "SetModelItemNoraml", &GarageInfoController::SetModelItemNoraml);
    events.AddObserver(this, "SetTankRank", &GarageInfoController::SetTankRank);
    events.AddObserver(this, "SetBattleExpressionSuccess", &GarageInfoController::ShowExpression);
    // Crew and decoration both count towards the combat power, so either event makes it count up
    // to its new value.
    for (const char* const changed : {"OnDecorationEquiped", "OnCrewChanged"})
        events.AddObserver(this, changed, &GarageInfoController::RefreshCombatPower);
}

void GarageInfoController::OnEnable() {
    GameSoundManager::Instance().SwitchBGM("Garage", 4);
    Presenter().CollapsePanels();
}

// Can run before the first tank was set, so the stage is left alone without one.
void GarageInfoController::OnDisable() {
    if (presenter) presenter->EndWaiting(); // it may have been destroyed with this screen
    // The stage may still wear a paint that was only tried on.
    if (const auto stage = TankModelStage::Instance; stage && currentTankEntity)
        stage->SetTankDecoration(currentTankEntity->Decoration());
}

// Without arguments the screen keeps its tank. With them, the first must be a tank that isn't
// null, as SetTankInfo reads it at once.
void GarageInfoController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (args.empty()) return;
    SetTankInfo(args[0].As<Ptr<TankEntity>>());
}

// --- the tank

void GarageInfoController::SetTankInfo(const Ptr<TankEntity>& tank) {
    currentTankEntity = tank;
    // "tank" may be a stand-in for one that the player didn't own, but has bought in the shop meanwhile.
    const Ptr<TankEntity> own = PlayerData::Instance().ItemEntities->GetTank(tank->PrototypeId());
    // IsOwned looks at currentTankEntity, so that is set first. The swap has to come before
    // FillScreen, which would otherwise show the tank as not owned.
    if (own && !IsOwned()) currentTankEntity = own;
    NewTanks::MarkSeen(tank->PrototypeId());
    FillScreen();
    ShowCombatPower(false);
}

// Goes by entity id, not prototype id: a record made for display has the prototype of an owned
// tank but doesn't count as owned.
bool GarageInfoController::IsOwned() const {
    return PlayerData::Instance().ItemEntities->GetTankByEntityId(currentTankEntity->Id()) != nullptr;
}

void GarageInfoController::FillScreen() { Presenter().SetInfo(currentTankEntity, IsOwned(), false); }

// Uses ShownTank, so the combat power belongs to the level on display, which may not be the tank's
// own.
void GarageInfoController::ShowCombatPower(bool animated) {
    if (currentTankEntity) Presenter().SetCombatPower(ClientUtil::GetTankCombatPower(ShownTank()), animated);
}

// For another level the player's record is copied first, so that setting the level leaves the real
// tank alone. Otherwise the real tank itself is returned, and callers shouldn't change it.
Ptr<TankEntity> GarageInfoController::ShownTank() const {
    if (!showDisplay) return currentTankEntity;
    const auto shown =
        MakePtr<TankEntity>(nullptr, MakePtr<Pb::PlayerTank>(*currentTankEntity->PlayerTank()));
    shown->Level(displayLevel);
    return shown;
}

// --- commands

void GarageInfoController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = GarageInfoController;
    static const Commands<Self> commands{
        {"InitPropertyList", &Self::InitPlainList},
        {"UpdateSuccessRefreshPropertyList", &Self::UpdateList},
        {"ShowNextLevelProperty", &Self::ShowNextLevelProperty},
        {"CloseTip", &Self::CloseTip},
        {"EquipTank", &Self::EquipTank},
        {"UpgradeTank", &Self::UpgradeTank},
        {"ShowPropertyByLevel", &Self::InitPropertyListByLevel},
        {"FullScreen", &Self::FullScreen},
        {"ShowTopMenu", &Self::ShowTopMenu},
        {"clickTankTypeTip", &Self::ClickTankTypeTip},
        {"Expression", &Self::Expression},
        {"GetRankInfo", &Self::GetRankInfo},
    };
    // Tips are closed before the command runs, so that one which opens a tip, such as
    // clickTankTypeTip, isn't undone by this. The two exceptions leave open tips as they are.
    if (command != "InitPropertyList" && command != "UpgradeTank") CloseAllTip();
    commands.Run(*this, command, args);
}

void GarageInfoController::ShowList(bool upgrade) {
    InitPropertyList(upgrade);
    isShowNext = false;
}

// Opens the panel of the next level and picks the group whose tip comes first.
void GarageInfoController::ShowNextLevelProperty() {
    // Plain, like NextLevelGarageInfo; with crew and decoration in just one of the sheets, groups
    // would differ that the level doesn't change.
    const GarageSheet now = GetAllGarageInfo(currentTankEntity->Level());
    Presenter().ShowLevelUpPanel(currentTankEntity, now, NextLevelGarageInfo);
    // With key values 100, 50, 30 now and 100, 55, 33 next, the second group is chosen. If none
    // differs, currentType stays as it was. The shorter sheet sets the limit.
    for (std::size_t i = 0; i < std::min(now.size(), NextLevelGarageInfo.size()); ++i)
        if (now[i].KeyValue != NextLevelGarageInfo[i].KeyValue) {
            currentType = now[i].TypeName;
            break;
        }
    isShowNext = true;
}

void GarageInfoController::CloseTip() {
    isShowNext = false;
    FillScreen(); // leaves the combat power alone, which may be counting up
}

void GarageInfoController::EquipTank() {
    // Stored before the request goes out, so that EquipTankSuccess finds it however soon the
    // answer comes.
    wantedTankId = currentTankEntity->PrototypeId();
    ServiceUtil::SetEquippedTank(wantedTankId);
}
// Nothing on the screen changes yet; that is left to UpgradeItemSuccess.
void GarageInfoController::UpgradeTank() { ServiceUtil::UpgradeItem(currentTankEntity->PrototypeId()); }
void GarageInfoController::FullScreen() { NotificationCenter::DefaultCenter().PostNotification("CloseTop"); }
void GarageInfoController::ShowTopMenu() {
    NotificationCenter::DefaultCenter().PostNotification("ShowTopMenu");
}
void GarageInfoController::Expression() {
    Expression::ExpressionUiController::ShowExpressionUI(currentTankEntity);
}

void GarageInfoController::GetRankInfo() {
    const std::int32_t rankId =
        ConfigManager::Instance()->RankConfigMgr->GetRankId(Pb::TankCups, Pb::GlobalType, Pb::SeasonType);
    const Ptr<Pb::PlayerSeasonData>& season =
        PlayerData::Instance().SeasonData->GetPlayerSeason(eSeasonType::SeasonTask);
    // Without data for the season there is nothing to ask with, and rankedTankId keeps its former
    // value.
    if (!season) return;
    // SetTankRank compares this with the tank on the screen when the answer arrives.
    rankedTankId = currentTankEntity->PrototypeId();
    ServiceUtil::GetItemRankRequest(rankId, *season, rankedTankId, PlayerData::OwnId());
}

// --- events

void GarageInfoController::EquipTankSuccess() {
    if (wantedTankId == 0) return; // an earlier screen has asked
    // Uses the stored id, not currentTankEntity, which may be a different tank by now.
    PlayerData::Instance().CurrentTankId(wantedTankId);
    NotificationCenter::DefaultCenter().PostNotification("CloseTop");
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // An open crew panel may have set this action; it mustn't outlast the change to the main menu.
    menus.OverrideBackAction = nullptr;
    menus.ChangeToMainTabMenu(MainTabMenu::Main);
}

// Handles the upgrade of the tank itself and of other items, such as its crew.
// GarageCrewPanelController hears the same event and refills the list of figures just in the
// second case, as SetInfo takes care of the first.
void GarageInfoController::UpgradeItemSuccess(NotificationArgs& args) {
    if (!currentTankEntity) return; // the panel was made ahead of its first tank
    const auto id = args.at(0).As<std::int32_t>();
    EngineLog::Error("升级成功{0}", id);
    if (id == currentTankEntity->PrototypeId()) {
        // An upgraded tank is an owned one, so IsOwned isn't asked. The last flag marks the
        // upgrade, which FillScreen leaves false.
        Presenter().SetInfo(currentTankEntity, true, true);
        const auto& skills = currentTankEntity->Prototype()->UnlockableSkills;
        // Relies on the entity having its new level already. With skills at levels 3 and 5,
        // reaching 5 announces the second and reaching 4 none; if two share a level, the first is
        // shown.
        const auto skill =
            std::ranges::find(skills, currentTankEntity->Level(), &UnlockableSkillInfo::TankLevel);
        if (skill != skills.end()) {
            EngineLog::Error("可开出技能！！！！");
            UnlockTipController::ShowSkillTips(*skill, currentTankEntity);
        }
    } else {
        // The id is passed on as the crew member who has risen, so that the matching seat can show
        // it.
        Presenter().RefreshCrew(currentTankEntity, id);
    }
    // Runs for both cases, after the screen was refreshed, and lets the value count up.
    ShowCombatPower(true);
}

// Not the FullScreen command, which posts "CloseTop"; the event's number goes straight to the
// presenter.
void GarageInfoController::SetModelItemNoraml(NotificationArgs& args) {
    Presenter().FullScreen(args.at(0).As<std::int32_t>());
}

void GarageInfoController::ShowExpression() {
    // The tank is tested first because IsOwned reads it unchecked.
    if (currentTankEntity && IsOwned()) Presenter().SetExpressionIsOpen();
}

// An answer is still accepted if the player has left the tank and come back to it, since the ids
// match again.
void GarageInfoController::SetTankRank(NotificationArgs& args) {
    // The answer may be for another tank.
    if (!currentTankEntity || currentTankEntity->PrototypeId() != rankedTankId) return;
    Presenter().SetRank(args.at(0).As<std::int32_t>());
}

} // namespace Client::UI::Garage
