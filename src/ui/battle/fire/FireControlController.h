#pragma once

#include <cstdint>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/ui/Control.h"
#include "tank/fire/Cannon_Fire_CS.h"
#include "ui/battle/fire/FireControlPresenter.h"
#include "ui/battle/fire/ScrollCircle.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class ActiveSkillIcon;

// Turns touches into requests to the own tank's gun, sight, lock and skills, and shows how they answer. It
// never changes the tank itself. The buttons of skills stand in FireControlSkills.cpp.
class FireControlController : public PanelController<FireControlPresenter> {
public:
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    // The main fire button, and the small one for the other hand
    void OnSkillPressDown();
    void OnSkillPressUp();
    void ContinuousFire();
    void ShowFireButtonFX(bool show);
    void CalculateAmmoCnt();

protected:
    void OnCreate() override;

private:
    // Commands
    void Fire();
    void Sniper(bool on);
    void Lock();

    // From the gun. Its events only say that something has changed; AskGun reads its present state.
    void AskGun();
    void OnTurretStartReload(Arguments& args) { Presenter().OnTurretReload(args.at(0).As<float>(), 0); }
    void OnTurretReloaded();
    void PlayerFreshBombLoadNum(Arguments& args);
    void RefreshMainWeapon(Arguments& args);
    void CutDownReload();

    // From the tank, its lock and its skills
    void PlayerDead(Arguments& args);
    void PlayerRebirth();
    void ManualLockTargetChanged(Arguments& args);
    void RefreshSkillIcon(Arguments& args);
    void RemovePassivitySkill(Arguments& args);
    void SwitchToSkillWeapon(Arguments& args);
    void ResetToMainWeapon();
    void OnPlayerAngerChanged(Arguments& args);
    void PlayerLaserBlindingDebuffChanged(Arguments& args);
    void PrepareSummonSkill(Arguments& args);

    bool IsHeld() const; // whether a finger is still on one of the two fire buttons
    void EndPress();
    void PlayErrorAudio();
    void InitPlayerTankSkill();
    void PlaceTankSkill(const Ptr<Skill>& skill, std::vector<bool>& used);
    Engine::Ref<SkillBaseIcon> IconOf(std::int32_t skillId) const;
    void RefreshSkills();
    void ShowChosenSkill();

    Engine::Ref<ScrollCircle> scrollCircle; // of the main fire button
    Engine::Ref<Engine::Button> secondButton;
    OrderedMap<std::int32_t, Engine::Ref<SkillBaseIcon>> skillDic;
    Engine::Ref<ActiveSkillIcon> angerSkillIcon;
    bool isSkillInit = false;
    std::int32_t perTime = 0, curBombNum = 0;
    double lastPlayErrorAudioTime = -1e9;
    bool isDead = false;

    // The main weapon, and its state when AskGun last read it
    Engine::Ref<Tank::Cannon_Fire_CS> mainWeapon;
    bool isShortReload = false, isStartReload = false;
    std::int32_t AmountNum = 1, AmmoCapacity = 0;
    float fireRate = 0; // seconds between two shots
    Tank::LaunchType autoType = Tank::LaunchType::SingleShot;
    Corvane::Ironvale::Common::WeaponType mainWeaponType = Corvane::Ironvale::Common::WeaponType::Gun;
    std::int64_t mainWeaponId = 0;
    Corvane::Ironvale::Common::LoadingType loadingType{};

    bool isFire = false;      // this press has fired already
    bool isPressOver = false; // ended by death or the choice of a skill, though the finger may still be down
    bool isInContinueFire = false;
    float dragMaxDiatance = 600; // pixels: a longer drag is no shot
};

} // namespace Client::UI::Battle
