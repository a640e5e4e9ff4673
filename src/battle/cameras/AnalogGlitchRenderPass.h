#pragma once

#include "engine/core/Ptr.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

namespace Client::CustomPPRender {

// Draws a picture as a badly tuned television would: lines jitter sideways, the whole picture rolls and
// shakes, and its colours drift apart. The amounts go from 0 to 1 and never change; the picture rolls on from
// one call to the next.
class AnalogGlitchRenderPass {
public:
    struct Amounts {
        float verticalJump = 0, scanLineJitter = 0, horizontalShake = 0, colorDrift = 0;
    };

    AnalogGlitchRenderPass(Ptr<Engine::Material> material, const Amounts& amounts);

    // The time is the world's, both in seconds.
    void Execute(Engine::Texture& picture, float frameSeconds, double time);

private:
    Ptr<Engine::Material> mMat;
    Amounts amounts;
    float verticalJumpTime = 0;
};

} // namespace Client::CustomPPRender
