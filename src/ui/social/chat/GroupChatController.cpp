/*
 * Fills the army group's chat tab and sends what is typed there. CreateGroupChatList either builds
 * the list at once or, if CheckIsGetGroupDetail returns true, leaves that to the
 * GetGroupDetailSuccess notification. Building it notes the oldest unread line in noReadInfo and
 * then clears the unread ones, so GroupNotRead can still jump to that line afterwards. Sending
 * goes through the chat window's controller.
 */
#include "ui/social/chat/GroupChatController.h"

#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/social/chat/ChannelLines.h"
#include "ui/social/chat/ChatUIController.h"

namespace Client::UI::Chat {

void GroupChatController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = GroupChatController;
    events.AddObserver(this, "CreateGroupChatList", &Self::CreateGroupChatList);
    events.AddObserver(this, "GetGroupDetailSuccess", &Self::GetGroupDetailSuccess);
    // The observers are added first, so a notification that this call leads to finds them in
    // place.
    if (Presenter().IsChatShown()) CreateGroupChatList(); // the window was opened on this tab
}

void GroupChatController::OnFrame() {
    // Asked in each frame, so the number follows lines that arrive while another tab is shown.
    Presenter().ShowNotReadNumber(PlayerData::Instance().ChatData->GroupNotReadNum());
}

void GroupChatController::CreateGroupChatList() {
    if (!PlayerData::Instance().GroupData->CheckIsGetGroupDetail()) GetGroupDetailSuccess();
}

void GroupChatController::GetGroupDetailSuccess() {
    if (!Presenter().IsChatShown()) return; // nobody sees the lines, so they stay unread
    ChatData& chat = *PlayerData::Instance().ChatData;
    const ChatData::Lines& lines = chat.GetGroupChatList();
    if (!groupChatRect) groupChatRect = groupChatView->Get<Engine::ScrollView>();
    ShowChannelLines(*groupChatView, *groupChatRect, lines, chat.GetGroupNotRead(), Presenter(), noReadInfo);
    // This comes after ShowChannelLines, which still needs the unread lines. With no lines to
    // show, nothing counts as read.
    if (!lines.empty()) chat.ClearGroupNotReadList();
}

void GroupChatController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = GroupChatController;
    static const Commands<Self> commands{{"SendGroupMessage", &Self::SendGroupMessage},
                                         {"GroupNotRead", &Self::GroupNotRead},
                                         {"JoinGroup", &Self::JoinGroup}};
    commands.Run(*this, command, args);
}

void GroupChatController::SendGroupMessage(std::string text) {
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(ChannelKind::Group));
    // The key is the group's id, where a talk with a friend uses the player's own.
    channel.set_channel_key(PlayerData::Instance().Info()->joined_group().group_id());
    // A group has no single receiver, hence the 0. If sending fails, the text stays in the input
    // and no pause starts.
    if (chatCtrl->SendMessage(text, channel, 0)) Presenter().LineSent();
}

void GroupChatController::GroupNotRead() {
    if (noReadInfo)
        JumpToLine(*groupChatView, PlayerData::Instance().ChatData->GetGroupChatList(), *noReadInfo);
}

void GroupChatController::JoinGroup() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (menus.CheckUIIsOpen(&MenuType::GroupMainUI, true) &&
        !PlayerData::Instance().Info()->has_joined_group())
        menus.ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
    // The chat closes even if the menu wasn't changed, for instance because the player is in a
    // group by now.
    chatCtrl->Close();
}

} // namespace Client::UI::Chat
