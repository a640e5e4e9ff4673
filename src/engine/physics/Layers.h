#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Engine {

// A set of layers, one bit each. Cameras use the same sets as rays.
using LayerMask = std::uint32_t;

// The layers that an object can lie on: one number an object, for physics and cameras. All functions can run
// while compiling, so that a constant with a misspelt name doesn't compile.
namespace Layers {

inline constexpr std::array<std::string_view, 26> kNames{
    "Default",
    // what maps are made of
    "Terrain", "Rock", "Building", "Boundary", "Bridge",
    // volumes that tell who is inside; "Volume" lies outside the set of every shell, ray and camera
    "Trees", "Grass", "Volume",
    // bodies that drive or fall
    "VehiclePhysics", "Wheel",
    // there for rays only
    "TankHull", "ArmorSurface", "TankModule", "TankAimLockLayer", "TankAimingLockLayer", "BuilderArmorLayer",
    "BuildingProtectMask",
    // for cameras only
    "PlayerTank", "Tank", "EnemyTank", "TankOutline", "TankEnemyOutline", "TransparentFX", "HiddenLayer",
    // the volume around a camera, which finds the trees that stand in its way and enters nothing else
    "Camera"};

inline constexpr LayerMask kAll = ~LayerMask(0);

// Throws std::invalid_argument for an unknown name.
constexpr int Number(std::string_view name) {
    for (std::size_t i = 0; i < kNames.size(); ++i)
        if (kNames[i] == name) return static_cast<int>(i);
    throw std::invalid_argument("there is no layer \"" + std::string(name) + "\"");
}

constexpr LayerMask Mask(std::initializer_list<std::string_view> names) {
    LayerMask mask = 0;
    for (const std::string_view name : names)
        mask |= LayerMask(1) << Number(name);
    return mask;
}

constexpr bool Has(LayerMask mask, int layer) { return (mask >> layer & 1) != 0; }

// What wheels roll on, and what else stops a body.
inline constexpr LayerMask kGround = Mask({"Default", "Terrain", "Rock", "Building", "Bridge"});
inline constexpr LayerMask kScenery = kGround | Mask({"Boundary"});
inline constexpr LayerMask kVolumes = Mask({"Trees", "Grass", "Volume"});

// What rays ask for again and again.
inline constexpr LayerMask kSight = Mask({"Terrain", "Rock", "Building", "Boundary", "Default"});
inline constexpr LayerMask kAim =
    Mask({"Terrain", "Rock", "Building", "ArmorSurface", "TankModule", "Default", "BuilderArmorLayer"});
inline constexpr LayerMask kShell = kAim | Mask({"Bridge", "BuildingProtectMask"});
inline constexpr LayerMask kDrivable = Mask({"Terrain", "Bridge"}); // the ground that tanks are set down on

// The layers whose bodies and volumes this one meets. Rays don't ask: they name their layers.
constexpr LayerMask MetBy(int layer) {
    constexpr LayerMask vehicles = Mask({"VehiclePhysics"}), wheels = Mask({"Wheel"});
    if (Has(vehicles, layer)) return kScenery | vehicles | kVolumes;
    if (Has(wheels, layer)) return kGround;
    if (layer == Number("Camera")) return Mask({"Trees"});
    if (layer == Number("Trees")) return vehicles | Mask({"Default", "Camera"});
    if (Has(kVolumes, layer)) return vehicles | Mask({"Default"});
    if (Has(kScenery, layer))
        return kScenery | vehicles | (Has(kGround, layer) ? wheels : 0) |
               (layer == Number("Default") ? kVolumes : 0);
    return 0;
}

} // namespace Layers

} // namespace Engine
