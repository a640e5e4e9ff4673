#include "ui/match/tutorial/PickUpNamePresenter.h"

#include "engine/core/Text.h"

namespace Client::UI::Newbie {

void PickUpNamePresenter::OnButtonClick() {
    const std::string name(Engine::Trimmed(input->GetText()));
    if (!name.empty()) Send("pickUpName", name);
}

} // namespace Client::UI::Newbie
