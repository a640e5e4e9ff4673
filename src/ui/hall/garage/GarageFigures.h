#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/inventory/TankEntity.h"
#include "data/records/tanks/ModifyValue.h"
#include "ui/hall/garage/UIGarageInfo.h"

namespace Client::UI::Garage {

// What the garage works out from figures that are passed as texts.
namespace GarageFigures {

inline constexpr std::int32_t kPlates = 110; // the property that heads the armour of hull and turret

// What the next level changes about a value, as it is shown behind it.
struct Change {
    std::string text;
    bool isBetter = true;
};
// For the panel of the next level: rounded. The property ("largeSmall") decides whether more is better.
Change ChangeOnUpgrade(const std::string& now, const std::string& next, std::int32_t largeSmall);
// For the tip of a group: rounded to hundredths. Empty when nothing changes.
Change ChangeOfValue(const std::string& now, const std::string& next);

// Shortens a number to two decimals; one that would become 0 keeps two digits. Other texts stay as they are.
std::string Shortened(const std::string& value);

// Damage in a minute of fire, from the gun's figures and a shot's damage. 0 for a gun without a reload time.
std::string DamagePerMinute(const TankEntity& tank, const std::string& damage);

// Merges the six plates of hull and turret into two rows at the end. A list without them stays as it is.
std::vector<UIPropertyItem> MergeArmor(const std::vector<UIPropertyItem>& rows);

// Changes each row by the first modifier that is for it. A value that is no number stays as it is.
void Modify(GarageSheet& sheet, const std::vector<PropertyModifier>& modifiers, bool twoDecimals);

} // namespace GarageFigures

} // namespace Client::UI::Garage
