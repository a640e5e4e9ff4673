#pragma once

#include <cstdint>

#include "rules/BattlePlayer.h"
#include "ui/battle/panels/SurvivalHeadPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// The head of one player: who he is, his health, and when he is back.
class SurvivalHeadController : public PanelController<SurvivalHeadPresenter> {
public:
    // Returns none, and logs it, when there is no template.
    static Engine::Ref<SurvivalHeadController> CreateSurvivalHead(const Engine::Ref<Engine::Object>& parent);

    void Initialize() override;
    void ProcessUserInput(const std::string&, Arguments&) override {}

    void SetSurvivalHeadData(const BattlePlayer& player) { Presenter().SetHeadData(player); }
    void SetPlayerTeamFlag(std::int64_t playerId) { Presenter().SetHeadTeamFlag(playerId); }
    void SetHeadDownTime(std::int64_t respawnAt); // ms on the server's clock

private:
    void OnBattlePlayerNameChagned(Arguments& args);
};

} // namespace Client::UI::Battle
