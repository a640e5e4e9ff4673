/*
 * Checks how a world keeps account of its sounds as its time passes, without mixing anything. The
 * fixture names two sounds in a bank, a click of half a second and a loop of two seconds, and Pass
 * moves the world's clock. The tests then ask the sounds what is playing, how loud and for how
 * long. Nothing ends by real time, so the numbers can be worked out by hand.
 */
#include "engine/sound/Sounds.h"

#include <stdexcept>

using namespace Engine;

namespace {

class Sounding : public testing::Test {
protected:
    Sounding() { sounds.AddBank("7 UI_Click 0.5 Ui\n8 Engine_02 2 Battle # a loop\n"); }
    void Pass(float seconds) { world.Step(seconds); }

    World world;
    Sounds& sounds = world.Part<Sounds>();
};

} // namespace

TEST_F(Sounding, ASoundPlaysForItsLengthAfterItsDelay) {
    const Ptr<Sound> click = sounds.Play("UI_Click", 0.8f, 2, 1);
    ASSERT_TRUE(click);
    // The bus is changed after the sound began and still counts: 0.8 * 0.5 = 0.4.
    sounds.SetBusVolume("Ui", 0.5f);
    EXPECT_FLOAT_EQ(click->Loudness(), 0.4f);
    // The sound ends at 1 + 0.5 / 2 = 1.25 s, between the checks at 1.2 and 1.3.
    Pass(1.2f);
    EXPECT_TRUE(sounds.IsPlaying("UI_Click")) << "at twice the pitch it takes 0.25 s";
    Pass(0.1f);
    EXPECT_FALSE(sounds.IsPlaying("UI_Click"));
    EXPECT_TRUE(sounds.Playing().empty());
    EXPECT_FALSE(sounds.Play("Unknown"));
    EXPECT_FALSE(sounds.PlayAt(99, {}));
}

TEST_F(Sounding, WhatBeginsTwiceAtOneTimeAndPlaceIsHeardOnce) {
    sounds.Play("UI_Click", 0.5f);
    sounds.Play("UI_Click", 0.8f);
    ASSERT_EQ(sounds.Playing().size(), 1u);
    EXPECT_FLOAT_EQ(sounds.Playing()[0]->Loudness(), 0.8f) << "as loud as the louder one";
    sounds.Play("UI_Click", 1, 1, 0.1f);
    sounds.PlayAt("UI_Click", {100, 0, 0});
    // Half a metre aside is the same place, so this one joins the one before. The one at 20 metres
    // is counted separately.
    sounds.PlayAt("UI_Click", {100, 0, 0.5f});
    sounds.PlayAt("UI_Click", {100, 0, 20});
    EXPECT_EQ(sounds.Playing().size(), 4u) << "later, and at two places";
    // 0.02 s later is another time, so the same click counts anew.
    Pass(0.02f);
    sounds.Play("UI_Click");
    EXPECT_EQ(sounds.Playing().size(), 5u);
}

TEST_F(Sounding, ALoopGoesOnUntilItsRoundEndsOrItIsReleased) {
    const Ptr<Sound> engine = sounds.Grab(8);
    EXPECT_FALSE(engine->IsPlaying());
    engine->SetLoop(true);
    engine->Play();
    // Three seconds are one and a half rounds of the two-second clip, so one second of it is left.
    Pass(3);
    engine->SetPitch(0.5f);
    engine->SetLoop(false);
    EXPECT_NEAR(engine->Remaining(), 2, 1e-4) << "one second of the clip at half the pitch";

    engine->SetLoop(true);
    engine->Release();
    EXPECT_FALSE(engine->IsPlaying());
    // A released sound can't be started again, and the call does no harm.
    engine->Play();
    EXPECT_FALSE(engine->IsPlaying());
}

TEST_F(Sounding, AFollowingSoundStaysWhereItsObjectWas) {
    const Ref<Object> tank = world.Create("Tank");
    tank->SetPosition({1, 2, 3});
    const Ptr<Sound> engine = sounds.Grab("Engine_02");
    engine->Follow(tank);
    EXPECT_EQ(engine->Place(), Vector3(1, 2, 3));
    tank->DestroyNow();
    EXPECT_EQ(engine->Place(), Vector3(1, 2, 3));
}

TEST_F(Sounding, MusicFadesIntoItsNextPlaylist) {
    MusicPlayer& music = sounds.Music("Bgm");
    EXPECT_EQ(&music, &sounds.Music("Bgm"));
    music.SetVolume(0.5f);
    // The bank has no Main, so the fade runs on the player's own account.
    music.Switch("Main", 4);
    EXPECT_EQ(music.Loudness(), 0) << "it isn't playing yet";
    music.Play();
    // Half of the four seconds gives half of the volume: 0.5 * 0.5 = 0.25.
    Pass(2);
    EXPECT_NEAR(music.Loudness(), 0.25f, 1e-4f);
    Pass(2);
    EXPECT_FLOAT_EQ(music.Loudness(), 0.5f);
}

TEST_F(Sounding, ABankNamesTheLineOfAFault) {
    // The fault stands on the second line each time, after an empty line or a comment, so those
    // must be counted too.
    for (const char* const fault : {"\n1 Name\n", "#\n1 Name 0 Ui\n", "\nx Name 1 Ui\n"}) {
        try {
            sounds.AddBank(fault);
            ADD_FAILURE() << fault;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::StartsWith("2: ")) << fault;
        }
    }
}
