/*
 * Shows another group's card and takes the player's application to it. Refresh stores the group,
 * and ShowEnterButton derives the button from that group and the player's state, so it is run
 * again whenever either may have changed. A tap goes through Enter, which checks the cups and asks
 * for a message, to Apply, which sends it. GetGroupDetailSuccess then leads a player who was
 * outside when the card opened to his group.
 */
#include "ui/social/group/GroupInfoUIController.h"

#include <algorithm>

#include "engine/core/NumberFromText.h"
#include "session/player/MessageParts.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/KeyTips.h"
#include "ui/social/friend/FriendIconCallBackFunc.h"
#include "ui/social/friend/FriendIconController.h"
#include "ui/social/friend/OperationUIController.h"

using Client::UI::Friend::FriendIconCallBackFunc;
using Client::UI::Friend::FriendIconController;
using Client::UI::Friend::OperationUIController;

namespace Client::UI::ArmyGroup {

namespace {

constexpr int kLongestApplication = 200;

} // namespace

void GroupInfoUIController::Initialize() {
    NotificationCenter::DefaultCenter().AddObserver(this, "GetGroupDetailSuccess",
                                                    &GroupInfoUIController::GetGroupDetailSuccess);
    NotificationCenter::DefaultCenter().AddObserver(this, "GroupApplyRefused",
                                                    &GroupInfoUIController::ShowEnterButton);
}

void GroupInfoUIController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    if (args.empty()) return;
    const auto& profile = args.front().As<Ptr<Pb::PbGroupProfile>>();
    // Compared before groupInfo is replaced below, or the card would always seem to show the same
    // group.
    const bool isOther = !groupInfo || groupInfo->id() != profile->info().id();
    // The info is part of the profile message, so the Ptr is made with the profile as well as with
    // the address inside it.
    groupInfo = {profile, profile->mutable_info()};
    wasOutside = !PlayerData::Instance().Info()->has_joined_group();
    Presenter().ShowGroup(*groupInfo, profile->members_size());
    // Another group's list starts at position 1, while fresh data for the same group leaves the
    // scroll position alone.
    if (isOther) listView->Get<Engine::ScrollView>()->SetVerticalPosition(1);
    ShowMembers(profile);
    ShowEnterButton();
}

void GroupInfoUIController::ShowMembers(const Ptr<Pb::PbGroupProfile>& profile) {
    auto members = PartsOf(profile, profile->mutable_members());
    // Most cups first, and equal members keep their order: 300, 500, 300 becomes 500, 300, 300
    // with the first 300 still ahead of the second.
    std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member->cups(); });
    listView->SetData(QRVListView::MakeListData(members),
                      [](const auto& cell, const Value& data, std::int32_t index) {
                          cell->template Get<FriendIconController>()->SetGroupIconData(
                              *data.As<Ptr<Pb::PbGroupProfile::MemberProfile>>(), index,
                              [](std::int64_t player, const Engine::Ref<Engine::Object>& point) {
                                  OperationUIController::ShowOperationAddFriend(
                                      FriendIconCallBackFunc::MenuPlace(point->Position()), player);
                              });
                      });
}

void GroupInfoUIController::ShowEnterButton() {
    // A GroupApplyRefused notification can arrive before any card has been opened.
    if (!groupInfo) return;
    const PlayerData& player = PlayerData::Instance();
    // The order of the cases matters: a player who has a group, or a group that rejects everyone,
    // hides the button even if an application is on record. Next, an application already made
    // leaves it grey, and otherwise it is live with a text that depends on whether approval is
    // needed.
    if (player.Info()->has_joined_group() || groupInfo->status() == Pb::RejectJoin)
        Presenter().SetEnterBtnData(false, "", false);
    else if (player.GroupData->CheckIsEnterGroup(groupInfo->id()))
        Presenter().SetEnterBtnData(true, "L263-AlReadyJoinGroup", true);
    else
        Presenter().SetEnterBtnData(true, groupInfo->status() == Pb::NeedApproval ? "L242-Join" : "L259-Join",
                                    false);
}

void GroupInfoUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<GroupInfoUIController> commands{{"enter", &GroupInfoUIController::Enter}};
    commands.Run(*this, command, args);
}

void GroupInfoUIController::Enter(std::string cupsRequired) {
    // The requirement comes back as the text of the card's label. With "1500" a player with 1200
    // cups is stopped, while a text that isn't a number counts as 0.
    if (PlayerData::Instance().Info()->cups() <
        Engine::NumberFromText<std::int64_t>(cupsRequired).value_or(0))
        return ShowTip("L281-CupsNotEnought");
    ConfirmPanelController::ShowWithIptFile(
        "L260-JoinGroup", "L242-Join", kLongestApplication,
        [self = Engine::Ref(this)](const std::string& text) {
            // The answer comes later, when this controller may be gone, so the callback holds a
            // Ref and tests it.
            if (self) self->Apply(text);
        },
        "L261-WantJoinGroup");
}

void GroupInfoUIController::Apply(const std::string& text) {
    // If the service returns false nothing is recorded, and the button stays live for another try.
    if (!ServiceUtil::ApplyJoinGroup(groupInfo->id(), text)) return;
    const auto applied = MakePtr<Pb::Longs>();
    applied->add_values(groupInfo->id());
    // Recorded before ShowEnterButton runs below, since that asks GroupData about this very id.
    PlayerData::Instance().GroupData->SetGroupApplyIdList(applied);
    if (groupInfo->status() == Pb::FreeAccession) ShowTip("GroupTips_6");
    ShowEnterButton();
}

// The player has got into an army group while he looked at the card.
void GroupInfoUIController::GetGroupDetailSuccess() {
    MainUIMenuManager& menus = MainUIMenuManager::Instance();
    // Menus are compared by address, so nothing happens while another menu is the current one.
    // wasOutside keeps a player who already had a group on the card he is looking at.
    if (wasOutside && &menus.CurrentMenu() == &MenuType::GroupInfoUI)
        menus.ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
}

} // namespace Client::UI::ArmyGroup
