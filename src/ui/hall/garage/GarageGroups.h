#pragma once

#include <array>
#include <cstdint>

#include "data/records/tanks/TankTypes.h"

namespace Client::UI::Garage {

// How the three groups of a tank's figures are shown.
struct GarageGroup {
    ComponentType part; // its icon and texts stand for the group
    const char* nameKey;
    const char* titleKey; // title of the tip about the next level

    // Finds a group by its TankPackageModule::Type; none for another number.
    static const GarageGroup* Find(std::int32_t type) {
        static constexpr std::array<GarageGroup, 3> groups{{
            {ComponentType::Gun, "L752-fire", "AttackTitle"},
            {ComponentType::Hull, "L753-deffence", "DefenseTitle"},
            {ComponentType::Engine, "L754-speed", "ManeuverTitle"},
        }};
        return type >= 1 && type <= 3 ? &groups[static_cast<std::size_t>(type) - 1] : nullptr;
    }
};

} // namespace Client::UI::Garage
