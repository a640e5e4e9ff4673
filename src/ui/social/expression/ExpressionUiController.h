#pragma once

#include "battle/NotYet.h"
#include "data/inventory/TankEntity.h"

namespace Client::UI::Expression {

// The window in which the expressions of a tank are chosen.
class ExpressionUiController {
public:
    static inline bool isOpen = false;

    static void ShowExpressionUI(const Ptr<TankEntity>& /*tank*/) {
        NotYet("ExpressionUiController.ShowExpressionUI");
    }
};

} // namespace Client::UI::Expression
