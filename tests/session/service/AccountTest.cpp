#include <mutex>

#include "data/records/ErrorCode.h"
#include "engine/device/Device.h"
#include "fixtures/HttpServer.h"
#include "program/GameConstants.h"
#include "session/service/DeviceLogin.h"
#include "session/service/fixture/SessionStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Installs itself as the current device for as long as it lives. Its values are fixed, so a login
// request can be compared with an exact JSON text.
class Telephone : public Engine::Device {
public:
    Telephone() { Install(this); }
    ~Telephone() override { Install(nullptr); }

    std::string System() const override { return "Android OS 9 / API-28"; }
    std::string Model() const override { return "Brick"; }
    std::string MachineName() const override { return "box"; }
    std::string Id() const override { return "device id"; }
    bool IsOnline() const override { return isOnline; }
    // Gives the same reply for whichever permission is asked about. TelephonyId answers even while
    // this is false, so it is up to the caller to ask for permission first.
    bool HasPermission(std::string_view) const override { return isAllowed; }
    std::string TelephonyId() const override { return "telephone id"; }
    // Echoes the name, so that a request shows which setting was read: "android_id" gives
    // "android_id id".
    std::string SecureSetting(std::string_view name) const override { return std::string(name) + " id"; }
    void OpenPage(std::string_view address) override { page = address; }

    // Tests change these in the middle of a run to take away the network or grant permission.
    bool isOnline = true, isAllowed = false;
    std::string page;
};

// The services that are asked over HTTP, each with one answer.
class AccountTest : public testing::Test, protected ClientStage {
protected:
    struct Answer {
        int status = 200;
        std::string body;
    };

    // The member web already exists when this body runs, so its address can be used here.
    AccountTest() { OnlineManager::GateServerUrl = web.Url("/servers?x=1"); }

    // The answer stays in force for later requests until the next call replaces it.
    void Reply(int status, std::string body) {
        const std::lock_guard guard(lock);
        answer = {status, std::move(body)};
    }
    // Skips the four characters of the blank line that ends the HTTP headers and parses the rest.
    // Call it only after a request has come in: on an empty text, find returns npos, npos + 4
    // wraps round to 3, and substr throws.
    Json LastRequest() {
        const std::lock_guard guard(lock);
        return Json::parse(request.substr(request.find("\r\n\r\n") + 4));
    }
    // "done", or the code of the dialog.
    std::string InitServer() {
        // A request that fails shows a dialog and does not call back, so the wait has to watch for
        // both. If neither comes before Until gives up, the result is an empty text, which equals
        // no expected value.
        bool isDone = false;
        OnlineManager::ShareManager().InitServer([&] { isDone = true; });
        Until([&] { return isDone || !Dialog().empty(); });
        return isDone ? "done" : Dialog();
    }
    // Keeps the order of the list, so that a comparison checks the sorting too.
    std::vector<std::string> Ids() const {
        std::vector<std::string> ids;
        for (const auto& server : OnlineManager::ShareManager().UsableServers)
            ids.push_back(server->ServerId);
        return ids;
    }
    // An entry that is accepted as it stands. It has neither "status" nor "isNew"; tests add those
    // or spoil a field.
    static Json Server(const char* id) {
        return {{"tag", "T"}, {"name", "N"}, {"runstatus", "Busy"}, {"serverid", id}, {"notice", "why"}};
    }
    void UseThisServer() {
        const auto server = MakePtr<OnlineManager::Server>();
        server->ServerId = "3";
        server->Address = web.Url("").substr(7);
        OnlineManager::ShareManager().UsableServers = {server};
        OnlineManager::ShareManager().UsingSeverId = "3";
    }

    Telephone telephone;
    std::mutex lock;
    Answer answer;       // guarded by the lock
    std::string request; // the same
    // Declared last so that it is destroyed first: its handler uses the lock, the answer and the
    // request, which must outlive it.
    HttpServer web{[this](HttpServer::Connection& connection) {
        const std::lock_guard guard(lock);
        request = connection.request;
        connection.Reply(answer.status, answer.body);
    }};
};

