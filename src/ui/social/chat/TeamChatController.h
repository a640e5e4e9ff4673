#pragma once

#include <string>

#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/TeamChatPresenter.h"

namespace Client::UI::Chat {

class ChatUIController;

// The team's chat. Its lines stay unread while another tab is shown.
class TeamChatController : public PanelController<TeamChatPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;

private:
    void GetTeamDetailSuccess(); // builds the list
    void SendTeamMessage(std::string text);
    void TeamNotRead();
    void JoinTeam();

    Engine::Ref<ChatUIController> chatCtrl;
    Engine::Ref<QRVListView::IUListView> teamChatView;
    Engine::Ref<Engine::ScrollView> teamChatRect; // the list's scroll view, looked up at first use
    Ptr<ChatInfo> noReadInfo;                     // the oldest unread line when the list was built
};

} // namespace Client::UI::Chat
