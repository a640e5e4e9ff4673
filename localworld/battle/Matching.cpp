/*
 * Turns the queue into complete battles. Waiting players are grouped into parties, sorted by how
 * long they have waited, and the first party that can fill a room, or whose room has run out of
 * time, gets a battle with those that fit it. The people are seated first, whole teams together
 * where possible, and computer players fill what is left. The lookup of a party's room and the
 * seating run under a guard that takes the players out of the queue when something throws, so a
 * broken battle can't hold up the others.
 */
#include "localworld/battle/Matching.h"

#include <algorithm>
#include <map>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "engine/core/EngineLog.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/battle/TrainingMode.h"
#include "localworld/net/Secret.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "rules/NpcUtils.h"

namespace LocalWorld {

namespace {

// Ids rise by one from here (-9999, -9998 and so on). The distance from this value also serves as
// the index for picking robots and names.
constexpr std::int64_t kFirstRobotId = -9'999;
constexpr std::int64_t kLongestCut = 10'000; // ms; after a shorter cut the client comes back by itself

// The sides that still have room, the emptiest first.
std::vector<std::int32_t> SidesFor(const std::vector<std::int32_t>& taken, std::int32_t size,
                                   std::int32_t newcomers) {
    // With 5 seats a side and 3 and 1 of them taken, two newcomers fit on both sides and side 2
    // comes first; three newcomers fit only on side 2. Among equally full sides the lower number
    // wins, as the sort is stable. Index 0 of the list is unused.
    std::vector<std::int32_t> sides;
    for (std::int32_t side = 1; side < std::ssize(taken); ++side)
        if (taken[side] + newcomers <= size) sides.push_back(side);
    std::ranges::stable_sort(sides, {}, [&](std::int32_t side) { return taken[side]; });
    return sides;
}

std::int32_t SomeAvatar() {
    const auto avatar =
        Util::RandomItem(BaseConfigManager::Instance()->GetItemsBySubFamily(ItemSubFamilyId::HeadPortrait));
    return avatar ? avatar->Id : 0;
}

// The room's own robots first, then those of the neighbouring rooms.
std::vector<Ptr<BattleRobot>> RobotsFor(const ModeRoomPrototype& room, const BattlePrototype& battle) {
    const std::vector<std::int32_t>& types = battle.ModePrototype->AiTankTypes;
    // A copy, so that putting the room's own level in front leaves the configuration unchanged.
    std::vector<std::int32_t> levels = room.ExtendLevels;
    levels.insert(levels.begin(), room.RoomLevel);
    std::vector<Ptr<BattleRobot>> robots;
    for (const std::int32_t level : levels) {
        std::vector<Ptr<BattleRobot>> own;
        for (const auto& [type, list] :
             BaseConfigManager::Instance()->RobotConfig->RandomRobots(room.ModeId, level))
            if (std::ranges::find(types, static_cast<std::int32_t>(type)) != types.end())
                own.insert(own.end(), list.begin(), list.end());
        // Each level is shuffled by itself: the robots vary, but those of a nearer entry in the
        // list still come before the later ones.
        Util::Shuffle(own);
        robots.insert(robots.end(), own.begin(), own.end());
    }
    return robots;
}

// Names from all rooms, shuffled: a room's own would be the same eight in each battle.
std::vector<std::string> SomeNames() {
    constexpr std::int32_t kFirstOfRooms = 10'000; // smaller ids are bosses, guards and summons
    std::vector<std::string> names;
    // Each name is taken once, so robots share one only when a battle has more of them than there
    // are names.
    for (const Ptr<BattleRobot>& robot : BaseConfigManager::Instance()->RobotConfig->Robots)
        if (robot->Id >= kFirstOfRooms && std::ranges::find(names, robot->I18NName) == names.end())
            names.push_back(robot->I18NName);
    Util::Shuffle(names);
    return names;
}

} // namespace

Match Matching::Next() {
    const std::vector<Party> parties = Parties();
    for (const Party& first : parties) {
        const std::vector<Party> together = Gather(parties, first);
        if (together.empty()) continue;
        std::vector<std::int64_t> players;
        for (const Party& party : together)
            players.insert(players.end(), party.players.begin(), party.players.end());
        Match match;
        // A failed attempt has changed the queue, and the list of parties is out of date with it.
        // So the search starts again from a fresh list instead of going on with the loop.
        return Try(first.battleId, players, [&] { match = Seat(together); }) ? match : Next();
    }
    return {};
}

bool Matching::Try(std::int32_t battle, const std::vector<std::int64_t>& players,
                   const std::function<void()>& action) const {
    // Only standard exceptions are caught. This is where an action reports that a battle can't be
    // made, by throwing, as AddRobots does when it finds no robots.
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        Engine::EngineLog::Error("There is no battle {0}: {1}", battle, error.what());
    }
    for (const std::int64_t id : players) {
        Player* const player = world.Find(id);
        if (!player) continue; // a robot
        Dequeue(world, *player);
        // The client is told as well, or it would go on showing a search that has ended on the
        // server.
        world.Push(id, "Team.NotifyDequeue", Make<Pb::PbInt64>([&](auto& push) { push.set_value(id); }));
    }
    return false;
}

