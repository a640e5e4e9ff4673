/*
 * Draws the ranking of players by their cups, among all players, friends or the army group. The
 * ranking of all comes from stored rank data or a request that GetRankDataSuccess answers, while
 * friends and group are listed from the player records at hand. selectRankType says which list is
 * wanted, and the friend and group methods return unless it is theirs and the panel is shown, so
 * notifications can call them directly.
 */
#include "ui/player/rank/TotleCupsRankController.h"

#include "session/player/FriendData.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/PlayerRecords.h"
#include "session/player/group/GroupData.h"
#include "ui/player/rank/PlayerRows.h"

using Client::UI::Friend::FriendIconCallBackFunc;

namespace Client::UI::Rank {

void TotleCupsRankController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = TotleCupsRankController;
    events.AddObserver(this, "RemoveFriendSuccess", &Self::CreateFriendCupsRank);
    events.AddObserver(this, "GetGroupDetailSuccess", &Self::CreateGroupIcon);
    events.AddObserver(this, "UpdateLinkedPlayers", &Self::UpdateLinkedPlayers);
    events.AddObserver(this, "GetRankDataSuccess", &Self::GetRankDataSuccess);
}

void TotleCupsRankController::FlushRankData(std::int32_t tankId, const MenuType& menu,
                                            Pb::RankRefreshType refresh) {
    RankBaseController::FlushRankData(tankId, menu, refresh);
    // Compared by address, so the caller must pass MenuType::Rank itself. Any other menu leads to
    // the ranking of all players.
    const bool isSeason = &menu == &MenuType::Rank;
    Presenter().SetRankTogActive(isSeason);
    CreateTotleCupsRankIcon(isSeason ? Presenter().SetRankBtnActive(Pb::PlayerCups, refresh)
                                     : Pb::GlobalType);
}

void TotleCupsRankController::ProcessUserInput(const std::string& command, Arguments&) {
    if (const auto who = ChosenBy(command)) CreateTotleCupsRankIcon(*who);
}

void TotleCupsRankController::CreateTotleCupsRankIcon(Pb::RankObjectType who) {
    // Set before the lists are built, since CreateFriendCupsRank and CreateGroupIcon check it.
    selectRankType = who;
    Presenter().SetBtnActive(who);
    // Hidden until the list is there.
    Presenter().HideLists();
    Presenter().SetNotBattleActive(false);
    friendIcon->GetObject()->SetActive(false);
    const PlayerData& player = PlayerData::Instance();
    if (who == Pb::GlobalType) InitFullService();
    // While friend data is pending the list stays hidden; UpdateLinkedPlayers calls
    // CreateFriendCupsRank again.
    if (who == Pb::FirendType && !IsPending(player.FriendData->CheckIsInitFriendData()))
        CreateFriendCupsRank();
    if (who == Pb::GroupType && !IsPending(player.GroupData->CheckIsGetGroupDetail())) CreateGroupIcon();
}

// --- all players

void TotleCupsRankController::InitFullService() {
    const PlayerRankData::Ranks& ranks = PlayerData::Instance().RankData->GetTotleCupsRankData();
    // Asks only when nothing is stored. If no request goes out, the empty list is drawn instead of
    // waiting.
    if (!ranks.empty() || !SendFullServiceInfo()) CreateFullServiceIcon(ranks);
}

void TotleCupsRankController::GetRankDataSuccess(NotificationArgs& args) {
    if (!BoardOf(args, Pb::PlayerCups)) return;
    // Kept even when the panel is hidden, because a later visit may draw the stored ranks without
    // a new answer.
    IsPartake = args.at(0).As<bool>();
    if (IsShown() && selectRankType == Pb::GlobalType)
        CreateFullServiceIcon(PlayerData::Instance().RankData->GetTotleCupsRankData());
}

void TotleCupsRankController::CreateFullServiceIcon(const PlayerRankData::Ranks& ranks) {
    const std::int32_t place = PlayerRows::PlaceOf(PlayerData::OwnId(), ranks);
    // A listed player gets the score from his row, so that both agree; otherwise his separately
    // kept score is used.
    FlushPlayerRank(place, static_cast<std::int32_t>(place < 0 ? Own::Ranks().OwnScore(Pb::PlayerCups)
                                                               : ranks.at(place)->Score));
    // Own line and mark exclude each other, and IsPartake alone decides, not the place found
    // above.
    friendIcon->GetObject()->SetActive(IsPartake);
    Presenter().SetNotBattleActive(!IsPartake);
    Presenter().SetGlobeCupsActive(ranks.size());
    PlayerRows::Show(*fullServiceListView, ranks, &FriendIconCallBackFunc::OnFullServiceIconClick);
}

// --- friends and army group, whose records the client has

void TotleCupsRankController::UpdateLinkedPlayers() {
    CreateFriendCupsRank();
    CreateGroupIcon();
}

void TotleCupsRankController::CreateFriendCupsRank() {
    if (selectRankType != Pb::FirendType || !IsShown()) return;
    // A local list, because the player is added to it and it is sorted below.
    RecordList<Pb::PlayerInfo> friends = PlayerData::Instance().FriendData->GetFriendInfoList();
    const std::size_t count = PlayerRows::CountOfOthers(friends);
    Presenter().SetFriendCupsActive(count);
    friendIcon->GetObject()->SetActive(count > 0);
    if (count == 0) return;
    // Checked first so that the player isn't listed twice.
    if (PlayerRows::PlaceOf(PlayerData::OwnId(), friends) < 0)
        friends.push_back(PlayerData::Instance().Info());
    SortByCups(friends);
    // The place is valid only after sorting: with friends at 300 and 100 cups and the player at
    // 200, he is added at index 2 and ends up at 1.
    FlushPlayerRank(PlayerRows::PlaceOf(PlayerData::OwnId(), friends), -1);
    PlayerRows::Show(*friendListView, friends, &FriendIconCallBackFunc::OnFriendIconClick);
}

void TotleCupsRankController::CreateGroupIcon() {
    if (selectRankType != Pb::GroupType || !IsShown()) return;
    const RecordList<Pb::PlayerInfo>& members = PlayerData::Instance().GroupData->PlayerInfoList();
    Presenter().SetGroupCupsActive(members.size());
    friendIcon->GetObject()->SetActive(!members.empty());
    if (members.empty()) return;
    // Members are neither sorted nor added to here, so the place follows the order of
    // PlayerInfoList.
    FlushPlayerRank(PlayerRows::PlaceOf(PlayerData::OwnId(), members), -1);
    PlayerRows::Show(*groupListView, members, &FriendIconCallBackFunc::OnGroupIconClick);
}

void TotleCupsRankController::FlushPlayerRank(std::int32_t place, std::int32_t cups) {
    friendIcon->SetSelfTankCupsData(place, PlayerData::Instance().Info(), -1, cups);
}

} // namespace Client::UI::Rank
