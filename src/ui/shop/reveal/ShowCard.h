#pragma once

#include "engine/scene/Object.h"

namespace Client::UI::BattleBox {

// Shows a card that is about to be filled. The first time this happens before the card's OnCreate, so the
// controller is registered here.
template <class Card>
auto& ShowCard(Card& card) {
    card.GetObject()->SetActive(true);
    card.Presenter().RegisterIController(&card);
    return card.Presenter();
}

} // namespace Client::UI::BattleBox
