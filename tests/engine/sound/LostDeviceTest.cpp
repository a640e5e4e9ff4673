// The machine's sound device comes and goes. The functions below stand in for those of OpenAL.

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>
#include <vector>

#include <dlfcn.h>

#include "engine/core/Files.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sounds.h"
#include "fixtures/Becomes.h"
#include "fixtures/InterfaceStage.h"

namespace {

// The tests switch these while the mixer's own thread may be inside one of the functions below, so
// they are atomic.
std::atomic<bool> hasDevice = false, isLost = false, hangs = false;

using Clock = std::chrono::steady_clock;

template <class Function>
Function* Real(const char* name, Function*) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

void WaitWhileItHangs() {
    // At most 2000 waits of 10 ms, so about 20 seconds. That is far above the 5 seconds a test
    // allows, yet a thread left behind still comes to an end.
    for (int i = 0; hangs && i < 2000; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

} // namespace

extern "C" {

void* alcLoopbackOpenDeviceSOFT(const char* name);
void* alcOpenDevice(const char*) {
    WaitWhileItHangs();
    // A loopback device needs no hardware, so the tests run on a machine without sound. A null
    // device is how OpenAL says that there is none.
    return hasDevice ? alcLoopbackOpenDeviceSOFT(nullptr) : nullptr;
}

char alcCloseDevice(void* device) {
    WaitWhileItHangs();
    return Real("alcCloseDevice", &alcCloseDevice)(device);
}

// A device that only mixes into memory has to be told how.
void* alcCreateContext(void* device, const int* wishes) {
    constexpr int kFormat = 0x1990, kStereo = 0x1501, kKind = 0x1991, kFloat = 0x1406, kFrequency = 0x1007;
    std::vector<int> all;
    // The wishes are pairs of a key and a value, ended by a single 0, so the end is looked for at
    // the keys alone.
    for (; wishes && *wishes != 0; wishes += 2)
        all.insert(all.end(), wishes, wishes + 2);
    if (hasDevice) all.insert(all.end(), {kFormat, kStereo, kKind, kFloat, kFrequency, Engine::Mixer::kRate});
    all.push_back(0);
    return Real("alcCreateContext", &alcCreateContext)(device, all.data());
}

void alcGetIntegerv(void* device, int what, int size, int* values) {
    constexpr int kConnected = 0x313;
    // The real answer is fetched first. Written after the change below, it would cover up the
    // loss.
    Real("alcGetIntegerv", &alcGetIntegerv)(device, what, size, values);
    if (what == kConnected && isLost) *values = 0;
}
}

namespace {

using namespace Engine;

class LostDevice : public testing::Test {
protected:
    // A quiet loop runs all the time, so a frame is silent just when there is no device. At a
    // volume of 0.2 it also stays below the 0.3 by which a shot is told from it.
    LostDevice() {
        engine->SetLoop(true);
        engine->SetVolume(0.2f);
        engine->Play();
    }
    // The flags outlive a test, so the next one would start with them. This body runs before the
    // members go, so the mixer is never destroyed while the device still hangs.
    ~LostDevice() override { hasDevice = isLost = hangs = false; }

    // How loud the next frame is.
    float Hear() {
        stage.Step();
        return HearNow();
    }
    float HearNow() {
        mixer->Update();
        const std::vector<float> heard = mixer->Mix(2000);
        // The device behind a loss is a real one and would go on mixing, so a lost one is counted
        // as silent here.
        return isLost ? 0 : *std::ranges::max_element(heard);
    }
    // The loudness of the first frame with a sound.
    float HearSoon(const std::function<void()>& inEachFrame = [] {}) {
        const Clock::time_point start = Clock::now();
        for (;;) {
            // What the action plays belongs to the frame heard right after it.
            inEachFrame();
            if (const float loudness = Hear(); loudness > 0.01f) return loudness;
            // Giving up with 0 makes the caller's check fail where the test would otherwise run
            // forever.
            if (Clock::now() - start > std::chrono::seconds(30)) return 0;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    void ExpectSilence() {
        float loudest = 0;
        for (int frame = 0; frame < 200; ++frame)
            loudest = std::max(loudest, Hear());
        EXPECT_EQ(loudest, 0);
    }

    // The sounds and the mixer belong to the stage's world, so the stage comes first and goes
    // last.
    InterfaceStage stage;
    Sounds& sounds = stage.world.Part<Sounds>();
    Ptr<Sound> engine = sounds.Grab("Engine_01");
    std::unique_ptr<Mixer> mixer = Mixer::OnDevice(stage.world);
};

} // namespace

TEST_F(LostDevice, TheGameIsHeardAgainOnceThereIsAnotherOne) {
    ExpectSilence();
    hasDevice = true;
    EXPECT_GT(HearSoon(), 0);
    EXPECT_THAT(Files::Read(std::getenv("ALSOFT_CONF")).value_or(""), testing::HasSubstr("allow-moves"));

    // In this order no request can get a device once the loss is told. With the loss first, one
    // between the two lines would still succeed.
    hasDevice = false;
    isLost = true;
    ExpectSilence();
    hasDevice = true;
    isLost = false;
    EXPECT_GT(HearSoon(), 0);
}

TEST_F(LostDevice, AnotherOneIsFoundSoonAfterALongTime) {
    // Each round takes a second or more of the world's time but few real milliseconds, so minutes
    // of play pass quickly. The result is the loudest moment.
    const auto pass = [&](int seconds, int realMilliseconds) {
        float loudest = 0;
        for (int i = 0; i < seconds; ++i) {
            stage.world.Step(1);
            loudest = std::max(loudest, Hear());
            std::this_thread::sleep_for(std::chrono::milliseconds(realMilliseconds));
        }
        return loudest;
    };
    // Ten minutes without a device: long enough for the pauses between requests to grow, if they
    // do.
    EXPECT_EQ(pass(600, 1), 0);
    hasDevice = true;
    pass(60, 10);
    // The device has been asked for by now. The thread that opens it may still wait for the processor.
    EXPECT_TRUE(Becomes([&] { return HearNow() > 0; }, [] {}));
}

// The sound library would write a message to the terminal at each request for the device.
TEST_F(LostDevice, AMachineWithoutOneFillsNoTerminal) {
    void* none = nullptr;
    // The null pointer only carries the signature. The lookup gives null when ALSA isn't loaded,
    // and the test stops there.
    const auto open = Real("snd_pcm_open", static_cast<int (*)(void**, const char*, int, int)>(nullptr));
    ASSERT_TRUE(open);
    testing::internal::CaptureStderr();
    // ALSA has no device of this name, and its usual handler would report that on the standard
    // error stream.
    EXPECT_NE(open(&none, "nothing", 0, 0), 0);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST_F(LostDevice, WhatBeganWithoutItIsLeftOut) {
    hasDevice = true;
    // A shot begins in each frame until one is heard. Those from before the device must not sound
    // late, so the first loud frame holds just the quiet loop.
    const float first = HearSoon([&] { sounds.Play("Gun_Shot"); });
    EXPECT_GT(first, 0);
    EXPECT_LT(first, 0.3f);
    Hear();
    sounds.Play("Gun_Shot");
    EXPECT_GT(Hear(), 0.3f);
}

TEST_F(LostDevice, NobodyWaitsForASoundServerThatHangs) {
    // Takes real time, not the world's, because a thread that is stuck holds up the caller.
    const auto seconds = [](const std::function<void()>& action) {
        const Clock::time_point start = Clock::now();
        action();
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    hangs = true;
    EXPECT_LT(seconds([&] { Hear(); }), 5) << "at the start";
    // The request from the line before may still be waiting in alcOpenDevice when the mixer is
    // destroyed.
    EXPECT_LT(seconds([&] { mixer = nullptr; }), 5) << "at the end, while it opens";
    // This lets the waiting calls go on, so that a new mixer can open the device.
    hangs = false;
    hasDevice = true;
    mixer = Mixer::OnDevice(stage.world);
    EXPECT_GT(HearSoon(), 0);
    hangs = true;
    EXPECT_LT(seconds([&] { mixer = nullptr; }), 5) << "at the end, while it plays";
}
