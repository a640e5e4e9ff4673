#pragma once

#include <string>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// The bar over a base.
class NPCHUDController : public Engine::Component {
public:
    void InitBuildHp(float, bool, const std::string&, const std::string&) {
        NotYet("NPCHUDController.InitBuildHp");
    }
    void SetBuildHp(float, float, float) { NotYet("NPCHUDController.SetBuildHp"); }
    void SetPosition(float, float, float) {}
};

} // namespace Client::UI::Battle
