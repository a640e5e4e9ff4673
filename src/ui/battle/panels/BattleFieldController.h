#pragma once

#include <vector>

#include "engine/ui/Canvas.h"
#include "rules/BattlePlayer.h"
#include "ui/battle/panels/BattleFieldPresenter.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

class BattleFieldIconController;

// The scoreboard. It has a row for everybody who takes part when it is first opened; none is added or removed
// later.
class BattleFieldController : public PanelController<BattleFieldPresenter> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string& command, Arguments& args) override;

    void ShowBattleField(bool show) { canvas->SetEnabled(show); }
    void ShowGlance(bool show); // takes no touches, so that the player can go on fighting
    void FlushBattleFieldData();

private:
    void Close() { ShowBattleField(false); }
    void CreateRows(std::int32_t mode);
    void CreateRows(const std::vector<Ptr<BattlePlayer>>& players, const Engine::Ref<Engine::Object>& parent,
                    bool isTeam, std::int32_t mode);

    Engine::Ref<Engine::Canvas> canvas;
    std::vector<Engine::Ref<BattleFieldIconController>> battleFieldIcons;
};

} // namespace Client::UI::Battle
