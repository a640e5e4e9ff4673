/*
 * Shows the leaderboard of army groups together with the line of the player's own group. Opening
 * the tab first sees to the details of that group, then draws the stored ranks or asks for them.
 * What had to be asked for comes back as "GetGroupDetailSuccess" or "GetRankDataSuccess", and both
 * roads end in CreateFullServiceIcon.
 */
#include "ui/player/rank/GroupRankController.h"

#include <algorithm>

#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/service/ServiceUtil.h"

using Client::UI::ArmyGroup::GroupIconController;

namespace Client::UI::Rank {

void GroupRankController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "GetGroupDetailSuccess", &GroupRankController::CheckPlayerTankRank);
    events.AddObserver(this, "GetRankDataSuccess", &GroupRankController::GetRankDataSuccess);
}

void GroupRankController::FlushRankData(std::int32_t tankId, const MenuType& menu,
                                        Pb::RankRefreshType refresh) {
    RankBaseController::FlushRankData(tankId, menu, refresh);
    // While the details are on their way nothing is drawn, and "GetGroupDetailSuccess" goes on
    // from here. Without a connection no answer would come, so the tab goes on at once with what
    // it has.
    if (!IsPending(PlayerData::Instance().GroupData->CheckIsGetGroupDetail())) CheckPlayerTankRank();
}

void GroupRankController::CheckPlayerTankRank() {
    const PlayerRankData::Ranks& groups = PlayerData::Instance().RankData->GetGroupRankData();
    // The request is sent only when nothing is stored. An empty board is drawn only if no answer
    // can be expected.
    if (!groups.empty() || !SendFullServiceInfo()) CreateFullServiceIcon(groups);
}

void GroupRankController::GetRankDataSuccess(NotificationArgs& args) {
    if (IsShown() && BoardOf(args, Pb::GroupCups))
        CreateFullServiceIcon(PlayerData::Instance().RankData->GetGroupRankData());
}

void GroupRankController::CreateFullServiceIcon(const PlayerRankData::Ranks& groups) {
    ShowOwnGroup(groups);
    Presenter().SetGroupCupsActive(groups.size());
    listView->SetData(
        QRVListView::MakeListData(groups), [](const auto& cell, const Value& data, std::int32_t index) {
            // The list counts from 0 and the places from 1, so the first row gets 1.
            cell->template Get<GroupIconController>()->SetGroupRankData(
                data.As<Ptr<RankInfo>>(), index + 1,
                [](const auto& group, const auto&) { ServiceUtil::GetGroupProfile(group->id); });
        });
}

void GroupRankController::ShowOwnGroup(const PlayerRankData::Ranks& groups) {
    const PlayerData& player = PlayerData::Instance();
    const bool isInGroup = player.Info()->has_joined_group();
    Presenter().SetGroupActive(isInGroup);
    const Ptr<Pb::PbGroupInfo>& known = player.GroupData->PlayerGroupInfo();
    groupIcon->GetObject()->SetActive(isInGroup && known);
    if (!isInGroup || !known) return;
    // A copy, so that the cups set below don't change the stored group.
    Pb::PbGroupInfo own = *known; // with the cups of this period
    const auto entry =
        std::ranges::find(groups, player.GroupId(), [](const auto& group) { return group->id; });
    // The score on the board goes first, so that the group's line agrees with its row. A group
    // outside the board takes the player's stored score for it, and a negative one such as -1
    // becomes 0. In a season the group keeps the cups it came with.
    if (entry != groups.end())
        own.set_cups((*entry)->Score);
    else if (refreshType != Pb::SeasonType)
        own.set_cups(std::max<std::int64_t>(0, player.RankData->OwnScore(Pb::GroupCups)));
    // A group found at index 4 is shown as 5; one that isn't on the board gets -1.
    groupIcon->FlushPlayerGroupData(
        entry == groups.end() ? -1 : static_cast<std::int32_t>(entry - groups.begin()) + 1, own);
}

} // namespace Client::UI::Rank
