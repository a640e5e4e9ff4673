/*
 * Fills the hall's main screen with values handed to its setters, and turns what the player does
 * there into commands or into changes of its own tips. The setters write straight to the widgets,
 * while OnFrame watches the pointer for taps on the tank and for presses that close a tip. Both
 * watchers share curTipe: a press made while a tip is open does not count as a tap. The wait for
 * the next advert runs on a named repeating call, which RefreshAdButton starts and CountAdDown
 * ends.
 */
#include "ui/hall/main/MainPresenter.h"

#include <array>

#include <fmt/format.h>

#include "data/config/ConfigManager.h"
#include "engine/draw/Camera.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/TouchInput.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/util/Numbers.h"
#include "program/bridges/GoogleMobileAdsTool.h"
#include "session/player/PlayerData.h"
#include "session/player/shop/ShopData.h"
#include "session/service/OnlineManager.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/fly/ChestBar.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/hall/main/MainTopMenuPresenter.h"
#include "ui/hall/main/RedPoint.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/chat/ChatUIController.h"
#include "ui/social/expression/ExpressionUiController.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

constexpr std::int32_t kCupsOfBeginners = 61; // players with fewer are shown where to press
// In seconds, compared with myTime, which leaves out the frames of the press and of the release.
constexpr float kLongestTap = 0.3f;
constexpr float kSight = 10000;

bool InTutorial() {
    // Without a guide the answer is false, so the hand and the taps on the tank work as they do
    // outside the tutorial.
    const auto guide = GameTutorialManager::Instance();
    return guide && guide->InSystemTutorial();
}

// In milliseconds.
std::int64_t UntilNextAd() {
    // Positive while the wait lasts, negative once it has passed. With AdRewardAt 10000, a Cd of
    // 5000 and the server at 12000, 3000 are left.
    return SaturatingSum(PlayerData::Instance().AdRewardAt, ConfigManager::Instance()->AdConfig->Cd,
                         -OnlineManager::ServerNowTimestamp());
}

} // namespace

void MainPresenter::OnCreate() {
    starTokenTxtDes->SetText(Phrases::Get("L208-FirstTokenDes"));
    firstokenTxtDes->SetText(Phrases::Get("L207-TokenDes"));
    adButtonCountDown->GetObject()->Parent()->SetActive(false);
}

void MainPresenter::OnFrame() {
    RefreshBattleButtonHandVisible();
    WatchTank(); // has to come first, to see what the press closes
    CloseTipsOnPress();
}

// --- The way into a battle ---

void MainPresenter::SetBattleButton(const std::string& text, bool ready) {
    // maskObj is on when ready is true, not when the button is barred.
    battleTxt->SetText(text);
    maskObj->SetActive(ready);
}

// Asked anew in each frame, so a change of cups or the end of the tutorial needs no event. 60 cups
// show the hand, 61 do not; before there is a player it stays hidden.
void MainPresenter::RefreshBattleButtonHandVisible() {
    const Ptr<Pb::PlayerInfo> player = PlayerData::Instance().Info();
    battleButtonHand->SetActive(player && player->cups() < kCupsOfBeginners && !InTutorial());
}

void MainPresenter::SetModeData(const std::string& map, const std::string& mode, const Ptr<Sprite>& icon) {
    sceneNameTxt->SetText(map);
    modelNameTxt->SetText(mode);
    modelIconImg->SetSprite(icon);
    modelIconImg->SetNativeSize();
}

void MainPresenter::SetBossModeData() { bossTypeTxt->SetText(ClientUtil::GetBossModeTypeLocalization()); }

// --- What waits behind the buttons ---

void MainPresenter::SetGarageRedPoint(std::int32_t count, bool isNew) {
    // The mark for something new takes the place of the number, so the count is passed on as 0
    // while isNew holds.
    garageNew->SetActive(isNew);
    ShowRedPoint(garageRedPoint, garageRedPointCount, isNew ? 0 : count);
}

void MainPresenter::SetCrewRedPoint(std::int32_t count) {
    crewNew->SetActive(false);
    ShowRedPoint(crewRedPoint, crewRedPointCount, count);
}

void MainPresenter::SetMailRedPoint(std::int32_t count) {
    ShowRedPoint(mailRedPoint, mailRedPointCount, count);
}

