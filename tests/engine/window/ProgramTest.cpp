/*
 * Checks how command line options are read and what a program run with them does. Parse turns
 * plain strings into ProgramOptions, which a test then changes by hand where it needs a path
 * inside its temporary folder. Options go to RunProgram or InstallFolders in this same process,
 * except in the last test: that one starts the built client through a shell and judges it by exit
 * code and output.
 */
#include "engine/window/Program.h"

#include <cstdlib>
#include <stdexcept>

#include <fmt/format.h>

#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "fixtures/Paths.h"

using namespace Engine;

namespace {

ProgramOptions Parse(std::vector<const char*> arguments) { return ProgramOptions::Parse(arguments); }

} // namespace

TEST(Program, ReadsItsOptions) {
    const ProgramOptions options =
        Parse({"--headless", "--size", "640x360", "--frames", "3", "--scene", "Hall"});
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 360);
    EXPECT_EQ(options.frames, 3);
    EXPECT_EQ(options.scene, "Hall");
}

TEST(Program, RefusesOptionsThatItCantFollow) {
    // Each row has to fail for its own reason: an unknown option, a value left out, half a size, a
    // width of 0, a height of 99999, a negative count, a word for a number, and a word with no
    // option before it. The last argument labels a failure.
    const std::vector<const char*> faults[] = {
        {"--windowed"},        {"--size"},         {"--size", "640"},   {"--size", "0x10"},
        {"--size", "9x99999"}, {"--frames", "-1"}, {"--frames", "ten"}, {"Hall"}};
    for (const auto& arguments : faults)
        EXPECT_THROW(Parse(arguments), std::invalid_argument) << arguments.back();
}

TEST(Program, RunsSoManyFramesAndKeepsTheLastPicture) {
    const TemporaryFolder folder;
    ProgramOptions options = Parse({"--headless", "--size", "64x36", "--frames", "3"});
    options.picture = folder / "last.png";
    World world;
    RunProgram(world, options, "");
    EXPECT_EQ(world.FrameNumber(), 3u);
    const Ptr<Texture> picture = Texture::Load(options.picture);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Width(), 64);
}

TEST(Program, SaysWhereItCantKeepAnything) {
    const TemporaryFolder folder;
    // A plain file stands where a parent folder would have to be, so "file/data" can't be created,
    // whatever rights the user has.
    Files::Write(folder / "file", "");
    ProgramOptions options = Parse({"--headless"});
    options.data = folder / "file/data";
    EXPECT_THAT([&] { InstallFolders(options); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("--data FOLDER")));
}

TEST(Program, NeedsNoGraphicsDriverUntilAPictureIsWantedAndThenSaysSo) {
    const TemporaryFolder folder;
    const auto run = [&](const std::string& options) {
        // The variables hold for this one command only. The first names a file that doesn't exist,
        // so EGL finds no driver, and the second lets SDL open windows without a display. Both
        // output streams end in one file.
        const std::string command = fmt::format(
            "__EGL_VENDOR_LIBRARY_FILENAMES=/none SDL_VIDEODRIVER=offscreen '{}' --assets '{}' --data '{}' "
            "--scene Demo/Field --frames 2 {} >'{}' 2>&1",
            (BuildDir() / "client").string(), (ProjectDir() / "assets").string(), (folder / "data").string(),
            options, (folder / "output").string());
        // This waits until the client has ended, so the output is complete when it is read. The
        // status also encodes signals, hence WEXITSTATUS for the exit code.
        const int status = std::system(command.c_str());
        return std::pair(WEXITSTATUS(status), *Files::Read(folder / "output"));
    };
    EXPECT_THAT(run("--headless"), testing::Pair(0, testing::Not(testing::HasSubstr("OpenGL"))));
    // The empty string stands for a run with a visible window, which needs a driver just as a
    // wanted picture does.
    for (const std::string& options :
         {"--headless --picture '" + (folder / "a.png").string() + "'", std::string()})
        EXPECT_THAT(run(options), testing::Pair(1, testing::HasSubstr("No driver for OpenGL ES 3.0")))
            << options;
}
