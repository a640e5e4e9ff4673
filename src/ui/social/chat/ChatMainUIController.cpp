/*
 * Plays chat messages one at a time in a bubble. The start, a new message and the command
 * "PlayOnce" all lead to ReciveChat, which fetches the next line unless one is still playing.
 * currentInfo keeps the line in play, so that the bubble can end early once that line has been
 * read elsewhere.
 */
#include "ui/social/chat/ChatMainUIController.h"

#include "foundation/util/Protobuf.h"
#include "proto/group.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/chat/ChatData.h"

namespace Client::UI::Chat {

namespace {

// A group or team line counts as read when its channel has nothing unread, any other line when its
// sender has nothing unread.
bool IsRead(const Pb::TextMessage& line) {
    const ChatData& chat = *PlayerData::Instance().ChatData;
    switch (static_cast<ChannelKind>(line.channel().channel())) {
    case ChannelKind::Group: return chat.GroupNotReadNum() == 0;
    case ChannelKind::Team: return chat.TeamNotReadNum() == 0;
    default: return chat.GetPlayerNotReadNum(line.sender_id()) == 0;
    }
}

} // namespace

void ChatMainUIController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "ReciveChat", &ChatMainUIController::ReciveChat);
    events.AddObserver(this, "NewMessageCount", &ChatMainUIController::EndWhenRead);
    ReciveChat(); // shows what came during a battle
}

void ChatMainUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<ChatMainUIController> commands{{"PlayOnce", &ChatMainUIController::ReciveChat}};
    commands.Run(*this, command, args);
}

void ChatMainUIController::ReciveChat() {
    // Returns before anything is fetched, so no line is lost while another plays.
    if (Presenter().IsPlaying()) return;
    do {
        // Skips the player's own lines; the loop ends at the first line from someone else or when
        // there is none left.
        currentInfo = PlayerData::Instance().ChatData->GetNextChat();
    } while (currentInfo && currentInfo->sender_id() == PlayerData::OwnId());
    // An event isn't shown here, and the line after it waits until another message arrives.
    if (!currentInfo || !Play(*currentInfo)) Presenter().Hide();
}

// The player may read the line in the chat window, which can lie over the bubble.
void ChatMainUIController::EndWhenRead(NotificationArgs&) {
    // The order matters: currentInfo can be null, but not while a line plays.
    if (!Presenter().IsPlaying() || !IsRead(*currentInfo)) return;
    // Hides first, because ReciveChat does nothing while a line plays.
    Presenter().Hide();
    ReciveChat();
}

bool ChatMainUIController::Play(const Pb::TextMessage& line) {
    std::string text;
    // A private line holds a plain string, the others a group message that may be something else
    // than chat.
    if (static_cast<ChannelKind>(line.channel().channel()) == ChannelKind::P2P) {
        text = Protobuf::Deserialize<Pb::PbString>(line.content())->value();
    } else {
        const auto content = Protobuf::Deserialize<Pb::PbGroupMessage>(line.content());
        if (content->type() != Pb::Chat) return false;
        text = content->text();
    }
    const auto sender = Protobuf::Deserialize<Pb::MessageSender>(line.sender_info());
    Presenter().PlayChat(text, sender->name(), sender->avatar());
    return true;
}

} // namespace Client::UI::Chat
