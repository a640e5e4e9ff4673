#pragma once

#include <cstdint>

#include "engine/ui/Image.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/battle/fire/SkillBaseIcon.h"

namespace Client::UI::Battle {

// The icon of a skill that acts by itself. It is grey until the skill acts.
class PassivitySkillIcon : public SkillBaseIcon {
public:
    void InitSkillData(const Ptr<Skill>& skill) override;
    void ShowSkillHighlight(bool on) override;
    void OnSkillDownClick(); // shows the skill's description

private:
    Engine::Ref<Engine::Image> skillIconImg;
    std::string uifxName;
    Engine::Ref<ParticleFX> particleFX;
    Ptr<Skill> skillData;
    std::int64_t hideTime = 0; // the timer that ends the effect; 0 without one
    double quietUntil = 0;     // seconds; until then the skill makes no further sound
};

} // namespace Client::UI::Battle
