/*
 * Turns a World into one CBOR document and back, and keeps it in a folder that one process holds
 * by a lock. A single list of names for each record type serves both directions: Pack and Unpack
 * walk it and choose by the type of a field how it is stored. The constructor takes the lock
 * before anything is read or removed, Load then fills the world and corrects what belonged to the
 * earlier process, and Save packs the whole world anew. Load and Save share the bytes of the last
 * document, by which Save sees that nothing has changed.
 */
#include "localworld/world/KeptWorld.h"

#include <concepts>
#include <fcntl.h>
#include <iostream>
#include <ranges>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>
#include <utility>

#include "data/records/Constants.h"
#include "engine/core/Files.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Json.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"

namespace LocalWorld {

namespace {

// Strips const, so that one Fields serves Pack, which passes a const record, and Unpack, which
// passes one to be filled.
template <class T, class Record>
concept Is = std::same_as<std::remove_const_t<T>, Record>;

// What is kept of each record, for writing and for reading. A name that a file lacks leaves its field alone.

void Fields(Is<Mail> auto& mail, auto each) {
    each("head", mail.head);
    each("body", mail.body);
}

// What isn't named here isn't written. So gameGo, lostPlace and heardAt don't outlast the process.
void Fields(Is<Player> auto& player, auto each) {
    each("data", player.data);
    each("extra", player.extra);
    each("items", player.items);
    each("season", player.season);
    each("seasonStart", player.seasonStart);
    each("dayBegunAt", player.dayBegunAt);
    each("lastSeason", player.lastSeason);
    each("tasks", player.tasks);
    each("shop", player.shop);
    each("activities", player.activities);
    each("chests", player.chests);
    each("friends", player.friends);
    each("waitingLines", player.waitingLines);
    each("toldLines", player.toldLines);
    each("appliedGroups", player.appliedGroups);
    each("statistics", player.statistics);
    each("mails", player.mails);
    each("usedGiftCodes", player.usedGiftCodes);
    each("blocked", player.blocked);
    each("reports", player.reports);
    each("newReports", player.newReports);
    each("cupsWon", player.cupsWon);
    each("inviteCode", player.inviteCode);
}

void Fields(Is<Group> auto& group, auto each) {
    each("info", group.info);
    each("members", group.members);
    each("notices", group.notices);
}

void Fields(Is<World> auto& world, auto each) {
    // Mails take their ids from this counter. If it began anew after a restart, a new mail could
    // get the id of a kept one and overwrite it.
    each("lastId", world.lastId);
    each("players", world.players);
    each("groups", world.groups);
    each("lines", world.lines);
}

template <class T>
concept Plain = std::integral<T> || std::same_as<T, std::string>;
// Known by its member second, which the elements of a map have and the map itself lacks.
template <class T>
concept Pair = requires(T value) { value.second; };

// Chooses the stored form at compile time and calls itself for what is inside. A map is walked as
// a range of pairs, so its keys needn't be text: cupsWon with 3 cups for day 5 and tank 7 becomes
// [[[5, 7], 3]].
template <class T>
Json Pack(const T& value) {
    if constexpr (Plain<T>) {
        return value;
    } else if constexpr (std::derived_from<T, Protobuf::Message>) {
        const std::string bytes = value.SerializeAsString(); // fields that aren't set stay unset
        // A byte string, because a serialized message needn't be valid text.
        return Json::binary(std::vector<std::uint8_t>(bytes.begin(), bytes.end()));
    } else if constexpr (std::same_as<T, ItemEntityData>) {
        // The lists of a login answer serve as the stored form of the items, and Unpack reads the
        // same message. A change to ListItems therefore changes the file too.
        Pb::LoginResponse lists;
        ListItems(value, lists);
        return Pack(lists);
    } else if constexpr (Pair<T>) {
        // The call to array matters: the library turns a bare brace list into an object when each
        // element is a pair that begins with a string.
        return Json::array({Pack(value.first), Pack(value.second)});
    } else if constexpr (std::ranges::range<T>) {
        Json list = Json::array();
        for (const auto& element : value)
            list.push_back(Pack(element));
        return list;
    } else {
        Json record = Json::object();
        Fields(value, [&](const char* name, const auto& field) { record[name] = Pack(field); });
        return record;
    }
}

// The mirror of Pack, whose branches it has to match. It adds to containers without emptying them
// first, so they should be empty. JSON of the wrong type makes the library throw, which Load
// reports as an unreadable file.
template <class T>
void Unpack(const Json& json, T& value) {
    if constexpr (Plain<T>) {
        json.get_to(value);
    } else if constexpr (std::derived_from<T, Protobuf::Message>) {
        Protobuf::Deserialize(std::string(json.get_binary().begin(), json.get_binary().end()), value);
    } else if constexpr (std::same_as<T, ItemEntityData>) {
        Pb::LoginResponse lists;
        Unpack(json, lists);
        value.InitItems(lists.items());
        value.InitTanks(lists.tanks());
        value.InitCrews(lists.crews());
    } else if constexpr (Pair<T>) {
        Unpack(json.at(0), value.first);
        Unpack(json.at(1), value.second);
    } else if constexpr (requires { typename T::mapped_type; }) {
        // Maps need their own branch before the one for ranges, because the key in a map's element
        // is const and couldn't be filled. The value is made first and filled in place, so fields
        // that the file lacks keep their initial values.
        for (const Json& entry : json.get_ref<const Json::array_t&>()) {
            typename T::key_type key{};
            Unpack(entry.at(0), key);
            Unpack(entry.at(1), value[key]);
        }
    } else if constexpr (std::ranges::range<T>) {
        for (const Json& entry : json.get_ref<const Json::array_t&>()) {
            typename T::value_type element{};
            Unpack(entry, element);
            // Inserting at the end with a position suits sequences and sets alike.
            value.insert(value.end(), std::move(element));
        }
    } else {
        // Without this check a list or number in place of a record would pass as one that lacks
        // every name, since contains is false for it, and a damaged file would load as an empty
        // world.
        if (!json.is_object()) throw std::runtime_error("no record");
        Fields(value, [&](const char* name, auto& field) {
            if (json.contains(name)) Unpack(json.at(name), field);
        });
    }
}

// Days and weeks begin at midnight in the service's zone, which summer time moves. The times of what counts
// for a day or week are moved along, so that it stays in the same one.
void MoveDays(const World& world, Player& player, std::int64_t by) {
    player.dayBegunAt += by;
    for (Pb::PlayerModeSlot& slot : *player.extra.mutable_mode_slots()->mutable_slots())
        slot.set_star_token_next_gain_at(slot.star_token_next_gain_at() + by);
    for (Pb::GoodBuyInfo& bought : *player.shop.mutable_buy_infos())
        bought.set_latest_buy_at(bought.latest_buy_at() + by);
    // The day is part of the key, and keys can't be changed in place, so the map is built anew.
    // All days move by the same amount, so no two entries fall together.
    std::map<std::pair<std::int64_t, std::int32_t>, std::int32_t> cupsWon;
    for (const auto& [dayAndTank, cups] : player.cupsWon)
        cupsWon[{dayAndTank.first + by, dayAndTank.second}] = cups;
    player.cupsWon = std::move(cupsWon);
    for (Pb::PlayerActivity& held : *player.activities.mutable_activitys()) {
        // An activity without a prototype, or with another time type, keeps its time.
        const auto activity = world.activities->GetActivityPrototypeById(held.activity_id());
        if (activity && activity->TimeType == ActivityTimeType::SpecifiedTime)
            held.mutable_event_data()->set_create_at(held.event_data().create_at() + by);
    }
}

} // namespace

// Leftovers are removed only after the lock is held, since before that they could belong to a
// process that is still writing. A name like world.cbor.7.new matches: its extension is .new, and
// taking the stem twice gives world.cbor.
KeptWorld::KeptWorld(const std::filesystem::path& folder) : file(folder / "world.cbor") {
    // True only if the folder was made just now. One that already existed keeps its permissions.
    if (std::filesystem::create_directories(folder))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    // The lock is on the folder, so it works before the file exists. O_CLOEXEC keeps the
    // descriptor from programs started by exec, which would otherwise hold the lock beyond the end
    // of this process.
    lock = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (lock < 0) throw std::runtime_error("can't open " + folder.string());
    // Fails at once instead of waiting for the other process. The descriptor is closed by hand,
    // because no destructor runs when a constructor throws.
    if (::flock(lock, LOCK_EX | LOCK_NB) != 0) {
        ::close(lock);
        throw std::runtime_error("another world is kept in " + folder.string());
    }
    // Removes what earlier processes had begun to write when they were killed.
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".new" && entry.path().stem().stem() == file.filename())
            std::filesystem::remove(entry);
}

