/*
 * Opens chests: draws what comes out, gives it to the player through the deal and packs the same
 * items for the client to show. OpenChest picks the Open for the chest's type. A random chest
 * brings materials, then special draws, then extras; the one with banks draws once from each bank;
 * a fixed one draws nothing. Where luck or the number of openings matters, the record is read
 * before the draws and changed after them.
 */
#include "localworld/world/Chests.h"

#include <algorithm>
#include <vector>

#include "data/config/BaseConfigManager.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Deal.h"

namespace LocalWorld {

namespace {

constexpr std::int32_t kWhole = RandomChestPrototype::TotalWeight;
using ItemIds = std::vector<std::int32_t>;

std::int32_t Quality(ChestOutputType type, ChestOutputType white) {
    // Relies on the output types of one kind standing in order of quality: white gives 1, and two
    // places further gives 3.
    return static_cast<std::int32_t>(type) - static_cast<std::int32_t>(white) + 1;
}

template <class List>
auto& Any(World& world, const List& list) {
    // The upper bound is exclusive, so the index stays inside. An empty list has no valid index,
    // so callers have to rule it out first.
    return list[static_cast<std::size_t>(world.random.Integer(0, static_cast<std::int64_t>(list.size())))];
}

std::int32_t Draw(World& world, const OutputCountList& list) {
    // AccWeight is the running sum of the weights. With sums 70 and 100, a roll of 69 takes the
    // first count and 70 the second.
    const std::int64_t roll = world.random.Integer(0, list.TotalWeight);
    for (const OutputCount& count : list.Counts)
        if (roll < count.AccWeight) return count.Count;
    return 0;
}

template <class Prototype>
ItemIds NewOnes(const Player& player, const RecordList<Prototype>& all, std::int32_t quality,
                const ItemIds& excluded = {}) {
    ItemIds ids;
    for (const Ptr<Prototype>& each : all)
        if (each->Origin == OriginType::Chest && each->Quality == quality &&
            !player.items.IsHasItem(each->Id) && std::ranges::find(excluded, each->Id) == excluded.end())
            ids.push_back(each->Id);
    return ids;
}

ItemIds NewSkills(const Player& player) {
    ItemIds materials;
    // Skills of level 1 are left out, and of the others only those count that the tank's level has
    // reached and that aren't unlocked. A skill that two tanks share would be listed twice and so
    // drawn more often.
    for (const auto& [id, tank] : player.items.TankDict())
        for (const UnlockableSkillInfo& skill : tank->Prototype()->UnlockableSkills)
            if (skill.TankLevel != 1 && skill.TankLevel <= tank->Level() &&
                !tank->SkillIsUnlock(skill.SkillId))
                if (const auto* material =
                        BaseConfigManager::Instance()->ItemConfigMgr->MaterialBySkillId->Find(skill.SkillId))
                    materials.push_back((*material)->Id);
    return materials;
}

ItemIds NewDecorations(const Player& player) {
    ItemIds decorations;
    for (const auto& [id, tank] : player.items.TankDict())
        for (const std::int32_t decoration : tank->Prototype()->Decorations) {
            const Ptr<ItemPrototype> item = BaseConfigManager::Instance()->TryGetItem(decoration);
            if (item && item->Origin == OriginType::Chest && player.items.GetItemCount(decoration) == 0)
                decorations.push_back(decoration);
        }
    return decorations;
}

// What a special output can still bring this player.
ItemIds Candidates(const Player& player, const RandomChestPrototype& chest, ChestOutputType type) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    // These ranges rely on the order of the output types. Whatever is neither tank, crew nor skill
    // counts as a decoration.
    if (type >= ChestOutputType::WhiteTank && type <= ChestOutputType::OrangeTank)
        return NewOnes(player, *tables.TankTree, Quality(type, ChestOutputType::WhiteTank),
                       chest.ExcludeTanks);
    if (type >= ChestOutputType::WhiteCrew && type <= ChestOutputType::OrangeCrew)
        return NewOnes(player, tables.Crews(), Quality(type, ChestOutputType::WhiteCrew));
    return type == ChestOutputType::Skill ? NewSkills(player) : NewDecorations(player);
}

// One draw among tanks, crew members, skills and decorations. What can't come any more leaves its weight to
// the others where the chest says so. None when the roll hits nothing.
const ChestOutput* DrawSpecial(Deal& deal, const RandomChestPrototype& chest, std::int32_t luck,
                               ItemIds& candidates) {
    struct Chance {
        const ChestOutput* output;
        ItemIds candidates;
    };
    std::vector<Chance> chances;
    std::int64_t removed = 0;
    for (const Ptr<ChestOutput>& output : chest.SpecialOutputs1) {
        if (output->Weight < 1) continue;
        ItemIds ids = Candidates(deal.player, chest, output->Type);
        if (ids.empty())
            removed += output->Weight;
        else
            chances.push_back({output.Get(), std::move(ids)});
    }
    double roll = static_cast<double>(deal.world.random.Integer(0, kWhole));
    for (Chance& chance : chances) {
        double weight = chance.output->Weight;
        if (chest.WeightRepartition) {
            // The freed weight is shared in proportion. If a quarter of kWhole was removed, each
            // weight grows by a third, so weights that made up kWhole do so again. The condition
            // also keeps the divisor above 0.
            if (removed < kWhole)
                weight += weight * static_cast<double>(removed) / static_cast<double>(kWhole - removed);
            // Luck can only raise a weight. With parameters 0.01 and 0.8, a luck of 50 gives the
            // factor 1.3, while 10 gives 0.9, which becomes 1.
            weight *= std::max(1.0F, chance.output->LuckyParams1 * static_cast<float>(luck) +
                                         chance.output->LuckyParams2);
        }
        if (roll < weight) {
            candidates = std::move(chance.candidates);
            return chance.output;
        }
        // The weights lie end to end: with 30 and 20, a roll of 35 misses the first, leaves 5 and
        // hits the second. If luck lifts the sum above kWhole, the later outputs lose some of
        // their share.
        roll -= weight;
    }
    return nullptr;
}

void GiveMaterials(Deal& deal, const GoldMaterialOutput& output, Pb::ShowItem::RandomChest& content) {
    World& world = deal.world;
    const auto give = [&](std::int32_t id, std::int32_t count) {
        if (count > 0) *content.add_basic_items() = deal.Receive(id, count);
    };
    give(ItemId::Golds, Draw(world, output.GoldCounts));
    RecordList<TankEntity> tanks;
    for (const auto& [id, tank] : deal.player.items.TankDict())
        tanks.push_back(tank);
    // Each round picks a tank anew, so the same one can come several times. Without tanks the
    // rounds are skipped.
    for (std::int32_t i = 0; i < output.TankMaterialTimes && !tanks.empty(); ++i)
        give(Any(world, tanks)->Prototype()->UpgradeMaterial, Draw(world, output.TankMaterialCounts));
    RecordList<CrewEntity> crews;
    for (const auto& [id, crew] : deal.player.items.CrewDict())
        crews.push_back(crew);
    for (std::int32_t i = 0; i < output.CrewMaterialTimes && !crews.empty(); ++i) {
        const Ptr<CrewPrototype> crew = Any(world, crews)->Prototype();
        if (const OutputCountList* counts = output.CrewMaterialCounts.Find(crew->Quality))
            give(crew->UpgradeMaterial, Draw(world, *counts));
    }
}

void GiveExtras(Deal& deal, const RandomChestPrototype& chest, Pb::ShowItem::RandomChest& content) {
    for (const Ptr<ChestOutput>& output : chest.SpecialOutputs2) {
        const auto amounts = output.As<ItemChestOutput>();
        // Every extra has a roll of its own, so several can come at once, or none.
        if (!amounts || deal.world.random.Integer(0, kWhole) >= output->Weight) continue;
        const std::int32_t item = output->Type == ChestOutputType::Credit         ? ItemId::Credits
                                  : output->Type == ChestOutputType::TokenDoubler ? ItemId::TokenDoublers
                                                                                  : ItemId::BattlePassExp;
        *content.add_random_items() = deal.Receive(item, Draw(deal.world, amounts->CountList));
    }
}

// How often he has opened this chest, and his luck with it.
Pb::PlayerRandomChest RecordOf(const Player& player, const ItemPrototype& chest) {
    const auto& records = player.chests.chests();
    const auto record = std::ranges::find(records, chest.Id, &Pb::PlayerRandomChest::random_chest_id);
    // A chest without a record counts as opened 0 times with luck 0. The caller gets a copy, which
    // later changes of the record don't touch.
    return record == records.end() ? Pb::PlayerRandomChest() : *record;
}

std::string Open(Deal& deal, const RandomChestPrototype& chest) {
    Pb::ShowItem::RandomChest content;
    if (const auto* output = chest.Outputs.Find(ChestOutputType::GoldMaterial))
        if (const auto materials = output->As<GoldMaterialOutput>()) GiveMaterials(deal, *materials, content);
    // Read once, so all draws of this opening have the same luck; what they change is gathered in
    // alter. With AddLucky 5 and one hit that takes 20, it ends at -15.
    const std::int32_t luck = RecordOf(deal.player, chest).lucky();
    std::int32_t alter = chest.HasLucky ? chest.AddLucky : 0;
    for (std::int32_t i = 0; i < chest.SpecialCount; ++i) {
        ItemIds candidates;
        // The candidates are gathered anew in each round, after the item of the round before was
        // received, so that what was just given can drop out.
        const ChestOutput* output = DrawSpecial(deal, chest, luck, candidates);
        if (!output) continue;
        *content.add_random_items() = deal.Receive(Any(deal.world, candidates), 1);
        if (chest.HasLucky) alter -= output->LuckyDecrease;
    }
    GiveExtras(deal, chest, content);
    deal.ChangeLuck(chest.Id, alter);
    return Protobuf::Serialize(content);
}

// Draws one entry of each bank by weight. Some can't come in the first openings, and some are certain at
// every so many openings.
std::string Open(Deal& deal, const VantaroChestPrototype& chest) {
    const std::int32_t opening = RecordOf(deal.player, chest).open_count() + 1;
    Pb::ShowItem::RandomChest content;
    for (const auto& [id, bank] : deal.world.chestBanks) {
        std::vector<const VantaroChestBankItem*> tickets;
        for (const VantaroChestBankItem& item : bank->Items) {
            // Goes before DisableCount: with HitCount 10 the entry is certain at openings 10, 20
            // and so on, and the first such entry of the bank wins.
            if (item.HitCount > 0 && opening % item.HitCount == 0) {
                tickets = {&item};
                break;
            }
            // With DisableCount 3 the entry can come from the fourth opening on. It gets one
            // ticket for each unit of weight, so weights 3 and 1 come at 3 to 1.
            if (opening > item.DisableCount)
                tickets.insert(tickets.end(), static_cast<std::size_t>(item.Weight), &item);
        }
        if (tickets.empty()) continue;
        const VantaroChestBankItem& drawn = *Any(deal.world, tickets);
        *content.add_random_items() = deal.Receive(drawn.ItemId, drawn.ItemValue);
    }
    deal.ChangeLuck(chest.Id, 0);
    return Protobuf::Serialize(content);
}

std::string Open(Deal& deal, const FixedChestPrototype& chest) {
    Pb::ShowItem::FixedChest content;
    for (const Pb::PlayerItem& item : chest.Open())
        *content.add_items() = deal.Receive(item.id(), item.value());
    return Protobuf::Serialize(content);
}

} // namespace

// Both drawn kinds pack a RandomChest and the fixed one a FixedChest, so whoever reads the data
// has to tell them apart by the item id. An item of another type is refused.
Pb::ShowItem OpenChest(Deal& deal, const Ptr<ItemPrototype>& chest) {
    Pb::ShowItem show;
    show.set_item_id(chest->Id);
    if (const auto fixed = chest.As<FixedChestPrototype>())
        show.set_data(Open(deal, *fixed));
    else if (const auto random = chest.As<RandomChestPrototype>())
        show.set_data(Open(deal, *random));
    else if (const auto wish = chest.As<VantaroChestPrototype>())
        show.set_data(Open(deal, *wish));
    else
        throw Refusal{ErrorCode::ErrInvalidItem};
    return show;
}

std::int32_t NextTokenChest(const World& world, const Player& player) {
    if (world.tokenChests.empty()) return 0;
    const std::int32_t opened = player.items.GetItemCount(ItemId::TokenChestOpenCount);
    // The keys count from 1 and the order repeats: with 5 chests and 7 opened, 7 % 5 + 1 gives the
    // third.
    return world.tokenChests.At(opened % static_cast<std::int32_t>(world.tokenChests.size()) + 1);
}

} // namespace LocalWorld
