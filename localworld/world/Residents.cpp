// Who the residents are.

#include "localworld/world/Residents.h"

#include <algorithm>
#include <iterator>

#include "data/config/BaseConfigManager.h"
#include "data/records/Constants.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "localworld/world/World.h"

namespace LocalWorld {

namespace {

// Settles a fixed cast of players, their clubs and one team into a world. SettleResidents moves in
// whoever is missing, refreshes avatar, status and last login from the tables, and has
// RenewResidents hand out tanks and pass experience; then it founds the clubs, in a new world
// only, and forms the standing team. The tables are joined by position: a resident's id leads to
// his row, and the club number in that row to his club. Clubs and team come about through
// world.Act, as if the residents had sent the commands themselves.
struct Club {
    const char* name;
    std::int32_t badge;
    Pb::StatusId status;
    std::int32_t cupsNeeded;
    const char* detail;
};
// A club's number is its position here, and Resident::club holds that number, so a club put in the
// middle would take over the members of the next one.
constexpr Club kClubs[] = {
    {"Iron Badgers", 120001, Pb::FreeAccession, 0, "Everybody is welcome. We fight every evening."},
    {"Night Watch", 120006, Pb::NeedApproval, 0, "Quiet people, loud guns. Knock first."},
    {"北风军团", 120005, Pb::FreeAccession, 1000, "只收老兵。Old hands only."},
};
// Matches no index of kClubs, so FoundClub passes these residents over.
constexpr int kAlone = -1;

// The avatars, named after their pictures: three men, two tanks, a woman and two signs.
enum class Avatar : std::int32_t { Recruit = 110001, Cap, Goggles, Mallet, Quiver, Ada, Comet, Star };

// A row can leave out role and status for a plain member who is online. One that differs only in
// status must still spell out the role before it.
struct Resident {
    const char* name;
    Avatar avatar;
    std::int32_t tank; // his favourite, with half of his cups
    std::int32_t cups;
    std::int32_t passExperience;
    int club;
    Pb::RoleId role = Pb::Member; // a club's leader stands before its members
    PlayerStatus status = PlayerStatus::Online;
};
// Position plus firstResident is the id: Marta is 9001, and Ilka in the eighth row is 9008, the
// standingLeader. Kept worlds hold players under these ids, so moving a row would give a resident
// somebody else's avatar while he keeps his old name.
constexpr Resident kResidents[] = {
    {"Marta", Avatar::Ada, 2001, 3120, 2450, 0, Pb::Leader},
    {"Old Tom", Avatar::Goggles, 2000, 2480, 1320, 0, Pb::DeputyLeader},
    {"Sparrow", Avatar::Comet, 2101, 1960, 2780, 0, Pb::Senior},
    {"小虎", Avatar::Recruit, 2303, 1640, 960, 0},
    {"Gustav", Avatar::Cap, 2601, 1280, 1510, 0, Pb::Member, PlayerStatus::InBattling},
    {"Pepper", Avatar::Mallet, 2201, 920, 640, 0, Pb::Member, PlayerStatus::Offline},
    {"Longshot Lou", Avatar::Quiver, 2502, 760, 1880, 0},
    {"Ilka", Avatar::Ada, 2003, 1440, 2100, 0},
    {"Benno", Avatar::Recruit, 2000, 540, 420, 0},
    {"Rookie Rae", Avatar::Ada, 2101, 120, 60, 0, Pb::Member, PlayerStatus::Offline},
    {"Nightjar", Avatar::Comet, 2502, 3680, 3400, 1, Pb::Leader},
    {"Vesna", Avatar::Ada, 2201, 2840, 1740, 1, Pb::DeputyLeader},
    {"Quiet Karl", Avatar::Goggles, 2001, 2200, 880, 1, Pb::Senior, PlayerStatus::Offline},
    {"Moth", Avatar::Quiver, 2101, 1720, 2260, 1},
    {"月光", Avatar::Comet, 2003, 1360, 1420, 1},
    {"Tinker", Avatar::Mallet, 2601, 1040, 520, 1, Pb::Member, PlayerStatus::InBattling},
    {"Odile", Avatar::Ada, 2303, 680, 1160, 1},
    {"Wick", Avatar::Recruit, 2000, 360, 240, 1},
    {"老将军", Avatar::Star, 2003, 5240, 3900, 2, Pb::Leader},
    {"铁锤", Avatar::Mallet, 2001, 4360, 3050, 2, Pb::DeputyLeader},
    {"Boreas", Avatar::Cap, 2303, 3920, 2620, 2, Pb::Senior},
    {"雪狐", Avatar::Comet, 2101, 3280, 1980, 2},
    {"Halvard", Avatar::Goggles, 2601, 2640, 1240, 2, Pb::Member, PlayerStatus::Offline},
    {"Sunniva", Avatar::Quiver, 2502, 2080, 760, 2},
    {"Lone Wolfgang", Avatar::Goggles, 2201, 2360, 1600, kAlone},
    {"Commander Longname X", Avatar::Cap, 2303, 1160, 1080, kAlone},
    {"Juno", Avatar::Ada, 2502, 840, 340, kAlone},
    {"阿宝", Avatar::Quiver, 2601, 480, 700, kAlone},
    {"Pim", Avatar::Recruit, 2201, 280, 160, kAlone, Pb::Member, PlayerStatus::Offline},
    {"Jo", Avatar::Recruit, 2101, 40, 20, kAlone},
};
// RowOf indexes without a check, so each id that IsResident accepts needs a row.
static_assert(std::size(kResidents) == residentCount);

constexpr std::int32_t kEnoughTrumpets = 1'000'000;

const Resident& RowOf(std::int64_t id) { return kResidents[id - firstResident]; }

// Wraps a running number around the list: with 5 entries, 9001 gives index 1 and 9004 index 4. The
// list mustn't be empty, since the remainder would then divide by zero.
template <class List>
const auto& InTurn(const List& list, std::int64_t turn) {
    return list[static_cast<std::size_t>(turn) % list.size()];
}

// Besides his favourite he drives two other tanks. Residents take turns with these, so that every tank has
// its leaderboard.
void GiveTanks(World& world, Player& player) {
    const Resident& row = RowOf(player.Id());
    // Starts at 2 and adds one for each 200 cups: 40 cups give 2, 3120 give 2 + 15 = 17, and 5240
    // would give 28 but stop at 25.
    const std::int32_t level = std::min(2 + row.cups / 200, 25);
    // A copy, because the erasing below must not take his favourite out of the shared table.
    RecordList<TankPrototype> others = *BaseConfigManager::Instance()->TankTree;
    std::erase_if(others, [&](const auto& tank) { return tank->Id == row.tank; });
    // The three shares add up to his cups exactly while these are a multiple of 10: Marta's 3120
    // become 936, 624 and 1560. The step of 3 picks another tank the second time, unless just one
    // or three are left to choose from.
    OwnTank(world, player, InTurn(others, player.Id())->Id, level - 1, row.cups * 3 / 10);
    OwnTank(world, player, InTurn(others, player.Id() + 3)->Id, level / 2, row.cups / 5);
    OwnTank(world, player, row.tank, level, row.cups / 2);
    Equip(world, player, row.tank);
}

// Does what is needed once for a resident. His tanks and pass experience are left to
// RenewResidents, as they belong to a season.
void MoveIn(World& world, std::int64_t id) {
    const Resident& row = RowOf(id);
    Player& player = world.players[id];
    MakeNewPlayer(world, player, id, PlayerKind::Trained);
    player.Info().set_name(row.name);
    // Whoever has more cups has been here longer: 40 cups make 7 days, 3120 make 161.
    player.data.set_created_at(World::Now() - (5 + row.cups / 20) * Constants::DayMilliSeconds);
    SetRecord(world, player, row.cups / 6);
    Own(world, player, ItemId::Trumpet, kEnoughTrumpets);
}

// The founding leaves nothing in the chat but a word of the leader.
void FoundClub(World& world, int number) {
    const Club& club = kClubs[number];
    // Null until the first resident of this club has created it; the rest then apply to join. So
    // the row of the leader has to come first.
    Group* group = nullptr;
    for (std::int64_t id = firstResident; IsResident(id); ++id) {
        if (RowOf(id).club != number) continue;
        Player& player = world.Of(id);
        if (group) {
            world.Act(player, "Group.ApplyJoinGroup", Make<Pb::ApplyJoinGroupRequest>([&](auto& request) {
                          request.set_group_id(group->info.id());
                      }));
            player.Info().mutable_joined_group()->set_role(RowOf(id).role);
            continue;
        }
        world.Act(player, "Group.CreateGroup", Make<Pb::CreateGroupRequest>([&](auto& request) {
                      request.set_name(club.name);
                      request.set_badge_id(club.badge);
                      request.set_detail(club.detail);
                  }));
        group = &world.groups.at(player.data.info().joined_group().group_id());
    }
    if (!group) return;
    // These terms are set only after everybody has joined, so the founding members apply before
    // approval or cups are demanded.
    group->info.set_status(club.status);
    group->info.set_member_cups(club.cupsNeeded);
    Pb::ChatChannel channel;
    channel.set_channel(static_cast<std::int32_t>(ChannelKind::Group));
    channel.set_channel_key(group->info.id());
    // Has to come before Chat, or the leader's line would be wiped out with the rest.
    world.lines.erase({channel.channel(), channel.channel_key()});
    Chat(world, group->info.leader_id(), channel, 0, "Who is in for a battle tonight?");
}

void FormStandingTeam(World& world) {
    Player& leader = world.Of(standingLeader);
    // Mode and battle are taken from the leader's first slot, so he must have one.
    const Pb::PlayerModeSlot& slot = leader.extra.mode_slots().slots(0);
    world.Act(leader, "Team.Create", Make<Pb::CreateTeamRequest>([&](auto& request) {
                  request.mutable_model()->set_model_slot_id(slot.mode_slot_id());
                  request.mutable_model()->set_battle_id(slot.team_battle_id());
                  request.mutable_invitation()->mutable_player()->set_id(standingPartner);
              }));
    // Comes second, because the partner answers the invitation that Team.Create carries.
    world.Act(
        world.Of(standingPartner), "Team.AgreeInvitation",
        Make<Pb::AgreeTeamInvitationRequst>([](auto& request) { request.set_inviter_id(standingLeader); }));
}

} // namespace

void SettleResidents(World& world) {
    // Asked before the loop, which fills the world; afterwards it would be false in a new world
    // too.
    const bool isNewWorld = world.players.empty();
    for (std::int64_t id = firstResident; IsResident(id); ++id) {
        // Somebody who was kept isn't moved in again, so his name and age stay, while the values
        // below are set from the table at each start.
        if (!world.Find(id)) MoveIn(world, id);
        Pb::PlayerInfo& info = world.Of(id).Info();
        info.set_avatar(static_cast<std::int32_t>(RowOf(id).avatar));
        info.set_status(static_cast<std::int32_t>(RowOf(id).status));
        // An hour apart: 9001 was here one hour ago, 9030 thirty hours ago.
        info.set_last_login_at(World::Now() - (id - firstResident + 1) * Constants::HourMilliSeconds);
        Wake(world, id); // somebody may have been waiting for him when the last run ended
    }
    RenewResidents(world);
    for (int number = 0; isNewWorld && number < std::ssize(kClubs); ++number)
        FoundClub(world, number);
    FormStandingTeam(world);
}

void RenewResidents(World& world) {
    for (std::int64_t id = firstResident; IsResident(id); ++id) {
        Player& player = world.Of(id);
        // Whoever isn't entering a season is passed over, so the call at each start doesn't hand
        // out tanks and experience again.
        if (!EnterSeason(player)) continue;
        GiveTanks(world, player);
        Own(world, player, ItemId::BattlePassExp, RowOf(id).passExperience);
        world.Show(player);
    }
}

} // namespace LocalWorld
