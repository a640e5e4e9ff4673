/*
 * Settles what a battle leaves behind for its players. For somebody who is done, it frees him,
 * counts his deeds, and ends the battle for him with a report that holds the scoreboard, his own
 * record with the rewards, and his weapon statistics. The mode decides who has won and which rank
 * he has; the rewards follow from that result and from what he had before. Residents are released
 * separately, once the battle is over.
 */
#include "localworld/battle/Results.h"

#include <algorithm>

#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Residents.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

// Name, tank and cups are those he sat down with; only the side, merit and kills are read from the
// running battle.
Pb::PbBattleMember Member(const Fighter& fighter) {
    const Pb::PlayerInfo& info = fighter.seat.info();
    const Pb::PlayerTank& tank = fighter.seat.tank().player_tank();
    Pb::PbBattleMember member;
    member.set_player_id(info.id());
    member.set_player_name(info.name());
    member.set_player_avatar(info.avatar());
    member.set_alliance(fighter.Side());
    member.set_tank_id(tank.prototype_id());
    member.set_tank_level(tank.level());
    member.set_cups(tank.cups());
    member.set_is_robot(fighter.seat.is_robot());
    member.set_team_id(info.joined_team().team_id());
    member.set_team_role(info.joined_team().team_role());
    member.set_devote_point(fighter.Merit());
    member.set_kill(fighter.kills);
    return member;
}

// The best of the winners, or 0 when nobody has won.
std::int64_t BestOf(const BattleField& field, const BattleMode& mode) {
    const Fighter* best = nullptr;
    // Nobody is the best until the mode is decided, so a report for somebody who leaves early
    // names none. Equal merit keeps the fighter who comes first in the list.
    for (const Fighter& fighter : field.fighters)
        if (!fighter.npc && mode.HasBest() && mode.IsDecided() && mode.ResultOf(fighter) == Pb::Win &&
            (!best || fighter.Merit() > best->Merit()))
            best = &fighter;
    return best ? best->Id() : 0;
}

Pb::PbBattleReport Report(const BattleField& field, const BattleMode& mode, const Fighter& fighter,
                          const Player& player) {
    Pb::PbBattleReport report;
    Pb::PbChannel& channel = *report.mutable_channel();
    channel.set_battle_instance_id(field.channel.battle_instance_id());
    channel.set_model_slot_id(player.battleSlot);
    channel.set_battle_id(field.channel.battle_id());
    channel.set_channel_id(field.channel.channel_id());
    channel.set_start_at(field.startAt);
    channel.set_end_at(BattleField::Now());
    channel.set_mvp_player_id(BestOf(field, mode));
    channel.set_room_level(field.roomLevel);
    for (const Fighter& each : field.fighters)
        if (!each.npc) *channel.add_members() = Member(each);

    Pb::PbPersonalBattleRecord& personal = *report.mutable_personal();
    const Pb::BattleResult result = mode.ResultOf(fighter);
    personal.set_player_id(fighter.Id());
    personal.set_group_id(player.data.info().joined_group().group_id());
    personal.set_rank(mode.RankOf(fighter));
    personal.set_result(result);
    personal.set_season_id(player.data.season_id());
    *personal.mutable_rewards() =
        Rewards(field.numbers, player, fighter.seat.tank().player_tank().cups(), field.prototype->ModeId(),
                result, channel.mvp_player_id() == fighter.Id());

    Pb::PbTankEvents& events = *report.mutable_statistics()->add_events();
    events.set_tank_id(fighter.player->TankId());
    // The deeds are kept by event and weapon type, but the report wants them by event: 3 with one
    // type and 2 with another become a single 5.
    std::map<WeaponEventType, std::int32_t> sums;
    for (const auto& [deed, times] : fighter.deeds)
        sums[deed.first] += times;
    for (const auto& [deed, times] : sums) {
        Pb::PbTankEvents::Event& event = *events.add_weapon_events();
        event.set_id(static_cast<std::int32_t>(deed));
        event.set_value(times);
    }
    return report;
}

} // namespace

Pb::PbBattleRewards Rewards(const BattleNumbers& numbers, const Player& player, std::int32_t tankCups,
                            std::int32_t mode, Pb::BattleResult result, bool isBest) {
    // The number tables have their rows in this order: win, draw, loss.
    const int row = result == Pb::Win ? 0 : result == Pb::Even ? 1 : 2;
    const bool isMild = result == Pb::Lose && tankCups < numbers.mildUntil;
    const std::int32_t cups = isMild ? numbers.mildLoss : numbers.cups[row];
    Pb::PbBattleRewards rewards;
    // A tank can't lose more cups than it has: with 5 cups, a loss of 8 becomes max(-8, -5) = -5.
    // Boss battles leave the cups alone.
    rewards.set_cups(mode == BattleModeId::Boss ? 0 : std::max(cups, -tankCups));
    rewards.set_mvp_experience(isBest ? numbers.mvpExperience : 0);
    rewards.set_experience(numbers.experience[row] + rewards.mvp_experience());
    Pb::PlayerItem& tokens = *rewards.add_items();
    tokens.set_id(ItemId::Tokens);
    // Lists the bonus with its cause and adds it to the one token item, so the item is the sum of
    // the bonuses listed.
    const auto add = [&](Pb::BonusToken::Type type, std::int32_t count) {
        Pb::BonusToken& bonus = *rewards.add_bonus_tokens();
        bonus.set_bonus_type(type);
        bonus.set_bonus(count);
        tokens.set_value(tokens.value() + count);
    };
    add(Pb::BonusToken::ResultBonus, numbers.tokens[row]);
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const std::int32_t experience = player.data.info().experience();
    // Compares the rank before and after this battle, so the experience, with the share for the
    // best, has to be set by now. The honor below needs the cups in the same way.
    if (tables.GetPlayerRank(experience + rewards.experience()) > tables.GetPlayerRank(experience))
        add(Pb::BonusToken::RankUpgrade, numbers.levelTokens);
    if (tables.GetTankHonorRank(tankCups + rewards.cups()) > tables.GetTankHonorRank(tankCups))
        add(Pb::BonusToken::TankHonorUpgrade, numbers.honorTokens);
    return rewards;
}

void GiveResult(const BattleField& field, const BattleMode& mode, const Fighter& fighter) {
    Player& player = field.world.Of(fighter.Id());
    // Comes before the test for a report: he is free to go even in modes that give none.
    LeaveBattle(field.world, player);
    if (!mode.HasReport()) return;
    // Here the weapon type is kept, unlike in the report, so that each pair of event and type is
    // counted by itself.
    for (const auto& [deed, times] : fighter.deeds)
        if (times > 0)
            Count(field.world, player,
                  {.type = EventTriggerType::WeaponEvent,
                   .value = times,
                   .what = deed.second,
                   .kind = static_cast<std::int32_t>(deed.first),
                   .tankType = static_cast<std::int32_t>(fighter.player->Type())});
    EndBattle(field.world, player, Report(field, mode, fighter, player));
}

void ReleaseResidents(const BattleField& field) {
    for (const Fighter& fighter : field.fighters) {
        if (!IsResident(fighter.Id())) continue;
        LeaveBattle(field.world, field.world.Of(fighter.Id()));
        Wake(field.world, fighter.Id());
    }
}

} // namespace LocalWorld
