/*
 * Shows on the main screen's top bar the values it is handed, and moves numbers and the reward bar
 * with tweens. The totals for gold and honour are also stored, because the end of a tween writes
 * them out exactly. Clicks toggle the menu and the currency tips, while OnFrame closes them on a
 * press elsewhere; both go by the same open flags.
 */
#include "ui/hall/main/MainTopMenuPresenter.h"

#include "engine/sound/Sounds.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/TouchInput.h"
#include "foundation/effects/UIAudioName.h"
#include "ui/hall/fly/ChestBar.h"
#include "ui/hall/main/RedPoint.h"

using namespace Engine;

namespace Client::UI::MainScene {

void MainTopMenuPresenter::OnCreate() {
    // Zero width agrees with isOpen being false at the start, so the first ShowInfo widens the
    // menu from nothing.
    infoTran->SetLocalScale({0, 1, 1});
    infoTran->SetActive(false);
    // The pulse is started once and loops; SetRoadReward merely switches its object on and off.
    Tweens::Alpha(grothRoadCangetBg, 0.2f,
                  {.seconds = 1.5f, .ease = Ease::InOutSine, .loop = Loop::BackAndForth});
}

// --- The player ---

void MainTopMenuPresenter::SetPlayer(const std::string& name, std::int32_t level, const Ptr<Sprite>& avatar) {
    playerNameLabel->SetText(name);
    playerLevelLabel->SetText(std::to_string(level));
    playerAvatarImg->SetSprite(avatar);
}

void MainTopMenuPresenter::SetCups(std::int32_t cups, float seconds, const Ptr<Sprite>& badge) {
    ChestBar::CountTo(cupsTween, cups, seconds);
    if (!badge) return;
    militaryrankSprite->SetSprite(badge);
    militaryrankSprite->SetNativeSize();
}

void MainTopMenuPresenter::MoveRoad(float share, float seconds) {
    // An earlier move may still be running, and two tweens must not drive the same fill.
    Tweens::Stop(expSprite);
    if (seconds > 0) GetWorld().Part<Sounds>().Play(UIAudioName::CupsSliderAudio);
    if (share >= expSprite->Fill()) {
        Tweens::Fill(expSprite, share, {.seconds = seconds});
    } else if (seconds > 0) {
        // A smaller share means that a reward was passed. From 0.8 to 0.3 in 0.5 seconds, the bar
        // fills to 1 in 0.25, drops to 0 and climbs to 0.3 in another 0.25.
        Tweens::Fill(expSprite, 1, {.seconds = seconds / 2, .atEnd = [this, share, seconds] {
                                        expSprite->SetFill(0);
                                        Tweens::Fill(expSprite, share, {.seconds = seconds / 2});
                                    }});
    } else {
        expSprite->SetFill(share);
    }
}

void MainTopMenuPresenter::SetRoadReward(const Ptr<Sprite>& icon, bool ready) {
    grothRoadCangetBg->GetObject()->SetActive(ready);
    grothRoadNotGetBg->GetObject()->SetActive(!ready);
    imageScale->SetImageScale(icon);
    ChestBar::ShowEffect(effectCanReward, effectCanRewardName, effectCanRewardParent, ready);
}

// --- Currencies ---

void MainTopMenuPresenter::SetGold(std::int32_t count, float seconds) {
    // Stored before the count starts, since OnTweenTextEnd reads it when the count is over.
    goodNum = count;
    ChestBar::CountTo(goldTween, count, seconds);
}

void MainTopMenuPresenter::SetHonor(std::int32_t count, float seconds) {
    honorNum = count;
    ChestBar::CountTo(honorTween, count, seconds);
}

// The tweens are too coarse for large numbers, so the exact ones are written at the end.
void MainTopMenuPresenter::OnTweenTextEnd() {
    goldNumLabel->SetText(std::to_string(goodNum));
    honorNumTxt->SetText(std::to_string(honorNum));
}

void MainTopMenuPresenter::SetMoneyActive(TipsClickType kind) {
    ShowTips(kind == TipsClickType::Gold, kind == TipsClickType::Diamond, kind == TipsClickType::Honor);
}

// --- Counters ---

void MainTopMenuPresenter::AnnounceRedPoint(std::int32_t count) {
    ShowRedPoint(announceRedPoint, announceRedPointCount, count);
    ShowRedPoint(announceReadPoint1, announceReadPointCount1, count);
}

void MainTopMenuPresenter::SetFriendCount(std::int32_t count) {
    friendCount->SetText(std::to_string(count));
    onlineObj->SetActive(count > 0);
}

void MainTopMenuPresenter::SetUnReadNewMessage(std::int32_t count) {
    ShowRedPoint(imgMessage, newMessageLabel, count);
}

// --- The menu ---

void MainTopMenuPresenter::ShowInfo() {
    // The flag flips at once, not after the animation, so a second press during the 0.1 seconds
    // turns the menu round.
    isOpen = !isOpen;
    // Needed for closing and opening alike: the object must be active while it is scaled, and only
    // the end of the tween hides a closed menu.
    infoTran->SetActive(true);
    Tweens::Stop(infoTran);
    Tweens::Scale(infoTran, {isOpen ? 1 : 0, 1, 1},
                  {.seconds = 0.1f, .atEnd = [this] { infoTran->SetActive(isOpen); }});
}

void MainTopMenuPresenter::CloseInfo() {
    // ShowInfo is a toggle, so without this check closing a closed menu would open it.
    if (isOpen) ShowInfo();
}

void MainTopMenuPresenter::ShowButtons(bool feedback, bool hall) {
    feedBackObj->SetActive(feedback);
    hallObj->SetActive(hall);
}

void MainTopMenuPresenter::OnInfoBtnDownClick(const Ref<Image>& entry) {
    entry->SetColor({200 / 255.0f, 200 / 255.0f, 200 / 255.0f, 128 / 255.0f});
}

void MainTopMenuPresenter::OnInfoBtnUpClick(const Ref<Image>& entry) { entry->SetColor({1, 1, 1, 1}); }

void MainTopMenuPresenter::OnFrame() {
    const TouchInput& input = GetWorld().Part<TouchInput>();
    if (!input.PointerWentDown()) return;
    const Ref<Object> selected = input.Selected();
    // A press elsewhere closes the menu. A pressed entry has to stay until the finger leaves it.
    if (!selected || (selected->Name() != "buttonmenue" && !selected->IsChildOf(*infoTran))) CloseInfo();
    // This is a separate test from the one for the menu: a press on a menu entry leaves the menu
    // open but still closes a tip.
    if (IsPressedElsewhere()) SetMoneyActive(TipsClickType::None);
}

} // namespace Client::UI::MainScene
