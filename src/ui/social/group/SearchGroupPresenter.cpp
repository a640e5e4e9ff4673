/*
 * Keeps the search field's buttons in step with its text and shows the list, the notice that
 * nothing was found, or neither.
 */
#include "ui/social/group/SearchGroupPresenter.h"

#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::ArmyGroup {

void SearchGroupPresenter::GreySearch(bool grey) { ClientExtensions::ChangeImageGray(searchImg, grey); }

void SearchGroupPresenter::ShowGroups(bool hasAny) {
    parent->SetActive(hasAny);
    noGroupObj->SetActive(!hasAny);
}

void SearchGroupPresenter::Clear() {
    OnClearClick();
    parent->SetActive(false);
    noGroupObj->SetActive(false);
}

void SearchGroupPresenter::OnEndEdit(const std::string& text) {
    closeBtnObj->SetActive(!text.empty());
    GreySearch(text.empty());
}

void SearchGroupPresenter::OnSearchClick() {
    // An empty field sends nothing.
    if (!iptField->GetText().empty()) Send("search", iptField->GetText());
}

void SearchGroupPresenter::OnClearClick() {
    iptField->SetText("");
    // Called directly, so that the clear button and the grey icon follow the emptied field.
    OnEndEdit("");
}

} // namespace Client::UI::ArmyGroup
