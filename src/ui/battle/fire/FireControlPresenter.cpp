/*
 * Draws the state of the fire panel and sends its button clicks on as commands. The sniper flag
 * decides what a click on the sniper button does, which icon it shows and, with HideLock, whether
 * the lock button is visible. The two reload rings are always changed together, and each change
 * stops the animation before it.
 */
#include "ui/battle/fire/FireControlPresenter.h"

#include "engine/tween/Tweens.h"
#include "engine/ui/Rectangle.h"
#include "ui/helpers/ClientPictures.h"

using Engine::Image;
using Engine::Ref;
using Engine::Tweens;

namespace Client::UI::Battle {

namespace {

void SetPicture(const Ref<Image>& image, const char* name) {
    image->SetSprite(ClientPictures::GetSprite("gamescene", name));
    image->SetNativeSize();
}

} // namespace

void FireControlPresenter::Initialize() { SetPicture(lockImg, "ui_battle_camera1"); }

void FireControlPresenter::OnSniperButtonClicked() { ShowSniperState(!sniper); }

void FireControlPresenter::CloseSniper() { ShowSniperState(false); }

// The flag comes first because ShowLockButton and ShowSniperIcon read it. The sniper fire button
// is shown in both directions.
void FireControlPresenter::ShowSniperState(bool on) {
    sniper = on;
    Send("Sniper", on);
    ShowLockButton();
    ShowSnieprFireButton(true);
    ShowSniperIcon();
}

// Sends no command and leaves the lock button alone; the caller has to call ShowLockButton
// afterwards.
void FireControlPresenter::LeaveSniper() {
    sniper = false;
    ShowSniperIcon();
}

void FireControlPresenter::ShowSniperIcon() { SetPicture(sniperIconImage, sniper ? "kaiing02" : "kaijing"); }

void FireControlPresenter::ShowSnieprFireButton(bool show) {
    sniperFireButtonCDImage->GetObject()->Parent()->SetActive(show);
}

void FireControlPresenter::SelectLockButton(bool on) {
    lockButtonSelectImg->GetObject()->SetActive(on);
    SetPicture(lockImg, on ? "ui_battle_camera" : "ui_battle_camera1");
}

void FireControlPresenter::SetSniperButtonPosition(bool down) {
    sniperButtonTrans->SetAnchoredPosition(down ? Engine::Vector2(-116, 220) : Engine::Vector2(-4, 350));
}

void FireControlPresenter::SetCannonTypeImg(bool down) {
    SetPicture(cannonTypeImg, down ? "kaihuo02" : "ui_battle_fire");
}

void FireControlPresenter::PlayFireButtonFX() {
    if (fireButtonFx) fireButtonFx->Play();
}

void FireControlPresenter::HideFireButtonFX() {
    if (fireButtonFx) fireButtonFx->Hide();
}

void FireControlPresenter::OnTurretReload(float duration, float passed) {
    // Sets the starting point, then animates the rest: 8 seconds with 2 passed start at 0.25 and
    // fill in 6. A duration of 0 counts as full, which also avoids the division.
    SetAmmoCapacityProcess(duration > 0 ? passed / duration : 1);
    CutDownTurretReload(duration - passed);
}

void FireControlPresenter::CutDownTurretReload(float seconds) {
    for (const Ref<Image>& ring : {fireButtonCDImage, sniperFireButtonCDImage}) {
        // The new animation goes on from the present fill, so a shortened reload speeds up without
        // a jump.
        Tweens::Stop(ring);
        Tweens::Fill(ring, 1, {.seconds = seconds, .ease = Engine::Ease::Linear});
    }
}

void FireControlPresenter::SetAmmoCapacityProcess(float share) {
    for (const Ref<Image>& ring : {fireButtonCDImage, sniperFireButtonCDImage}) {
        // A running animation would overwrite the share in the next frame.
        Tweens::Stop(ring);
        ring->SetFill(share);
    }
}

} // namespace Client::UI::Battle