TEST_F(AccountTest, SortsTheServersAndKeepsTheOneThatWasUsed) {
    // The ids arrive as 10, 2, 1. Sorted as text they would be 1, 10, 2; the test expects the
    // order of numbers, 1, 2, 10.
    Json list = {{"servers", {Server("10"), Server("2"), Server("1")}}, {"recommend-serverId", "2"}};
    list["servers"][0]["status"] = "Close";
    // The run status may come as a name, like "Busy", or as a number in text: "3" is read as Full
    // below.
    list["servers"][1]["runstatus"] = "3";
    list["servers"][1]["isNew"] = true;
    Reply(200, list.dump());
    // Server 7 is not in the list, so the recommended server 2 is taken.
    Engine::Preferences::Current().SetText("last_login_server_id", "7");
    EXPECT_EQ(InitServer(), "done");
    EXPECT_THAT(Ids(), ElementsAre("1", "2", "10"));
    OnlineManager& online = OnlineManager::ShareManager();
    EXPECT_EQ(online.UsingServer()->ServerId, "2");
    EXPECT_TRUE(online.UsableServers[1]->IsNew);
    EXPECT_EQ(online.UsableServers[1]->RunStatus, ServerRunStatus::Full);
    // Both entries were sent with the notice "why", but it is kept for the closed server 10 and
    // dropped for server 2.
    EXPECT_EQ(online.UsableServers[1]->Notice, "");
    EXPECT_EQ(online.UsableServers[1]->ResourceVersion, "0");
    EXPECT_EQ(online.UsableServers[2]->Status, ServerStatus::Close);
    EXPECT_EQ(online.UsableServers[2]->Notice, "why");

    // A remembered server that is in the list goes before the recommended one, even though it is
    // closed.
    Engine::Preferences::Current().SetText("last_login_server_id", "10");
    EXPECT_EQ(InitServer(), "done");
    EXPECT_EQ(online.UsingServer()->ServerId, "10");

    // With neither a known remembered server nor a recommendation, the first one after sorting is
    // taken.
    list.erase("recommend-serverId");
    Reply(200, list.dump());
    Engine::Preferences::Current().SetText("last_login_server_id", "7");
    EXPECT_EQ(InitServer(), "done");
    EXPECT_EQ(online.UsingServer()->ServerId, "1");
    EXPECT_EQ(online.UsingSeverId, "1");
}

TEST_F(AccountTest, AListThatIsNoneLeadsBackToTheStart) {
    // Puts the spoilt entry behind a good one, so the test shows that one bad entry rejects the
    // whole list and the good server is not kept.
    const auto with = [](const char* name, const Json& value) {
        Json server = Server("1");
        server[name] = value;
        return Json{{"servers", {Server("2"), server}}}.dump();
    };
    // A list that can't be read and a list that is well formed but empty lead to different codes.
    const struct {
        int status;
        std::string body;
        int code;
    } replies[] = {
        {500, "{}", ErrorCode::ErrGetServersFaild},
        {200, "<html>", ErrorCode::ErrGetServersFaild},
        {200, "{}", ErrorCode::ErrGetServersFaild},
        {200, with("serverid", "one"), ErrorCode::ErrGetServersFaild},
        {200, with("status", "Ajar"), ErrorCode::ErrGetServersFaild},
        {200, with("name", nullptr), ErrorCode::ErrGetServersFaild},
        {200, R"({"servers": []})", ErrorCode::ErrServerIsBusy},
    };
    for (const auto& reply : replies) {
        SCOPED_TRACE(reply.body);
        Reply(reply.status, reply.body);
        EXPECT_EQ(InitServer(), Error(reply.code));
        EXPECT_THAT(Ids(), IsEmpty());
        // The dialog has to go before the next turn, or InitServer would find it still open and
        // return its code at once.
        TapDialog();
        EXPECT_EQ(scenes.back(), "Loading");
    }
}

