/*
 * Holds the input rules of the group form: texts are kept within their display lengths, and the
 * join rule and the cups are stepped through as rings. curCups is an index into cupsList, so
 * LoadCups has to run before OnCupsClick.
 */
#include "ui/social/group/GroupFormPresenter.h"

#include "data/config/BaseConfigManager.h"
#include "proto/group.pb.h"
#include "ui/framework/widgets/InputLimit.h"

namespace Client::UI::ArmyGroup {

namespace {

// The next index in a ring of choices; steps are 1 or -1. From -1 (no choice) it is the first or last one.
std::int32_t Next(std::int32_t index, std::int32_t step, std::int32_t count) {
    if (index < 0) return step > 0 ? 0 : count - 1;
    // Adding count keeps the sum from going negative, as % would keep the sign: of 3 choices, a
    // step of -1 from 0 gives (0 - 1 + 3) % 3 = 2.
    return (index + step + count) % count;
}

} // namespace

void GroupFormPresenter::LoadCups() {
    cupsList = *BaseConfigManager::Instance()->GroupMemberCups;
    // One choice of 0 stands in for an empty table, since Next would otherwise take a remainder by
    // 0.
    if (cupsList.empty()) cupsList = {0};
}

void GroupFormPresenter::ShowType(std::int32_t rule) {
    curType = rule;
    groupTypeTxt->SetText(ClientUtil::GetGroupEnterCondition(rule));
}

void GroupFormPresenter::OnNameChanged() { KeepWithin(*groupNameFile, desName, maxNameLength); }

void GroupFormPresenter::OnDesChanged() {
    KeepWithin(*groupDesFile, groupDes, maxDesLenght);
    clearDesObj->SetActive(!groupDesFile->GetText().empty());
}

// The last rule plus one serves as the count, so the rules must run from 0 to RejectJoin without
// gaps.
void GroupFormPresenter::OnTypeClick(std::int32_t step) { ShowType(Next(curType, step, Pb::RejectJoin + 1)); }

void GroupFormPresenter::OnCupsClick(std::int32_t step) {
    curCups = Next(curCups, step, static_cast<std::int32_t>(cupsList.size()));
    ShowCups(cupsList.at(static_cast<std::size_t>(curCups)));
}

} // namespace Client::UI::ArmyGroup