KeptWorld::~KeptWorld() { ::close(lock); }

void KeptWorld::Load(World& world) {
    if (!std::filesystem::exists(file)) return;
    // A file without a zone counts as written in the present one, so its times aren't moved.
    std::int32_t zone = Date::ServerUtcOffset();
    try {
        saved = Engine::Files::Read(file).value();
        const Json json = Json::from_cbor(saved);
        Unpack(json, world);
        zone = json.value("zone", zone);
    } catch (const std::exception& error) {
        throw std::runtime_error("can't read " + file.string() + ": " + error.what());
    }
    for (auto& [id, player] : world.players) {
        // Nobody is connected yet, and teams aren't kept, so the stored status and team refer to
        // what is gone.
        player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::Offline));
        player.Info().clear_joined_team();
        if (player.dayBegunAt == 0) player.dayBegunAt = player.data.info().last_login_at(); // in older files
        // Saved at offset 2 and loaded at offset 1, times move by +1 hour: a day begun at 22:00
        // UTC, midnight then, now begins at 23:00 UTC, which is midnight under the new offset. A
        // missing dayBegunAt has to be filled in before this, so that it moves too.
        MoveDays(world, player, (zone - Date::ServerUtcOffset()) * Constants::HourMilliSeconds);
        RenumberSeason(player);
    }
    // The first part of a channel's key is its kind. Lines of teams go, as their teams no longer
    // exist.
    std::erase_if(world.lines, [](const auto& channel) {
        return channel.first.first == static_cast<std::int32_t>(ChannelKind::Team);
    });
}

void KeptWorld::Save(const World& world) {
    Json json = Pack(world);
    // Stands beside the fields of the world, where Unpack passes over it. As it is part of the
    // compared bytes, a change of offset alone causes a write.
    json["zone"] = Date::ServerUtcOffset();
    std::string bytes;
    Json::to_cbor(json, bytes);
    if (bytes == saved) return;
    try {
        Engine::Files::Write(file, bytes);
        // Only after the write has succeeded. Otherwise the next call would find the bytes equal
        // and not try again.
        saved = std::move(bytes);
        isFailing = false;
    } catch (const std::runtime_error& error) {
        // Tells only the first failure in a row: fail, fail, success, fail gives two messages.
        if (!std::exchange(isFailing, true))
            std::cerr << "localworld: the players aren't kept: " << error.what() << '\n';
    }
}

} // namespace LocalWorld
