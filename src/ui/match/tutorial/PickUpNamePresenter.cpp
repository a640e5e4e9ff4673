/*
 * Sends the typed name without the blanks around it; if nothing is left, only a tip appears.
 */
#include "ui/match/tutorial/PickUpNamePresenter.h"

#include "engine/core/Text.h"
#include "ui/framework/tips/KeyTips.h"

namespace Client::UI::Newbie {

void PickUpNamePresenter::OnButtonClick() {
    const std::string name(Engine::Trimmed(input->GetText()));
    if (name.empty()) return ShowTip("L651-NullName");
    Send("pickUpName", name);
}

} // namespace Client::UI::Newbie
