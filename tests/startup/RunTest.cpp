// What "./run" and the build do around the programs that they call, which are stand-ins here.

#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <string>

#include <unistd.h>

#include "engine/core/Files.h"
#include "fixtures/Becomes.h"
#include "fixtures/Paths.h"

namespace {

// A checkout with nothing in it but "run" and the programs that it calls.
class Checkout : public TemporaryFolder {
public:
    Checkout() {
        std::filesystem::copy(ProjectDir() / "run", *this / "run");
        Write("tools/setup", "");
        Write("tools/build", "");
    }
    void Write(const char* path, const std::string& script) const {
        std::filesystem::create_directories((*this / path).parent_path());
        Engine::Files::Write(*this / path, "#!/bin/sh\n" + script);
        std::filesystem::permissions(*this / path, std::filesystem::perms::owner_all);
    }
};

// Waits until the file is gone: the services end by themselves after the last window.
bool Goes(const std::filesystem::path& file) {
    for (int i = 0; i < 3000 && std::filesystem::exists(file); ++i)
        usleep(10'000);
    return !std::filesystem::exists(file);
}

class Start {
public:
    // The started program gets all signals, also when these tests run below "nohup".
    Start(const Checkout& root, const std::string& player)
        : window(root / player),
          shell(popen(("env --default-signal '" + (root / "run").string() + "' " + player).c_str(), "w")) {
        if (!Becomes([&] { return std::filesystem::exists(window); }, [] {}))
            throw std::runtime_error("the window of " + player + " doesn't open");
    }
    void CloseWindow() {
        std::filesystem::remove(window);
        WaitForEnd();
    }
    void WaitForEnd() { pclose(shell); }

private:
    std::filesystem::path window;
    FILE* shell;
};

TEST(Run, ServicesEndWithTheLastPlayer) {
    const Checkout root;
    root.Write(
        "build/run/localworld",
        "touch serves; trap 'rm serves; exit' TERM\necho game service on 1; while :; do sleep .02; done");
    root.Write("build/run/client", "touch $1; while [ -e $1 ]; do sleep .02; done");

    Start first(root, "ann"), second(root, "ben");
    first.CloseWindow();
    usleep(200'000); // the services would be gone by now
    EXPECT_TRUE(std::filesystem::exists(root / "serves"));
    second.CloseWindow();
    EXPECT_TRUE(Goes(root / "serves"));

    Start again(root, "ann");
    EXPECT_TRUE(std::filesystem::exists(root / "serves"));
    again.CloseWindow();
    EXPECT_TRUE(Goes(root / "serves"));
}

TEST(Run, ASignalClosesTheWindowAndThenTheServices) {
    const Checkout root;
    root.Write("tools/setup", "echo $PPID >process");
    root.Write("build/run/localworld",
               "touch serves; trap '[ -e ann ] && touch deserted; rm serves; exit' TERM\n"
               "echo game service on 1; while :; do sleep .02; done");
    root.Write("build/run/client",
               "trap 'sleep .2; rm ann; exit' HUP TERM; touch ann; while :; do sleep .02; done");
    for (const char* const signal : {"TERM", "HUP"}) {
        SCOPED_TRACE(signal);
        Start game(root, "ann");
        const std::string process = Engine::Files::Read(root / "process").value_or("");
        EXPECT_EQ(std::system(("kill -" + std::string(signal) + " " + process).c_str()), 0);
        game.WaitForEnd();
        EXPECT_TRUE(Goes(root / "serves"));
        EXPECT_FALSE(std::filesystem::exists(root / "deserted"));
    }
}

TEST(Run, SaysWhyItHasNoServicesAndPlaysOn) {
    const Checkout root;
    root.Write("build/run/localworld", "echo port 1 is taken >&2; exit 1");
    root.Write("build/run/client", "echo played");
    const std::string command = "'" + (root / "run").string() + "' >'" + (root / "said").string() + "' 2>&1";
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_THAT(Engine::Files::Read(root / "said").value_or(""),
                testing::AllOf(testing::StartsWith("port 1 is taken\n"), testing::EndsWith("played\n")));
}

// The output of a shell command that runs in the folder, with its "bin" before all other programs.
std::string Said(const TemporaryFolder& folder, const std::string& command) {
    const std::string place = folder.Path().string();
    std::system(("cd '" + place + "' && PATH=\"$PWD/bin:$PATH\" && { " + command + "; } >said 2>&1").c_str());
    return Engine::Files::Read(folder / "said").value_or("");
}

TEST(Build, CompilesTheSourcesBesideItAfterItsFolderWasMoved) {
    const Checkout root;
    std::filesystem::create_directories(root / "old/tools");
    std::filesystem::copy(ProjectDir() / "tools/build", root / "old/tools/build");
    // Like the real CMake and Ninja, one notes where the sources are, and the other one compiles those.
    root.Write("bin/cmake", "mkdir -p build/run/CMakeFiles; echo clang++ >build/run/CMakeFiles/rules.ninja\n"
                            "echo CMAKE_HOME_DIRECTORY:INTERNAL=$PWD >build/run/CMakeCache.txt");
    root.Write("bin/ninja", "sed 's,.*/,compiled ,' build/run/CMakeCache.txt");
    EXPECT_THAT(Said(root, "old/tools/build run"), testing::EndsWith("compiled old\n"));
    EXPECT_THAT(Said(root, "mv old new; new/tools/build run"), testing::EndsWith("compiled new\n"));
}

TEST(Build, WaitsForAnotherOneInTheSameFolder) {
    const Checkout root;
    std::filesystem::copy(ProjectDir() / "tools/build", root / "tools/build",
                          std::filesystem::copy_options::overwrite_existing);
    root.Write("bin/cmake", "mkdir -p build/run");
    root.Write("bin/ninja", "mkdir busy || echo two at once; sleep .2; rmdir busy");
    EXPECT_THAT(Said(root, "tools/build run & tools/build run; wait"),
                testing::Not(testing::HasSubstr("two at once")));
}

} // namespace
