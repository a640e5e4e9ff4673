/*
 * Fills the settings form from a group record and returns the chosen badge and required cups. In
 * curCups, -1 stands for a number that isn't in cupsList.
 */
#include "ui/social/group/GroupSettingPresenter.h"

#include <algorithm>

#include "ui/helpers/ClientUtil.h"

namespace Client::UI::ArmyGroup {

void GroupSettingPresenter::ShowGroup(const Pb::PbGroupInfo& group) {
    ShowBadge(group.badge_id());
    ShowName(group.name());
    // The group's present texts are accepted, whatever their length.
    desName = group.name();
    groupDes = group.detail();
    groupNameFile->SetText(desName);
    groupDesFile->SetText(groupDes);
    clearDesObj->SetActive(!groupDes.empty());
    changeNameObj->SetActive(true);
    filedObj->SetActive(false);
    ShowType(group.status());

    LoadCups();
    groupCupsTxt->SetText(std::to_string(group.member_cups()));
    const auto choice = std::ranges::find(cupsList, group.member_cups());
    // With choices 0, 100 and 200, a group that requires 100 gets index 1, and one that requires
    // 150 gets -1. CupsRequired then returns the caller's number.
    curCups = choice == cupsList.end() ? -1 : static_cast<std::int32_t>(choice - cupsList.begin());
}

void GroupSettingPresenter::ShowBadge(std::int32_t badge) {
    badgeId = badge;
    groupIcon->SetSprite(ClientUtil::GetGroupBadgeIcon(badge));
    groupIcon->SetNativeSize();
}

std::int64_t GroupSettingPresenter::CupsRequired(std::int64_t present) const {
    return curCups < 0 ? present : cupsList.at(static_cast<std::size_t>(curCups));
}

} // namespace Client::UI::ArmyGroup
