#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UISkillDes.h"

namespace Client::UI::Crew {

// A row of figures: a name and a value.
class PropertyIconController : public Engine::Component {
public:
    void FlushPropertyUISkillDes(const UISkillDes& figure);

private:
    Engine::Ref<Engine::Text> propertyNameTxt;
    Engine::Ref<Engine::Text> propertyValTxt;
    Engine::Ref<Engine::Text> propertyAddTxt; // what the next level adds
};

} // namespace Client::UI::Crew
