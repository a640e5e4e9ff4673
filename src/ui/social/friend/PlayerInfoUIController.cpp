/*
 * Fills the profile page of a player from the message given to Refresh, which keeps the profile,
 * filters its tanks and crew members by the config tables, has the presenter show the head, ranks
 * and results, and then opens one of two pages. CreateScrollView switches between those pages, and
 * both read the lists that Refresh has filled, so Refresh must come first. Clicks arrive as
 * command words in ProcessUserInput.
 */
#include "ui/social/friend/PlayerInfoUIController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/Commands.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/crew/CrewIconController.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Friend {

namespace {

// A number to sort by: the best come last.
template <class Record>
std::int32_t Rank(const Record& record) {
    // Quality decides and Order only breaks ties, as long as Order stays below 1000: quality 3
    // with order 20 gives 3020, above the 2999 of quality 2 with order 999.
    return record.Quality * 1000 + record.Order;
}

} // namespace

void PlayerInfoUIController::OnCreate() {
    PanelController::OnCreate();
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    events.AddObserver(this, "OnChangeShareBigin", &PlayerInfoUIController::OnChangeShareBegin);
    events.AddObserver(this, "OnChangeShareEnd", &PlayerInfoUIController::OnChangeShareEnd);
}

void PlayerInfoUIController::Refresh(Arguments& args) {
    // Missing arguments or a first one of another type give null, and then the page stays as it
    // was.
    const auto profile = args.empty() ? nullptr : args[0].Or(Ptr<Pb::PlayerProfile>());
    if (!profile) return;
    // Must be worked out before playerProfile is replaced below. It is false when the same player
    // is shown again, for instance with the arguments from WayBack, and then the lists keep their
    // scroll positions.
    const bool isOther =
        !playerProfile || playerProfile->basic_info().info().id() != profile->basic_info().info().id();
    playerProfile = profile;
    const ConfigManager& tables = *ConfigManager::Instance();
    validTankList.clear();
    // The entries point at the messages inside the profile, not at copies. Tanks without a table
    // entry are dropped here, which lets CreateTanks dereference the result of GetTank without a
    // check.
    for (Pb::PlayerProfile::Tank& tank : *profile->mutable_tanks())
        if (tables.GetTank(tank.prototype_id())) validTankList.emplace_back(profile, &tank);
    crewList.clear();
    for (Pb::PlayerProfile::Crew& crew : *profile->mutable_crews())
        if (tables.GetCrew(crew.prototype_id())) crewList.emplace_back(profile, &crew);

    const Pb::PbPlayerData& player = profile->basic_info();
    Presenter().ShowHead(player);
    Presenter().ShowShare(PlayerData::Instance().OpenShare);
    Presenter().ShowMilitary(player.info().cups());
    Presenter().ShowGroup(player.info());
    Presenter().ShowResults(profile->has_statistics() ? &profile->statistics() : nullptr, player.most_cups());
    Presenter().ShowCounts(validTankList.size(), crewList.size());
    if (isOther)
        for (const auto& list : GetObject()->GetAllInChildren<Engine::ScrollView>(true))
            list->SetVerticalPosition(1);
    // CreateScrollView does nothing for the page already shown. Without this reset, a new player
    // whose page is the same as the last one's would leave the old cards in place.
    curUIType = PlayerInfoUIType::None;
    CreateScrollView(args.size() > 1 ? args[1].As<PlayerInfoUIType>() : PlayerInfoUIType::Tank);
}

// Whatever isn't the tank page is treated as the crew page. The content is rebuilt at each switch,
// from the lists of the last Refresh.
void PlayerInfoUIController::CreateScrollView(PlayerInfoUIType page) {
    if (page == curUIType) return;
    curUIType = page;
    Presenter().ShowTankPage(page == PlayerInfoUIType::Tank);
    if (page == PlayerInfoUIType::Tank)
        CreateTanks();
    else
        CreateCrews();
}

