/*
 * Shows and hides a single details panel, which is created on the first show and then reused for
 * whichever battle is asked about.
 */
#include "ui/match/pattern/ModelInfoUIController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::BattlePatternUI {

Engine::Ref<ModelInfoUIController> ModelInfoUIController::modelInfoCtrl;

void ModelInfoUIController::ShowModelInfoCtrl(const Ptr<BattlePrototype>& battle) {
    if (!battle) return;
    if (!modelInfoCtrl)
        modelInfoCtrl =
            ClientUtil::CreateOverlayUIPanel("UI/BattlePatternUI/ModelInfoUI")->Get<ModelInfoUIController>();
    modelInfoCtrl->GetObject()->SetActive(true);
    modelInfoCtrl->Presenter().ShowBattle(*battle);
}

void ModelInfoUIController::HideModelInfoUI() {
    // Null until the first show, so a menu closed without a look at the details has nothing to
    // hide.
    if (modelInfoCtrl) modelInfoCtrl->GetObject()->SetActive(false);
}

void ModelInfoUIController::ProcessUserInput(const std::string& command, Arguments&) {
    if (command == "close") HideModelInfoUI();
}

} // namespace Client::UI::BattlePatternUI
