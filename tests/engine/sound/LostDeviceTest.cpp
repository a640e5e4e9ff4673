// The machine's sound device comes and goes. What the program asks OpenAL for it ends here.

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <vector>

#include <dlfcn.h>

#include "engine/core/Files.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sounds.h"
#include "fixtures/InterfaceStage.h"

namespace {

std::atomic<bool> hasDevice = false, isLost = false;

template <class Function>
Function* Real(const char* name, Function*) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

extern "C" {

void* alcLoopbackOpenDeviceSOFT(const char* name);
void* alcOpenDevice(const char*) { return hasDevice ? alcLoopbackOpenDeviceSOFT(nullptr) : nullptr; }

// One that only mixes into memory has to be told how.
void* alcCreateContext(void* device, const int* wishes) {
    constexpr int kFormat = 0x1990, kStereo = 0x1501, kKind = 0x1991, kFloat = 0x1406, kFrequency = 0x1007;
    std::vector<int> all;
    for (; wishes && *wishes != 0; wishes += 2)
        all.insert(all.end(), wishes, wishes + 2);
    if (hasDevice) all.insert(all.end(), {kFormat, kStereo, kKind, kFloat, kFrequency, Engine::Mixer::kRate});
    all.push_back(0);
    return Real("alcCreateContext", &alcCreateContext)(device, all.data());
}

void alcGetIntegerv(void* device, int what, int size, int* values) {
    constexpr int kConnected = 0x313;
    Real("alcGetIntegerv", &alcGetIntegerv)(device, what, size, values);
    if (what == kConnected && isLost) *values = 0;
}
}

TEST(LostDevice, TheGameIsHeardAgainOnceThereIsAnotherOne) {
    using namespace Engine;
    InterfaceStage stage;
    EXPECT_FALSE(Mixer::OnDevice(stage.world)) << "without any it goes on silently";

    hasDevice = true;
    const std::unique_ptr<Mixer> mixer = Mixer::OnDevice(stage.world);
    ASSERT_TRUE(mixer);
    EXPECT_THAT(Files::Read(std::getenv("ALSOFT_CONF")).value_or(""), testing::HasSubstr("allow-moves"));
    const Ptr<Sound> engine = stage.world.Part<Sounds>().Grab("Engine_01");
    engine->SetLoop(true);
    engine->Play();
    const auto isHeard = [&] {
        stage.Step();
        mixer->Update();
        return std::ranges::any_of(mixer->Mix(2000), [](float value) { return value > 0.05f; });
    };
    EXPECT_TRUE(isHeard());

    hasDevice = false;
    isLost = true;
    int heardWithout = 0;
    for (int frame = 0; frame < 200; ++frame)
        heardWithout += isHeard();
    EXPECT_EQ(heardWithout, 0);
    hasDevice = true;
    isLost = false;
    const auto start = std::chrono::steady_clock::now();
    bool heard = false;
    while (!(heard = isHeard()) && std::chrono::steady_clock::now() - start < std::chrono::seconds(30))
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(heard);
    hasDevice = false;
}
