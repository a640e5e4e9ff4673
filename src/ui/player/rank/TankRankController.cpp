/*
 * Draws the cup rankings of one chosen tank among all players, friends or the army group, along
 * with the player's own line. selectTankId and tankRankType decide what is shown, so both are set
 * before a list is loaded. The Init methods take a stored ranking, or ask for one through GetRank
 * and leave the drawing to GetRankDataSuccess, which calls the matching Create method.
 * Notifications about friends and the group lead into the same Init methods.
 */
#include "ui/player/rank/TankRankController.h"

#include <algorithm>
#include <utility>

#include "data/config/ConfigManager.h"
#include "foundation/util/Util.h"
#include "session/player/FriendData.h"
#include "session/player/Own.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "ui/player/rank/PlayerRows.h"

using Client::UI::Friend::FriendIconCallBackFunc;

namespace Client::UI::Rank {

namespace {

bool HasAny(const PlayerRankData::Ranks* ranks) { return ranks && !ranks->empty(); }

Ptr<TankEntity> OwnTank(std::int32_t tankId) { return PlayerData::Instance().ItemEntities->GetTank(tankId); }

} // namespace

void TankRankController::Initialize() {
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    using Self = TankRankController;
    // These handlers can run while the panel is hidden or another list is chosen, so each path
    // checks that before it draws.
    events.AddObserver(this, "RemoveFriendSuccess", &Self::InitFriendTankRank);
    events.AddObserver(this, "GetGroupDetailSuccess", &Self::InitGroupTankRank);
    events.AddObserver(this, "UpdateLinkedPlayers", &Self::UpdateLinkedPlayers);
    events.AddObserver(this, "GetRankDataSuccess", &Self::GetRankDataSuccess);
}

void TankRankController::FlushRankData(std::int32_t tankId, const MenuType& menu,
                                       Pb::RankRefreshType refresh) {
    RankBaseController::FlushRankData(tankId, menu, refresh);
    // Compared by address: only MenuType::Rank itself counts as the season, an equal copy would
    // not.
    const bool isSeason = &menu == &MenuType::Rank;
    Presenter().SetTankRankBtnActive(isSeason);
    // Sets selectTankId, which the lists loaded by the next call depend on.
    CreateTankHeadIcon(tankId);
    CreateTankRankIcon(isSeason ? Presenter().SetRankBtnActive(Pb::TankCups, refresh) : Pb::GlobalType);
}

void TankRankController::ProcessUserInput(const std::string& command, Arguments&) {
    if (const auto who = ChosenBy(command)) CreateTankRankIcon(*who);
}

// --- the choice of tanks

RecordList<TankPrototype> TankRankController::GetAllTankProts() {
    RecordList<TankPrototype> tanks = *ConfigManager::Instance()->TankTree;
    // Stable, so tanks with the same Order keep their sequence from the tank tree.
    std::ranges::stable_sort(tanks, {}, [](const auto& tank) { return tank->Order; });
    return tanks;
}

void TankRankController::CreateTankHeadIcon(std::int32_t tankId) {
    const RecordList<TankPrototype> tanks = GetAllTankProts();
    // Example: with nothing selected yet (0) and tankId 0, a first tank with Id 7 becomes
    // selected, isOther is true and the lists scroll back. Coming again with 7 leaves isOther
    // false and the lists where they were.
    if (tankId == 0 && !tanks.empty()) tankId = tanks.front()->Id;
    // The garage may lead to any tank. On the way back from a player's card everything stays where it is.
    const bool isOther = std::exchange(selectTankId, tankId) != tankId;
    if (isOther) ScrollToBest();
    const auto chosen = std::ranges::find(tanks, selectTankId, [](const auto& tank) { return tank->Id; });
    tankListView->SetData(
        QRVListView::MakeListData(tanks), isOther, static_cast<std::int32_t>(chosen - tanks.begin()),
        [this](const auto& cell, const Value& data) {
            FlushTankHead(cell->template Get<TankRankIconController>(), data.As<Ptr<TankPrototype>>());
        });
}

void TankRankController::FlushTankHead(const Engine::Ref<TankRankIconController>& cell,
                                       const Ptr<TankPrototype>& tank) {
    const bool isSelected = tank->Id == selectTankId;
    // Kept so that a tap on another tank can unmark this cell.
    if (isSelected) tankRankIcon = cell;
    cell->SetTankIconData(tank, isSelected,
                          [this](const auto& tapped, const auto& place) { OnTankIconClick(tapped, place); });
}

void TankRankController::OnTankIconClick(const Ptr<TankPrototype>& tank,
                                         const Engine::Ref<TankRankIconController>& cell) {
    // The tapped cell has marked itself already, so nothing is left to do.
    if (tank->Id == selectTankId) return;
    // If the remembered cell is the tapped one, clearing it would remove the mark that OnItemClick
    // has just set.
    if (tankRankIcon && tankRankIcon != cell) tankRankIcon->SetSelectActive(false);
    tankRankIcon = cell;
    selectTankId = tank->Id;
    Presenter().HideLists();
    HideOwnLine();
    ScrollToBest();
    SetTankData();
}

void TankRankController::ScrollToBest() {
    for (const auto& list : {fullServiceListView, friendListView, groupListView})
        list->Get<Engine::ScrollView>()->SetVerticalPosition(1);
}

void TankRankController::SetTankData() {
    // Only this call needs a check here; the other two compare tankRankType themselves, so at most
    // one list is loaded.
    if (tankRankType == Pb::GlobalType) InitFullServiceData(selectTankId);
    InitFriendTankRank();
    InitGroupTankRank();
}

// --- the lists

void TankRankController::CreateTankRankIcon(Pb::RankObjectType who) {
    // Set first, because the friend and group methods return when tankRankType isn't theirs.
    tankRankType = who;
    Presenter().SetBtnActive(who);
    // Hidden until the list is there.
    Presenter().HideLists();
    HideOwnLine();
    const PlayerData& player = PlayerData::Instance();
    if (who == Pb::GlobalType) InitFullServiceData(selectTankId);
    // While the group's details are pending nothing is drawn; GetGroupDetailSuccess calls
    // InitGroupTankRank later.
    if (who == Pb::GroupType && !IsPending(player.GroupData->CheckIsGetGroupDetail())) InitGroupTankRank();
    if (who != Pb::FirendType) return;
    if (!IsPending(player.FriendData->CheckIsInitFriendData()))
        InitFriendTankRank();
    else if (player.FriendData->GetFriendInfoList().empty())
        Presenter().SetFriendCupsActive(0, "L423-NoFriend");
}

void TankRankController::UpdateLinkedPlayers() {
    InitFriendTankRank();
    InitGroupTankRank();
}

void TankRankController::GetRankDataSuccess(NotificationArgs& args) {
    const Ptr<RankPrototype> board = BoardOf(args, Pb::TankCups);
    if (!board) return;
    const std::int64_t tankId = args.at(2).As<std::int64_t>();
    // Stored before the checks below, so an answer for a tank that is no longer selected still
    // counts when the player returns to it.
    if (board->ObjectType == Pb::GlobalType) tankPartakeDic.Set(tankId, args.at(0).As<bool>());
    // A late answer to an earlier choice mustn't draw over the current one.
    if (!IsShown() || board->ObjectType != tankRankType || tankId != selectTankId) return;
    if (tankRankType == Pb::GlobalType) CreateFullServiceIcon(Own::Ranks().GetFullTankRank(selectTankId));
    if (tankRankType == Pb::FirendType) CreateFriendCupsRank(Own::Ranks().GetFriendTankRank(selectTankId));
    if (tankRankType == Pb::GroupType) CreateGroupIcon(Own::Ranks().GetGroupTankRank(selectTankId));
}

void TankRankController::InitFullServiceData(std::int32_t tankId) {
    // With nothing stored, true from GetRank leaves the list hidden until GetRankDataSuccess,
    // while false shows the empty state now.
    const Ranks* ranks = Own::Ranks().GetFullTankRank(tankId);
    if (HasAny(ranks))
        CreateFullServiceIcon(ranks);
    else if (!GetRank(Pb::TankCups, Pb::GlobalType, tankId))
        Presenter().SetFullServiceActive(0);
}

void TankRankController::CreateFullServiceIcon(const Ranks* ranks) {
    const bool isPartake = Util::GetValueOrDefault(tankPartakeDic, std::int64_t{selectTankId});
    const Ptr<TankEntity> own = OwnTank(selectTankId);
    const bool isOwned = own != nullptr;
    const bool isRanked = isPartake && isOwned && HasAny(ranks);
    // A player who isn't ranked with the tank now may have won cups with it before.
    const bool hasFought = isPartake || (refreshType != Pb::SeasonType && own && own->Cups() > 0);
    Presenter().SetOwnLineActive(isRanked);
    // Example: an owned tank with 120 cups that isn't in the ranking gets "L778-NoRank", but under
    // SeasonType it gets "L438-NoTankBattle", because its cups then don't prove a fight in the
    // season. Not owning the tank outweighs both.
    Presenter().SetNoBattleActive(!isRanked, !isOwned    ? "L431-NoTank"
                                             : hasFought ? "L778-NoRank"
                                                         : "L438-NoTankBattle");
    Presenter().SetFullServiceActive(ranks ? ranks->size() : 0);
    if (!ranks) return;
    // Doubles as the index into ranks: at place 4 the own line takes the score of entry 4, so it
    // agrees with the row. Below 0 the player isn't listed and his separately kept score is used.
    const std::int32_t place = PlayerRows::PlaceOf(PlayerData::OwnId(), *ranks);
    SetPlayerSelfIndex(*ranks,
                       static_cast<std::int32_t>(place < 0 ? Own::Ranks().OwnScore(Pb::TankCups, selectTankId)
                                                           : ranks->at(place)->Score));
    PlayerRows::Show(*fullServiceListView, *ranks, &FriendIconCallBackFunc::OnFullServiceIconClick);
}

void TankRankController::InitFriendTankRank() {
    if (tankRankType != Pb::FirendType || !IsShown()) return;
    Ranks* ranks = Own::Ranks().GetFriendTankRank(selectTankId);
    // If no request goes out, the list is drawn even when null or empty, which brings up the note.
    if (HasAny(ranks) || !GetRank(Pb::TankCups, Pb::FirendType, selectTankId)) CreateFriendCupsRank(ranks);
}

void TankRankController::CreateFriendCupsRank(Ranks* ranks) {
    if (ranks) PlayerRankData::RemoveStrangers(*ranks, Pb::FirendType);
    const std::size_t count = ranks ? PlayerRows::CountOfOthers(*ranks) : 0;
    const bool hasFriends = !PlayerData::Instance().FriendData->GetFriendData().empty();
    Presenter().SetFriendCupsActive(count, hasFriends ? "L428-NoFriendTank" : "L423-NoFriend");
    // Also catches null ranks, whose count is 0, so the list can be dereferenced below.
    if (count == 0) return HideOwnLine();
    CheckTankIsOwn(selectTankId);
    SetPlayerSelfIndex(*ranks, -1);
    PlayerRows::Show(*friendListView, *ranks, &FriendIconCallBackFunc::OnFriendIconClick);
}

void TankRankController::InitGroupTankRank() {
    if (tankRankType != Pb::GroupType || !IsShown()) return;
    Ranks* ranks = Own::Ranks().GetGroupTankRank(selectTankId);
    const bool isInGroup = PlayerData::Instance().Info()->has_joined_group();
    // Outside a group the request is skipped and CreateGroupIcon shows its note at once.
    if (HasAny(ranks) || !isInGroup || !GetRank(Pb::TankCups, Pb::GroupType, selectTankId))
        CreateGroupIcon(ranks);
}

void TankRankController::CreateGroupIcon(Ranks* ranks) {
    if (ranks) PlayerRankData::RemoveStrangers(*ranks, Pb::GroupType);
    const bool isInGroup = PlayerData::Instance().Info()->has_joined_group();
    Presenter().SetGroupCupsActive(ranks ? ranks->size() : 0,
                                   isInGroup ? "L429-NoGroupTank" : "L424-NoGroup");
    if (!isInGroup) return HideOwnLine();
    CheckTankIsOwn(selectTankId);
    // Unlike with friends, a group member keeps his own line when nobody is ranked; an empty list
    // stands in for null.
    SetPlayerSelfIndex(ranks ? *ranks : Ranks(), -1);
    if (!HasAny(ranks)) return;
    PlayerRows::Show(*groupListView, *ranks, &FriendIconCallBackFunc::OnGroupIconClick);
}

// --- the player's own line

void TankRankController::SetPlayerSelfIndex(const Ranks& ranks, std::int32_t cups) {
    const Ptr<TankEntity> tank = OwnTank(selectTankId);
    // Example: cups of -1 with an owned tank that has 340 become 340. Without the tank -1 is
    // passed on, and a real 0 stays 0.
    friendIcon->SetSelfTankCupsData(PlayerRows::PlaceOf(PlayerData::OwnId(), ranks),
                                    PlayerData::Instance().Info(), -1,
                                    cups < 0 && tank ? tank->Cups() : cups);
}

void TankRankController::CheckTankIsOwn(std::int32_t tankId) {
    const bool isOwned = OwnTank(tankId) != nullptr;
    // This sets the text and hides the mark, then SetTankActive decides between line and mark. In
    // the reverse order the mark for a tank not owned would be hidden again.
    Presenter().SetNoBattleActive(false, isOwned ? "L438-NoTankBattle" : "L431-NoTank");
    Presenter().SetTankActive(isOwned);
}

void TankRankController::HideOwnLine() {
    Presenter().SetOwnLineActive(false);
    Presenter().SetNoBattleActive(false, "L431-NoTank");
}

} // namespace Client::UI::Rank
