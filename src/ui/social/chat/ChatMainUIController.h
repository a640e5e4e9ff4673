#pragma once

#include "proto/chat.pb.h"
#include "ui/framework/PanelController.h"
#include "ui/social/chat/ChatMainUIPresenter.h"

namespace Client::UI::Chat {

// The hall's bubble: what friends, army group and team say, one line after the other.
class ChatMainUIController : public PanelController<ChatMainUIPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void ReciveChat();
    void EndWhenRead(NotificationArgs& unread);
    bool Play(const Pb::TextMessage& line); // false for a line that tells of an event

    Ptr<Pb::TextMessage> currentInfo;
};

} // namespace Client::UI::Chat
