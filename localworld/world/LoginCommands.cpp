// What a session begins with, and its end.

#include <utility>

#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"
#include "proto/notice.pb.h"

namespace LocalWorld {

namespace {

// Gives the list of accounts as serialized bytes, since the login answer carries it in a string
// field. It holds one account, whose id is the player's own.
std::string Accounts(const Player& player) {
    Pb::PlayerAccounts accounts;
    Pb::PlayerAccount& account = *accounts.add_accounts();
    account.set_account_id(player.Id());
    account.set_player_id(player.Id());
    account.set_name(player.data.info().name());
    account.set_created_at(player.data.created_at());
    account.set_invite_code(player.inviteCode);
    return Protobuf::Serialize(accounts);
}

PlayerStatus StatusOf(const World& world, const Player& player) {
    // A battle goes before the queue: with gameGo set he counts as in battle, even if the queue
    // still had an entry for him.
    if (!player.gameGo.empty()) return PlayerStatus::InBattling;
    return world.queue.contains(player.Id()) ? PlayerStatus::InMatching : PlayerStatus::Online;
}

// A client ends a season by itself, from what the player had in it. So the answer to the login still has the
// old season, and he enters the new one later. If both have the same number, the client can't tell them
// apart, and he enters the new one at once.
bool EndsSeasonItself(const Player& player) {
    const std::int32_t id = player.season.season_instance_id();
    // With current season 5, a player in season 4 gives true and is left there. Season 5 gives
    // false, and so does 0, which means that he has had no season for the client to end.
    return id != 0 && id != CurrentSeason().season_id();
}

// Brings the player up to date first and copies him into the answer afterwards. The answer holds
// copies, so a change made after them wouldn't reach the client with it.
Reply Login(World& world, Player& player, const Pb::LoginRequest&) {
    Dequeue(world, player); // a client that has just been started doesn't wait for a battle
    EndTeamRequests(world, player);
    if (!EndsSeasonItself(player)) BeginSeason(world, player);
    BeginDay(world, player);
    RenewTokens(world, player);
    OfferBattles(world, player);
    player.Info().set_last_login_at(World::Now());
    BeThere(world, player, StatusOf(world, player));

    // Some fields are set on top of a copied message, such as game_go on the extra data and the
    // shop infos on the shop. They have to follow the copy, which would wipe them out.
    const auto response = MakePtr<Pb::LoginResponse>();
    response->set_success(true);
    response->set_notice("");
    response->set_accounts(Accounts(player));
    *response->mutable_player_data() = player.data;
    *response->mutable_extra_data() = player.extra;
    // Set only in the answer. player.extra is written to the file, while a battle isn't kept.
    response->mutable_extra_data()->set_game_go(player.gameGo);
    ListItems(player.items, *response);
    *response->mutable_season_data()->mutable_season() = CurrentSeason();
    *response->mutable_season_data()->mutable_season_data() = player.season;
    *response->mutable_tasks() = player.tasks;
    *response->mutable_shop_data() = player.shop;
    *response->mutable_shop_data()->mutable_shop_infos() = ShopsOf(player, {});
    *response->mutable_activitys() = player.activities;
    *response->mutable_random_chests() = player.chests;
    return response;
}

// Nobody knows which changes have still reached his client, so it is told all that he has. Tanks and crew
// members that came since its last request count as gained.
void TellBelongings(World& world, const Player& player) {
    const auto items = MakePtr<Pb::ItemChanged>();
    for (const auto& [id, item] : player.items.ItemDict()) {
        Pb::ItemChangedItem& entry = *items->add_items();
        *entry.mutable_item() = item->PbItemEntity();
        // With heardAt 1000, a tank created at 1000 or 1200 is marked 1, and one created at 900 is
        // marked 0. Other items are marked 0 whatever their age.
        const bool isThing = item.As<TankEntity>() || item.As<CrewEntity>();
        entry.set_alter(isThing && item->CreatedAt() >= player.heardAt ? 1 : 0);
    }
    // Skills aren't part of the item entries, so they go along in a list of their own, under the
    // id of the tank.
    for (const auto& [id, tank] : player.items.TankDict()) {
        Pb::TankSkills& skills = *items->add_tank_skills();
        skills.set_tank_id(id);
        *skills.mutable_skills() = tank->Skills();
    }
    world.Push(player.Id(), "Player.ItemChanged", items);
    TellAttributes(world, player);
    world.Push(player.Id(), "Player.ObtainableTokensChanged",
               MakePtr<Pb::ObtainableTokenInfo>(player.extra.obtainable_tokens()));
    world.Push(player.Id(), "Player.NotifyModeSlots",
               MakePtr<Pb::PlayerModeSlots>(player.extra.mode_slots()));
    world.Push(player.Id(), "Task.TaskChanged", MakePtr<Pb::PlayerTasks>(player.tasks));
    world.Push(player.Id(), "Activity.ActivityChanged", MakePtr<Pb::PlayerActivitys>(player.activities));
}

// For a client that comes back without a new login. The answer itself is empty; what the client
// needs arrives by the pushes made here.
Reply RecheckSession(World& world, Player& player, const Pb::RecheckSessionRequest&) {
    EndTeamRequests(world, player); // his client has forgotten them
    BeThere(world, player, StatusOf(world, player));
    // Leave has put the place there. Taking it out empties the field, so a second recheck doesn't
    // queue him again.
    if (const auto place = std::exchange(player.lostPlace, {})) Enqueue(world, player, *place);
    TellBelongings(world, player);
    RepeatReports(world, player);
    // He has been assigned a battle but isn't at it, so the client may have missed the assignment.
    if (!player.gameGo.empty() && !player.isAtBattle) RepeatAssignment(world, player);
    return MakePtr<Pb::RecheckSessionResponse>();
}

Reply GetSocialData(World& world, Player& player) {
    // Here a player whom Login left in his old season enters the new one. It has to stay out of
    // Login for him, or the client couldn't end the old season.
    BeginSeason(world, player);
    const auto response = MakePtr<Pb::PbPlayerSocialData>();
    *response->mutable_friend_data() = player.friends;
    *response->mutable_group_data()->mutable_applied_groups() = player.appliedGroups;
    // A player without a team, or whose team is gone, isn't found, and the answer then has no team
    // data.
    const auto team = world.teams.find(player.data.info().joined_team().team_id());
    if (team != world.teams.end()) *response->mutable_team_data() = team->second.team;
    return response;
}

Reply Ready(World& world, Player& player) {
    RepeatReports(world, player);
    const auto response = MakePtr<Pb::ReadyResponse>();
    response->set_notices(Util::CompressBytes(Protobuf::Serialize(world.notices)));
    // Makes the field present even when there are no mails, as the loop below touches it only for
    // a mail.
    response->mutable_mails();
    // Before the heads are listed, so that none of them has already expired.
    ThrowAwayOldMails(player);
    for (const auto& [id, mail] : player.mails)
        *response->mutable_mails()->add_mails() = mail.head;
    // Left out as long as no season has ended for him.
    if (player.lastSeason.season_instance_id() > 0)
        *response->mutable_last_season()->mutable_season_data() = player.lastSeason;
    return response;
}

} // namespace

void AddLoginCommands(World& world) {
    world.On("Player.Login", Login);
    world.On("Player.RecheckSession", RecheckSession);
    world.On("Player.GetSocialData", GetSocialData);
    world.On("Player.Ready", Ready);
}

// Puts each item into exactly one of three lists, by what it is. Both the answer to the login and
// the kept file are made from them, so an item left out here would be missing after the next load.
void ListItems(const ItemEntityData& items, Pb::LoginResponse& lists) {
    // Present even when he has only tanks and crew members.
    lists.mutable_items();
    for (const auto& [id, item] : items.ItemDict()) {
        if (const auto tank = item.As<TankEntity>()) {
            *lists.mutable_tanks()->add_tanks() = *tank->PlayerTank();
        } else if (const auto crew = item.As<CrewEntity>()) {
            *lists.mutable_crews()->add_crews() = *crew->PlayerCrew();
        } else {
            Pb::PbItemEntity& record = *lists.mutable_items()->add_items();
            record = item->PbItemEntity();
            // Written over what the copied entity has in this field, so it has to come after the
            // copy.
            record.set_created_at(item->CreatedAt());
        }
    }
}

// Sets the status before the player is shown to others, so that they are shown the new one.
void BeThere(World& world, Player& player, PlayerStatus status) {
    player.Info().set_status(static_cast<std::int32_t>(status));
    world.Show(player);
    ShowInTeam(world, player);
}

void Leave(World& world, Player& player) {
    std::optional<QueuePlace> lost;
    // Copied before Dequeue, which takes the entry out of the queue, and stored in the player
    // after it. If he wasn't waiting, the empty value also replaces an older lost place, so that
    // RecheckSession doesn't queue him by mistake.
    if (const auto place = world.queue.find(player.Id()); place != world.queue.end()) lost = place->second;
    Dequeue(world, player);
    player.lostPlace = lost;
    player.leftAt = World::Now();
    EndTeamRequests(world, player);
    BeThere(world, player, PlayerStatus::Offline);
}

} // namespace LocalWorld
