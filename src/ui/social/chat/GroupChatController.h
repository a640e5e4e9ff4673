#pragma once

#include <string>

#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/GroupChatPresenter.h"

namespace Client::UI::Chat {

class ChatUIController;

// The army group's chat. Its lines stay unread while another tab is shown.
class GroupChatController : public PanelController<GroupChatPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;

private:
    void CreateGroupChatList();
    void GetGroupDetailSuccess(); // builds the list
    void SendGroupMessage(std::string text);
    void GroupNotRead();
    void JoinGroup();

    Engine::Ref<ChatUIController> chatCtrl;
    Engine::Ref<QRVListView::IUListView> groupChatView;
    Engine::Ref<Engine::ScrollView> groupChatRect; // the list's scroll view, looked up at first use
    Ptr<ChatInfo> noReadInfo;                      // the oldest unread line when the list was built
};

} // namespace Client::UI::Chat
