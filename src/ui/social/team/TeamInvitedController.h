#pragma once

#include "engine/core/Ptr.h"
#include "proto/team.pb.h"
#include "session/player/team/TeamData.h"

namespace Client::UI::Team {

// The dialog that asks the player about one invitation or application.
class TeamInvitedController {
public:
    static void ShowTeamInvitedCtrl(const Ptr<Pb::PbPlayerProfile>& profile, TeamInvitedType kind);
    static bool CheckInvitedActive();
};

} // namespace Client::UI::Team
