// The templates of tanks and their range, as later parts of the game find them.

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/templates/Template.h"
#include "fixtures/Paths.h"
#include "fixtures/TestTank.h"

using namespace Engine;

namespace {

class RangeScene : public testing::TestWithParam<const char*> {
protected:
    RangeScene() {
        Folders::Install({ProjectDir() / "assets", folder / "data", folder / "scratch"});
        Template::ForgetAll();
        ReadScenesFromFiles(world);
        world.GetScenes().Load("Range");
        world.Step();
    }
    ~RangeScene() override { Template::ForgetAll(); }

    // The template with the drive rules on it.
    Ref<TestTank> Place(const char* path, const Vector3& place) {
        const Ref<Object> root = Instantiate(Template::Load(path), place, kNoRotation);
        const Ref<TestTank> tank = root->Add<TestTank>();
        tank->gear.body = root->Get<Body>();
        for (const Ref<Wheel>& wheel : root->GetAllInChildren<Wheel>())
            (wheel->GetObject()->Name().starts_with("Left") ? tank->gear.leftWheels : tank->gear.rightWheels)
                .push_back(wheel);
        if (tank->gear.leftWheels.size() == 3)
            tank->gear.steerWheels = {tank->gear.leftWheels.back(), tank->gear.rightWheels.back()};
        tank->gear.boxLength = root->ChildByName("PhysicsCollider")->Get<BoxCollider>()->Size().z;
        tank->gear.turnLength = root->ChildByName("HullCollider")->Get<BoxCollider>()->Size().z;
        SetDriveProperties(tank->state, tank->gear, kTankLimit, kTankBackLimit, 735000, 40,
                           32 / 3.6f * 0.7f / 4);
        return tank;
    }
    void Run(float seconds) {
        for (float time = 0; time < seconds; time += kPhysicsStep)
            world.Step(kPhysicsStep);
    }

    TemporaryFolder folder;
    LogCapture log;
    World world;
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Tanks, RangeScene, testing::Values("Tanks/Tracked", "Tanks/Steered"));

TEST_P(RangeScene, HasAllThatATankMustMaster) {
    const char* const ramps[] = {"Six", "Fifteen", "Thirty"};
    const float degrees[] = {6, 15, 30};
    for (int i = 0; i < 3; ++i) {
        const Ref<Object> ramp = world.Find(ramps[i]);
        ASSERT_TRUE(ramp) << ramps[i];
        const auto ground = world.Part<Physics>().Ray(ramp->Position() + kUp * 50.0f, -kUp, 100,
                                                      Layers::Mask({"Terrain"}), Triggers::Ignore);
        ASSERT_TRUE(ground);
        EXPECT_NEAR(Angle(ground->normal, kUp), degrees[i], 0.1f);
        EXPECT_LT(ground->normal.z, 0);

        const Ref<TestTank> tank = Place(GetParam(), {ramp->Position().x, 0.1f, ramp->Position().z - 21});
        Run(1);
        EXPECT_NEAR(tank->gear.body->Position().y, 0, 0.15f) << "wheels stand on the ground";
        tank->Input(0, 1);
        Run(5);
        EXPECT_GT(tank->gear.body->Position().y, 0.7f);
        tank->GetObject()->Destroy();
    }
    EXPECT_TRUE(world.Part<Navigation>().Sample({60, 0, 6}, 2)) << "the bridge";
    EXPECT_FALSE(world.Part<Navigation>().Sample({45, 0, -30}, 2)) << "the wall";

    const Ref<TestTank> tank = Place(GetParam(), {90, 3, 60});
    tank->GetObject()->GetInChildren<NavObstacle>()->SetEnabled(false);
    Run(1);
    tank->Input(0, -1);
    Run(8);
    EXPECT_NEAR(tank->gear.body->Position().y, 0, 0.3f) << "off the drop";
    EXPECT_GT(tank->GetObject()->Up().y, 0.99f);
    EXPECT_TRUE(log.Lines(LogChannel::Error).empty());
}
