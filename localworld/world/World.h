#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "engine/core/RandomSource.h"
#include "localworld/game/GameService.h"
#include "localworld/world/Player.h"

namespace LocalWorld {

// The players and what they do with each other, behind the game service. It reads the game tables, which have
// to be loaded and stay. Used on the service's thread.
class World {
public:
    // Port 0 takes a free one.
    explicit World(Ptr<const Protocol> protocol, std::uint16_t port = 0);

    // What the commands of a topic use to enter themselves into the service's table. Whoever plays is the
    // first argument after the world.
    template <class Request>
    void On(const std::string& command, Reply (*handler)(World&, Player&, const Request&)) {
        service.commands.On<Request>(command, [=, this](Visitor& visitor, const Request& request) {
            return handler(*this, Of(visitor.PlayerId()), request);
        });
    }
    void On(const std::string& command, Reply (*handler)(World&, Player&));

    // Made when he isn't there yet.
    Player& Of(std::int64_t playerId);
    // None for a stranger.
    Player* Find(std::int64_t playerId);

    // To one who isn't there nothing is sent. What a handler pushes follows its answer.
    void Push(std::int64_t playerId, const std::string& command, const PacketBody& body) {
        service.Push(playerId, command, body);
    }
    // Tells those who see him in a list.
    void ShowStatus(Player& player, PlayerStatus status);

    static std::int64_t Now();

    std::map<std::int64_t, Player> players;
    Engine::SeededRandom random;
    std::int64_t lastId = 1'000'000; // of items, groups, mails and all else that needs one
    GameService service;             // ends before what its handlers use
};

} // namespace LocalWorld
