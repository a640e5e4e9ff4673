#pragma once

#include "ui/battle/modes/BossModeTeamIconPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// An ally in the fight against a boss.
class BossModeTeamIconController : public PanelController<BossModeTeamIconPresenter> {
public:
    // Returns none, and logs it, when there is no template.
    static Engine::Ref<BossModeTeamIconController>
    ShowBossModeTeamIcon(const Engine::Ref<Engine::Object>& parent);

    void ProcessUserInput(const std::string&, Arguments&) override {}

    void FlushIconData(const BattlePlayer& player) { Presenter().InitTeamIconData(player); }
    void FlushTeamHp(const BattlePlayer& player) { Presenter().FlushPlayerHp(player); }
    void SetRebirthTime(std::int64_t respawnAt) { Presenter().SetRebirthTime(respawnAt); }
    void RebirthSuccess(const BattlePlayer& player) { Presenter().RebirthSuccess(player); }
};

} // namespace Client::UI::Battle
