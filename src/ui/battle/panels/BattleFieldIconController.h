#pragma once

#include "ui/battle/panels/BattleFieldIconPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// A row of the scoreboard.
class BattleFieldIconController : public PanelController<BattleFieldIconPresenter> {
public:
    // Returns none, and logs it, when there is no template.
    static Engine::Ref<BattleFieldIconController>
    CreateBattleFieldIcon(const Engine::Ref<Engine::Object>& parent);

    void ProcessUserInput(const std::string&, Arguments&) override {}

    std::int64_t PlayerId() const { return battlePlayer ? battlePlayer->PlayerId() : 0; }
    // The score may be none.
    void FlushBattleFieldIconData(const Ptr<BattlePlayer>& player, bool isTeam, std::int32_t mode,
                                  const Ptr<BattleFieldData>& score);
    void FlushBattleFiledData(const Ptr<BattleFieldData>& score);

private:
    Ptr<BattlePlayer> battlePlayer;
};

} // namespace Client::UI::Battle
