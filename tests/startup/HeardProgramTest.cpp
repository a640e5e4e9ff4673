/*
 * Runs the whole program twice, first with the usual settings and then with quiet music and no
 * effects, and measures the sound that each run writes. Both use the same file, so the first has
 * to be read before the second starts.
 */
#include "fixtures/Hearing.h"
#include "foundation/prefs/PreferenceKey.h"
#include "startup/fixture/WholeProgram.h"

TEST_F(WholeProgram, ButtonsAndTheHallsMusicAreHeardAsLoudAsTheSettingsSay) {
    const TemporaryFolder folder;
    const auto options = [&](const char* buttons) {
        std::vector<std::string> all = Options(buttons);
        all.insert(all.end(), {"--sound", folder / "heard.wav"});
        return all;
    };
    ClientProgram client(options("accepted,enter,battle"));
    // Ends the run. The next one has quiet music and no effects.
    const auto heard = [&] {
        EXPECT_TRUE(client.WaitFor("Pressed all")) << client.Log();
        client.ChangePreferences([](Engine::Preferences& stored) {
            stored.SetFloat(PreferenceKey::MusicValume, 0.1f);
            stored.SetFloat(PreferenceKey::AudioValume, 0);
        });
        // Read only now that the run has ended, when the file is complete.
        return Heard::Read(folder / "heard.wav");
    };

    const Heard usual = heard();
    // Begins at the first sound, so the silence before the click doesn't matter.
    const Heard first = usual.Between(usual.Start(), usual.Start() + 0.1);
    EXPECT_GT(first.Peak(), 0.08f) << "a click";
    EXPECT_LT(first.End(), 0.08) << "a click";
    EXPECT_THAT(client.Log(), testing::Not(testing::HasSubstr("video error")));

    client.Restart(options("enter,battle,3"));
    const Heard quiet = heard();
    EXPECT_GT(quiet.Between(quiet.Seconds() - 0.5, quiet.Seconds()).Level(), 0.001f) << "the music";
    EXPECT_LT(quiet.Peak(), 0.03f);
}
