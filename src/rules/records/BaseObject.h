#pragma once

#include <cstdint>
#include <unordered_map>

#include <google/protobuf/repeated_field.h>

#include "data/records/tanks/ModifyValue.h"
#include "data/records/tanks/TankModulePrototype.h"
#include "proto/battle_object.pb.h"

namespace Corvane::Ironvale::Common {

// A part of a battle tank that can be damaged and carries tunable values: the tank as a whole, its hull and
// turret, each module. Properties go by TankPropertyId, times are milliseconds on the server's clock.
class BaseObject {
public:
    BaseObject() = default;
    // Takes over the prototype's properties.
    BaseObject(Ptr<TankModulePrototype> prototype, std::int32_t health, bool canBeRepaired);
    virtual ~BaseObject() = default;

    virtual std::int32_t MaxHealth() const = 0;
    virtual void ModifyProperty(std::int32_t id, const ModifyValue& change);
    virtual void SetProperties(const google::protobuf::RepeatedPtrField<Pb::TankProperty>& properties);
    // Changes the value that GetProperty gives, until the next hit.
    virtual void ModifyHitProperty(std::int32_t id, const ModifyValue& change);
    virtual void ModifyHealth(const ModifyValue& change, std::int64_t now);
    virtual void ModifyMaxHealth(const ModifyValue& change) = 0;
    virtual void Restore();

    const TankProperties& InitProperties() const { return Prototype->Properties(); }
    // The value of the current hit, else the current one; 0 when there is neither.
    float GetProperty(std::int32_t id) const;
    float GetCurrentProperty(std::int32_t id) const;
    float GetInitProperty(std::int32_t id) const { return Prototype ? Prototype->GetProperty(id) : 0; }
    bool PropertyExist(std::int32_t id) const { return Prototype && Prototype->PropertyExist(id); }
    void SetHitProperty(std::int32_t id, float value) { HitProperties[id] = value; }
    void OverridedProperty(std::int32_t id, float value) { Properties[id] = value; }

    // 0 destroys the part, any other value makes it whole again.
    void SetHealth(std::int32_t value, std::int64_t now);
    // Both answer what was really taken or given. Taking leaves at least 1: only SetHealth destroys.
    std::int32_t DecrHealth(std::int32_t value, std::int64_t now);
    std::int32_t IncrHealth(std::int32_t value);

    std::int32_t Health = 0;
    bool CanBeRepaired = false;
    bool Destroyed = false;
    std::int64_t DestroyedAt = 0;
    std::int32_t DestroyedCount = 0;
    Ptr<TankModulePrototype> Prototype; // belongs to the tables
    std::unordered_map<std::int32_t, float> Properties;
    std::unordered_map<std::int32_t, float> HitProperties; // of the hit that is being worked out
};

} // namespace Corvane::Ironvale::Common

using Corvane::Ironvale::Common::BaseObject;
