// The chat window's tab of the conversations with friends.

#include <algorithm>
#include <utility>

#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/chat/ChatDBManager.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/social/chat/ChannelLines.h"
#include "ui/social/chat/ChatUIController.h"
#include "ui/social/chat/FriendChatIconController.h"
#include "ui/social/chat/PlayerHeadController.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/OperationUIController.h"

using Engine::Ref;
using Engine::Vector3;

namespace Client::UI::Chat {

namespace {

constexpr std::int32_t kStay = -1; // no line to jump to: the list stays where it is

ChatData& Chats() { return *PlayerData::Instance().ChatData; }

} // namespace

// --- The friends ---

void ChatUIController::FlushFriendHead(bool isFreshChoice) {
    if (!IsShown()) return; // choosing a friend marks his lines read, which waits until the window is open
    const RecordList<Pb::PlayerInfo> friends = Chats().GetChatFriendList();
    if (!FindById(friends, playerId)) isFreshChoice = true; // nobody was chosen, or he is no longer a friend
    Presenter().ShowFriends(static_cast<std::int32_t>(friends.size()), isFreshChoice);
    // ShowFriends has to come before this, as it also displays the notice that there are no
    // friends.
    if (friends.empty()) return;
    friendHeadListView->SetData(
        QRVListView::MakeListData(friends), [this](const auto& cell, const Value& data, std::int32_t index) {
            const auto& player = data.As<Ptr<Pb::PlayerInfo>>();
            const auto head = cell->template Get<PlayerHeadController>();
            const bool isSelected = player->id() == playerId;
            // Cells are filled anew when the list is, so the selected head is noted again here.
            // Otherwise the next choice would deselect the wrong one.
            if (isSelected) selectHeadCtrl = head;
            head->SetPlayerHeadData(player, index, isSelected,
                                    [this](const auto& chosen, const auto& chosenCell) {
                                        FlushFriendChatData(chosen, chosenCell);
                                    });
        });
    if (!isFreshChoice) return;
    // FlushFriendChatData ignores the friend who is already chosen, so the id is cleared to force
    // a rebuild. If 7 was chosen and is first again, the lines are rebuilt and the typed text
    // stays. If 9 was chosen before, the text is dropped.
    const std::int64_t before = std::exchange(playerId, 0);
    FlushFriendChatData(friends.front(), nullptr);
    if (playerId != before) Presenter().ForgetLine(); // the typed text was meant for somebody else
}

void ChatUIController::FlushFriendChatData(const Ptr<Pb::PlayerInfo>& player,
                                           const Ref<PlayerHeadController>& cell) {
    if (player->id() == playerId) return;
    // The count, playerId and isFlushReadCnt have to be set before CreateFriendChatIcon, which
    // relies on all three.
    DBTotleCount = ChatDBManager::Instance().FriencChatMessageCount(player->id());
    playerId = player->id();
    if (selectHeadCtrl) selectHeadCtrl->SetSelected(false);
    // Without a cell the first head is taken, which fits FlushFriendHead: it passes none along
    // with the first friend.
    selectHeadCtrl = cell ? cell : friendHeadListView->GetItemGameObject(0)->Get<PlayerHeadController>();
    selectHeadCtrl->SetSelected(true);
    isFlushReadCnt = true;
    // Passing true, as for an own line, makes a newly chosen conversation open at its end.
    CreateFriendChatIcon(playerId, true);
}

void ChatUIController::OnFriendRemoved() {
    if (BtnType == ChatBtnType::FriendChat) FlushFriendHead(false);
}

void ChatUIController::RequestFriend() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    if (!menus.CheckUIIsOpen(&MenuType::FriendUI, true)) return;
    const bool isInGroup = PlayerData::Instance().Info()->has_joined_group();
    menus.ChangeToMainTabMenu(isInGroup ? MainTabMenu::GroupOperate : MainTabMenu::GroupMain,
                              MenuType::FriendUI);
    Close();
}

// --- The chosen friend's lines ---

void ChatUIController::OnCreateFriendChat(NotificationArgs& args) {
    // Building the list deletes the friend's unread lines, so a hidden tab must not do it.
    if (!IsShown() || BtnType != ChatBtnType::FriendChat) return;
    // The arguments are the friend's id and whether the line is an own one. A line from a friend
    // who isn't chosen just refreshes the heads.
    const auto friendId = args.at(0).As<std::int64_t>();
    if (friendId == playerId)
        CreateFriendChatIcon(friendId, args.at(1).As<bool>());
    else
        FlushFriendHead(false);
}

void ChatUIController::CreateFriendChatIcon(std::int64_t friendId, bool isOwnLine) {
    // The lines received since the start may not fill the view, so stored ones are added.
    ChatDBManager& store = ChatDBManager::Instance();
    const std::int32_t loaded = store.GetFriendPullCount(friendId);
    // The smaller number keeps a short conversation from being loaded over and over. With a page
    // of 20 and 5 stored lines, 3 loaded ones lead to a load and 5 don't.
    if (loaded < std::min(pullPageNum, DBTotleCount)) store.LoadFriendMessages(loaded, pullPageNum, friendId);

    const ChatData::Lines* lines = Chats().GetFriendChatContent(friendId);
    if (lines && !lines->empty()) {
        FlushFriendChatIcon(isOwnLine, *lines, kStay);
    } else {
        // The list is hidden, or it would go on showing the lines of the friend chosen before.
        friendChatListView->GetObject()->SetActive(false);
        Presenter().ShowUnread({});
        Presenter().ShowLength(0);
    }
}

