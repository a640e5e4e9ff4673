/*
 * Declares the presenter whose Initialize fills the welcome text and times the start of loading.
 */
#pragma once

#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Tutorial {

class BattleTutorialLoadingPresenter : public PanelPresenter {
public:
    void Initialize() override;

private:
    Engine::Ref<Engine::Text> text;
};

} // namespace Client::UI::Tutorial