TEST_F(AccountTest, KnowsWhomToAskBeforeThereIsAList) {
    // The channel is global, so it is put back at the end for the tests that follow.
    const std::string before = Client::GameConstants::Channel;
    const std::string known = OnlineManager::GetLegendServer("CV")->ResourceAddress;
    Client::GameConstants::Channel = "CV";
    // The "&" in the version must arrive as %26; left as it is, it would begin a new query
    // parameter.
    EXPECT_EQ(OnlineManager::GetResourceUpdateAdrress("1&2", "CN"),
              "http://" + known +
                  "/gate/get-resource-url.php?serverTag=TankTest&mainVersion=58&minVersion=1%262&country=CN");
    Client::GameConstants::Channel = "unheard of";
    EXPECT_FALSE(OnlineManager::GetLegendServer("unheard of"));
    // No server with this id has been listed here, and the channel has none of its own.
    // UsingServer then falls back to the default address and leaves the chosen id alone.
    OnlineManager::ShareManager().UsingSeverId = "5";
    EXPECT_EQ(OnlineManager::ShareManager().UsingServer()->ResourceAddress,
              OnlineManager::DefaultResourceAddress);
    EXPECT_EQ(OnlineManager::ShareManager().UsingSeverId, "5");
    Client::GameConstants::Channel = before;
}

TEST_F(AccountTest, TellsTheServerWhoPlaysAndOnWhat) {
    using Account = OnlineManager::Account;
    OnlineManager& online = OnlineManager::ShareManager();
    // A refusal is enough here: the request has been sent in full by then, and the dialog tells
    // when to look at it.
    Reply(200, R"({"success": false, "error": 1010, "detail": "no"})");
    UseThisServer();
    online.SetAccountChannelData(nullptr, MakePtr<Account>(Account{"UDID", "device id", ""}), std::nullopt);
    online.Login();
    ASSERT_TRUE(Until([this] { return Dialog() == Error(1010); }));
    // The server is remembered although it refused the login.
    EXPECT_EQ(Engine::Preferences::Current().GetText("last_login_server_id"), "3");
    Json expected = Json::parse(R"({
        "udid-account": {"domain": "UDID", "name": "device id"}, "version": "58", "channel-id": "",
        "device": {"country-code": "CN", "os": "Android", "os-version": "Android OS 9 / API-28",
                   "mac": "null", "machine": "box", "age": "0", "OpenUDID": "null", "model": "Brick",
                   "screen": "2435x1370", "serial-number": "", "idfa": "android_id id",
                   "udid": "device id"}})");
    expected["device"]["serial-number"] = DeviceLogin::IMEI(); // kept when an earlier test was allowed to ask
    EXPECT_EQ(LastRequest(), expected);

    // Closes the first dialog, so that the wait below ends with the second answer and not with the
    // old one.
    TapDialog();
    telephone.isAllowed = true;
    // With a main account, the request leaves out "udid-account" and carries the extra JSON twice,
    // inside the account and at the top.
    online.SetAccountChannelData(MakePtr<Account>(Account{"Sorel", "Ann Other", ""}), nullptr,
                                 Json{{"proof", "a secret"}});
    online.Login();
    ASSERT_TRUE(Until([this] { return !Dialog().empty(); }));
    const Json request = LastRequest();
    EXPECT_EQ(request["main-account"]["authentication"]["proof"], "a secret");
    EXPECT_EQ(request["authentication"]["proof"], "a secret");
    EXPECT_FALSE(request.contains("udid-account"));
    EXPECT_EQ(request["device"]["serial-number"], "telephone id");
    for (const char* secret : {"a secret", "Ann Other", "device id", "telephone id"})
        EXPECT_FALSE(stage.log.Contains(secret)) << secret;
    // Proves that the login was logged at all; without this, an empty log would pass the checks
    // above.
    EXPECT_TRUE(stage.log.Contains("RealLogin"));
}

