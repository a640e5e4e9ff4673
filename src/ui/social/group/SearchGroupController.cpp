/*
 * Sends a typed group name off and lists the groups that come back. The presenter's "search"
 * command goes through ProcessUserInput to Search, which only sends the request. The result
 * arrives later as the "SearchGroup" notification, whose handler sorts and shows it.
 */
#include "ui/social/group/SearchGroupController.h"

#include <algorithm>

#include "session/player/MessageParts.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/group/GroupIconController.h"

namespace Client::UI::ArmyGroup {

void SearchGroupController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "SearchGroup", &SearchGroupController::SearchGroup);
}

void SearchGroupController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    Presenter().Clear();
}

void SearchGroupController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<SearchGroupController> commands{{"search", &SearchGroupController::Search}};
    commands.Run(*this, command, args);
}

void SearchGroupController::Search(std::string name) { ServiceUtil::SeachGroup(name); }

// The closest match comes first: the shortest name, which has the least besides the text searched for.
void SearchGroupController::SearchGroup(NotificationArgs& args) {
    const auto& found = args.at(0).As<Ptr<Pb::PbGroupAbstracts>>();
    RecordList<Pb::PbGroupAbstract> groups = PartsOf(found, found->mutable_groups());
    // Set before the early return, so that an empty result also hides the list of the search
    // before.
    Presenter().ShowGroups(!groups.empty());
    if (groups.empty()) return ShowTip("L224-SearchFail");
    // Names of equal length keep the order in which they came: lengths 5, 3, 5 become 3, 5, 5 with
    // the two fives not swapped.
    std::ranges::stable_sort(groups, {},
                             [](const auto& group) { return ClientUtil::GetCharacterLength(group->name()); });
    // He may have scrolled through what he found before.
    listView->Get<Engine::ScrollView>()->SetVerticalPosition(1);
    GroupIconController::Fill(*listView, groups);
}

} // namespace Client::UI::ArmyGroup
