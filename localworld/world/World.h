#pragma once

#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "data/records/Enumerations.h"
#include "engine/core/RandomSource.h"
#include "localworld/game/GameService.h"
#include "localworld/world/KeptWorld.h"
#include "localworld/world/Player.h"
#include "localworld/world/PlayerKind.h"
#include "proto/chat.pb.h"
#include "proto/group.pb.h"
#include "proto/hotfix.pb.h"
#include "proto/notice.pb.h"
#include "proto/team.pb.h"

namespace LocalWorld {

struct Group {
    Pb::PbGroupInfo info;
    std::vector<std::int64_t> members; // their records hold their roles
    Pb::PbGroupNotices notices;        // applications too
};

struct Team {
    Pb::PbTeam team;                                 // the leader first
    std::map<std::int64_t, std::int64_t> invited;    // players, each with the member who has invited him
    std::map<std::int64_t, std::int64_t> applicants; // players, each with the member whom he has asked
    std::map<std::int64_t, std::int32_t> again;      // who has said after a battle whether he goes on
};

// Each may be empty.
struct WorldFiles {
    std::filesystem::path kept;       // the folder in which the players outlast the process
    std::filesystem::path tablePatch; // changes of the game tables, looked at again and again
};

// The players and what they do with each other, behind the game service. It reads the game tables, which have
// to be loaded and stay. Used on the service's thread.
class World {
public:
    // Port 0 takes a free one.
    explicit World(Ptr<const Protocol> protocol, std::uint16_t port = 0, WorldFiles files = {});

    // What the commands of a topic use to enter themselves into the service's table. The player who sends the
    // command is the first argument after the world.
    template <class Request>
    void On(const std::string& command, Reply (*handler)(World&, Player&, const Request&)) {
        Enter(command, [=, this](Player& player, const PacketBody& body) {
            const Ptr<Request> request = body.As<Request>();
            return handler(*this, player, request ? *request : Request::default_instance());
        });
    }
    void On(const std::string& command, Reply (*handler)(World&, Player&));
    void On(const std::string& command, Reply (*handler)(World&, Player&, const PacketBody&));

    // Runs a command without a client. Nothing happens when it is refused.
    void Act(Player& player, const std::string& command, const PacketBody& body = nullptr);

    // Does what the clock has made due. Whoever runs the services calls it several times a second.
    void Tick();
    void After(std::int64_t milliseconds, std::function<void()> action);
    // For what mustn't stop anything else: what the action throws only goes into the log, each text once.
    void Attempt(const std::function<void()>& action);

    // Made when he isn't there yet.
    Player& Of(std::int64_t playerId);
    // None when there is no such player.
    Player* Find(std::int64_t playerId);
    // Refuses the command when there is no such player.
    Player& Known(std::int64_t playerId);

    // Nothing is sent to a player who isn't online. What a handler pushes follows its answer, or comes before
    // it when isFirst is set.
    void Push(std::int64_t playerId, const std::string& command, const PacketBody& body,
              bool isFirst = false);
    // Tells those who have him in a list that his record has changed.
    void Show(const Player& player);

    static std::int64_t Now();

    PlayerKind newPlayers = PlayerKind::Trained;
    std::map<std::int64_t, Player> players;
    std::map<std::int64_t, Group> groups;
    std::map<std::int64_t, Team> teams;
    // The last lines of each channel by kind and key, but for those between friends.
    std::map<std::pair<std::int32_t, std::int64_t>, std::deque<Pb::TextMessage>> lines;
    std::map<std::int64_t, QueuePlace> queue;           // by player
    std::map<std::int32_t, std::int32_t> chosenBattles; // by slot, instead of what the tables offer
    std::int64_t seasonStart = 0;
    Pb::NoticeDatas notices;
    Pb::PbHotfixConfig tablePatch;

    // Tables that only the game service has a use for.
    Ptr<ActivityConfig> activities;
    RecordsById<VantaroChestBankPrototype> chestBanks;
    OrderedMap<std::int32_t, std::int32_t> tokenChests;

    std::set<std::string> failures; // texts that Attempt has written into the log

    Engine::SeededRandom random;
    // The last id that was given to an item, group, mail, line or anything else. Clients remember those of a
    // world that was deleted, so each world begins elsewhere.
    std::int64_t lastId = 1'000'000 + Now() / 1000 % 1'000'000'000;

private:
    using Handler = std::function<Reply(Player&, const PacketBody&)>;
    void Enter(const std::string& command, Handler handler);
    void LookAtTablePatch();
    void Keep();

    std::map<std::string, Handler> handlers;
    std::multimap<std::int64_t, std::function<void()>> agenda;
    std::filesystem::path patchFile;
    std::string patchText;     // as it was last read
    std::int64_t lookedAt = 0; // the second of the last look at the files
    std::optional<KeptWorld> kept;

public:
    GameService service; // the last, so that it ends before what its handlers use
};

} // namespace LocalWorld
