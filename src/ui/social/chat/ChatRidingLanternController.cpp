/*
 * Decides which line runs through the band next, and how often. A "ReciveChat" notification and
 * the presenter's "PlayOnce" command both lead to ReciveWorldChat, which does nothing during a
 * run. Otherwise it repeats the current line or takes the next one from ChatData, and hides the
 * band when there is none.
 */
#include "ui/social/chat/ChatRidingLanternController.h"

#include "foundation/logging/Log.h"
#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"
#include "ui/framework/MainUIMenuManager.h"

namespace Client::UI::Chat {

void ChatRidingLanternController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "ReciveChat",
                                                    &ChatRidingLanternController::ReciveWorldChat);
    ReciveWorldChat(); // shows what came during a battle
}

void ChatRidingLanternController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = ChatRidingLanternController;
    static const Commands<Self> commands{{"PlayOnce", &Self::ReciveWorldChat}};
    commands.Run(*this, command, args);
}

void ChatRidingLanternController::ReciveWorldChat() {
    if (Presenter().IsPlaying()) return;
    // The count is 0 before the first line and after ChatData had none to give. Then a line may
    // start on another page too, but its first run makes the count 1 and holds the rest back.
    if (currentInfoCount > 0 && !MainUIMenuManager::Instance().CheckUIActive(MenuType::Main)) return;
    logger->Debug("play!!!!!!!!!");
    // With a LoopCount of 3 the line is kept at counts 1 and 2 and replaced at 3.
    if (!currentInfo || currentInfoCount >= currentInfo->LoopCount) {
        currentInfo = PlayerData::Instance().ChatData->GetNextWorldChat();
        currentInfoCount = 0;
    }
    if (currentInfo)
        Play();
    else
        Presenter().Hide();
}

void ChatRidingLanternController::Play() {
    if (currentInfo->IsWorld == 1)
        Presenter().PlayPlayerLine(*currentInfo);
    else
        Presenter().PlaySystemLine(currentInfo->SenderContent);
    ++currentInfoCount;
}

} // namespace Client::UI::Chat
