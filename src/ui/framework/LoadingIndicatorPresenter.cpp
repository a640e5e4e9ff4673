#include "ui/framework/LoadingIndicatorPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI {

void LoadingIndicatorPresenter::ShowIndictor(bool on) {
    indicator->SetActive(on);
    gr->SetTakesTouches(on);
}

void LoadingIndicatorPresenter::ShowNetWarning(bool on) {
    netWarining->SetActive(on);
    gr->SetTakesTouches(on);
}

} // namespace Client::UI
