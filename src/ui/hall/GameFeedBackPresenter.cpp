/*
 * Keeps the chosen topic and sends it with the typed text as "submit".
 */
#include "ui/hall/GameFeedBackPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI::Feedback {

void GameFeedBackPresenter::Reset() {
    OnQuesitionClick(-1);
    iptField->SetText("");
}

// Marks one topic and unmarks the others. No place equals -1, so Reset() clears them all.
void GameFeedBackPresenter::OnQuesitionClick(std::int32_t index) {
    selectIndex = index;
    for (std::size_t i = 0; i < selectObjArr.size(); ++i)
        selectObjArr[i]->SetActive(static_cast<std::int32_t>(i) == index);
}

void GameFeedBackPresenter::OnSubMitClick() { Send("submit", iptField->GetText(), selectIndex); }

} // namespace Client::UI::Feedback
