#pragma once

#include <cstdint>

#include "data/inventory/TankEntity.h"
#include "ui/framework/PanelController.h"
#include "ui/social/expression/ExpressionIconPresenter.h"

namespace Client::UI::Expression {

// One expression: a cell of the window in which they are chosen, or a button that sends it in a battle.
class ExpressionIconController : public PanelController<ExpressionIconPresenter> {
public:
    void SetData(std::int32_t expressionId, const TankEntity& tank);
    void SetBattleData(std::int32_t expressionId);
    void SetCd() { Presenter().StartCd(); } // the expression was sent

    std::int32_t ExpressionId() { return Presenter().ExpressionId(); }
    bool IsSelected() { return Presenter().Status() == ExpressionStatus::Select; }

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void OnIcon();
    void SendExpression();
    void ChangeStatus();

    bool isInBattle = false;
};

} // namespace Client::UI::Expression
