#pragma once

#include <vector>

#include "proto/battle_state.pb.h"
#include "ui/battle/modes/CaptureModePresenter.h"
#include "ui/battle/modes/ModeBase.h"
#include "ui/framework/PanelController.h"

namespace Client::UI::Battle {

// Shows what both sides have earned in their circles. Between two reports of the battle server it keeps
// counting by itself.
class CaptureModeController : public PanelController<CaptureModePresenter, ModeBase> {
public:
    void Initialize() override;
    void ProcessUserInput(const std::string&, Arguments&) override {}

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void FlushCaptureSituation(Arguments& args);
    void BattleEnd(Arguments& args);
    bool Earn(Pb::CaptureArea& area, std::int64_t now) const; // false when it isn't time yet

    std::int64_t intervTime = 0;                        // ms between two gains of a circle
    std::int32_t addPointNum = 0;                       // points that each gain brings
    std::vector<Pb::CaptureArea> selfJumps, enemyJumps; // the circles of either side
};

} // namespace Client::UI::Battle
