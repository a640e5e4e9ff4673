#pragma once

#include "engine/scene/Object.h"

namespace Client::UI::BattleBox {

// Whoever fills a card brings it into sight. The first time that is before the card's creation step.
template <class Card>
auto& ShowCard(Card& card) {
    card.GetObject()->SetActive(true);
    card.Presenter().RegisterIController(&card);
    return card.Presenter();
}

} // namespace Client::UI::BattleBox
