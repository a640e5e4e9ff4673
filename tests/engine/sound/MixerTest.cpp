/*
 * Plays generated tones through a world's sounds and measures what comes out of the mix: level,
 * pitch, start, end and side. The fixture writes two wave files to a temporary folder, names them
 * in a bank and takes the level of one full tone, against which the tests compare. A test changes
 * a sound and then listens, which moves time on, so the order of the calls matters. Times within
 * something heard count from its own beginning. The test of Wave stands apart and checks the file
 * format byte by byte.
 */
#include "engine/sound/Mixer.h"

#include <cmath>
#include <numbers>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Object.h"
#include "engine/sound/Sounds.h"
#include "engine/sound/Wave.h"
#include "engine/ui/Phrases.h"
#include "fixtures/Hearing.h"
#include "fixtures/Paths.h"

using namespace Engine;

namespace {

// Two tones of half a second, at another rate than the mixer's.
class Mixing : public testing::Test {
protected:
    Mixing() {
        // The folders are installed before the tones are written, because Sounds::Folder() is
        // asked for the place to write to.
        Folders::Install({assets.Path()});
        std::filesystem::create_directories(Sounds::Folder());
        WriteTone("low.wav", 440);
        WriteTone("high.wav", 1000);
        // A line has a number, a name, the length in seconds, a bus and a file. The star lets one
        // line serve many names, such as Field-201.
        sounds.AddBank("1 Low 0.5 Battle low.wav\n2 High 0.5 Ui high.wav\n3 Field-* 0.5 Music high.wav\n");
        sounds.Play("Low");
        // The tone lasts 0.5 s. Its middle is measured, away from the start and the end, and
        // listening for 0.6 s leaves silence for the test itself.
        full = ears.Listen(0.6).Between(0.1, 0.4).Level();
    }
    // The folders hold for the whole process, so the next test needs the former ones back.
    ~Mixing() override { Folders::Install(foldersBefore); }

    static void WriteTone(const char* file, double pitch) {
        // 11025 values at 22050 a second are half a second. That makes 220 whole waves at 440 Hz
        // and 500 at 1000 Hz, so a loop joins its end to its beginning without a step.
        std::vector<float> values(11025);
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = static_cast<float>(
                0.5 * std::sin(2 * std::numbers::pi * pitch * static_cast<double>(i) / 22050));
        Files::Write(Sounds::Folder() / file, Wave::Of(values, 22050).Encode());
    }
    Ptr<Sound> Loop(const char* name) {
        const Ptr<Sound> sound = sounds.Grab(name);
        sound->SetLoop(true);
        sound->Play();
        return sound;
    }
    // What is heard once a change has settled.
    Heard Now() { return ears.Listen(0.2).Between(0.1, 0.2); }
    // Listens for 0.2 s more at each call. A result of 1 is as loud as the single full tone from
    // the constructor.
    float Share() { return Now().Level() / full; }

    // Set before the constructor's body installs the test's own folders, so it holds the former
    // ones.
    const Folders foldersBefore = Folders::Current();
    TemporaryFolder assets;
    World world;
    Sounds& sounds = world.Part<Sounds>();
    Hearing ears{world};
    float full = 0; // the level of a tone without a place
};

} // namespace

TEST_F(Mixing, VolumeAndBusMakeTheLoudnessAndAMutedBusIsSilent) {
    ASSERT_GT(full, 0.15f);
    const Ptr<Sound> tone = Loop("Low");
    tone->SetVolume(0.5f);
    EXPECT_NEAR(Share(), 0.5f, 0.01f);
    // Volume and bus multiply: 0.5 * 0.4 = 0.2.
    sounds.SetBusVolume("Battle", 0.4f);
    sounds.SetBusVolume("Ui", 0);
    EXPECT_NEAR(Share(), 0.2f, 0.01f);
    sounds.SetBusVolume("Battle", 0);
    EXPECT_EQ(Now().Peak(), 0);
    sounds.Play("High");
    EXPECT_EQ(ears.Listen(0.2).Peak(), 0) << "not even its first samples";
}

TEST_F(Mixing, ASoundStartsAfterItsDelayAndEndsSoonerWhenItIsHigher) {
    // The end is the delay plus 0.5 s divided by the pitch. At half the pitch that is 0.29 + 0.5 /
    // 0.5 = 1.29 s, within 0.01 of the 1.3 given here. The delay itself isn't stretched.
    const struct {
        float pitch, delay;
        double hertz, end;
    } cases[] = {{1, 0, 440, 0.5}, {2, 0, 880, 0.25}, {0.5f, 0.29f, 220, 1.3}};
    for (const auto& each : cases) {
        sounds.Play("Low", 1, each.pitch, each.delay);
        const Heard heard = ears.Listen(1.5);
        EXPECT_NEAR(heard.Start(), each.delay, 0.02);
        EXPECT_NEAR(heard.End(), each.end, 0.01);
        EXPECT_NEAR(heard.Between(each.delay + 0.05, each.end - 0.05).Pitch(), each.hertz, 2);
    }
}

