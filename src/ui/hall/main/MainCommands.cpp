// What the buttons of the hall do.

#include "data/config/ConfigManager.h"
#include "engine/ui/Phrases.h"
#include "session/player/PlayerData.h"
#include "session/player/UiNoticeData.h"
#include "session/player/season/SeasonData.h"
#include "session/player/team/TeamData.h"
#include "session/service/ServiceUtil.h"
#include "ui/framework/DoubleTap.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/hall/main/MainController.h"
#include "ui/match/pattern/ModelInfoUIController.h"
#include "ui/season/pass/SeasonAwardController.h"
#include "ui/social/expression/ExpressionUiController.h"
#include "ui/tanks/TankModelStage.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

MainUIMenuManager& Menus() { return MainUIMenuManager::Instance(); }

void Tell(const char* key) { TipsUIController::ShowTips(Phrases::Get(key)); }

// Opens the wanted tab, or the other one while that is locked.
void OpenTab(const MainTabMenu& group, const MenuType& wanted, const MenuType& otherwise) {
    // From OpenGarage, a locked garage leads to the crew; OpenCrew passes the same two tabs the
    // other way round.
    if (Menus().CheckUIIsOpen(&wanted, false))
        Menus().ChangeToMainTabMenu(group, wanted);
    else
        Menus().ChangeToMainTabMenu(group, otherwise); // tells the player if it is locked, too
}

bool IsInGroup() { return PlayerData::Instance().Info()->has_joined_group(); }

} // namespace

// Finds the method for a button's command by its exact text. The table is built once and holds
// member pointers, not a controller, so it also serves the controller of a later hall. Two
// commands may share a method, as "GarageInfo" and "Bing" do.
void MainController::ProcessUserInput(const std::string& command, Arguments& args) {
    using Self = MainController;
    static const Commands<Self> commands{{"Battle", &Self::StartBattle},
                                         {"Pattern", &Self::OpenModes},
                                         {"modelinfo", &Self::OpenModeInfo},
                                         {"Garage", &Self::OpenGarage},
                                         {"Crew", &Self::OpenCrew},
                                         {"GarageInfo", &Self::OpenTank},
                                         {"Bing", &Self::OpenTank},
                                         {"Expression", &Self::OpenExpressions},
                                         {"GrowthRoad", &Self::OpenGrowthRoad},
                                         {"Social", &Self::OpenSocial},
                                         {"Friend", &Self::OpenFriends},
                                         {"Rank", &Self::OpenRanks},
                                         {"Announcement", &Self::OpenNotices},
                                         {"Shop", &Self::OpenShop},
                                         {"Season", &Self::OpenSeason},
                                         {"activity", &Self::OpenActivities},
                                         {"webActivity", &Self::OpenWebActivity},
                                         {"hall", &Self::OpenHalls},
                                         {"ClickStarTokensBox", &Self::OnStarBoxClick}};
    commands.Run(*this, command, args);
}

// --- Into a battle ---

void MainController::StartBattle() {
    // Such a tap was still meant for "Leave" below the battle's result, which lies in the same place.
    if (DoubleTap::IsUnread(enteredAt)) return;
    // Checked before anything is changed, so a locked page leads neither to a queue nor to a
    // changed team status.
    if (!Menus().CheckUIIsOpen(&MenuType::MatchUI, true)) return;
    if (TankModelStage::Instance) TankModelStage::Instance->StopPlayTankAnimation();
    PlayerData& player = PlayerData::Instance();
    // In a team this button only switches the player's own readiness; the queue request below is
    // for players without a team.
    if (player.Info()->has_joined_team()) {
        SetReady();
        return;
    }
    const std::int32_t slot = player.ModelSlotId();
    // The choice is copied to BattleId first, and the request sends that same value together with
    // its slot.
    player.BattleId = player.CurrentBattleId();
    Menus().ChangeToMainTabMenu(MainTabMenu::MatchUI);
    ServiceUtil::Queue(slot, player.BattleId);
}

// Switches between ready (1) and not ready (0), unless the team's mode forbids it. The button
// isn't touched here: ShowBattleButton rewrites it when a team notification arrives.
void MainController::SetReady() {
    PlayerData& player = PlayerData::Instance();
    const TeamData& team = *player.TeamData;
    player.BattleId = team.BattleId();
    const Ptr<BattlePrototype> battle = ConfigManager::Instance()->GetBattle(player.BattleId);
    // A battle that the tables lack counts as mode 0 here, which avoids reading through a null
    // pointer.
    const std::int32_t mode = battle ? battle->ModeId() : 0;
    // Withdrawing is tested first, so a player who is ready can take it back whatever the mode is
    // by now. After that, Survival refuses a team of three but takes one of two, and SurvivalSolo
    // refuses a team of any size.
    if (team.IsReady())
        ServiceUtil::SetTeamStatus(0);
    else if (mode == BattleModeId::Survival && team.teamMembers().size() > 2)
        Tell("L461-MaxNum");
    else if (mode == BattleModeId::SurvivalSolo)
        Tell("L434-JoinFail");
    else
        ServiceUtil::SetTeamStatus(1);
}

