#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// Shows the own tank's health.
class PlayerInfoController : public Engine::Component {
public:
    void InitPlayerHp() { NotYet("PlayerInfoController.InitPlayerHp"); }
};

} // namespace Client::UI::Battle
