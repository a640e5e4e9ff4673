/*
 * Runs the screen of one tank and hands the work on to its panels. SetInfo brings the tank and
 * resets the screen; most other methods read that tank, so it has to come first. From the normal
 * state the screen can go to full screen, or to the preview of a level, during which isyulan is
 * set and some objects hang under objExtra instead of their usual parents. OnFrame times presses
 * and turns short ones into leaving full screen or closing a panel.
 */
#include "ui/hall/garage/GarageInfoPresenter.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Format.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "foundation/util/StringUtils.h"
#include "session/player/PlayerData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/garage/GarageCrewPanelController.h"
#include "ui/hall/garage/GarageInfoDecorateController.h"
#include "ui/hall/garage/GarageInfoPropertyController.h"
#include "ui/hall/garage/GarageInfoSkilController.h"
#include "ui/hall/garage/GarageLevelUpgrdeController.h"
#include "ui/hall/garage/GarageModelPanelController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI::Garage {

namespace {

// Makes the panel smaller on a nearly square screen, for which it is too wide.
void FitLevelUp(const Component& panel) {
    const Screen& screen = panel.GetWorld().Part<Screen>();
    // Sorting the two sides makes the test the same for upright and wide screens. For 1024 by 768
    // the limit is 1075, so the panel shrinks to 0.8; for 1920 by 1080 it is 1512, and the panel
    // keeps its size.
    const auto [low, high] =
        std::minmax({static_cast<float>(screen.Width()), static_cast<float>(screen.Height())});
    const Vector3 scale(high <= 1.4f * low ? 0.8f : 1);
    // OnFrame comes here every frame, so the scale is written only when it changes.
    if (panel.GetObject()->LocalScale() != scale) panel.GetObject()->SetLocalScale(scale);
}

} // namespace

void GarageInfoPresenter::Initialize() { FitLevelUp(*levelUpPanelCtr); }

void GarageInfoPresenter::SetInfo(const Ptr<TankEntity>& tank, bool have, bool upgrade) {
    // The objects must be back under their normal parents before the new tank is filled in. This
    // still works on the previous tank, as myTankEntity changes only below.
    if (isyulan)
        BackFullScreen();
    else if (objLogo->IsActive())
        ExitFullScreen(); // it was left in full screen
    // Hidden until SetRank brings the rank of this tank.
    objRank->SetActive(false);
    myTankEntity = tank;
    PutOnStage();
    CloseAllHaveTip();
    notEnoughCount = 0;

    const Ptr<TankPrototype> record = tank->Prototype();
    skillCtr->SetSkillInfo(tank);
    decorateCtr->RefreshDecorationItems(tank);
    crewPanelCtr->Refresh(tank, 0);
    garageModelCtr->SetLevelUpModelList(record->Id, tank->Level());
    if (upgrade) UpgradeEffect();
    SetDescription(tank->Level());
    ShowHonour(tank->Cups());
    SetLevel(tank->Level());

    // Qualities count from 1, so 3 picks sprite 2, and 0 or less is treated as 1. A quality beyond
    // the sprites leaves the picture as it is.
    const auto quality = static_cast<std::size_t>(std::max(record->Quality, 1) - 1);
    if (quality < sprQuality.size()) imgquality->SetSprite(sprQuality[quality]);
    imgTankType->SetSprite(ClientUtil::GetSprite("tanktype", record->SubFamily->Keyname));
    imgTankType->SetNativeSize();
    SetExpressionIsOpen();
    SetSlider(*tank, have);
    crewPanelCtr->HideCovered();
    // Sent last, when the tank and its panels are already in place for whoever builds the list.
    Send(upgrade ? "UpdateSuccessRefreshPropertyList" : "InitPropertyList");
}

// A moment later, so that the screen opens first.
void GarageInfoPresenter::PutOnStage() {
    if (!GetObject()->IsActiveInScene()) return; // the answer to an upgrade was late
    const std::int32_t id = myTankEntity->PrototypeId();
    const auto stage = TankModelStage::Instance;
    // A different tank goes at once, so that it isn't seen under the new name during the wait.
    if (stage && stage->CurrentTankId() != id) stage->HideCurrentTank();
    // The stage is looked up again when the call runs, as it may be gone by then. The call's name
    // is what FullScreen and EndWaiting use to cancel it.
    CallLater("CreateTank", 0.2f, [this, id] {
        if (const auto now = TankModelStage::Instance) now->CreateTank(id, -1, false);
        // A decoration may have been tapped since then.
        if (decorateCtr->GetHideSkillAndCrewFlag()) decorateCtr->TryOn();
    });
}

