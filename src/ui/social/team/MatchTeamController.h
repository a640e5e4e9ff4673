#pragma once

namespace Client::UI::Team {

// The team panel of the main screen.
class MatchTeamController {
public:
    // The panel puts the oldest waiting request up in its next frame.
    inline static bool checkTeamInvite = true;
};

} // namespace Client::UI::Team
