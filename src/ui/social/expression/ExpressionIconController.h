#pragma once

#include <cstdint>

#include "battle/NotYet.h"
#include "engine/scene/Component.h"

namespace Client::UI::Expression {

// One expression that the player can send.
class ExpressionIconController : public Engine::Component {
public:
    void SetBattleData(std::int32_t /*expressionId*/) { NotYet("ExpressionIconController.SetBattleData"); }
    void SetCd() {}
};

} // namespace Client::UI::Expression
