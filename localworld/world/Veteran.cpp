// A player who has something on every screen.

#include <iterator>

#include "data/config/BaseConfigManager.h"
#include "data/records/Constants.h"
#include "localworld/world/Calendar.h"
#include "localworld/world/Deal.h"
#include "localworld/world/NewPlayer.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

// Gives a player ninety days of history. The tables at the top say what he owns and has fought,
// and MakeVeteran lets one helper after another write that into his records. The order counts: he
// enters the season before anything is noted for it, and his garage is filled before the battle
// reports, which copy the tank he has equipped. The other players in his battles and among his
// friends come from World::Of, which makes them if they aren't there yet.
constexpr std::int64_t kAge = 90 * Constants::DayMilliSeconds;

// What he owns. Something of each kind is left for him to get.
constexpr struct {
    // A decoration of 0 leaves the tank without one. The first tank is the one that he equips, so
    // it is also the one in his battle reports.
    std::int32_t id, level, cups, decoration;
} tanks[] = {{2000, 12, 480, 60012000},
             {2101, 9, 380, 60012101},
             {2201, 7, 300, 0},
             {2601, 5, 220, 0},
             {2001, 3, 120, 0}};
constexpr struct {
    std::int32_t id, level;
} crews[] = {{70101, 4}, {71101, 3}, {72101, 3}, {73101, 2}, {70301, 2}, {71201, 3}, {72201, 1}, {73201, 1}};
constexpr struct {
    std::int32_t id, count;
} stock[] = {
    {ItemId::Credits, 5000},
    {ItemId::Diamonds, 3000},
    {ItemId::Golds, 60'000},
    {ItemId::Tokens, 240},
    {ItemId::TokenDoublers, 40},
    {ItemId::StarTokens, 12},
    {ItemId::Trumpet, 20},
    {ItemId::HonorPoint, 180},
    {ItemId::BattlePassExp, 1150},
    // Materials: enough for an upgrade of the first of each, too few for the second.
    {502000, 120},
    {502101, 6},
    {5270101, 40},
    {5271101, 2},
    // A decoration that he doesn't wear, an expression, an avatar, a hall.
    {60022001, 1},
    {14040000, 1},
    {110003, 1},
    {130003, 1},
};
constexpr std::int32_t kClaimedUpTo = 950; // cups of the road; the next two steps are there for him to claim

// His last battles, the newest first.
constexpr struct {
    std::int32_t slot, battle;
    Pb::BattleResult result;
    // Rank 1 makes him the best player of the battle; any other rank gives that to the member who
    // was seated last. Negative cups are a loss.
    std::int32_t rank, cups;
} battles[] = {{1, 201, Pb::Win, 1, 10},  {2, 101, Pb::Lose, 2, -5}, {3, 301, Pb::Win, 3, 10},
               {3, 402, Pb::Lose, 4, -5}, {4, 601, Pb::Win, 1, 0},   {5, 701, Pb::Even, 1, 0}};

// One in each state, and two who aren't in his group.
constexpr std::int64_t kFriends[] = {firstResident,     firstResident + 2,  firstResident + 4,
                                     firstResident + 5, firstResident + 10, firstResident + 24};
// Not one of kFriends, so his invitation comes from somebody who isn't a friend yet.
constexpr std::int64_t kAdmirer = firstResident + 26;

void FillGarage(World& world, Player& player) {
    for (const auto& [id, count] : stock)
        Own(world, player, id, count);
    for (const auto& [id, level] : crews)
        Own(world, player, id).SetLevel(level);
    for (const auto& [id, level, cups, decoration] : tanks) {
        TankEntity& tank = OwnTank(world, player, id, level, cups);
        if (decoration != 0) Own(world, player, decoration);
        tank.SetDecoration(decoration);
        // The level decides which skills he has: tank 2000 at level 12 gets those with a TankLevel
        // up to 12, tank 2001 at level 3 only those up to 3. Skills that are already open are
        // passed over.
        for (const UnlockableSkillInfo& skill : tank.Prototype()->UnlockableSkills)
            if (skill.TankLevel <= level && !tank.SkillIsUnlock(skill.SkillId))
                tank.UnlockSkill(skill.SkillId);
    }
    // Has to be done before WriteReports, since Seat copies the id, level and cups of the equipped
    // tank.
    Equip(world, player, tanks[0].id);
}

// Only notes the steps as claimed, the one at exactly 950 cups included. What they would have
// brought isn't handed out here.
void WalkRoad(Player& player) {
    for (const Ptr<GrowthPrototype>& step : BaseConfigManager::Instance()->GrowthConfig)
        if (step->Cups <= kClaimedUpTo) player.extra.add_growth_rewarded(step->RewardId);
}

// In both passes there is something that he hasn't fetched.
void FillSeasons(Player& player) {
    player.lastSeason.set_season_instance_id(CurrentSeason().last_season_id());
    player.lastSeason.set_battle_exp(1400);
    player.lastSeason.set_premium_batle_pass(true);
    // Levels 1 to 5 count as fetched. Premium rewards are noted only for the last season, for
    // which the premium pass was set above.
    for (std::int32_t level = 1; level <= 5; ++level) {
        player.season.add_standard_pass_rewards(level);
        player.lastSeason.add_standard_pass_rewards(level);
        player.lastSeason.add_premium_pass_rewards(level);
    }
}

// Of this week's tasks some wait to be claimed, enough for the first reward that several of them bring.
void WorkOnTasks(Player& player) {
    // Handed out in the order in which the table gives the tasks: two to claim, two claimed, one
    // under way.
    constexpr std::int32_t kStatuses[] = {Pb::finished, Pb::rewarded, Pb::rewarded, Pb::finished,
                                          Pb::proceed};
    const Pb::Season season = CurrentSeason();
    std::size_t place = 0;
    for (const auto& task : BaseConfigManager::Instance()->TaskConfigMgr->GetTasksByType(
             season.season_id(), TaskType::SeasonWeek)) {
        // Tested before a status is taken, so that tasks of other weeks or of a single day don't
        // use one up.
        if (task->WeekOfSeason != SeasonConfig::GetWeekOfSeason(season) || task->DayOfWeek >= 0) continue;
        // A sixth task of the week ends the search. If the week has fewer than five, the last
        // statuses go unused.
        if (place == std::size(kStatuses)) break;
        const std::int32_t status = kStatuses[place++];
        Pb::PlayerTask& held = *player.tasks.add_tasks();
        held.set_season_id(season.season_id());
        held.mutable_event_data()->set_id(task->Id);
        held.mutable_event_data()->set_create_at(World::Now());
        held.mutable_event_data()->set_status(status);
        // The task under way stands at half its target; the others have reached it.
        held.mutable_event_data()->set_current_val(status == Pb::proceed ? task->Target / 2 : task->Target);
    }
}

// The figures follow from the seat. The size already counts the new member, so the first four get
// 12, 11, 10 and 9 modulo 4, which is 0, 3, 2 and 1 kills, and 1, 7, 5 and 3 points. The kills
// can't be negative with up to 13 members.
void Seat(Pb::PbChannel& channel, const Player& player, std::int32_t side) {
    Pb::PbBattleMember& member = *channel.add_members();
    member.set_player_id(player.Id());
    member.set_player_name(player.data.info().name());
    member.set_player_avatar(player.data.info().avatar());
    member.set_alliance(side);
    member.set_tank_id(player.data.equiped_tank().tank_id());
    member.set_tank_level(player.data.equiped_tank().level());
    member.set_cups(player.data.equiped_tank().cups());
    member.set_kill((13 - channel.members_size()) % 4);
    member.set_devote_point(2 * member.kill() + 1);
}

void WriteReports(World& world, Player& player) {
    std::int64_t end = World::Now();
    // Runs on from battle to battle, so that each takes up the residents where the one before
    // stopped, and begins again with the first after residentCount.
    std::int64_t others = 0;
    for (const auto& [slot, id, result, rank, cups] : battles) {
        const Ptr<BattlePrototype> battle = BaseConfigManager::Instance()->GetBattle(id);
        // Goes back from now, so the newest battle ended 5 hours ago and the sixth 30 hours ago.
        end -= 5 * Constants::HourMilliSeconds;
        Pb::PbBattleReport& report = player.reports[++world.lastId];
        Pb::PbChannel& channel = *report.mutable_channel();
        channel.set_battle_instance_id(world.lastId);
        channel.set_model_slot_id(slot);
        channel.set_battle_id(id);
        channel.set_start_at(end - battle->BattleTime);
        channel.set_end_at(end);
        const auto [perSide, sides] = battle->MatchRange;
        Seat(channel, player, 1);
        // He has seat 0 on side 1. With 3 a side and 2 sides, seats 1 and 2 join him and seats 3
        // to 5 give 1 + 3 / 3 = 2, the other side.
        for (std::int32_t seat = 1; seat < perSide * sides; ++seat)
            Seat(channel, world.Of(firstResident + others++ % residentCount), 1 + seat / perSide);
        // Four kills and nine points are more than Seat gives to anyone, so the figures bear out
        // the choice.
        Pb::PbBattleMember& best = *channel.mutable_members(rank == 1 ? 0 : channel.members_size() - 1);
        best.set_kill(4);
        best.set_devote_point(9);
        channel.set_mvp_player_id(best.player_id());
        Pb::PbPersonalBattleRecord& personal = *report.mutable_personal();
        personal.set_player_id(player.Id());
        personal.set_season_id(player.season.season_instance_id());
        personal.set_result(result);
        personal.set_rank(rank);
        personal.mutable_rewards()->set_cups(cups);
        player.CountCups(end, channel.members(0).tank_id(), cups);
        personal.mutable_rewards()->set_experience(result == Pb::Win ? 30 : 10);
        *personal.mutable_rewards()->add_items() = Amount(ItemId::Tokens, result == Pb::Win ? 20 : 5);
    }
}

// After the welcome mail, which he has read long ago.
void FillMailbox(World& world, Player& player) {
    // Done before the new mails are sent, which would otherwise be marked as read and emptied,
    // too.
    for (auto& [id, mail] : player.mails) {
        mail.head.set_read_state(Pb::MailStateRead);
        mail.head.set_enclosure_state(Pb::EnclosureStateTaken);
    }
    SendMail(world, player, "Local_Roads", "Local_RoadsText", {});
    const Pb::PlayerItem gifts[] = {Amount(ItemId::Diamonds, 50), Amount(ItemId::Golds, 2000),
                                    Amount(8102, 1)};
    SendMail(world, player, "Local_Thanks", "Local_ThanksText", {std::begin(gifts), std::end(gifts)});
}

void MeetResidents(World& world, Player& player) {
    for (const std::int64_t id : kFriends) {
        player.friends.add_friends(id);
        // Friendship is held on both sides, so each of the two lists needs its entry.
        world.Of(id).friends.add_friends(player.Id());
    }
    // Sent as a command, so that it passes through the same handler as a client's. If it is
    // refused, Act drops it and he simply has no invitation.
    world.Act(world.Of(kAdmirer), "Friend.SendInvitation",
              Make<Pb::SendInvitationRequest>([&](auto& request) { request.set_player_id(player.Id()); }));
    world.Act(player, "Group.ApplyJoinGroup", Make<Pb::ApplyJoinGroupRequest>([&](auto& request) {
                  request.set_group_id(world.Of(firstResident).data.info().joined_group().group_id());
              }));
}

} // namespace

void MakeVeteran(World& world, Player& player) {
    player.data.set_created_at(World::Now() - kAge);
    player.data.set_total_login_days(60);
    player.dayBegunAt = World::Now() - Constants::DayMilliSeconds;
    player.Info().set_last_login_at(player.dayBegunAt);
    player.Info().set_avatar(110003);
    EnterSeason(player); // first, since it takes cups and the pass's experience
    SetRecord(world, player, 240);
    FillGarage(world, player);
    WalkRoad(player);
    FillSeasons(player);
    WorkOnTasks(player);
    WriteReports(world, player);
    FillMailbox(world, player);
    MeetResidents(world, player);
}

} // namespace LocalWorld
