/*
 * Decides what hits, fires, skills and deaths do to the fighters, and tells the clients. A report
 * goes through OnHit to Rate, which has the damage calculated, breaks parts and calls Kill if the
 * victim dies of it. Tick finds those who die of fire or blood loss without a new hit, and ends in
 * Kill too. From there a timer or BuyBack leads to Respawn. Changes gather in the player, so a
 * method that sends them clears the old ones before it calls the rules.
 */
#include "localworld/battle/Fight.h"

#include <algorithm>
#include <utility>

#include "data/config/BaseConfigManager.h"
#include "data/config/JsonReading.h"
#include "foundation/util/StringUtils.h"
#include "localworld/battle/HitTrace.h"
#include "localworld/world/Deal.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"
#include "rules/hits/BattleCalculator.h"

namespace LocalWorld {

namespace {

using Packet = BattleField::Packet;

void AddChanges(Pb::PbPlayerChangedList& list, const Fighter& fighter) {
    if (const Ptr<Pb::PbPlayerChanged> change = fighter.player->GetChangedInfo())
        *list.add_players() = *change;
}

// The place that a skill's request names for a summon: position and rotation, times 100.
Pb::PbLocation ToLocation(const google::protobuf::RepeatedField<std::int64_t>& numbers) {
    // `first` is 0 for the position and 3 for the rotation, so the caller must make sure of six
    // numbers. A 1250 becomes 12.5.
    const auto read = [&](int first, Pb::PbPoint& point) {
        const auto at = [&](int place) { return static_cast<float>(numbers[first + place]) / 100; };
        point.set_x(at(0));
        point.set_y(at(1));
        point.set_z(at(2));
    };
    Pb::PbLocation place;
    read(0, *place.mutable_location());
    read(3, *place.mutable_rotation());
    return place;
}

} // namespace

// --- hits

void Fight::OnHit(const Ptr<Pb::UnderAttackPacket>& report) {
    Fighter* const attacker = field.Find(report->attack_player_id());
    Fighter* const victim = field.Find(report->under_attack_player_id());
    const std::int64_t now = BattleField::Now();
    const HitTrace trace(field, *report);
    if (!attacker || !victim) return trace.Nothing("one of them isn't in this battle");
    if (field.startAt == 0 || now < field.startAt) return trace.Nothing("the fight hasn't begun");
    if (!CollisionManager::IsCollisionPkg(*report)) return Rate(report, *attacker, *victim, nullptr);
    // A ram is rated once both tanks have reported it. The first report ends here, and the second
    // one gets its counterpart as `other`.
    const Ptr<Pb::UnderAttackPacket> other = collisions.GetCachedPkg(report, now);
    if (!other) return trace.Nothing("the other tank hasn't told of this ram yet");
    Rate(report, *attacker, *victim, other.Get());
    // The roles change, so that each tank takes its own damage. Rate checks whether its victim is
    // alive, but not its attacker: a tank that the first call killed still hurts the other, and
    // both can die of one ram.
    Rate(other, *victim, *attacker, report.Get());
}

void Fight::Rate(const Ptr<Pb::UnderAttackPacket>& report, Fighter& attacker, Fighter& victim,
                 const Pb::UnderAttackPacket* other) {
    const HitTrace trace(field, *report);
    if (!victim.IsAlive()) return trace.Nothing("the victim is dead");
    if (BattleField::Now() < victim.player->RebirthProtectAt)
        return trace.Nothing("the victim is protected, having just come back");
    if (mode.IsDecided()) return trace.Nothing("the battle is decided");
    // This tells the clients to look for the victim among the NPCs.
    if (victim.player->IsBuilder()) report->set_a_type(Pb::PlayerAttackNpc);
    attacker.player->CleanChangedInfo();
    victim.player->CleanChangedInfo();
    Pb::PbPlayerChangedList changed;
    // A launcher among his ambushes sets IsSpoted to false for this one calculation. The exchange
    // keeps the old value, which is put back right after it.
    const bool isSpotted =
        std::exchange(attacker.player->IsSpoted, !attacker.ambushes.contains(report->launcher_id()));
    const Ptr<Pb::DamagePacket> result =
        BattleCalculator::Get().CalculateTankDamage(report, *attacker.player, *victim.player, changed, other);
    attacker.player->IsSpoted = isSpotted;
    // Sent before the result is checked, since a hit without one may still have changed something.
    if (changed.players_size() > 0) field.SendAll(Packet::PlayerStateChanged, changed);
    if (!result) return trace.Nothing();

    BreakParts(victim);
    const bool isKilled = IsKilled(victim);
    // If the rules counted 299 of 300 points, 300 are reported, and the statistics below get the
    // same number.
    if (isKilled) {
        // The rules have left him one point of health.
        if (victim.player->HitKills) result->set_damage(result->damage() + 1);
        result->set_health(0);
        result->set_destroyed(true);
    }
    // What a summon does counts for its master. Damage within a side is sent like any other, but
    // adds to no statistics. hitBy stays with the victim, because Kill books the destruction on
    // that weapon, even if a fire ends him later.
    Fighter& credited = field.MasterOf(attacker);
    if (credited.Side() != victim.Side()) {
        victim.hitBy = report->weapon_type();
        ++credited.deeds[{WeaponEventType::Hit, victim.hitBy}];
        credited.deeds[{WeaponEventType::Damage, victim.hitBy}] += result->damage();
        credited.deeds[{WeaponEventType::Breakdown, victim.hitBy}] +=
            static_cast<std::int32_t>(victim.player->HitBreaks.size());
        mode.OnHit(credited, victim, *result);
    }
    field.SendAll(Packet::DamagePacketNotify, *result);
    trace.Result(*result);
    // Read before ClearDamageTemp, because Kill needs it afterwards. Kill comes last, so that the
    // clients are sent the hit before the death.
    const Pb::DeadReason reason = victim.player->DeadReason;
    attacker.player->ClearDamageTemp();
    victim.player->ClearDamageTemp();
    if (isKilled) Kill(victim, attacker.Id(), reason);
}

void Fight::BreakParts(const Fighter& victim) {
    BattlePlayer& player = *victim.player;
    Pb::DamagePacket& result = *player.UnderDamage;
    for (const ModuleType type : player.HitBreaks) {
        BaseObject* const part = player.Tank->GetModule(type);
        if (!part || BattleCalculator::IsAmmobays(static_cast<std::int32_t>(type))) continue;
        part->SetHealth(0, result.at());
        for (Pb::PbModuleDamage& entry : *result.mutable_module_damages())
            if (entry.module() == static_cast<std::int32_t>(type)) entry.set_health(0);
        // The buff is built inside the packet and then given to the player, so both sides get the
        // same numbers for the repair.
        Pb::PbBuff& buff = *result.add_buffs();
        buff = player.CreateBreakdownDebuBuff(type, result.attack_player_id(), result.at(),
                                              part->GetProperty(TankPropertyId::RepaireSpeed));
        player.AddBuff(buff);
    }
}

bool Fight::IsKilled(const Fighter& victim) const {
    const BattlePlayer& player = *victim.player;
    // When the report has attack info, a broken ammo bay alone doesn't kill. The mode has the last
    // word: if CanDie says no, even HitKills doesn't count.
    const bool hasExploded =
        player.DeadReason == Pb::AmmobaysBreakdown && !player.UnderAttack->has_attack_info();
    return (player.HitKills || hasExploded) && mode.CanDie(victim);
}

void Fight::Tick() {
    for (const Fighter& fighter : field.fighters)
        if (!fighter.player->HitBuffs().empty()) fighter.player->UpdateUpdateBuffCb();
    TellHealth();
    for (Fighter& fighter : field.fighters) {
        const BattlePlayer& player = *fighter.player;
        // Fire and blood loss stop at the last point too, so a health of 1 while either still runs
        // means death. A tank with 1 point and neither of them lives on.
        if (!fighter.IsAlive() || player.Tank->Health > 1 || !player.CanReceiveDamage() ||
            !mode.CanDie(fighter))
            continue;
        // When both run, the fire counts and its producer gets the kill. With blood loss the
        // victim is his own killer, so nobody gets it.
        const Ptr<Buff> fire = player.GetBuff(BuffId::DebuffFire);
        const Ptr<Buff> deadly = fire ? fire : player.GetBuff(BuffId::DebuffBloodLoss);
        // Asked last, because the question itself can use up the skill.
        if (!deadly || IsSavedFrom(deadly->Id(), *fighter.player)) continue;
        if (fire)
            Kill(fighter, fire->Producer(), Pb::Fire);
        else
            Kill(fighter, fighter.Id(), Pb::StormCircle);
    }
}

// The clients count fires and repairs by themselves, and may go on for a moment when one has already ended
// here. So they are told the health again and again, and twice more after the end.
void Fight::TellHealth() {
    constexpr std::int64_t kSecond = 1000;
    const std::int64_t now = BattleField::Now();
    if (now - toldHealthAt < field.numbers.healthNews) return;
    // The clients count at whole seconds. So the next report leaves in the middle of one, to arrive before
    // the next count.
    toldHealthAt = now - (now + kSecond / 2) % kSecond;
    Pb::PbPlayerChangedList changed;
    for (Fighter& fighter : field.fighters) {
        constexpr int kOften = 3;
        const auto changesHealth = [](const auto& entry) { return entry.second->UpdateAt() > 0; };
        // While such a buff runs, the count goes back to 3 and the report takes it to 2. Those 2
        // are left when the buff ends.
        if (std::ranges::any_of(fighter.player->HitBuffs(), changesHealth)) fighter.healthNews = kOften;
        if (!fighter.IsAlive() || fighter.npc || fighter.healthNews == 0) continue;
        --fighter.healthNews;
        Pb::PbPlayerChanged& news = *changed.add_players();
        news.set_player_id(fighter.Id());
        news.mutable_changed_tank()->set_health(fighter.player->Tank->Health);
    }
    if (changed.players_size() > 0) field.SendAll(Packet::PlayerStateChanged, changed);
}

bool Fight::IsSavedFrom(BuffId deadly, BattlePlayer& player) const {
    const std::int64_t now = BattleField::Now();
    if (!player.Skills->HasInvincibleSkill(player, now)) return false;
    player.CleanChangedInfo();
    player.GetBuff(deadly)->Damage = player.Tank->Health; // what it would take now
    if (!SkillManager::ReleasePlayerSkill(player, *player.Skills->Invincibleskill, EffectPos::AftCalcDamage,
                                          now, {static_cast<std::int32_t>(deadly)}))
        return false;
    Pb::PbPlayerChangedList changed;
    *changed.add_players() = *player.GetChangedInfo();
    field.SendAll(Packet::PlayerStateChanged, changed);
    return true;
}

// --- deaths

void Fight::Kill(Fighter& victim, std::int64_t attackerId, Pb::DeadReason reason) {
    // If this death decides the battle, the calls for the summons at the end return here and do
    // nothing.
    if (mode.IsDecided()) return;
    const std::int64_t now = BattleField::Now();
    BattlePlayer& player = *victim.player;
    player.Death(now);
    Fighter* const attacker = field.Find(attackerId);
    // Without a known attacker the victim stands in as his own killer. The sides are then equal,
    // and no one gets a kill.
    Fighter& killer = attacker ? field.MasterOf(*attacker) : victim;
    if (killer.Side() != victim.Side() && victim.IsTank()) {
        ++killer.kills;
        ++killer.deeds[{WeaponEventType::Destroy, victim.hitBy}];
    }
    // Asked before the mode hears of this death, so a delay that depends on its state is the one
    // from before. A 0 means no return, as for every NPC.
    const std::int64_t delay = victim.npc ? 0 : mode.RespawnDelay(victim);
    player.RespawnAt = delay > 0 ? now + delay : 0;
    mode.OnDeath(victim, killer);
    victim.energy = 0;

    Pb::BattleReportChanged report;
    report.set_attack_player_id(attackerId);
    report.set_under_attack_player_id(victim.Id());
    report.set_respawn_at(player.RespawnAt);
    report.set_battle_situation(mode.Situation());
    report.set_dead_reason(reason);
    field.SendAll(Packet::BattleReportChanged, report);
    drops.OnDeath(victim);
    // RespawnAt tells the timers apart. Dead at 10000 with a delay of 20000, he is due at 30000.
    // If he buys himself back and dies again at 25000, he is due at 45000, and the first timer
    // does nothing. The timer holds a reference, so the fighter must keep his place in memory
    // until it fires.
    if (player.RespawnAt > 0)
        field.After(delay, [this, &victim, moment = player.RespawnAt] {
            if (victim.player->RespawnAt == moment) Respawn(victim);
        });
    // Summons go with their master. Each is its own attacker, so nobody gets credit, and Destroyed
    // spares those that died before.
    for (const Ptr<BattlePlayer>& summon : player.SlaveNpcs)
        if (!summon->Tank->Destroyed) Kill(*field.Find(summon->PlayerId()), summon->PlayerId(), Pb::Nomarl);
}

// The object is sent whole, so its place and time are set first. Rate drops hits until
// RebirthProtectAt, which is 2000 ms away if the option is 2.
void Fight::Respawn(Fighter& fighter) {
    constexpr std::int64_t kSecond = 1000;
    BattlePlayer& player = *fighter.player;
    *fighter.Object().mutable_location() = mode.RespawnPlace(fighter);
    // By this time a client that misses the respawn can tell later that the tank has come back.
    fighter.Object().set_created_at(BattleField::Now());
    player.Rebirth(mode.FirstPoints());
    player.RebirthProtectAt =
        BattleField::Now() + BaseConfigManager::Instance()->GetOption("rebirth_protect_time", 2) * kSecond;
    field.SendAll(Packet::Respawn, fighter.Object());
}

// Works while a respawn is due and no more than buyback_time is left: with 10 s allowed and 15 s
// to go, he must wait another 5 s. Paying comes before the respawn, so a refusal leaves the tank
// as it was.
void Fight::BuyBack(Fighter& fighter) {
    const Json& parameters = *field.prototype->BattleParameters;
    const std::int64_t wait = fighter.player->RespawnAt - BattleField::Now();
    if (fighter.player->RespawnAt == 0 || !parameters.contains("buyback_credits") ||
        wait > StringUtils::ParseDuration(JsonText(JsonAt(parameters, "buyback_time"))))
        return;
    try {
        Deal deal(field.world, field.world.Of(fighter.Id()), Pb::Buyback);
        deal.Pay(ItemId::Credits, JsonWhole(parameters["buyback_credits"]));
        deal.Answer(nullptr);
    } catch (const Refusal&) {
        return; // he can't pay
    }
    BattleField::Send(fighter, Packet::Buyback);
    Respawn(fighter);
}

// --- skills

void Fight::ReleaseFirstSkills() {
    Pb::PbPlayerChangedList changed;
    for (const Fighter& fighter : field.fighters) {
        if (fighter.npc) continue;
        fighter.player->CleanChangedInfo();
        SkillManager::ReleaseSkills(*fighter.player, nullptr, EffectPos::BattleBegin, &changed);
    }
    if (changed.players_size() > 0) field.SendAll(Packet::PlayerStateChanged, changed);
}

void Fight::UseSkill(const Fighter& asker, const Pb::UseSkillRequest& request) {
    Fighter* const fighter = field.Find(request.player_id());
    const std::int64_t now = BattleField::Now();
    if (!fighter || !fighter->IsAlive() || field.startAt == 0 || now < field.startAt) return;
    BattlePlayer& player = *fighter->player;
    player.CleanChangedInfo();
    const std::vector<std::int64_t> chosen(request.parameters().begin(), request.parameters().end());
    Pb::UseSkillResponse response;
    response.set_player_id(request.player_id());
    response.set_error(SkillManager::PlayerReleaseSkill(player, request.skill_id(), now, chosen));
    // An error goes to the asker alone, while a success is told to all.
    if (response.error() != 0) return BattleField::Send(asker, Packet::UseSkill, response);

    // Taken out of the changes: otherwise the clients would release it twice.
    const Ptr<Pb::ReleasedSkill> released = player.RemoveReleasedSkill(request.skill_id());
    if (!released) return;
    *response.mutable_released_skill() = *released;
    field.SendAll(Packet::UseSkill, response);
    Pb::PbPlayerChangedList changed;
    changed.mutable_reason()->set_reason(Pb::PbChangedReason::UsedSkill);
    AddChanges(changed, *fighter);
    if (changed.players_size() > 0) field.SendAll(Packet::PlayerStateChanged, changed);
    Summon(*fighter, request, *released);
}

void Fight::Summon(Fighter& master, const Pb::UseSkillRequest& request, const Pb::ReleasedSkill& released) {
    constexpr int kPlaceNumbers = 6;
    for (const std::int32_t id : released.effect_ids()) {
        const Ptr<EffectPrototype> effect = SkillManager::GetEffectPrototype(id);
        if (!effect || effect->Type != EffectType::SummonNpc) continue;
        constexpr std::size_t kLifePlace = 2;
        const std::vector<float>& says = effect->Parameters.Params;
        // The third number is the life in seconds: 15 gives 15000 ms. A shorter list falls back to
        // summonLife.
        const std::int64_t life = says.size() > kLifePlace
                                      ? static_cast<std::int64_t>(says[kLifePlace] * 1000)
                                      : field.numbers.summonLife;
        // X is the robot's id and Y its level. With fewer than six numbers in the request, the
        // summon appears where its master is.
        Fighter* const summon =
            field.Add({.robotId = static_cast<std::int32_t>(effect->Parameters.X()),
                       .level = static_cast<std::int32_t>(effect->Parameters.Y()),
                       .side = master.Side(),
                       .place = request.parameters_size() >= kPlaceNumbers ? ToLocation(request.parameters())
                                                                           : master.Object().location(),
                       .master = &master,
                       .goneAt = BattleField::Now() + life});
        if (!summon) continue;
        // The timer still fires when the summon has died earlier, from a hit or with its master,
        // hence the check of IsAlive. The pointer must stay valid until then.
        field.After(life, [this, summon] {
            if (summon->IsAlive()) Kill(*summon, summon->Id(), Pb::Nomarl);
        });
    }
}

} // namespace LocalWorld
