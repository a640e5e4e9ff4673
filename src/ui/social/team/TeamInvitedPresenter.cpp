/*
 * Shows one request in the dialog and keeps the shield flag and its check mark in step.
 */
#include "ui/social/team/TeamInvitedPresenter.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Team {

void TeamInvitedPresenter::Show(const Pb::PbPlayerProfile& player, const std::string& title) {
    titleTxt->SetText(title);
    headImg->SetSprite(ClientUtil::GetAvatarSprite(player.avatar()));
    cupsTxt->SetText(std::to_string(player.cups()));
    playerNameTxt->SetText(player.name());
    // A mark set for the last request must not carry over to this one.
    SetShield(false);
}

void TeamInvitedPresenter::SetShield(bool on) {
    isShiled = on;
    selectObj->SetActive(on);
}

} // namespace Client::UI::Team