TEST_F(AccountTest, TakesTheTokenOrSaysWhyThereIsNone) {
    const std::string good = R"({"success": true, "openShare": 1, "udid": "u", "accountUserId": "user",
        "cluserId": "9", "playerId": "12345678901", "isNew": false, "host": "127.0.0.1", "port": 1,
        "token": "a secret"})";
    // Drops one field from the good answer, to show that each of those tried is required.
    const auto without = [&](const char* name) {
        Json reply = Json::parse(good);
        reply.erase(name);
        return reply.dump();
    };
    OnlineManager& online = OnlineManager::ShareManager();
    UseThisServer();
    // An answer that can't be used gives 1005 whatever its HTTP status, while a readable refusal
    // keeps its own code, as 1004 does under status 403.
    const struct {
        int status;
        std::string body;
        int code;
    } failures[] = {
        {200, "", 1005},
        {502, "<html>", 1005},
        {200, "{}", 1005},
        {200, without("playerId"), 1005},
        {200, without("host"), 1005},
        {200, without("port"), 1005},
        {200, without("token"), 1005},
        {200, without("udid"), 1005},
        {403, R"({"success": false, "error": 1004, "detail": "closed"})", 1004},
    };
    for (const auto& failure : failures) {
        SCOPED_TRACE(failure.body);
        Reply(failure.status, failure.body);
        online.Login();
        EXPECT_TRUE(Until([&] { return !Dialog().empty(); }));
        EXPECT_EQ(Dialog(), Error(failure.code));
        // Nothing may be taken over from a broken answer. The one without "token" still holds a
        // playerId and "openShare": 1, yet both values stay unset.
        EXPECT_EQ(online.PlayerId, 0);
        EXPECT_FALSE(PlayerData::Instance().OpenShare);
        TapDialog();
    }

    Reply(200, R"({"success": false, "error": 1003, "detail": "", "downloadurl": "https://x.example/new"})");
    online.Login();
    EXPECT_TRUE(Until([&] { return Dialog() == Text("L296-ErrVersionMismatch"); }));
    // Forgets the scenes that the failures above led to, so the tap must account for exactly one.
    scenes.clear();
    TapDialog();
    EXPECT_EQ(telephone.page, "https://x.example/new");
    EXPECT_THAT(scenes, ElementsAre("Loading"));

    Reply(200, good);
    online.Login();
    ASSERT_TRUE(Until([&] { return online.ClientManager != nullptr; }));
    // The id comes as text and is too large for 32 bits, so it must be held in 64.
    EXPECT_EQ(online.PlayerId, 12345678901);
    // The "cluserId" of the answer replaces the chosen id 3, but 3 is still what is remembered for
    // the next start.
    EXPECT_EQ(online.UsingSeverId, "9");
    EXPECT_TRUE(PlayerData::Instance().OpenShare);
    const Engine::Preferences& preferences = Engine::Preferences::Current();
    EXPECT_EQ(preferences.GetText("last_login_server_id"), "3");
    EXPECT_EQ(preferences.GetText("udid"), "u");
    EXPECT_EQ(preferences.GetText("accountUserId"), "user");
    EXPECT_FALSE(stage.log.Contains("a secret"));
}

TEST_F(AccountTest, AsksNobodyWithoutNetwork) {
    telephone.isOnline = false;
    UseThisServer();
    OnlineManager::ShareManager().Login();
    // The dialog is there as soon as Login returns, so there is no wait. The empty request then
    // shows that the server was not reached.
    EXPECT_EQ(Dialog(), Text("LocalNotHaveNet"));
    const std::lock_guard guard(lock);
    EXPECT_EQ(request, "");
}

} // namespace
