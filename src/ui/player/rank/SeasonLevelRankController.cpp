/*
 * Ranks players by their season level among all, friends or the army group, and shows the player's
 * own line apart. A choice hides what was there; then an Init method draws the stored ranks or
 * asks for them, and GetRankDataSuccess goes on when they come. The Create methods decide between
 * the list and its replacement, and CreateSeasonIcon fills the single list that all three choices
 * share. curSeasonLevelType ties these steps together: what arrives for another choice is left
 * undrawn.
 */
#include "ui/player/rank/SeasonLevelRankController.h"

#include <utility>

#include "data/config/ConfigManager.h"
#include "session/player/FriendData.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/player/season/SeasonData.h"
#include "ui/player/rank/PlayerRows.h"

using Client::UI::Friend::FriendIconCallBackFunc;

namespace Client::UI::Rank {

namespace {

// A row opens the menu that fits the board it stands on; the board of all takes the default.
PlayerRows::Menu MenuFor(Pb::RankObjectType who) {
    switch (who) {
    case Pb::FirendType: return &FriendIconCallBackFunc::OnFriendIconClick;
    case Pb::GroupType: return &FriendIconCallBackFunc::OnGroupIconClick;
    default: return &FriendIconCallBackFunc::OnFullServiceIconClick;
    }
}

std::int32_t LevelOf(const RankInfo& entry) {
    // His own level comes from the season data, as it does in SetSeasonLevel, so his row and his
    // own line agree. For others the score is turned into a level by the tables.
    if (entry.id == PlayerData::OwnId()) return PlayerData::Instance().SeasonData->GetSeasonLevel();
    return ConfigManager::Instance()->SeasonConfigMgr->GetSeasonPassLevel(
        static_cast<std::int32_t>(entry.Score));
}

} // namespace

void SeasonLevelRankController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = SeasonLevelRankController;
    // The two Init methods used here check for themselves whether their board is the one on show,
    // so they can be called at any time.
    events.AddObserver(this, "RemoveFriendSuccess", &Self::InitFriendCupsRank);
    events.AddObserver(this, "GetGroupDetailSuccess", &Self::InitGroupSeasonRank);
    events.AddObserver(this, "UpdateLinkedPlayers", &Self::UpdateLinkedPlayers);
    events.AddObserver(this, "GetRankDataSuccess", &Self::GetRankDataSuccess);
}

void SeasonLevelRankController::FlushRankData(std::int32_t tankId, const MenuType& menu,
                                              Pb::RankRefreshType refresh) {
    // Must come first: the requests below are made for the period stored here.
    RankBaseController::FlushRankData(tankId, menu, refresh);
    CreateSeasonLevelRankIcon(Presenter().SetRankBtnActive(Pb::PlayerBattlePass, refresh));
}

void SeasonLevelRankController::ProcessUserInput(const std::string& command, Arguments&) {
    if (const auto who = ChosenBy(command)) CreateSeasonLevelRankIcon(*who);
}

void SeasonLevelRankController::CreateSeasonLevelRankIcon(Pb::RankObjectType who) {
    // Set before the Init methods, which return at once when the choice is another one.
    curSeasonLevelType = who;
    Presenter().SetBtnActive(who);
    // Hidden until the list is there.
    Presenter().HideLists();
    friendIcon->GetObject()->SetActive(false);
    const PlayerData& player = PlayerData::Instance();
    if (who == Pb::GlobalType) InitFullService();
    // Friends or group details that are still on their way leave the page empty for now. For the
    // group, "GetGroupDetailSuccess" then calls the same method again.
    if (who == Pb::FirendType && !IsPending(player.FriendData->CheckIsInitFriendData())) InitFriendCupsRank();
    if (who == Pb::GroupType && !IsPending(player.GroupData->CheckIsGetGroupDetail())) InitGroupSeasonRank();
}

void SeasonLevelRankController::InitFullService() {
    Ranks& ranks = Own::Ranks().GetFullServiceSeasonRankData();
    // Stored ranks are drawn without asking. An empty board is drawn only when no answer can be
    // expected.
    if (!ranks.empty() || !GetRank(Pb::PlayerBattlePass, Pb::GlobalType)) CreateFullServiceIcon(ranks);
}

void SeasonLevelRankController::InitFriendCupsRank() {
    // Notifications lead here too, when another board may be chosen or the tab hidden; drawing
    // then would overwrite the shared list.
    if (curSeasonLevelType != Pb::FirendType || !IsShown()) return;
    Ranks& ranks = Own::Ranks().GetFriendSeasonRankData();
    const bool hasFriends = !PlayerData::Instance().FriendData->GetFriendData().empty();
    // The request stands last so that it is sent only if nothing is stored and there are friends
    // to rank. Without friends the empty board is shown at once.
    if (!ranks.empty() || !hasFriends || !GetRank(Pb::PlayerBattlePass, Pb::FirendType))
        CreateFriendCupsRank(ranks);
}

