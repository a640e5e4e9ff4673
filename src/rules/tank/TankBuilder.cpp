/*
 * Turns the record of a battle tank into a TankObject with its parts and their numbers. GetTank
 * looks up the tank and its level, then lets each component of that level fill in its part. Only
 * then come the decoration, the crew and the imposed properties, because these change parts that
 * must already be there. The steps work on the shared _tank, which GetTank creates, so none of
 * them can run before it.
 */
#include "rules/tank/TankBuilder.h"

#include "data/config/BaseConfigManager.h"
#include "data/inventory/TankEntity.h"
#include "data/records/crews/DecorationPrototype.h"
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"
#include "foundation/util/Protobuf.h"
#include "rules/records/GameTool.h"
#include "rules/tank/TankDirector.h"

namespace Corvane::Ironvale::Common {

namespace {

std::int32_t Whole(const TankModulePrototype& part, std::int32_t property) {
    return Engine::ToInteger(part.GetProperty(property));
}

} // namespace

// The builder keeps only a reference to the message, which is enough because it lasts just for
// this statement.
Ptr<TankObject> TankDirector::CreateTank(const Pb::PbBattleTank& tank) { return TankBuilder(tank).GetTank(); }

Ptr<Pb::PbBattleTank> TankDirector::CreateBattleTank(Entity::TankEntity& tank) {
    // Only the player's tank is filled in, so a tank built from this has no imposed properties.
    const Ptr<Pb::PbBattleTank> battleTank = MakePtr<Pb::PbBattleTank>();
    *battleTank->mutable_player_tank() = *tank.PlayerTank();
    return battleTank;
}

Ptr<TankObject> TankBuilder::GetTank() {
    const Pb::PlayerTank& record = _battleTank.player_tank();
    const Ptr<TankPrototype> prototype = BaseConfigManager::Instance()->GetTank(record.prototype_id());
    // A tank without levels is turned away here, before the nearest level is asked for.
    if (!prototype || prototype->UpgradeableTanks.empty()) {
        logger->ErrorFormat("No battle tank {0}", record.prototype_id());
        return nullptr;
    }
    const Ptr<SubTankPrototype>& level = prototype->NearestSubTank(record.level());
    // The tank gets its own copy of the record, so it doesn't depend on the caller's message
    // afterwards.
    _tank = MakePtr<TankObject>(MakePtr<Pb::PlayerTank>(record));
    _tank->TankIcoin = level->TankIcon;
    for (const Ptr<TankComponentPrototype>& component : level->Components) {
        switch (component->ComponentType()) {
        case ComponentType::General: SetGeneral(component); break;
        case ComponentType::Hull: SetHull(component); break;
        case ComponentType::Suspension: SetSuspension(component); break;
        case ComponentType::Turret: SetTurret(component); break;
        case ComponentType::Gun: SetGun(component); break;
        case ComponentType::Engine: SetComponent(component); break;
        // An unknown component is logged and left out; the tank is still built from the others.
        default: logger->ErrorFormat("Component {0} is no part of a battle tank", component->Id);
        }
    }
    SetDecoration(record.decoration());
    SetTankCrewsProperty();
    OverridedProperties();
    return _tank;
}

void TankBuilder::SetGeneral(const Ptr<TankComponentPrototype>& component) {
    _tank->Health = Whole(*component, TankPropertyId::Health);
    for (const auto& [id, value] : component->Properties())
        _tank->Properties[id] = value;
    _tank->Prototype = component;
}

void TankBuilder::SetHull(const Ptr<TankComponentPrototype>& component) {
    // The hull itself can't be repaired, but the modules inside it can. The tank is given the same
    // module objects that the hull holds, not second ones, so both see the same health.
    _tank->Hull = MakePtr<TankComponent>(component, Whole(*component, TankPropertyId::Health), false);
    for (const ModuleType type : {ModuleType::HullFuel, ModuleType::HullAmmobays})
        _tank->AddModule(_tank->Hull->GetModule(type));
}

void TankBuilder::SetTurret(const Ptr<TankComponentPrototype>& component) {
    // As with the hull, false is for the turret alone; TankComponent makes its modules repairable.
    _tank->Turret = MakePtr<TankComponent>(component, Whole(*component, TankPropertyId::Health), false);
    for (const ModuleType type :
         {ModuleType::TurretDevice, ModuleType::TurretRotator, ModuleType::TurretAmmobays})
        _tank->AddModule(_tank->Turret->GetModule(type));
}

void TankBuilder::SetSuspension(const Ptr<TankComponentPrototype>& component) {
    for (const ModuleType side : {ModuleType::LeftSuspension, ModuleType::RightSuspension}) {
        // One component of the table becomes two modules, so each side gets a prototype of its
        // own: with a shared one, the second Type would replace the first. The durability isn't
        // split: with 300 in the table, each side has 300.
        const Ptr<TankModulePrototype> prototype = MakePtr<TankModulePrototype>();
        prototype->Type = static_cast<std::int32_t>(side);
        prototype->AddProperties(*component);
        const std::int32_t health = Whole(*component, TankPropertyId::Durability);
        _tank->AddModule(MakePtr<TankModule>(prototype, health, true));
    }
}

void TankBuilder::SetGun(const Ptr<TankComponentPrototype>& component) {
    // The same object is added as a module and as a weapon, so damage to the module is damage to
    // the weapon that fires.
    const Ptr<TankGunModule> gun =
        MakePtr<TankGunModule>(component, Whole(*component, TankPropertyId::Durability), true);
    _tank->AddModule(gun);
    _tank->AddWeapon(gun);
    _tank->InitMainWeaponId = component->Id;
}

void TankBuilder::SetComponent(const Ptr<TankComponentPrototype>& component) {
    _tank->AddModule(MakePtr<TankModule>(component, Whole(*component, TankPropertyId::Durability), true));
}

void TankBuilder::SetDecoration(std::int32_t decorationId) {
    if (decorationId == 0) return;
    const Ptr<ItemPrototype> item = BaseConfigManager::Instance()->GetItem(decorationId);
    // An item that is no decoration changes nothing.
    if (const Ptr<DecorationPrototype> decoration = item.As<DecorationPrototype>())
        Apply(decoration->Modifiers);
}

void TankBuilder::SetTankCrewsProperty() {
    for (const Pb::TankCrew& member : _tank->Tank->crews()) {
        const Ptr<CrewPrototype> crew = BaseConfigManager::Instance()->GetCrew(member.crew_id());
        // A crew that is unknown or has no levels is skipped, and the rest still count.
        if (crew && !crew->UpgradeableCrews.empty()) Apply(crew->NearestSubCrew(member.level())->Modifiers());
    }
}

void TankBuilder::Apply(const std::vector<PropertyModifier>& modifiers) {
    for (const PropertyModifier& modifier : modifiers) {
        // A change of health takes both calls: this one changes the property of the part, the one
        // below the health that SetGeneral took from the table.
        _tank->ModifyProperty(static_cast<ModuleType>(modifier.ComponentId), modifier.PropertyId,
                              modifier.Value);
        // Health is always the tank's own, whatever part the change is for.
        if (modifier.PropertyId == TankPropertyId::Health)
            _tank->ModifyHealth(modifier.Value, Date::NowTimestamp());
    }
}

void TankBuilder::OverridedProperties() {
    // Without imposed properties, the values worked out so far stand.
    if (!_battleTank.has_properties()) return;
    const Ptr<Pb::PbTankModules> imposed = Protobuf::Deserialize<Pb::PbTankModules>(_battleTank.properties());
    for (const Pb::PbModuleProperty& entry : imposed->modules()) {
        BaseObject* const part = _tank->GetModule(static_cast<ModuleType>(entry.type()));
        // Entries for parts that this tank doesn't have are passed over.
        if (!part) continue;
        // Modules keep their maximum health as Durability, the other parts as Health.
        const std::int32_t healthId =
            GameTool::IsTankModule(entry.type()) ? TankPropertyId::Durability : TankPropertyId::Health;
        for (const Pb::TankProperty& property : entry.properties()) {
            part->OverridedProperty(property.id(), property.value());
            // The current health follows the imposed maximum. If a module built with 300 gets a
            // Durability of 120, it starts with 120, not with 300 out of 120.
            if (property.id() == healthId) part->Health = Engine::ToInteger(property.value());
        }
    }
}

} // namespace Corvane::Ironvale::Common
