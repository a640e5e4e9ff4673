/*
 * Drives the sign-in panels and the server choice as a player would, with a small web server in
 * place of the account, gate and game servers. The fixture keeps the latest request and answers
 * with a reply that a test can set. Open shows a panel, the tests type and tap, and Identity
 * enters a server to see what the game sends about the player. Opening a panel again shows what
 * was remembered.
 */
#include <mutex>

#include "engine/ui/DropDown.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "fixtures/HttpServer.h"
#include "program/GameConstants.h"
#include "program/channels/ChannelManager.h"
#include "program/channels/SignIn.h"
#include "session/service/DeviceLogin.h"
#include "session/service/fixture/SessionStage.h"
#include "startup/GameResUpdateManager.h"
#include "startup/loading/LoadingController.h"
#include "startup/loading/ProtectedStorage.h"

using namespace Client;
using Engine::Object;
using Engine::Ref;

namespace {

// The first screen when its update is over.
struct IdleLoading : UI::Loading::LoadingController {
    void OnCreate() override {}
};
// Initialize is emptied as well as OnCreate, so that adding the component to the bare screen does
// not start the loading.
struct BareLoading : UI::Loading::LoadingPresenter {
    void OnCreate() override {}
    void Initialize() override {}
};

class AccountPanels : public testing::Test, protected ClientStage {
protected:
    // Members are set before this body runs, so the web server is up and its address is known
    // here.
    AccountPanels() {
        GameConstants::TestAccounts = host;
        stage.world.Create("Updates")->Add<GameResUpdateManager>();
        ChannelManager::Instance()->CreateChannelObject();
        screen = stage.Show("<object anchor='fill'/>");
        screen->Add<BareLoading>();
        screen->Add<IdleLoading>();
    }
    // The address of the test accounts and the stored password outlive the fixture, so they are
    // put back for the tests that follow.
    ~AccountPanels() override {
        GameConstants::TestAccounts = usualAccounts;
        ProtectedStorage::Set("CommonLoginPassword", "");
    }

    // The old panel is destroyed first, so whatever a second Open shows was stored outside the
    // panel.
    void Open(const std::string& name) {
        if (panel) panel->Destroy();
        panel = SDK::SignIn::AddPanel("UI/Loading/" + name, screen);
        stage.Step(2);
    }
    Ref<Object> Part(const char* name) { return panel->Descendant(name); }
    std::string Typed(const char* input) { return Part(input)->Get<Engine::TextInput>()->GetText(); }
    bool IsOn(const char* toggle) { return Part(toggle)->Get<Engine::Toggle>()->IsOn(); }
    // A finished sign-in hides its panel and puts the server choice on the screen; both have to be
    // true.
    bool ShowsServers() { return !panel->IsActive() && screen->ChildByName("ServerSelection"); }

    void ReplyWith(const std::string& body) {
        const std::lock_guard guard(lock);
        reply = body;
    }
    // Waits for the next request.
    std::string TakeRequest() {
        std::string taken;
        // Taking the request empties it, so the next call waits for a newer one. Only the latest
        // is kept: a request nobody has taken is overwritten by the one after it.
        EXPECT_TRUE(Until([&] {
            const std::lock_guard guard(lock);
            taken = std::exchange(request, "");
            return !taken.empty();
        }));
        return taken;
    }
    // Who the player says he is when he enters a server.
    Json Identity() {
        // The only usable server points to the test's own web server, so Login sends its request
        // there.
        OnlineManager& online = OnlineManager::ShareManager();
        const auto server = MakePtr<OnlineManager::Server>();
        server->Address = host;
        server->ServerId = online.UsingSeverId = "1";
        online.UsableServers = {server};
        online.Login();
        const std::string sent = TakeRequest();
        // The body begins behind the blank line that ends the headers. The line breaks still in
        // front of it are white space to the JSON parser.
        Json identity = Json::parse(sent.substr(sent.find("\r\n\r\n")));
        // These say nothing about who the player is, and without them the rest can be compared as
        // a whole.
        for (const char* const other : {"version", "channel-id", "device"})
            identity.erase(other);
        return identity;
    }

