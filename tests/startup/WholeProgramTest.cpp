#include "startup/fixture/WholeProgram.h"

using LocalWorld::WebReply;
using LocalWorld::WebRequest;

namespace {

TEST_F(WholeProgram, LeadsFromTheSplashToTheHallAndThroughItsMenus) {
    WriteResource("notice.txt", "1\nWelcome home");
    ClientProgram client(
        Options("accepted,enter,mask,battle,panel/button,Shop,panel/button,Crew,panel/button"));
    for (const char* const step : {"Scene SplashScene", "Scene Loading", "Unpacks", "Scene InterimScene",
                                   "Scene MainUIScene", "Pressed Crew", "Pressed all"})
        ASSERT_TRUE(client.WaitFor(step)) << step << "\n" << client.Log();
    client.Restart(Options("enter")); // the agreements stay accepted
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene"));
    EXPECT_EQ(client.Log().find("Unpacks"), client.Log().rfind("Unpacks")) << "downloaded a second time";
}

TEST_F(WholeProgram, PatchChangesAButtonUntilTheProtocolChanges) {
    WriteResource("patch.lua", R"(
        patch("Client.UI.Loading.SeverSelectPresenter", "ShowAllServers", function(self)
            class("Engine.EngineLog").Write("Error", "the button was patched")
        end))");
    ClientProgram client(Options("choose"));
    EXPECT_TRUE(client.WaitFor("the button was patched")) << client.Log();
    std::filesystem::remove(resources / "patch.lua"); // from now on only the client has it
    client.Restart(Options("choose"));
    EXPECT_TRUE(client.WaitFor("the button was patched")) << "gone with a restart";
    client.ChangePreferences([](Engine::Preferences& stored) { stored.SetText("ProtocolVersion", "57"); });
    client.Restart(Options("choose"));
    EXPECT_TRUE(client.WaitFor("Pressed all"));
    EXPECT_FALSE(client.WaitFor("the button was patched", 1)) << "a patch for another protocol runs";
}

TEST_F(WholeProgram, FullDiskIsToldAndTheOldTablesStay) {
    ClientProgram client(Options("action,accepted,enter"), 1 << 20);
    ASSERT_TRUE(client.WaitFor("The update has failed: DownLoadSqliteFail")) << client.Log();
    client.AllowAnyFile();
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

TEST_F(WholeProgram, BrokenTablesAreReplaced) {
    ClientProgram client(Options());
    ASSERT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
    client.BreakFile("res/ferrow.sqlite3");
    client.Restart(Options("action,enter"));
    EXPECT_TRUE(client.WaitFor("The update has failed: DownLoadSqliteFail")) << client.Log();
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

TEST_F(WholeProgram, LoginGoesOnAfterTheConnectionWasCut) {
    services->world.service.Delay(std::chrono::seconds(1)); // so that the cut comes before the answer
    ClientProgram client(Options());
    ASSERT_TRUE(client.WaitFor("Online Server Connected!!")) << client.Log();
    services->world.service.Cut();
    services->world.service.Delay(std::chrono::seconds(0));
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

TEST_F(WholeProgram, WrongTokenIsRefusedAndThePlayerGoesOn) {
    services->web.Next("/account/connect-token", Json{{"success", true},
                                                      {"udid", "somebody"},
                                                      {"playerId", "10001"},
                                                      {"isNew", false},
                                                      {"host", "127.0.0.1"},
                                                      {"port", services->world.service.Port()},
                                                      {"token", "made up"}});
    ClientProgram client(Options("accepted,enter,action,enter"));
    EXPECT_TRUE(client.WaitFor("Dialog: Please sign in again.")) << client.Log();
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

// One thing that goes wrong on the way, and what the player is told. The next try works, and leads to the
// hall.
struct Trouble {
    const char* name;
    const char* path; // a part of the request's
    WebReply reply;
    const char* told;
    const char* buttons = "action,accepted,enter";
};

class Troubled : public WholeProgram, public testing::WithParamInterface<Trouble> {};

TEST_P(Troubled, IsToldAndThePlayerGoesOn) {
    WriteResource("notice.txt", "1\nWelcome home");
    WriteResource("patch.lua", "-- nothing to mend");
    const Trouble& trouble = GetParam();
    services->web.Next(trouble.path, trouble.reply);
    ClientProgram client(Options(trouble.buttons));
    EXPECT_TRUE(client.WaitFor(trouble.told)) << client.Log();
    EXPECT_TRUE(client.WaitFor("Scene MainUIScene")) << client.Log();
}

const Json closedServer = {{"status", "Close"}, {"notice", "Back at noon"}, {"tag", "TankSorel"},
                           {"name", "One"},     {"runstatus", "Fluent"},    {"serverid", "1"}};

INSTANTIATE_TEST_SUITE_P(
    WholeProgram, Troubled,
    testing::Values(
        Trouble{"SilentGate", "/gate/get-resource-url.php", WebReply(200, "{}").Cut(),
                "The update has failed: RequestResUrlFail BadGateway"},
        Trouble{"UnreadableGate",
                "/gate/get-resource-url.php",
                {200, "[1]"},
                "The update has failed: RequestResUrlFail"},
        Trouble{"CutNotice", ".txt", WebReply(200, "news").Cut(),
                "The update has failed: DownLoadNoticeFail"},
        Trouble{"CutList", ".xml", WebReply(200, "<res/>").Cut(),
                "The update has failed: DownloadResXmlFail"},
        Trouble{"UnreadableList", ".xml", {200, "<res><doc"}, "The update has failed: DownloadResXmlFail"},
        Trouble{"CutTables", ".zip", WebReply(200, "PK...").Cut(),
                "The update has failed: DownLoadSqliteFail"},
        Trouble{"OtherTables", ".zip", {200, "PK..."}, "The update has failed: DecompressionZipNotComeplete"},
        Trouble{"CutCode", ".code", WebReply(200, "ABCD").Cut(), "The update has failed: DownLoadCodeFail"},
        Trouble{"CutServers", "/gate/servers", WebReply(200, "{}").Cut(),
                "Dialog: The server list can't be loaded."},
        Trouble{"NoServers", "/gate/servers", Json{{"servers", Json::array()}},
                "Dialog: The server is busy."},
        Trouble{"ClosedServer", "/gate/servers", Json{{"servers", Json::array({closedServer})}},
                "Tip: Back at noon", "accepted,enter,3,enter"},
        Trouble{"CutToken", "/account/connect-token", WebReply(200, "{}").Cut(),
                "Dialog: The sign-in failed.", "accepted,enter,action,enter"}),
    [](const auto& info) { return info.param.name; });

} // namespace
