/*
 * Decides what the sight in the middle of the screen shows and leaves the drawing to the
 * presenter. Handlers read their Arguments by position, so a sender must keep the order and types.
 * Some pass the value straight on; others keep it in a field such as isPlacing, which
 * ShowCrossHair reads.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "battle/objects/GameBaseObject.h"
#include "engine/scene/StageOrders.h"
#include "ui/battle/signs/FrontSightPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class FrontSightController : public PanelController<FrontSightPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void PlayStowSuccessAudio();

protected:
    void OnPicture() override;
    int StageOrder() const override { return Engine::StageOrders::kCrosshair; }

private:
    using WeaponType = Corvane::Ironvale::Common::WeaponType;

    void LockTargetChanged(Arguments& args);
    void ManualLockTargetChanged(Arguments& args);
    void OnSinperModeChanged(Arguments& args) { Presenter().ShowSniperMarks(args.at(0).As<bool>()); }
    void RefreshMainWeapon(Arguments& args);
    void PlayerDead(Arguments& args);
    void PlayerRebirth();
    void OnPlayerAttackEnemy(Arguments&) { Presenter().FlashSight(); }
    void SwitchToSkillWeapon(Arguments& args) { RefreshByWeaponType(args.at(1).As<WeaponType>()); }
    // SwitchToSkillWeapon itself doesn't write mainWeaponType, so the type to come back to is
    // still there.
    void ResetToMainWeapon() { RefreshByWeaponType(mainWeaponType); }
    void MissileLockTargetsChanged(Arguments& args);
    void PrepareSummonSkill(Arguments& args) {
        isPlacing = args.at(0).As<bool>();
        ShowCrossHair(true);
    }

    void ManualReload();
    // Asking for the cross hair isn't enough: death or placing a summon keeps it hidden.
    // PrepareSummonSkill therefore sets isPlacing first and then passes true; ending the placing
    // while dead still shows nothing.
    void ShowCrossHair(bool show) { Presenter().ShowCrossHair(show && !isDead && !isPlacing); }
    void RefreshByWeaponType(WeaponType type);
    void RefreshLockFrame(const Engine::Ref<GameBaseObject>& target, FrontSightPresenter::LockFrameType type);

    WeaponType mainWeaponType = WeaponType::Gun;
    std::vector<std::int64_t> missileTargetIds;
    bool isDead = false;
    bool isPlacing = false; // the player is looking for a place for his summon
    Engine::Ref<GameBaseObject> lockTank, manualLockTank;
};

} // namespace Client::UI::Battle
