#pragma once

#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"
#include "ui/hall/main/MainTopMenuPresenter.h"

namespace Client::UI::MainScene {

// Until the hall has shown what a battle brought, the bar shows the numbers from before.
class MainTopMenuController : public PanelController<MainTopMenuPresenter, MenuBaseController> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void SetCups() { ShowCups(0.5f); } // counts up to the present number

protected:
    void OnEnable() override;

private:
    // Events
    void OnItemsChanged(NotificationArgs& args);
    void NoticeCount(NotificationArgs& args);
    void UpdateLinkedPlayers();
    void NewMessageCount(NotificationArgs& args);
    void GetHonorPointSuccess();

    // Commands
    void OpenTutorial();
    void OpenFeedback();
    void Logout();
    void OpenSetting();
    void OpenChat();
    void OpenBattleReport();
    void OpenMail();
    void ToggleInfo() { Presenter().ShowInfo(); }

    void ShowAll();
    void ShowPlayerData();
    void ShowCups(float seconds);
    void ShowRoad(float seconds);
    void ShowRoadReward();
};

} // namespace Client::UI::MainScene
