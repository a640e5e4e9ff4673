/*
 * Puts the group's data on the widgets of the group screen and sends the player's clicks on as
 * commands. A click on a tab doesn't switch it: the controller answers the command and calls
 * SelectTab, which moves the highlight and records the tab in curType.
 */
#include "ui/social/group/GroupOperateUIPresenter.h"

#include "engine/core/Format.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "engine/ui/ScrollView.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void GroupOperateUIPresenter::Initialize() { ClientExtensions::ChangeImageGray(searchImg, true); }

void GroupOperateUIPresenter::ShowGroup(const Pb::PbGroupInfo& group, bool isOfficer) {
    settingObj->SetActive(isOfficer);
    voiceObj->SetActive(isOfficer);
    groupIcon->SetSprite(ClientUtil::GetGroupBadgeIcon(group.badge_id()));
    groupIcon->SetNativeSize();
    groupNameTxt->SetText(group.name());
    groupDesTxt->SetText(group.detail());
    groupTypeTxt->SetText(ClientUtil::GetGroupEnterCondition(group.status()));
    groupCupsTxt->SetText(std::to_string(group.member_cups()));
}

void GroupOperateUIPresenter::ShowMemberCount(std::size_t members, std::int32_t limit) {
    groupMenberTxt->SetText(Engine::Format(Engine::Phrases::Get("L274-Member"), members, limit));
}

void GroupOperateUIPresenter::ShowNoticeCount(std::int32_t count) {
    redDotObj->SetActive(count > 0);
    redNumTxt->SetText(std::to_string(count));
}

void GroupOperateUIPresenter::SelectTab(BtnType type) {
    curType = type;
    memberImg->SetEnabled(type == BtnType::Member);
    memberMarkObj->SetActive(type == BtnType::Member);
    noticeImg->SetEnabled(type == BtnType::Notice);
    noticeMarkObj->SetActive(type == BtnType::Notice);
}

void GroupOperateUIPresenter::ShowNotices(bool hasAny) {
    // Exactly one of the two is active: the lines, or the object for an empty list.
    noticeIconParent->SetActive(hasAny);
    noNoticeObj->SetActive(!hasAny);
}

Engine::Ref<BaseNotice> GroupOperateUIPresenter::AddNoticeTxt() {
    // The copy goes under the same parent that NoticeParent() gives for lines with icons, so both
    // kinds can be put in one order.
    return Engine::Instantiate(txtCtrl->GetObject(), noticeIconParent)->Get<NoticeTxtController>();
}

void GroupOperateUIPresenter::OnMemberClick() {
    // A click on the open tab would only rebuild its list.
    if (curType != BtnType::Member) Send("member");
}

void GroupOperateUIPresenter::OnNoticeClick() {
    // Leaves before the scrolling, so a click on the open tab doesn't move the notices being read.
    if (curType == BtnType::Notice) return;
    // The player may have scrolled down to old notices. Those that wait for him come first.
    noticeIconParent->GetInParents<Engine::ScrollView>()->SetVerticalPosition(1);
    Send("notice");
}

} // namespace Client::UI::ArmyGroup
