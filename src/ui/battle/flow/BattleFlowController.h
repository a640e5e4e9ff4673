#pragma once

#include <string>
#include <vector>

#include "ui/battle/flow/BattleFlowPresenter.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/framework/PanelController.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::UI::Battle {

class MVPUIController;

// Leads through a battle: begins it after its banner, lets the player wait, buy himself back or watch, and
// shows how it ended.
class BattleFlowController : public PanelController<BattleFlowPresenter, MenuBaseController> {
public:
    static std::string bossModeDes;              // how hard the boss is, for other screens
    static Ptr<Pb::PbBattleReport> reportNotify; // of the battle that just ended; none before
    // The token doublers that the player held when the battle ended. The service takes some of them later.
    static std::int32_t doublersThen;

    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

protected:
    void OnCreate() override;

private:
    // What happens
    void GameStart(Arguments& args);
    void BattleEnd(Arguments& args);
    void PlayerDead(Arguments& args);
    void PlayerRebirth();
    void ShowWatchBattleUI();
    void FlushAlivePlayer(Arguments& args);
    void StromCircleActive(Arguments& args);
    void SetGameBlur(Arguments& args);
    void RecieveBuyBack();
    void ShowBattleState();
    // What the player does
    void AnimationComplete();
    void ShowStage();
    void Exit();
    void ChangeWatch(bool onlyAllies);
    static bool CanWatch(const Engine::Ref<Tank::GameTank>& tank, bool onlyAllies);
    void Rebirth();

    void EndWithMvp();

    Engine::Ref<Engine::Object> circleEffectObj; // on the camera
    float waitTime = 3;                          // seconds that the result is shown
    Engine::Ref<MVPUIController> mvpCtrl;
    std::size_t viewIndex = 0; // of the tank that is looked at next
    std::vector<Engine::Ref<Tank::GameTank>> allTankList;
    bool hasLeft = false; // or has asked to leave
};

} // namespace Client::UI::Battle
