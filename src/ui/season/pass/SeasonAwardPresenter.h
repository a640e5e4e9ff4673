/*
 * Gives SeasonAwardController access to the widgets of the pass's screen and passes button clicks
 * on to it as commands.
 */
#pragma once

#include <vector>

#include "engine/ui/Image.h"
#include "ui/framework/PanelPresenter.h"

namespace Client::UI::SeasonUI {

class SeasonAwardPresenter : public PanelPresenter {
public:
    void SetOnceKeyGet(bool canGet);
    void SetLocked(bool on, bool canBuy); // the premium row
    void OfferLevels(bool on);

    const Ptr<Engine::Sprite>& PassPicture() const { return zhanlingSp; }

    // The command names of these three must match the keys in
    // SeasonAwardController::ProcessUserInput, or the click finds no handler.
    void OnBuyClick() { Send("buy"); }
    void OnLevelUpClick() { Send("levelup"); }
    void OnOnceKeyGetClick() { Send("oncekeyget"); }

private:
    Ptr<Engine::Sprite> zhanlingSp;
    Engine::Ref<Engine::Object> lockObj, buyObj, buyLevelsObj;
    Engine::Ref<Engine::Image> onceKeyBuyImg;
    std::vector<Ptr<Engine::Sprite>> onceGetSpArr; // there is something to claim, there isn't
};

} // namespace Client::UI::SeasonUI