void PlayerInfoUIController::CreateTanks() {
    const ConfigManager& tables = *ConfigManager::Instance();
    // Stable, so tanks of equal rank keep the order they have in the list.
    std::ranges::stable_sort(validTankList, {},
                             [&](const auto& tank) { return Rank(*tables.GetTank(tank->prototype_id())); });
    // Cards are reused by index and created only when the tanks outnumber them. With 5 cards from
    // the last player and 3 tanks now, cards 0 to 2 are filled anew and cards 3 and 4 are hidden
    // below.
    for (std::size_t i = 0; i < validTankList.size(); ++i) {
        if (i == tankCardList.size()) {
            tankCardList.push_back(ClientUtil::CreateTankCard(Presenter().TankParent()));
            tankCardList[i]->GetObject()->SetLocalScale(Engine::Vector3(0.9f));
        }
        // A reused card may have been hidden for a player with fewer tanks.
        tankCardList[i]->GetObject()->SetActive(true);
        const Pb::PlayerProfile::Tank& tank = *validTankList[i];
        tankCardList[i]->SetPlayerInfoTankData(tables.GetTank(tank.prototype_id()), true, tank.level(),
                                               tank.cups());
    }
    for (std::size_t i = validTankList.size(); i < tankCardList.size(); ++i)
        tankCardList[i]->GetObject()->SetActive(false);
}

void PlayerInfoUIController::CreateCrews() {
    // Comes before the early return, so that an empty crew list still switches to the notice.
    Presenter().ShowCrewList(!crewList.empty());
    if (crewList.empty()) return;
    const ConfigManager& tables = *ConfigManager::Instance();
    std::ranges::stable_sort(crewList, {},
                             [&](const auto& crew) { return Rank(*tables.GetCrew(crew->prototype_id())); });
    // The function fills one cell from one entry, and must cast to the very type that crewList
    // holds.
    listView->SetData(QRVListView::MakeListData(crewList), [](const auto& cell, const Value& data) {
        const Pb::PlayerProfile::Crew& crew = *data.As<Ptr<Pb::PlayerProfile::Crew>>();
        cell->template Get<Crew::CrewIconController>()->FlushIconData(
            ConfigManager::Instance()->GetCrew(crew.prototype_id()), crew.level());
    });
}

void PlayerInfoUIController::ProcessUserInput(const std::string& command, Arguments& args) {
    // The keys must equal the words that the presenter's click handlers send. The table is static,
    // so it is built once and shared by all instances.
    static const Commands<PlayerInfoUIController> commands{
        {"tank", &PlayerInfoUIController::OnTank},
        {"member", &PlayerInfoUIController::OnMember},
        {"group", &PlayerInfoUIController::OnGroup},
        {"share", &PlayerInfoUIController::OnShare},
    };
    commands.Run(*this, command, args);
}

// The user's own group opens in the main menu, while another group's profile is requested by its
// id. The user's membership is tested along with the id, since the comparison means something only
// if he is in a group.
void PlayerInfoUIController::OnGroup() {
    const Pb::PlayerInfo& player = playerProfile->basic_info().info();
    if (!player.has_joined_group()) return;
    const std::int64_t group = player.joined_group().group_id();
    if (PlayerData::Instance().Info()->has_joined_group() && group == PlayerData::Instance().GroupId())
        MainUIMenuManager::Instance().ChangeToMainTabMenu(MainTabMenu::GroupOperate,
                                                          MenuType::GroupOperateUI);
    else
        ServiceUtil::GetGroupProfile(group);
}

void PlayerInfoUIController::OnShare() {
    // Without a channel manager the click has no effect.
    if (const Engine::Ref<ChannelManager> channel = ChannelManager::Instance())
        channel->ShowShare(static_cast<std::int32_t>(ShareSdkTool::ShareType::Archive));
}

} // namespace Client::UI::Friend
