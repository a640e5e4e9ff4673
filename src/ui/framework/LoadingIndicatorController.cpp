#include "ui/framework/LoadingIndicatorController.h"

#include "engine/scene/KeepFirst.h"

namespace Client::UI {

Engine::Ref<LoadingIndicatorController> LoadingIndicatorController::Instance;

void LoadingIndicatorController::OnCreate() {
    PanelController::OnCreate();
    Engine::KeepFirst(Instance, *this);
}

} // namespace Client::UI
