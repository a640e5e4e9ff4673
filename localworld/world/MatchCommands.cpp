// Modes, the queue for battles, and their reports.

#include <algorithm>

#include "data/records/battles/Survival.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "foundation/util/Util.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "proto/match.pb.h"

namespace LocalWorld {

namespace {

// Queueing for this battle also finishes the step NewbieBattleStart, see Queue.
constexpr std::int32_t kTraining = 501;

// The statistics are made once and shared by all pushes. Enqueue leaves out the player who has
// just come, since the answer to his request carries the count; Dequeue passes 0 because the one
// who left is already out of the queue.
void TellQueue(World& world, std::int32_t battleId, std::int64_t except) {
    const auto statistics = Waiting(world, battleId);
    for (const auto& [player, place] : world.queue)
        if (place.battleId == battleId && player != except)
            world.Push(player, "Game.NotifyMatchStatistics", statistics);
}

// Every refusal comes before the first change, so a refused request leaves an earlier place in the
// queue as it was.
Reply Queue(World& world, Player& player, const Pb::QueueRequest& request) {
    if (player.data.info().has_joined_team()) throw Refusal{ErrorCode::ErrHasTeamNotQueueFailed};
    CheckMode(player, request.model_slot_id());
    // The request names the tank by entity id, but the place keeps its prototype id.
    const Ptr<TankEntity> tank = player.items.GetTankByEntityId(request.player_tank_id());
    if (!tank) throw Refusal{ErrorCode::PlayerShipNotFound};
    if (!BaseConfigManager::Instance()->GetBattle(request.battle_id()))
        throw Refusal{ErrorCode::ErrCanNotMatchQueue};
    const QueuePlace place{request.battle_id(), request.model_slot_id(), tank->PrototypeId()};
    // gameGo is filled from EnterBattle until LeaveBattle. Whoever still has a battle gets the
    // same assignment again instead of a second place in the queue.
    if (player.gameGo.empty())
        Enqueue(world, player, place);
    else
        RepeatAssignment(world, player);
    if (request.battle_id() == kTraining) FinishStep(world, player, ClientNewbieStep::NewbieBattleStart);
    // Counted after Enqueue, so the number includes the player himself.
    return Make<Pb::QueueResponse>([&](auto& response) {
        response.set_match_statistics_bytes(Protobuf::Serialize(*Waiting(world, request.battle_id())));
    });
}

// Dequeue does nothing to the queue when he has no place there, so leaving twice succeeds as well.
Reply LeaveQueue(World& world, Player& player) {
    Dequeue(world, player);
    return MakePtr<Pb::SimpleResponse>();
}

// The client works out the result with the doublers that he has when the report comes, so they are taken only
// now.
Reply AckSummarize(World& world, Player& player, const PacketBody& battle) {
    const auto* id = battle.Find<std::int64_t>();
    // Erasing tells whether the report was still unacknowledged. A repeated acknowledgement finds
    // nothing and takes no doublers a second time. KeepReport drops an id from both containers
    // together, so the lookup below finds a stored report.
    if (!id || player.newReports.erase(*id) == 0) return {};
    const std::int32_t used = player.reports[*id].personal().rewards().token_doublers();
    if (used <= 0) return {};
    Deal deal(world, player, Pb::BattleReward);
    // The doublers were counted when the battle ended, and he may have fewer by now: with 20 noted
    // in the report and 12 left, he pays 12.
    deal.Pay(ItemId::TokenDoublers, std::min(used, player.items.GetItemCount(ItemId::TokenDoublers)));
    deal.Answer(nullptr);
    return {};
}

// The request names the reports that the client has already.
Reply GetBattleReports(World&, Player& player, const Pb::GetBattleReportsRequest& request) {
    const auto response = MakePtr<Pb::GetBattleReportsResponse>();
    const auto& held = request.battle_instance_ids();
    for (const auto& [id, report] : player.reports)
        if (std::ranges::find(held, id) == held.end())
            response->add_reports()->set_data(Protobuf::Serialize(report));
    return response;
}

// The pointer leads into player.extra, so changes through it are changes to the player's own data.
// Null means that he has no such slot yet.
Pb::PlayerModeSlot* FindSlot(Player& player, std::int32_t id) {
    auto& slots = *player.extra.mutable_mode_slots()->mutable_slots();
    const auto slot = std::ranges::find(slots, id, &Pb::PlayerModeSlot::mode_slot_id);
    return slot == slots.end() ? nullptr : &*slot;
}

// For requests, where an unknown slot is an error of the client. RewardFirstWin and OfferBattles
// use FindSlot, because a missing slot is an ordinary case for them.
Pb::PlayerModeSlot& SlotOf(Player& player, std::int32_t id) {
    Pb::PlayerModeSlot* slot = FindSlot(player, id);
    if (!slot) throw Refusal{ErrorCode::ErrInvalidModeSlotId};
    return *slot;
}

Ptr<Pb::RefreshModeSlotResponse> State(const Pb::PlayerModeSlot& slot) {
    return Make<Pb::RefreshModeSlotResponse>([&](auto& response) {
        response.set_mode_slot_id(slot.mode_slot_id());
        response.set_team_battle_id(slot.team_battle_id());
        response.set_solo_battle_id(slot.solo_battle_id());
        response.set_next_refresh_at(slot.battle_next_refresh_at());
        response.set_battle_refresh_rewarded(slot.battle_refresh_rewarded());
    });
}

Reply RefreshModeSlot(World& world, Player& player, const Pb::RefreshModeSlotRequest& request) {
    const Pb::PlayerModeSlot& slot = SlotOf(player, request.mode_slot_id());
    // May change the very slot that is referred to above, so the state is read afterwards. Slots
    // that are added here don't move the existing ones, as a repeated field of messages keeps its
    // elements in place.
    OfferBattles(world, player);
    return State(slot);
}

// One reward for each refresh: the flag is set here, and OfferBattles clears it when the time of
// the slot's next refresh changes.
Reply ReceiveModeSlotReward(World& world, Player& player, const Pb::ModeSlotRewardRequest& request) {
    Pb::PlayerModeSlot& slot = SlotOf(player, request.mode_slot_id());
    // A team may fight in a mode that only its leader has.
    if (!player.data.info().has_joined_team()) CheckMode(player, slot.mode_slot_id());
    if (slot.battle_refresh_rewarded()) throw Refusal{ErrorCode::ErrRefreshModeRewardAlreadyReceived};
    // Set before State copies the slot, so that the answer shows the reward as received.
    slot.set_battle_refresh_rewarded(true);
    Deal deal(world, player, Pb::ModeRefreshReward);
    const auto prototype = BaseConfigManager::Instance()->GetModeSlotPrototype(slot.mode_slot_id());
    // A slot without a reward in the tables is still marked and answered, only with nothing
    // received.
    if (prototype->RefreshReward)
        deal.Receive(prototype->RefreshReward->id(), prototype->RefreshReward->value());
    return deal.Answer(State(slot));
}

// Hands out a copy, so a push doesn't depend on the stored report, which KeepReport may erase
// later. The id must be in player.reports, or at() throws.
Ptr<Pb::PbBattleReport> Report(const Player& player, std::int64_t battle) {
    return MakePtr<Pb::PbBattleReport>(player.reports.at(battle));
}

// Gives 0 when the tables don't know the battle, so that callers needn't check for null.
std::int32_t ModeOf(const Pb::PbBattleReport& report) {
    const auto battle = BaseConfigManager::Instance()->GetBattle(report.channel().battle_id());
    return battle ? battle->ModeId() : 0;
}

// In a storm, the player who comes first counts as the best.
void CountResult(Player& player, const Pb::PbBattleReport& report) {
    const std::int32_t mode = ModeOf(report);
    const bool isWon = report.personal().result() == Pb::Win;
    const bool isBest =
        IsSurvival(mode) ? report.personal().rank() == 1 : report.channel().mvp_player_id() == player.Id();
    auto& modes = *player.statistics.mutable_mode_battle_data();
    // The first battle in a mode adds the entry for it; later ones add to the same entry.
    const auto place = std::ranges::find(modes, mode, &Pb::PbModeBattleData::mode_id);
    Pb::PbModeBattleData& data = place == modes.end() ? *modes.Add() : *place;
    data.set_mode_id(mode);
    // A bool adds 1 or 0, so a battle that isn't won leaves the number as it is.
    data.set_win(data.win() + isWon);
    data.set_mvp(data.mvp() + isBest);
    if (mode == BattleModeId::Boss && isWon) // the hardest boss battle has the highest number
        data.set_battle_id(std::max(data.battle_id(), report.channel().battle_id()));
    data.set_update_at(World::Now());
}

// The client compares the new cups with the tank's old ones, which the report replaces. So this push has to
// come before the report.
void GiveCups(World& world, Player& player, TankEntity& tank, std::int32_t cups) {
    const std::int32_t before = tank.Cups();
    // A tank can't fall below 0 cups, so it may lose less than the report says. What follows uses
    // the real difference: a tank with 5 cups and a result of -8 ends at 0, and the player's total
    // falls by 5, not by 8.
    tank.Cups(std::max(before + cups, 0));
    tank.MostCups(std::max(tank.MostCups(), tank.Cups()));
    player.Info().set_cups(player.data.info().cups() + tank.Cups() - before);
    player.data.set_most_cups(std::max(player.data.most_cups(), player.data.info().cups()));
    // The leaderboards get the same real difference, so they agree with the total.
    player.CountCups(World::Now(), tank.PrototypeId(), tank.Cups() - before);
    world.Push(player.Id(), "Player.NotifyTankCups", Make<Pb::Option>([&](auto& push) {
                   push.set_id(tank.PrototypeId());
                   push.set_value(tank.Cups());
               }));
    ShowTank(world, player);
    world.Show(player);
}

// Also gives him the rewards of the levels that he reaches.
void GiveExperience(World& world, Player& player, std::int32_t experience) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const std::int32_t before = player.data.info().experience();
    player.Info().set_experience(before + experience);
    Deal deal(world, player, Pb::UpdateRankReward);
    // The lower bound is excluded and the upper one included, so each threshold is passed once.
    // From 90 with 30 more, the levels at 100 and 120 are rewarded; one at 90 was reached earlier.
    // A single battle can pass several levels.
    for (const Ptr<PlayerRankPrototype>& level : tables.PlayerRanks)
        if (level->Experience > before && level->Experience <= before + experience) deal.Give(level->Rewards);
    deal.Answer(nullptr);
}

// The option times 1000, in the unit of World::Now(). A missing or zero option counts as 1,
// because RenewTokens divides by the result.
std::int64_t RenewalInterval() {
    return std::int64_t{1000} *
           std::max(BaseConfigManager::Instance()->GetOption("tokens_restore_interval", 0), 1);
}

void TellTokens(World& world, const Player& player) {
    world.Push(player.Id(), "Player.ObtainableTokensChanged",
               MakePtr<Pb::ObtainableTokenInfo>(player.extra.obtainable_tokens()));
}

// The medals of a battle come out of those that he can still win.
void LimitTokens(World& world, Player& player, Pb::PbBattleRewards& rewards) {
    const auto won = std::ranges::find(*rewards.mutable_items(), ItemId::Tokens, &Pb::PlayerItem::id);
    if (won == rewards.mutable_items()->end()) return;
    // Renewals that are due by now have to count first, both for the limit and for the test below
    // whether the stock is full.
    RenewTokens(world, player);
    Pb::ObtainableTokenInfo& tokens = *player.extra.mutable_obtainable_tokens();
    won->set_value(std::min(won->value(), tokens.obtainable_tokens()));
    std::int32_t left = won->value(); // shared out among the reasons for which he won them
    // The reasons are served in their order until nothing is left. If he won 25 but can get only
    // 20, bonuses of 15 and 10 become 15 and 5.
    for (Pb::BonusToken& bonus : *rewards.mutable_bonus_tokens()) {
        bonus.set_bonus(std::min(bonus.bonus(), left));
        left -= bonus.bonus();
    }
    if (won->value() <= 0) return;
    // No renewal runs while the stock is full, so renew_tokens_at may lie long in the past, and
    // RenewTokens would take all that time for overdue renewals. The first medals out of a full
    // stock therefore start a new interval. Later ones leave the running interval alone, or
    // frequent battles would put the renewal off again and again.
    if (tokens.obtainable_tokens() == tokens.max_obtainable_tokens())
        tokens.set_renew_tokens_at(World::Now() + RenewalInterval());
    tokens.set_obtainable_tokens(tokens.obtainable_tokens() - won->value());
    TellTokens(world, player);
}

// One doubler is enough to double all medals of a battle, but each medal uses one up while there are any.
// They are taken once the report has arrived.
void DoubleTokens(const Player& player, Pb::PbBattleRewards& rewards) {
    const auto won = std::ranges::find(*rewards.mutable_items(), ItemId::Tokens, &Pb::PlayerItem::id);
    if (won == rewards.mutable_items()->end()) return;
    // With 20 medals and 5 doublers he gets 40 medals and 5 are used; with 30 doublers he also
    // gets 40, and 20 are used.
    const std::int32_t used = std::min(won->value(), player.items.GetItemCount(ItemId::TokenDoublers));
    if (used <= 0) return;
    won->set_value(2 * won->value());
    // AckSummarize reads this number from the kept report to know how many to take.
    rewards.set_token_doublers(used);
}

// Puts the star token among the items of the report, so that EndBattle hands it out with the
// others and the client sees it there. Has to run before the report is kept. Until the new time
// that is set here, further wins in the same slot bring none.
void RewardFirstWin(World& world, Player& player, Pb::PbBattleReport& report) {
    Pb::PlayerModeSlot* slot = FindSlot(player, report.channel().model_slot_id());
    const std::int64_t now = World::Now();
    if (!slot || report.personal().result() != Pb::Win || now < slot->star_token_next_gain_at()) return;
    *report.mutable_personal()->mutable_rewards()->add_items() = Amount(ItemId::StarTokens, 1);
    slot->set_star_token_next_gain_at(Date::UnixTimestamp(Date::DayStart(Date::FromUnixTimestamp(now), 1)));
    world.Push(player.Id(), "Player.StarTokenChanged", Make<Pb::StarTokenChanged>([&](auto& push) {
                   push.set_mode_slot_id(slot->mode_slot_id());
                   push.set_star_token_next_gain_at(slot->star_token_next_gain_at());
               }));
}

// The item that counts the battles of its mode; 0 for none.
ItemId::Id CounterOf(const Pb::PbBattleReport& report) {
    switch (ModeOf(report)) {
    case BattleModeId::Base: return ItemId::BaseNewbieBattleCount;
    case BattleModeId::Hunt: return ItemId::HuntNewbieBattleCount;
    case BattleModeId::SurvivalSolo: return ItemId::SurvivalSoloNewbieBattleCount;
    case BattleModeId::Survival: return ItemId::SurvivalNewbieBattleCount;
    case BattleModeId::Boss: return ItemId::BossNewbieBattleCount;
    case BattleModeId::Capture: return ItemId::CaptureNewbieBattleCount;
    default: return 0;
    }
}

// Keeps no more reports than a client shows.
void KeepReport(Player& player, const Pb::PbBattleReport& report) {
    const std::int32_t limit = BaseConfigManager::Instance()->GetOption("battle_report_limit", 0);
    // Makes room before the new report goes in: with a limit of 20 and 20 reports kept, the oldest
    // goes and the new one makes 20 again. The loop also shortens a longer list after the limit
    // was lowered. At least the new report is kept, even if the option is missing.
    while (std::ssize(player.reports) >= std::max(limit, 1)) {
        const auto oldest = std::ranges::min_element(
            player.reports, {}, [](const auto& each) { return each.second.channel().end_at(); });
        // Erased here first, while the iterator is still valid. Each id in newReports must have
        // its report, since RepeatReports looks it up with at().
        player.newReports.erase(oldest->first);
        player.reports.erase(oldest);
    }
    player.reports[report.channel().battle_instance_id()] = report;
    player.newReports.insert(report.channel().battle_instance_id());
}

} // namespace

