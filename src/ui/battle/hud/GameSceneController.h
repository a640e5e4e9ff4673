#pragma once

#include <string>

#include "ui/battle/hud/GameScenePresenter.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class BattleFieldController;
class PlayerBattleHeadController;
class PlayerInfoController;

// Holds the panels of a battle together. Shows them when it begins, with the one that belongs to its mode.
class GameSceneController : public PanelController<GameScenePresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void HideGameSceneUI() { Presenter().Show(false); }
    void ShowGameSceneUI() { Presenter().Show(true); }
    void SetJoystickKeySimulation(bool on) { Presenter().SetJoystickKeySimulation(on); }

    void SetModeActive(std::int32_t mode); // shows this mode's panel and hides the others
    Engine::Ref<ModeBase> GetModeBase(std::int32_t mode) const;

protected:
    void OnCreate() override;

private:
    void Show();
    void FlushGameDownTime(Arguments& args);
    void PlayerSpoted(Arguments& args);
    void RecieveBattleExpression(Arguments& args);
    void HideControlActive(Arguments& args);
    void ShowControlActive();

    void ChangeJoystickStyle(const std::string& style);
    void OpenSettings();
    void LeaveSettings();
    void OpenBattleField();
    void GlanceAtBattleField(bool on); // for as long as a key is held

    Engine::Ref<PlayerInfoController> playerInfoCtrl;
    Engine::Ref<ModeBase> baseCtrl, huntCtrl, survivalCtrl, bossModeCtrl, occupyMode;
    Engine::Ref<PlayerBattleHeadController> playerBattleHeadCtrl;
    Engine::Ref<BattleFieldController> battleFieldCtrl;
    bool isDead = false, isSpoted = false; // the own tank
};

} // namespace Client::UI::Battle
