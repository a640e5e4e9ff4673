#include "ui/battle/fire/PassivitySkillIcon.h"

#include "engine/scene/World.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Rectangle.h"
#include "foundation/effects/FXManager.h"
#include "foundation/effects/UIAudioName.h"
#include "foundation/timing/TimerManager.h"
#include "tank/TankCameraController.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/items/CommonItemTipUi.h"

namespace Client::UI::Battle {

void PassivitySkillIcon::InitSkillData(const Ptr<Skill>& skill) {
    ClientExtensions::ChangeImageGray(skillIconImg, !skill->Permanent);
    skillIconImg->SetSprite(SkillAtlas()->GetSprite(skill->Prototype->Icon));
    if (!particleFX) particleFX = FXManager::Instance().CreateUIFX(uifxName, GetObject());
    if (particleFX) {
        const Engine::Ref<Engine::Object> sparks = particleFX->GetObject();
        sparks->SetLocalScale(Engine::Vector3(0.45f));                // they are made for a large card
        Engine::Rectangle::Need(*sparks).SetAnchoredPosition({0, 0}); // or they would sit at a corner
        particleFX->Hide();
    }
    skillData = skill;
}

void PassivitySkillIcon::ShowSkillHighlight(bool on) {
    TimerManager::Instance().Remove(hideTime);
    ClientExtensions::ChangeImageGray(skillIconImg, !on);
    if (!on) {
        if (particleFX) particleFX->Hide();
        return;
    }
    if (particleFX) particleFX->Play();
    // The effect of the sniper skill stays until the sniper view closes.
    if (particleFX && !skillData->Permanent && skillData->Id() != TankCameraController::kSniperSkill)
        TimerManager::Instance().Restart(hideTime, particleFX, 4000,
                                         [effect = particleFX] { effect->Hide(); });
    // A skill that acts with every bullet is heard only once for a burst.
    constexpr double kQuiet = 4; // seconds
    const double now = GetWorld().RealTime();
    if (now >= quietUntil) GetWorld().Part<Engine::Sounds>().Play(UIAudioName::PassiveSkillTrigger);
    quietUntil = now + kQuiet;
}

void PassivitySkillIcon::OnSkillDownClick() {
    Common::CommonItemTipUi::ShowSkillTip(skillData, GetObject()->Position(), 0);
}

} // namespace Client::UI::Battle