std::vector<Matching::Party> Matching::Parties() const {
    std::map<std::int64_t, Party> parties; // by team or player
    const auto keyOf = [](const Player& player) {
        const std::int64_t team = player.data.info().joined_team().team_id();
        return team ? team : player.Id();
    };
    const auto join = [](Party& party, const Player& player, const QueuePlace& place) {
        const Ptr<TankEntity> tank = player.items.GetTank(place.tankId);
        party.players.push_back(player.Id());
        // The wait of a team counts from its latest member: with places taken at 1,000 and 5,000
        // it is 5,000. A tank that isn't found counts as 0 cups.
        party.since = std::max(party.since, place.since);
        party.cups = std::max(party.cups, tank ? tank->Cups() : 0);
        party.battleId = place.battleId;
    };
    // Queued players whose gameGo is filled are passed over but keep their places in the queue.
    for (const auto& [id, place] : world.queue)
        if (const Player& player = world.players.at(id); player.gameGo.empty())
            join(parties[keyOf(player)], player, place);
    // Residents alone don't start a battle; they only fill up one that a person waits for. This
    // has to come before the cut players are added, so that a cut player can't keep a party of
    // residents alive.
    std::erase_if(parties,
                  [](const auto& entry) { return std::ranges::all_of(entry.second.players, IsResident); });
    // A player whose connection is cut for a moment is matched all the same: he finds the battle when he is
    // back.
    for (const auto& [id, player] : world.players) {
        if (!player.lostPlace || !player.gameGo.empty() || World::Now() - player.leftAt > kLongestCut)
            continue;
        // Only an existing party is looked up, so a player who is cut off joins his waiting team
        // but never makes a party of his own.
        if (const auto party = parties.find(keyOf(player)); party != parties.end())
            join(party->second, player, *player.lostPlace);
    }
    std::vector<Party> sorted;
    for (auto& [id, party] : parties) {
        // The loop over the queue is done, so the guard may take players out of it here. A party
        // without a fitting room is left out of the list but stays queued.
        const bool isKnown = Try(party.battleId, party.players, [&] {
            const Ptr<BattlePrototype> battle = BaseConfigManager::Instance()->GetBattle(party.battleId);
            party.room = battle->ModePrototype->GetMatchRoomPrototype(party.cups);
        });
        if (isKnown && party.room) sorted.push_back(std::move(party));
    }
    std::ranges::stable_sort(sorted, {}, &Party::since);
    return sorted;
}

// Takes parties in the order of their waiting, and skips one that is too large for the seats left
// so that smaller ones behind it can still fill them. With 4 seats for people and parties of 3, 2
// and 1, the first and the last make it full. Being late opens the neighbouring levels and also
// allows a battle that isn't full.
std::vector<Matching::Party> Matching::Gather(const std::vector<Party>& parties, const Party& first) {
    const ModeRoomPrototype& room = *first.room;
    const IntTuple seats = BaseConfigManager::Instance()->GetBattle(first.battleId)->MatchRange;
    const bool isLate = World::Now() - first.since >= room.Timeout;
    const auto fits = [&](const Party& party) {
        const bool isNear =
            isLate && std::ranges::find(room.ExtendLevels, party.room->RoomLevel) != room.ExtendLevels.end();
        return party.battleId == first.battleId && (party.room->RoomLevel == room.RoomLevel || isNear);
    };
    std::vector<Party> together;
    // Seats per side times the number of sides, or less if the room limits how many people may
    // play.
    std::int32_t left = std::min(seats.Item1 * seats.Item2, room.MaxRealPlayer);
    for (const Party& party : parties) {
        const auto count = static_cast<std::int32_t>(party.players.size());
        if (count > left || !fits(party)) continue;
        together.push_back(party);
        left -= count;
    }
    return left == 0 || isLate ? together : std::vector<Party>();
}

