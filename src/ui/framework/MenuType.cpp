/*
 * Builds the tables of hall menus and tab groups as static objects that enter themselves in a list
 * while they are constructed. Lookup by name walks such a list and returns the address of the one
 * object, which is what other code compares and uses as a key. A group without listed tabs looks
 * up the menu of its own name during construction, so the menus must be defined before the groups.
 */
#include "ui/framework/MenuType.h"

namespace {

// A local static is made at its first use, so the list already exists when the first menu's
// constructor adds to it during start-up.
std::vector<const MenuType*>& MutableMenus() {
    static std::vector<const MenuType*> menus;
    return menus;
}

std::vector<const Client::UI::MainTabMenu*>& TabMenus() {
    static std::vector<const Client::UI::MainTabMenu*> groups;
    return groups;
}

// Names are compared exactly, including case; the first match wins, and an unknown name gives
// null.
template <class T>
const T* ByName(const std::vector<const T*>& all, std::string_view name) {
    for (const T* one : all)
        if (one->ToString() == name) return one;
    return nullptr;
}

} // namespace

MenuType::MenuType(std::string_view name, std::string_view path, Look look)
    : Path(path),
      ScreenMatchMode(look.screenMatchMode),
      MatchWidthOrHeight(look.matchWidthOrHeight),
      Show3DBack(look.show3DBack),
      name(name) {
    // Storing the address is possible because menus can't be copied and the ones defined here are
    // static objects.
    MutableMenus().push_back(this);
}

const MenuType* MenuType::StringToMenu(std::string_view name) { return ByName(AllMenus(), name); }

const std::vector<const MenuType*>& MenuType::AllMenus() { return MutableMenus(); }

// Fields left out of the braces keep the defaults of Look: here screen mode 1 and weight 1.
const MenuType MenuType::Main("Main", "", {.show3DBack = true});
const MenuType MenuType::Garage("Garage", "UI/Garage/Garage");
// Mode 0 with the default weight of 1 fits this menu by height alone.
const MenuType MenuType::GarageInfo("GarageInfo", "UI/Garage/GarageInfo",
                                    {.show3DBack = true, .screenMatchMode = 0});
const MenuType MenuType::GrowthRoad("GrowthRoad", "UI/GrowthRoad/GrowthRoad");
const MenuType MenuType::AvatarUI("AvatarUI", "UI/GrowthRoad/AvatarUI");
// Mode 0 with weight 0 fits this menu by width alone.
const MenuType MenuType::BattleReport("BattleReport", "UI/BattleReport/BattleReport",
                                      {.screenMatchMode = 0, .matchWidthOrHeight = 0});
const MenuType MenuType::Announcement("Announcement", "UI/Notice/NoticeUI");
const MenuType MenuType::SettingUI("SettingUI", "UI/Setting/SettingUI");
const MenuType MenuType::BattlePatternUI("BattlePatternUI", "UI/BattlePatternUI/BattlePatternUI");
const MenuType MenuType::MatchUI("MatchUI", "UI/Match/MatchUI");
const MenuType MenuType::FriendUI("FriendUI", "UI/Friend/FriendUI");
const MenuType MenuType::GroupMainUI("GroupMainUI", "UI/ArmyGroup/GroupMainUI");
const MenuType MenuType::CreateGroupUI("CreateGroupUI", "UI/ArmyGroup/CreateGroup");
const MenuType MenuType::SearchGroupUI("SearchGroupUI", "UI/ArmyGroup/SearchGroup");
const MenuType MenuType::GroupOperateUI("GroupOperateUI", "UI/ArmyGroup/GroupOperateUI");
const MenuType MenuType::GroupInfoUI("GroupInfoUI", "UI/ArmyGroup/GroupInfoUI");
const MenuType MenuType::SelectBadge("SelectBadge", "UI/ArmyGroup/SelectBadge");
const MenuType MenuType::GroupSettingUI("GroupSettingUI", "UI/ArmyGroup/GroupSetting");
const MenuType MenuType::SearchFriendUI("SearchFriendUI", "UI/Friend/SearchFriendUI");
const MenuType MenuType::PlayerInfoUI("PlayerInfoUI", "UI/Friend/PlayerInfoUI");
const MenuType MenuType::BattleBox("BattleBox", "UI/BattleBox/BattleBoxOpeningPanel", {.show3DBack = true});
const MenuType MenuType::ChatUI("ChatUI", "UI/Chat/ChatUI");
const MenuType MenuType::BattleExpression("BattleExpression", "UI/Expression/ExpressionUI");
const MenuType MenuType::ShareUI("ShareUI", "UI/Share/ShareUi");
const MenuType MenuType::MailUI("MailUI", "UI/Mail/Mail");
const MenuType MenuType::Crew("Crew", "UI/Crew/Crew", {.matchWidthOrHeight = 0});
const MenuType MenuType::WebActivity("WebActivity", "UI/WebActivity/WebActivity");
const MenuType MenuType::Season("Season", "UI/Season/SeasonAward");
const MenuType MenuType::SeasonTask("SeasonTask", "UI/Season/SeasonTask");
const MenuType MenuType::SeasonUnLock("SeasonUnLock", "UI/Season/SeasonUnLock");
const MenuType MenuType::Rank("Rank", "UI/Rank/Rank");
// The three rankings share one template path but are separate objects. MainUIMenuManager keys
// panels by address, so it makes a panel for each of them.
const MenuType MenuType::DailyRank("DailyRank", "UI/Rank/Rank");
const MenuType MenuType::WeekRank("WeekRank", "UI/Rank/Rank");
const MenuType MenuType::Activity("Activity", "UI/Activity/ActivityUI");
const MenuType MenuType::Shop("Shop", "UI/Shop/Shop");
const MenuType MenuType::BoxDes("BoxDes", "UI/Shop/BoxDescribe");
const MenuType MenuType::Hall("Hall", "UI/ChangeHall/ChangeHall", {.show3DBack = true});
const MenuType MenuType::Hide("Hide", "UI/Hide/Hide", {.show3DBack = true});

