#pragma once

#include "session/player/chat/ChatData.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/ConversationPresenter.h"

namespace Client::UI::Chat {

// Fills the list of an army group's or a team's chat. Who is at its end, or has said something, sees its
// newest line, and is told of the oldest unread one, if there is any. Others read on where they are. A tap on
// a line posts "ShowChatInfo" with its sender.
void ShowChannelLines(QRVListView::IUListView& list, Engine::ScrollView& scroll, const ChatData::Lines& lines,
                      const ChatData::Lines& unread, ConversationPresenter& presenter,
                      Ptr<ChatInfo>& oldestUnread);

// Scrolls the list, which shows these lines, to the one that holds the unread one.
void JumpToLine(QRVListView::IUListView& list, const ChatData::Lines& lines, const ChatInfo& unread);

} // namespace Client::UI::Chat
