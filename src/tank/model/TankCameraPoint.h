#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// Where the camera hangs on a tank. Two of its children say how high and how far away it is.
class TankCameraPoint : public Engine::Component {
public:
    float NormalHeight() const;
    float NormalDistance() const;
    float SniperHeight() const;
    float SniperDistance() const;

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Object> Normalpoint, Sniperpoint; // children of these names
};

} // namespace Client::Tank

using Client::Tank::TankCameraPoint;
