#pragma once

#include <cstdint>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "ui/framework/PanelController.h"
#include "ui/social/expression/ExpressionUiPresenter.h"

namespace Client::UI::Expression {

// The window in which the expressions are chosen that a tank takes into battle, four at most. There is one;
// closing it sends what has changed.
class ExpressionUiController : public PanelController<ExpressionUiPresenter> {
public:
    inline static bool isOpen = false;

    static Engine::Ref<ExpressionUiController> ShowExpressionUI(const Ptr<TankEntity>& tank);
    static bool IsRoomForAnother();

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnDestroy() override;

private:
    void OnClose();
    void SaveExpressions();

    static Engine::Ref<ExpressionUiController> expressionUICtrl;
    inline static std::int32_t selectCount = 0; // as counted by the last IsRoomForAnother
    Ptr<TankEntity> mySelectTank;
    std::vector<std::int32_t> changeList, oringinList; // sent last; equipped when the window last closed
};

} // namespace Client::UI::Expression
