/*
 * Keeps the players, groups and teams and runs the commands that change them. Enter files each
 * handler twice: in the service's table for clients, and in handlers for Act, which runs it
 * without one. Tick does what no command asks for: planned actions, the upkeep of each player and
 * the look at the table patch. Both ways end in Keep, so that changes reach the folder, if there
 * is one. The constructor enters the commands before it loads or settles anybody.
 */
#include "localworld/world/World.h"

#include <algorithm>
#include <iostream>
#include <set>

#include "data/config/ConfigReader.h"
#include "engine/core/Clock.h"
#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

// Looks for the pair of activity and sub id and adds a record only when there is none, so the time
// of creation is that of the first call.
Pb::PlayerActivity& Player::Activity(const ActivityPrototype& activity, std::int32_t subId) {
    for (Pb::PlayerActivity& held : *activities.mutable_activitys())
        if (held.activity_id() == activity.Id && held.activity_sub_id() == subId) return held;
    Pb::PlayerActivity& added = *activities.add_activitys();
    added.set_activity_id(activity.Id);
    added.set_activity_sub_id(subId);
    added.set_activity_type(static_cast<std::int32_t>(activity.AType));
    added.mutable_event_data()->set_id(subId);
    added.mutable_event_data()->set_create_at(World::Now());
    return added;
}

// Adds up by day and tank: 10 won and 5 lost with one tank on one day leave a single entry of 5.
// The week is that of the server's present time, not of the battle, so a battle from before this
// week is added and dropped again at once.
void Player::CountCups(std::int64_t at, std::int32_t tankId, std::int32_t won) {
    const std::int64_t day = Date::UnixTimestamp(Date::DayStart(Date::FromUnixTimestamp(at)));
    const std::int64_t week = Date::UnixTimestamp(Date::WeekStart(Date::ServerNow()));
    cupsWon[{day, tankId}] += won;
    std::erase_if(cupsWon, [week](const auto& each) { return each.first.first < week; });
}

namespace {

// Tables are read at their first use. Here it is done before there is a second thread.
void ReadTables(const ActivityConfig& activities) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const ItemConfig& items = *tables.ItemConfigMgr;
    const SeasonConfig& seasons = *tables.SeasonConfigMgr;
    // Each table is dereferenced just to have it read; the value itself is thrown away.
    const auto read = [](const auto&... table) { (static_cast<void>(*table), ...); };
    read(tables.TankTree, tables.TaskConfigMgr, tables.TankToMaterialFactor, tables.CrewToMaterialFactor,
         tables.SkillToGoldFactor, tables.DecorationGoldFactor, tables.TankMaterialToGoldFactor,
         tables.CrewMaterialToGoldFactor, tables.InviteCodeRewards, tables.GrowthFundPrice,
         tables.GroupChangeNameCosts, tables.AdConfig, items.ItemsBySubFamily, items.MaterialBySkillId,
         seasons.SeasonBattlePass, seasons.SeasonTaskRewards, activities.ActivityByEvent);
    tables.GetOption("", 0);
}

} // namespace

World::World(Ptr<const Protocol> protocol, std::uint16_t port, WorldFiles files)
    : activities(ConfigReader::LoadActivityConfig()),
      chestBanks(ConfigReader::LoadVantaroChestBanks()),
      tokenChests(ConfigReader::LoadTokenChestOpen()),
      random(static_cast<std::uint64_t>(Engine::RandomSource::Current().Integer(0, 1ll << 52))),
      patchFile(std::move(files.tablePatch)),
      service(std::move(protocol), port) {
    ReadTables(*activities);
    service.Run([&] {
        UseOwnZone(*this);
        // Before any player is loaded or made, because Act finds a command only after it has been
        // entered.
        for (const auto add :
             {AddLoginCommands, AddSystemCommands, AddProfileCommands, AddGarageCommands, AddRewardCommands,
              AddShopCommands, AddMatchCommands, AddMailCommands, AddChatCommands, AddFriendCommands,
              AddGroupCommands, AddTeamCommands, AddSeasonCommands, AddRankCommands, AddActivityCommands})
            add(*this);
        service.left = [this](std::int64_t player) { Leave(*this, Of(player)); };
        // Comes before SettleResidents, which thus finds the kept players already in place.
        if (!files.kept.empty()) kept.emplace(files.kept).Load(*this);
        PostNotice(*this, 1, "Local_Alone", "Local_AloneText");
        tablePatch.set_version("0");
        LookAtTablePatch();
        SettleResidents(*this);
        FindTanks(*this);
        FollowCalendar(*this);
    });
}

void World::On(const std::string& command, Reply (*handler)(World&, Player&)) {
    Enter(command, [=, this](Player& player, const PacketBody&) { return handler(*this, player); });
}

void World::On(const std::string& command, Reply (*handler)(World&, Player&, const PacketBody&)) {
    Enter(command,
          [=, this](Player& player, const PacketBody& body) { return handler(*this, player, body); });
}