namespace Client::UI {

MainTabMenu::MainTabMenu(std::string_view name, Currencies currencies, WayBack wayBack,
                         std::vector<const MenuType*> tabs)
    : ShowGoldAndDiamond(currencies == Currencies::Shown),
      NotBackRefresh(wayBack == WayBack::LeaveAsItIs),
      name(name),
      tabs(std::move(tabs)) {
    // The parameter of the same name has been moved from, so the member must be asked. "Shop",
    // given no tabs, gets the single menu Shop; a name that no menu has puts a null entry in the
    // list instead.
    if (this->tabs.empty()) this->tabs.push_back(MenuType::StringToMenu(name));
    TabMenus().push_back(this);
}

const MainTabMenu* MainTabMenu::StringToTabMenu(std::string_view name) { return ByName(TabMenus(), name); }

// The menus stand above in this file, so they are made first.
const MainTabMenu MainTabMenu::Main("Main");
const MainTabMenu MainTabMenu::GarageInfo("GarageInfo", Currencies::Shown);
const MainTabMenu MainTabMenu::AvatarUI("AvatarUI", Currencies::Hidden, WayBack::LeaveAsItIs);
const MainTabMenu MainTabMenu::GrowthRoad("GrowthRoad", Currencies::Shown);
const MainTabMenu MainTabMenu::BattlePatternUI("BattlePatternUI");
const MainTabMenu MainTabMenu::MatchUI("MatchUI");
const MainTabMenu MainTabMenu::PlayerInfoUI("PlayerInfoUI");
const MainTabMenu MainTabMenu::SearchGroupUI("SearchGroupUI", Currencies::Hidden, WayBack::LeaveAsItIs);
const MainTabMenu MainTabMenu::GroupSettingUI("GroupSettingUI", Currencies::Hidden, WayBack::LeaveAsItIs);
const MainTabMenu MainTabMenu::GroupInfoUI("GroupInfoUI");
const MainTabMenu MainTabMenu::SelectBadge("SelectBadge");
const MainTabMenu MainTabMenu::BattleBox("BattleBox");
// No menu has this name, so its only tab is null. Opening the group without a tab ends in
// CheckUIIsOpen, which logs an error and returns false.
const MainTabMenu MainTabMenu::Feedback("Feedback");
const MainTabMenu MainTabMenu::SearchFriendUI("SearchFriendUI", Currencies::Hidden, WayBack::LeaveAsItIs);
const MainTabMenu MainTabMenu::SeasonUnLock("SeasonUnLock");
// Coming back here, Back(true) works out refresh as true and not true, which is false: the panel
// is shown again without a call to Refresh.
const MainTabMenu MainTabMenu::Shop("Shop", Currencies::Shown, WayBack::LeaveAsItIs);
const MainTabMenu MainTabMenu::Hall("Hall");
const MainTabMenu MainTabMenu::Hide("Hide");
const MainTabMenu MainTabMenu::BoxDes("BoxDes");
const MainTabMenu MainTabMenu::WebActivity("WebActivity");
// The first entry is the one opened when no tab is given, here Announcement, so the order matters
// beyond how the tabs are laid out.
const MainTabMenu MainTabMenu::Info("Info", Currencies::Shown, WayBack::Refresh,
                                    {&MenuType::Announcement, &MenuType::Activity, &MenuType::MailUI,
                                     &MenuType::BattleReport});
// With tabs listed, the lookup by name is skipped, so the menu Garage has to be named here itself.
const MainTabMenu MainTabMenu::Garage("Garage", Currencies::Shown, WayBack::Refresh,
                                      {&MenuType::Garage, &MenuType::Crew});
// FriendUI is a tab of this group and of the next two. A menu alone therefore doesn't tell its
// group, and ChangeToTab compares both before it drops a step.
const MainTabMenu MainTabMenu::GroupOperate("GroupOperate", Currencies::Hidden, WayBack::Refresh,
                                            {&MenuType::GroupOperateUI, &MenuType::FriendUI});
const MainTabMenu MainTabMenu::GroupMain("GroupMain", Currencies::Hidden, WayBack::Refresh,
                                         {&MenuType::GroupMainUI, &MenuType::FriendUI});
const MainTabMenu MainTabMenu::CreateGroup("CreateGroup", Currencies::Hidden, WayBack::LeaveAsItIs,
                                           {&MenuType::CreateGroupUI, &MenuType::FriendUI});
const MainTabMenu MainTabMenu::Season("Season", Currencies::Shown, WayBack::LeaveAsItIs,
                                      {&MenuType::Season, &MenuType::SeasonTask});
// Coming back to the rankings refreshes them: their lists were dropped when they were hidden.
const MainTabMenu MainTabMenu::Rank("Rank", Currencies::Hidden, WayBack::Refresh,
                                    {&MenuType::DailyRank, &MenuType::WeekRank, &MenuType::Rank});

} // namespace Client::UI
