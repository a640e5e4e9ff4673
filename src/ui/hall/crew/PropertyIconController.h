#pragma once

#include <string>

#include "data/records/tanks/ModifyValue.h"
#include "engine/scene/Component.h"
#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UISkillDes.h"

namespace Client::UI::Crew {

// A row of figures: a name, a value, and what the next level adds to it.
class PropertyIconController : public Engine::Component {
public:
    // Shows what a crew member changes about his tank.
    void FlushPropertyModifier(const PropertyModifier& modifier, const std::string& name);
    void SetPropertyAddValue(const PropertyModifier& next);

    // Show a figure of his skill, without and with the gain of the next level.
    void FlushPropertyUISkillDes(const UISkillDes& figure);
    void SetPropertyAddVal(const UISkillDes& figure);

    void SetAddModifyTween(float end); // counts up to what is added
    void OnTweenFinish();

private:
    Engine::Ref<Engine::Text> propertyNameTxt;
    Engine::Ref<Engine::Text> propertyValTxt;
    Engine::Ref<Engine::NumberTween> tweenTxt; // counts up in propertyAddTxt
    Engine::Ref<Engine::Text> propertyAddTxt;
    float initData = 0;
    ValueType type = ValueType::Numerical;
};

} // namespace Client::UI::Crew
