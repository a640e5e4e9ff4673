#pragma once

#include <cstdint>

#include "proto/player.pb.h"

namespace Client::UI::ArmyGroup {

// What the officers of the player's army group can do with the members below them. An action is sent at once,
// and a toast tells the player that it was.
class GroupOffice {
public:
    static bool IsOfficer(); // the player himself
    static bool CanAppoint(const Pb::PlayerInfo& member);
    // The posts above and below the member's own. A deputy whom the leader promotes takes over as leader.
    static std::int32_t Above(const Pb::PlayerInfo& member);
    static std::int32_t Below(const Pb::PlayerInfo& member);

    static void Promote(const Pb::PlayerInfo& member);
    static void Demote(const Pb::PlayerInfo& member);
    static void Kick(const Pb::PlayerInfo& member);
};

} // namespace Client::UI::ArmyGroup
