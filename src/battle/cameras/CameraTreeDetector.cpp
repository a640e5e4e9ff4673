/*
 * Fades a tree's leaves to an alpha of 0.3 when its collider enters the trigger and back to 1 when
 * it leaves.
 */
#include "battle/cameras/CameraTreeDetector.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Object.h"

namespace Client::CustomCamera {

namespace {

// Changes this tree alone, though others share its material.
void SetLeavesAlpha(const Engine::Ref<Engine::Collider>& tree, float alpha) {
    // The shader is checked on the shared material first, so that OwnMaterial is called for leaves
    // alone.
    const auto renderer = tree ? tree->Get<Engine::MeshRenderer>() : nullptr;
    if (renderer && renderer->material &&
        renderer->material->shader == CameraTreeDetector::Constants::LeavesShader)
        renderer->OwnMaterial().SetFloat("_Alpha", alpha);
}

} // namespace

void CameraTreeDetector::OnTriggerEnter(Engine::Ref<Engine::Collider> other) { SetLeavesAlpha(other, 0.3f); }
void CameraTreeDetector::OnTriggerExit(Engine::Ref<Engine::Collider> other) { SetLeavesAlpha(other, 1); }

} // namespace Client::CustomCamera
