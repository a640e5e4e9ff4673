#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/records/IntTuple.h"

namespace Client::UI::Garage {

// A row of a tank's figures. The value is a text: to compare or change it, its number is read again.
struct UIPropertyItem {
    const std::string& KeyValue() const { return Value; }

    std::string KeyName;
    std::string Value;
    std::int32_t Type = 0; // the part that has the property, a ComponentType
    std::string Unit;
    std::int32_t LargeSmall = 0; // not 0: a smaller value is better
    std::int32_t Order = 0;
    std::int32_t PropertyId = 0; // a TankPropertyId; 0 for a kind of shell
};

// One of the three groups of a tank's sheet: attack, defence, manoeuvre.
struct UIGarageInfo {
    std::int32_t TypeName = 0; // a TankPackageModule::Type
    std::string TrueName;      // name and value of the group's key property
    std::string KeyValue;
    std::vector<UIPropertyItem> ListPropertyItem;
    IntTuple DefaultProperty; // the part and the id of that property
};

using GarageSheet = std::vector<UIGarageInfo>; // attack, defence, manoeuvre

} // namespace Client::UI::Garage
