/*
 * Checks how a fired barrel slides back and returns, and how long a gun's laser is drawn. Both
 * tests build a small world by hand and step it themselves, so the results depend on counted steps
 * and not on a clock.
 */
#include "engine/core/EngineLog.h"
#include "engine/physics/BoxCollider.h"
#include "engine/scene/World.h"
#include "fixtures/TestTank.h"
#include "tank/fire/CannonLaser.h"
#include "tank/fire/LauncherBase.h"
#include "tank/fire/Recoil_Brake_CS.h"

namespace Client::Tank {
namespace {

using namespace Engine;

TEST(Barrel, SlidesBackOnceAndRestsWhereItWas) {
    World world;
    const Ref<Object> barrel = world.Create("Barrel");
    barrel->SetLocalPosition({1, 2, 3});
    const auto recoil = barrel->Add<Recoil_Brake_CS>();
    const auto other = world.Create("Other")->Add<Recoil_Brake_CS>();
    other->Barrel_Type = 2;
    world.Step();
    const auto depth = [&] { return 3 - barrel->LocalPosition().z; };

    recoil->Fire_Linkage(1);
    other->Fire_Linkage(1);
    for (int i = 0; i < 6; ++i)
        world.Step();
    EXPECT_NEAR(depth(), 0.4f, 0.01f) << "a fifth of the time";
    recoil->Fire_Linkage(1); // changes nothing
    // Had the second call started the recoil over at step 6, the barrel would still be on its way
    // at step 32, where it has to rest exactly.
    for (int i = 0; i < 12; ++i)
        world.Step();
    EXPECT_GT(depth(), 0.01f);
    EXPECT_LT(depth(), 0.3f);
    for (int i = 0; i < 14; ++i)
        world.Step();
    EXPECT_EQ(barrel->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(other->GetObject()->LocalPosition(), Vector3(0));
    recoil->Fire_Linkage(1);
    world.Step();
    world.Step();
    EXPECT_GT(depth(), 0) << "the next shot";
}

TEST(Barrel, LaserEndsOnWhatItMeets) {
    const GameAssets assets;
    World world;
    const Ref<Object> gun = world.Create("Gun"), muzzle = world.Create("[weapon]");
    muzzle->SetParent(gun);
    muzzle->SetLocalPosition({0, 0, 3});
    gun->Add<LauncherBase>()->WeaponPoints = {muzzle};
    const auto laser = gun->Add<CannonLaser>();
    // Steps the world before it reads the length, so that the laser can take in what was added
    // since the last call.
    const auto reach = [&] {
        world.Step();
        return muzzle->Descendant("line")->Get<ParticleSystem>()->lengthScale;
    };
    laser->Show(true);
    EXPECT_EQ(reach(), -300);
    AddBox(world, "Rock", {0, 0, 24}, {2, 2, 2});
    // The muzzle is at 3 and the near face of the rock at 24 - 1 = 23, which leaves 20. The length
    // is negative, as with the 300 of a free laser.
    EXPECT_NEAR(reach(), -20, 0.01f);
    laser->Show(false);
    EXPECT_FALSE(muzzle->ChildByName("P_jiguang_red")->IsActive());
}

} // namespace
} // namespace Client::Tank