// Counts only places in world.queue; a player whose place is in lostPlace isn't waiting in this
// sense.
Ptr<Pb::BattleMatchStatistics> Waiting(const World& world, std::int32_t battleId) {
    return Make<Pb::BattleMatchStatistics>([&](auto& statistics) {
        statistics.set_player_count(static_cast<std::int32_t>(std::ranges::count_if(
            world.queue, [&](const auto& entry) { return entry.second.battleId == battleId; })));
    });
}

// Brings the stock up to date on demand, so it has to be called before the stock is read or
// reduced. A full stock is left alone, with its renewal time unchanged.
void RenewTokens(World& world, Player& player) {
    Pb::ObtainableTokenInfo& tokens = *player.extra.mutable_obtainable_tokens();
    const std::int64_t overdue = World::Now() - tokens.renew_tokens_at();
    if (tokens.obtainable_tokens() >= tokens.max_obtainable_tokens() || overdue < 0) return;
    // One renewal was due at renew_tokens_at itself, and one more for each whole interval since.
    // With an interval of 60 seconds and 150 seconds overdue, that makes 2 + 1 = 3.
    const std::int64_t renewals = overdue / RenewalInterval() + 1;
    // Worked out in 64 bits and limited before the cast, so that a long absence can't overflow the
    // 32-bit field.
    tokens.set_obtainable_tokens(static_cast<std::int32_t>(std::min<std::int64_t>(
        tokens.obtainable_tokens() + renewals * tokens.renew_tokens(), tokens.max_obtainable_tokens())));
    // Moves on by whole intervals instead of starting from now, so that the part of an interval
    // that has already passed isn't lost. In the example above, the next renewal comes in 30
    // seconds.
    tokens.set_renew_tokens_at(tokens.renew_tokens_at() + renewals * RenewalInterval());
    TellTokens(world, player);
}

