/*
 * Chooses the rules for a battle's mode and holds what the modes share: the first stars, the
 * verdict and the ranking. The verdict is kept as the number of the winning side, which ResultOf
 * turns into the result of one fighter.
 */
#include "localworld/battle/BattleMode.h"

#include <algorithm>

#include "data/records/battles/BattleModePrototype.h"
#include "localworld/battle/StormMode.h"
#include "localworld/battle/TeamModes.h"
#include "localworld/battle/TrainingMode.h"

namespace LocalWorld {

std::unique_ptr<BattleMode> BattleMode::Make(BattleField& field) {
    switch (field.prototype->ModeId()) {
    case BattleModeId::Base: return std::make_unique<BaseMode>(field);
    case BattleModeId::Hunt: return std::make_unique<HuntMode>(field);
    case BattleModeId::SurvivalSolo:
    case BattleModeId::Survival: return std::make_unique<StormMode>(field);
    case BattleModeId::Newbie: return std::make_unique<TrainingMode>(field);
    case BattleModeId::Boss: return std::make_unique<BossMode>(field);
    case BattleModeId::Capture: return std::make_unique<CaptureMode>(field);
    default: throw std::invalid_argument("no such mode: " + std::to_string(field.prototype->ModeId()));
    }
}

std::int32_t BattleMode::InitialStars() const {
    return field.prototype->ModePrototype->GetOption("player_initial_stars", 2);
}

void BattleMode::DecideBy(std::int64_t ofSide1, std::int64_t ofSide2) {
    // 5 against 3 gives side 1, 3 against 5 side 2, and 4 against 4 gives 0, the draw.
    winner = ofSide1 == ofSide2 ? 0 : ofSide1 > ofSide2 ? 1 : 2;
}

Pb::BattleResult BattleMode::ResultOf(const Fighter& fighter) const {
    // A player who leaves before the end has lost.
    if (!winner) return Pb::Lose;
    return *winner == 0 ? Pb::Even : *winner == fighter.Side() ? Pb::Win : Pb::Lose;
}

std::int32_t BattleMode::RankOf(const Fighter& fighter) const {
    // Counts the players who are strictly better, so equals share a rank: merits of 9, 7, 7 and 4
    // give the ranks 1, 2, 2 and 4.
    return 1 + static_cast<std::int32_t>(std::ranges::count_if(field.fighters, [&](const Fighter& other) {
               return !other.npc && other.Merit() > fighter.Merit();
           }));
}

} // namespace LocalWorld
