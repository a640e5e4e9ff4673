/*
 * Runs the form for founding a group: the presenter's commands arrive in ProcessUserInput, and a
 * chosen badge arrives as the SetGroupBadge notification. Create checks the gold, then the name,
 * and calls the service last. The form is left through LeadOn, which runs after Show and on
 * GetGroupDetailSuccess, or through the back command.
 */
#include "ui/social/group/CreateGroupController.h"

#include "data/config/BaseConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/Text.h"
#include "foundation/util/Util.h"
#include "proto/item.pb.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/social/group/GroupMainUIController.h"

namespace Client::UI::ArmyGroup {

void CreateGroupController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "SetGroupBadge",
                                                    &CreateGroupController::SetGroupBadge);
    NotificationCenter::DefaultCenter().AddObserver(
        this, "GetGroupDetailSuccess",
        NotificationHandler0([this] { GroupMainUIController::LeadOn(*this); }));
}

// Not every way back to this screen calls Refresh. Meanwhile the player may have got the gold, or been let
// into a group.
void CreateGroupController::Show() {
    MenuBaseController::Show();
    // No edit has ended here; the handler is run because it works out the button's grey state
    // again from the present gold and name.
    Presenter().OnNameEndEdit();
    // Put off under a name, so that a Refresh with arguments can still cancel it if it runs after
    // Show.
    CallLater("LeadOn", 0, [this] { GroupMainUIController::LeadOn(*this); });
}

void CreateGroupController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    // Without arguments the typed texts and the chosen badge stay as they are, and the call from
    // Show is left to run.
    if (args.empty()) return;
    CancelCalls("LeadOn"); // a player who has just come to found a group isn't led away
    const auto& badges = BaseConfigManager::Instance()->GetItemsBySubFamily(ItemSubFamilyId::GroupBadge);
    const Ptr<ItemPrototype> badge = Util::RandomItem(badges);
    // If no badge was drawn, the form begins with badge id 0.
    Presenter().Clear(badge ? badge->Id : 0);
}

void CreateGroupController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<CreateGroupController> commands{{"badge", &CreateGroupController::ChooseBadge},
                                                          {"create", &CreateGroupController::Create},
                                                          {"back", &CreateGroupController::BackManUI}};
    commands.Run(*this, command, args);
}

void CreateGroupController::ChooseBadge() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SelectBadge);
}

void CreateGroupController::Create() {
    CreateGroupPresenter& form = Presenter();
    Pb::PlayerItem cost;
    cost.set_id(ItemId::Golds);
    cost.set_value(CreateGroupPresenter::Cost());
    // The gold comes first, so a player who lacks both gold and name stops here and gets no tip
    // about the name.
    if (!ClientUtil::CheckItemIsEnought(&cost, true)) return;
    // Trimming before the test makes a name of blanks alone count as empty, and the trimmed name
    // is also the one sent.
    const std::string name(Engine::Trimmed(form.Name()));
    if (name.empty()) return ShowTip("L251-SignName");
    if (ServiceUtil::CreateGroup(name, form.Badge(), form.Description(), form.EnterRule(),
                                 form.CupsRequired()))
        ShowTip("GroupTips_2");
}

void CreateGroupController::BackManUI() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
}

void CreateGroupController::SetGroupBadge(NotificationArgs& args) {
    // The sender has to put the badge id first, as a 32-bit integer.
    Presenter().ShowBadge(args.at(0).As<std::int32_t>());
}

} // namespace Client::UI::ArmyGroup
