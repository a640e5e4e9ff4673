// What "./run" does around the two programs, which are stand-ins here.

#include <cstdio>
#include <filesystem>
#include <string>

#include <unistd.h>

#include "engine/core/Files.h"
#include "fixtures/Paths.h"

namespace {

class Start {
public:
    Start(const TemporaryFolder& root, const std::string& player)
        : window(root / player),
          shell(popen(((root / "run ").string() + player).c_str(), "w")) {
        while (!std::filesystem::exists(window))
            usleep(10'000);
    }
    void CloseWindow() {
        std::filesystem::remove(window);
        pclose(shell);
    }

private:
    std::filesystem::path window;
    FILE* shell;
};

TEST(Run, ServicesEndWithTheLastPlayer) {
    const TemporaryFolder root;
    const auto script = [&](const char* path, const std::string& text) {
        std::filesystem::create_directories((root / path).parent_path());
        Engine::Files::Write(root / path, "#!/bin/sh\n" + text);
        std::filesystem::permissions(root / path, std::filesystem::perms::owner_all);
    };
    std::filesystem::copy(ProjectDir() / "run", root / "run");
    script("tools/setup", "");
    script("tools/build", "");
    script("build/run/localworld",
           "touch serves; trap 'rm serves; exit' TERM\necho game service on 1; while :; do sleep .02; done");
    script("build/run/client", "touch $1; while [ -e $1 ]; do sleep .02; done");

    Start first(root, "ann"), second(root, "ben");
    first.CloseWindow();
    usleep(200'000); // they would be gone by now
    EXPECT_TRUE(std::filesystem::exists(root / "serves"));
    second.CloseWindow();
    EXPECT_FALSE(std::filesystem::exists(root / "serves"));

    Start again(root, "ann");
    EXPECT_TRUE(std::filesystem::exists(root / "serves"));
    again.CloseWindow();
}

} // namespace
