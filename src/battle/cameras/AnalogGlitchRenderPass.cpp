/*
 * Turns the four amounts and the time into parameters of the material and applies it to the
 * picture; only the roll is carried over from call to call.
 */
#include "battle/cameras/AnalogGlitchRenderPass.h"

#include <algorithm>

#include "engine/draw/PictureEffects.h"

namespace Client::CustomPPRender {

AnalogGlitchRenderPass::AnalogGlitchRenderPass(Ptr<Engine::Material> material, const Amounts& amounts)
    : mMat(std::move(material)),
      amounts(amounts) {}

void AnalogGlitchRenderPass::Execute(Engine::Texture& picture, float frameSeconds, double time) {
    const auto& [jump, jitter, shake, drift] = amounts;
    // Summed up frame by frame: at a jump of 0.5, a frame of 0.02 s adds 0.113.
    verticalJumpTime += frameSeconds * jump * 11.3f;
    // A jitter of 0.5 gives 0.00825 and 0.4; from about 0.83 upwards the second value stays 0.
    mMat->SetVector("_ScanLineJitter", {0.002f + jitter * jitter * jitter * 0.05f,
                                        std::clamp(1 - 1.2f * jitter, 0.0f, 1.0f), 0, 0});
    mMat->SetVector("_VerticalJump", {jump, verticalJumpTime, 0, 0});
    mMat->SetFloat("_HorizontalShake", shake * 0.2f);
    mMat->SetVector("_ColorDrift", {drift * 0.04f, static_cast<float>(time * 606.11), 0, 0});
    Engine::PictureEffects::Apply(picture, *mMat);
}

} // namespace Client::CustomPPRender