// Takes the report by value, since the rewards are adjusted to the player before the report is
// kept and sent. All that he gets is settled before the report goes out; the statistics and tasks
// follow after it.
void EndBattle(World& world, Player& player, Pb::PbBattleReport report) {
    const std::int64_t id = report.channel().battle_instance_id();
    // A battle whose report is already kept has been paid, so a second report of it changes
    // nothing.
    if (player.reports.contains(id)) return;
    // The order matters. The limit applies to the medals as won, so doubled ones don't use up more
    // of the stock. The report is kept only after all three adjustments, because AckSummarize and
    // RepeatReports work with the kept copy.
    LimitTokens(world, player, *report.mutable_personal()->mutable_rewards());
    DoubleTokens(player, *report.mutable_personal()->mutable_rewards());
    RewardFirstWin(world, player, report);
    KeepReport(player, report);
    const Pb::PbBattleRewards& rewards = report.personal().rewards();
    Deal deal(world, player, Pb::BattleReward);
    for (const Pb::PlayerItem& item : rewards.items())
        deal.Receive(item.id(), item.value());
    deal.Receive(ItemId::BattleCount, 1);
    if (const ItemId::Id counter = CounterOf(report)) deal.Receive(counter, 1);
    deal.Answer(nullptr);
    const auto& members = report.channel().members();
    const auto own = std::ranges::find(members, player.Id(), &Pb::PbBattleMember::player_id);
    // Null if he isn't listed among the members or doesn't own the tank. Then no cups change, and
    // the event below has the tank type 0.
    const Ptr<TankEntity> tank = own == members.end() ? nullptr : player.items.GetTank(own->tank_id());
    if (tank) GiveCups(world, player, *tank, rewards.cups());
    GiveExperience(world, player, rewards.experience());
    TellAttributes(world, player);
    world.Push(player.Id(), "Game.NotifySummarize", Report(player, id));

    const bool isWon = report.personal().result() == Pb::Win;
    CountResult(player, report);
    Event event{.type = EventTriggerType::BattleResult,
                .what = ModeOf(report),
                .kind = isWon,
                .tankType = tank ? static_cast<std::int32_t>(tank->Prototype()->Type()) : 0};
    Count(world, player, event);
    CountLevel(world, player);
    if (!player.data.info().has_joined_team()) return;
    // The same battle counts once more as a team battle for whoever is in a team at this moment.
    event.type = EventTriggerType::TeamBattle;
    Count(world, player, event);
}