void ChatUIController::FlushFriendChatIcon(bool isOwnLine, const ChatData::Lines& lines,
                                           std::int32_t jumpIndex) {
    if (!friendChatRect) friendChatRect = friendChatListView->Get<Engine::ScrollView>();
    // This has to be asked before SetData, which changes the content that the answer depends on.
    // Somebody who has scrolled up to read isn't pulled down by a line from the friend.
    const bool goesToEnd = isOwnLine || Presenter().IsAtEnd(*friendChatRect);
    // Going to the end takes precedence over the index that the caller asked for.
    if (goesToEnd) jumpIndex = static_cast<std::int32_t>(lines.size());
    friendChatListView->GetObject()->SetActive(true);
    friendChatListView->SetData(
        QRVListView::MakeListData(lines), jumpIndex != kStay, jumpIndex,
        [this](const auto& cell, const Value& line) {
            cell->template Get<FriendChatIconController>()->FlushFriendChatIconData(
                line.As<Ptr<ChatInfo>>(),
                [this](const auto& tapped, const auto& place) { OnFriendLineClick(tapped, place); });
        });
    // The order matters: FindUnread needs the list filled with these lines to get their positions,
    // and it reads the unread ones that the next step deletes.
    CalCulateNotReadContentNum(lines);
    Chats().DeleteFriendNotRead(playerId);
    if (goesToEnd) Presenter().JumpToEnd(*friendChatRect);
    Presenter().ShowLength(friendChatListView->GetContentSize().y);
}

void ChatUIController::CalCulateNotReadContentNum(const ChatData::Lines& lines) {
    // The mark is worked out once for each choice of a friend. Lines that arrive later leave it
    // alone until FlushFriendChatData sets the flag again.
    if (!isFlushReadCnt) return;
    isFlushReadCnt = false;
    const UnreadLines unread =
        Presenter().FindUnread(*friendChatListView, lines, Chats().GetPlayerNotRead(playerId));
    noReadInfo = unread.oldest;
    Presenter().ShowUnread(unread);
}

void ChatUIController::PullDB() {
    ChatDBManager& store = ChatDBManager::Instance();
    const std::int32_t loaded = store.GetFriendPullCount(playerId);
    DBTotleCount = store.FriencChatMessageCount(playerId); // it grows with every new line
    if (loaded >= DBTotleCount) return;
    const auto shown = [this] {
        const ChatData::Lines* lines = Chats().GetFriendChatContent(playerId);
        return lines ? static_cast<std::int32_t>(lines->size()) : 0;
    };
    // Lines are counted instead of messages, because several texts may be joined into one line. If
    // 30 lines become 45 after loading 20 messages, the former first line now has index 15, and
    // that is where the list jumps.
    const std::int32_t before = shown();
    store.LoadFriendMessages(loaded, pullPageNum, playerId);
    // The line that was the first one stays where it is.
    if (const std::int32_t added = shown() - before; added > 0)
        FlushFriendChatIcon(false, *Chats().GetFriendChatContent(playerId), added);
}

void ChatUIController::FriendNotRead() {
    // The line was kept when the list was built, as the store's own unread list has been deleted
    // since.
    if (noReadInfo) JumpToLine(*friendChatListView, *Chats().GetFriendChatContent(playerId), *noReadInfo);
}

void ChatUIController::FriendSend(std::string text) {
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(ChannelKind::P2P));
    channel.set_channel_key(PlayerData::OwnId());
    // The channel carries the player's own id, so the friend is named by the last argument. The
    // input is emptied and the pause started just when SendMessage reports success, so a refused
    // text stays there to be sent again.
    if (playerId != 0 && SendMessage(text, channel, playerId)) Presenter().LineSent();
}

// --- What can be done with the friend ---

void ChatUIController::OnFriendLineClick(const Ptr<ChatInfo>& line, const Vector3& position) {
    if (!Chats().IsCanOperation()) return;
    if (line->SenderId == PlayerData::OwnId()) {
        ShowTip("L401-Self");
        return;
    }
    using Friend::OperationUIController;
    // Removal works on a copy of the id taken when the menu opens, so a later change of the chosen
    // friend can't redirect it.
    OperationUIController::ShowOperationUIPosition(
        position, [this] { OnPlayerInfoClick(playerId); }, nullptr,
        [id = playerId] { Friend::FriendIconCallBackFunc::Instance().RemoveFriend(id); });
    OperationUIController::SetOperationUIBtnText("L148-SendRequest", "L149-Delete", "L255-Leave");
}

} // namespace Client::UI::Chat