void MainPresenter::SetGroupRedPoint(std::int32_t count, bool locked) {
    groupLockObj->SetActive(locked);
    ShowRedPoint(groupRedDotObj, groupRedDotNumTxt, count);
}

void MainPresenter::SetSeasonRedPoint(std::int32_t count, bool locked) {
    seasonLockObj->SetActive(locked);
    ShowRedPoint(seasonRedDotObj, seasonRedDotNumTxt, count);
}

void MainPresenter::SetActivityRedPoint(std::int32_t count) {
    ShowRedPoint(activityRedDotObj, activityDotNumTxt, count);
}

void MainPresenter::SetShopMark(std::int32_t kind) {
    // A kind that equals neither value hides both marks.
    freeObj->SetActive(kind == static_cast<std::int32_t>(ShopData::ShopRedDotType::Free));
    newObj->SetActive(kind == static_cast<std::int32_t>(ShopData::ShopRedDotType::New));
}

void MainPresenter::SetExpression(bool open, const Ptr<Sprite>& icon) {
    objExpression->SetActive(open);
    imgExpression->SetSprite(icon);
    imgExpression->SetNativeSize();
}

void MainPresenter::SetSeason(const SeasonView& view) {
    seasonLevelTxt->SetText(view.level);
    seasonNumTxt->SetText(view.season);
    seasonAwardNumTxt->SetText(view.progress);
    seasonProcess->SetFill(view.share);
    seasonCoin->SetActive(view.showsCoin);
}

void MainPresenter::OnClickGrowthRoad() {
    Send("GrowthRoad");
    // Read after Send, so that the background goes away just when the growth road has really
    // become the current menu. Menus are told apart by their address.
    const bool opened = &MainUIMenuManager::Instance().CurrentMenu() == &MenuType::GrowthRoad;
    if (opened && TankModelStage::Instance) TankModelStage::Instance->ShowMainBg(false);
}

// --- Medals ---

void MainPresenter::SetStarTokens(std::int32_t count, float seconds) {
    // The bar shows the medals beyond the last full chest. If a chest took 10, a count of 23 would
    // leave 3 on the bar, fill it to 0.3 and write 2 as the number of chests.
    const std::int32_t left = count % ChestBar::starTokens;
    const bool ready = count >= ChestBar::starTokens;
    firstTokenLabel->SetText(std::to_string(ChestBar::starTokens));
    ChestBar::CountTo(firstTokenTween, left, seconds);
    ChestBar::SetFill(imgTokenSlider, static_cast<float>(left) / ChestBar::starTokens);
    // A call with 0 seconds sets the count silently, as ShowChests does when it draws the screen.
    if (seconds > 0) GetWorld().Part<Sounds>().Play(UIAudioName::TokenSliderAudio);
    objStarTokenRedPoint->SetActive(ready);
    objStarTokenCanOpen->SetActive(ready);
    if (ready) starTokenChestCount->SetText(std::to_string(count / ChestBar::starTokens));
    ChestBar::ShowEffect(effectCanReward, effectCanRewardName, effectCanRewardParent, ready);
}

void MainPresenter::SetObtainableTokens(const std::string& text, bool renews) {
    canObtainTokenLabel->SetText(text);
    timeObtainTokenLabel->GetObject()->SetActive(renews);
}

// --- Tips ---

void MainPresenter::SetTipsActive(TipType type) {
    // None has no entry here, so passing it hides all four bubbles. A new tip needs a row of its
    // own, or it would be stored in curTipe without being seen.
    const std::array<std::pair<TipType, Node>, 4> bubbles{{{TipType::bluechest, objChestTip},
                                                           {TipType::goldchest, objStarChestTip},
                                                           {TipType::ModelTips, modelTipsOj},
                                                           {TipType::StarToken, firstTipsObj}}};
    curTipe = type;
    for (const auto& [kind, bubble] : bubbles)
        bubble->SetActive(kind == type);
}

// Works as a switch: a second click on the same button passes None, and a click on another one
// replaces the open tip.
void MainPresenter::ShowActive(TipType type) { SetTipsActive(type == curTipe ? TipType::None : type); }

void MainPresenter::CloseTipsOnPress() {
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (curTipe == TipType::None || !input.PointerWentDown()) return;
    const Node selected = input.Selected();
    // The buttons that toggle a tip are left to their click handlers. If the press closed the tip
    // here, the click that follows would find curTipe at None and ShowActive would open it again.
    for (const char* const own : {"bluechest", "goldchest", "firstAward", "ModelTips"})
        if (selected && selected->Name() == own) return;
    SetTipsActive(TipType::None);
}

