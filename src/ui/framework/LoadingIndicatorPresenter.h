/*
 * Shows or hides a waiting sign and a connection warning; both share one canvas, whose touch
 * blocking follows whichever call came last.
 */
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

class LoadingIndicatorPresenter : public PanelPresenter {
public:
    void ShowIndictor(bool on);
    void ShowNetWarning(bool on);

private:
    Engine::Ref<Engine::Object> indicator;
    Engine::Ref<Engine::Object> netWarining;
    Engine::Ref<Engine::Text> warningText;
    Engine::Ref<Engine::Canvas> gr; // takes the touches
};

} // namespace Client::UI
