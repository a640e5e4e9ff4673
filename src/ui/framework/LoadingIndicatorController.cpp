#include "ui/framework/LoadingIndicatorController.h"

namespace Client::UI {

Engine::Ref<LoadingIndicatorController> LoadingIndicatorController::Instance;

void LoadingIndicatorController::OnCreate() {
    PanelController::OnCreate();
    if (Instance) {
        GetObject()->Destroy();
        return;
    }
    Instance = this;
    GetObject()->KeepAcrossScenes();
}

} // namespace Client::UI
