/*
 * Runs the screen for players without a group. Each Refresh asks the service for recommended
 * groups, and the answer comes back as the GetGroupRemommond notification that fills the list.
 * LeadOn, which the founding form uses too, moves a player who has a group on to its screen. While
 * this menu is shown it also takes over the back action, which Hide gives up again.
 */
#include "ui/social/group/GroupMainUIController.h"

#include "session/player/MessageParts.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/social/group/GroupIconController.h"

namespace Client::UI::ArmyGroup {

// Observes here, not in Initialize: the answer may come before the panel's first frame.
void GroupMainUIController::OnCreate() {
    // The base goes first, and both observers are in place before Refresh sends its request.
    PanelController::OnCreate();
    NotificationCenter::DefaultCenter().AddObserver(this, "GetGroupRemommond",
                                                    &GroupMainUIController::GetGroupRemommond);
    NotificationCenter::DefaultCenter().AddObserver(this, "GetGroupDetailSuccess",
                                                    NotificationHandler0([this] { LeadOn(*this); }));
}

void GroupMainUIController::LeadOn(const MenuBaseController& screen) {
    // Observers are told even while their screen is hidden, so without the test for an active
    // object a hidden screen could change the menu under the player.
    if (screen.GetObject()->IsActive() && PlayerData::Instance().Info()->has_joined_group())
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupOperate,
                                                          MenuType::GroupOperateUI);
}

void GroupMainUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    // The player may have been let into a group on a screen that leads back here. The change to this menu has
    // to end first.
    CallLater("LeadOn", 0, [this] { LeadOn(*this); });
    FlushGroup();
    // The action is shared by all menus, so it is set at each Refresh and has to be cleared on
    // leaving.
    MainUIMenuManager::Instance().OverrideBackAction = [] {
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::Main);
    };
}

void GroupMainUIController::Hide() {
    MenuBaseController::Hide();
    // Without this, going back from a later menu would still lead to the main one.
    MainUIMenuManager::Instance().OverrideBackAction = nullptr;
}

void GroupMainUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GroupMainUIController> commands{
        {"flushgroup", &GroupMainUIController::FlushGroup},
        {"creategroup", &GroupMainUIController::CreateGroup},
        {"searchgroup", &GroupMainUIController::SearchGroup}};
    commands.Run(*this, command, args);
}

void GroupMainUIController::FlushGroup() { ServiceUtil::GetRecommendGroups(); }

void GroupMainUIController::CreateGroup() {
    // The argument's value isn't read; that there is one makes the form begin empty and cancels
    // its own LeadOn call.
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::CreateGroup, MenuType::CreateGroupUI,
                                                      {true});
}

void GroupMainUIController::SearchGroup() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SearchGroupUI);
}

void GroupMainUIController::GetGroupRemommond(NotificationArgs& args) {
    const auto& groups = args.at(0).As<Ptr<Pb::PbGroupAbstracts>>();
    Presenter().ShowGroups(!groups->groups().empty());
    // An empty answer leaves the old cells in the list, which ShowGroups has just hidden.
    if (!groups->groups().empty())
        GroupIconController::Fill(*listView, PartsOf(groups, groups->mutable_groups()));
}

} // namespace Client::UI::ArmyGroup