void SeasonLevelRankController::InitGroupSeasonRank() {
    if (curSeasonLevelType != Pb::GroupType || !IsShown()) return;
    Ranks& ranks = Own::Ranks().GetGroupSeasonRankData();
    const bool isInGroup = PlayerData::Instance().Info()->has_joined_group();
    // As with friends, a player in no group gets the empty board without a request.
    if (!ranks.empty() || !isInGroup || !GetRank(Pb::PlayerBattlePass, Pb::GroupType)) CreateGroupIcon(ranks);
}

void SeasonLevelRankController::UpdateLinkedPlayers() {
    // At most one of the two draws, as each needs a different choice.
    InitFriendCupsRank();
    InitGroupSeasonRank();
}

void SeasonLevelRankController::GetRankDataSuccess(NotificationArgs& args) {
    const Ptr<RankPrototype> board = BoardOf(args, Pb::PlayerBattlePass);
    // The player may have switched from friends to his group before the answer came. The ranks of
    // his friends aren't drawn then, but are read from the stored data when he goes back.
    if (!IsShown() || !board || board->ObjectType != curSeasonLevelType) return;
    if (curSeasonLevelType == Pb::GlobalType)
        CreateFullServiceIcon(Own::Ranks().GetFullServiceSeasonRankData());
    if (curSeasonLevelType == Pb::FirendType) CreateFriendCupsRank(Own::Ranks().GetFriendSeasonRankData());
    if (curSeasonLevelType == Pb::GroupType) CreateGroupIcon(Own::Ranks().GetGroupSeasonRankData());
}

void SeasonLevelRankController::CreateFullServiceIcon(Ranks& ranks) {
    Presenter().SetGlobeCupsActive(ranks.size());
    friendIcon->GetObject()->SetActive(!ranks.empty());
    // Also called for an empty board, which clears the rows of the shared list.
    CreateSeasonIcon(ranks);
}

void SeasonLevelRankController::CreateFriendCupsRank(Ranks& ranks) {
    // Comes before the count, so that someone who is no longer a friend isn't counted. It works on
    // the list it was given and not on a copy.
    PlayerRankData::RemoveStrangers(ranks, Pb::FirendType);
    // A list with the player alone counts as 0 and is shown as empty; with one friend beside him
    // it counts as 2.
    const std::size_t count = PlayerRows::CountOfOthers(ranks);
    const bool hasFriends = !PlayerData::Instance().FriendData->GetFriendData().empty();
    Presenter().HideLists();
    // With friends the ranks go into the shared list, which belongs to the widgets of the board of
    // all. Without friends the page shows its own replacement. Only one pair of widgets is set, so
    // all of them were hidden before.
    hasFriends ? Presenter().SetGlobeCupsActive(count) : Presenter().SetFriendCupsActive(count);
    friendIcon->GetObject()->SetActive(count > 0);
    if (count > 0) CreateSeasonIcon(ranks);
}

void SeasonLevelRankController::CreateGroupIcon(Ranks& ranks) {
    PlayerRankData::RemoveStrangers(ranks, Pb::GroupType);
    const bool isInGroup = PlayerData::Instance().Info()->has_joined_group();
    Presenter().HideLists();
    // The full size is used here, so a player who is the only one of his group in the ranks is
    // still listed.
    isInGroup ? Presenter().SetGlobeCupsActive(ranks.size()) : Presenter().SetGroupCupsActive(ranks.size());
    friendIcon->GetObject()->SetActive(!ranks.empty());
    if (!ranks.empty()) CreateSeasonIcon(ranks);
}

void SeasonLevelRankController::CreateSeasonIcon(Ranks& ranks) {
    // The exchange stores the new choice and gives back the former one. The list is scrolled back
    // only when the choice has changed; a redraw of the same board keeps the player's position.
    if (std::exchange(listedType, curSeasonLevelType) != curSeasonLevelType) // all of them share one list
        groupListView->Get<Engine::ScrollView>()->SetVerticalPosition(1);
    // Sorting comes first, because the player's place is his index in the sorted list.
    PlayerRankData::Sort(&ranks);
    SetSeasonLevel(PlayerRows::PlaceOf(PlayerData::OwnId(), ranks));
    // The menu is captured for this filling, so the rows keep the one of the board they were
    // listed for.
    groupListView->SetData(
        QRVListView::MakeListData(ranks),
        [menu = MenuFor(curSeasonLevelType)](const auto& cell, const Value& data, std::int32_t index) {
            const auto& entry = data.As<Ptr<RankInfo>>();
            cell->template Get<PlayerRows::Row>()->SetSeasonRankData(index, entry, LevelOf(*entry),
                                                                     PlayerRows::Opens(menu));
        });
}

void SeasonLevelRankController::SetSeasonLevel(std::int32_t place) {
    const PlayerData& player = PlayerData::Instance();
    // The place counts from 0, and is -1 when the player isn't among the ranks.
    friendIcon->SetSelfTankCupsData(place, player.Info(), player.SeasonData->GetSeasonLevel(), -1);
}

} // namespace Client::UI::Rank
