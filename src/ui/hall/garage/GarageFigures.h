#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "data/records/tanks/ModifyValue.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

// What the garage works out from figures that travel as texts.
namespace GarageFigures {

inline constexpr std::int32_t kPlates = 110; // the property that heads the armour of hull and turret

// What the next level changes about a value, as it is shown behind it.
struct Change {
    std::string text;
    bool isBetter = true;
};
// For the way to the next level: rounded, and better or worse by the property.
Change ChangeOnUpgrade(const std::string& now, const std::string& next, std::int32_t largeSmall);
// For the tip: to hundredths. Empty when nothing changes.
Change ChangeOfValue(const std::string& now, const std::string& next);

// With two decimals at most, or the two digits that count. What is no number stays as it is.
std::string Shortened(const std::string& value);

// Damage in a minute of fire, by what the gun loads and the damage of a shot. 0 for a gun that never loads.
std::string DamagePerMinute(const TankEntity& tank, const std::string& damage);

// The six plates of hull and turret in two rows, behind the others. Unchanged without a list that has them.
std::vector<UIPropertyItem> MergeArmor(const std::vector<UIPropertyItem>& rows);

// The row's modifier, if there is one: the first for it. A value that is no number stays as it is.
void Modify(GarageSheet& sheet, const std::vector<PropertyModifier>& modifiers, bool twoDecimals);

} // namespace GarageFigures

} // namespace Client::UI::Garage
