/*
 * Runs the make_sounds program on small bank texts in a temporary folder and judges its exit
 * status, its complaints and the files it leaves. Make writes a bank and runs the tool, and Made
 * goes on to read the resulting wave so that pitch, loudness and timing can be measured. Tests
 * that run the tool twice do so in one folder, so the second run meets the output of the first.
 */
#include <cstdlib>

#include "engine/core/Files.h"
#include "fixtures/Hearing.h"
#include "fixtures/Paths.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

// The program that the build runs.
class SoundTool : public testing::Test {
protected:
    // The shell enters the folder first, so the tool sees the bare name Test.bank and its
    // complaints begin with that. Each run overwrites "said", so Text("said") tells of the latest
    // run only.
    bool Make(const std::string& bank) {
        Files::Write(folder / "Test.bank", bank);
        const std::string command = "cd '" + folder.Path().string() + "' && '" +
                                    (BuildDir() / "make_sounds").string() + "' . Test.bank 2>said";
        return std::system(command.c_str()) == 0;
    }
    // A file that cannot be read gives empty text, so a comparison fails instead of the test
    // crashing.
    std::string Text(const char* file) const { return Files::Read(folder / file).value_or(""); }
    Heard Made(const std::string& recipe) {
        EXPECT_TRUE(Make("bus Ui\n1 A " + recipe)) << Text("said");
        return Heard::Read(folder / "1-A.wav");
    }

    TemporaryFolder folder;
};

} // namespace

TEST_F(SoundTool, AFaultFailsWithFileAndLine) {
    const std::pair<const char*, const char*> faults[] = {
        {"2 B : sine 440 fal .1", "4: \"fal\" means nothing"},
        {"2 B : sine 440 fall .1\n  # remark\n  + flute 440 fall .1", "6: \"flute\" is no instrument"},
        {"2 B : sine 440 fall", "4: \"fall\" needs more behind it"},
        {"2 B : sine 440 fall nan", "4: \"nan\" behind \"fall\" must be a number from 0.001 to 10"},
        {"2 B peak 2 : sine 440 fall .1", "4: \"2\" behind \"peak\" must be a number from"},
        {"2 B : sine H4 fall .1", "4: \"H4\" is no note"},
        {"2 B : sine C4 D4 fall .1", "4: several notes need 'every'"},
        {"2 B : sine 440", "4: a layer needs 'fall'"},
        {"2 B : sine 440 fall .1 +", "4: \"+\" needs more behind it"},
        {"2 B loop 1 : sine 440 880", "4: a layer without 'fall' is steady"},
        {"2 B loop 1 : sine 440 at 1 fall .1", "4: a note begins after the end"},
        {"2 B : sine - fall .1", "4: the sound is silent"},
        {"2 B", "4: \":\" and the layers are missing"},
        {"1 B : sine 440 fall .1", "4: this id is taken at Test.bank:3"},
        {"2 A : sine 440 fall .1", "4: this name is taken at Test.bank:3"},
        {"2 ../B : sine 440 fall .1", "4: \"../B\" is no name"},
        {"bus Voice child", "4: \"child\" means nothing"}};
    for (const auto& [line, told] : faults) {
        EXPECT_FALSE(Make(std::string("bus Ui\n\n1 A : sine 440 fall .01\n") + line)) << line;
        EXPECT_THAT(Text("said"), testing::StartsWith(std::string("Test.bank:") + told));
        // The folder is shared by all rounds, so a list left behind by one fault would fail the
        // later rounds as well.
        EXPECT_FALSE(std::filesystem::exists(folder / "list.txt")) << line;
    }
    // The first two lack the second text of a spoken line, and the third has a sound before any
    // bus.
    for (const char* const bank :
         {"bus Voice male\n1 A : Hello", "bus Voice male\n1 A : Hello |", "\n1 A : noise fall 1"}) {
        EXPECT_FALSE(Make(bank)) << bank;
        EXPECT_THAT(Text("said"), testing::StartsWith("Test.bank:2: "));
    }
}

