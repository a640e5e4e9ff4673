/*
 * Switches the buttons and the lock of the pass's screen by flags that the controller works out.
 */
#include "ui/season/pass/SeasonAwardPresenter.h"

#include "engine/scene/Object.h"

namespace Client::UI::SeasonUI {

void SeasonAwardPresenter::SetOnceKeyGet(bool canGet) {
    // Needs both sprites in the list, as at() throws for a missing one.
    onceKeyBuyImg->SetSprite(onceGetSpArr.at(canGet ? 0 : 1));
    onceKeyBuyImg->SetColor({1, 1, 1, canGet ? 1.0f : 0.4f});
}

void SeasonAwardPresenter::SetLocked(bool on, bool canBuy) {
    lockObj->SetActive(on);
    buyObj->SetActive(on && canBuy);
}

void SeasonAwardPresenter::OfferLevels(bool on) { buyLevelsObj->SetActive(on); }

} // namespace Client::UI::SeasonUI