void MainController::OpenModes() {
    const PlayerData& player = PlayerData::Instance();
    // May be null. The choice is then open to a team member as well, since a refusal needs a
    // leader who is known to be somebody else.
    const Ptr<Pb::PbTeamMember> leader = player.TeamData->LeaderMember();
    if (player.Info()->has_joined_team() && leader && leader->id() != player.Info()->id())
        Tell("L366-Matching");
    else
        Menus().ChangeToMainTabMenu(MainTabMenu::BattlePatternUI);
}

// Asks NextBattleId and not the player's own choice, so in a team the info is about the team's
// battle, the same one that the mode button names.
void MainController::OpenModeInfo() {
    BattlePatternUI::ModelInfoUIController::ShowModelInfoCtrl(
        ConfigManager::Instance()->GetBattle(NextBattleId()));
}

// --- Tanks and crew ---

void MainController::OpenGarage() { OpenTab(MainTabMenu::Garage, MenuType::Garage, MenuType::Crew); }
void MainController::OpenCrew() { OpenTab(MainTabMenu::Garage, MenuType::Crew, MenuType::Garage); }

void MainController::OpenTank() {
    Menus().ChangeToMainTabMenu(MainTabMenu::GarageInfo, {PlayerData::Instance().CurrentTankEntity()});
    // The change can be refused. The back action must be set only when the tank's page is really
    // open, or it would apply to whatever page is there instead. Menus are compared by address, so
    // a copy of a MenuType would not match.
    if (&Menus().CurrentMenu() != &MenuType::GarageInfo) return;
    // Captures nothing, so it stays valid even after this controller is gone.
    Menus().OverrideBackAction = [] { Menus().ChangeToMainTabMenu(MainTabMenu::Garage, MenuType::Garage); };
}

void MainController::OpenExpressions() {
    Expression::ExpressionUiController::ShowExpressionUI(PlayerData::Instance().CurrentTankEntity());
}

// --- Other players ---

void MainController::OpenSocial() {
    // Three outcomes: with the group page locked the friends are tried, a member gets the page of
    // his group, and a player without one gets the page for groups in general.
    if (!Menus().CheckUIIsOpen(&MenuType::GroupMainUI, false))
        // Tells the player if the friends are locked, too.
        Menus().ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::FriendUI);
    else if (IsInGroup())
        Menus().ChangeToMainTabMenu(MainTabMenu::GroupOperate, MenuType::GroupOperateUI);
    else
        Menus().ChangeToMainTabMenu(MainTabMenu::GroupMain, MenuType::GroupMainUI);
}

// The friends' tab is in both tab groups, and membership decides which of them surrounds it.
void MainController::OpenFriends() {
    Menus().ChangeToMainTabMenu(IsInGroup() ? MainTabMenu::GroupOperate : MainTabMenu::GroupMain,
                                MenuType::FriendUI);
}

// --- The rest ---

void MainController::OpenGrowthRoad() { Menus().ChangeToMainTabMenu(MainTabMenu::GrowthRoad); }
void MainController::OpenRanks() { Menus().ChangeToMainTabMenu(MainTabMenu::Rank); }
void MainController::OpenShop() { Menus().ChangeToMainTabMenu(MainTabMenu::Shop, MenuType::Shop); }
void MainController::OpenActivities() { Menus().ChangeToMainTabMenu(MainTabMenu::Info, MenuType::Activity); }
// For patches, which bring a layout and a button for it.
void MainController::OpenWebActivity() { Menus().ChangeToMainTabMenu(MainTabMenu::WebActivity); }
void MainController::OpenHalls() { Menus().ChangeToMainTabMenu(MainTabMenu::Hall, MenuType::Hall); }

void MainController::OpenNotices() {
    if (!Menus().CheckUIIsOpen(&MenuType::Announcement, true)) return;
    Menus().ChangeToMainTabMenu(MainTabMenu::Info, MenuType::Announcement);
    // Writes the count of notices that are still unread once the page has been asked for.
    Menus().SetRedPointCount(MenuType::Announcement, PlayerData::Instance().NoticeData->unReadNoticeCount);
}

void MainController::OpenSeason() {
    // Two separate gates: the menu may be locked for this player, and even an open menu needs a
    // season that can be entered.
    if (!Menus().CheckUIIsOpen(&MenuType::Season, true)) return;
    SeasonData& season = *PlayerData::Instance().SeasonData;
    if (!season.IsCanEnterSeason()) {
        Tell("L549-SeasonNotOpen");
        return;
    }
    // Both values are shared with other screens and are set before the change of page, so that
    // they are in place while it opens.
    season.isCurrentSeason = true;
    SeasonUI::SeasonAwardController::flushScrollRect = true;
    // The tasks come up first only if nothing but tasks has a mark. Two task marks and no award
    // mark open the tasks; two task marks and one award mark open the season's page, and so do no
    // marks at all.
    const bool onlyTasks = season.SeasonTaskRedDot() >= 1 && season.SeasonAwardRedDot() == 0;
    Menus().ChangeToMainTabMenu(MainTabMenu::Season, onlyTasks ? MenuType::SeasonTask : MenuType::Season);
}

} // namespace Client::UI::MainScene
