#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/tween/Tweens.h"
#include "rules/BattlePlayer.h"
#include "ui/battle/modes/BossModePresenter.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/framework/PanelController.h"

namespace Client::Tank {
class GameTank;
}

namespace Client::UI::Battle {

class BossModeTeamIconController;

// Shows the boss's health and the player's allies, whom he can watch while his own tank is destroyed.
class BossModeController : public PanelController<BossModePresenter, ModeBase> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;
    void FlushModeDownTime(std::int64_t end) override;

    // The camera goes to the next ally who lives. False when there is none.
    bool ChangeWatch();

private:
    void Watch() { ChangeWatch(); }
    void CreateModeTeamIcon(const std::vector<Ptr<BattlePlayer>>& players);
    void SelectAllGameTank();
    Engine::Ref<BossModeTeamIconController> IconOf(std::int64_t playerId) const; // none for non-allies

    void InitBossHp(Arguments& args);
    void FlushBossHp(Arguments& args);
    void TeamHpReduce(Arguments& args);
    void TeamDead(Arguments& args);
    void RebirthTeam(Arguments& args);
    void OnPlayerDead(Arguments& args);
    void HideWatch();
    void BattleEnd(Arguments&) { HideWatch(); }

    std::vector<Engine::Ref<Tank::GameTank>> gameTanks; // that can be watched
    std::vector<Engine::Ref<BossModeTeamIconController>> bossModeTeamIcons;
    Engine::OrderedMap<std::int64_t, Engine::Ref<BossModeTeamIconController>> teamIconDic;
    std::int32_t maxHp = 0;
    std::size_t viewIndex = 0; // which of the tanks is looked at next
    Engine::TweenHandle watchDelay;
};

} // namespace Client::UI::Battle