// Sends totals, not differences, so it belongs after the changes to cups and experience.
void TellAttributes(World& world, const Player& player) {
    world.Push(player.Id(), "Player.AttributesChanged", Make<Pb::AttributesChanged>([&](auto& push) {
                   push.set_id(std::to_string(player.Id()));
                   push.set_experience(player.data.info().experience());
                   push.set_cups(player.data.info().cups());
                   push.set_most_cups(player.data.most_cups());
               }));
}

// A report stays in newReports until AckSummarize or until KeepReport drops it, so the client may
// get the same one several times.
void RepeatReports(World& world, const Player& player) {
    for (const std::int64_t battle : player.newReports)
        world.Push(player.Id(), "Game.NotifySummarize", Report(player, battle));
}

void AddMatchCommands(World& world) {
    world.On("Game.Queue", Queue);
    world.On("Game.Dequeue", LeaveQueue);
    world.On("Game.AckSummarize", AckSummarize);
    world.On("Game.GetBattleReports", GetBattleReports);
    world.On("Player.RefreshModeSlot", RefreshModeSlot);
    world.On("Player.ReceiveModeSlotReward", ReceiveModeSlotReward);
}

// A place kept for an absent player counts as waiting too, although he isn't in world.queue.
bool Waits(const World& world, const Player& player) {
    return player.lostPlace || world.queue.contains(player.Id());
}

