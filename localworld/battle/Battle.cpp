/*
 * Takes one battle through loading, running and ending until every client is out, and decides
 * which client simulates which tank. Tick drives the phases: it starts the battle when the clients
 * are ready, lets the mode and the fight work after the countdown, and sends everybody off after
 * the farewell. Fighters without a client are robots or added by the server, and they need a
 * client as simulator. Whenever a client drops out or comes back, GiveAway and TakeBack move these
 * duties, and Simulate tells the others.
 */
#include "localworld/battle/Battle.h"

#include <algorithm>

#include "localworld/battle/Results.h"
#include "localworld/world/World.h"
#include "rules/SkillManager.h"
#include "rules/buffs/Buff.h"

namespace LocalWorld {

namespace {

// A summon is simulated by its master's client, and ControlRobot doesn't hand it over to another one.
bool IsSummon(const Fighter& fighter) {
    return fighter.npc && !fighter.player->IsBuilder() && !fighter.player->IsBoss();
}

} // namespace

// Mode, drops and fight are all built on the field, and the fight also on the other two, so the
// order of the members matters.
Battle::Battle(World& world, const BattleNumbers& numbers, const Match& match)
    : field(world, numbers, match),
      mode(BattleMode::Make(field)),
      drops(field),
      fight(field, *mode, drops) {}

// --- the course

void Battle::Tick() {
    if (IsDone()) return;
    // Once the battle is ending, postponed actions are no longer run.
    if (phase != Phase::Ending) field.RunDue();
    const std::int64_t now = BattleField::Now();
    // A fighter without a client counts as out, so robots never keep a battle open.
    const auto isOut = [](const Fighter& fighter) { return !fighter.client || fighter.client->isOut; };
    switch (phase) {
    case Phase::Loading:
        if (IsComplete()) Start();
        if (now >= field.channel.schedule().end_at()) End(); // nobody has come
        break;
    case Phase::Running:
        if (now >= field.startAt) {
            mode->Tick();
            fight.Tick();
        }
        // When the time is up, the mode has to decide with what it has. The next line then ends
        // the battle in the same tick.
        if (now >= field.endAt && !mode->IsDecided()) mode->Decide();
        if (mode->IsDecided()) End();
        break;
    case Phase::Ending:
        if (now < closedAt + field.numbers.farewell) break;
        for (Fighter& fighter : field.fighters)
            if (!isOut(fighter)) Leave(fighter);
        break;
    case Phase::Done: break;
    }
    // Checked in each phase: when all players have left early, the battle is done without passing
    // through Ending.
    if (!std::ranges::all_of(field.fighters, isOut)) return;
    phase = Phase::Done;
    ReleaseResidents(field);
}

void Battle::Stumble() {
    constexpr std::int32_t kMostStumbles = 20;
    // Relies on the order of the phases: only Loading and Running can still be ended. The failures
    // needn't follow one another; the twentieth in total ends the battle.
    if (++stumbles >= kMostStumbles && phase < Phase::Ending) End();
}

// With one client ready and another on his way, this waits until the longest loading time since
// the first join has passed. Before anybody has joined, isLate is already true, but then ready is
// 0 and nothing starts.
bool Battle::IsComplete() const {
    std::int32_t ready = 0, loading = 0;
    for (const Fighter& fighter : field.fighters) {
        const BattleClient* const client = fighter.client.get();
        if (!client || client->isOut) continue;
        // A player who isn't online may have closed the game, so nobody waits for him. If he hasn't, he still
        // finds the battle.
        const bool isOnHisWay = client->link || field.world.Of(fighter.Id()).IsOnline();
        ready += client->isReady;
        loading += !client->isReady && isOnHisWay;
    }
    const bool isLate = BattleField::Now() >= firstJoinAt + field.numbers.longestLoading;
    return ready > 0 && (loading == 0 || isLate);
}

// The end is counted from the end of the countdown, so the countdown takes nothing from the
// battle's time. Clients that aren't ready give their tanks to others, so that these don't stand
// without a simulator.
void Battle::Start() {
    phase = Phase::Running;
    field.startAt = BattleField::Now() + field.numbers.countdown;
    field.endAt = field.startAt + field.prototype->BattleTime;
    for (const Fighter& fighter : field.fighters) {
        if (!fighter.client) continue;
        if (fighter.client->isReady)
            TellStart(fighter);
        else
            GiveAway(fighter);
    }
    field.After(field.numbers.panelDelay, [this] { Begin(); });
}

// Without a connection, isStarted stays false, which marks the player as one who has missed the
// start.
void Battle::TellStart(const Fighter& player) {
    if (!player.client->IsThere()) return;
    player.client->isStarted = true;
    Pb::ChannelSchedule schedule;
    schedule.set_start_at(field.startAt);
    schedule.set_end_at(field.endAt);
    BattleField::Send(player, Packet::Start, schedule);
}

void Battle::Begin() {
    const auto listens = [](const Fighter& fighter) {
        return fighter.client && fighter.client->IsThere() && fighter.client->isStarted;
    };
    // Set before the mode and the drops begin, because BattleField::Add shows a new npc only to
    // clients whose panel is marked. The states follow last, so that they contain what has been
    // added here.
    for (const Fighter& fighter : field.fighters)
        if (listens(fighter)) fighter.client->seesPanel = true;
    mode->Begin();
    drops.Begin();
    fight.ReleaseFirstSkills();
    for (const Fighter& fighter : field.fighters)
        if (listens(fighter)) ShowState(fighter, false);
}

void Battle::ShowPanel(const Fighter& player) {
    if (!player.client->IsThere() || !player.client->isStarted) return; // he will get it when he is back
    player.client->seesPanel = true;
    field.ShowNpcs(player);
    ShowState(player, false);
}

// A battle can end undecided, after too many failures or when loading ran out. The mode then still
// decides, since the reports in Leave are made from it.
void Battle::End() {
    phase = Phase::Ending;
    closedAt = BattleField::Now();
    field.SendAll(Packet::EndNotify);
    if (!mode->IsDecided()) mode->Decide();
}

void Battle::Leave(Fighter& player) {
    player.client->isOut = true;
    // While the battle is ending, nothing is simulated any more that would have to be handed over.
    if (phase != Phase::Ending) GiveAway(player);
    GiveResult(field, *mode, player);
}

// --- what a client is shown

Pb::PbGameObjects Battle::Objects(bool livingOnly) const {
    Pb::PbGameObjects objects;
    for (const Fighter& fighter : field.fighters)
        if (!fighter.npc && (fighter.IsAlive() || !livingOnly)) *objects.add_objects() = fighter.Object();
    return objects;
}

void Battle::ShowState(const Fighter& player, bool withObjects) const {
    Pb::PbSceneState state;
    for (const Fighter& fighter : field.fighters)
        *(fighter.npc ? state.add_npcs() : state.add_players()) = StateOf(fighter);
    state.set_battle_situation(mode->Situation());
    *state.mutable_items() = drops.Lying();
    if (withObjects) *state.mutable_objects() = Objects(true);
    BattleField::Send(player, Packet::SceneStateNotify, state);
}

Pb::PbPlayerState Battle::StateOf(const Fighter& fighter) const {
    const BattlePlayer& player = *fighter.player;
    Pb::PbPlayerState state;
    state.set_player_id(fighter.Id());
    state.set_score(player.Point);
    state.set_destroyed(!fighter.IsAlive());
    state.mutable_tank()->set_health(player.Tank->Health);
    // The parts are sent without their properties: the client works these out from the buffs.
    for (const auto& [type, module] : player.Tank->TankModules) {
        Pb::PbModuleState& part = *state.mutable_tank()->add_modules();
        part.set_type(static_cast<std::int32_t>(type));
        part.set_health(module->Health);
    }
    for (const auto& [id, buff] : player.HitBuffs())
        *state.mutable_buffs()->add_buffs() = buff->GetPbBuff();
    state.set_respawn_at(player.RespawnAt);
    state.set_anger(player.Anger);
    state.set_controller_id(fighter.Simulator());
    state.mutable_extra(); // sent even when empty: then nobody is in the base's circle
    // The same list has two meanings: for a builder, the ids of those in its circle; for others,
    // the id of the main weapon, if there is one.
    if (player.IsBuilder())
        for (const std::int64_t id : mode->InBaseCircle(fighter))
            state.mutable_extra()->add_values(id);
    else if (const auto gun = player.Tank->MainWeapon())
        state.mutable_extra()->add_values(gun->WeaponId);
    for (const std::int32_t value : player.Statistics)
        state.mutable_statistics()->add_values(value);
    return state;
}

// --- who simulates what

void Battle::Simulate(Fighter& fighter, std::int64_t playerId) {
    // An unchanged simulator causes no packet and no new handover number.
    if (fighter.Simulator() == playerId) return;
    fighter.Object().set_onwer_id(playerId);
    fighter.handover = ++handovers;
    // Nobody is left to simulate it. It keeps 0 until TakeBack gives it to a returning player.
    if (playerId == 0) return;
    if (!IsSummon(fighter)) return field.SendAll(Packet::ControlRobot, ControlOf(fighter));
    if (!fighter.IsAlive()) return;
    for (const Fighter& player : field.fighters)
        if (player.client && player.client->seesPanel) {
            // Forgetting the summon makes ShowNpcs send it once more, now with its new owner.
            // Since ShowNpcs passes over dead fighters, a dead summon has been left out above.
            player.client->knownNpcs.erase(fighter.Id());
            ShowPanel(player);
        }
}

Pb::ControlRobot Battle::ControlOf(const Fighter& fighter) {
    Pb::ControlRobot control;
    control.set_player_id(fighter.Id());
    control.set_controller_id(fighter.Simulator());
    return control;
}

void Battle::GiveAway(const Fighter& player) {
    // Has to come first: NextSimulator would otherwise choose the same player again.
    player.client->simulates = false;
    for (Fighter& fighter : field.fighters) {
        if (!Simulates(player, &fighter)) continue;
        const Fighter& master = field.MasterOf(fighter); // handed over already: it stands before its summons
        Simulate(fighter, &master == &fighter ? field.NextSimulator() : master.Simulator());
    }
}

// Robots that went to others in the meantime stay there; only his own tank and those with
// simulator 0 come to him.
void Battle::TakeBack(const Fighter& player) {
    player.client->simulates = true;
    for (Fighter& fighter : field.fighters)
        if (&fighter == &player || fighter.Simulator() == 0) Simulate(fighter, player.Id());
}

} // namespace LocalWorld
