// What needs the client as a process of its own.

#include "startup/fixture/WholeProgram.h"

#include "engine/draw/Texture.h"
#include "fixtures/VirtualScreen.h"
#include "fixtures/WholeClient.h"

namespace {

TEST_F(WholeProgram, FullDiskIsToldAndTheOldTablesStay) {
    // With "--play", "-" the program takes its steps from Input(), so the taps can wait until the
    // failure has been seen in its log.
    ClientProgram client({"--gate", services->web.Host(), "--play", "-"}, 1 << 20);
    ASSERT_TRUE(client.WaitFor("The update has failed: DownLoadSqliteFail")) << client.Log();
    client.AllowAnyFile();
    // The second try may take its time, on a machine that is busy.
    client.Input("tap action within 600\ntap accepted within 600\ntap enter within 600\n");
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

// The scenes and the taps of a log.
std::vector<std::string> Course(const std::string& log) {
    // std::ws eats the indentation and empty lines before each line, so only the text counts, and
    // two logs can be compared even if one is indented.
    std::vector<std::string> course;
    std::istringstream lines(log);
    for (std::string line; std::getline(lines >> std::ws, line);)
        if (line.starts_with("Scene ") || line.starts_with("Pressed ")) course.push_back(line);
    return course;
}

TEST_F(WholeProgram, AScriptPlaysTheSameInAWindow) {
    const TemporaryFolder folder;
    const std::string script = R"(
        tap accepted within 120
        tap "Play"
        tap buttonmenue within 120
        wait ReportBtn
        drag Rank by 0,0.3
        tap Shop
        wait gone battle
        hold panel/button 0.2
        wait battle
        picture )" + (folder / "hall.png").string() +
                               "\nquit\n";
    // The braces end the game inside this process before the program starts with the same script.
    std::string stepped;
    {
        WholeClient game({.width = 320, .height = 180});
        game.Play(script);
        for (const Engine::LogLine& line : game.log.Lines())
            stepped += line.text + "\n";
    }
    // Both runs save to the same path. Without this the check at the end would find the picture of
    // the first run, even if the window never saved one.
    std::filesystem::remove(folder / "hall.png");

    services->world.service.Run([&] { services->world.newPlayers = PlayerKind::Veteran; });
    std::ofstream(folder / "script") << script;
    const VirtualScreen screen;
    ClientProgram client({"--gate", services->web.Host(), "--play", folder / "script"}, screen);
    EXPECT_EQ(client.WaitForEnd(), 0) << client.Log();
    EXPECT_EQ(Course(client.Log()), Course(stepped));
    // Two empty courses would be equal too, so one step from the middle of the script must be
    // there.
    EXPECT_THAT(Course(stepped), testing::Contains("Pressed Shop"));
    EXPECT_TRUE(Engine::Texture::Load(folder / "hall.png"));
}

TEST(Program, PlaysItsInputAndEndsAtAStepThatCantLand) {
    ClientProgram client({"--scene", "Demo", "--play", "-"});
    client.Input("wait Canvas\n# in two pieces:\ntap noth");
    ASSERT_TRUE(client.WaitFor("Scene Demo")) << client.Log();
    client.Input("ing within 0.1\n");
    EXPECT_EQ(client.WaitForEnd(), 1);
    EXPECT_TRUE(client.WaitFor("line 3, tap nothing within 0.1: no such widget is shown")) << client.Log();
}

} // namespace
