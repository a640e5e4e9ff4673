#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/battle/fire/ScrollCircle.h"
#include "ui/battle/fire/SkillBaseIcon.h"
#include "ui/framework/ImageScale.h"

namespace Client::UI::Battle {

// The button of a skill that the player uses: with its cooldown, or with the fury that it needs.
class ActiveSkillIcon : public SkillBaseIcon {
public:
    void InitSkillData(const Ptr<Skill>& skill) override;
    void SetSkillDownTime(float seconds) override;
    void ShowSkillHighlight(bool usable) override;

    void InitSkill(const Ptr<Skill>& skill);
    void Select(bool on); // only weapons and summons can be selected
    void SetDownTime();
    void SetForbid(bool on) { forbidIcon->SetActive(on); }
    void SetAnger(std::int32_t anger);
    void ShowGun(); // the icon of a weapon switch depends on the gun in use
    void ChangeWeaponSwitchSkillIcon(bool initialWeapon);

    std::uint16_t CanUseSkill(const Skill& skill) const; // 0, or the code of what prevents it
    void UseSkill();
    bool CheckAngerLaserBlindingCondition() const; // true, with a message, when a laser blocks the skill

    void OnSkillDownClick();
    void OnSkillUpClick();

private:
    bool CheckReady() const; // if not, the player is told
    bool IsDazzled() const;  // a fury skill, while a laser blinds the player
    void SetIcon(const std::string& name);
    void SetFill(float share); // without an animation
    void PlayAngerEffect(Engine::Ref<ParticleFX>& effect, const std::string& name);
    void Press(const char* event); // posts the event with a click if the skill is ready
    void Ask(const char* event);

    Engine::Ref<Engine::Image> skillIconImg, grayImg, cdImg, bgImg;
    Engine::Ref<ScrollCircle> circle;
    std::vector<Ptr<Engine::Sprite>> bgSprites;    // selected or plain, not selected, full of fury
    std::vector<Ptr<Engine::Sprite>> cdImgSprites; // of a cooldown, of fury
    Engine::Ref<Engine::Text> skillDownTimeTxt;
    Engine::Ref<Engine::Object> forbidIcon;
    Engine::Ref<ImageScale> imageScaleIcon;
    Ptr<Skill> skill;
    SkillReleaseType releaseType{};
    std::int32_t skillPos = 0;
    float downtime = 0; // seconds
    std::string angerChangeFXName = "ui_skill1_nuqi", angerFullFXName = "ui_skill1_nuqi01";
    Engine::Ref<ParticleFX> angerChangedFX, angerFullFX;
};

} // namespace Client::UI::Battle
