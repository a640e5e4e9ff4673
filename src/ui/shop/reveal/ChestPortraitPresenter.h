/*
 * Declares the portrait panel's widgets, for the large card and the small one, which SetPortrait
 * passes on to ShowPictureCard.
 */
#pragma once

#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

class ChestPortraitPresenter : public ChestCardPresenter {
public:
    void SetPortrait(const ItemPrototype& item);

private:
    Engine::Ref<Engine::Text> infoPortraitName;
    Engine::Ref<Engine::Image> infoPortraitIcon, itemPortraitIcon, itemPortraitBg;
    Engine::Ref<Engine::Object> portraitItem; // the small card
};

} // namespace Client::UI::BattleBox