Match Matching::Seat(const std::vector<Party>& parties) {
    // Players whose connection is cut have their place in lostPlace instead of the queue. It is
    // moved back first, because SeatOf looks up the tank in the queue and would throw without an
    // entry.
    for (const Party& party : parties)
        for (const std::int64_t id : party.players)
            if (auto& lost = world.players.at(id).lostPlace) world.queue[id] = *std::exchange(lost, {});
    // The party that has waited longest settles the room, and with it the levels of the robots.
    const Party& first = parties.front();
    const Ptr<BattlePrototype> battle = BaseConfigManager::Instance()->GetBattle(first.battleId);
    Match match{.roomLevel = first.room->RoomLevel};
    Pb::ChannelItem& channel = *match.assignment.mutable_channel();
    channel.set_battle_instance_id(++world.lastId);
    channel.set_channel_id(static_cast<std::int32_t>(world.lastId));
    channel.set_battle_id(battle->Id);
    channel.set_battle_scene_id(battle->SceneId);
    channel.set_password(NewSecret());
    channel.mutable_schedule()->set_start_at(World::Now());
    channel.mutable_schedule()->set_end_at(World::Now() + battle->Timeout);
    // Room levels count from 1. A level of 0 becomes a huge number in the unsigned cast, so this
    // one test keeps out both ends and the factor stays unset.
    if (const auto level = static_cast<std::size_t>(match.roomLevel - 1);
        level < battle->AiEnmityFactors.size())
        channel.set_ai_enmity_factor(battle->AiEnmityFactors[level]);

    const std::int32_t size = battle->MatchRange.Item1;
    std::vector<std::int32_t> taken(battle->MatchRange.Item2 + 1); // seats by side, which count from 1
    const auto sit = [&](std::int64_t player, std::int32_t side) {
        Pb::PbBattlePlayer& seat = *match.assignment.add_players();
        seat = SeatOf(player);
        seat.mutable_seat()->set_alliance(side);
        seat.mutable_seat()->set_index(taken[side]++);
    };
    // Large teams choose while the sides are still empty. With 3 seats a side and parties of 1, 2
    // and 3, seating in that order would leave no whole side for the last; from the largest down,
    // the 3 take one side and the 2 and the 1 share the other.
    std::vector<const Party*> largestFirst;
    largestFirst.reserve(parties.size());
    for (const Party& party : parties)
        largestFirst.push_back(&party);
    std::ranges::stable_sort(largestFirst, std::greater(),
                             [](const Party* each) { return each->players.size(); });
    for (const Party* party : largestFirst) {
        const auto count = static_cast<std::int32_t>(party->players.size());
        const std::vector<std::int32_t> sides = SidesFor(taken, size, count);
        // When no side holds the whole team, each member goes to the side that is emptiest at that
        // moment. There is one, since Gather lets in no more players than there are seats.
        for (const std::int64_t player : party->players) // a team may be too large for a single side
            sit(player, sides.empty() ? SidesFor(taken, size, 1).front() : sides.front());
    }
    // The training has its own fixed opponents and doesn't fill up the sides.
    if (battle->ModeId() == BattleModeId::Newbie)
        AddOpponents(match);
    else
        AddRobots(match, *first.room, std::move(taken));
    return match;
}

Pb::PbBattlePlayer Matching::SeatOf(std::int64_t playerId) const {
    const Player& player = world.players.at(playerId);
    const Ptr<TankEntity> tank = player.items.GetTank(world.queue.at(playerId).tankId);
    Pb::PbBattlePlayer seat;
    *seat.mutable_info() = player.data.info();
    *seat.mutable_tank()->mutable_player_tank() = *tank->PlayerTank();
    seat.set_is_robot(IsResident(playerId));
    // Without a token the seat is played by the computer, so residents get none.
    if (!seat.is_robot()) seat.set_token(NewSecret());
    seat.set_obtainable_tokens(player.extra.obtainable_tokens().obtainable_tokens());
    seat.set_battle_count(player.items.GetItemCount(ItemId::BattleCount));
    seat.set_credits(player.items.GetItemCount(ItemId::Credits));
    return seat;
}

