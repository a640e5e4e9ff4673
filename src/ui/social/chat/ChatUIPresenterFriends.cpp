// The tab of the conversations with friends.

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "session/player/PlayerData.h"
#include "ui/hall/main/RedPoint.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/chat/ChatUIPresenter.h"

namespace Client::UI::Chat {

// The addresses of curFriendTime, isSendFriendMsg, process and isCanActive are handed out, so
// whatever ConversationPresenter writes through Parts lands in this tab's own fields.
ConversationPresenter::Parts ChatUIPresenter::Tab() {
    return {friendIptFile, friendSendImg, friendSendTime, &curFriendTime, &isSendFriendMsg, friendChatScroll,
            notReadObj,    notReadNumTxt, &process,       bottomReadObj,  &isCanActive};
}

// --- The heads ---

void ChatUIPresenter::ShowFriends(std::int32_t count, bool isFresh) {
    nofriendObj->SetActive(count == 0);
    friendheadObj->SetActive(count > 0);
    ClientExtensions::ChangeImageGray(requestFriendBtnImg,
                                      !PlayerData::Instance().ChatData->IsCanOperation());
    // Without a fresh choice the row of heads keeps its scroll position and its arrows.
    if (!isFresh || count == 0) return;
    friendRect->SetHorizontalPosition(0);
    friendNum = count;
    leftObj->SetActive(false);
    rightObj->SetActive(friendNum > minHeadNum);
}

void ChatUIPresenter::OnFriendScroChange(const Engine::Vector2& position) {
    constexpr float kNearEnd = 0.1f;
    if (friendNum < minHeadNum) return;
    // At x = 0.05 just the right arrow shows, at 0.5 both do, and at 0.95 just the left one.
    leftObj->SetActive(position.x >= kNearEnd);
    rightObj->SetActive(position.x <= 1 - kNearEnd);
}

void ChatUIPresenter::ShowFriendDot(std::int32_t count) {
    MainScene::ShowRedPoint(friendChatDotObj, friendDotTxt, count);
}

void ChatUIPresenter::OnRequestFriendClick() {
    if (PlayerData::Instance().ChatData->IsCanOperation()) Send("RequestFriend");
}

// --- The conversation ---

void ChatUIPresenter::OnFriendScrollChanged(const Engine::Vector2& position) {
    constexpr double kPullSeconds = 1;
    Scrolled(position.y);
    const double now = GetWorld().Time();
    // 1 is the top of the list, where the oldest loaded line stands. The position can be reported
    // there many times during one drag, so a second has to pass between two pulls.
    if (position.y < 1 || now - pullTime < kPullSeconds) return;
    pullTime = now;
    Send("PullDB");
}

void ChatUIPresenter::OnNotReadChatClick() {
    Send("FriendNotRead");
    ShowUnread({});
}

// --- A new line ---

void ChatUIPresenter::FriendSendMessage() {
    // The input isn't emptied here: LineSent does that once the controller has sent the text. It
    // also clears isSendFriendMsg, which blocks this call until CountDown sets it again.
    if (!friendIptFile->GetText().empty() && isSendFriendMsg) Send("FriendSend", friendIptFile->GetText());
}

void ChatUIPresenter::OnFriendContentChanged() {
    const std::string& text = friendIptFile->GetText();
    // A text that reaches the limit is replaced by the last one that was accepted. With a limit of
    // 100, a length of 99 is kept and a length of 100 is undone.
    if (ClientUtil::GetCharacterLength(text) >= friendChatLimit)
        friendIptFile->SetText(frindContent);
    else
        frindContent = text;
}

void ChatUIPresenter::OnFriendEditEnd() {
    std::string text = friendIptFile->GetText();
    // Line breaks are dropped, not turned into spaces, so "a\nb" becomes "ab".
    std::erase(text, '\n');
    friendIptFile->SetText(Engine::Trimmed(text));
}

} // namespace Client::UI::Chat
