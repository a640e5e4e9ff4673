#pragma once

#include <cstdint>

#include "proto/player.pb.h"

namespace Client::UI::ArmyGroup {

// What the officers of the player's army group do with the members below them. An action is sent at once, and
// the player is told when it was.
class GroupOffice {
public:
    static bool IsOfficer(); // the player himself
    static bool CanAppoint(const Pb::PlayerInfo& member);
    // The post that a member gets by it. From the deputy's the leader promotes to his own, which he gives
    // away.
    static std::int32_t Above(const Pb::PlayerInfo& member);
    static std::int32_t Below(const Pb::PlayerInfo& member);

    static void Promote(const Pb::PlayerInfo& member);
    static void Demote(const Pb::PlayerInfo& member);
    static void Kick(const Pb::PlayerInfo& member);
};

} // namespace Client::UI::ArmyGroup