// The place must not refer to player.lostPlace or to his entry in the queue, since Dequeue clears
// both before the place is copied.
void Enqueue(World& world, Player& player, const QueuePlace& place) {
    if (!player.IsOnline()) { // his team queues, and he joins it when he is back
        player.lostPlace = place;
        return;
    }
    // Gives up an earlier place first, so that those who wait for the other battle hear of the
    // smaller number.
    Dequeue(world, player);
    QueuePlace& own = world.queue[player.Id()] = place;
    // A place that comes with a time keeps it, so the waiting done so far still counts.
    if (own.since == 0) own.since = World::Now();
    player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::InMatching));
    world.Show(player);
    TellQueue(world, place.battleId, player.Id());
}

void Dequeue(World& world, Player& player) {
    // Cleared even when he isn't in the queue, or an absent player would still get his place back
    // later.
    player.lostPlace.reset();
    const auto place = world.queue.find(player.Id());
    if (place == world.queue.end()) return;
    // Has to be read before the erasure, which ends the life of the entry.
    const std::int32_t battleId = place->second.battleId;
    world.queue.erase(place);
    // IsOnline() reads this same status, so setting it for an absent player would make him look
    // connected.
    if (player.IsOnline()) player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::Online));
    world.Show(player);
    TellQueue(world, battleId, 0);
}

