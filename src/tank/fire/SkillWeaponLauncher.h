#pragma once

#include "battle/objects/GameBaseObject.h"
#include "tank/fire/LauncherBase.h"

namespace Client::Tank {

// Fires the weapon of a skill, from the gun or from a launcher of its own on the turret.
class SkillWeaponLauncher : public LauncherBase {
public:
    void Initialize() override;
    bool Fire() override;
    bool Launching() const { return launching; } // a volley or series is under way
    void AIContinuousShot();                     // at SpecifiedTarget, until that or the ammunition is gone
    void ShowMesh(bool shown);                   // shows its box, wherever the tank itself is seen

    int weaponIndex = 0;              // which of the tank's missile targets it attacks
    bool SpecifiedWeaponType = false; // takes only weapons of its own type
    Engine::Ref<Battle::GameBaseObject> SpecifiedTarget;

private:
    void HotfixHook() {}
    void LaunchWeapon(int index);
    void LaunchBallisticMissile(const Engine::Vector3& position, const Engine::Quaternion& rotation,
                                int index);
    void LaunchSmokeGrenade(const Engine::Vector3& position, const Engine::Quaternion& rotation);
    Engine::Routine LaunchAll();
    Engine::Routine ContinuousShot();

    bool launching = false;
};

} // namespace Client::Tank

using Client::Tank::SkillWeaponLauncher;