// Cancels the delayed calls before clearing the flags, since a late "CanClickTank" would set its
// flag again. The back action is released only in a preview, which is when this screen has set it.
// isyulan itself stays set, so the next SetInfo still goes through BackFullScreen.
void GarageInfoPresenter::EndWaiting() {
    CancelCalls("CreateTank");
    CancelCalls("CanClickTank");
    CanClickTank = jishi = false;
    if (isyulan) MainUIMenuManager::Instance().OverrideBackAction = nullptr;
}

void GarageInfoPresenter::SetDescription(std::int32_t level) {
    std::string text = StringUtils::WithLineBreaks(
        ConfigManager::Instance()->GetLocalization(myTankEntity->Prototype()->GetI18NDesc(level)));
    // Backslashes that remain once the line breaks are in would show up in the text.
    std::erase(text, '\\');
    txtDesTank->SetText(text);
}

void GarageInfoPresenter::ShowHonour(std::int32_t cups) {
    const ConfigManager& tables = *ConfigManager::Instance();
    const std::int32_t rank = tables.GetTankHonorRank(cups);
    honorLevel->SetText(Format(Phrases::Get("L794-Honor"), rank));
    honorLevelProcess->SetText(std::to_string(cups));
    imgHonorProcess->SetFill(tables.GetHonorProcess(cups));
    // The cups still missing for the next rank: with 420 cups and a threshold of 500 the text
    // names 80. A negative number hides the text, while 0 still shows it.
    const std::int32_t need = tables.GetTankHonorRankCups(rank + 1) - cups;
    txtCupDes->SetText(need < 0 ? "" : Format(Phrases::Get("L179-CupDesCount"), need));
    txtCupDes->GetObject()->SetActive(need >= 0);
}

// Takes the level as an argument because a preview passes one that the tank doesn't have. The name
// depends on the level too.
void GarageInfoPresenter::SetLevel(std::int32_t level) {
    tankLevel->SetText(std::to_string(level));
    tankLevel1->SetText(std::to_string(level));
    tankName->SetText(
        ConfigManager::Instance()->GetLocalization(myTankEntity->Prototype()->GetI18NName(level)));
}

void GarageInfoPresenter::SetExpressionIsOpen() {
    // Hidden first, so that each early return leaves it hidden: when the menu isn't open to the
    // player, or when the tank has no expression, worn or offered. A worn one goes before the
    // first offered one.
    objExpression->SetActive(false);
    if (!MainUIMenuManager::Instance().CheckUIIsOpen(&MenuType::BattleExpression, false)) return;
    const auto& worn = myTankEntity->BattleExpressions();
    const auto& offered = myTankEntity->Prototype()->BattleExpressions;
    if (worn.empty() && offered.empty()) return;
    imgExpression->SetSprite(ClientUtil::GetItemProtSprite(worn.empty() ? offered.front() : worn.Get(0)));
    objExpression->SetActive(true);
}

// A rank below 1 means there is none to show. Ranks 1, 2 and 3 have a ground of their own and all
// later ones share the fourth: rank 7 gives min(6, 3) = 3.
void GarageInfoPresenter::SetRank(std::int32_t rank) {
    objRank->SetActive(rank >= 1);
    if (rank < 1) return;
    txtRank->SetText(std::to_string(rank));
    ClientExtensions::SetRankGradientColor(*txtRank, rank);
    const auto ground = static_cast<std::size_t>(std::min(rank - 1, 3));
    if (ground < sprRankBg.size()) imgRankBG->SetSprite(sprRankBg[ground]);
}

// Names the board of all players, which has this rank: otherwise beginners get that of their friends.
void GarageInfoPresenter::JumpToRank() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(
        MainTabMenu::Rank, MenuType::Rank,
        {static_cast<std::int32_t>(Pb::TankCups), myTankEntity->PrototypeId(), Pb::GlobalType});
}

// Leads to where the tank comes from, or, if the player owns it, to where its upgrade material comes from.
void GarageInfoPresenter::JumpToShop() {
    // The back action of a preview must not outlast the jump, or going back elsewhere would call
    // BackFullScreen.
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
    const Ptr<TankPrototype> tank = myTankEntity->Prototype();
    // Whether objJumpRewardTank is active decides between the two. If the upgrade material has no
    // record, wanted is null and nothing happens.
    const Ptr<ItemPrototype> wanted =
        objJumpRewardTank->IsActive() ? tank : ConfigManager::Instance()->GetItem(tank->UpgradeMaterial);
    if (wanted) ClientUtil::ChangeToOriginTypeUI(wanted->Origin, wanted->OriginValue);
}

// --- the panels on the screen

void GarageInfoPresenter::SetCombatPower(std::int32_t power, bool tween) {
    garagePropertyCtr->SetCombatPower(power, tween);
}

