/*
 * Opens hall menus through one route, ChangeMenu, which hides the current panel, makes the new one
 * if needed, announces the change, shows it and records it as current. Panels are kept by the
 * menu's address and reused. A pushed change leaves a step on a history stack, and Back pops it
 * unless the garage rule or an override takes over. StartUp registers the main panel that comes
 * with its scene, and Clear drops panels, history and overrides.
 */
#include "ui/framework/MainUIMenuManager.h"

#include <algorithm>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Sandbox.h"
#include "engine/reflect/Registry.h"
#include "engine/scene/Object.h"
#include "engine/ui/Phrases.h"
#include "program/GameManager.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/tanks/TankModelStage.h"

using Engine::Ref;

namespace Client::UI {

namespace {

// A menu is gated by the switch of its own name, when there is one.
std::optional<SystemSwitch> SwitchOf(const MenuType& menu) {
    const auto* gate = Engine::Reflect::FindEnumeration(typeid(SystemSwitch))->Find(menu.ToString());
    if (!gate) return std::nullopt;
    return static_cast<SystemSwitch>(gate->number);
}

// An action stays set while it runs, so an action that it sets itself is cleared with it.
void RunOnce(std::function<void()>& action) {
    // The copy keeps the callable alive while it runs, even if it assigns a new function to its
    // own member.
    const std::function<void()> running = action;
    running();
    action = nullptr;
}

} // namespace

MainUIMenuManager& MainUIMenuManager::Instance() {
    static MainUIMenuManager manager;
    return Engine::Sandbox::Own(manager);
}

void MainUIMenuManager::ChangeMenu(const MainTabMenu& group, const MenuType& menu, bool push, bool refresh,
                                   Arguments args) {
    Ref<MenuBaseController> panel = Panel(menu);
    const bool isNew = !panel;
    if (isNew && &menu == &MenuType::Main) {
        GameManager::Instance()->EnterMainScene(); // which brings the main screen
        return;
    }
    // Checked before the current panel is hidden or a step is pushed, so a missing template leaves
    // the player where he was.
    if (isNew && !ClientUtil::HasTemplate(menu.Path)) {
        // Logs what is missing.
        Create(menu);
        return;
    }
    const Ref<MenuBaseController> current = Panel(*currentMenu);
    if (current) current->Hide();
    if (push) {
        // A panel that names its present place is reopened there; otherwise the step keeps the
        // arguments it was opened with. The back override moves into the step, so it can't fire
        // for the menu opened next.
        const std::optional<Arguments> place = current ? current->WayBack() : std::nullopt;
        history.push_back({currentMenu, currentMainTabMenu, place.value_or(currentParameters),
                           std::exchange(OverrideBackAction, nullptr)});
    }
    if (isNew) panel = Create(menu);
    NotificationCenter::DefaultCenter().PostNotification("OnMainMenuChanged", &group, &menu);
    ClientUtil::SetCanvasScreenMatchMode(menu.ScreenMatchMode, menu.MatchWidthOrHeight);
    panel->Show();
    // Refresh gets the arguments by reference before they are stored, so changes the panel makes
    // to them are kept for the way back. Until then CurrentMenu still names the menu being left.
    if (refresh) panel->Refresh(args);
    currentMainTabMenu = &group;
    currentParameters = std::move(args);
    currentMenu = &menu;

    const Ref<TankModelStage>& stage = TankModelStage::Instance;
    if (&menu == &MenuType::Main) {
        // The main menu is the root: this also drops a step pushed a moment ago by this same call.
        history.clear();
        NotificationCenter::DefaultCenter().PostNotification("CloseTop");
    }
    if (!stage) return;
    if (&menu == &MenuType::Main || &menu == &MenuType::GarageInfo) stage->ShowMainBg(true);
    stage->Show(menu.Show3DBack);
}

void MainUIMenuManager::ChangeToMainTabMenu(const MainTabMenu& group, Arguments args) {
    if (&group == &MainTabMenu::Main && OverrideBackToMainAction) {
        RunOnce(OverrideBackToMainAction);
        return;
    }
    const MenuType* first = group.Tabs().front();
    if (CheckUIIsOpen(first, true)) ChangeMenu(group, *first, true, true, std::move(args));
}

void MainUIMenuManager::ChangeToMainTabMenu(const MainTabMenu& group, const MenuType& tab, Arguments args) {
    if (CheckUIIsOpen(&tab, true)) ChangeMenu(group, tab, true, true, std::move(args));
}

void MainUIMenuManager::ChangeToTab(const MainTabMenu& group, const MenuType& tab, Arguments args) {
    if (!CheckUIIsOpen(&tab, true)) return;
    // The player came from this tab, so the next way back would lead to where he is.
    if (!history.empty() && history.back().group == &group && history.back().menu == &tab) history.pop_back();
    // With steps X, A behind tab B, choosing A leaves only X, so Back then leads to X.
    ChangeMenu(group, tab, false, true, std::move(args));
}

void MainUIMenuManager::Back(bool refresh) {
    // This runs in addition to the way back chosen below and doesn't replace it.
    if (myExtraBackAction) RunOnce(myExtraBackAction);
    if (currentMainTabMenu == &MainTabMenu::Garage) {
        ChangeToMainTabMenu(MainTabMenu::Main);
    } else if (OverrideBackAction) {
        RunOnce(OverrideBackAction);
    } else if (!history.empty()) {
        Step step = std::move(history.back());
        history.pop_back();
        // Nothing is pushed, or Back would swing between two menus. The group being returned to,
        // not the one being left, decides whether a refresh is allowed.
        ChangeMenu(*step.group, *step.menu, false, refresh && !step.group->NotBackRefresh,
                   std::move(step.args));
        // Gives the reopened menu its stored override again, unless showing or refreshing it has
        // just set a new one.
        if (!OverrideBackAction) OverrideBackAction = std::move(step.back);
    }
}

bool MainUIMenuManager::CheckUIIsOpen(const MenuType* menu, bool showTips) const {
    if (!menu) {
        Engine::EngineLog::Error("UI类型错误");
        return false;
    }
    // A menu without a switch of its own name counts as open.
    const std::optional<SystemSwitch> gate = SwitchOf(*menu);
    if (!gate || BaseConfigManager::Instance()->IsSystemModelOpen(*gate)) return true;
    if (showTips) TipsUIController::ShowTips(Engine::Phrases::Get("L282-NotOpen"));
    return false;
}

bool MainUIMenuManager::CheckUIActive(const MenuType& menu) const {
    const Ref<MenuBaseController> panel = Panel(menu);
    return panel && panel->GetObject()->IsActive();
}

bool MainUIMenuManager::IsActiveOrBehind(const MenuType& menu) const {
    return CheckUIActive(menu) ||
           std::ranges::any_of(history, [&](const Step& step) { return step.menu == &menu; });
}

void MainUIMenuManager::CloseAllUI(const MenuType& menu) {
    for (const auto& [other, panel] : menuDic)
        if (other != &menu && panel && panel->GetObject()->IsActive()) panel->Hide();
}

void MainUIMenuManager::SetRedPointCount(const MenuType& menu, int count) {
    NotificationCenter::DefaultCenter().PostNotification("SetRedPointCount", &menu, count);
}

void MainUIMenuManager::StartUp(Ref<MenuBaseController> mainPanel) {
    currentMenu = &MenuType::Main;
    history.clear(); // no way back into the queue that led to a battle
    menuDic[&MenuType::Main] = std::move(mainPanel);
    PreLoadMenu(MenuType::GarageInfo);
}

void MainUIMenuManager::Clear() {
    history.clear();
    menuDic.clear();
    currentParameters.clear();
    OverrideBackAction = nullptr;
    OverrideBackToMainAction = nullptr;
}

Ref<MenuBaseController> MainUIMenuManager::Panel(const MenuType& menu) const {
    const auto found = menuDic.find(&menu);
    return found == menuDic.end() ? nullptr : found->second;
}

Ref<MenuBaseController> MainUIMenuManager::Create(const MenuType& menu) {
    const Ref<Engine::Object> object = ClientUtil::CreateUIPanel(menu.Path);
    if (!object) return nullptr;
    return menuDic[&menu] = object->Get<MenuBaseController>();
}

void MainUIMenuManager::PreLoadMenu(const MenuType& menu) {
    // The panel is registered but switched off, so the first real opening finds it and skips
    // creation.
    if (const Ref<MenuBaseController> panel = Create(menu)) panel->GetObject()->SetActive(false);
}

} // namespace Client::UI
