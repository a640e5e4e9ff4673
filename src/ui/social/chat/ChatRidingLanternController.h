#pragma once

#include <cstdint>

#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/social/chat/ChatRidingLanternPresenter.h"

namespace Client::UI::Chat {

// The band of running text in the hall: lines to everybody and announcements. Outside the main menu a line
// runs only once, and the next ones wait until the player is back.
class ChatRidingLanternController : public PanelController<ChatRidingLanternPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ReciveWorldChat();
    void Play();

    Ptr<WorldChatInfo> currentInfo;
    std::int32_t currentInfoCount = 0; // how often it was shown
};

} // namespace Client::UI::Chat
