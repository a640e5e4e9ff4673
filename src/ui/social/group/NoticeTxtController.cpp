/*
 * Fills a notice that is only a text and a picture behind it, and hands the base no callbacks.
 */
#include "ui/social/group/NoticeTxtController.h"

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void NoticeTxtController::RefreshUI(const Ptr<GroupNotice>& notice, Accept, IconClick) {
    BaseNotice::RefreshUI(notice, nullptr, nullptr);
    txt->SetText(notice->noticeTxt);
    img->SetSprite(ClientUtil::GetSprite(atlas, notice->textBgImg));
}

} // namespace Client::UI::ArmyGroup
