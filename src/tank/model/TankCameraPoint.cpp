/*
 * Reads camera heights and distances from two child objects, which OnCreate looks up once, so the
 * getters need it to have run.
 */
#include "tank/model/TankCameraPoint.h"

#include <cmath>

#include "engine/scene/Object.h"

namespace Client::Tank {

void TankCameraPoint::OnCreate() {
    Normalpoint = GetObject()->ChildByName("Normalpoint");
    Sniperpoint = GetObject()->ChildByName("Sniperpoint");
}

float TankCameraPoint::NormalHeight() const { return Normalpoint->LocalPosition().y; }
// The sign is dropped: a z of -12 gives a distance of 12.
float TankCameraPoint::NormalDistance() const { return std::abs(Normalpoint->LocalPosition().z); }
float TankCameraPoint::SniperHeight() const { return Sniperpoint->LocalPosition().y; }
float TankCameraPoint::SniperDistance() const { return std::abs(Sniperpoint->LocalPosition().z); }

} // namespace Client::Tank
