#pragma once

#include <vector>

#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/battle/fire/SkillBaseIcon.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

// The fire button with its reload rings, the sniper view, the lock and the places of the skills.
class FireControlPresenter : public PanelPresenter {
public:
    using SkillIcons = std::vector<Engine::Ref<SkillBaseIcon>>;

    void Initialize() override;

    const SkillIcons& SkillBaseArr() const { return skillBaseArr; }
    const SkillIcons& CrewSkillBaseArr() const { return crewSkillBaseArr; }
    const SkillIcons& CrewButtons() const { return crewButtons; } // for crew skills that the player triggers
    bool Sniper() const { return sniper; }

    // Buttons
    void OnSniperFireButtonClicked() { Send("Fire"); }
    void OnSniperButtonClicked();
    void OnLockButtonClick() { Send("Lock"); }
    void OnMouseBtnDown() {}
    void OnMouseBtnUp() {}
    void OnAddBloodMouseDown() {}

    void CloseSniper();
    void UnsafeSetSniperFlag(bool on) { sniper = on; }
    void LeaveSniper(); // when the sniper view has been closed already
    void ShowLockButton() { ShowManualLockButton(!sniper && !HideLock); } // unless it is of no use now
    void ShowManualLockButton(bool show) { lockButtonGo->SetActive(show); }
    void ShowSnieprFireButton(bool show);
    void SelectLockButton(bool on);
    void SetSniperButtonPosition(bool down);
    void SetCannonTypeImg(bool down);
    void PlayFireButtonFX();
    void HideFireButtonFX();

    // Reload rings. Each call replaces the animation that is running.
    void OnTurretReload(float duration, float passed); // seconds
    void OnTurretReloaded() { SetAmmoCapacityProcess(1); }
    void CutDownTurretReload(float seconds); // the rings are full after this time
    void SetAmmoCapacityProcess(float share);

    bool HideLock = false; // the present weapon needs no lock

private:
    void ShowSniperState(bool on);
    void ShowSniperIcon();

    Engine::Ref<Engine::Image> fireButtonCDImage, sniperFireButtonCDImage;
    Engine::Ref<Engine::Image> cannonTypeImg;
    Engine::Ref<Engine::Image> lockButtonSelectImg, lockImg;
    Engine::Ref<Engine::Object> lockButtonGo;
    SkillIcons skillBaseArr, crewSkillBaseArr, crewButtons;
    Engine::Ref<ParticleFX> fireButtonFx;
    Engine::Ref<Engine::Rectangle> sniperButtonTrans;
    Engine::Ref<Engine::Image> sniperIconImage;
    bool sniper = false;
};

} // namespace Client::UI::Battle
