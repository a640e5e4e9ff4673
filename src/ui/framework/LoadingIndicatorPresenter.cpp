#include "ui/framework/LoadingIndicatorPresenter.h"

#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"

namespace Client::UI {

void LoadingIndicatorPresenter::ShowIndictor(bool on) {
    indicator->SetActive(on);
    gr->SetTakesTouches(on);
}

void LoadingIndicatorPresenter::ShowNetWarning(bool on) {
    if (on) warningText->SetText(Engine::Phrases::Get("NetWarning")); // the panel is older than the texts
    netWarining->SetActive(on);
    gr->SetTakesTouches(on);
}

} // namespace Client::UI