void EnterBattle(World& world, Player& player, const Pb::GameGo& assignment) {
    // The slot has to be noted before Dequeue below removes the place; 0 if he had none, as for a
    // player who didn't queue himself.
    const auto place = world.queue.find(player.Id());
    player.battleSlot = place == world.queue.end() ? 0 : place->second.slotId;
    player.gameGo = Util::CompressBytes(Protobuf::Serialize(assignment));
    player.isAtBattle = false;
    Dequeue(world, player);
    // A team mate who is away loses his place in the queue: he would come back and wait there alone.
    if (const auto team = world.teams.find(player.data.info().joined_team().team_id());
        team != world.teams.end())
        for (const Pb::PbTeamMember& mate : team->second.team.members())
            world.Of(mate.id()).lostPlace.reset();
    // After Dequeue, which may have set the status to Online.
    if (player.IsOnline()) BeThere(world, player, PlayerStatus::InBattling);
    world.Push(player.Id(), "Game.NotifyGo", MakePtr<Pb::GameGo>(assignment));
}

// Undoes the packing of EnterBattle, so gameGo must not be empty; Queue tests that before it calls
// this.
void RepeatAssignment(World& world, const Player& player) {
    world.Push(player.Id(), "Game.NotifyGo",
               Protobuf::Deserialize<Pb::GameGo>(Util::DecompressBytes(player.gameGo)));
}

