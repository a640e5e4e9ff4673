#pragma once

#include "engine/scene/SceneWatcher.h"
#include "ui/framework/LoadingIndicatorPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI {

// Lies over everything and stops touches while a request is out or the connection is lost. The first one
// stays for the whole run.
class LoadingIndicatorController : public PanelController<LoadingIndicatorPresenter>,
                                   public Engine::SceneWatcher {
public:
    static Engine::Ref<LoadingIndicatorController> Instance;

    // Call it after a change of what the indicator shows: it asks both connections and the battle for their
    // state.
    static void LookAgain();

    // Switching either one off lets touches through again, even while the other is still shown.
    void ShowIndictor(bool on) { Presenter().ShowIndictor(on); }
    void ShowNetWarning(bool on) { Presenter().ShowNetWarning(on); }

    void OnSceneChange() override { LookAgain(); }

protected:
    void OnCreate() override;
};

} // namespace Client::UI
