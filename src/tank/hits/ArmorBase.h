#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "tank/hits/TankArmorSurface.h"

namespace Client::Tank {

// Armour in the scene, on every object that a shell can strike. It finds the struck face by its triangle.
class ArmorBase : public Engine::Component {
public:
    // The part of the tank that it belongs to.
    enum class ArmorType { body = 0, turret = 1 };

    virtual TankArmorSurface* GetHitArmorSurface(int /*triangle*/) { return nullptr; }
    virtual void SetMeshColor() {}     // paints the armour display by the faces' thicknesses
    virtual void SetTestMeshColor() {} // the same against a shell that goes through nothing
    bool IsHull() const { return type == ArmorType::body; }

    ArmorType type{};
    std::vector<TankArmorSurface> ArmorSurfaces; // in the order of the triangles
};

} // namespace Client::Tank

using Client::Tank::ArmorBase;
