#pragma once

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Client::Tank {

// On the mesh of a hull: tells whether it is on the screen, so that others can skip work for tanks that
// nobody sees.
class TankHull : public Engine::Component {
public:
    bool InCameraView() const; // true without a camera

protected:
    void OnCreate() override;
    void OnStart() override { HotfixHook(); }

private:
    void HotfixHook() {}

    Engine::Ref<Engine::MeshRenderer> mesh;
};

} // namespace Client::Tank

using Client::Tank::TankHull;
