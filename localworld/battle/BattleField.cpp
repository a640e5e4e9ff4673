/*
 * Holds the fighters of a battle, finds them a place and a simulator, and sends packets about
 * them. The constructor seats the players and robots of the match; Add brings in further npcs
 * later. Both go through Enter, which gives the object its id from its position in the list, and
 * FindObject relies on that, so fighters must not be removed or reordered. Postponed actions wait
 * in the agenda until RunDue is called.
 */
#include "localworld/battle/BattleField.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "data/config/BaseConfigManager.h"
#include "foundation/timing/Date.h"
#include "rules/NpcUtils.h"
#include "rules/packets/PbVector3.h"

namespace LocalWorld {

namespace {

// What the server adds has no bit in the clients' mask of living tanks: its sixteen bits are for the seats.
constexpr std::uint32_t kNoBit = 31;

// Passes the record on or throws, so it can be used within an initialiser list and a battle with
// unknown records never comes into being.
template <class T>
Ptr<T> Known(Ptr<T> record, std::int32_t id) {
    if (!record) throw std::invalid_argument("the tables don't know " + std::to_string(id));
    return record;
}

Pb::PbLocation ToLocation(const Pb::SenceLocation& start) {
    Pb::PbLocation place;
    place.mutable_location()->set_x(start.location_x());
    place.mutable_location()->set_y(start.location_y());
    place.mutable_location()->set_z(start.location_z());
    place.mutable_rotation()->set_y(start.angle());
    return place;
}

} // namespace

// The scene is looked up through the prototype, which therefore has to be initialised first.
BattleField::BattleField(World& world, const BattleNumbers& numbers, const Match& match)
    : world(world),
      numbers(numbers),
      prototype(Known(BaseConfigManager::Instance()->GetBattle(match.assignment.channel().battle_id()),
                      match.assignment.channel().battle_id())),
      scene(Known(BaseConfigManager::Instance()->GetScene(prototype->SceneId), prototype->SceneId)),
      channel(match.assignment.channel()),
      roomLevel(match.roomLevel) {
    for (const Pb::PbBattlePlayer& seat : match.assignment.players())
        AddSeat(seat);
    // Two passes: the players own their tanks before the robots are shared out, so that
    // NextSimulator counts these tanks too.
    for (const Fighter& fighter : fighters)
        if (fighter.client) fighter.Object().set_onwer_id(fighter.Id());
    for (const Fighter& fighter : fighters)
        if (!fighter.client) fighter.Object().set_onwer_id(NextSimulator());
}

void BattleField::AddSeat(const Pb::PbBattlePlayer& seat) {
    Fighter fighter{.player = MakePtr<BattlePlayer>(seat), .seat = seat};
    Known(fighter.player->Tank, seat.tank().player_tank().prototype_id());
    // The fighter's copy of the seat loses the token. It is kept in the client, which exists only
    // for seats that have one.
    fighter.seat.clear_token();
    if (!seat.token().empty()) {
        fighter.client = std::make_unique<BattleClient>();
        fighter.client->token = seat.token();
    }
    fighter.player->Tank->Object(MakePtr<Pb::PbGameObject>());
    fighter.Object().set_ready(!fighter.client);
    // The bit is the seat's index, 0 for the first, so it has to be read before Enter adds the
    // fighter.
    fighter.Object().set_verify_bit(static_cast<std::uint32_t>(fighters.size()));
    const Pb::PbLocation start = FreeStart(fighter);
    Enter(std::move(fighter), start);
}

Fighter& BattleField::Enter(Fighter fighter, Pb::PbLocation place) {
    Pb::PbGameObject& object = fighter.Object();
    // Starts at 1, so 0 is never a valid object id.
    object.set_object_id(static_cast<std::uint32_t>(fighters.size()) + 1);
    object.set_player_id(fighter.Id());
    object.set_prototype_id(fighter.player->TankId());
    object.set_created_at(Now());
    *object.mutable_location() = std::move(place);
    fighter.player->AllPlayers = everybody;
    fighter.player->Statistics = {0, 0};
    everybody->push_back(fighter.player.Get());
    return fighters.emplace_back(std::move(fighter));
}

Fighter* BattleField::Add(const Npc& npc) {
    const auto record = MakePtr<Pb::PbNpcPlayer>();
    record->set_npc_id(++lastNpc);
    record->set_robot_id(npc.robotId);
    record->set_level(npc.level);
    record->set_alliance(npc.side);
    record->set_master_slave(npc.master ? npc.master->Id() : 0);
    // A summon goes to the client that simulates its master; any other npc goes to the one with
    // the least to do.
    const std::int64_t simulator = npc.master ? npc.master->Simulator() : NextSimulator();
    Pb::PbGameObject& object = *record->mutable_object();
    object.set_onwer_id(simulator);
    object.set_ready(true);
    object.set_verify_bit(kNoBit);
    object.set_destroyed_at(npc.goneAt);

    const Ptr<BattlePlayer> player = NpcUtils::CrateNpc(*record);
    if (!player) return nullptr;
    if (npc.master) npc.master->player->SlaveNpcs.push_back(player);
    Fighter& added = Enter({.player = player, .npc = record}, npc.place);
    // Clients whose panel isn't marked yet are passed over here and get the npc when it is.
    for (const Fighter& fighter : fighters)
        if (fighter.client && fighter.client->seesPanel) ShowNpcs(fighter);
    return &added;
}

Fighter* BattleField::Find(std::int64_t id) {
    const auto found = std::ranges::find(fighters, id, &Fighter::Id);
    return found == fighters.end() ? nullptr : &*found;
}

// The id 1 stands for the first fighter. For 0 and for ids beyond the list there is none.
Fighter* BattleField::FindObject(std::uint32_t objectId) {
    return objectId >= 1 && objectId <= fighters.size() ? &fighters[objectId - 1] : nullptr;
}

// Gives the fighter itself when it has no master or the master isn't found, so callers can compare
// addresses to tell.
Fighter& BattleField::MasterOf(Fighter& fighter) {
    Fighter* const master = fighter.player->IsSlaveNpc() ? Find(fighter.player->MasterPlayerId) : nullptr;
    return master ? *master : fighter;
}

// Collects the places that suit the fighter best, then all of his side, and takes the first that
// is free. In both survival modes everybody uses side 1. For pairs, the fighter's own side then
// picks the group: side 3 gets the third group whose order is 1. In the other modes the group has
// to fit the tank's type.
Pb::PbLocation BattleField::FreeStart(const Fighter& fighter) const {
    const RespawnLocations& starts = *prototype->RespawnLocations;
    const bool isPair = prototype->ModeId() == BattleModeId::Survival;
    const bool isStorm = isPair || prototype->ModeId() == BattleModeId::SurvivalSolo;
    const std::int32_t side = isStorm ? 1 : fighter.Side();
    const auto type = static_cast<std::int32_t>(fighter.player->Type());
    std::vector<Pb::SenceLocation> places; // the best first
    for (std::int32_t group = 0; const Ptr<RespawnGroup>& each : starts.Locations) {
        if (each->Order != side) continue;
        ++group;
        if (isPair ? group != fighter.Side() : each->ShipType != type) continue;
        places.insert(places.end(), each->Locations.begin(), each->Locations.end());
    }
    if (const auto* all = starts.LocationsByAlliance.Find(side))
        places.insert(places.end(), all->begin(), all->end());
    if (places.empty()) throw std::invalid_argument("no start for side " + std::to_string(side));

    const auto isFree = [&](const Pb::SenceLocation& start) {
        const Pb::PbLocation place = ToLocation(start);
        return std::ranges::none_of(fighters, [&](const Fighter& other) {
            // Dead tanks don't block a place, nor does the fighter himself when he is already in
            // the list.
            return &other != &fighter && other.IsAlive() &&
                   PbVector3::Distance(place.location(), other.player->Tank->Position()) < numbers.tankSpace;
        });
    };
    const auto free = std::ranges::find_if(places, isFree);
    // If all places are taken, the best one is used all the same.
    return ToLocation(free == places.end() ? places.front() : *free);
}

// Picks the simulating client with the fewest fighters, the earlier one when they are equal. If A
// has 2 and B has 1, B is next; then both have 2, and A follows. Gives 0 when no client simulates.
std::int64_t BattleField::NextSimulator() const {
    std::int64_t next = 0;
    std::ptrdiff_t least = std::numeric_limits<std::ptrdiff_t>::max();
    for (const Fighter& fighter : fighters) {
        if (!fighter.client || !fighter.client->simulates) continue;
        const std::ptrdiff_t count = std::ranges::count(fighters, fighter.Id(), &Fighter::Simulator);
        if (count >= least) continue;
        next = fighter.Id();
        least = count;
    }
    return next;
}

void BattleField::Relay(const Fighter& from, std::string_view packet) const {
    for (const Fighter& fighter : fighters)
        if (&fighter != &from && fighter.client && fighter.client->IsThere() && fighter.client->isReady)
            fighter.client->link->Send(packet);
}

void BattleField::ShowNpcs(const Fighter& player) {
    if (!player.client->IsThere()) return;
    Pb::PbBaseInitialization news;
    for (const Fighter& fighter : fighters) {
        // The order matters: a dead npc is left out before it is noted as known, and insert fails
        // for one that the client already has.
        if (!fighter.npc || !fighter.IsAlive() || !player.client->knownNpcs.insert(fighter.Id()).second)
            continue;
        Pb::PbNpcPlayer& record = *news.mutable_bases()->add_pb_npcs();
        // The stored record dates from the creation, so the owner and the object are replaced with
        // the present ones.
        record = *fighter.npc;
        record.set_onwer_id(fighter.Simulator());
        *record.mutable_object() = fighter.Object();
    }
    if (news.has_bases()) Send(player, Packet::CreateNpc, news);
}

std::int64_t BattleField::Now() { return Date::NowTimestamp(); }

void BattleField::After(std::int64_t delay, std::function<void()> action) {
    agenda.emplace(Now() + delay, std::move(action));
}

void BattleField::RunDue() {
    // Each action is taken out before it runs, so it may postpone others, and one that throws
    // isn't repeated. What it adds without a delay still runs in the same call.
    while (!agenda.empty() && agenda.begin()->first <= Now())
        agenda.extract(agenda.begin()).mapped()();
}

} // namespace LocalWorld
