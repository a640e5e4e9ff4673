/*
 * Opens the single window for choosing a tank's expressions and saves the choice when it closes.
 * ShowExpressionUI creates or reuses the window and gives the tank to the presenter; the icons
 * then hold the choice until OnClose compares it with the tank's equipment and sends any
 * difference. The static isOpen tells whether the window is showing.
 */
#include "ui/social/expression/ExpressionUiController.h"

#include <algorithm>

#include "engine/core/EngineLog.h"
#include "engine/scene/World.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/MenuType.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Expression {

Engine::Ref<ExpressionUiController> ExpressionUiController::expressionUICtrl;

Engine::Ref<ExpressionUiController> ExpressionUiController::ShowExpressionUI(const Ptr<TankEntity>& tank) {
    // Closing merely hides the window, so it is created only when there is none to reuse.
    if (!expressionUICtrl)
        expressionUICtrl =
            ClientUtil::CreateTopUIPanel(MenuType::BattleExpression.Path)->Get<ExpressionUiController>();
    const Engine::Ref<Engine::Object> panel = expressionUICtrl->GetObject();
    ClientExtensions::ResetUI(panel, Engine::World::Current().Find("topmenue"));
    panel->SetActive(true);
    isOpen = true;
    expressionUICtrl->mySelectTank = tank;
    expressionUICtrl->Presenter().Show(tank);
    return expressionUICtrl;
}

void ExpressionUiController::Initialize() {
    // The player's team may enter its queue while the window is open, and the battle would destroy the window
    // with its changes.
    NotificationCenter::DefaultCenter().AddObserver(this, "OnMainMenuChanged", [this](NotificationArgs&) {
        // A hidden window still gets the notification; without this test each one would run the
        // saving again.
        if (isOpen) OnClose();
    });
}

// Goes through the static window, so ShowExpressionUI must have run before.
bool ExpressionUiController::IsRoomForAnother() {
    constexpr std::int32_t kMost = 4;
    selectCount = static_cast<std::int32_t>(expressionUICtrl->Presenter().Selected().size());
    return selectCount < kMost;
}

void ExpressionUiController::OnDestroy() {
    // The flag is static and would otherwise stay true after the window is gone. Nothing is saved
    // here.
    isOpen = false;
    PanelController::OnDestroy();
}

void ExpressionUiController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ExpressionUiController> commands{{"Close", &ExpressionUiController::OnClose}};
    commands.Run(*this, command, args);
}

void ExpressionUiController::OnClose() {
    // Saving needs the tank set in ShowExpressionUI and the icons as the player left them.
    SaveExpressions();
    isOpen = false;
    GetObject()->SetActive(false);
}

void ExpressionUiController::SaveExpressions() {
    const auto& equipped = mySelectTank->BattleExpressions();
    oringinList.assign(equipped.begin(), equipped.end());
    std::vector<std::int32_t> selected = Presenter().Selected();
    // Both lists are sorted so that only the set of ids counts: 7, 3 equipped and 3, 7 selected
    // are equal, and nothing is sent. The list that is sent is therefore in order of id, not of
    // the icons.
    std::ranges::sort(oringinList);
    std::ranges::sort(selected);
    if (oringinList == selected) return;
    Engine::EngineLog::Error("change!!!");
    changeList = selected;
    ServiceUtil::SetBattleExpression(mySelectTank->PrototypeId(), changeList);
}

} // namespace Client::UI::Expression
