/*
 * Fills one notice line from a GroupNotice: an application gets the two buttons and the text field
 * beside them, other notices the field without buttons.
 */
#include "ui/social/group/GroupNoticeIconPresenter.h"

#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void GroupNoticeIconPresenter::Show(const GroupNotice& notice) {
    const bool isApplication = notice.msgType == Pb::Apply;
    acceptObj->SetActive(isApplication);
    refuseObj->SetActive(isApplication);
    desTxt->GetObject()->SetActive(isApplication);
    joinDesTxt->GetObject()->SetActive(!isApplication);
    // Both fields get the text though one is inactive, so a reused line keeps no old text.
    desTxt->SetText(notice.noticeTxt);
    joinDesTxt->SetText(notice.noticeTxt);

    avatarImg->SetSprite(ClientUtil::GetAvatarSprite(notice.avatar));
    playerName->SetText(notice.memberName);
    newObj->SetActive(PlayerData::Instance().GroupData->IsNewNotice(notice.noticeId));
    timeTxt->SetText(ClientUtil::ShowAgo(notice.createAt));
}

} // namespace Client::UI::ArmyGroup
