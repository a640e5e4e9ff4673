/*
 * Creates each of the three halls in turn under one turntable, checks its light, backdrop and size
 * in triangles, and destroys it again before the next. An unknown key has to give no hall and an
 * error in the log.
 */
#include "engine/draw/Light.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RenderWorld.h"
#include "fixtures/InterfaceStage.h"
#include "ui/hall/MainStage.h"

namespace {

using namespace Engine;
using Client::UI::MainStage;

TEST(Halls, BringLightAndBackdropAndLeaveNothingBehind) {
    InterfaceStage stage;
    const Ref<Object> turntable = stage.world.Create("Stage");
    for (const char* const key : {"SnowStation", "RustHarbor", "AmberSteppe"}) {
        SCOPED_TRACE(key);
        // Read anew for each hall, so that the change has to come from this one and not from the
        // one before.
        const Color before = stage.world.Part<RenderWorld>().ambientSky;
        const Ref<MainStage> hall = MainStage::Create3DStage(key, turntable);
        ASSERT_TRUE(hall);
        EXPECT_EQ(hall->Keyname(), key);
        EXPECT_TRUE(hall->BackgroundBg());
        EXPECT_NE(stage.world.Part<RenderWorld>().ambientSky, before);
        EXPECT_EQ(turntable->ChildCount(), 2) << "the light stands beside the hall";
        EXPECT_EQ(turntable->GetAllInChildren<Light>().size(), 1u);
        int triangles = 0;
        for (const auto& seen : hall->GetObject()->GetAllInChildren<MeshRenderer>())
            triangles += seen->mesh ? seen->mesh->TriangleCount() : 0;
        EXPECT_GT(triangles, 500);
        EXPECT_LT(triangles, 10'000);
        hall->DestroySelf();
        // The children are counted after a step, by when the hall and its light have to be gone.
        stage.Step();
        EXPECT_EQ(turntable->ChildCount(), 0);
    }
    // This has to stay before the unknown key, which fills the same log.
    EXPECT_TRUE(stage.log.Lines(LogChannel::Error).empty());
    EXPECT_FALSE(MainStage::Create3DStage("Moon", turntable));
    EXPECT_FALSE(stage.log.Lines(LogChannel::Error).empty());
}

} // namespace
