/*
 * Keeps the three currency tips in step with their flags and tells whether a press begins away
 * from the currency buttons. Those buttons are left out because their clicks toggle by the flags:
 * closing on the press would make the click reopen the tip.
 */
#include "ui/hall/top/CurrencyTipsPresenter.h"

#include <string>

#include "engine/ui/TouchInput.h"

namespace Client::UI {

void CurrencyTipsPresenter::ShowTips(bool gold, bool diamond, bool honor) {
    goldTipsObj->SetActive(isGoldClick = gold);
    diamondTipsObj->SetActive(isDiamndClick = diamond);
    honorTipsObj->SetActive(isHonorClick = honor);
}

bool CurrencyTipsPresenter::IsPressedElsewhere() const {
    const Engine::TouchInput& input = GetWorld().Part<Engine::TouchInput>();
    if (!input.PointerWentDown()) return false;
    const Engine::Ref<Engine::Object> selected = input.Selected();
    const std::string name = selected ? selected->Name() : "";
    return name != "GoldBtn" && name != "DiamondBtn" && name != "honorBtn";
}

} // namespace Client::UI
