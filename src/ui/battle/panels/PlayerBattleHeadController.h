#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// Shows the heads of the own side.
class PlayerBattleHeadController : public Engine::Component {
public:
    void CreatePlayerHead(std::int32_t /*mode*/) { NotYet("PlayerBattleHeadController.CreatePlayerHead"); }
};

} // namespace Client::UI::Battle
