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

Ptr<ChatInfo> ShowChannelLines(QRVListView::IUListView& list, Engine::ScrollView& scroll,
                               const ChatData::Lines& lines, const ChatData::Lines& unread,
                               ConversationPresenter& presenter) {
    list.SetData(QRVListView::MakeListData(lines), true, static_cast<std::int32_t>(lines.size()),
                 [](const auto& cell, const Value& line) {
                     cell->template Get<FriendChatIconController>()->RefreshFriendChat(
                         line.As<Ptr<ChatInfo>>(), OnLineClick);
                 });
    const UnreadLines found = presenter.FindUnread(list, lines, &unread);
    presenter.ShowUnread(found);
    presenter.ShowLength(list.GetContentSize().y);
    presenter.JumpToEnd(scroll);
    return found.oldest;
}

void JumpToLine(QRVListView::IUListView& list, const ChatData::Lines& lines, const ChatInfo& unread) {
    list.MoveToCenter(std::max(ConversationPresenter::IndexOf(lines, unread), 0), 0);
}

} // namespace Client::UI::Chat
