/*
 * Builds tank models in worlds of their own, apart from the fixture's battle, and checks what
 * comes of it. Models that are asked for asynchronously arrive through a callback, which needs the
 * world to be stepped; the tests step it three times before they look. One test goes on to drive
 * such a model, one asks for models that don't exist, and the last moves a hull around a camera to
 * find where it counts as in view.
 */
#include "engine/draw/Camera.h"
#include "engine/templates/Template.h"
#include "fixtures/BattleFieldTest.h"
#include "tank/drive/TankDriveEngineController.h"
#include "tank/model/TankHull.h"
#include "tank/model/TankModelBuilder.h"

using namespace Client::Tank;
using namespace Engine;

class TankModelTest : public BattleFieldTest {};

TEST_F(TankModelTest, MenusShowWhatFights) {
    World world; // no battle here
    TankModelBuilder::Model later;
    const Ref<Object> host = world.Create("panel");
    const Ref<Component> panel = host->Add<Camera>();
    TankModelBuilder::AsyncCreateTank(*panel, 2303, 12, 0, {1, 2, 3}, FromEuler({0, 90, 0}),
                                      [&](const auto& model) { later = model; });
    // The callback may not run within the call itself; the model comes with the steps below.
    EXPECT_FALSE(later);
    for (int i = 0; i < 3; ++i)
        world.Step();
    ASSERT_TRUE(later);
    EXPECT_EQ(later->Get<GameTank>()->ProtoKeyname, "Harrow");
    const Ref<Object> turret = later->Descendant("[TurretAxis]")->Child(0);
    ASSERT_TRUE(turret && turret->Descendant("[CannonAxis]")->ChildCount() == 1);

    // The hall's demo run: it drives without a battle.
    const Ref<Object> floor = world.Create("floor");
    floor->SetPosition({0, -1, 0});
    // A box 2 high with its middle at -1 has its top at height 0, so the tank starts 0.2 above the
    // floor.
    floor->Add<BoxCollider>()->SetSize({100, 2, 100});
    later->SetPosition({0, 0.2f, -20});
    later->SetEuler(Vector3(0));
    const auto drive = later->Get<TankDriveEngineController>();
    drive->ApplyProperties(10, 5, 700'000, 20, 3);
    drive->SetValues(0, 1);
    for (int i = 0; i < 60; ++i)
        world.Step();
    // In 60 steps from z -20 it has to get more than 2 forward.
    EXPECT_GT(later->Position().z, -18);
}

TEST_F(TankModelTest, SaysWhichModelIsMissing) {
    World world;
    // A copy of a real tank's data, so that the name alone is what can't be found.
    SubTankPrototype tank = *ConfigManager::Instance()->GetItem(2000).As<TankPrototype>()->GetSubTank(1);
    EXPECT_FALSE(TankModelBuilder::CreateTankModel("Nobody", tank, Vector3(0), kNoRotation));
    EXPECT_TRUE(log.Contains("path: Nobody/Hulls/Hull/Prefab/Hull not found"));

    // Whoever waits for a model hears that there is none.
    const Ref<Component> panel = world.Create("panel")->Add<Camera>();
    int answers = 0;
    // A model adds 100 and an empty answer adds 1. The 2 below thus means that both callers were
    // answered, once each and without a model; a single model would bring the sum to 100 or more.
    const auto count = [&](const auto& model) { answers += model ? 100 : 1; };
    TankModelBuilder::CreateAsynchronousTankModel(*panel, "Nobody", MakePtr<SubTankPrototype>(tank),
                                                  Vector3(0), kNoRotation, count);
    TankModelBuilder::AsyncCreateTank(*panel, 4711, 1, 0, Vector3(0), kNoRotation, count);
    for (int i = 0; i < 3; ++i)
        world.Step();
    EXPECT_EQ(answers, 2);
    EXPECT_TRUE(log.Contains("There is no tank 4711"));
}

TEST_F(TankModelTest, AHullIsInViewWhenItsMiddleIs) {
    World world;
    const Ref<Object> hull = world.Create("hull");
    hull->Add<MeshRenderer>()->mesh = Mesh::Find("box");
    const Ref<TankHull> tested = hull->Add<TankHull>();
    hull->SetPosition({0, 0, -50});
    // Without a camera the hull counts as in view wherever it stands.
    EXPECT_TRUE(tested->InCameraView()); // there is no camera
    const Ref<Object> eye = world.Create("eye");
    eye->SetTag("MainCamera");
    eye->Add<Camera>()->fieldOfView = 90;
    // Half of a 90 degree view is 45 degrees, so at distance 10 the picture reaches 10 up and 10
    // times the aspect sideways. With an aspect of 1.5 the edge is at 15, and the hull is tried at
    // 14.9 and 15.1.
    const float edge = 10 * eye->Get<Camera>()->Aspect();
    for (const auto& [place, isSeen] : {std::pair(Vector3(0, 0, 10), true),
                                        {Vector3(edge - 0.1f, 0, 10), true},
                                        {Vector3(edge + 0.1f, 0, 10), false},
                                        {Vector3(0, 0, -10), false}}) {
        hull->SetPosition(place);
        EXPECT_EQ(tested->InCameraView(), isSeen) << place.x << " " << place.z;
    }
}