void GarageInfoPresenter::ShowPropertyList(const GarageSheet& plain, const GarageSheet& shown,
                                           const Ptr<TankEntity>& tank, bool upgrade) {
    ClickCount = 0;
    garagePropertyCtr->ShowPropertyList(plain, shown, tank, upgrade);
}

void GarageInfoPresenter::ShowDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                                         const std::vector<UIPropertyItem>& reference, std::int32_t index) {
    garagePropertyCtr->ShowDetailList(type, rows, reference, index);
}

void GarageInfoPresenter::ShowNextDetailList(std::int32_t type, const std::vector<UIPropertyItem>& rows,
                                             const std::vector<UIPropertyItem>& next, std::int32_t index) {
    garagePropertyCtr->ShowNextDetailList(type, rows, next, index);
}

void GarageInfoPresenter::SetAllListNormal() { garagePropertyCtr->SetAllListNormal(); }

void GarageInfoPresenter::ShowLevelUpPanel(const Ptr<TankEntity>& tank, const GarageSheet& now,
                                           const GarageSheet& next) {
    levelUpPanelCtr->ShowLevelUpPanel(tank, now, next);
}

void GarageInfoPresenter::HideSkillAndCrew(bool flag) { decorateCtr->HideSkillAndCrew(flag); }

void GarageInfoPresenter::RefreshCrew(const Ptr<TankEntity>& tank, std::int32_t risenId) {
    crewPanelCtr->Refresh(tank, risenId);
}

// Asks for the flag that changes as the movement starts, so the details count as shown while they
// open and no longer while they close.
bool GarageInfoPresenter::IsPaintShown() const { return decorateCtr->GetHideSkillAndCrewFlag(); }
bool GarageInfoPresenter::IsCrewShown() const {
    return crewPanelCtr->GetObject()->IsActive() && crewPanelCtr->IsOpenOrMoving();
}

void GarageInfoPresenter::CollapsePanels() {
    decorateCtr->HideSkillAndCrew(false);
    crewPanelCtr->HideAndShow(false);
    levelUpPanelCtr->GetObject()->SetActive(false); // it may still show the previous tank
}

// --- tips

void GarageInfoPresenter::CloseAllHaveTip() {
    propertyTip->SetActive(false);
    SetAllListNormal(); // takes the frame off the row whose tip was open
    skillCtr->HideTip();
    objCupTip->SetActive(false);
}

void GarageInfoPresenter::HideCrewCard() { crewPanelCtr->HideCard(); }

void GarageInfoPresenter::CloseAllTip() {
    CloseAllHaveTip();
    NotificationCenter::DefaultCenter().PostNotification("ClickSkill");
    SetBgBtnRaycast(false);
    // With the hover sprite on the upgrade button and no details open, the background has to keep
    // its raycast, so the line above is taken back.
    if (btnUpgrade->GetSprite() == spr_hover && !decorateCtr->GetHideSkillAndCrewFlag()) {
        SetBgBtnRaycast(true);
        EngineLog::Error("CloseAllTip");
    }
}

void GarageInfoPresenter::ShowTankDesTip() {
    CloseAllHaveTip();
    SetBgBtnRaycast(true);
    txtDesTank->GetRectangle().RebuildLayout();
    EngineLog::Error("ShowTankDesTip");
}

// A second tap closes the tip. The command goes out before the tip is shown, so closing the other
// tips in answer to it wouldn't hide this one as well.
void GarageInfoPresenter::OnClickCupsTip() {
    if (objCupTip->IsActive()) return CloseAllTip();
    Send("clickCupsTip");
    objCupTip->SetActive(true);
    SetBgBtnRaycast(true);
}

void GarageInfoPresenter::OnClickCloseTip() {
    ClickCount = 0;
    // A preview closes only the tips over it. The rest of this method would bring back objAll,
    // which a preview keeps hidden.
    if (isyulan) {
        skillCtr->HideTip();
        if (TipIsOpen()) SetAllListNormal();
        propertyTip->SetActive(false);
        return;
    }
    // Outside a preview, a hidden objAll means full screen.
    if (!objAll->IsActive()) ExitFullScreen();
    CloseAllHaveTip();
    SetBgBtnRaycast(false);
    Send("CloseTip");
    SetBgBtnRaycast(false);
}

// --- full screen and preview

void GarageInfoPresenter::SetObjAll(bool show) {
    objLockTip->SetActive(!show);
    objAll->SetActive(show);
    objHonor->SetActive(show);
    if (show) SetDescription(myTankEntity->Level());
    objDes->SetParent(show ? decorateCtr->GetObject()->Parent() : objExtra, false);
    objQuality->SetParent(show ? objHonor : objExtra, false);
}

