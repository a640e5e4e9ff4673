/*
 * Runs the built refgen tool on a small source tree of its own and checks both what it says about
 * a header it can't use and which files it notes as dependencies.
 */
#include <cstdlib>

#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "fixtures/Paths.h"

using Engine::Files::Read, Engine::Files::Write;

// A header is left out while another one that it includes is wrong, and has to be read again when that is
// mended.
TEST(RegistryTool, FollowsAHeaderWhoseErrorIsElsewhere) {
    const TemporaryFolder parent;
    // The space is there on purpose: the commands have to quote the path, and the dependency file
    // has to escape it.
    const std::filesystem::path folder = parent / "my game";
    for (const char* const room : {"other", "room"})
        std::filesystem::create_directories(folder / room);
    Write(folder / "none.h", "");
    // The same method declared twice is an error, while Panel.h is correct in itself.
    Write(folder / "other/Slip.h", "struct Slip { int Show(); int Show(); };\n");
    Write(folder / "room/Panel.h", "#include \"other/Slip.h\"\nclass Panel {};\n");
    const std::string make = Engine::Format(R"(
        cd '{0}'
        '{1}/refgen' pch --root . --out none.pch none.h -- -std=c++20 &&
        '{1}/refgen' module --root . --name room --out room.cpp --libraries none.pch \
            room/Panel.h -- -std=c++20 -I. 2>said)",
                                            folder.string(), BuildDir().string());
    // Leaving a header out is no failure, so the build goes on and only the message in "said"
    // tells of it.
    ASSERT_EQ(std::system(make.c_str()), 0);
    EXPECT_THAT(Read(folder / "said").value_or(""), testing::HasSubstr("left out"));
    EXPECT_THAT(Read(folder / "room.cpp.d").value_or(""), testing::HasSubstr("/my\\ game/other/Slip.h"));
}
