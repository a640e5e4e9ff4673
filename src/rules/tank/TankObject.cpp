/*
 * Keeps one tank's parts and passes changes on to them. Modules sit in a map by type, where the
 * main weapon is the Gun entry, while _weaponById holds guns by weapon id, mounted or not. Changes
 * to one part go through GetModule, which takes one special type for the tank itself, and a
 * missing part is skipped. Clearing and restoring walk both maps, since a gun that isn't mounted
 * is found only by its id.
 */
#include "rules/tank/TankObject.h"

#include "data/config/BaseConfigManager.h"
#include "engine/core/Math.h"
#include "foundation/logging/Log.h"
#include "foundation/timing/Date.h"

namespace Corvane::Ironvale::Common {

namespace {

constexpr auto kWholeTank = static_cast<ModuleType>(ComponentType::General);

} // namespace

TankObject::TankObject(Ptr<Pb::PlayerTank> tank)
    : Tank(std::move(tank)),
      TankPrototype(BaseConfigManager::Instance()->GetTank(Tank->prototype_id())) {}

void TankObject::Object(Ptr<Pb::PbGameObject> value) {
    _object = std::move(value);
    Velocity.Clear();
}

BaseObject* TankObject::GetModule(ModuleType type) {
    return type == kWholeTank ? this : static_cast<BaseObject*>(Module(type).Get());
}

TankModule* TankObject::GetModule(ModuleType type, ComponentType) { return Module(type).Get(); }

Ptr<TankGunModule> TankObject::MainWeapon() const { return Module(ModuleType::Gun).As<TankGunModule>(); }

Ptr<TankModule> TankObject::Module(ModuleType type) const {
    const Ptr<Common::TankModule>* module = TankModules.Find(type);
    return module ? *module : nullptr;
}

Ptr<TankComponent> TankObject::GetUnderAttackComponent(ComponentType type) const {
    if (type == ComponentType::Hull) return Hull;
    if (type == ComponentType::Turret) return Turret;
    return nullptr;
}

void TankObject::AddModule(const Ptr<Common::TankModule>& module) {
    if (module) TankModules.Set(module->Type(), module);
}

// The gun must not be null, as its id is the key.
void TankObject::AddWeapon(const Ptr<TankGunModule>& gun) { _weaponById[gun->WeaponId] = gun; }

void TankObject::MountGun(const Ptr<TankGunModule>& gun) {
    const Ptr<TankGunModule> former = MainWeapon();
    AddModule(gun);
    // Without the test for the same gun, the loop below would set the gun's own changes back to
    // the table values.
    if (!former || !gun || former == gun) return;
    for (const auto properties : {&BaseObject::Properties, &BaseObject::HitProperties})
        for (auto& [id, value] : (*former).*properties) {
            // A change moves as a ratio: with 200 in the former gun's table, 220 now and 300 in
            // the new gun's table, the new gun gets 300 * 220 / 200 = 330. A plain value of 0
            // allows no ratio, so the changed value is copied as it is.
            const float plain = former->GetInitProperty(id);
            if (value == plain) continue;
            ((*gun).*properties)[id] = plain == 0 ? value : gun->GetInitProperty(id) * value / plain;
            // The former gun returns to its plain value, so the change isn't left on both guns.
            value = plain;
        }
}

Ptr<TankGunModule> TankObject::GetWeapon(std::int32_t weaponId) const {
    if (const auto place = _weaponById.find(weaponId); place != _weaponById.end()) return place->second;
    logger->ErrorFormat("TankGunModule GetWeapon Tankid={0}|Level={1}|weaponId={2}", Tank->id(),
                        Tank->level(), weaponId);
    return nullptr;
}

void TankObject::ModifyProperty(ModuleType type, std::int32_t id, const ModifyValue& change) {
    BaseObject* const part = GetModule(type);
    if (!part) return;
    part->ModifyProperty(id, change);
    // Durability is a module's maximum health, so the same change goes to its current health,
    // after the maximum.
    if (id == TankPropertyId::Durability) part->ModifyHealth(change, Date::NowTimestamp());
}

void TankObject::OverridedProperty(ModuleType type, std::int32_t id, float value) {
    if (BaseObject* const part = GetModule(type)) part->OverridedProperty(id, value);
}

void TankObject::ClearHitProperties() {
    HitProperties.clear();
    for (const auto& [type, module] : TankModules)
        module->HitProperties.clear();
    for (const auto& [id, gun] : _weaponById)
        gun->HitProperties.clear();
}

std::int32_t TankObject::MaxHealth() const {
    return Engine::ToInteger(GetCurrentProperty(TankPropertyId::Health));
}

void TankObject::Restore() {
    // An unknown id gives a null gun, which AddModule ignores, so the present gun stays mounted.
    if (InitMainWeaponId != 0) MountGun(GetWeapon(InitMainWeaponId));
    BaseObject::Restore();
    if (Hull) Hull->Restore();
    if (Turret) Turret->Restore();
    for (const auto& [type, module] : TankModules)
        module->Restore();
    for (const auto& [id, gun] : _weaponById)
        gun->Restore();
    HitTimes = 0;
    UnderHitTimes = 0;
}

} // namespace Corvane::Ironvale::Common
