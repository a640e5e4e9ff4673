/*
 * Shows the boss's health as a share of its maximum, and holds the watch button, whose click goes
 * to the controller as a command.
 */
#pragma once

#include "engine/scene/Object.h"
#include "ui/battle/modes/ShareBar.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::Battle {

class BossModePresenter : public PanelPresenter {
public:
    // Takes doubles, which hold both the fractional health and the whole-number maximum exactly.
    void SetHpPercent(double health, double most) { ShareBar::Show(fillNumImg, hpPercentTxt, health, most); }
    void SetWatchActive(bool active) { watchBtnObj->SetActive(active); }
    void OnWatchBtnClick() { Send("watch"); }
    const Engine::Ref<Engine::Object>& IconParentTran() const { return iconParentTran; }

private:
    Engine::Ref<Engine::Image> fillNumImg;
    Engine::Ref<Engine::Text> hpPercentTxt;
    Engine::Ref<Engine::Object> watchBtnObj, iconParentTran;
};

} // namespace Client::UI::Battle
