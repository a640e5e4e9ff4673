#pragma once

#include "engine/draw/Skidmarks.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Component.h"

namespace Client::Tank {
class GameTank;
}

// Leaves marks on the ground behind a wheel of the physics, on whose object it sits.
class TankWheelSkid : public Engine::Component {
public:
    // One renderer serves all wheels of a tank.
    void SetSkidmarks(const Engine::Ref<Engine::Skidmarks>& marks);

protected:
    void OnCreate() override;
    void OnPicture() override;

private:
    float wheelWidth = 0.55f;
    Engine::Ref<Engine::Skidmarks> skidmarksController;
    Engine::Ref<Engine::Wheel> wheelCollider;
    Engine::Ref<Client::Tank::GameTank> tank;
    int lastIndex = -1; // of the strip that is being drawn
};
