/*
 * Puts a channel's lines into its list and decides whether the view follows to the newest. Where
 * the player reads is judged before the list is refilled, while its length and the unread lines
 * are taken from the refilled list.
 */
#include "ui/social/chat/ChannelLines.h"

#include <algorithm>

#include "session/player/PlayerData.h"
#include "ui/social/chat/FriendChatIconController.h"

namespace Client::UI::Chat {

namespace {

void OnLineClick(const Ptr<ChatInfo>& line, const Engine::Vector3& position) {
    if (!PlayerData::Instance().ChatData->IsCanOperation()) return;
    NotificationCenter::DefaultCenter().PostNotification(
        "ShowChatInfo", position, line->IsSys == 1 ? line->SysSenderId : line->SenderId);
}

} // namespace

void ShowChannelLines(QRVListView::IUListView& list, Engine::ScrollView& scroll, const ChatData::Lines& lines,
                      const ChatData::Lines& unread, ConversationPresenter& presenter,
                      Ptr<ChatInfo>& oldestUnread) {
    // An own line among the unread ones means that the player has just written, so the list
    // follows even if he had scrolled up.
    const bool isOwn =
        std::ranges::any_of(unread, [](const auto& line) { return line->SenderId == PlayerData::OwnId(); });
    const bool goesToEnd = isOwn || presenter.IsAtEnd(scroll);
    list.SetData(QRVListView::MakeListData(lines), goesToEnd, static_cast<std::int32_t>(lines.size()),
                 [](const auto& cell, const Value& line) {
                     cell->template Get<FriendChatIconController>()->RefreshFriendChat(
                         line.As<Ptr<ChatInfo>>(), OnLineClick);
                 });
    presenter.ShowLength(list.GetContentSize().y);
    const bool isShorter = scroll.VerticalPosition() < 0; // the lines of a blocked player are gone
    // Leaves the earlier marks and oldestUnread as they are while the player reads further up.
    if (!goesToEnd && !isShorter) return;
    const UnreadLines found = presenter.FindUnread(list, lines, &unread);
    oldestUnread = found.oldest;
    presenter.ShowUnread(found);
    presenter.JumpToEnd(scroll);
}

void JumpToLine(QRVListView::IUListView& list, const ChatData::Lines& lines, const ChatInfo& unread) {
    // A negative index becomes 0, so the list then moves to its first line.
    list.MoveToCenter(std::max(ConversationPresenter::IndexOf(lines, unread), 0), 0);
}

} // namespace Client::UI::Chat
