/*
 * Checks the engine sound of a tank: its volume and pitch follow the speed, and there is one at a
 * time, which ends with the tank. The tests drive by setting the velocity and then look among the
 * playing sounds for clips whose name starts with "Engine_".
 */
#include "tank/effects/TankEngineSoundController.h"

#include "engine/sound/Sounds.h"
#include "fixtures/BattleFieldTest.h"
#include "tank/drive/DriveEngineBaseController.h"

namespace Client::Tank {
namespace {

using namespace Engine;

class EngineSound : public BattleFieldTest {
protected:
    // The engine sounds that are playing.
    std::vector<Ptr<Sound>> Engines() {
        std::vector<Ptr<Sound>> found = field.world.Part<Sounds>().Playing();
        std::erase_if(found, [](const auto& sound) { return !sound->Clip().name.starts_with("Engine_"); });
        return found;
    }
    void Drive(float share, int frames) {
        for (int i = 0; i < frames; ++i) {
            // Set again before each frame, so that the physics can't slow the tank between two
            // frames. A share of 1 is its top speed.
            tank->Rigid()->SetVelocity({0, 0, share * tank->Engine()->MaxSpeed()});
            field.Frame();
        }
    }

    BattleField field{{{1, 1, 2000}}};
    const Ref<GameTank> tank = field.Place(1, {300, 0, 300});
};

TEST_F(EngineSound, RisesWithTheSpeed) {
    Drive(0, 3);
    ASSERT_EQ(Engines().size(), 1u);
    const Ptr<Sound> engine = Engines().front();
    EXPECT_NEAR(engine->Volume(), 0.2f, 0.01f);
    EXPECT_NEAR(engine->Pitch(), 1, 0.01f);
    Drive(1, 6); // half the way: 0.04 of the rate a frame
    EXPECT_NEAR(engine->Pitch(), 1.24f, 0.03f);
    // After 18 frames, 0.04 a frame would give a pitch of 1.72, so this also checks that it stops
    // at 1.5, reached in about 13 frames.
    Drive(1, 12);
    EXPECT_NEAR(engine->Volume(), 0.6f, 0.04f);
    EXPECT_NEAR(engine->Pitch(), 1.5f, 0.05f);
}

TEST_F(EngineSound, IsOneAtATimeAndEndsWithTheTank) {
    Drive(0, 2);
    const auto sound = tank->GetObject()->GetInChildren<TankEngineSoundController>();
    sound->ReplaceEngineSound("Engine_02");
    ASSERT_EQ(Engines().size(), 1u);
    EXPECT_EQ(Engines().front()->Clip().name, "Engine_02");
    sound->RecoverEngnineSound();
    Drive(0, 2);
    ASSERT_EQ(Engines().size(), 1u);
    EXPECT_EQ(Engines().front()->Clip().name, "Engine_01");

    // Hiding only silences the sound: it is still found among the playing ones, and showing the
    // tank again must not start a second one beside it.
    tank->GetObject()->SetActive(false);
    EXPECT_EQ(Engines().front()->Loudness(), 0) << "a hidden tank is silent";
    tank->GetObject()->SetActive(true);
    Drive(0, 1);
    EXPECT_EQ(Engines().size(), 1u);
    EXPECT_GT(Engines().front()->Loudness(), 0);
    tank->GetObject()->DestroyNow();
    EXPECT_TRUE(Engines().empty());
}

} // namespace
} // namespace Client::Tank
