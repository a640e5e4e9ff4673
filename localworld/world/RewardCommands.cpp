// Rewards that players fetch, and chests.

#include <algorithm>
#include <map>

#include "localworld/world/Chests.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Progress.h"
#include "localworld/world/Topics.h"
#include "proto/reward.pb.h"

namespace LocalWorld {

namespace {

// Hands out what a player asks for: rewards for growth, chests, gift and invite codes, and ads.
// The handlers check the request against tables and player, throw a Refusal if it can't be
// granted, and let a Deal move the items and build the reply. What can't be had again, or not yet,
// is marked on the player: claimed steps, used codes, the time of the last ad. AddRewardCommands
// ties the handlers to their command names.
constexpr std::int32_t kTokensPerChest = 100;
constexpr std::int32_t kStarTokensPerChest = 10;

// Each works once for every player.
const std::map<std::string, std::vector<Pb::PlayerItem>>& GiftCodes() {
    // Keys must be in capitals and without spaces, because GiftCode looks up what Spelled returns;
    // a key with a small letter would never be found.
    static const std::map<std::string, std::vector<Pb::PlayerItem>> codes{
        {"TANKS", {Amount(ItemId::Golds, 1000), Amount(ItemId::Diamonds, 100)}},
        {"CHEST", {Amount(8102, 1)}},
    };
    return codes;
}

// In capitals and without spaces, however it was typed.
std::string Spelled(std::string code) {
    std::erase(code, ' ');
    // Only a to z are changed, and bytes of other scripts pass through as they are: "ta nks" has
    // become "TANKS" at the end.
    for (char& letter : code)
        if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
    return code;
}

Reply ReceiveGrowthReward(World& world, Player& player, const Pb::ReceiveGrowthRewardRequest& request) {
    const Ptr<GrowthPrototype> step = BaseConfigManager::Instance()->GetGrowthPrototype(request.reward_id());
    if (!step) throw Refusal{ErrorCode::ErrInvalidParameter};
    // Goes by most_cups and asks nothing about earlier steps, so these can be claimed in any
    // order.
    if (player.data.most_cups() < step->Cups) throw Refusal{ErrorCode::ErrCupsInsufficient};
    const auto& claimed = player.extra.growth_rewarded();
    if (std::ranges::find(claimed, step->RewardId) != claimed.end())
        throw Refusal{ErrorCode::ErrRewardReceived};
    player.extra.add_growth_rewarded(step->RewardId);
    Deal deal(world, player, Pb::GrowthReward);
    deal.Give(step->BasicRewards);
    return deal.Done<Pb::ReceiveGrowthRewardResponse>();
}

Reply OpenOwnChest(World& world, Player& player, const Pb::OpenChestRequest& request) {
    const Ptr<ItemPrototype> chest = BaseConfigManager::Instance()->TryGetItem(request.item_id());
    // Without the check of the family, an item of another kind could be paid and given back
    // through this command.
    if (!chest || !chest->IsBelongThisFamily(ItemFamilyId::Chest)) throw Refusal{ErrorCode::ErrInvalidItem};
    Deal deal(world, player, Pb::OpenChest);
    deal.Pay(chest->Id, 1);
    deal.Give(chest->Id, 1);
    return deal.Answer(nullptr);
}

Reply OpenTokenChest(World& world, Player& player, const Pb::OpenTokenChestRequest& request) {
    // Index 0 is the star chest and 1 the token chest; other values are refused before a Deal is
    // opened.
    const bool isStar = request.index() == 0;
    if (request.index() > 1 || request.index() < 0) throw Refusal{ErrorCode::ErrInvalidParameter};
    Deal deal(world, player, Pb::OpenTokenChest);
    if (isStar)
        deal.Pay(ItemId::StarTokens, kStarTokensPerChest);
    else
        deal.Pay(ItemId::Tokens, kTokensPerChest);
    // The star chest comes from the options and is the same for everybody. The token chest was
    // settled beforehand and is kept on the player.
    deal.Give(isStar ? BaseConfigManager::Instance()->GetOption("star_token_chest_id", 0)
                     : player.extra.token_chest_id(),
              1);
    deal.Receive(isStar ? ItemId::StartTokenChestOpenCount : ItemId::TokenChestOpenCount, 1);
    // Must follow Give, which still needs the old id. The new one goes out with the reply, so the
    // client knows the next chest in advance.
    player.extra.set_token_chest_id(NextTokenChest(world, player));
    return deal.Done(Make<Pb::OpenChestResponse>(
        [&](auto& response) { response.set_next_token_chest_id(player.extra.token_chest_id()); }));
}

Reply GiftCode(World& world, Player& player, const Pb::GiftCodeRequest& request) {
    const auto gift = GiftCodes().find(Spelled(request.code()));
    if (gift == GiftCodes().end()) throw Refusal{ErrorCode::ErrInvalidCode};
    // Checks and marks in one step: second is false when the code was in the set already. An
    // unknown code was refused above, so it is never remembered.
    if (!player.usedGiftCodes.insert(gift->first).second) throw Refusal{ErrorCode::ErrCodeAlreadyUsed};
    Deal deal(world, player, Pb::GiftCode);
    deal.Give(ItemList(gift->second.begin(), gift->second.end()));
    return deal.Done<Pb::GiftCodeResponse>();
}

// Both sides get something: the guest at once, the host by mail.
Reply InviteCode(World& world, Player& player, const Pb::InviteCodeRequest& request) {
    // A player can use one invite code in all, whoever it belongs to.
    if (!player.extra.used_invite_code().empty()) throw Refusal{ErrorCode::ErrInviteCodeUsed};
    const std::string code = Spelled(request.code());
    // Asked before the search, which would otherwise find the player himself as his host.
    if (code == player.inviteCode) throw Refusal{ErrorCode::ErrInviteCodeSelf};
    const auto host =
        std::ranges::find_if(world.players, [&](const auto& each) { return each.second.inviteCode == code; });
    if (host == world.players.end()) throw Refusal{ErrorCode::ErrInviteCodeInvalid};
    player.extra.set_used_invite_code(code);
    const ItemList& rewards = *BaseConfigManager::Instance()->InviteCodeRewards;
    // Host and guest get the same rewards, and for the host the invitation also counts as an
    // event.
    SendMail(world, host->second, "Local_Guest", "Local_GuestText", rewards);
    Count(world, host->second, {.type = EventTriggerType::InviteCode});
    Deal deal(world, player, Pb::InviteCode);
    deal.Give(rewards);
    return deal.Done<Pb::InviteCodeResponse>();
}

Reply AdReward(World& world, Player& player) {
    const AdConfig& config = *BaseConfigManager::Instance()->AdConfig;
    // The wait runs from the last fetch, and exactly Cd later the next one is granted. For
    // somebody who never fetched, the time is 0, which is long past.
    if (World::Now() < player.extra.ad_reward_at() + config.Cd) throw Refusal{ErrorCode::AdInCd};
    player.extra.set_ad_reward_at(World::Now());
    Deal deal(world, player, Pb::AdReward);
    deal.Give(config.Rewards);
    return deal.Done<Pb::AdRewardResponse>();
}

} // namespace

// Requests are matched by these strings, so renaming one cuts its command off from the clients.
void AddRewardCommands(World& world) {
    world.On("Player.ReceiveGrowthReward", ReceiveGrowthReward);
    world.On("Player.OpenChest", OpenOwnChest);
    world.On("Player.OpenTokenChest", OpenTokenChest);
    world.On("Player.GiftCode", GiftCode);
    world.On("Player.InviteCode", InviteCode);
    world.On("Player.AdReward", AdReward);
}

} // namespace LocalWorld
