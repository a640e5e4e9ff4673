#pragma once

#include <optional>

#include "battle/cameras/AnalogGlitchRenderPass.h"
#include "engine/scene/Component.h"

namespace Client::CustomPPRender {

// Disturbs what all cameras see while CameraManager's switch is on, that is, while the player is stunned.
class AnalogGlitchRenderFeature : public Engine::Component {
public:
    enum class Target {
        Color,   // the camera's own picture
        Texture, // a copy of it; the camera's own stays clear
    };

protected:
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void AddRenderPasses();
    void Draw(Engine::Texture& picture);

    // Set by the scene.
    int renderPassEvent = 400; // its place among the passes
    Ptr<Engine::Material> mMat;
    Target destination = Target::Color;
    Ptr<Engine::Texture> texture; // for the copy, which takes its size
    float verticalJump = 0, scanLineJitter = 0, horizontalShake = 0, colorDrift = 0;

    std::optional<AnalogGlitchRenderPass> scriptablePass; // keeps its phases between two stuns
    int pass = 0;                                         // 0 while there is nothing to draw
};

} // namespace Client::CustomPPRender
