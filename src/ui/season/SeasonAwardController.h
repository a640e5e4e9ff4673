#pragma once

namespace Client::UI::SeasonUI {

// The rewards of the season's pass.
class SeasonAwardController {
public:
    static inline bool flushScrollRect = false; // the list opens at the player's level
};

} // namespace Client::UI::SeasonUI
