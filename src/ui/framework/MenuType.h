#pragma once

#include <string>
#include <string_view>
#include <vector>

// A full-screen menu of the hall. There is one object for each menu; they are compared by address.
class MenuType {
public:
    static const MenuType Main, Garage, GarageInfo, GrowthRoad, AvatarUI, BattleReport, Announcement,
        SettingUI, BattlePatternUI, MatchUI, FriendUI, GroupMainUI, CreateGroupUI, SearchGroupUI,
        GroupOperateUI, GroupInfoUI, SelectBadge, GroupSettingUI, SearchFriendUI, PlayerInfoUI, BattleBox,
        ChatUI, BattleExpression, ShareUI, MailUI, Crew, WebActivity, Season, SeasonTask, SeasonUnLock, Rank,
        DailyRank, WeekRank, Activity, Shop, BoxDes, Hall, Hide;

    const std::string& ToString() const { return name; }
    // The menu of this name, or none.
    static const MenuType* StringToMenu(std::string_view name);
    static const std::vector<const MenuType*>& AllMenus();

    // The template of the menu's panel. `Main` has none: its panel is a part of the hall.
    const std::string Path;
    // How the main canvas fits the menu: 0 blends width and height by the weight (0 width, 1 height), 1 shows
    // the whole reference size.
    const int ScreenMatchMode;
    const float MatchWidthOrHeight;
    // Whether the hall's stage stays visible behind the menu.
    const bool Show3DBack;

    MenuType(const MenuType&) = delete;

private:
    struct Look {
        bool show3DBack = false;
        int screenMatchMode = 1;
        float matchWidthOrHeight = 1;
    };
    MenuType(std::string_view name, std::string_view path, Look look);
    MenuType(std::string_view name, std::string_view path) : MenuType(name, path, Look()) {}

    const std::string name;
};

namespace Client::UI {

// The menus that the top bar shows side by side as tabs. Compared by address as well.
class MainTabMenu {
public:
    static const MainTabMenu Main, GarageInfo, AvatarUI, GrowthRoad, BattlePatternUI, MatchUI, PlayerInfoUI,
        SearchGroupUI, GroupSettingUI, GroupInfoUI, SelectBadge, BattleBox, Feedback, SearchFriendUI,
        SeasonUnLock, Shop, Hall, Hide, BoxDes, WebActivity, Info, Garage, GroupOperate, GroupMain,
        CreateGroup, Season, Rank;

    const std::string& ToString() const { return name; }
    static const MainTabMenu* StringToTabMenu(std::string_view name);

    // The tabs in their order. A group of a single menu has the menu of its own name; `Feedback` has none.
    const std::vector<const MenuType*>& Tabs() const { return tabs; }
    // Whether the top bar shows the currencies.
    const bool ShowGoldAndDiamond;
    // Its menus aren't refreshed when the player comes back to them.
    const bool NotBackRefresh;

    MainTabMenu(const MainTabMenu&) = delete;

private:
    enum class Currencies { Hidden, Shown };
    enum class WayBack { Refresh, LeaveAsItIs };
    MainTabMenu(std::string_view name, Currencies currencies = Currencies::Hidden,
                WayBack wayBack = WayBack::Refresh, std::vector<const MenuType*> tabs = {});

    const std::string name;
    std::vector<const MenuType*> tabs;
};

} // namespace Client::UI