void LeaveBattle(World& world, Player& player) {
    // From here on Queue gives him a new place again instead of repeating the old assignment.
    player.gameGo.clear();
    if (player.IsOnline()) BeThere(world, player, PlayerStatus::Online);
}

// Judges by the most cups that he ever had, so a mode stays open after losses: with 300 needed, a
// best of 320 and 250 now, he passes. A slot that isn't in the tables passes too; the callers deal
// with unknown ids in their own way.
void CheckMode(const Player& player, std::int32_t slotId) {
    const Ptr<BattleModeSlotPrototype>* const slot =
        BaseConfigManager::Instance()->BattleConfigMgr->BattleModeSlots.Find(slotId);
    if (slot && player.data.most_cups() < (*slot)->UnlockCups) throw Refusal{ErrorCode::ErrCupsInsufficient};
}

// Brings the mode slots in line with the tables and the present time, and tells the player only of
// those that changed. A battle set by ChooseBattle goes before the timetable.
void OfferBattles(World& world, Player& player) {
    const std::int64_t now = World::Now();
    const auto changed = MakePtr<Pb::PlayerModeSlots>();
    std::vector<std::int32_t> before; // the team battle of each slot that changes
    for (const Ptr<BattleModeSlotPrototype>& row :
         BaseConfigManager::Instance()->BattleConfigMgr->BattleModeSlotList) {
        Pb::PlayerModeSlot* const known = FindSlot(player, row->Id);
        Pb::PlayerModeSlot& slot = known ? *known : *player.extra.mutable_mode_slots()->add_slots();
        const auto chosen = world.chosenBattles.find(row->Id);
        const bool isChosen = chosen != world.chosenBattles.end();
        const std::int32_t battle = isChosen ? chosen->second : row->GetTeamBattleId(now);
        const std::int64_t next = row->GetNextRefreshAt(now);
        // A slot just added must not be skipped even if its empty fields happen to match, so it
        // has to be known as well.
        if (known && slot.team_battle_id() == battle && slot.battle_next_refresh_at() == next) continue;
        // Taken before the slot is overwritten; 0 for a slot that is new. Each entry goes with the
        // slot of the same index in changed.
        before.push_back(slot.team_battle_id());
        slot.set_mode_slot_id(row->Id);
        slot.set_team_battle_id(battle);
        slot.set_solo_battle_id(isChosen ? battle : row->GetSoloBattleId(now));
        // Compares with the old time, so it has to come before the new one is set. A battle that
        // is merely chosen by ChooseBattle in between doesn't make the reward available again.
        if (slot.battle_next_refresh_at() != next) slot.set_battle_refresh_rewarded(false);
        slot.set_battle_next_refresh_at(next);
        *changed->add_slots() = slot;
    }
    if (before.empty()) return;
    world.Push(player.Id(), "Player.NotifyModeSlots", changed);
    // Only after the loop, when all slots are up to date and the player has been told of them.
    for (std::int32_t i = 0; i < changed->slots_size(); ++i)
        FollowLeader(world, player, before[i], changed->slots(i));
}

// The choice stays in force through later refreshes, until another one replaces it for the slot.
void ChooseBattle(World& world, std::int32_t slotId, std::int32_t battleId) {
    world.chosenBattles[slotId] = battleId;
    for (auto& [id, player] : world.players)
        OfferBattles(world, player);
}

} // namespace LocalWorld
