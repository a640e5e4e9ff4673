/*
 * Switches the parts of the friends' screen and writes its counts. It keeps no state of its own
 * about the page: the controller names the page in each call, and ShowPage and ShowList are
 * separate, so both are needed to change page.
 */
#include "ui/social/friend/FriendUIPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"

namespace Client::UI::Friend {

void FriendUIPresenter::ShowContent() {
    // This is the content of the whole screen; FriendObj, which differs only in the case of a
    // letter, is the friends' page.
    friendObj->SetActive(true);
    searchInfoObj->SetActive(true);
}

void FriendUIPresenter::ShowPage(FriendBtnType page) {
    const bool isFriend = page == FriendBtnType::Friend;
    const bool isRecommended = page == FriendBtnType::Recommond;
    const bool isRequest = page == FriendBtnType::Request;
    FriendObj->SetActive(isFriend);
    RecommondFriendObj->SetActive(isRecommended);
    FriendRequestObj->SetActive(isRequest);
    friendImg->SetEnabled(isFriend);
    recommondImg->SetEnabled(isRecommended);
    requestImg->SetEnabled(isRequest);
}

void FriendUIPresenter::ShowList(FriendBtnType page, bool hasEntries) {
    // List and note are switched together, so exactly one of the pair is active. The pairs of the
    // other pages stay untouched.
    const auto show = [hasEntries](const auto& list, const auto& none) {
        list->SetActive(hasEntries);
        none->SetActive(!hasEntries);
    };
    if (page == FriendBtnType::Friend) show(friendScroll, nofriendObj);
    if (page == FriendBtnType::Recommond) show(RecommondFriendScrollObj, NoRecommondObj);
    if (page == FriendBtnType::Request) show(friendRequestScrollObj, noFriendRequestObj);
}

void FriendUIPresenter::ShowFriendCount(std::int32_t count, std::int32_t most) {
    friendNumTxt->SetText(Engine::Format(Engine::Phrases::Get("L130-FriendNum"), count, most));
}

void FriendUIPresenter::ShowRequestCount(std::size_t count) {
    // At 0 the dot is hidden, though the text is still set to "0".
    requestRedDotObj->SetActive(count > 0);
    requestNumTxt->SetText(std::to_string(count));
}

} // namespace Client::UI::Friend
