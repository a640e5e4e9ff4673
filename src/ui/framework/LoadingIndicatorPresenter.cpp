#include "ui/framework/LoadingIndicatorPresenter.h"

#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"

namespace Client::UI {

void LoadingIndicatorPresenter::ShowIndictor(bool on) {
    indicator->SetActive(on);
    gr->SetTakesTouches(on);
}

void LoadingIndicatorPresenter::ShowNetWarning(bool on) {
    // The panel is made before the texts are loaded.
    if (on) warningText->SetText(Engine::Phrases::Get("NetWarning"));
    netWarining->SetActive(on);
    gr->SetTakesTouches(on);
}

} // namespace Client::UI
