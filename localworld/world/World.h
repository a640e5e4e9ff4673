#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "data/records/Enumerations.h"
#include "engine/core/RandomSource.h"
#include "localworld/game/GameService.h"
#include "localworld/world/Player.h"
#include "proto/chat.pb.h"
#include "proto/group.pb.h"
#include "proto/team.pb.h"

namespace LocalWorld {

struct Group {
    Pb::PbGroupInfo info;
    std::vector<std::int64_t> members; // their records hold their roles
    Pb::PbGroupNotices notices;        // applications too
};

struct Team {
    Pb::PbTeam team; // the leader first
    std::set<std::int64_t> invited;
    std::set<std::int64_t> applicants;
    std::map<std::int64_t, std::int32_t> again; // who has said after a battle whether he goes on
};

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
    void On(const std::string& command, Reply (*handler)(World&, Player&, const PacketBody&));

    // Made when he isn't there yet.
    Player& Of(std::int64_t playerId);
    // None for a stranger.
    Player* Find(std::int64_t playerId);
    // Refuses the command when there is no such player.
    Player& Known(std::int64_t playerId);

    // To one who isn't there nothing is sent. What a handler pushes follows its answer.
    void Push(std::int64_t playerId, const std::string& command, const PacketBody& body);
    // Tells those who have him in a list that his record has changed.
    void Show(const Player& player);

    static std::int64_t Now();

    std::map<std::int64_t, Player> players;
    std::map<std::int64_t, Group> groups;
    std::map<std::int64_t, Team> teams;
    // The last lines of each channel by kind and key; those between two players all under key 0.
    std::map<std::pair<std::int32_t, std::int64_t>, std::deque<Pb::TextMessage>> lines;
    std::map<std::int64_t, std::int32_t> queue; // who waits for which battle

    // Tables that only the game service has a use for.
    Ptr<ActivityConfig> activities;
    RecordsById<VantaroChestBankPrototype> chestBanks;
    OrderedMap<std::int32_t, std::int32_t> tokenChests;

    Engine::SeededRandom random;
    std::int64_t lastId = 1'000'000; // of items, groups, mails and all else that needs one
    GameService service;             // ends before what its handlers use
};

} // namespace LocalWorld
