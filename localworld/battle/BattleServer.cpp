/*
 * Runs the battles and their connections on the thread of the world's service, which the public
 * calls enter through service.Run where they come from outside. A new connection becomes a guest,
 * who has to identify himself with his first packet; after that his packets go to his battle. Tick
 * drops silent guests, begins new matches, moves the battles on and removes the finished ones.
 * Guests hold plain pointers to their battle and fighter, so they have to go before the battle
 * does.
 */
#include "localworld/battle/BattleServer.h"

#include <algorithm>
#include <utility>

#include "engine/core/EngineLog.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"

namespace LocalWorld {

BattleServer::BattleServer(World& world) : world(world), matching(world) {
    world.service.Run([&] {
        // With port 0 the system picks a free one. Begin asks the door for it and tells the
        // clients.
        door.emplace(world.service.Context(), 0,
                     [this](std::shared_ptr<Door::Socket> socket) { Welcome(std::move(socket)); });
    });
}

BattleServer::~BattleServer() {
    world.service.Run([this] {
        door->Shut();
        for (const Guest& guest : guests)
            guest.link->Close();
        guests.clear();  // packets that still come in reach nobody
        battles.clear(); // their timers belong to this thread
    });
    world.service.Run([] {}); // waits for what the connections have still to report
}

// --- battles

void BattleServer::Tick() {
    CloseSilent();
    // A match without players means that no further one is ready.
    for (Match match = matching.Next(); match.assignment.players_size() > 0; match = matching.Next())
        Begin(match);
    for (auto battle = battles.begin(); battle != battles.end();) {
        try {
            // Caught for each battle by itself, so that an error in one doesn't keep the others
            // from their tick.
            battle->Tick();
        } catch (const std::exception& error) {
            Engine::EngineLog::Error("Battle {0} stumbles: {1}", battle->Id(), error.what());
            battle->Stumble();
        }
        if (!battle->IsDone()) {
            ++battle;
            continue;
        }
        // Before the battle is erased, because these guests point into it.
        std::erase_if(guests, [&](const Guest& guest) {
            if (guest.battle != &*battle) return false;
            guest.link->Close();
            return true;
        });
        battle = battles.erase(battle);
    }
}

Battle* BattleServer::BattleOf(std::int64_t playerId) {
    const auto found =
        std::ranges::find_if(battles, [&](Battle& battle) { return battle.Field().Find(playerId); });
    return found == battles.end() ? nullptr : &*found;
}

void BattleServer::Begin(const Match& match) {
    std::vector<std::int64_t> players;
    for (const Pb::PbBattlePlayer& seat : match.assignment.players())
        players.push_back(seat.info().id());
    // If this fails, no battle was begun and nobody is sent into one.
    if (!matching.Try(match.assignment.channel().battle_id(), players,
                      [&] { battles.emplace_back(world, numbers, match); }))
        return;
    for (const Pb::PbBattlePlayer& seat : match.assignment.players()) {
        if (IsResident(seat.info().id())) EnterBattle(world, world.Of(seat.info().id()), {});
        if (seat.token().empty()) continue;
        // Each player gets his own copy without the tokens of the others, because Identify takes a
        // token as proof of who is calling. The loopback address means that the clients run on
        // this machine.
        Pb::GameGo his = match.assignment;
        his.mutable_server()->set_host("127.0.0.1");
        his.mutable_server()->set_port(door->Port());
        for (Pb::PbBattlePlayer& other : *his.mutable_players())
            if (other.info().id() != seat.info().id()) other.clear_token();
        EnterBattle(world, world.Of(seat.info().id()), his);
    }
}

// --- clients

void BattleServer::Welcome(std::shared_ptr<Door::Socket> socket) {
    const auto link = std::make_shared<BattleLink>(std::move(socket));
    guests.push_back({.link = link, .heardAt = awake});
    link->Start([this](BattleLink& from, std::string_view packet) { OnPacket(from, packet); },
                [this](BattleLink& from) { OnClosed(from); });
}

std::list<BattleServer::Guest>::iterator BattleServer::PlaceOf(const BattleLink& link) {
    return std::ranges::find_if(guests, [&](const Guest& guest) { return guest.link.get() == &link; });
}

void BattleServer::OnPacket(BattleLink& link, std::string_view packet) {
    const auto found = PlaceOf(link);
    if (found == guests.end()) return;
    Guest& guest = *found;
    guest.heardAt = awake;
    try {
        if (guest.player) return guest.battle->OnPacket(*guest.player, packet);
        if (Identify(guest, packet)) return;
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("A packet of a battle's client can't be handled: {0}", error.what());
        if (guest.player) return; // he stays connected: his next packet may be sound
    }
    // Reached when a guest who isn't identified yet sends something unfit. Close still lets an
    // answer go out that Identify has queued, such as the one about the version.
    link.Close();
    guests.erase(found);
}

bool BattleServer::Identify(Guest& guest, std::string_view packet) {
    BinaryReader reader(packet);
    const auto type = reader.Read<ChannelPacket>();
    const auto version = reader.Read<std::int32_t>();
    const auto id = reader.Read<std::int64_t>();
    reader.ReadString(); // the player's name, which is known
    const std::string_view token = reader.ReadString();
    if (type != ChannelPacket::RequestID || reader.Failed()) return false;
    if (version != Volley::kVersion) {
        guest.link->Send(Pack(ChannelPacket::ResponseID, std::int32_t{0}));
        return false;
    }
    for (Battle& battle : battles) {
        Fighter* const player = battle.PlayerOf(token);
        if (!player || player->Id() != id) continue;
        // Has to run before guest.player is set below, or this guest would match too and be
        // erased. The others may go meanwhile, since erasing from a list leaves references to the
        // remaining guests valid.
        std::erase_if(guests, [&](const Guest& other) {
            return other.player == player; // the battle closes its connection
        });
        battle.Connect(*player, guest.link);
        guest.battle = &battle;
        guest.player = player;
        guest.link->Send(Pack(ChannelPacket::ResponseID, Volley::kVersion, id, ToChannelTime(World::Now())));
        return true;
    }
    Engine::EngineLog::Error("Player {0} has no place in any battle", id);
    return false;
}

void BattleServer::OnClosed(BattleLink& link) {
    const auto found = PlaceOf(link);
    // The report is posted and comes a little later, so the guest may have been removed in
    // between.
    if (found == guests.end()) return;
    const Guest guest = std::exchange(*found, {});
    guests.erase(found);
    if (guest.player) guest.battle->Disconnect(*guest.player);
}

void BattleServer::CloseSilent() {
    constexpr std::int64_t kLongestStep = 1'000; // a longer one: the machine has slept or its clock was set
    const std::int64_t now = BattleField::Now();
    // Counts only time in which the server was running: a sleep of 60,000 ms adds 1,000, and a
    // clock set back adds 0. Otherwise all guests would seem silent after a pause.
    awake += std::clamp<std::int64_t>(now - std::exchange(lastTick, now), 0, kLongestStep);
    std::erase_if(guests, [this](const Guest& guest) {
        const bool isReady = guest.player && guest.player->client->isReady;
        // Guests who are still loading or haven't identified themselves get the longer limit.
        if (awake - guest.heardAt <= (isReady ? numbers.longestSilence : numbers.longestLoading))
            return false;
        guest.link->Close();
        // By hand, because Close doesn't report back through OnClosed.
        if (guest.player) guest.battle->Disconnect(*guest.player);
        return true;
    });
}

void BattleServer::Cut(std::int64_t player) {
    world.service.Run([&] {
        std::erase_if(guests, [&](const Guest& guest) {
            if (!guest.IsOf(player)) return false;
            guest.link->Close();
            if (guest.player) guest.battle->Disconnect(*guest.player);
            return true;
        });
    });
}

void BattleServer::CutUnnoticed(std::int64_t player) {
    world.service.Run([&] {
        // The guest stays in the list with an open socket, but his packets no longer arrive and
        // heardAt stands still. So the server learns of the loss only when CloseSilent finds him
        // silent for too long.
        for (const Guest& guest : guests)
            if (guest.IsOf(player)) guest.link->Lose();
    });
}

void BattleServer::Refuse(bool refuse) {
    world.service.Run([&] { refuse ? door->Shut() : door->Open(); });
}

} // namespace LocalWorld
