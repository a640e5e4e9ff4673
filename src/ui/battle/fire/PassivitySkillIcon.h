#pragma once

#include <cstdint>

#include "engine/ui/Image.h"
#include "foundation/effects/ParticleFX.h"
#include "ui/battle/fire/SkillBaseIcon.h"

namespace Client::UI::Battle {

// A skill that acts by itself: grey until it does.
class PassivitySkillIcon : public SkillBaseIcon {
public:
    void InitSkillData(const Ptr<Skill>& skill) override;
    void ShowSkillHighlight(bool on) override;
    void OnSkillDownClick(); // tells what it does

private:
    Engine::Ref<Engine::Image> skillIconImg;
    std::string uifxName;
    Engine::Ref<ParticleFX> particleFX;
    Ptr<Skill> skillData;
    std::int64_t hideTime = 0; // the timer that ends the effect; 0 without one
    double quietUntil = 0;     // seconds
};

} // namespace Client::UI::Battle
