/*
 * Keeps both sides' points next to the bars that show them, so a caller can read a count back, add
 * to it and set it again.
 */
#pragma once

#include <cstdint>

#include "ui/battle/modes/ShareBar.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class CaptureModePresenter : public PanelPresenter {
public:
    void SetTotal(std::int32_t points); // the most that a side can earn; both begin at 0
    void SetSelfNum(std::int32_t points);
    void SetEnemyNum(std::int32_t points);
    std::int32_t SelfNum() const { return totleSelfNum; }
    std::int32_t EnemyNum() const { return totleEnemyNum; }

private:
    Engine::Ref<Engine::Image> selfResourcesImg, armyResouecesImg;
    Engine::Ref<Engine::Text> selfPercentTxt, armyPercentTxt;
    // While the total is 0, ShareBar shows 0% whatever the points are.
    std::int32_t totleResourceNum = 0, totleSelfNum = 0, totleEnemyNum = 0;
};

} // namespace Client::UI::Battle