    std::mutex lock;
    std::string request, reply = "{}"; // guarded by the lock
    // The handler uses the lock and both texts, so they are declared above it: they exist before
    // the server starts and outlast it.
    HttpServer web{[this](HttpServer::Connection& connection) {
        const std::lock_guard guard(lock);
        request = connection.request;
        connection.Reply(200, reply);
    }};
    // Only host and port remain, as the scheme is cut off.
    const std::string host = web.Url("").substr(std::string_view("http://").size());
    // This is read before the constructor's body replaces the address, so it holds the value to
    // put back.
    const std::string usualAccounts = GameConstants::TestAccounts;
    Ref<Object> screen, panel;
};

TEST_F(AccountPanels, ANameSignsInAndIsOfferedAgain) {
    Open("CVLogin");
    stage.Type(Part("player"), "  ");
    stage.Tap(Part("signIn"));
    EXPECT_TRUE(panel->IsActive()) << "blanks are no name";
    // The blank behind the name must be gone both in what is sent and in what is offered again.
    stage.Type(Part("player"), "Ann ");
    stage.Tap(Part("signIn"));
    ASSERT_TRUE(ShowsServers());
    EXPECT_EQ(Identity(), Json::parse(R"({"main-account": {"domain": "CV", "name": "Ann"}})"));
    Open("CVLogin");
    EXPECT_EQ(Typed("player"), "Ann");
}

TEST_F(AccountPanels, TheDeviceSignsItselfIn) {
    Open("UDIDLogin");
    // Nothing is tapped: opening the panel is enough to sign in.
    ASSERT_TRUE(ShowsServers());
    EXPECT_EQ(Identity(), (Json{{"udid-account", {{"domain", "UDID"}, {"name", DeviceLogin::GetUUID()}}}}));
}

TEST_F(AccountPanels, AnAccountNeedsTheServicesToken) {
    Open("TestLogin");
    stage.Type(Part("account"), " ann ");
    stage.Type(Part("password"), "a&b=c");
    // The second answer reports no error but brings no token either, so it has to be refused as
    // well.
    const std::pair<const char*, std::string> refusals[] = {
        {R"({"errorCode": "L720-ServerFull"})", Text("L720-ServerFull")},
        {R"({"errorCode": "None"})", Text("L116-LoginFailedTips")}};
    for (const auto& [answer, told] : refusals) {
        ReplyWith(answer);
        stage.Tap(Part("signIn"));
        // Blanks around the account are dropped, and the password is escaped so that its & and =
        // cannot split the form: a&b=c becomes a%26b%3Dc.
        EXPECT_THAT(TakeRequest(),
                    testing::StartsWith("POST /account/login.php?api=login&account=ann&password=a%26b%3Dc "));
        EXPECT_TRUE(Until([&] { return Toast() == told; })) << Toast();
        EXPECT_TRUE(panel->IsActive());
    }
    ReplyWith(R"({"errorCode": "None", "loginToken": "t0ken"})");
    stage.Tap(Part("signIn"));
    // The sign-in's own request has to be taken away here, or Identity would mistake it for the
    // one that enters the server.
    TakeRequest();
    ASSERT_TRUE(Until([&] { return ShowsServers(); }));
    const Json identity = Identity();
    EXPECT_EQ(identity["main-account"]["domain"], "CVTEST");
    EXPECT_EQ(identity["authentication"], (Json{{"token", "t0ken"}}));
}

TEST_F(AccountPanels, APasswordIsRememberedOnlyWithItsAccountAndNeverInThePreferences) {
    Open("TestLogin");
    stage.Type(Part("account"), "ann");
    stage.Type(Part("password"), "secret");
    // Keeping the password switches on keeping the account too, and further down switching off the
    // account takes the password with it.
    stage.Tap(Part("keepPassword"));
    EXPECT_TRUE(IsOn("keepAccount"));
    // The reply is still "{}", which holds no token, so remembering does not depend on a sign-in
    // that succeeds.
    stage.Tap(Part("signIn"));
    EXPECT_FALSE(Engine::Preferences::Current().Has("CommonLoginPassword"));

    Open("TestLogin");
    EXPECT_EQ(Typed("account") + " " + Typed("password"), "ann secret");
    EXPECT_TRUE(IsOn("keepPassword"));
    stage.Tap(Part("keepAccount"));
    EXPECT_FALSE(IsOn("keepPassword"));
    stage.Tap(Part("signIn"));

    Open("TestLogin");
    EXPECT_EQ(Typed("account") + Typed("password"), "");
}

TEST_F(AccountPanels, TheChosenServerStaysChosenWhenTheListComesAgain) {
    OnlineManager::GateServerUrl = web.Url("/servers?x=1");
    ReplyWith(R"({"servers": [{"tag": "T", "name": "One", "runstatus": "Fluent", "serverid": "1"},
                              {"tag": "T", "name": "Two", "runstatus": "Fluent", "serverid": "2"}]})");
    // The remembered id makes "One" the first choice once the list has come.
    Engine::Preferences::Current().SetText("last_login_server_id", "1");
    Open("ServerSelection");
    const auto shown = [&] { return Part("server")->Get<Engine::Text>()->GetText(); };
    const auto openList = [&] {
        stage.Tap(Part("choose"));
        ASSERT_TRUE(Until([] { return !OnlineManager::ShareManager().UsableServers.empty(); }));
    };
    openList();
    EXPECT_EQ(shown(), "One");
    stage.Tap(Part("2"));
    EXPECT_EQ(shown(), "Two");
    // The same list is asked for again while the preference was set to "1", so a choice taken from
    // there anew would show "One".
    openList();
    EXPECT_EQ(shown(), "Two");
    EXPECT_EQ(OnlineManager::ShareManager().UsingSeverId, "2");
}

} // namespace
