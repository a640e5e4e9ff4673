#pragma once

#include "ui/framework/PanelPresenter.h"

namespace Client::UI {

// A bar with the player's currencies. A press on one shows what it is for, until the next press elsewhere.
class CurrencyTipsPresenter : public PanelPresenter {
protected:
    void ShowTips(bool gold, bool diamond, bool honor);
    bool HasTip() const { return isGoldClick || isDiamndClick || isHonorClick; }
    // Whether a press begins in this frame, on none of the currencies.
    bool IsPressedElsewhere() const;

    Engine::Ref<Engine::Object> goldTipsObj, diamondTipsObj, honorTipsObj;
    bool isGoldClick = false, isDiamndClick = false, isHonorClick = false; // whose tip is open
};

} // namespace Client::UI
