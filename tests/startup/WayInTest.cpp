// From the splash to the hall, and what can go wrong on the way.

#include <algorithm>
#include <fstream>

#include "battle/session/BattleManager.h"
#include "data/config/ConfigManager.h"
#include "engine/core/Files.h"
#include "engine/core/Format.h"
#include "fixtures/GameTables.h"
#include "fixtures/WholeClient.h"
#include "fixtures/Zip.h"

using LocalWorld::WebReply;

namespace {

void Offer(const WholeClient& game, const char* name, const char* text) {
    // The stream is a temporary, so the file is written and closed by the end of this statement,
    // before the game can ask for it. A second offer of the same name replaces the first.
    std::ofstream(game.downloads / name) << text;
}

// Tables in which nobody may have more friends than that. They have to be made before there is a client.
std::string TablesFor(int friends) {
    GameTables changed;
    changed.Change(
        Engine::Format("UPDATE common_options SET value = {0} WHERE keyname = 'max_friend_count'", friends));
    // The client keeps its tables under this name as well, in its "res" folder.
    return Zip({{"ferrow.sqlite3", *Engine::Files::Read(changed.File())}});
}
// An option that is missing counts as 0, which can't be mistaken for the 7 that the tests set.
int MostFriends() { return ConfigManager::Instance()->GetOption("max_friend_count", 0); }

// The server list, with the local server alone and some of its members changed.
Json ServerList(const std::string& host, const Json& changes) {
    Json server = {{"status", "Open"}, {"address", host},       {"tag", "TankSorel"},
                   {"name", "One"},    {"runstatus", "Fluent"}, {"serverid", "1"}};
    // Replaces members that are there and adds the others: "runstatus" becomes "Full", for
    // example, while "res_version" is new.
    server.update(changes);
    return {{"servers", Json::array({server})}};
}

TEST(WayIn, LeadsFromTheSplashToTheHallAndDownloadsOnce) {
    WholeClient game({.player = PlayerKind::Trained, .isFirstStart = true});
    // The first line of a notice isn't shown, so the script waits for the second one.
    Offer(game, "notice.txt", "1\nWelcome home");
    game.Play(R"(
        wait log "Scene SplashScene"
        wait log "Scene Loading"
        wait log "Unpacks"
        wait "Welcome home*"
        tap accepted
        tap enter
        wait log "Scene InterimScene"
        wait log "Scene MainUIScene"
        tap mask    # the guide
        tap battle
        wait members)");
    game.Restart();
    // The first start has logged "Unpacks" too, and only the second one counts here.
    game.log.Clear();
    game.Play("tap enter \n wait battle"); // the agreements stay accepted
    EXPECT_FALSE(game.log.Contains("Unpacks")) << "downloaded a second time";
}

TEST(WayIn, ShowsThatItIsAtWorkUntilTheNextScene) {
    WholeClient game;
    game.Play("tap accepted \n wait 0.5");
    // Slow answers keep the client waiting long enough for the loop below to look at many frames.
    game.GameService().Delay(2s);
    game.Play("tap enter");
    int frames = 0;
    // Looks before every single frame, so even a short gap in the sign would be found.
    for (game.log.Clear(); !game.log.Contains("Scene InterimScene"); ++frames) {
        ASSERT_TRUE(game.Sees("busy")) << frames;
        game.Frames();
    }
    // Without this the test would also pass if the next scene came at once and the loop saw next
    // to nothing.
    EXPECT_GT(frames, 100);
}

// People who write their first script copy the one on the page about scripts.
TEST(WayIn, TheFirstScriptOfThePageLeadsIntoABattle) {
    // A missing page throws here, rather than leaving an empty script.
    std::istringstream page(Engine::Files::Read(ProjectDir() / "src/engine/play/README.md").value());
    std::string line, script;
    while (!line.starts_with("**From the start") && std::getline(page, line)) {
    }
    // Takes the empty and the indented lines after the heading and stops at the first other one.
    // Should the heading be gone, the script stays empty and no battle starts, so the test fails.
    while (std::getline(page, line) && (line.empty() || line.starts_with("    ")))
        script += line + "\n";
    WholeClient game({.popUps = true});
    game.Play(script);
    EXPECT_TRUE(Client::Battle::BattleManager::Instance &&
                Client::Battle::BattleManager::Instance->GameStart);
}

TEST(WayIn, PatchChangesAButtonUntilTheProtocolChanges) {
    WholeClient game;
    // The first patch takes the place of the method that opens the list. The others only log that
    // their half of the loading screen begins, so that these lines can be counted.
    Offer(game, "patch.lua", R"(
        patch("Client.UI.Loading.SeverSelectPresenter", "ShowAllServers", function(self)
            class("Engine.EngineLog").Write("Error", "the button was patched")
        end)
        for _, half in ipairs{"Controller", "Presenter"} do
            patch("Client.UI.Loading.Loading" .. half, "HotfixHook", function()
                class("Engine.EngineLog").Write("Error", half .. " begins")
            end)
        end)");
    const auto isPatched = [&] {
        game.log.Clear();
        game.Play("tap choose");
        const bool hasRun = game.log.Contains("the button was patched");
        // Exactly one of the two must happen: either the patch logs its line and the list stays
        // closed, or the real method opens the list.
        EXPECT_NE(hasRun, game.Sees("servers"));
        return hasRun;
    };
    EXPECT_TRUE(isPatched());
    // Lines of the first loading must not be counted with those of the second, where each half has
    // to begin exactly once.
    game.log.Clear();
    game.World().GetScenes().Load("Loading");
    game.Play("wait log \"Scene Loading\" \n wait choose");
    for (const char* const half : {"Controller", "Presenter"})
        EXPECT_EQ(
            std::ranges::count(game.log.Lines(Engine::LogChannel::Error), half + std::string(" begins")), 1);
    std::filesystem::remove(game.downloads / "patch.lua"); // from now on only the client has it
    game.Restart();
    EXPECT_TRUE(isPatched()) << "gone with a restart";
    // The client still holds the patch, but the protocol noted beside it has changed, so the patch
    // must not run any more.
    game.preferences.SetText("ProtocolVersion", "57");
    game.Restart();
    EXPECT_FALSE(isPatched()) << "a patch for another protocol runs";
}

TEST(WayIn, PatchThatBreaksTheUpdateIsReplaced) {
    WholeClient game;
    const auto start = [&](const char* until) {
        // Cleared before the restart, so that all that this start logs can be found, and nothing
        // older.
        game.log.Clear();
        game.Restart();
        game.Play(until);
    };
    // With this method doing nothing, the update can't get past its first request, and the client
    // can't fetch a better patch by the usual way.
    Offer(game, "patch.lua", R"(print("broken runs")
        patch("Client.GameResUpdateManager", "RequestResourceUrl", function() end))");
    // This start still reaches the choice of servers; the patch does its harm only on the next
    // one.
    game.Play("wait choose");
    // Five more seconds in which the choice would have appeared if the update went on.
    start("wait log \"broken runs\" \n wait 5");
    EXPECT_FALSE(game.Sees("choose"));
    Offer(game, "patch.lua", "print('mended runs')");
    // The client holds only the broken patch when this start begins. It must leave that one out,
    // or it would never get to the download of the mended one.
    start("wait choose");
    EXPECT_TRUE(game.log.Contains("mended runs"));
    EXPECT_FALSE(game.log.Contains("broken runs"));

    // A player who closes the game during an update isn't left without his patch.
    start("wait log \"mended runs\"");
    // The start before was ended as soon as the patch had run. It must run again here, and exactly
    // once, although the same patch is still on offer.
    start("wait choose");
    EXPECT_EQ(std::ranges::count(game.log.Lines(Engine::LogChannel::Normal), std::string("mended runs")), 1);
}

TEST(WayIn, BrokenTablesAreReplaced) {
    WholeClient game({.isFirstStart = true});
    game.Play("wait enter");
    game.Restart();
    // The file exists but isn't a database, so the client can't find the damage by looking whether
    // there is a file.
    Engine::Files::Write(game.data / "res/ferrow.sqlite3", std::string(5000, 'x'));
    game.ExpectException("Error with prepare query");
    // The failure is told first; the tap then starts another try, which has to bring good tables.
    game.Play("wait log \"The update has failed: DownLoadSqliteFail\" \n tap action");
    game.EnterHall();
}

// The game has no texts in traditional Chinese, so it shows the simplified ones.
TEST(WayIn, SpeaksChineseToWhoeverReadsIt) {
    WholeClient game({.language = "zh_HK"});
    game.Play("wait enter");
    // In traditional characters this would be "開始遊戲".
    EXPECT_EQ(game.TextOf("enter"), "开始游戏");
}

// He has signed out, and somebody has changed the tables meanwhile.
TEST(WayIn, NewTablesCountAtOnce) {
    const std::string tables = TablesFor(7);
    WholeClient game;
    game.EnterHall();
    // If the usual tables said 7 already, the check at the end would prove nothing.
    ASSERT_NE(MostFriends(), 7);
    Engine::Files::Write(game.downloads / "tables.zip", tables);
    // The scene is loaded anew without a restart, so the old tables are still in memory and have
    // to give way to the new ones.
    game.World().GetScenes().Load("Loading");
    game.Play("wait log \"Unpacks\"");
    game.EnterHall();
    EXPECT_EQ(MostFriends(), 7);
}

// A server closes for an update, and the player waits for it. Once he has the new tables, later changes of
// the list don't bother him.
TEST(WayIn, AServerThatOpensWithOtherTablesIsEnteredWithThem) {
    const std::string tables = TablesFor(7);
    WholeClient game;
    Json state = {{"status", "Open"}, {"res_version", "5"}};
    // The state is captured by reference, so each request gets it as it is at that moment. The
    // host is a copy made here.
    game.WebService().On("/gate/servers", [&, host = game.WebService().Host()](const auto&) {
        return ServerList(host, state);
    });
    const auto startsAgainAfter = [&](const Json& changes) {
        game.log.Clear();
        state.update(changes);
        game.Play("wait 8");
        // Counts how often the first screen has begun within these 8 seconds. The player does
        // nothing meanwhile, so the client has to ask for the list by itself. A count also shows a
        // start that happens twice.
        return std::ranges::count(game.log.Lines(Engine::LogChannel::Normal), std::string("Scene Loading"));
    };
    game.Play("wait choose \n tap accepted");
    state["status"] = "Close";
    // Opening the list makes the client ask for it, and so it learns that the server has closed.
    game.Play("tap choose \n tap servers/*/close");
    EXPECT_EQ(startsAgainAfter({{"res_version", "6"}}), 0) << "it is still closed";
    // Version 5 is what the client started with, so there is nothing new to fetch.
    EXPECT_EQ(startsAgainAfter({{"status", "Open"}, {"res_version", "5"}}), 0) << "it is as it was";
    state["status"] = "Close";
    game.Play("tap choose \n tap servers/*/close");
    // Has to be there before the version changes, because the new start downloads it at once.
    Engine::Files::Write(game.downloads / "tables.zip", tables);
    EXPECT_EQ(startsAgainAfter({{"status", "Open"}, {"res_version", "6"}}), 1);
    // The version stays 6 from here on. Closing and opening alone must not start the client again,
    // now that it has those tables.
    EXPECT_EQ(startsAgainAfter({{"status", "Close"}}), 0);
    EXPECT_EQ(startsAgainAfter({{"status", "Open"}}), 0);
    game.EnterHall();
    EXPECT_EQ(MostFriends(), 7);
}

// The server may have been closed for an update while the player's phone slept.
TEST(WayIn, WhoComesBackToTheFirstScreenEntersWithTheTablesOfNow) {
    const std::string tables = TablesFor(7);
    WholeClient game;
    std::string version = "5";
    // The version is captured by reference, so the change below shows in the next answer.
    game.WebService().On("/gate/servers", [&, host = game.WebService().Host()](const auto&) {
        return ServerList(host, {{"res_version", version}});
    });
    game.Play("tap accepted");
    Engine::Files::Write(game.downloads / "tables.zip", tables);
    version = "6";
    // Nine hours pass for the game at once, so the list that it holds is old when the player taps.
    game.Skip(9h);
    // The tap doesn't lead straight into the hall: the client first notices the new version and
    // fetches the tables.
    game.Play("tap enter \n wait log \"Unpacks\"");
    game.EnterHall();
    EXPECT_EQ(MostFriends(), 7);
}

TEST(WayIn, AFullServerIsAskedAgain) {
    WholeClient game;
    // Only the next request gets this answer. The one after it finds the server as usual, so the
    // player gets in if the client asks again.
    game.WebService().Next("/gate/servers", ServerList(game.WebService().Host(), {{"runstatus", "Full"}}));
    game.Play(
        "tap accepted \n tap enter \n wait \"This server is full.\" \n wait 0.5 \n picture WayIn-full.png");
    game.EnterHall();
}

// One request for the list is lost, and the next one brings it.
TEST(WayIn, NobodyIsPutOutForAListThatHasComeMeanwhile) {
    WholeClient game;
    game.Play("tap accepted \n wait 0.2");
    // The reply to the first "choose" never ends, while the second "choose" is answered and brings
    // the server's row.
    game.WebService().Next("/gate/servers", WebReply(200, "{}").Stall());
    game.Play("tap choose \n tap servers/*/close \n tap choose \n wait servers/*/1 \n tap servers/*/close");
    game.EnterHall();
    // The lost request runs out only when the player is in the hall already. It may be logged, but
    // no dialog may open.
    game.Play("wait log \"get server list failed\" \n wait 0.5");
    EXPECT_FALSE(game.log.Contains("Dialog:"));
}

TEST(WayIn, ALostListIsToldWhenNoOtherIsOnItsWay) {
    WholeClient game;
    game.Play("tap accepted \n wait 0.2");
    // One for the list that "choose" asks for, and one for the request that follows it.
    for (int i = 0; i < 2; ++i)
        game.WebService().Next("/gate/servers", WebReply(200, "{}").Stall());
    game.Play("tap choose \n tap servers/*/close \n wait 5 \n tap enter \n wait busy \n wait 6");
    // About eleven seconds after the first request and six after the tap on "enter", one loss must
    // stay untold, as another request is still on its way. The dialog comes when that one is lost
    // too.
    EXPECT_FALSE(game.log.Contains("Dialog:"));
    game.Play("wait \"The server list can't be loaded.\" \n tap action");
    game.EnterHall();
}

TEST(WayIn, PlayCountsWhileTheListIsOnItsWay) {
    WholeClient game;
    game.Play("tap accepted \n wait 0.2");
    game.WebService().Next("/gate/servers", WebReply(200, "{}").Stall());
    // Only the refresh of the list is held up here. The client already has a usable list from its
    // start, so "enter" must not wait for the new one.
    game.Play("tap choose \n tap servers/*/close \n tap enter \n wait log \"Scene MainUIScene\"");
}

// The first screen has begun anew meanwhile.
TEST(WayIn, WhatAnEarlierStartHasAskedForComesTooLate) {
    WholeClient game;
    // Holds up the first start only; the request of the second start is answered.
    game.WebService().Next("/gate/get-resource-url.php", WebReply(200, "{}").Stall());
    game.Play("wait log \"Scene Loading\" \n wait 1 \n picture WayIn-slow.png");
    game.World().GetScenes().Load("Loading");
    // Twelve seconds are enough for the stalled request to run out. Its failure belongs to a start
    // that is over and must not be taken for one of the present start.
    game.Play("wait choose \n wait 12");
    EXPECT_FALSE(game.log.Contains("The update has failed"));
}

TEST(WayIn, ADownloadThatStandsStillIsGivenUp) {
    WholeClient game({.isFirstStart = true});
    // The download begins and then stands still with its connection open, so only a time limit can
    // end it. That takes longer than most waits here, hence the 40 seconds in the script.
    game.WebService().Next(".zip", WebReply(200, "PK...").Stall());
    game.Play(
        "wait log \"The update has failed: DownLoadSqliteFail RequestTimeout\" within 40 \n tap action");
    game.EnterHall();
}

TEST(WayIn, LoginGoesOnAfterTheConnectionWasCut) {
    WholeClient game;
    game.GameService().Delay(1s); // so that the cut comes before the answer
    game.Play("tap accepted \n tap enter \n wait log \"Online Server Connected!!\"");
    game.GameService().Cut();
    game.GameService().Delay(0s);
    // The player taps nothing after the cut, so the client has to connect again and finish the
    // login by itself.
    game.Play("wait log \"Online Server Connected!!\" \n wait log \"Scene MainUIScene\"");
}

TEST(WayIn, WrongTokenIsRefusedAndThePlayerGoesOn) {
    WholeClient game;
    // All is in order for the client except the token, so the refusal comes from the game service,
    // after connecting. The next token is a real one again.
    game.WebService().Next("/account/connect-token", Json{{"success", true},
                                                          {"udid", "somebody"},
                                                          {"playerId", "10001"},
                                                          {"isNew", false},
                                                          {"host", "127.0.0.1"},
                                                          {"port", game.GameService().Port()},
                                                          {"token", "made up"}});
    game.Play("tap accepted \n tap enter \n wait \"Please sign in again.\" \n tap action");
    game.EnterHall();
}

// One thing that goes wrong on the way, and what the player is told. The next try works, and leads to the
// hall.
struct Trouble {
    const char* name;
    const char* path; // a part of the request's
    WebReply reply;
    // A part of what the log says; dialogs and tips are logged as well, with "Dialog:" or "Tip:"
    // before them.
    std::string told;
    // What the player does to get into the trouble; empty where the start alone leads there.
    const char* before = "";
    // Usually the button of the dialog. A tip has no button, so the closed server waits for a
    // while instead.
    const char* after = "tap action";
    const char* exception = nullptr;
};

class Troubled : public testing::TestWithParam<Trouble> {};

TEST_P(Troubled, IsToldAndThePlayerGoesOn) {
    const Trouble& trouble = GetParam();
    // Only a client without tables is sure to ask for the ".zip". The path is compared as a
    // string, since comparing two pointers wouldn't compare the texts.
    WholeClient game({.isFirstStart = trouble.path == std::string(".zip")});
    Offer(game, "notice.txt", "1\nWelcome home");
    Offer(game, "patch.lua", "-- nothing to mend");
    // Has to be set before the first Play, because most of these requests are made without any
    // tap.
    game.WebService().Next(trouble.path, trouble.reply);
    if (trouble.exception) game.ExpectException(trouble.exception);
    game.Play(trouble.before);
    game.Play("wait log \"" + trouble.told + "\"");
    game.Play(trouble.after);
    game.EnterHall();
}

// Stands above the list of troubles that uses it, since globals of one source file are constructed
// in the order of their definitions.
const Json closedServer = {{"status", "Close"}, {"notice", "Back at noon"}, {"tag", "TankSorel"},
                           {"name", "One"},     {"runstatus", "Fluent"},    {"serverid", "1"}};

// Each step of the start has its own message, so a failure that is told for the wrong step is
// found too. "Cut" breaks the connection off during the reply; the plain replies arrive whole but
// can't be used. The names become parts of the test names, so they must differ and consist of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    WayIn, Troubled,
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
                "Tip: Back at noon", "tap accepted \n tap enter", "wait 3"},
        Trouble{"CutToken", "/account/connect-token", WebReply(200, "{}").Cut(),
                "Dialog: The sign-in failed.", "tap accepted \n tap enter"}),
    [](const auto& info) { return info.param.name; });

} // namespace
