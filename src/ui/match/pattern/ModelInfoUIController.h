#pragma once

#include "data/records/battles/BattlePrototype.h"
#include "ui/framework/PanelController.h"
#include "ui/match/pattern/ModelInfoUIPresenter.h"

namespace Client::UI::BattlePatternUI {

// Tells how a battle's mode is played. There is one, on the overlay canvas.
class ModelInfoUIController : public PanelController<ModelInfoUIPresenter> {
public:
    static void ShowModelInfoCtrl(const Ptr<BattlePrototype>& battle); // does nothing without a battle
    static void HideModelInfoUI();

    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    static Engine::Ref<ModelInfoUIController> modelInfoCtrl;
};

} // namespace Client::UI::BattlePatternUI
