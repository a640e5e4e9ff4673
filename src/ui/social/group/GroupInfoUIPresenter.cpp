/*
 * Writes a group's data onto its card and guards the join button. SetEnterBtnData records whether
 * a tap counts, and OnEnterClick sends the required cups along as they stand in the label, so
 * ShowGroup has to fill that label first.
 */
#include "ui/social/group/GroupInfoUIPresenter.h"

#include "engine/core/Format.h"
#include "engine/ui/Phrases.h"
#include "ui/helpers/ClientExtensions.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void GroupInfoUIPresenter::ShowGroup(const Pb::PbGroupInfo& group, int members) {
    groupIcon->SetSprite(ClientUtil::GetGroupBadgeIcon(group.badge_id()));
    groupIcon->SetNativeSize();
    groupNameTxt->SetText(group.name());
    groupDesTxt->SetText(group.detail());
    groupTypeTxt->SetText(ClientUtil::GetGroupEnterCondition(group.status()));
    joinCupsTxt->SetText(std::to_string(group.member_cups()));
    memberNumTxt->SetText(Engine::Format("{0}/{1}", members, group.limit()));
}

void GroupInfoUIPresenter::SetEnterBtnData(bool shown, const std::string& textKey, bool grey) {
    enterObj->SetActive(shown);
    // A hidden button keeps its old text, so callers may pass an empty key with it.
    if (shown) enterTxt->SetText(Engine::Phrases::Get(textKey));
    ClientExtensions::ChangeImageGray(applyImg, grey);
    isCanEnter = shown && !grey;
}

void GroupInfoUIPresenter::OnEnterClick() {
    // Grey is just a look; this flag is what stops the tap.
    if (isCanEnter) Send("enter", joinCupsTxt->GetText());
}

} // namespace Client::UI::ArmyGroup
