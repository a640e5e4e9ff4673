/*
 * Declares the widgets that SetHall lends to ShowPictureCard; only the small card has a background
 * of its own here.
 */
#pragma once

#include "ui/shop/reveal/ChestCardPresenter.h"

namespace Client::UI::BattleBox {

class ChestHallPresenter : public ChestCardPresenter {
public:
    void SetHall(const ItemPrototype& item);

private:
    Engine::Ref<Engine::Text> infoHallName;
    Engine::Ref<Engine::Image> infoHallIcon, itemHallIcon, itemHallBg;
    Engine::Ref<Engine::Object> hallItem; // the small card
};

} // namespace Client::UI::BattleBox
