#pragma once

#include "localworld/battle/BattleMode.h"

namespace LocalWorld {

struct Player;

// What a battle of this mode brings him, before the limits of the day.
Pb::PbBattleRewards Rewards(const BattleNumbers& numbers, const Player& player, std::int32_t tankCups,
                            std::int32_t mode, Pb::BattleResult result, bool isBest);

// Takes the player out of the battle: his client may go to another one, and he gets what the battle has
// brought him, with a report. A player who leaves before the end has lost; in a storm he keeps the place that
// he has reached.
void GiveResult(const BattleField& field, const BattleMode& mode, const Fighter& player);

// To be called when the battle is over: the residents who took part are free again.
void ReleaseResidents(const BattleField& field);

} // namespace LocalWorld