void World::Enter(const std::string& command, Handler handler) {
    handlers[command] = handler;
    service.commands.On(command, [this, handler](Visitor& visitor, const ServicePacket& request) {
        // Before the handler, so that it never works with a day or season that has run out since
        // the last tick.
        FollowCalendar(*this);
        Player& player = Of(visitor.PlayerId());
        const std::int64_t now = Now();
        Reply reply = handler(player, request.Body);
        // Set only after the handler, which can still see when the player was heard before. A
        // handler that throws leaves it as it was and skips Keep; what it had changed by then is
        // saved with the next one.
        player.heardAt = now;
        Keep(); // before the answer: what a client was told is never lost
        return reply;
    });
}

// The command must have been entered: at() throws out_of_range for an unknown one, and only a
// Refusal is caught here. Unlike a client's command, this neither saves nor touches heardAt.
void World::Act(Player& player, const std::string& command, const PacketBody& body) {
    try {
        handlers.at(command)(player, body);
    } catch (const Refusal&) { // NOLINT(bugprone-empty-catch): there is nobody to tell
    }
}

// Sorted by due time; actions due in the same millisecond run in the order in which they were
// planned.
void World::After(std::int64_t milliseconds, std::function<void()> action) {
    agenda.emplace(Now() + milliseconds, std::move(action));
}

void World::Attempt(const std::function<void()>& action) {
    try {
        action();
    } catch (const std::exception& error) {
        // insert tells whether the text is new, so a failure that comes back with every tick fills
        // one line of the log.
        if (failures.insert(error.what()).second)
            Engine::EngineLog::Error("The world stumbles: {0}", error.what());
    }
}

void World::Tick() {
    const std::int64_t now = Now();
    FollowCalendar(*this);
    // An action is taken out before it runs, so it may plan others, and one that throws isn't
    // tried again. The time was read once above, so an action that plans itself anew with a delay
    // waits for a later tick.
    while (!agenda.empty() && agenda.begin()->first <= now)
        Attempt(agenda.extract(agenda.begin()).mapped());
    // One Attempt for each player, so that a failure with one doesn't keep the others from their
    // turn.
    for (auto& [id, player] : players)
        Attempt([&] {
            RenewTokens(*this, player);
            if (player.IsOnline() && !IsResident(id)) BeginDay(*this, player);
        });
    // The rest runs at most once a second: after a look at 5400 ms, a tick at 5999 still gives 5
    // and returns, while one at 6000 gives 6 and goes on.
    if (std::exchange(lookedAt, now / 1000) == now / 1000) return;
    for (auto& [id, player] : players)
        if (player.IsOnline()) Attempt([&] { OfferBattles(*this, player); });
    LookAtTablePatch();
    Keep();
}

void World::LookAtTablePatch() {
    if (patchFile.empty()) return;
    // A missing file counts as an empty one. As patchText begins empty, nothing happens until
    // there is some text.
    const std::string text = Engine::Files::Read(patchFile).value_or("");
    // The text is remembered before it is tried, so a faulty patch is reported once and not tried
    // again until the file changes.
    if (std::exchange(patchText, text) == text) return;
    try {
        PatchTables(*this, text);
    } catch (const std::exception& error) {
        std::cerr << "localworld: " << patchFile.string() << " is left out: " << error.what() << '\n';
    }
}

void World::Keep() {
    if (kept) kept->Save(*this);
}

Player& World::Of(std::int64_t playerId) {
    // The entry exists before MakeNewPlayer fills it, so a call of Of for the same id meanwhile
    // returns it instead of making him twice. References into a std::map stay valid when others
    // are added.
    const auto [place, isNew] = players.try_emplace(playerId);
    if (isNew) MakeNewPlayer(*this, place->second, playerId, newPlayers);
    return place->second;
}

Player* World::Find(std::int64_t playerId) {
    const auto found = players.find(playerId);
    return found == players.end() ? nullptr : &found->second;
}

Player& World::Known(std::int64_t playerId) {
    Player* player = Find(playerId);
    if (!player) throw Refusal{ErrorCode::ErrPlayerNotFound};
    return *player;
}

void World::Push(std::int64_t playerId, const std::string& command, const PacketBody& body, bool isFirst) {
    // A resident has no client: he is woken, and the message itself isn't passed on.
    if (IsResident(playerId))
        Wake(*this, playerId);
    else if (const Player* player = Find(playerId); player && player->IsOnline())
        service.Push(playerId, command, body, isFirst);
}

void World::Show(const Player& player) {
    const Pb::PlayerInfo& info = player.data.info();
    // A set, so that a friend who is also in the group is told once.
    std::set<std::int64_t> others(player.friends.friends().begin(), player.friends.friends().end());
    if (const auto group = groups.find(info.joined_group().group_id()); group != groups.end())
        others.insert(group->second.members.begin(), group->second.members.end());
    others.erase(player.Id());
    const auto changed = MakePtr<Pb::Binaries>();
    changed->add_items(Protobuf::Serialize(info));
    for (const std::int64_t other : others)
        Push(other, "Player.PlayerStateChanged", changed);
}

std::int64_t World::Now() { return Engine::Clock::Current().UtcMilliseconds(); }

} // namespace LocalWorld
