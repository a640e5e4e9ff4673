/*
 * Holds the data of equipment items and of the tank slots that take them, tied together by slot
 * type and by tank or equipment id.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "data/records/items/ItemPrototype.h"
#include "data/records/tanks/ModifyValue.h"
#include "engine/core/OrderedMap.h"

namespace Corvane::Ironvale::Common::Prototype {

// Min and Max lie just outside the real slots, 1 to 10. The numbers 8 and 9 have no enumerator, so
// a loop between the bounds must expect them.
enum class EquipmentSlotType : std::int32_t {
    Min = 0,
    Gun = 1,
    SecondGun = 2,
    Torpedo = 3,
    AntiAircraft = 4,
    FighterAirplane = 5,
    BomberAirplane = 6,
    TorpedoAirplane = 7,
    Device = 10,
    Max = 11,
};

class EquipmentPrototype : public ItemPrototype {
public:
    struct EquipedTank {
        // Starts as 0, which is Min and no real slot, until somebody sets it.
        EquipmentSlotType SlotType{};
        std::int32_t TankId = 0;
    };

    std::vector<PropertyModifier> Modifiers; // no table fills these two
    OrderedMap<std::int32_t, PropertyModifier> ModifierDict;
    std::vector<EquipedTank> UsableEquipedShips; // the tanks and slots that it fits
};

// No table fills it.
struct TankEquipmentSlot {
    std::int32_t Index = 0;
    EquipmentSlotType Type{};
    std::vector<std::int32_t> UsableEquipmentIds;
};

} // namespace Corvane::Ironvale::Common::Prototype

using Corvane::Ironvale::Common::Prototype::EquipmentPrototype;
using Corvane::Ironvale::Common::Prototype::EquipmentSlotType;
using Corvane::Ironvale::Common::Prototype::TankEquipmentSlot;
