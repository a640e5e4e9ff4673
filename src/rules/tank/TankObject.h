#pragma once

#include <string>
#include <unordered_map>

#include "data/records/tanks/TankPrototype.h"
#include "engine/core/OrderedMap.h"
#include "proto/battle_object.pb.h"
#include "proto/tank.pb.h"
#include "rules/tank/TankComponent.h"
#include "rules/tank/TankGunModule.h"

namespace Corvane::Ironvale::Common {

// A participant's tank: the whole, whose properties are its own, with hull, turret, modules and guns. Built
// by TankDirector for one battle; death and respawn don't rebuild it.
class TankObject : public BaseObject {
public:
    explicit TankObject(Ptr<Pb::PlayerTank> tank);

    // The tank as the battle server last described it; may be none.
    const Ptr<Pb::PbGameObject>& Object() const { return _object; }
    void Object(Ptr<Pb::PbGameObject> value);
    std::uint32_t ObjectId() const { return _object->object_id(); }
    std::int64_t ControlledBy() const { return _object->onwer_id(); } // whose client simulates it
    const Pb::PbPoint& Position() const { return _object->location().location(); }

    // Parts by type; none when the tank has none. "ModuleType(30)" is the tank as a whole; hull and turret
    // are no modules. The plain pointers belong to the tank.
    BaseObject* GetModule(ModuleType type);
    Common::TankModule* GetModule(ModuleType type, ComponentType hitComponent);
    Ptr<TankGunModule> MainWeapon() const;
    Ptr<Common::TankModule> LeftSuspension() const { return Module(ModuleType::LeftSuspension); }
    Ptr<Common::TankModule> RightSuspension() const { return Module(ModuleType::RightSuspension); }
    Ptr<Common::TankModule> Engine() const { return Module(ModuleType::Engine); }
    Ptr<Common::TankModule> HullAmmobays() const { return Module(ModuleType::HullAmmobays); }
    Ptr<Common::TankModule> HullFuel() const { return Module(ModuleType::HullFuel); }
    Ptr<Common::TankModule> TurretRotator() const { return Module(ModuleType::TurretRotator); }
    Ptr<Common::TankModule> TurretDevice() const { return Module(ModuleType::TurretDevice); }
    Ptr<Common::TankModule> TurretAmmobays() const { return Module(ModuleType::TurretAmmobays); }
    Ptr<TankComponent> GetUnderAttackComponent(ComponentType type) const; // hull or turret

    // These replace the module of the same type, or the gun with the same weapon id.
    void AddModule(const Ptr<Common::TankModule>& module);
    void AddWeapon(const Ptr<TankGunModule>& gun);
    // Makes the gun the main weapon. What crew, paint and buffs have changed about the former one now holds
    // for this one, as shares of what the tables say.
    void MountGun(const Ptr<TankGunModule>& gun);
    Ptr<TankGunModule> GetWeapon(std::int32_t weaponId) const; // logs an unknown id
    // The gun that it was built with and those of its skills, by weapon id.
    const std::unordered_map<std::int32_t, Ptr<TankGunModule>>& Weapons() const { return _weaponById; }

    using BaseObject::ModifyProperty;
    using BaseObject::OverridedProperty;
    // These change one part, if the tank has it. With its durability a module's health changes, too.
    void ModifyProperty(ModuleType type, std::int32_t id, const ModifyValue& change);
    void OverridedProperty(ModuleType type, std::int32_t id, float value);
    // To be called before each attack and each hit. Takes back what the last hit changed about the tank, its
    // modules and all guns, but not about hull and turret.
    void ClearHitProperties();

    Ptr<SubTankPrototype> GetSubTankPrototype() const { return TankPrototype->NearestSubTank(Tank->level()); }
    float GetShellDefense(ShellType type) const {
        return GetProperty(TankGunModule::GetShellDefenceId(type));
    }

    std::int32_t MaxHealth() const override;
    void ModifyMaxHealth(const ModifyValue& change) override {
        BaseObject::ModifyProperty(TankPropertyId::Health, change);
    }
    // For a respawn: makes everything whole, and mounts the gun that the tank was built with. Changed
    // properties stay.
    void Restore() override;

    Ptr<Pb::PlayerTank> Tank; // what it was built from
    Ptr<Common::Prototype::TankPrototype> TankPrototype;
    std::string TankIcoin; // of its level
    Ptr<TankComponent> Hull;
    Ptr<TankComponent> Turret;      // may be none
    std::int32_t HitTimes = 0;      // attacks made
    std::int32_t UnderHitTimes = 0; // hits taken
    OrderedMap<ModuleType, Ptr<Common::TankModule>> TankModules;
    Pb::PbPoint Velocity;
    std::int64_t SyncPositionAt = 0; // nothing fills it
    std::int32_t InitMainWeaponId = 0;

private:
    Ptr<Common::TankModule> Module(ModuleType type) const;

    Ptr<Pb::PbGameObject> _object;
    std::unordered_map<std::int32_t, Ptr<TankGunModule>> _weaponById;
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::TankObject;
