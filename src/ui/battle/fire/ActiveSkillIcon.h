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
    void Select(bool on); // of weapons and summons
    void SetDownTime();
    void SetForbid(bool on) { forbidIcon->SetActive(on); }
    void SetAnger(std::int32_t anger);
    void ShowGun(); // on the button that changes it
    void ChangeWeaponSwitchSkillIcon(bool initialWeapon);

    std::uint16_t CanUseSkill(const Skill& skill) const; // 0, or what is in the way
    void UseSkill();
    bool CheckAngerLaserBlindingCondition() const; // it can't be used now, and the player is told

    void OnSkillDownClick();
    void OnSkillUpClick();

private:
    bool CheckReady() const; // if not, the player is told
    bool IsDazzled() const;  // nobody can use his fury then
    void SetIcon(const std::string& name);
    void SetFill(float share); // at once
    void PlayAngerEffect(Engine::Ref<ParticleFX>& effect, const std::string& name);
    void Press(const char* event); // asks with a click, if it is ready
    void Ask(const char* event);

    Engine::Ref<Engine::Image> skillIconImg, grayImg, cdImg, bgImg;
    Engine::Ref<ScrollCircle> circle;
    std::vector<Ptr<Engine::Sprite>> bgSprites;    // chosen or plain, not chosen, full of fury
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
