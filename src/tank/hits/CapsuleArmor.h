#pragma once

#include "tank/hits/ArmorBase.h"

namespace Client::Tank {

// The armour of a summoned object: the same from all sides.
class CapsuleArmor : public ArmorBase {
public:
    TankArmorSurface* GetHitArmorSurface(int /*triangle*/) override { return &ArmorSurfaces.front(); }

protected:
    void OnCreate() override { ArmorSurfaces = {{.Type = ArmorDirection::Front}}; }
};

} // namespace Client::Tank

using Client::Tank::CapsuleArmor;
