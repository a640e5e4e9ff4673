// Campaigns with their sign-ins and tasks.

#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

// Clients send the version they hold, and the config itself goes out only when that differs from
// the world's.
Reply GetActivityConfig(World& world, Player&, const Pb::PbActivityConfigRequest& request) {
    return Make<Pb::PbActivityConfigResponse>([&](auto& response) {
        response.set_version(world.activities->Version);
        if (request.version() != world.activities->Version)
            response.set_config(world.activities->PbConfigBytes);
    });
}

ItemList RewardsOf(const World& world, std::int32_t subId, std::int32_t rank) {
    // A task or rank without a reward gives an empty list, and the claim still goes through with
    // nothing in it.
    if (const auto task = world.activities->GetActivityTaskById(subId))
        if (const Ptr<TaskReward> reward = task->GetTaskReward(rank)) return reward->Items;
    return {};
}

Reply ReceiveActivityReward(World& world, Player& player, const Pb::ReceiveActivityRewardRequest& request) {
    for (Pb::PlayerActivity& held : *player.activities.mutable_activitys()) {
        if (held.activity_id() != request.activity_id() ||
            held.activity_sub_id() != request.activity_sub_id())
            continue;
        // A reward that was claimed already has the status rewarded, so a second claim ends here
        // as well and is refused like an unfinished one.
        if (held.event_data().status() != Pb::finished) break;
        held.mutable_event_data()->set_status(Pb::rewarded);
        const ItemList rewards = RewardsOf(world, held.activity_sub_id(), held.player_rank());
        // The last reward of some activities is for having claimed the others.
        Count(world, player, {.type = EventTriggerType::RewardActivityTask, .what = request.activity_id()});
        Deal deal(world, player, Pb::ActivityReward);
        deal.Give(rewards);
        return deal.Done<Pb::ReceiveActivityRewardResponse>();
    }
    throw Refusal{ErrorCode::ErrActivityNotFinished};
}

Reply BuyGrowthFund(World& world, Player& player) {
    const auto& funds = world.activities->GetActivityPrototypeByType(ActivityType::GrowthFund);
    if (funds.empty()) throw Refusal{ErrorCode::ErrActivityNoGrowthFund};
    // A purchase counts only for the round it was made in. With a round that began at 1000, one
    // from 900 lets the player buy again and one from 1200 is refused.
    if (player.extra.growth_fund_buy_at() > funds.front()->BeginTime)
        throw Refusal{ErrorCode::ErrActivityGrowthFundAlreadyBuy};
    Deal deal(world, player, Pb::BuyGood);
    deal.Pay(*BaseConfigManager::Instance()->GrowthFundPrice);
    // The date is set before CountLevel, which therefore sees the player as an owner of the fund.
    player.extra.set_growth_fund_buy_at(World::Now());
    CountLevel(world, player);
    return deal.Confirm();
}

} // namespace

void AddActivityCommands(World& world) {
    world.On("Activity.GetActivityConfig", GetActivityConfig);
    world.On("Activity.ReceiveActivityReward", ReceiveActivityReward);
    world.On("Activity.BuyGrowthFund", BuyGrowthFund);
}

} // namespace LocalWorld
