#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "ui/framework/IController.h"
#include "ui/framework/MenuType.h"

namespace Client::UI {

class MenuBaseController;

// Shows one menu of the hall at a time, makes their panels at first use, and knows the way back. Main thread
// only.
class MainUIMenuManager {
public:
    static MainUIMenuManager& Instance();

    const MenuType& CurrentMenu() const { return *currentMenu; }
    const MenuType& GetCurrentUi() const { return *currentMenu; }

    // Opens a group on its first tab, or on the given one, when the server has opened that menu.
    void ChangeToMainTabMenu(const MainTabMenu& group, Arguments args = {});
    void ChangeToMainTabMenu(const MainTabMenu& group, const MenuType& tab, Arguments args = {});
    // Changes to another tab of the group that is shown; the way back stays as it is.
    void ChangeToTab(const MainTabMenu& group, const MenuType& tab, Arguments args = {});
    // The functions above all end here. "push" lets the way back lead to the present menu. When the panel
    // can't be made, nothing changes.
    void ChangeMenu(const MainTabMenu& group, const MenuType& menu, bool push, bool refresh, Arguments args);

    void Back(bool refresh = true);
    // Panels set these to take the next way back themselves. Each one runs once. The first is for the menu in
    // sight: it waits while another one is open.
    std::function<void()> OverrideBackAction;
    std::function<void()> OverrideBackToMainAction;
    // Runs before the next way back.
    void RegisExtraBackFunc(std::function<void()> action) { myExtraBackAction = std::move(action); }

    // Whether the server has opened the menu. With tips, the player is told when it hasn't.
    bool CheckUIIsOpen(const MenuType* menu, bool showTips) const;
    // Whether the menu's panel is there and switched on.
    bool CheckUIActive(const MenuType& menu) const;
    // Whether the menu's panel is switched on, or the way back leads to it.
    bool IsActiveOrBehind(const MenuType& menu) const;
    // Hides all panels but this menu's; the way back stays as it is.
    void CloseAllUI(const MenuType& menu);
    // The number on the menu's tab in the top bar.
    void SetRedPointCount(const MenuType& menu, int count);

    // The hall's main screen comes and goes with its scene.
    void StartUp(Engine::Ref<MenuBaseController> mainPanel);
    void Clear();

private:
    struct Step {
        const MenuType* menu;
        const MainTabMenu* group;
        Arguments args;
        std::function<void()> back; // its OverrideBackAction
    };

    Engine::Ref<MenuBaseController> Panel(const MenuType& menu) const;
    Engine::Ref<MenuBaseController> Create(const MenuType& menu);
    void PreLoadMenu(const MenuType& menu);

    std::vector<Step> history;
    const MenuType* currentMenu = &MenuType::Main;
    const MainTabMenu* currentMainTabMenu = &MainTabMenu::Main;
    Arguments currentParameters;
    std::unordered_map<const MenuType*, Engine::Ref<MenuBaseController>> menuDic;
    std::function<void()> myExtraBackAction;
};

} // namespace Client::UI
