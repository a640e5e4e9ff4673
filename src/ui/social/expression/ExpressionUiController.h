#pragma once

#include "battle/NotYet.h"
#include "data/inventory/TankEntity.h"

namespace Client::UI::Expression {

// Where players choose the expressions of a tank.
class ExpressionUiController {
public:
    static void ShowExpressionUI(const Ptr<TankEntity>& /*tank*/) {
        NotYet("ExpressionUiController.ShowExpressionUI");
    }
};

} // namespace Client::UI::Expression
