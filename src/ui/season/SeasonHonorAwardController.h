#pragma once

#include "battle/NotYet.h"

namespace Client::UI::SeasonUI {

// Shows the honour that the player's tanks earned in the last season.
class SeasonHonorAwardController {
public:
    static void ShowSeasonHonorAward() { NotYet("SeasonHonorAwardController.ShowSeasonHonorAward"); }
};

} // namespace Client::UI::SeasonUI
