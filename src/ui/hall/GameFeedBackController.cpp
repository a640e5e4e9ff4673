/*
 * Opens the one feedback form, empties it each time and checks a message before sending it. The
 * presenter's commands reach Close() and Submit() through ProcessUserInput(). Closing only hides
 * the form, so the next opening can use it again.
 */
#include "ui/hall/GameFeedBackController.h"

#include "engine/ui/Phrases.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Engine;

namespace Client::UI::Feedback {

namespace {

constexpr int kLeastLength = 20;

} // namespace

Ref<GameFeedBackController> GameFeedBackController::feedBackCtrl;

Ref<GameFeedBackController> GameFeedBackController::ShowFeedBackUI() {
    if (!feedBackCtrl)
        if (const Ref<Object> made = ClientUtil::CreateUIPanel("UI/FeedBack/GameFeedBack"))
            feedBackCtrl = made->Get<GameFeedBackController>();
    // Still null when the panel could not be made or has no such controller, so callers must check
    // the result.
    if (!feedBackCtrl) return nullptr;
    feedBackCtrl->GetObject()->SetActive(true);
    feedBackCtrl->Presenter().Reset();
    return feedBackCtrl;
}

void GameFeedBackController::CloseFeedBackUI() {
    if (feedBackCtrl) feedBackCtrl->Close();
}

void GameFeedBackController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = GameFeedBackController;
    static const Commands<Self> commands{{"close", &Self::Close}, {"submit", &Self::Submit}};
    commands.Run(*this, command, args);
}

// The topic is checked first, with -1 for none. A text of 19 characters is refused and one of 20
// is sent. Topics count from 0 here but from 1 in the message, so 0 goes out as 1.
void GameFeedBackController::Submit(std::string content, std::int32_t question) {
    if (question < 0)
        TipsUIController::ShowTips(Phrases::Get("L750-SelectSubMit"));
    else if (ClientUtil::GetCharacterLength(content) < kLeastLength)
        TipsUIController::ShowTips(Phrases::Get("L751-ContentNotEnought"));
    else
        ServiceUtil::SendGameFeedBack(question + 1, content);
}

} // namespace Client::UI::Feedback
