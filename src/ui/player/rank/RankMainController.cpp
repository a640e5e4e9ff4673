/*
 * Shows the leaderboards of one period, one tab at a time. The menu decides the period, the period
 * decides which kinds have a tab, and the arguments or the first of these kinds decide where to
 * begin; Refresh takes these steps in that order. Taps come back from the presenter through
 * ProcessUserInput and open another tab. Except for a season, the panel also refreshes itself when
 * the day ends and returns to the place the player was at.
 */
#include "ui/player/rank/RankMainController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "foundation/timing/Date.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "session/player/FriendData.h"
#include "session/player/PlayerData.h"
#include "session/player/group/GroupData.h"
#include "session/player/rank/PlayerRankData.h"
#include "session/service/OnlineManager.h"
#include "ui/helpers/ClientExtensions.h"

namespace Client::UI::Rank {

namespace {

// The order of the tabs: the first of these with a displayed board is the one to begin with.
constexpr Pb::RankDataType kTypes[] = {Pb::PlayerCups, Pb::PlayerBattlePass, Pb::GroupCups, Pb::TankCups};

} // namespace

void RankMainController::OnCreate() {
    PanelController::OnCreate();
    // Tells the panel which menu it was made for.
    NotificationCenter::DefaultCenter().AddObserver(this, "OnMainMenuChanged",
                                                    &RankMainController::OnMainMenuChanged);
}

void RankMainController::OnMainMenuChanged(NotificationArgs& args) {
    // An inactive panel keeps the menu it had. The period is read from the menu only at the next
    // Refresh.
    if (GetObject()->IsActive()) menuType = args.at(1).As<const MenuType*>();
}

void RankMainController::Initialize() {
    // The results don't matter here. This starts the loading early, and the tabs check again
    // before they draw.
    PlayerData::Instance().FriendData->CheckIsInitFriendData();
    PlayerData::Instance().GroupData->CheckIsGetGroupDetail();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnChangeShareBigin", &RankMainController::HideShare);
    events.AddObserver(this, "OnChangeShareEnd", &RankMainController::ShowShare);
}

// Midnight may pass while a board is open. The server's clock may be behind this one, so there is a margin.
void RankMainController::OnFrame() {
    constexpr std::int64_t kMargin = 1000; // ms
    // Boards of a season don't change with the day. For the others, a day that ends at 00:00:00
    // leads to a refresh from 00:00:01 on.
    if (refreshType == Pb::SeasonType || OnlineManager::ServerNowTimestamp() < endOfDay + kMargin) return;
    // Read before Refresh, which chooses the tab anew. With no board open this is empty, and
    // Refresh begins as it does without arguments.
    Arguments place = WayBack().value_or(Arguments());
    Refresh(place);
}

void RankMainController::Refresh(Arguments& args) {
    MenuBaseController::Refresh(args);
    // Set anew on each refresh; with the old value OnFrame would refresh again on the next frame.
    endOfDay = Date::UnixTimestamp(Date::DayStart(OnlineManager::ServerNow(), 1));
    ShowShare();
    refreshType = GetRankRefreshType(*menuType);
    // Comes before FlushActiveUI, in which the tab reads its ranks from the same data.
    PlayerData::Instance().RankData->Open(refreshType);
    const std::vector<Pb::RankDataType> types = GetRankDataOpenTypes(refreshType);
    // Without an open board the kind is 0, for which there is no tab: all four are hidden and none
    // is filled.
    Pb::RankDataType type = types.empty() ? Pb::RankDataType(0) : types.front();
    std::int32_t tankId = 0;
    // Each argument is optional but needs those before it, so the sizes are checked one by one.
    if (!args.empty()) type = static_cast<Pb::RankDataType>(ClientExtensions::ToInt32(args.at(0)));
    if (args.size() > 1) tankId = ClientExtensions::ToInt32(args.at(1));
    FlushActiveUI(type, tankId);
    Presenter().CreateRankBtn(types, type);
    // Must come after FlushActiveUI, because filling a tab chooses its first open board and would
    // undo this choice.
    if (args.size() > 2)
        if (const auto people = PeopleOf(type)) people->Choose(args[2].As<Pb::RankObjectType>());
}

std::optional<Arguments> RankMainController::WayBack() const {
    const Pb::RankDataType type = presenter->Chosen();
    const auto tab = GetRankBaseController(type);
    if (!tab) return std::nullopt; // no board is open
    const auto people = PeopleOf(type);
    // The same order in which Refresh reads them: kind, tank, people. The board of army groups
    // gives GroupCups, 0 and GlobalType, as it has neither a tank nor a choice of people.
    return Arguments{static_cast<std::int32_t>(type), tab->ShownTank(),
                     people ? people->Chosen() : Pb::GlobalType};
}

Engine::Ref<RankBasePresenter> RankMainController::PeopleOf(Pb::RankDataType type) const {
    return GetRankBaseController(type)->GetObject()->Get<RankBasePresenter>();
}

void RankMainController::Hide() {
    MenuBaseController::Hide();
    PlayerData::Instance().RankData->ClearRankData();
}

void RankMainController::ProcessUserInput(const std::string& command, Arguments& args) {
    // "Rank" carries the kind of the tapped button, which becomes the argument of ShowTab.
    static const Commands<RankMainController> commands{{"Rank", &RankMainController::ShowTab},
                                                       {"share", &RankMainController::Share}};
    commands.Run(*this, command, args);
}

void RankMainController::ShowShare() { Presenter().SetShareObjActive(PlayerData::Instance().OpenShare); }

void RankMainController::Share() {
    // Without a channel manager the tap does nothing.
    if (const auto channels = ChannelManager::Instance())
        channels->ShowShare(static_cast<std::int32_t>(ShareSdkTool::ShareType::Rank));
}

void RankMainController::FlushActiveUI(Pb::RankDataType type, std::int32_t tankId) {
    // The tab must be active before it is filled: tabs check IsShown, and a hidden one would skip
    // its drawing.
    SetUIActive(type);
    if (const auto tab = GetRankBaseController(type)) tab->FlushRankData(tankId, *menuType, refreshType);
}

void RankMainController::SetUIActive(Pb::RankDataType type) {
    for (const Pb::RankDataType each : kTypes)
        GetRankBaseController(each)->GetObject()->SetActive(each == type);
}

Engine::Ref<RankBaseController> RankMainController::GetRankBaseController(Pb::RankDataType type) const {
    switch (type) {
    case Pb::PlayerCups: return TotleCupsRank;
    case Pb::PlayerBattlePass: return SeasonLevelRank;
    case Pb::GroupCups: return GroupRank;
    case Pb::TankCups: return TankRank;
    }
    return nullptr;
}

Pb::RankRefreshType RankMainController::GetRankRefreshType(const MenuType& menu) {
    // Menus are compared by address, so a copy of one wouldn't be recognised. A menu other than
    // these three means the month.
    return &menu == &MenuType::Rank        ? Pb::SeasonType
           : &menu == &MenuType::DailyRank ? Pb::DayType
           : &menu == &MenuType::WeekRank  ? Pb::WeekType
                                           : Pb::MouthType;
}

std::vector<Pb::RankDataType> RankMainController::GetRankDataOpenTypes(Pb::RankRefreshType refresh) {
    RecordList<RankPrototype> boards =
        ConfigManager::Instance()->RankConfigMgr->GetRankPrototypeByRefreshType(refresh);
    // Works on a copy of the list, so the tables keep the boards that aren't displayed.
    std::erase_if(boards, [](const auto& board) { return !board->isDisplay; });
    std::vector<Pb::RankDataType> types;
    // Goes by kTypes and not by the tables: displayed boards of TankCups and PlayerCups give
    // PlayerCups first, then TankCups. Several boards of one kind still give a single tab.
    std::ranges::copy_if(kTypes, std::back_inserter(types),
                         [&](Pb::RankDataType type) { return ChecktRanksByDataType(type, boards); });
    return types;
}

bool RankMainController::ChecktRanksByDataType(Pb::RankDataType type,
                                               const RecordList<RankPrototype>& boards) {
    return std::ranges::any_of(boards, [&](const auto& board) { return board->DataType == type; });
}

} // namespace Client::UI::Rank
