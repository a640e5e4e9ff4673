/*
 * Runs a battle in which the last side standing wins while a circle closes around the centre of
 * the scene. A periodic check gives players outside it a lasting loss of blood and takes it away
 * once they are back inside. Deaths settle the ranks from the bottom up, and when at most one side
 * lives, the rest of the order is fixed and a winner named. The result of a player is worked out
 * from the rank of his side, which partners share.
 */
#include "localworld/battle/StormMode.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

#include "foundation/util/Protobuf.h"
#include "rules/SkillManager.h"
#include "rules/StormShelter.h"
#include "rules/packets/PbVector3.h"

namespace LocalWorld {

// After a delay the circle shrinks and rests by turns, as the clients show it. The last time it shrinks more
// slowly, to end at the final radius.
float StormMode::RadiusAt(const StormCircleConfig& circle, std::int64_t time) {
    // Until the delay is over this stays 0, which gives the full radius.
    const std::int64_t since = std::max<std::int64_t>(time - circle.StartDelay, 0);
    // At least 1, as the share below divides by it.
    const std::int64_t duration = std::max<std::int64_t>(circle.Duration, 1);
    const std::int64_t turn = duration + circle.PauseTime;
    // Parts of a second are dropped: a duration of 10,500 ms costs 10 times the speed.
    const std::int64_t wholeSeconds = duration / 1000;
    const float loss = circle.Speed * static_cast<float>(wholeSeconds);
    const auto after = [&](std::int64_t shrinks) {
        return std::max(circle.InitRadius - loss * static_cast<float>(shrinks), circle.FinalRadius);
    };
    // From radius 100 with speed 2, 10 s of shrinking and 5 s of rest, each turn costs 20. At 20 s
    // the second turn is 5 s old: halfway from 80 to 60, so 70. At 27 s the share is capped at 1
    // and it rests at 60. With a final radius of 30, the step from 40 covers only 10 in the same
    // time.
    const float begin = after(since / turn), end = after(since / turn + 1);
    const float share = static_cast<float>(std::min(since % turn, duration)) / static_cast<float>(duration);
    return begin + (end - begin) * share;
}

bool StormMode::IsAt(const BattleField& field, const Pb::PbPoint& place) {
    const Ptr<StormCircleConfig>& circle = field.prototype->StormCircleConfig;
    // Height doesn't count: the distance is measured over x and z alone. Without a circle no place
    // is in the storm.
    return circle && std::hypot(place.x() - field.scene->Center.x(), place.z() - field.scene->Center.z()) >
                         RadiusAt(*circle, BattleField::Now() - field.startAt);
}

void StormMode::Tick() {
    const std::int64_t now = BattleField::Now();
    const Ptr<StormCircleConfig>& circle = field.prototype->StormCircleConfig;
    if (!circle || now - lookedAt < field.numbers.stormInterval) return;
    lookedAt = now;
    Pb::PbPlayerChangedList changed;
    changed.mutable_reason()->set_reason(Pb::PbChangedReason::StromCircle);
    for (const Fighter& fighter : field.fighters) {
        if (!fighter.IsAlive() || fighter.npc) continue;
        BattlePlayer& player = *fighter.player;
        const bool isHurt = player.BuffExist(BuffId::DebuffBloodLoss);
        // The debuff itself is the memory of who is outside, so only those who have crossed the
        // edge since the last check cause a change.
        if (IsAt(field, player.Tank->Position()) == isHurt) continue;
        player.CleanChangedInfo();
        if (isHurt) {
            player.AddChangedBuff(nullptr, static_cast<std::int32_t>(BuffId::DebuffBloodLoss), now);
        } else {
            const bool isShare = circle->DamageType != ValueType::Numerical;
            // As a share, 0.05 of a maximum health of 2,000 makes 100.
            const float damage =
                isShare ? circle->Damage * static_cast<float>(player.Tank->MaxHealth()) : circle->Damage;
            const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(
                player.PlayerId(), {static_cast<float>(BuffId::DebuffBloodLoss), -1, 1, damage});
            player.AddChangedBuff(buff.Get(), 0, now);
        }
        if (const Ptr<Pb::PbPlayerChanged> change = player.GetChangedInfo()) *changed.add_players() = *change;
    }
    // One packet carries the changes of all players, and none is sent when nobody has crossed the
    // edge.
    if (changed.players_size() > 0) field.SendAll(BattleField::Packet::PlayerStateChanged, changed);
}

void StormMode::OnDeath(Fighter& victim, Fighter& killer) {
    if (victim.npc) return;
    if (victim.Side() != killer.Side()) ++killer.Merit();
    // The victim's tank has to count as destroyed by now, or his side would still seem alive. With
    // two sides left, the one that has just fallen becomes third.
    if (!Lives(victim.Side())) {
        ranks[victim.Side()] = LivingSides() + 1;
        for (const Fighter& fighter : field.fighters) // nobody brings them back any more
            if (fighter.Side() == victim.Side()) fighter.player->RespawnAt = 0;
    }
    if (LivingSides() <= 1) Decide();
}

const Fighter* StormMode::PartnerOf(const Fighter& fighter) const {
    const auto found = std::ranges::find_if(field.fighters, [&](const Fighter& other) {
        return &other != &fighter && !other.npc && other.Side() == fighter.Side() && other.IsAlive();
    });
    return found == field.fighters.end() ? nullptr : &*found;
}

std::int64_t StormMode::RespawnDelay(const Fighter& victim) const {
    // Asks for the partner at the time of death: when he is dead too, there is no delay to give
    // and the result is 0.
    return IsPairs() && PartnerOf(victim) ? field.numbers.pairRespawn : 0;
}

// A player comes back at his partner, or inside the circle if the partner is outside: the storm may have
// covered all the starts.
Pb::PbLocation StormMode::RespawnPlace(const Fighter& fighter) const {
    const Fighter* const partner = PartnerOf(fighter);
    if (!partner) return field.FreeStart(fighter);
    // A copy, so that moving it into the circle leaves the partner where he is.
    Pb::PbLocation place = partner->Object().location();
    if (const Ptr<StormCircleConfig>& circle = field.prototype->StormCircleConfig)
        PbVector3(StormShelter(PbVector3(place.location()).ToVector3(),
                               PbVector3(field.scene->Center).ToVector3(),
                               RadiusAt(*circle, BattleField::Now() - field.startAt)))
            .ToPoint(*place.mutable_location());
    return place;
}

bool StormMode::Lives(std::int32_t side) const {
    return std::ranges::any_of(field.fighters, [&](const Fighter& fighter) {
        return !fighter.npc && fighter.Side() == side && fighter.IsAlive();
    });
}

std::int32_t StormMode::Sides() const {
    std::set<std::int32_t> sides;
    for (const Fighter& fighter : field.fighters)
        sides.insert(fighter.Side());
    return static_cast<std::int32_t>(sides.size());
}

std::int32_t StormMode::LivingSides() const {
    std::int32_t count = 0;
    // Relies on the sides being numbered from 1 without gaps.
    for (std::int32_t side = 1; side <= Sides(); ++side)
        count += Lives(side);
    return count;
}

std::string StormMode::Situation() const {
    Pb::PbSurvivorSituation situation;
    // Counts living sides, so a pair is one here, whatever the name of the field says.
    situation.set_alive_player_count(LivingSides());
    return Protobuf::Serialize(situation);
}

void StormMode::Decide() {
    // Health is stored negative so that the plain sort puts the healthiest first: 300 for side 1
    // and 500 for side 2 give (-500, 2), (-300, 1), and side 2 wins. Equal health favours the
    // lower side. Fallen sides keep the ranks they got in OnDeath.
    std::vector<std::pair<std::int32_t, std::int32_t>> living; // health and side, the best first
    for (std::int32_t side = 1; side <= Sides(); ++side) {
        if (!Lives(side)) continue;
        std::int32_t health = 0;
        for (const Fighter& fighter : field.fighters)
            if (!fighter.npc && fighter.Side() == side) health += fighter.player->Tank->Health;
        living.emplace_back(-health, side);
    }
    std::ranges::sort(living);
    for (std::int32_t rank = 0; const auto& [health, side] : living)
        ranks[side] = ++rank;
    winner = living.empty() ? 0 : living.front().second;
}

std::int32_t StormMode::RankOf(const Fighter& fighter) const {
    const auto rank = ranks.find(fighter.Side());
    // That is the worst place still open: with four living sides, the fourth.
    return rank == ranks.end() ? LivingSides() : rank->second; // he leaves before his side has fallen
}

// The better half wins; a side in the very middle has a draw.
Pb::BattleResult StormMode::ResultOf(const Fighter& fighter) const {
    // Doubled to avoid halves. Of four sides, ranks 1 and 2 give 2 and 4, below 5, and win. Of
    // three, rank 2 gives exactly 4, a draw.
    const std::int32_t place = 2 * RankOf(fighter);
    const std::int32_t middle = Sides() + 1;
    return place < middle ? Pb::Win : place == middle ? Pb::Even : Pb::Lose;
}

} // namespace LocalWorld
