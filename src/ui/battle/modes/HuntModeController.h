#pragma once

#include "rules/BattlePlayer.h"
#include "ui/battle/modes/HuntModePresenter.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// Shows how the hunt stands: the stars of both sides, and who is alive.
class HuntModeController : public PanelController<HuntModePresenter, ModeBase> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string&, Arguments&) override {}

private:
    void InitPlayerData();
    void FlushBattleStar(Arguments& args);
    void EnemyStarFly(Arguments& args);
    void OnBattleReportChanged(Arguments& args);
    void OnRespawn(Arguments& args);
    void ShowBattleState();
};

} // namespace Client::UI::Battle