TEST_F(Mixing, APlacedSoundIsHeardFromTheMainCamera) {
    const Ref<Object> eye = world.Create("Camera"), tank = world.Create("Tank");
    eye->SetTag("MainCamera");
    eye->Add<Camera>();
    const Vector3 middle{300, 5, 200};
    eye->SetPosition(middle);
    Loop("Low")->Follow(tank);
    const auto levels = [&](float yaw, const Vector3& offset) {
        eye->SetEuler({0, yaw, 0});
        tank->SetPosition(middle + offset);
        // Listened to and thrown away, so that the change from the last position has settled
        // before the measurement.
        Now();
        const Hearing::Sides sides = ears.ListenToBoth(0.1);
        // The left side becomes x and the right side y, each as a share of the full tone.
        return Vector2(sides.left.Level(), sides.right.Level()) / full;
    };
    // The side depends on where the camera looks as well as on the offset. Turned by 90 degrees it
    // looks along x, so a tank further along z is on its left.
    const struct {
        float yaw;
        Vector3 offset;
        bool isRight;
    } cases[] = {
        {0, {10, 0, 0}, true}, {0, {-10, 0, 0}, false}, {90, {0, 0, 10}, false}, {180, {-10, 0, 0}, true}};
    for (const auto& each : cases) {
        const Vector2 level = levels(each.yaw, each.offset);
        // The bool serves as the index: false is 0, the left side, and true is 1, the right one.
        // The near side is louder than a tone without a place.
        EXPECT_GT(level[each.isRight], 1) << each.yaw;
        EXPECT_LT(level[!each.isRight], 0.1f) << each.yaw;
    }
    // Straight ahead both sides are equal. Up to 10 metres nothing is lost, and beyond that the
    // level falls with the distance: 10 / 100 = 0.1.
    for (const auto& [metres, share] : {std::pair(3, 1.0f), {10, 1.0f}, {100, 0.1f}}) {
        const Vector2 level = levels(0, {0, 0, metres});
        EXPECT_NEAR(level.x, share, 0.01f) << metres;
        EXPECT_NEAR(level.y, share, 0.01f) << metres;
    }
    // The placed loop would otherwise be heard together with the next one.
    sounds.StopAll();
    Loop("Low");
    EXPECT_NEAR(Share(), 1, 0.01f) << "one without a place is with the camera";
}

TEST_F(Mixing, ALoopFollowsItsPitchAndEndsWithItsRound) {
    const Ptr<Sound> engine = Loop("Low");
    EXPECT_NEAR(ears.Listen(1.1).End(), 1.1, 0.01);
    // After 1.1 s the loop is 0.1 s into its third round, so 0.4 s of the clip remain. At twice
    // the pitch they take 0.2 s, which is the end expected below.
    engine->SetPitch(2);
    engine->SetLoop(false);
    const Heard rest = ears.Listen(1);
    EXPECT_NEAR(rest.Between(0.05, 0.15).Pitch(), 880, 3);
    EXPECT_NEAR(rest.End(), 0.2, 0.01);
}

TEST_F(Mixing, AStoppedSoundEndsAtOnceWithoutACrackAndStartsAnew) {
    const Ptr<Sound> tone = sounds.Play("Low");
    // 0.1006 s at 440 Hz are 44.26 waves, so the tone is stopped a quarter into a wave, where a
    // hard cut would make the largest step.
    Heard heard = ears.Frame(0.1006, 0.1006).left; // to the top of a wave
    const float smooth = heard.Between(0.05, 0.1).LargestStep();
    tone->Stop();
    const Heard after = ears.Listen(0.1);
    EXPECT_LT(after.End(), 0.04);
    // The two stretches are joined so that the step from one to the other is measured as well.
    heard.values.insert(heard.values.end(), after.values.begin(), after.values.end());
    EXPECT_LT(heard.Between(0.05, 1).LargestStep(), 1.5f * smooth);

    tone->Play();
    ears.Listen(0.3);
    // Played again while it still sounds, it begins anew. Had it merely gone on, it would end
    // after 0.2 s and not after 0.5.
    tone->Play();
    EXPECT_NEAR(ears.Listen(1).End(), 0.5, 0.01);
}

TEST_F(Mixing, ASoundIsHeardWholeAndOnceHoweverTheClocksDiffer) {
    sounds.Play("Low", 1, 1, 0.1f);
    // The first number is the time of the world, the second the time that is heard.
    ears.Frame(1, 0.01); // for the world it is over before it has begun
    EXPECT_NEAR(ears.Listen(1).End(), 0.5, 0.01);

    sounds.Play("Low");
    // Now the whole sound is heard within a hundredth of a second of the world. To the world it is
    // still playing, and yet it must not be heard again.
    ears.Frame(0.01, 1);
    EXPECT_EQ(ears.Listen(1).Peak(), 0);
}

