#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "proto/match.pb.h"

namespace LocalWorld {

class World;

// Who fights whom. All seats are taken; those without a token are played by the computer.
struct Match {
    Pb::GameGo assignment; // doesn't name the server yet
    std::int32_t roomLevel = 0;
};

// Brings queuing players together. Robots take the seats that are left when a room's time is over. A match
// doesn't take its players out of the queue.
class Matching {
public:
    explicit Matching(World& world) : world(world) {}

    // The next complete match, or one without players when there is none.
    Match Next();
    // Runs an action that brings these players into a battle. When it throws, they are taken out of the
    // queue, and the result is false.
    bool Try(std::int32_t battle, const std::vector<std::int64_t>& players,
             const std::function<void()>& action) const;

private:
    // A team, or a player without one.
    struct Party {
        std::vector<std::int64_t> players;
        std::int64_t since = 0;
        std::int32_t cups = 0; // of the best tank
        std::int32_t battleId = 0;
        Ptr<ModeRoomPrototype> room;
    };
    std::vector<Party> Parties() const; // the longest waiting first
    // The parties for a battle with the first one; none while more may come.
    static std::vector<Party> Gather(const std::vector<Party>& parties, const Party& first);
    Match Seat(const std::vector<Party>& parties);
    Pb::PbBattlePlayer SeatOf(std::int64_t playerId) const;
    void AddRobots(Match& match, const ModeRoomPrototype& room, std::vector<std::int32_t> taken) const;
    static void AddOpponents(Match& match); // of the training

    World& world;
};

} // namespace LocalWorld
