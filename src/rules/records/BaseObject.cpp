/*
 * Keeps the health and the tunable values of one part. A value is looked up in layers:
 * HitProperties first, then Properties, which starts as a copy of the prototype's values. Changes
 * are worked out from the initial value and the present one and stored in one of these two maps,
 * so the prototype stays as it is. Health reaches 0 through SetHealth, which also keeps Destroyed
 * in step.
 */
#include "rules/records/BaseObject.h"

#include <algorithm>

#include "engine/core/Math.h"

namespace Corvane::Ironvale::Common {

BaseObject::BaseObject(Ptr<TankModulePrototype> prototype, std::int32_t health, bool canBeRepaired)
    : Health(health),
      CanBeRepaired(canBeRepaired),
      Prototype(std::move(prototype)) {
    // Reads the member, since the parameter has been moved from. The prototype must not be null
    // here.
    for (const auto& [id, value] : Prototype->Properties())
        Properties[id] = value;
}

void BaseObject::ModifyProperty(std::int32_t id, const ModifyValue& change) {
    Properties[id] = change.GetModifyValue(GetInitProperty(id), GetCurrentProperty(id));
}

void BaseObject::SetProperties(const google::protobuf::RepeatedPtrField<Pb::TankProperty>& properties) {
    for (const Pb::TankProperty& property : properties)
        Properties[property.id()] = property.value();
}

// Starts from GetProperty, so a second change within the same hit builds on the first, while
// Properties keeps its value.
void BaseObject::ModifyHitProperty(std::int32_t id, const ModifyValue& change) {
    HitProperties[id] = change.GetModifyValue(GetInitProperty(id), GetProperty(id));
}

void BaseObject::ModifyHealth(const ModifyValue& change, std::int64_t now) {
    const std::int32_t most = MaxHealth();
    const std::int32_t health =
        Engine::ToInteger(change.GetModifyValue(static_cast<float>(most), static_cast<float>(Health)));
    // Results are held between 0 and the maximum: with a maximum of 100, 130 becomes 100 and -20
    // becomes 0, which destroys the part.
    SetHealth(health < 1 ? 0 : std::min(health, most), now);
}

void BaseObject::Restore() {
    Destroyed = false;
    Health = MaxHealth();
}

float BaseObject::GetProperty(std::int32_t id) const {
    const auto place = HitProperties.find(id);
    return place == HitProperties.end() ? GetCurrentProperty(id) : place->second;
}

float BaseObject::GetCurrentProperty(std::int32_t id) const {
    const auto place = Properties.find(id);
    return place == Properties.end() ? 0 : place->second;
}

void BaseObject::SetHealth(std::int32_t value, std::int64_t now) {
    Health = value;
    Destroyed = value == 0;
    if (Destroyed) DestroyedAt = now;
}

std::int32_t BaseObject::DecrHealth(std::int32_t value, std::int64_t) {
    if (value < 0 || Destroyed) return 0;
    // With a health of 10, a value of 15 takes 9 and leaves 1. The lower bound of 0 keeps a health
    // of 0 from giving a negative result.
    const std::int32_t taken = std::max(0, std::min(Health - 1, value));
    Health -= taken;
    return taken;
}

std::int32_t BaseObject::IncrHealth(std::int32_t value) {
    if (value < 0 || Destroyed) return 0;
    // At 90 of 100, a value of 25 gives only 10.
    const std::int32_t given = std::min(MaxHealth() - Health, value);
    Health += given;
    return given;
}

} // namespace Corvane::Ironvale::Common
