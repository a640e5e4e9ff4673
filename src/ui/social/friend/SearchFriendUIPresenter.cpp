/*
 * Switches the search page between its states and keeps the input's buttons in step with the text.
 */
#include "ui/social/friend/SearchFriendUIPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Friend {

void SearchFriendUIPresenter::ShowNothing() {
    OnClearClick();
    iconParent->SetActive(false);
    noSearchObj->SetActive(false);
}

void SearchFriendUIPresenter::ShowFailure() {
    iconParent->SetActive(false);
    noSearchObj->SetActive(true);
}

void SearchFriendUIPresenter::ShowResults(bool hasSome) {
    iconParent->SetActive(true);
    noSearchObj->SetActive(false);
    scrllObj->SetActive(hasSome);
    nobodyObj->SetActive(!hasSome);
}

// An empty input hides the clear button and grays the search image.
void SearchFriendUIPresenter::OnEditEnd() {
    const bool isEmpty = iptFile->GetText().empty();
    closeObj->SetActive(!isEmpty);
    ClientExtensions::ChangeImageGray(searchImg, isEmpty);
}

void SearchFriendUIPresenter::OnClearClick() {
    iptFile->SetText("");
    // Called directly so that both buttons follow the emptied text.
    OnEditEnd();
}

void SearchFriendUIPresenter::OnSearchClick() {
    // Only an empty text is held back; one made of blanks is sent.
    if (!iptFile->GetText().empty()) Send("FriendSearch", iptFile->GetText());
}

} // namespace Client::UI::Friend
