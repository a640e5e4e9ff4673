#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/ScrollView.h"
#include "proto/chat.pb.h"
#include "proto/player.pb.h"
#include "session/player/chat/ChatData.h"
#include "ui/framework/PanelController.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/ChatBtnType.h"
#include "ui/social/chat/ChatUIPresenter.h"
#include "ui/social/team/TeamIconController.h"

namespace Client::UI::Chat {

class PlayerHeadController;

// The chat window. It is made once a scene, and hidden when it is closed. The friends' conversations are in
// FriendTalk.cpp, what can be done with the sender of a line in ChatLineMenu.cpp.
class ChatUIController : public PanelController<ChatUIPresenter> {
public:
    static inline bool isOpen = false;

    // Shows the window on top of everything in the hall; none when the server hasn't opened the chat. While
    // the player waits for a battle he can write, but not do anything with other players.
    static Engine::Ref<ChatUIController> ShowChatUI(ChatBtnType page);

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void Close();
    // Returns whether the line was sent. Without a connection the player is told.
    bool SendMessage(const std::string& text, const Pb::ChatChannel& channel, std::int64_t receiverId);

protected:
    void OnCreate() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    // Sets whether the player can do something with others, such as invite them or open their menus.
    static void AllowOperations(bool on);
    void InitChatUI(ChatBtnType page);
    void CreateUIIcon(ChatBtnType page);
    bool IsShown() const { return GetObject()->IsActive(); }

    void SendMessageSuccess() { Presenter().Refresh(); }
    void ReciveChat();
    void UpdateLinkedPlayers();
    void FollowMembership();

    void CreateOnLinePlayer();
    void OnTeamIconClick(const Ptr<Pb::PlayerInfo>& player, Team::TeamType type);
    static void CreateTeam(const Pb::PlayerInfo& invited);
    void SendWorldMessage(std::string text);
    static bool TrueSendMessage(const std::string& content, const Pb::ChatChannel& channel,
                                std::int64_t receiverId);

    // --- the menu about a line's sender
    void ShowChatInfo(NotificationArgs& args);
    void OnPlayerInfoClick(std::int64_t playerId);
    void OnKickClick();
    void PingBi(std::int64_t seconds);

    // --- friends
    void FlushFriendHead(bool isFreshChoice); // selects the first friend if asked to, or if none is selected
    void FlushFriendChatData(const Ptr<Pb::PlayerInfo>& player,
                             const Engine::Ref<PlayerHeadController>& cell);
    void CreateFriendChatIcon(std::int64_t friendId, bool isOwnLine);
    void FlushFriendChatIcon(bool isOwnLine, const ChatData::Lines& lines, std::int32_t jumpIndex);
    void CalCulateNotReadContentNum(const ChatData::Lines& lines);
    void PullDB();
    void FriendNotRead();
    void FriendSend(std::string text);
    void RequestFriend();
    void OnFriendLineClick(const Ptr<ChatInfo>& line, const Engine::Vector3& position);
    void OnCreateFriendChat(NotificationArgs& args);
    void OnFriendRemoved();

    static Engine::Ref<ChatUIController> chatUICtrl;

    ChatBtnType BtnType = ChatBtnType::None;
    Engine::Ref<QRVListView::IUListView> onLineView;
    std::int64_t operatePlayerId = 0; // the member of the group whom the menu was opened for
    Engine::Vector3 pos{0};           // where the menu was opened

    Engine::Ref<QRVListView::IUListView> friendHeadListView, friendChatListView;
    Engine::Ref<Engine::ScrollView> friendChatRect; // the conversation's scroll view, looked up at first use
    std::int32_t pullPageNum = 0;                   // stored lines that are read at once
    std::int64_t playerId = 0;                      // the chosen friend
    Engine::Ref<PlayerHeadController> selectHeadCtrl;
    std::int32_t DBTotleCount = 0; // stored lines with the chosen friend
    Ptr<ChatInfo> noReadInfo;      // the oldest unread line when the friend was chosen
    bool isFlushReadCnt = true;    // the next display marks what is unread
};

} // namespace Client::UI::Chat
