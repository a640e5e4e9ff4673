/*
 * Finds the hull's mesh and tells whether the hull's centre is in the main camera's view.
 */
#include "tank/model/TankHull.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"

namespace Client::Tank {

void TankHull::OnCreate() {
    mesh = Get<Engine::MeshRenderer>();
    GetObject()->ShowBetweenSteps(); // some tanks turn the hull to aim
}

bool TankHull::InCameraView() const {
    const Engine::Ref<Engine::Camera> camera = Engine::Camera::Main(GetWorld());
    // Without a main camera the hull counts as visible.
    if (!camera) return true;
    // Without a mesh the object's origin is tested.
    const Engine::Vector3 center = mesh && mesh->mesh ? mesh->mesh->GetBounds().center : Engine::Vector3(0);
    return camera->Sees(GetObject()->ToWorldPoint(center), 0);
}

} // namespace Client::Tank
