#pragma once

#include <cstdint>

#include "session/player/chat/ChatInfo.h"
#include "ui/framework/PanelController.h"
#include "ui/social/chat/ChatRidingLanternPresenter.h"

namespace Client::UI::Chat {

// The band that runs through the hall: lines to everybody and announcements. Beyond the main menu each is
// shown once, and the next ones wait.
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
