/*
 * Shows the signed-in player in the hall and opens the menus he picks. OnCreate() registers the
 * panel with the menu manager and has the buttons made. OnEnable() draws the player each time, but
 * subscribes to changes only once. Those events and Refresh() lead to ShowPlayer(), which gathers
 * the values into one view for the presenter. Menu names come back through ProcessUserInput() to
 * OpenMenu().
 */
#include "ui/hall/MainController.h"

#include <algorithm>

#include "data/config/ConfigManager.h"
#include "data/records/items/ItemIds.h"
#include "engine/core/EngineLog.h"
#include "engine/ui/Phrases.h"
#include "foundation/effects/GameSoundManager.h"
#include "foundation/events/NotificationCenter.h"
#include "session/player/PlayerData.h"
#include "session/service/ServiceUtil.h"
#include "startup/tutorial/GameTutorialManager.h"
#include "ui/framework/MainUIMenuManager.h"

using namespace Engine;

namespace Client::UI::MainScene {

namespace {

// The group that shows the menu as one of its tabs; none for a menu that is no tab.
const MainTabMenu* GroupOf(const MenuType& menu) {
    // A name that is itself a group wins. Otherwise the first group in this order that lists the
    // menu is taken. Tabs are compared by address, so a copy of a menu would not be found.
    if (const MainTabMenu* own = MainTabMenu::StringToTabMenu(menu.ToString())) return own;
    for (const MainTabMenu* const group :
         {&MainTabMenu::Info, &MainTabMenu::Garage, &MainTabMenu::GroupOperate, &MainTabMenu::GroupMain,
          &MainTabMenu::CreateGroup, &MainTabMenu::Season, &MainTabMenu::Rank})
        if (std::ranges::find(group->Tabs(), &menu) != group->Tabs().end()) return group;
    return nullptr;
}

// The share of the way from the level's first point of experience to the next level's.
float Progress(std::int32_t level, std::int32_t experience) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const std::int32_t from = tables.GetPlayerRankExperience(level);
    const std::int32_t to = tables.GetPlayerRankExperience(level + 1);
    // With levels starting at 100 and 300, an experience of 150 gives 0.25. Where the next level
    // doesn't start higher, the bar is full and nothing is divided by zero.
    return to > from ? static_cast<float>(experience - from) / static_cast<float>(to - from) : 1;
}

} // namespace

void MainController::OnCreate() {
    PanelController::OnCreate();
    MainUIMenuManager::Instance().StartUp(Ref<MenuBaseController>(this));
    // The main menu gets no button, as this panel is that menu.
    std::vector<std::string> menus;
    for (const MenuType* menu : MenuType::AllMenus())
        if (menu != &MenuType::Main) menus.push_back(menu->ToString());
    Presenter().CreateMenuButtons(menus);
    if (const auto tutorial = GameTutorialManager::Instance()) tutorial->StarCheckSystemTutorial();
}

void MainController::OnEnable() {
    // The exchange returns the old value while setting the new one, so the first activation alone
    // gets through.
    if (!std::exchange(wasActive, true)) OnFirstActive();
    ShowPlayer();
    GameSoundManager::Instance().SwitchBGM("Main", 4);
}

void MainController::OnFirstActive() {
    // The observers are in place before the ready message goes out, so changes that follow it
    // already redraw the player.
    NotificationCenter& events = NotificationCenter::DefaultCenter();
    for (const char* const changed : {"FlushMainUI", "OnItemsChanged", "OnAttributesChanged"})
        events.AddObserver(this, changed, &MainController::ShowPlayer);
    Assets::Scripts::Service::ServiceUtil::SendReady();
}

void MainController::OnDestroy() {
    PanelController::OnDestroy();
    MainUIMenuManager::Instance().Clear();
}

void MainController::Refresh(Arguments&) { ShowPlayer(); }

void MainController::ShowPlayer() {
    const PlayerData& player = PlayerData::Instance();
    const Ptr<Pb::PlayerInfo> info = player.Info();
    if (!info) return; // nobody has signed in
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    // The level follows from experience, the title from cups. Without a title that part of the
    // rank stays empty.
    const std::int32_t level = tables.GetPlayerRank(info->experience());
    const Ptr<MilitaryRankPrototype> title = tables.GetMilitary(info->cups());
    Presenter().ShowPlayer(
        {.name = info->name(),
         .avatar = info->avatar(),
         .rank = Format(Phrases::Get("Hall-Rank"), level, title ? Phrases::Get(title->I18NName) : ""),
         .progress = Progress(level, info->experience()),
         .golds = player.ItemEntities->GetItemCount(ItemId::Golds),
         .credits = player.ItemEntities->GetItemCount(ItemId::Credits),
         .honor = player.ItemEntities->GetItemCount(ItemId::HonorPoint)});
}

void MainController::ProcessUserInput(const std::string& command, Arguments& args) {
    static const Commands<MainController> commands{{"menu", &MainController::OpenMenu}};
    commands.Run(*this, command, args);
}

void MainController::OpenMenu(std::string name) {
    // An unknown name is logged and leaves the screen as it is.
    const MenuType* const menu = MenuType::StringToMenu(name);
    if (!menu) {
        EngineLog::Error("There is no menu {0}", name);
        return;
    }
    // The tap may have come from the list of all menus, which would otherwise stay open.
    Presenter().ShowAllMenus(false);
    const MainTabMenu* const group = GroupOf(*menu);
    // A menu that belongs to no group is opened with Info as its group.
    MainUIMenuManager::Instance().ChangeToMainTabMenu(group ? *group : MainTabMenu::Info, *menu);
}

} // namespace Client::UI::MainScene
