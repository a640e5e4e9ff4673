#pragma once

#include "data/records/battles/BattlePrototype.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::BattlePatternUI {

class ModelInfoUIPresenter : public PanelPresenter {
public:
    void ShowBattle(const BattlePrototype& battle);
    void OnCloseClick() { Send("close"); }

private:
    Engine::Ref<Engine::Image> modelIcon;
    Engine::Ref<Engine::Text> modelNameTxt, modelVsTxt, modelInfoTxt;
};

// All battles in the storm have one name, whether players start alone or in pairs.
std::string ModeName(const BattlePrototype& battle);

} // namespace Client::UI::BattlePatternUI
