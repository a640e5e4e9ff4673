#pragma once

#include <string>

#include "data/records/battles/BattleModeSlotPrototype.h"
#include "data/records/ranks/RankRecords.h"
#include "engine/core/Ptr.h"
#include "engine/draw/Sprite.h"

// The steps of the road of cups, as the hall and the road itself show them.
namespace Client::UI::GrowthRoad {

bool IsClaimed(const GrowthPrototype& step);
// The mode slot that the step opens. One that the tables lack is logged and gives none.
Ptr<BattleModeSlotPrototype> ModeOf(const GrowthPrototype& step);
// The picture of the mode that the step opens, otherwise of its first reward; may be none.
Ptr<Engine::Sprite> PictureOf(const GrowthPrototype& step);
std::string UnlockText(const std::string& nameKey); // "Unlocks Mallet"

} // namespace Client::UI::GrowthRoad