void Matching::AddRobots(Match& match, const ModeRoomPrototype& room, std::vector<std::int32_t> taken) const {
    constexpr std::int32_t kSpread = 2; // levels around those of the players
    constexpr std::int32_t kHelp = 2;   // more levels for the robots on the side of beginners
    const Ptr<BattlePrototype> battle =
        BaseConfigManager::Instance()->GetBattle(match.assignment.channel().battle_id());
    const std::vector<Ptr<BattleRobot>> robots = RobotsFor(room, *battle);
    // Ends up in Try, which takes the players out of the queue. It also keeps the remainder below
    // from dividing by zero.
    if (robots.empty()) throw std::invalid_argument("no robots for battle " + std::to_string(battle->Id));
    const std::vector<std::string> names = SomeNames();

    std::int32_t levels = 0;
    const std::int32_t players = match.assignment.players_size();
    for (const Pb::PbBattlePlayer& seat : match.assignment.players())
        levels += seat.tank().player_tank().level();
    const bool areBeginners = room.RoomLevel == 1 && battle->ModeId() != BattleModeId::Boss;
    // Rounded down: levels 3, 4 and 6 give 4. Needs at least one seated player, so the robots have
    // to be added after the people.
    const std::int32_t common = levels / players;
    // In the lowest room the enemies can't be weaker than the players, only stronger. Stronger friends make
    // up for that.
    const std::int32_t helpful = std::max(common, room.MinAiLevel + kSpread) + kHelp;
    std::int64_t id = kFirstRobotId;
    for (std::int32_t side = 1; side < std::ssize(taken); ++side) {
        // Read before the loop below fills the side, so it tells whether queued players sit there.
        // With a common level of 2 and a lowest robot level of 1, robots beside them are drawn
        // around max(2, 3) + 2 = 5, those of an empty side around 2.
        const std::int32_t middle = areBeginners && taken[side] > 0 ? helpful : common;
        for (; taken[side] < battle->MatchRange.Item1; ++taken[side], ++id) {
            // Starts over when there are more seats than robots, so the same one can appear twice
            // under different ids.
            const BattleRobot& robot = *robots[(id - kFirstRobotId) % robots.size()];
            const std::int32_t level = std::clamp(middle + Util::RandomIntRange(-kSpread, kSpread),
                                                  room.MinAiLevel, room.MaxAiLevel);
            Pb::PbBattlePlayer& seat = *match.assignment.add_players();
            seat = *NpcUtils::CrateNpc(robot, id, side, level, SomeAvatar());
            seat.mutable_seat()->set_index(taken[side]);
            seat.mutable_info()->set_name(names[(id - kFirstRobotId) % names.size()]);
            seat.mutable_tank()->mutable_player_tank()->set_cups(robot.Cups);
        }
    }
}

void Matching::AddOpponents(Match& match) {
    for (std::int32_t i = 0; i < TrainingMode::robots; ++i) {
        const auto robot = BaseConfigManager::Instance()->RobotConfig->GetRobot(TrainingMode::firstRobot + i);
        Pb::PbBattlePlayer& seat = *match.assignment.add_players();
        // Side 2 faces the first player seated, who gets side 1 because equally empty sides are
        // taken in order.
        seat = *NpcUtils::CrateNpc(*robot, kFirstRobotId + i, 2, 1, SomeAvatar());
        seat.mutable_seat()->set_index(i);
        if (i == TrainingMode::robots - 1) continue; // keeps its full health
        // Lowers the health of a target through the serialized properties of its tank, which carry
        // a single general module with the health as its only property.
        Pb::PbTankModules weak;
        Pb::PbModuleProperty& whole = *weak.add_modules();
        whole.set_type(static_cast<std::int32_t>(ComponentType::General));
        whole.add_properties()->set_id(TankPropertyId::Health);
        whole.mutable_properties(0)->set_value(TrainingMode::targetHealth);
        seat.mutable_tank()->set_properties(Protobuf::Serialize(weak));
    }
}

} // namespace LocalWorld