void GarageInfoPresenter::OnClickFullScreen() {
    objAll->SetActive(false);
    objExtra->SetActive(false);
    objLogo->SetActive(true);
    Send("FullScreen");
    SetBgBtnRaycast(false);
    // Taps on the tank count only after this wait. Without it, the release of the very tap that
    // opened full screen could close it again.
    CallLater("CanClickTank", 0.3f, [this] { CanClickTank = true; });
}

void GarageInfoPresenter::ExitFullScreen() {
    objExtra->SetActive(true);
    // Full screen can also be opened from a preview; leaving it then returns to the preview, so
    // objAll stays hidden.
    if (!isyulan) SetObjAll(true);
    objLogo->SetActive(false);
    CanClickTank = false;
    Send("ShowTopMenu");
    SetBgBtnRaycast(false);
}

// Previews the tank at the given level. The three objects move first, because SetObjAll(false)
// hides the parent they normally have. isyulan is set before the panels collapse, so that an
// OnClickCloseTip caused by that takes its preview branch.
void GarageInfoPresenter::FullScreen(std::int32_t level) {
    for (const auto& moved : {objModeList, objPropertyAndSkill, objFullScreenBtn})
        moved->SetParent(objExtra, false);
    isyulan = true;
    CollapsePanels();          // open details of a paint hide figures and skills
    CancelCalls("CreateTank"); // it would show the present level
    SetObjAll(false);
    SetDescription(level);
    // SetObjAll has just switched the tip on for any level, so this has to follow it. For a tank
    // of level 4, a preview of level 6 keeps the tip and one of level 3 hides it.
    objLockTip->SetActive(level > myTankEntity->Level());
    lockTipDes->SetText(Format(Phrases::Get("L511-LockLevel"), level));
    // The menu manager holds this action and may run it late, so the reference is tested first.
    MainUIMenuManager::Instance().OverrideBackAction = [self = Ref<GarageInfoPresenter>(this)] {
        if (self) self->BackFullScreen();
    };
    SetLevel(level);
    Send("ShowPropertyByLevel", level);
}

// Undoes FullScreen: the objects return to their parents, and level, description, figures and the
// tank on the stage are those of the player's tank again. SetInfo also comes here when a new tank
// arrives during a preview.
void GarageInfoPresenter::BackFullScreen() {
    EngineLog::Error("back full screen");
    isyulan = false;
    objModeList->SetParent(objAll, false);
    objFullScreenBtn->SetParent(objAll, false);
    // The crew panel comes last: when it is open, it covers the others.
    crewPanelCtr->GetObject()->SetSiblingIndex(objAll->ChildCount() - 1);
    objPropertyAndSkill->SetParent(objProperty, false);
    // Placed first, so that the other children of objProperty lie over it.
    objPropertyAndSkill->SetSiblingIndex(0);
    SetObjAll(true);
    SetLevel(myTankEntity->Level());
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
    Send("InitPropertyList");
    const std::int32_t id = myTankEntity->PrototypeId();
    if (const auto stage = TankModelStage::Instance) stage->CreateTank(id, -1, false);
    CloseAllTip();
    garageModelCtr->SetLevelUpModelList(id, myTankEntity->Level());
}

bool GarageInfoPresenter::StageIsCovered() const {
    // Taps are ignored only when all three hold: no full screen, no details open at rest, and a
    // true crew status. The details count by their state at rest, so a tap during their opening
    // doesn't close them on that ground.
    return !CanClickTank && !decorateCtr->GetHideSkillAndCrew() && crewPanelCtr->GetCrewStatus();
}

void GarageInfoPresenter::OnFrame() {
    FitLevelUp(*levelUpPanelCtr); // the window may have got another shape
    if (StageIsCovered()) return;
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (input.PointerWentDown()) {
        // Outside full screen a press counts only if it touches the pad. jishi marks such a press,
        // and myTime then adds up the frames until the release.
        jishi = CanClickTank || input.IsPadTouched();
        myTime = 0;
        return;
    }
    if (!input.PointerWentUp()) {
        if (jishi) myTime += GetWorld().FrameSeconds();
        return;
    }
    // A press of less than 0.3 seconds is a tap: ten frames at 60 per second take 0.17 and count,
    // thirty take 0.5 and don't. The exchange ends the timing in either case, so one press can't
    // count twice.
    if (std::exchange(jishi, false) && myTime < 0.3f) OnTapped();
}

// One tap undoes one thing: full screen before open details, and those before the crew.
void GarageInfoPresenter::OnTapped() {
    if (CanClickTank)
        ExitFullScreen();
    else if (decorateCtr->GetHideSkillAndCrew())
        HideSkillAndCrew(false);
    else
        crewPanelCtr->HideAndShow(false);
}

} // namespace Client::UI::Garage
