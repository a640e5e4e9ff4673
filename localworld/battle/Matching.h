#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/records/battles/BattleModePrototype.h"
#include "data/records/battles/BattlePrototype.h"
#include "proto/match.pb.h"

namespace LocalWorld {

class World;

// Who fights whom. All seats are taken; whoever has no token is played by the computer.
struct Match {
    Pb::GameGo assignment; // without the server
    std::int32_t roomLevel = 0;
};

// Brings those together who queue. Robots take the seats that are left when a room's time is over. Whoever is
// in a match still queues.
class Matching {
public:
    explicit Matching(World& world) : world(world) {}

    // The next match that is complete; none has no players.
    Match Next();
    // For what brings these players into a battle. False when it fails: then they are back in the hall.
    bool Try(std::int32_t battle, const std::vector<std::int64_t>& players,
             const std::function<void()>& action) const;

private:
    // A team, or somebody alone.
    struct Party {
        std::vector<std::int64_t> players;
        std::int64_t since = 0;
        std::int32_t cups = 0; // of the best tank
        std::int32_t battleId = 0;
        Ptr<ModeRoomPrototype> room;
    };
    std::vector<Party> Parties() const; // the longest waiting first
    // Those who go into one battle with the first; nobody while more may come.
    static std::vector<Party> Gather(const std::vector<Party>& parties, const Party& first);
    Match Seat(const std::vector<Party>& parties);
    Pb::PbBattlePlayer SeatOf(std::int64_t playerId) const;
    void AddRobots(Match& match, const ModeRoomPrototype& room, std::vector<std::int32_t> taken) const;
    static void AddOpponents(Match& match); // of the training

    World& world;
};

} // namespace LocalWorld
