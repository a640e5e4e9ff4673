#pragma once

#include "session/player/chat/ChatData.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/ConversationPresenter.h"

namespace Client::UI::Chat {

// Fills the list of an army group's or a team's chat and scrolls to its newest line. A tap on a line posts
// "ShowChatInfo" with its sender. Returns the oldest unread line, or none.
Ptr<ChatInfo> ShowChannelLines(QRVListView::IUListView& list, Engine::ScrollView& scroll,
                               const ChatData::Lines& lines, const ChatData::Lines& unread,
                               ConversationPresenter& presenter);

// Scrolls the list, which shows these lines, to the one that holds the unread one.
void JumpToLine(QRVListView::IUListView& list, const ChatData::Lines& lines, const ChatInfo& unread);

} // namespace Client::UI::Chat
