#pragma once

#include "data/records/items/ItemUpgradedConfig.h"
#include "session/player/CrewData.h"
#include "session/player/PlayerData.h"
#include "ui/helpers/ClientUtil.h"

namespace Client::UI::Crew {

// Fills the card of a crew member: with his level and the way to the next one if the player has him,
// otherwise with where to get him.
template <class Card>
void ShowOwned(Card& card, const CrewPrototype& crew) {
    const CrewData& own = *PlayerData::Instance().CrewData;
    const Ptr<Pb::PlayerCrew> player = own.GetPlayerCrewDataById(crew.Id);
    const std::int32_t level = player ? player->level() : 1;
    card.ShowCrew(crew, level, player != nullptr);
    if (!player)
        card.ShowOrigin(ClientUtil::GetOriginDescription(crew.Origin, crew.OriginValue));
    else if (level < crew.MaxLevel)
        card.ShowMaterial(own.GetUpgradeMaterialCount(crew),
                          crew.UpgradedConfig->GetConfig(level + 1)->ItemCount);
    else
        card.ShowTop();
}

} // namespace Client::UI::Crew