TEST_F(Mixing, HundredsAtOnceDontClipAndALoopGetsItsTurnAfterThem) {
    for (int i = 0; i < 300; ++i)
        sounds.Grab("Low")->Play();
    Loop("High");
    // The many sounds last 0.5 s. After 0.6 s the loop is left alone, and its 1000 Hz show that it
    // wasn't dropped for beginning in a crowd.
    const Heard many = ears.Listen(0.6);
    EXPECT_GT(many.Peak(), 0.5f);
    EXPECT_LE(many.Peak(), 1.001f);
    EXPECT_NEAR(Now().Pitch(), 1000, 3);
}

TEST_F(Mixing, MusicLoopsAndFadesFromOnePlaylistToTheNext) {
    MusicPlayer& music = sounds.Music("Bgm");
    music.Switch("Low", 0);
    EXPECT_EQ(Now().Peak(), 0) << "it isn't playing yet";
    music.Play();
    music.SetVolume(0.5f);
    // Longer than the clip of 0.5 s, so the level below also shows that music repeats.
    ears.Listen(1);
    EXPECT_NEAR(Share(), 0.5f, 0.01f);

    music.SetVolume(1);
    music.Switch("Field-201", 4);
    const Heard fade = ears.Listen(4.1);
    EXPECT_NEAR(fade.Between(0.1, 0.2).Pitch(), 440, 5);
    // Two tones of different pitch add up by their power: half of each gives the root of 0.25 +
    // 0.25, about 0.71.
    EXPECT_NEAR(fade.Between(1.95, 2.05).Level() / full, std::sqrt(0.5f), 0.02f) << "half of each";
    EXPECT_NEAR(Now().Pitch(), 1000, 2);

    // One second of four brings the first playlist to 1/4 and leaves 3/4 of the other. Turning
    // back from there gives the root of 0.5625 + 0.0625, about 0.79. A fade that began anew would
    // give another level.
    music.Switch("Low", 4);
    ears.Listen(1);
    music.Switch("Field-201", 4);
    EXPECT_NEAR(Share(), 0.8f, 0.03f) << "both go on from where they were, 3/4 and 1/4";
    music.Stop();
    EXPECT_EQ(Now().Peak(), 0);
}

TEST_F(Mixing, AVoiceSpeaksThePlayersLanguageWhereItCan) {
    // Both lines share a number and a name. The one with a language is for that language, the
    // other for those without a line of their own.
    sounds.AddBank("7 Hello 0.5 Ui low.wav\n7 Hello 0.5 Ui high.wav zh_CN\n");
    const std::string before = Phrases::Language();
    for (const auto& [language, pitch] : {std::pair("zh_CN", 1000), {"en_US", 440}}) {
        Phrases::SetLanguage(language);
        sounds.Play("Hello");
        EXPECT_NEAR(ears.Listen(0.6).Between(0.1, 0.4).Pitch(), pitch, 2) << language;
    }
    // The language isn't part of the fixture, so it would stay for the tests that follow.
    Phrases::SetLanguage(before);
}

TEST_F(Mixing, ABrokenFileIsToldOnceAndTheOthersPlay) {
    const LogCapture log;
    sounds.AddBank("8 Broken 0.5 Ui broken.wav\n");
    Files::Write(Sounds::Folder() / "broken.wav", "RIFF");
    // The broken sound loops through all that is heard below, and still there must be just one
    // line in the log.
    Loop("Broken");
    Loop("Low");
    EXPECT_NEAR(Share(), 1, 0.01f);
    EXPECT_THAT(log.Lines(LogChannel::Error), testing::ElementsAre(testing::HasSubstr("broken.wav")));
}

TEST(Wave, IsWrittenAsOtherProgramsReadItAndRefusedWhenCutOrChanged) {
    using namespace std::string_literals;
    // The value -3 is out of range and is cut to -1, so it is stored as -32767, the bytes 01 80.
    // The rate of 8000 at two channels of two bytes makes 32000 bytes a second, the 00 7d in the
    // header.
    const std::string bytes = Wave::Of(std::vector<float>{1, -3}, 8000, 2).Encode();
    // The text holds zero bytes. The suffix s keeps its full length, where a plain literal would
    // end at the first of them.
    EXPECT_EQ(bytes, "RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\1\0\2\0\x40\x1f\0\0\0\x7d\0\0\4\0\x10\0"
                     "data\4\0\0\0\xff\x7f\1\x80"s);
    EXPECT_THAT(Wave::Decode(bytes).value().samples, testing::ElementsAre(32767, -32767));
    // Each shorter beginning is refused, from the empty one to the one that lacks a single byte.
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(Wave::Decode(bytes.substr(0, size))) << size;
    // The header has 44 bytes. No change to any of them may pass, whether a single bit or all
    // eight are turned.
    for (std::size_t at = 0; at < 44; ++at) {
        for (const int bits : {0x01, 0x02, 0x80, 0xff}) {
            std::string changed = bytes;
            changed[at] = static_cast<char>(changed[at] ^ bits);
            EXPECT_FALSE(Wave::Decode(changed)) << at;
        }
    }
}
