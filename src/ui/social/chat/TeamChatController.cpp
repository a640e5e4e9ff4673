/*
 * Shows the team's chat and sends what the player types. Two notifications lead to
 * GetTeamDetailSuccess, which rebuilds the list if the tab is visible and then marks the lines as
 * read, while OnFrame keeps the unread number up to date. Commands from the presenter arrive in
 * ProcessUserInput, and sending goes through the chat window's controller.
 */
#include "ui/social/chat/TeamChatController.h"

#include "session/player/PlayerData.h"
#include "ui/social/chat/ChannelLines.h"
#include "ui/social/chat/ChatUIController.h"

namespace Client::UI::Chat {

void TeamChatController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = TeamChatController;
    events.AddObserver(this, "CreateTeamChatList", &Self::GetTeamDetailSuccess);
    events.AddObserver(this, "GetTeamDetailSuccess", &Self::GetTeamDetailSuccess);
    if (Presenter().IsChatShown()) GetTeamDetailSuccess(); // the window was opened on this tab
}

void TeamChatController::OnFrame() {
    // Reads the number anew each time, so it also follows changes for which no notification
    // arrives here.
    Presenter().ShowNotReadNumber(PlayerData::Instance().ChatData->TeamNotReadNum());
}

void TeamChatController::GetTeamDetailSuccess() {
    if (!Presenter().IsChatShown()) return; // nobody sees the lines, so they stay unread
    ChatData& chat = *PlayerData::Instance().ChatData;
    const ChatData::Lines& lines = chat.GetTeamChatList();
    if (!teamChatRect) teamChatRect = teamChatView->Get<Engine::ScrollView>();
    // Needs the unread lines, so it has to run before they are cleared below. It is also given
    // noReadInfo, the line to which TeamNotRead jumps later.
    ShowChannelLines(*teamChatView, *teamChatRect, lines, chat.GetTeamNotRead(), Presenter(), noReadInfo);
    // With an empty list nothing was shown, so the unread lines are kept.
    if (!lines.empty()) chat.ClearTeamNotReadList();
}

void TeamChatController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = TeamChatController;
    static const Commands<Self> commands{{"SendTeamMessage", &Self::SendTeamMessage},
                                         {"TeamNotRead", &Self::TeamNotRead},
                                         {"JoinTeam", &Self::JoinTeam}};
    commands.Run(*this, command, args);
}

void TeamChatController::SendTeamMessage(std::string text) {
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(ChannelKind::Team));
    // The team is looked up at each sending, so a message goes to the team the player is in now.
    channel.set_channel_key(PlayerData::Instance().Info()->joined_team().team_id());
    // The presenter hears of the line only if SendMessage returns true.
    if (chatCtrl->SendMessage(text, channel, 0)) Presenter().LineSent();
}

void TeamChatController::TeamNotRead() {
    // Without an unread line from the last build there is nowhere to jump.
    if (noReadInfo)
        JumpToLine(*teamChatView, PlayerData::Instance().ChatData->GetTeamChatList(), *noReadInfo);
}

// Leads to the list of players who are online, whom the player can ask.
void TeamChatController::JoinTeam() {
    Arguments none;
    chatCtrl->ProcessUserInput("OnLine", none);
}

} // namespace Client::UI::Chat