// --- The advert ---

void MainPresenter::RefreshAdButton() {
    const Node ready = adButtonCountDown->GetObject()->Parent()->ChildByName("select");
    // Ends a countdown that may still run from an earlier call, so that two never write to the
    // same label.
    CancelCalls("CountAdDown");
    adButtonCountDown->SetText("");
    ready->SetActive(UntilNextAd() < 0);
    // The delay of 0 brings the first text without waiting a second; later calls renew it each
    // second.
    if (!ready->IsActive()) CallRepeatedly("CountAdDown", 0, 1, [this] { CountAdDown(); });
}

void MainPresenter::CountAdDown() {
    const std::int64_t left = UntilNextAd();
    // Less than a full second counts as the end, so 00:00:00 is never written. 3725500 ms become
    // 3725 seconds and read 01:02:05.
    if (left > 999) {
        const std::int64_t seconds = left / 1000;
        adButtonCountDown->SetText(
            fmt::format("{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60));
        return;
    }
    // Stops the repetition from within its own call, then leaves the button in the look
    // RefreshAdButton gives it when no wait is left.
    CancelCalls("CountAdDown");
    adButtonCountDown->SetText("");
    adButtonCountDown->GetObject()->Parent()->ChildByName("select")->SetActive(true);
}

void MainPresenter::OnADClick() {
    // Asks the clock again instead of trusting the button's look, which turns ready up to 999 ms
    // early.
    if (UntilNextAd() < 1 && GoogleMobileAdsTool::Instance)
        GoogleMobileAdsTool::Instance->UserChoseToWatchAd();
}

// --- Taps on the tank ---

void MainPresenter::SetClick() {
    // Taps come back a second after the call; whoever wants them blocked until then has to clear
    // CanClickTank.
    CallLater("SetClick", 1, [this] { CanClickTank = true; });
}

// Follows one press from down to up and sends GarageInfo if it was a short tap on the tank. A
// press is judged when it begins, by what was open then, and the menus and the tank are judged
// when it ends.
void MainPresenter::WatchTank() {
    if (!CanClickTank || InTutorial()) return;
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (input.PointerWentDown()) {
        // OnFrame calls this before CloseTipsOnPress, so curTipe still names the tip that this
        // very press is about to close.
        jishi = input.IsPadTouched() && curTipe == TipType::None && !topMenu->ClosesByPress();
        myTime = 0;
    } else if (jishi && !input.PointerWentUp()) {
        // Leaves out the first and the last frame: a slow frame alone can be as long as a tap.
        myTime += GetWorld().FrameSeconds();
    }
    // A press and a release within one frame also get here, with myTime at 0, and can be a tap. A
    // release over a selected widget belongs to that widget.
    if (!input.PointerWentUp() || input.Selected()) return;
    // The exchange ends the press even when it lasted too long. Held for ten frames of 0.02
    // seconds, it counts the eight in between, 0.16, and passes as a tap.
    const bool isTap = std::exchange(jishi, false) && myTime < kLongestTap;
    myTime = 0;
    const auto& stage = TankModelStage::Instance;
    // The ray cast stands last, so it is spared unless all the other conditions hold.
    if (isTap && &MainUIMenuManager::Instance().CurrentMenu() == &MenuType::Main &&
        !Chat::ChatUIController::isOpen && !Expression::ExpressionUiController::isOpen &&
        !(stage && stage->IsPlayTankAnimation) && IsTankAt(input.PointerPosition()))
        OnGarageInfoClick();
}

bool MainPresenter::IsTankAt(const Vector2& pixel) const {
    // Without a main camera no ray can be made, and the tap counts as a miss.
    const Ref<Camera> camera = Camera::Main(GetWorld());
    if (!camera) return false;
    const Ray ray = camera->ScreenRay(pixel);
    // The mask keeps the ray to the TankHull layer, so scenery in front of the tank cannot catch
    // the tap, and colliders that are triggers count as hits too.
    return GetWorld()
        .Part<Physics>()
        .Ray(ray.origin, ray.direction, kSight, Layers::Mask({"TankHull"}), Triggers::Include)
        .has_value();
}

} // namespace Client::UI::MainScene
