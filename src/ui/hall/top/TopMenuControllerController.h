#pragma once

#include "engine/core/Ptr.h"
#include "foundation/timing/Date.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/main/MainTopMenuPresenter.h"
#include "ui/hall/top/TopMenuControllerPresenter.h"

namespace Client::UI {

// The bar above the secondary menus of the hall: the way back, the tabs of the shown group, what the player
// owns, mail and chat. It follows the menu registry through its events.
class TopMenuControllerController : public PanelController<TopMenuControllerPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    // Events
    void OnMainMenuChanged(NotificationArgs& args);
    void OnSetRedPointCount(NotificationArgs& args);
    void OnItemsChanged();
    void OnLinkedPlayersChanged();
    void OnNewMessageCount(NotificationArgs& args);
    void OnMailCount(NotificationArgs& args);
    void ShowTabCounts() { Presenter().ShowTabCounts(); }
    void Show() { Presenter().Show(); }
    void Hide() { Presenter().Hide(); }

    // Commands
    void Back();
    void BackToMenu();
    void SwitchTab(Ptr<TabButton> tab);
    void OpenChat();
    void OpenMail();

    Engine::Ref<MainScene::MainTopMenuPresenter> topMenu; // of the main screen
    bool showCurrency = false;
    DateTime::DayOfWeek shownDay = Date::LocalNow().GetDayOfWeek();
};

} // namespace Client::UI
