#pragma once

#include <cstdint>

#include "data/records/items/ItemPrototype.h"
#include "engine/core/Ptr.h"
#include "proto/inventory.pb.h"

namespace Corvane::Ironvale::Common::Entity {

// One thing that the player owns, as the game service last reported it.
class ItemEntity {
public:
    ItemEntity() = default;
    explicit ItemEntity(const Pb::PbItemEntity& entity);
    virtual ~ItemEntity() = default;

    virtual std::int64_t Id() const { return id; } // of this one thing
    virtual void Id(std::int64_t value) { id = value; }
    virtual std::int32_t PrototypeId() const { return prototypeId; } // in the item table
    virtual void PrototypeId(std::int32_t value) { prototypeId = value; }
    virtual std::int32_t Count() const { return count; }
    virtual void Count(std::int32_t value) { count = value; }
    virtual std::int32_t Level() const { return level; }
    virtual void Level(std::int32_t value) { level = value; }
    virtual std::int64_t CreatedAt() const { return createdAt; } // ms by the server's clock
    virtual void CreatedAt(std::int64_t value) { createdAt = value; }
    virtual void Upgraded() { Level(Level() + 1); }

    Ptr<ItemPrototype> Prototype() const;  // none, and a line in the log, for an item without a row
    Pb::PbItemEntity PbItemEntity() const; // with the present time as its creation

    bool Increase(std::int32_t alter);                         // false, and no change, for a negative number
    std::int32_t Decrease(std::int32_t alter);                 // what was really taken
    void CostCount(std::int32_t cnt) { Count(Count() - cnt); } // may fall below 0
    void SetCount(std::int32_t cnt) { Count(cnt); }
    void SetLevel(std::int32_t newLevel) { Level(newLevel); }

private:
    std::int64_t id = 0;
    std::int32_t prototypeId = 0;
    std::int32_t count = 0;
    std::int32_t level = 0;
    std::int64_t createdAt = 0;
};

} // namespace Corvane::Ironvale::Common::Entity

using Corvane::Ironvale::Common::Entity::ItemEntity;
