#pragma once

#include "engine/physics/Contact.h"
#include "engine/scene/Component.h"

namespace Client::CustomCamera {

// On the battle's camera: makes the leaves that it is in see-through.
class CameraTreeDetector : public Engine::Component, public Engine::TriggerListener {
public:
    struct Constants {
        static constexpr const char* LeavesShader = "Shader Graphs/Leaves";
    };

    void OnTriggerEnter(Engine::Ref<Engine::Collider> other) override;
    void OnTriggerExit(Engine::Ref<Engine::Collider> other) override;
};

} // namespace Client::CustomCamera
