/*
 * Runs the form in which the group's settings are changed. Refresh fills it from GroupData and
 * keeps a copy of the record in shown; Save sends the form's values, and the success notification
 * leads back to the group screen. A new name goes its own way through ChangeNameCtr and SendName,
 * with a price. When the group changes meanwhile, FollowGroup compares the form with shown to tell
 * the player's edits from old values.
 */
#include "ui/social/group/GroupSettingController.h"

#include "data/config/BaseConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/ui/Phrases.h"
#include "proto/item.pb.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ChangeNameController.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/helpers/ClientUtil.h"

using Client::UI::Common::ChangeNameCtr;
using Engine::Phrases;

namespace Client::UI::ArmyGroup {

namespace {

// Null when there is no group record, so callers test it before they use the group or the price.
const Ptr<Pb::PbGroupInfo>& OwnGroup() { return PlayerData::Instance().GroupData->PlayerGroupInfo(); }
// The number of the next renaming, from 1.
std::int32_t NextRename() { return OwnGroup()->update_times() + 1; }

// Needs a group record, because NextRename reads it. The price depends on the renamings so far:
// with update_times at 2, the cost of number 3 is looked up.
Pb::PlayerItem RenamePrice() {
    Pb::PlayerItem price;
    price.set_id(ItemId::Credits);
    price.set_value(BaseConfigManager::Instance()->GetChanageGroupNameCost(NextRename()));
    return price;
}

} // namespace

void GroupSettingController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "SaveGroupInfoSuccess", &GroupSettingController::SaveGroupInfoSuccess);
    events.AddObserver(this, "SetGroupBadge", &GroupSettingController::SetGroupBadge);
    events.AddObserver(this, "ModifyGroupNameSuccess", &GroupSettingController::ModifyGroupNameSuccess);
    for (const char* const change : {"FlushGroupInfo", "GetGroupDetailSuccess"})
        events.AddObserver(this, change, &GroupSettingController::FollowGroup);
}

void GroupSettingController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (!OwnGroup()) return;
    // A copy, because the record in GroupData may change while the form is open and the old values
    // are needed for comparison.
    shown = *OwnGroup();
    Presenter().ShowGroup(shown);
}

void GroupSettingController::Hide() {
    MenuBaseController::Hide();
    // The player was removed from the group while he thought of a name.
    if (!OwnGroup()) ChangeNameCtr::CloseChangeNamePanel();
}

// Another officer may change the group meanwhile. What the player has changed here stays.
void GroupSettingController::FollowGroup() {
    if (!OwnGroup() || OwnGroup()->id() != shown.id()) return;
    if (OwnGroup()->update_times() != shown.update_times() && GetObject()->IsActiveInScene())
        ChangeNameCtr::CloseChangeNamePanel(); // the next name has another price
    const GroupSettingPresenter& form = Presenter();
    Pb::PbGroupInfo group = *OwnGroup();
    // A field that differs from shown was edited and keeps the form's value; the others take the
    // group's. If shown has badge 5, the form 5 and the group now 7, the form gets 7. If the form
    // has 6, it stays 6.
    if (form.Badge() != shown.badge_id()) group.set_badge_id(form.Badge());
    if (form.Description() != shown.detail()) group.set_detail(form.Description());
    if (form.EnterRule() != shown.status()) group.set_status(form.EnterRule());
    // With no choice made, CupsRequired returns the number it is given, so the field counts as
    // unedited.
    const std::int64_t cups = form.CupsRequired(shown.member_cups());
    if (cups != shown.member_cups()) group.set_member_cups(cups);
    // Takes the group's record, not the merged one. The player's edits must still differ from
    // shown, or the next change would overwrite them.
    shown = *OwnGroup();
    Presenter().ShowGroup(group);
}

void GroupSettingController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GroupSettingController> commands{
        {"badge", &GroupSettingController::ChooseBadge},
        {"save", &GroupSettingController::Save},
        {"changename", &GroupSettingController::ChangeName}};
    commands.Run(*this, command, args);
}

void GroupSettingController::ChooseBadge() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::SelectBadge);
}

void GroupSettingController::Save() {
    if (!OwnGroup()) return; // the player was removed from the group meanwhile
    GroupSettingPresenter& form = Presenter();
    // A required number that isn't among the choices is sent back as it is, unless the player
    // chose another.
    ServiceUtil::ModifyGroupData(OwnGroup()->id(), form.Badge(), form.Description(), form.EnterRule(),
                                 form.CupsRequired(OwnGroup()->member_cups()));
}

void GroupSettingController::ChangeName() {
    if (!OwnGroup()) return;
    ChangeNameCtr::ShowChangeNamePanel(
        PlayerData::Instance().Info()->joined_group().group_name(), Phrases::Get("L654-ChangeGroupName"),
        Phrases::Get("L648-NameDescripe"), ItemId::Credits, RenamePrice().value(), &SendName);
}

void GroupSettingController::SendName(const std::string& name) {
    if (name.empty()) return ShowTip("L651-NullName");
    // The player may have lost his group while the name panel was open, and the price can't be
    // worked out without it.
    if (!OwnGroup()) return;
    // Worked out again instead of taken from the panel, so that the price checked and the number
    // sent belong to the same renaming.
    const Pb::PlayerItem price = RenamePrice();
    if (ClientUtil::CheckItemIsEnought(&price, true))
        ServiceUtil::ModifyGroupName(PlayerData::Instance().GroupId(), name, NextRename());
}

void GroupSettingController::SaveGroupInfoSuccess() {
    MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
}

void GroupSettingController::SetGroupBadge(NotificationArgs& args) {
    // Changes the form alone; the group gets the badge when Save reads it from there.
    Presenter().ShowBadge(args.at(0).As<std::int32_t>());
}

void GroupSettingController::ModifyGroupNameSuccess() {
    Presenter().ShowName(PlayerData::Instance().Info()->joined_group().group_name());
    ChangeNameCtr::CloseChangeNamePanel();
}

} // namespace Client::UI::ArmyGroup
