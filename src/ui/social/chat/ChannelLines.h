#pragma once

#include "session/player/chat/ChatData.h"
#include "ui/framework/lists/IUListView.h"
#include "ui/social/chat/ConversationPresenter.h"

namespace Client::UI::Chat {

// Fills the list of an army group's or a team's chat. It goes to the newest line when the player is at the
// end or has just written one, and marks the unread lines above. Otherwise it stays where he reads. A tap on
// a line posts "ShowChatInfo" with its sender.
void ShowChannelLines(QRVListView::IUListView& list, Engine::ScrollView& scroll, const ChatData::Lines& lines,
                      const ChatData::Lines& unread, ConversationPresenter& presenter,
                      Ptr<ChatInfo>& oldestUnread);

// Scrolls the list, which shows "lines", to the one that holds the unread text.
void JumpToLine(QRVListView::IUListView& list, const ChatData::Lines& lines, const ChatInfo& unread);

} // namespace Client::UI::Chat
