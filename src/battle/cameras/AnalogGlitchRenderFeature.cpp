/*
 * Adds a render pass to the world while the camera manager's glitch switch is on, and takes it out
 * when the switch goes off or the component is disabled. The switch is polled late in the frame,
 * and the pass handle, 0 when nothing is registered, keeps a second pass from being added. The
 * pass's callback captures this component, so the pass must be removed before the component goes.
 */
#include "battle/cameras/AnalogGlitchRenderFeature.h"

#include <algorithm>

#include "battle/cameras/CameraManager.h"
#include "engine/core/EngineLog.h"
#include "engine/draw/RenderWorld.h"

using namespace Engine;

namespace Client::CustomPPRender {

// The pass takes every picture from the graphics card and back, so it exists only while it is needed.
void AnalogGlitchRenderFeature::OnLateFrame() {
    const bool on = CustomCamera::CameraManager::GlobalAnalogGlitch();
    if (on && pass == 0)
        AddRenderPasses();
    else if (!on)
        OnDisable();
}

void AnalogGlitchRenderFeature::OnDisable() {
    if (pass != 0) GetWorld().Part<RenderWorld>().RemovePass(pass);
    pass = 0;
}

void AnalogGlitchRenderFeature::AddRenderPasses() {
    if (!mMat) return EngineLog::Warning("丢失blit材质");
    // The amounts are copied once; later changes to the fields don't reach a pass that already
    // exists.
    if (!scriptablePass)
        scriptablePass.emplace(
            mMat, AnalogGlitchRenderPass::Amounts{verticalJump, scanLineJitter, horizontalShake, colorDrift});
    pass = GetWorld().Part<RenderWorld>().AddPass(renderPassEvent,
                                                  [this](Camera&, Texture& picture) { Draw(picture); });
}

void AnalogGlitchRenderFeature::Draw(Texture& picture) {
    const auto disturb = [&](Texture& target) {
        scriptablePass->Execute(target, GetWorld().FrameSeconds(), GetWorld().Time());
    };
    if (destination == Target::Color) return disturb(picture);
    if (!texture) return;
    // Copies the nearest pixel, scaled to the texture's size: with 1080 picture rows and 540
    // texture rows, row 100 reads row 200.
    for (int y = 0; y < texture->Height(); ++y)
        for (int x = 0; x < texture->Width(); ++x)
            texture->Row(y)[x] =
                picture.Row(y * picture.Height() / texture->Height())[x * picture.Width() / texture->Width()];
    disturb(*texture);
}

} // namespace Client::CustomPPRender
