// Tanks and crew members.

#include <algorithm>

#include "data/records/crews/DecorationPrototype.h"
#include "localworld/world/Deal.h"
#include "localworld/world/Topics.h"

namespace LocalWorld {

namespace {

Ptr<TankEntity> TankOf(const Player& player, std::int32_t id) {
    const Ptr<TankEntity> tank = player.items.GetTank(id);
    if (!tank) throw Refusal{ErrorCode::PlayerShipNotFound};
    return tank;
}

// The item must be a tank or a crew member that is below its top level and has a step in the
// tables. The price has two parts: the cost of the step and a number of the owner's own upgrade
// material.
Reply UpgradeItem(World& world, Player& player, const Pb::UpgradeItemRequest& request) {
    const Ptr<ItemEntity> item = player.items.GetItem(request.item_id());
    if (!item) throw Refusal{ErrorCode::ErrInvalidItem};
    const Ptr<ItemPrototype> prototype = item->Prototype();
    const auto tank = prototype.As<TankPrototype>();
    const auto crew = prototype.As<CrewPrototype>();
    if ((!tank && !crew) || !prototype->UpgradedConfig || item->Level() >= prototype->MaxLevel)
        throw Refusal{ErrorCode::ErrUpgradeItem};
    // Steps are looked up by the level they lead to: an item at level 4 needs the step for 5.
    const Ptr<ItemUpgradedCost> step = prototype->UpgradedConfig->GetConfig(item->Level() + 1);
    if (!step) throw Refusal{ErrorCode::ErrUpgradeItem};
    ItemList cost;
    *cost.Add() = step->Cost;
    *cost.Add() = Amount(tank ? tank->UpgradeMaterial : crew->UpgradeMaterial, step->ItemCount);
    Deal deal(world, player, Pb::UpgradeItem);
    // Must come before the level is raised: Pay throws when he has too little, and then the level
    // stays as it was.
    deal.Pay(cost);
    // The client raises the level by itself when it gets the answer.
    item->Upgraded();
    // ShowTank copies the equipped tank, whichever was upgraded. For another tank it just writes
    // the same figures again.
    if (tank) ShowTank(world, player);
    return deal.Answer(
        Make<Pb::UpgradeItemResponse>([&](auto& done) { done.set_item_id(request.item_id()); }));
}

Reply SetEquippedTank(World& world, Player& player, const Pb::SetEquippedTankRequest& request) {
    Equip(world, player, request.tank_id());
    return MakePtr<Pb::SimpleResponse>();
}

// Always refused: tanks have no slots for equipment any more.
Reply EquipEquipment(World&, Player& player, const Pb::EquipEquipmentRequest& request) {
    // The checks only decide which error he gets.
    const Pb::EquipEquipment& item = request.item();
    TankOf(player, item.ship_id());
    if (!player.items.EquipmentDict().Contains(item.item_id())) throw Refusal{ErrorCode::ErrInvalidItem};
    throw Refusal{ErrorCode::ErrInvalidEquipmentSlot};
}

// The type of the crew member is also the number of his seat, so he fits only a tank that lists
// this seat. To empty a seat, the request still has to name an owned crew member of the right
// type.
Reply SetCrewOffice(World&, Player& player, const Pb::SetCrewRequest& request) {
    const Ptr<TankEntity> tank = TankOf(player, request.tank_id());
    const Ptr<CrewEntity> crew = player.items.GetCrew(request.crew_id());
    if (!crew) throw Refusal{ErrorCode::PlayerCrewNotFound};
    const auto seat = static_cast<std::int32_t>(crew->Prototype()->Type());
    const auto& seats = tank->Prototype()->UnlockCrews;
    if (std::ranges::find(seats, seat) == seats.end()) throw Refusal{ErrorCode::ErrInvalidCrewId};
    if (request.office())
        tank->SetCrew(seat, crew->PrototypeId(), crew->Level());
    else
        tank->RemoveCrew(seat);
    return MakePtr<Pb::SimpleResponse>();
}

// He must own the decoration, and it must be either common or made for this very tank. Taking it
// off skips these checks.
Reply SetDecoration(World& world, Player& player, const Pb::SetDecorationRequest& request) {
    const Ptr<TankEntity> tank = TankOf(player, request.tank_id());
    if (const std::int32_t id = request.decoration(); id != 0) { // 0 takes it off
        const auto decoration = BaseConfigManager::Instance()->TryGetItem(id).As<DecorationPrototype>();
        if (!decoration) throw Refusal{ErrorCode::ErrInvalidDecorationId};
        if (player.items.GetItemCount(id) == 0) throw Refusal{ErrorCode::ErrDecorationNotHave};
        if (!decoration->IsCommon && decoration->TankId() != tank->PrototypeId())
            throw Refusal{ErrorCode::ErrDecorationNotMatch};
    }
    tank->SetDecoration(request.decoration());
    // The decoration is part of what others see of the equipped tank, so that copy has to be
    // renewed.
    ShowTank(world, player);
    return MakePtr<Pb::SimpleResponse>();
}

Reply SetBattleExpression(World&, Player& player, const Pb::SetBattleExpressionRequest& request) {
    const Ptr<TankEntity> tank = TankOf(player, request.tank_id());
    // An id of 0 passes as an empty place. All ids are checked before the tank is touched, so one
    // wrong id leaves the old set in place.
    for (const std::int32_t id : request.expressions())
        if (id != 0 && player.items.GetItemCount(id) == 0) throw Refusal{ErrorCode::ErrInvalidItem};
    tank->SetBattleExpressions({request.expressions().begin(), request.expressions().end()});
    return MakePtr<Pb::SimpleResponse>();
}

} // namespace

// Player data holds a copy of the level, cups and decoration of the equipped tank. Call this after
// each change to one of them, or the copy goes stale. The equipped id must name a tank that he
// owns, as the result of the lookup is used right away.
void ShowTank(World& world, Player& player) {
    const Ptr<TankEntity> tank = player.items.GetTank(player.data.equiped_tank().tank_id());
    Pb::PbEquipedTank& shown = *player.data.mutable_equiped_tank();
    shown.set_level(tank->Level());
    shown.set_cups(tank->Cups());
    shown.set_decoration(tank->Decoration());
    ShowInTeam(world, player);
}

// TankOf refuses a tank that he doesn't own before the id is written. The id has to be set before
// ShowTank, which finds the tank by it.
void Equip(World& world, Player& player, std::int32_t tankId) {
    player.data.mutable_equiped_tank()->set_tank_id(TankOf(player, tankId)->PrototypeId());
    ShowTank(world, player);
}

void AddGarageCommands(World& world) {
    world.On("Player.UpgradeItem", UpgradeItem);
    world.On("Player.SetEquippedTank", SetEquippedTank);
    world.On("Player.EquipEquipment", EquipEquipment);
    world.On("Player.SetCrewOffice", SetCrewOffice);
    world.On("Player.SetDecoration", SetDecoration);
    world.On("Player.SetBattleExpression", SetBattleExpression);
}

} // namespace LocalWorld
