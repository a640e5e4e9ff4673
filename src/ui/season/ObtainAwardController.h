#pragma once

#include "battle/NotYet.h"
#include "data/records/ranks/RankRecords.h"
#include "engine/core/Ptr.h"

namespace Client::UI::GrowthRoad {

// Tells that a reward of the road of cups waits.
class ObtainAwardController {
public:
    static void ShowObtainAward(const Ptr<GrowthPrototype>& /*step*/) {
        NotYet("ObtainAwardController.ShowObtainAward");
    }
};

} // namespace Client::UI::GrowthRoad
