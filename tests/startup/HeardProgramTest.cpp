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
    ClientProgram client(options("accepted,enter,battle,2"));
    // Ends the run, and gives the next one these volumes.
    const auto heardAndThen = [&](float music, float effects) {
        EXPECT_TRUE(client.WaitFor("Pressed all")) << client.Log();
        client.ChangePreferences([&](Engine::Preferences& stored) {
            stored.SetFloat(PreferenceKey::MusicValume, music);
            stored.SetFloat(PreferenceKey::AudioValume, effects);
        });
        return Heard::Read(folder / "heard.wav");
    };

    const Heard usual = heardAndThen(0, 0);
    EXPECT_GT(usual.Between(usual.Start(), usual.Start() + 0.02).Peak(), 0.08f) << "the first click";
    EXPECT_GT(usual.Between(usual.Seconds() - 0.3, usual.Seconds()).Level(), 0.003f) << "the music";
    EXPECT_THAT(client.Log(), testing::Not(testing::HasSubstr("video error")));

    client.Restart(options("enter,battle,2"));
    EXPECT_EQ(heardAndThen(0, 0).Peak(), 0);
}
