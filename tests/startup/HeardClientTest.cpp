/*
 * Measures how loud the client is. Two tests drive a whole client by touches and listen to its
 * world through Hearing; the third lets the program write a sound file and reads it back.
 */
#include "engine/sound/Sounds.h"
#include "engine/window/Program.h"
#include "fixtures/Hearing.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/WholeClient.h"
#include "foundation/effects/GameSoundManager.h"
#include "foundation/prefs/PreferenceKey.h"
#include "program/channels/SignIn.h"

TEST(HeardClient, ButtonsAndTheHallsMusicAreAsLoudAsTheSettingsSay) {
    WholeClient game;
    const auto tap = [&] {
        game.Play("tap accepted");
        return Hearing(game.World()).Listen(0.3);
    };
    const auto hall = [&] {
        game.EnterHall();
        // Only the last of the four seconds is measured, which leaves out the short sounds on the
        // way in.
        return Hearing(game.World()).Listen(4).Between(3, 4).Level();
    };
    const Heard click = tap();
    EXPECT_GT(click.Peak(), 0.08f);
    EXPECT_LT(click.End() - click.Start(), 0.08);
    const float usual = hall();
    EXPECT_GT(usual, 0.005f);

    game.preferences.SetFloat(PreferenceKey::MusicValume, 0.1f);
    game.preferences.SetFloat(PreferenceKey::AudioValume, 0);
    // The new settings are tried on a restarted client, which has to read them from the
    // preferences.
    game.Restart();
    EXPECT_EQ(tap().Peak(), 0);
    const float quiet = hall();
    EXPECT_GT(quiet, 0);
    // A loose bound for a setting of 0.1.
    EXPECT_LT(quiet, usual / 3);
}

TEST(HeardClient, WhoIsSentFromABattleToTheSignInLeavesItsMusicBehind) {
    WholeClient game;
    game.EnterHall();
    Client::GameSoundManager::Instance().SwitchBGM("Battle-101", 0);
    EXPECT_GT(Hearing(game.World()).Listen(1).Peak(), 0.01f);
    Client::SDK::SignIn::Restart();
    // The two seconds give the battle's music time to end before silence is demanded.
    game.Play("wait accepted \n wait 2");
    EXPECT_EQ(Hearing(game.World()).Listen(0.5).Peak(), 0);
}

TEST(HeardClient, WritesWhatItPlaysIntoAFileThatIsAsLongAsTheRun) {
    InterfaceStage stage;
    stage.world.Part<Engine::Sounds>().Play("UI_Error");
    Engine::ProgramOptions options{.headless = true, .frames = 6};
    options.sound = stage.folder / "heard.wav";
    Engine::RunProgram(stage.world, options, "");
    const Heard heard = Heard::Read(options.sound);
    EXPECT_NEAR(heard.Seconds(), stage.world.RealTime(), 0.001);
    EXPECT_GT(heard.Peak(), 0.01f);
}
