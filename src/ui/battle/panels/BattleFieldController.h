#pragma once

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::UI::Battle {

// The scoreboard.
class BattleFieldController : public Engine::Component {
public:
    void ShowBattleField(bool /*show*/) { NotYet("BattleFieldController.ShowBattleField"); }
    void FlushBattleFieldData() {}
};

} // namespace Client::UI::Battle
