/*
 * Keeps the points of both sides and draws each as a share of a common total, so SetTotal has to
 * come first, and it clears both counts.
 */
#include "ui/battle/modes/CaptureModePresenter.h"

namespace Client::UI::Battle {

void CaptureModePresenter::SetTotal(std::int32_t points) {
    totleResourceNum = points;
    SetSelfNum(0);
    SetEnemyNum(0);
}

void CaptureModePresenter::SetSelfNum(std::int32_t points) {
    totleSelfNum = points;
    ShareBar::Show(selfResourcesImg, selfPercentTxt, points, totleResourceNum);
}

void CaptureModePresenter::SetEnemyNum(std::int32_t points) {
    totleEnemyNum = points;
    ShareBar::Show(armyResouecesImg, armyPercentTxt, points, totleResourceNum);
}

} // namespace Client::UI::Battle