TEST_F(SoundTool, NotesComeAtTheirPitchTimeAndLoudness) {
    // Notes start .2 s apart from .1 on: A4 at .1, the rest "-" at .3 and C#5 at .5. Each is held
    // for .15 s, so the first is over well before the silent window.
    const Heard tune = Made("peak .6 : sine A4 - C#5 at .1 every .2 hold .15 fall .002 + sine 300 600 at .8 "
                            "hold .2 fall .02 gain .5");
    EXPECT_NEAR(tune.Start(), 0.1, 0.002);
    EXPECT_NEAR(tune.Between(0.12, 0.24).Pitch(), 440, 1);
    EXPECT_EQ(tune.Between(0.3, 0.49).Peak(), 0);
    // C#5 lies four semitones above A4: 440 * 2^(4/12) = 554.4.
    EXPECT_NEAR(tune.Between(0.52, 0.64).Pitch(), 554.4, 1);
    EXPECT_NEAR(tune.Peak(), 0.6, 0.001);
    // The peak of .6 times the gain of .5 gives .3 for the second layer.
    EXPECT_NEAR(tune.Between(0.8, 1).Peak(), 0.3, 0.005);
    EXPECT_NEAR(tune.Between(0.8, 0.82).Pitch(), 310, 10);
    EXPECT_NEAR(tune.Between(1.05, 1.09).Pitch(), 600, 5);
    EXPECT_NEAR(tune.Seconds(), 1.1, 0.02);
}

TEST_F(SoundTool, FiltersKeepTheirSide) {
    EXPECT_LT(Made("loop 1 : noise low 200").Pitch(), 400);
    EXPECT_GT(Made("loop 1 : noise high 8000").Pitch(), 12'000);
}

TEST_F(SoundTool, ALoopHasNoSeam) {
    // These do not fit their loops by themselves: 100.5 Hz makes 50.25 waves in .5 s, and the note
    // at .45 is still falling when the loop ends.
    for (const char* const recipe :
         {"loop .5 : sine 100.5 beat 3.3 .5", "loop .3 : saw 51 low 150 + noise low 100 gain 5",
          "loop .5 room 1 2 : sine 101 at .45 rise .02 fall .2"}) {
        Heard loop = Made(recipe);
        const float smooth = loop.Between(0.01, 1).LargestStep();
        // With the last sample put before the first, LargestStep also sees the jump from the end
        // back to the start. The value to compare with was taken before this and leaves out the
        // first .01 s.
        loop.values.insert(loop.values.begin(), loop.values.back());
        EXPECT_LE(loop.LargestStep(), 1.2f * smooth) << recipe;
    }
}

TEST_F(SoundTool, AGameKeepsItsSoundsUntilAllNewOnesAreThere) {
    Made(": sine 440 fall .01");
    const std::string sound = Text("1-A.wav"), list = Text("list.txt");
    // A is good and would sound different, but the silent B fails the run, so neither the wave nor
    // the list may change.
    EXPECT_FALSE(Make("bus Ui\n1 A : sine 880 fall .01\n2 B : sine - fall .01"));
    EXPECT_THAT(Text("said"), HasSubstr("silent"));
    EXPECT_EQ(Text("1-A.wav"), sound);
    EXPECT_EQ(Text("list.txt"), list);
}

TEST_F(SoundTool, ALineIsSpokenByEachSpeakerInEachLanguageAndWhatIsGoneIsRemoved) {
    Made(": sine 440 fall .01");
    // The second bus adds _1 to the name and 100 to the id, so 7 Go also becomes 107 Go_1. Text
    // before the bar goes into the plain file, and text after it into the one marked zh_CN.
    ASSERT_TRUE(
        Make("bus Men male\nbus Women female peak .3 _1 100\n7 Go : Move out! | 所有坦克现在立刻出发\n"))
        << Text("said");
    EXPECT_FALSE(std::filesystem::exists(folder / "1-A.wav"));
    EXPECT_THAT(Text("list.txt"), testing::ContainsRegex("\n7 Go 0\\.[5-9][0-9]* Men 7-Go.wav"));
    EXPECT_THAT(Text("list.txt"),
                testing::ContainsRegex("\n107 Go_1 [23][.0-9]* Women 107-Go_1.zh_CN.wav zh_CN"));
    EXPECT_THAT(Text("list.txt"), HasSubstr("107-Go_1.wav"));
    // Only the bus of the women sets a peak; the other shows the usual .8.
    EXPECT_NEAR(Heard::Read(folder / "7-Go.wav").Peak(), 0.8, 0.001);
    EXPECT_NEAR(Heard::Read(folder / "107-Go_1.wav").Peak(), 0.3, 0.001);
}
