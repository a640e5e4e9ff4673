/*
 * Books what one command takes from a player and gives him, and sends the result in one push. Pay
 * checks the whole cost before it touches the stock. Give opens chests and sends the rest through
 * Receive to Take, which turns what the player can't use into parts or gold until nothing is left
 * over. Both book item counts through Change, so the private message collects one entry per item,
 * while Show gathers the cards for the answer. Answer has to come last, since it copies what was
 * collected up to then.
 */
#include "localworld/world/Deal.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "data/config/Materials.h"
#include "data/records/items/ItemKinds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "foundation/util/Protobuf.h"
#include "localworld/world/Chests.h"
#include "localworld/world/Progress.h"

namespace LocalWorld {

namespace {

// What a thing of the lowest quality is worth to somebody who has no use for it.
constexpr float kMaterialWorth = 10;
constexpr float kGoldWorth = 500;
constexpr float kGoldOfMaterial = 10;

bool IsChest(const ItemPrototype& item) { return item.IsBelongThisFamily(ItemFamilyId::Chest); }

// Quality 1 takes the first factor, and a quality beyond the end of the list takes 1. The price of
// one piece is cut to a whole number before it is multiplied: 10 at a factor of 2.25 is 22, so
// three pieces are worth 66 and not 67.
Pb::PlayerItem WorthOf(const ItemPrototype& item, std::int32_t count) {
    const BaseConfigManager& tables = *BaseConfigManager::Instance();
    const auto worth = [&](std::int32_t in, float unit, const std::vector<float>& factors) {
        // Without the lower bound a quality of 0 would become a huge index in the unsigned type.
        const auto place = static_cast<std::size_t>(std::max(item.Quality - 1, 0));
        const float factor = place < factors.size() ? factors[place] : 1;
        return Amount(in, static_cast<std::int32_t>(unit * factor) * count);
    };
    // Tanks and crew members turn into their own upgrade material and not into gold, so Take still
    // has to ask whether there is room for that.
    if (item.IsTank())
        return worth(tables.GetTank(item.Id)->UpgradeMaterial, kMaterialWorth, *tables.TankToMaterialFactor);
    if (item.IsCrew())
        return worth(tables.GetCrew(item.Id)->UpgradeMaterial, kMaterialWorth, *tables.CrewToMaterialFactor);
    if (item.IsTankMaterial()) return worth(ItemId::Golds, kGoldOfMaterial, *tables.TankMaterialToGoldFactor);
    if (item.IsCrewMaterial()) return worth(ItemId::Golds, kGoldOfMaterial, *tables.CrewMaterialToGoldFactor);
    // Skill materials have factors of their own; whatever is left shares those of the decorations.
    return worth(ItemId::Golds, kGoldWorth,
                 item.IsSkillMaterial() ? *tables.SkillToGoldFactor : *tables.DecorationGoldFactor);
}

// The parts for all levels that are left.
std::int32_t MaterialsToTheTop(const Player& player, const ItemPrototype& owner) {
    // An owner that he doesn't have yet counts as level 1, so parts can be saved up for it. With
    // steps to levels 2, 3 and 4 that need 10, 20 and 40 parts, the sum is 70 without the tank and
    // 60 once it is at level 2.
    const Ptr<ItemEntity> own = player.items.GetItem(owner.Id);
    std::int32_t sum = 0;
    for (const Ptr<ItemUpgradedCost>& step : owner.UpgradedConfig->UpgradedCosts)
        if (step->Level > (own ? own->Level() : 1)) sum += step->ItemCount;
    return sum;
}

} // namespace

std::int32_t RoomFor(const Player& player, const ItemPrototype& item) {
    const std::int32_t has = player.items.GetItemCount(item.Id);
    if (IsOwnedOnce(item)) return has > 0 ? 0 : 1;
    if (item.IsTankMaterial()) return MaterialsToTheTop(player, *TankOfMaterial(item.Id)) - has;
    if (item.IsCrewMaterial()) return MaterialsToTheTop(player, *CrewOfMaterial(item.Id)) - has;
    // The rest has no limit. Gold must end up here: Take turns its surplus into gold, and a limit
    // on that would send it round again.
    return INT32_MAX;
}

Pb::PlayerItem Amount(std::int32_t item, std::int32_t count) {
    Pb::PlayerItem amount;
    amount.set_id(item);
    amount.set_value(count);
    return amount;
}

Ptr<ItemEntity> AddRecord(World& world, Player& player, std::int32_t item, std::int32_t count) {
    Pb::PbItemEntity record;
    // Item records, groups and notices draw their ids from this one counter.
    record.set_id(++world.lastId);
    record.set_prototype_id(item);
    record.set_count(count);
    record.set_level(1);
    record.set_created_at(World::Now());
    return player.items.AddItemEntity(record);
}

Deal::Deal(World& world, Player& player, Pb::ItemChangedReason reason) : world(world), player(player) {
    changed.set_reason(reason);
}

// Works on a copy of the cost, so the caller's list, which may belong to the tables, keeps its
// values.
void Deal::Pay(const ItemList& cost, std::int32_t times) {
    ItemList whole = cost;
    for (Pb::PlayerItem& item : whole) {
        // The product is taken in 64 bits, so that 100000 times 50000 is refused and doesn't wrap
        // around to some small price.
        const std::int64_t value = std::int64_t{item.value()} * times;
        if (value < 0 || value > INT32_MAX) throw Refusal{ErrorCode::ErrInvalidParameter};
        item.set_value(static_cast<std::int32_t>(value));
    }
    // The last check before the first change: a refusal here leaves the stock as it was.
    if (const ErrorCode::Code error = player.items.ItemBatchEnough(whole)) throw Refusal{error};
    for (const Pb::PlayerItem& item : whole) {
        // For a price of 0, Change would still create an empty record and put it into the push.
        if (item.value() == 0) continue;
        Change(item.id(), -item.value());
        Count(world, player,
              {.type = EventTriggerType::ConsumeItem, .value = item.value(), .what = item.id()});
    }
}

void Deal::Pay(std::int32_t item, std::int32_t count) {
    ItemList cost;
    *cost.Add() = Amount(item, count);
    Pay(cost);
}

void Deal::Give(const ItemList& items, std::int32_t times) {
    for (const Pb::PlayerItem& item : items)
        Give(item.id(), item.value() * times);
}

// An unknown id is refused even when the count is 0. Chests never enter the stock: each is opened
// by a call of its own and gets its own card, while other items go through Show, which merges
// them.
void Deal::Give(std::int32_t id, std::int32_t count) {
    const Ptr<ItemPrototype> item = BaseConfigManager::Instance()->TryGetItem(id);
    if (!item) throw Refusal{ErrorCode::ErrInvalidItem};
    if (count <= 0) return;
    if (!IsChest(*item)) {
        Show(id, Receive(id, count));
        return;
    }
    for (std::int32_t i = 0; i < count; ++i)
        *shown.add_items() = OpenChest(*this, item);
    Count(world, player, {.type = EventTriggerType::OpenChest, .value = count, .what = id});
}

// A card holds its ReplaceItem in serialized form, so adding to it means unpacking, summing and
// packing again. If 100 parts came as 100 parts, and 100 more as 40 parts and 600 gold, the card
// ends with 200 given, and 140 parts and 600 gold received.
void Deal::Show(std::int32_t id, Pb::ReplaceItem received) {
    auto& items = *shown.mutable_items();
    auto card = std::ranges::find(items, id, &Pb::ShowItem::item_id);
    if (card == items.end()) {
        items.Add()->set_item_id(id);
        // Adding may move the storage, so the iterator is fetched anew.
        card = items.end() - 1;
    } else {
        auto sum = *Protobuf::Deserialize<Pb::ReplaceItem>(card->data());
        sum.mutable_src_item()->set_value(sum.src_item().value() + received.src_item().value());
        for (const Pb::PlayerItem& got : received.dest_items()) {
            const auto same = std::ranges::find(*sum.mutable_dest_items(), got.id(), &Pb::PlayerItem::id);
            if (same == sum.mutable_dest_items()->end())
                *sum.add_dest_items() = got;
            else
                same->set_value(same->value() + got.value());
        }
        received = std::move(sum);
    }
    card->set_data(Protobuf::Serialize(received));
}

// The source item is what was meant for him, the destination items are what he really got.
// Progress counts the former, even if all of it was turned into something else.
Pb::ReplaceItem Deal::Receive(std::int32_t id, std::int32_t count) {
    const Ptr<ItemPrototype> item = BaseConfigManager::Instance()->TryGetItem(id);
    if (!item) throw Refusal{ErrorCode::ErrInvalidItem};
    Pb::ReplaceItem received;
    *received.mutable_src_item() = Amount(id, count);
    Take(*item, count, received);
    Count(world, player, {.type = EventTriggerType::GainItem, .value = count, .what = id});
    return received;
}

// Keeps as many as there is room for and calls itself with the worth of the others. Of three
// copies of a tank that is owned once and still missing, one is kept and two become parts; parts
// beyond the top level become gold.
void Deal::Take(const ItemPrototype& item, std::int32_t count, Pb::ReplaceItem& received) {
    std::int32_t fresh = 0;
    // A skill material is used up at once and never enters the stock. One piece at most unlocks
    // the skill; the others turn into gold.
    if (item.IsSkillMaterial())
        fresh = UnlockSkill(item) ? 1 : 0;
    else if (fresh = std::clamp(RoomFor(player, item), 0, count); fresh > 0)
        Change(item.Id, fresh);
    if (fresh > 0) *received.add_dest_items() = Amount(item.Id, fresh);
    // Ends the recursion, also for a worth that was rounded down to 0.
    if (fresh == count) return;
    const Pb::PlayerItem worth = WorthOf(item, count - fresh);
    Take(*BaseConfigManager::Instance()->TryGetItem(worth.id()), worth.value(), received);
}

bool Deal::UnlockSkill(const ItemPrototype& material) {
    const auto* skill = dynamic_cast<const SkillMaterialPrototype*>(&material);
    if (!skill || skill->Linked.SourceType != LinkedSkill::Type::TankSkill) return false;
    const Ptr<TankEntity> tank = player.items.GetTank(skill->Linked.Source);
    if (!tank || tank->SkillIsUnlock(skill->Linked.SkillId)) return false;
    const auto& skills = tank->Prototype()->UnlockableSkills;
    const auto place = std::ranges::find(skills, skill->Linked.SkillId, &UnlockableSkillInfo::SkillId);
    // The tank must have reached the level of the skill: one for level 7 is refused at level 6 and
    // granted at 7.
    if (place == skills.end() || place->TankLevel > tank->Level()) return false;
    tank->UnlockSkill(skill->Linked.SkillId);
    Pb::TankSkills& gained = *changed.add_tank_skills();
    gained.set_tank_id(tank->PrototypeId());
    gained.add_skills()->set_skill_id(skill->Linked.SkillId);
    gained.mutable_skills(0)->set_level(tank->Level());
    return true;
}

// The id must be known to the tables, or AddRecord returns no record to work on. An entry keeps
// the latest state of the record and the sum of all changes: from 800, paying 500 and gaining 200
// gives a count of 500 and an alteration of -300.
void Deal::Change(std::int32_t id, std::int32_t by) {
    Ptr<ItemEntity> record = player.items.GetItem(id);
    if (!record) record = AddRecord(world, player, id, 0);
    record->SetCount(record->Count() + by);
    auto& items = *changed.mutable_items();
    const auto same = [&](const auto& entry) { return entry.item().prototype_id() == id; };
    const auto place = std::ranges::find_if(items, same);
    Pb::ItemChangedItem& entry = place == items.end() ? *items.Add() : *place;
    *entry.mutable_item() = record->PbItemEntity();
    entry.set_alter(entry.alter() + by);
}

void Deal::ChangeLuck(std::int32_t chest, std::int32_t alter) {
    auto& chests = *player.chests.mutable_chests();
    const auto place = std::ranges::find(chests, chest, &Pb::PlayerRandomChest::random_chest_id);
    Pb::PlayerRandomChest& record = place == chests.end() ? *chests.Add() : *place;
    record.set_random_chest_id(chest);
    record.set_open_count(record.open_count() + 1);
    // Luck stops at 0: 3 with an alteration of -10 becomes 0.
    record.set_lucky(std::max(record.lucky() + alter, 0));
    Pb::RandomChestChanged& change = *changed.add_random_chests();
    change.set_chest_id(chest);
    change.set_open_count_alter(1);
    change.set_lucky_alter(alter);
}

Reply Deal::Answer(const PacketBody& body) {
    // A command that changed nothing sends no push.
    if (changed.items_size() + changed.tank_skills_size() + changed.random_chests_size() > 0)
        world.Push(player.Id(), "Player.ItemChanged", MakePtr<Pb::ItemChanged>(changed), true);
    return body;
}

} // namespace LocalWorld
