#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "rules/BattlePlayer.h"
#include "ui/battle/panels/PlayerBattleHeadPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class SurvivalHeadController;

// Shows the head of the player, and in survival modes those of his whole side.
class PlayerBattleHeadController : public PanelController<PlayerBattleHeadPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string&, Arguments&) override {}

    void CreatePlayerHead(std::int32_t mode);
    void CreatePlayerBattleHead(std::vector<Ptr<BattlePlayer>> players);

private:
    void WaitResurgence(Arguments& args);
    void SurvivalModeTeamDead(Arguments& args);
    void FlushSurvivalHeadData();
    void FlushSurvivalHeadData(std::int64_t playerId, std::int64_t respawnAt);

    std::vector<Engine::Ref<SurvivalHeadController>> survivalHeads; // all that were made
    Engine::OrderedMap<std::int64_t, Engine::Ref<SurvivalHeadController>> survivalHeadDic;
};

} // namespace Client::UI::Battle
