/*
 * Keeps the drops that lie on the field and tells the clients of each that comes or goes. Begin
 * lays the first ones through AddNext. PickUp takes one away, gives its energy or buffs to the
 * tank, and plans a successor if AddNext had made it. In a storm, OnDeath turns some of the
 * victim's points into a drop that gets no successor.
 */
#include "localworld/battle/Drops.h"

#include <algorithm>

#include "data/config/BaseConfigManager.h"
#include "foundation/util/Util.h"
#include "localworld/battle/StormMode.h"
#include "rules/SkillManager.h"

namespace LocalWorld {

namespace {

using Packet = BattleField::Packet;

// Every second drop is energy. The others, whose ids follow, take turns.
constexpr std::int32_t kEnergyItem = 150'001;
constexpr std::int32_t kOtherItems = 4;

// Numbers 1, 3, 5 and 7 give 150002 to 150005, and 9 starts again at 150002.
std::int32_t ItemOf(std::int32_t number) {
    return number % 2 == 0 ? kEnergyItem : kEnergyItem + 1 + number / 2 % kOtherItems;
}

} // namespace

void Drops::Begin() {
    if (const Ptr<ResourceConfig>& config = field.prototype->ResourceConfig)
        for (std::int32_t i = 0; i < config->Count; ++i)
            AddNext();
}

// Needs a ResourceConfig without checking for it: Begin has checked, and PickUp plans a call just
// for drops made here.
void Drops::AddNext() {
    std::vector<Pb::PbLocation> free;
    // Exact x and z are enough to compare, because Show copies a place unchanged. When no place is
    // free, `made` stays too, so the items keep their turns.
    for (const Pb::PbLocation& place : field.prototype->ResourceConfig->Locations)
        if (!StormMode::IsAt(field, place.location()) && std::ranges::none_of(lying, [&](const auto& drop) {
                const Pb::PbPoint& taken = drop.second.location().location();
                return taken.x() == place.location().x() && taken.z() == place.location().z();
            }))
            free.push_back(place);
    if (!free.empty()) Show(ItemOf(made++), 1, Util::RandomItem(free), Pb::PbItemObject::SceneRefresh);
}

void Drops::Show(std::int32_t item, std::int32_t count, const Pb::PbLocation& place,
                 Pb::PbItemObject::CreateReason reason) {
    // Ids start at 1 and go up, so a late request for a drop that is gone doesn't take a newer
    // one.
    Pb::PbItemObject& drop = lying[++lastObject];
    drop.set_object_id(lastObject);
    drop.set_item_id(item);
    drop.set_count(count);
    *drop.mutable_location() = place;
    drop.set_created_at(BattleField::Now());
    drop.set_reason(reason);
    Pb::PbItemObjects news;
    *news.add_objects() = drop;
    field.SendAll(Packet::CreateItemObjects, news);
}

void Drops::PickUp(Fighter& fighter, std::uint32_t object) {
    const auto found = lying.find(object);
    // A turret that stands on a drop leaves it to the tanks: it can't use energy, and no client heals it.
    if (found == lying.end() || !fighter.IsAlive() || fighter.npc) return;
    // Copied, because the erase destroys the entry. The erase comes before the effects, so a
    // second request for the same object finds nothing.
    const Pb::PbItemObject drop = found->second;
    lying.erase(found);
    Pb::Uints gone;
    gone.add_values(object);
    field.SendAll(Packet::DestroyItemObjects, gone);
    if (drop.item_id() == kEnergyItem)
        Gain(fighter, drop.count());
    else if (const auto item = BaseConfigManager::Instance()->GetItem(drop.item_id()).As<DropItemPrototype>())
        Give(fighter, item->Buffs);
    if (drop.reason() == Pb::PbItemObject::SceneRefresh)
        field.After(field.numbers.dropRenewal, [this] { AddNext(); });
}

void Drops::Gain(Fighter& fighter, std::int32_t energy) {
    std::int32_t& has = IsStorm() ? fighter.player->Point : fighter.energy;
    has += energy;
    // The strength is the whole sum, not the gain: with 3 before and 2 picked up, the values are
    // multiplied by 5.
    Give(fighter, field.prototype->ResourceConfig->Buffs, static_cast<float>(has));
    if (IsStorm()) TellPoints(fighter);
}

void Drops::TellPoints(const Fighter& fighter) const {
    Pb::PbPlayerPoints points;
    Pb::PbPlayerPoint& point = *points.add_player_points();
    point.set_player_id(fighter.Id());
    point.set_point(fighter.player->Point);
    field.SendAll(Packet::PlayerPointNotify, points);
}

void Drops::Give(const Fighter& fighter, const std::vector<std::vector<float>>& buffs, float strength) {
    const std::int64_t now = BattleField::Now();
    BattlePlayer& player = *fighter.player;
    player.CleanChangedInfo();
    // Each list is copied, since the scaling must not change the numbers in the prototype. The
    // values that it scales sit at 6, 10, 14 and so on. An empty list would make at() throw.
    for (std::vector<float> numbers : buffs) {
        // The buff lists its changes as part, property, kind and value each. Only a stronger buff replaces
        // the one before, so its values grow with the energy.
        if (numbers.at(0) == static_cast<float>(BuffId::BuffResourceEffect))
            for (std::size_t value = 6; value < numbers.size(); value += 4)
                numbers[value] *= strength;
        if (const Ptr<Pb::PbBuff> buff = SkillManager::CreateBuff(player.PlayerId(), numbers))
            player.AddChangedBuff(buff.Get(), 0, now);
    }
    const Ptr<Pb::PbPlayerChanged> change = player.GetChangedInfo();
    if (!change) return;
    Pb::PbPlayerChangedList changed;
    changed.mutable_reason()->set_reason(Pb::PbChangedReason::PickItems);
    *changed.add_players() = *change;
    field.SendAll(Packet::PlayerStateChanged, changed);
}

void Drops::OnDeath(const Fighter& victim) {
    const Ptr<ResourceConfig>& config = field.prototype->ResourceConfig;
    if (!config || !IsStorm() || victim.npc) return;
    // With 7 points and a MaxDrop of 5, 5 go to the field and 2 stay with him.
    const std::int32_t left = std::min(victim.player->Point, config->MaxDrop);
    victim.player->Point -= left;
    if (left == 0) return;
    TellPoints(victim);
    Show(kEnergyItem, left, victim.Object().location(), Pb::PbItemObject::KillDrop);
}

Pb::PbItemObjects Drops::Lying() const {
    Pb::PbItemObjects drops;
    for (const auto& [object, drop] : lying)
        *drops.add_objects() = drop;
    return drops;
}

} // namespace LocalWorld
