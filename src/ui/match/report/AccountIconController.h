/*
 * Declares a report row that can be refilled for another player while it keeps its tank card.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "ui/framework/PanelController.h"
#include "ui/match/report/AccountIconPresenter.h"
#include "ui/match/versus/BattleData.h"
#include "ui/tanks/TankCardItemController.h"

namespace Client::UI::BattleReport {

// A player of a battle that is over, with his tank.
class AccountIconController : public PanelController<AccountIconPresenter> {
public:
    using IconClick = std::function<void(std::int64_t playerId, const Engine::Vector3& position)>;

    void FlushTankInfoData(const VS::BattleData& entry, bool showMvp, bool showStars, IconClick callback);
    void ProcessUserInput(const std::string& command, Arguments& args) override;

private:
    void Click();
    void ShowTank();

    // A copy, so the row doesn't depend on the caller's list, which may be gone by the time of a
    // click.
    VS::BattleData battleData;
    IconClick IconClickFunc;
    // Null until the first ShowTank.
    Engine::Ref<Garage::TankCardItemController> tankCardCtrl;
};

} // namespace Client::UI::BattleReport
