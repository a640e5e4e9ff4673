#pragma once

#include "ui/framework/LoadingIndicatorPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI {

// Lies over everything and stops touches while a request is out or the connection is lost. The first one
// stays for the whole run; the session switches its two marks.
class LoadingIndicatorController : public PanelController<LoadingIndicatorPresenter> {
public:
    static Engine::Ref<LoadingIndicatorController> Instance;

    // Either one, switched off, lets touches through again, also while the other is still shown.
    void ShowIndictor(bool on) { Presenter().ShowIndictor(on); }
    void ShowNetWarning(bool on) { Presenter().ShowNetWarning(on); }

protected:
    void OnCreate() override;
};

} // namespace Client::UI
