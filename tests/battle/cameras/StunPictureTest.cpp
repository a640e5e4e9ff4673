/*
 * Runs the glitch pass over a small picture and reads from the shared material what it handed to
 * the shader, once with no effect set and once with strong ones.
 */
#include "battle/cameras/AnalogGlitchRenderPass.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace Client::CustomPPRender {
namespace {

using namespace Engine;

// A white bar on black, upright.
Texture Bar() {
    Texture picture(64, 32);
    picture.Clear(0xFF000000);
    for (int y = 0; y < 32; ++y)
        for (int x = 28; x < 36; ++x)
            picture.Row(y)[x] = 0xFFFFFFFF;
    return picture;
}

bool Same(const Texture& a, const Texture& b) {
    return std::equal(a.Pixels(), a.Pixels() + 64 * 32, b.Pixels());
}

TEST(StunPicture, JittersByItsAmountAndRollsOnWithTheFrames) {
    const auto material = MakePtr<Material>();
    const auto execute = [&](AnalogGlitchRenderPass& pass) {
        Texture picture = Bar();
        pass.Execute(picture, 0.1f, 2);
        return picture;
    };
    AnalogGlitchRenderPass calm(material, {});
    execute(calm);
    EXPECT_EQ(material->GetVector("_ScanLineJitter"), Vector4(0.002f, 1, 0, 0));
    AnalogGlitchRenderPass wild(material,
                                {.verticalJump = 0.5f, .scanLineJitter = 1, .horizontalShake = 0.5f});
    EXPECT_FALSE(Same(execute(wild), Bar()));
    // Full jitter adds 0.05 to the 0.002 that the calm pass had, and brings y from 1 down to 0.
    EXPECT_NEAR(material->GetVector("_ScanLineJitter").x, 0.052f, 1e-6f);
    EXPECT_EQ(material->GetVector("_ScanLineJitter").y, 0);
    EXPECT_FLOAT_EQ(material->GetFloat("_HorizontalShake"), 0.1f);
    execute(wild);
    // The pass sums this up over its runs: each of the two adds 0.1 * 0.5 * 11.3 = 0.565.
    EXPECT_NEAR(material->GetVector("_VerticalJump").y, 2 * 0.1f * 0.5f * 11.3f, 1e-5f);
}

} // namespace
} // namespace Client::CustomPPRender
