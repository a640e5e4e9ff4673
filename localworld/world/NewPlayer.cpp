/*
 * Fills in an empty player record and, for players who begin with a past, raises it to a given
 * state. MakeNewPlayer gives the items first, then the profile, which picks its tank from them,
 * and then the mode slots, the chest and the welcome mail. Own, OwnTank and SetRecord write
 * straight into the record without pushing anything themselves. OwnTank keeps the player's total
 * of cups in step with his tanks, and SetRecord derives experience, counters and wins from one
 * number of battles.
 */
#include "localworld/world/NewPlayer.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "localworld/world/Chests.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

// The stock is full at the start, and each renewal brings a tenth of it, 20.
constexpr std::int32_t kMostTokens = 200;

struct Stock {
    ItemId::Id item;
    std::int32_t count;
};
constexpr Stock kStartingItems[] = {
    {ItemId::Credits, 1000}, {ItemId::Diamonds, 500}, {ItemId::Golds, 5000},   {ItemId::Tokens, 100},
    {ItemId::StarTokens, 0}, {ItemId::Trumpet, 5},    {ItemId::HonorPoint, 0},
};

std::int64_t StepsOf(PlayerKind kind) {
    // Sets the bits of all steps below the last one, but not its own: for a step with the value 3,
    // (1 << 3) - 1 = 7, which is bits 0 to 2. So a trained player still has NewbieBattleEnd before
    // him.
    const auto upTo = [](ClientNewbieStep last) { return (std::int64_t{1} << static_cast<int>(last)) - 1; };
    switch (kind) {
    case PlayerKind::Fresh: return 0;
    case PlayerKind::Trained: return upTo(ClientNewbieStep::NewbieBattleEnd);
    default: return upTo(ClientNewbieStep::Max);
    }
}

// The first item of this kind that everybody has from the beginning.
std::int32_t FirstOrigin(ItemSubFamilyId::Id kind) {
    for (const Ptr<ItemPrototype>& item : BaseConfigManager::Instance()->GetItemsBySubFamily(kind))
        if (item->Origin == OriginType::Init) return item->Id;
    return 0;
}

} // namespace

void MakeNewPlayer(World& world, Player& player, std::int64_t id, PlayerKind kind) {
    player.Info().set_status(static_cast<std::int32_t>(PlayerStatus::Offline));
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    for (const Stock& stock : kStartingItems)
        AddRecord(world, player, stock.item, stock.count);
    // Crew members before tanks, which take them aboard.
    for (const Ptr<CrewPrototype>& crew : tables.OriginCrews())
        AddRecord(world, player, crew->Id, 1);
    // Skips what he already has from the two loops above, which would otherwise get a second
    // record.
    for (const Ptr<ItemPrototype>& item : tables.ItemConfigMgr->Items)
        if (item->Origin == OriginType::Init && !player.items.IsHasItem(item->Id))
            AddRecord(world, player, item->Id, 1);

    Pb::PlayerInfo& info = player.Info();
    info.set_id(id);
    info.set_name("Player" + std::to_string(id));
    info.set_avatar(FirstOrigin(ItemSubFamilyId::HeadPortrait));
    info.set_server_id(1);
    player.data.set_created_at(World::Now());
    // Takes the first tank without a test, so the tables must give at least one tank to everybody.
    const Ptr<TankEntity>& tank = player.items.TankDict().begin()->second;
    player.data.mutable_equiped_tank()->set_tank_id(tank->PrototypeId());
    player.data.mutable_equiped_tank()->set_level(tank->Level());

    player.extra.set_player_id(id);
    player.extra.set_newbie_step(StepsOf(kind));
    player.extra.set_hall_scene(FirstOrigin(ItemSubFamilyId::HallScene));
    // renew_tokens_at is left unset, because nothing renews while the stock is full; LimitTokens
    // sets it when the first medals are taken.
    Pb::ObtainableTokenInfo& tokens = *player.extra.mutable_obtainable_tokens();
    tokens.set_obtainable_tokens(kMostTokens);
    tokens.set_max_obtainable_tokens(kMostTokens);
    tokens.set_renew_tokens(kMostTokens / 10);
    // Needs the id from above, as it pushes to player.Id(). A new player has no slots, so this
    // creates all of them.
    OfferBattles(world, player);
    player.extra.set_token_chest_id(NextTokenChest(world, player));
    player.inviteCode = "P" + std::to_string(id);
    ItemList gift;
    *gift.Add() = Amount(ItemId::Golds, 500);
    SendMail(world, player, "Local_Welcome", "Local_WelcomeText", gift);
    if (kind == PlayerKind::Veteran) MakeVeteran(world, player);
}

ItemEntity& Own(World& world, Player& player, std::int32_t item, std::int32_t count) {
    Ptr<ItemEntity> record = player.items.GetItem(item);
    if (!record) record = AddRecord(world, player, item, count);
    // Replaces the count instead of adding to it: with 5 in stock, a call with 3 leaves 3.
    record->SetCount(count);
    return *record;
}

TankEntity& OwnTank(World& world, Player& player, std::int32_t id, std::int32_t level, std::int32_t cups) {
    Own(world, player, id).SetLevel(level);
    TankEntity& tank = *player.items.GetTank(id);
    // Has to come before the tank gets its new cups. Only the difference goes into the total, so a
    // repeated call doesn't count twice: with a total of 500, a tank going from 100 to 250 makes
    // 650.
    player.Info().set_cups(player.data.info().cups() + cups - tank.Cups());
    player.data.set_most_cups(std::max(player.data.most_cups(), player.data.info().cups()));
    tank.Cups(cups);
    tank.MostCups(std::max(tank.MostCups(), cups));
    return tank;
}

// Adds a new entry for every mode without looking for an old one, so it is meant for a player
// without statistics and for one call.
void SetRecord(World& world, Player& player, std::int32_t battles) {
    constexpr struct {
        std::int32_t mode;
        ItemId::Id counter;
        std::int32_t percent;
    } shares[] = {{BattleModeId::Hunt, ItemId::HuntNewbieBattleCount, 35},
                  {BattleModeId::Base, ItemId::BaseNewbieBattleCount, 20},
                  {BattleModeId::SurvivalSolo, ItemId::SurvivalSoloNewbieBattleCount, 15},
                  {BattleModeId::Survival, ItemId::SurvivalNewbieBattleCount, 10},
                  {BattleModeId::Boss, ItemId::BossNewbieBattleCount, 10},
                  {BattleModeId::Capture, ItemId::CaptureNewbieBattleCount, 10}};
    constexpr std::int32_t kHardestBoss = 602;
    Own(world, player, ItemId::BattleCount, battles);
    player.Info().set_experience(battles * 21);
    for (const auto& [mode, counter, percent] : shares) {
        // Divisions round down. Of 250 battles, Hunt gets 87, with 52 wins and 14 times the best,
        // and the modes together come to 249.
        const std::int32_t fought = battles * percent / 100;
        Own(world, player, counter, fought);
        Pb::PbModeBattleData& data = *player.statistics.add_mode_battle_data();
        data.set_mode_id(mode);
        data.set_win(fought * 3 / 5);
        data.set_mvp(fought / 6);
        if (mode == BattleModeId::Boss && data.win() > 0) data.set_battle_id(kHardestBoss);
    }
}

} // namespace LocalWorld
