/*
 * Takes the sign-in of several channels from the first panel to the choice of a server. Begin
 * picks the channel and opens its login, then the test answers as the vendor's kit and reads the
 * outcome from the panels, the message window, the saved preferences and the names of the scenes
 * asked for. The number of times the server choice was announced tells whether a sign-in was
 * accepted. The last test stands apart and checks how an event treats handlers that change while
 * it is raised.
 */
#include <optional>

#include "engine/core/Preferences.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "fixtures/InterfaceStage.h"
#include "foundation/events/NotificationCenter.h"
#include "foundation/timing/ThreadHelper.h"
#include "program/GameConstants.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/channels/ChannelManager.h"
#include "program/channels/SorelSdk.h"
#include "program/fixture/RecordingKits.h"
#include "session/service/OnlineManager.h"

using namespace Client;
using SDK::VendorKits;

namespace {

class Channels : public testing::Test {
protected:
    Channels() {
        Engine::Preferences::Install(&preferences);
        stage.world.Create("ThreadHelper")->Add<ThreadHelper>();
        NotificationCenter::DefaultCenter().AddObserver(this, "ShowSeverSelectionUI", &Channels::OnServers);
        // Signing out asks for another scene. Canvas and overlay have to outlast that, as the
        // tests go on reading panels and messages there.
        stage.canvas->KeepAcrossScenes();
        stage.overlay->KeepAcrossScenes();
        // Notes the name and builds nothing, so a change of scene can be checked without loading
        // one.
        stage.world.GetScenes().SetSource([this](Engine::World&, const std::string& name) {
            scenes.push_back(name);
            return [] {};
        });
    }
    // Channel, age, game state and preferences are static and would reach into the next test. The
    // observer and the installed preferences also point into this object, which is about to go.
    ~Channels() override {
        NotificationCenter::DefaultCenter().RemoveObserver(this);
        GameConstants::ChannelFlag = ChannelTypeFlag::UDID;
        OnlineManager::age = OnlineManager::gameState = "0";
        OnlineManager::Clear();
        Engine::Preferences::Install(nullptr);
    }

    void Begin(ChannelTypeFlag type) {
        GameConstants::ChannelFlag = type;
        manager = stage.world.Create("Channels")->Add<ChannelManager>();
        manager->CreateChannelObject();
        // Called twice on purpose: a second call must not set the channel up again, which the
        // count of "init" in a later test confirms.
        manager->CreateChannelObject();
        manager->ShowLoginConOrLogin(stage.canvas);
        stage.Step(2);
    }
    Engine::Ref<Engine::Object> Panel(const char* name) { return stage.canvas->ChildByName(name); }
    // Empty if the window is missing or hidden, so an empty text means that no message is on
    // display.
    std::string Message() {
        const auto message = stage.overlay->ChildByPath("ConfirmPanel/window/column/message");
        return message && message->IsActiveInScene() ? message->Get<Engine::Text>()->GetText() : "";
    }
    void Confirm() { stage.Tap(stage.overlay->ChildByPath("ConfirmPanel/window/action")); }
    void OnServers() { ++servers; }

    Engine::Preferences preferences;
    RecordingKits kits;
    InterfaceStage stage;
    std::vector<std::string> scenes;
    Engine::Ref<ChannelManager> manager;
    int servers = 0; // how often they were shown
};

} // namespace

TEST_F(Channels, DesktopLeadsBackToTheStartAndSharesAPicture) {
    // Without a kit, sharing has to end in a tip that names the saved picture.
    VendorKits::Install(nullptr);
    stage.world.Create("Sharing")->Add<ShareSdkTool>();
    Begin(ChannelTypeFlag::UDID);
    manager->ShowShare(0);
    stage.Step(3);
    const auto tip = stage.overlay->Descendant("TipsUI");
    ASSERT_TRUE(tip);
    EXPECT_THAT(tip->Descendant("text")->Get<Engine::Text>()->GetText(), testing::EndsWith("share.png"));
    manager->Logout();
    stage.Step();
    EXPECT_EQ(scenes, std::vector<std::string>{"Loading"});
}

TEST_F(Channels, PublisherVouchesForThePlayerOrHeTriesAgain) {
    Begin(ChannelTypeFlag::SorelAndroid);
    EXPECT_EQ(manager->GetChannelId(), "SorelAndroid");
    EXPECT_TRUE(kits.WasAsked("sorelUiLogin"));
    // The account data reaches the client in this text and must not turn up in the log.
    kits.report("onLoginSuccess", {R"({"user":"secret"})"});
    stage.Step();
    EXPECT_EQ(servers, 1);
    EXPECT_FALSE(stage.log.Contains("secret"));

    for (const VendorKits::Texts& answer : {VendorKits::Texts{"7", "no"}, VendorKits::Texts{"no JSON"}}) {
        // Two texts are a reported failure. The single one is a reported success whose content
        // can't be read, which has to end in the same message.
        kits.report(answer.size() == 2 ? "onLoginFailed" : "onLoginSuccess", answer);
        stage.Step(2);
        EXPECT_EQ(Message(), "The sign-in failed. Please try again.");
        Confirm();
    }
    EXPECT_EQ(servers, 1);
    // One scene for each of the two confirmed messages, as the accepted sign-in before them loaded
    // none.
    EXPECT_EQ(scenes, (std::vector<std::string>{"Loading", "Loading"}));
}

TEST_F(Channels, FirmSignsInGuardsMinorsAndReportsNothingWithoutAPlayer) {
    kits.answers = {{"getChannelCode", "VT1"}};
    Begin(ChannelTypeFlag::VantaroAndroid);
    EXPECT_EQ(std::ranges::count(kits.calls, "init"), 1);
    stage.Tap(Panel("VTLogin")->GetInChildren<Engine::Button>()->GetObject());
    EXPECT_TRUE(kits.WasAsked("login VT1"));
    EXPECT_FALSE(Panel("VTLogin")->IsActive());
    VendorKits::Tell("VANTARO", "onLoginFinish", {"0"});
    EXPECT_TRUE(Panel("VTLogin")->IsActive()) << "no second try";
    // The refused token comes first, since the accepted one leaves the panel hidden and there
    // would be no button to tap.
    for (const auto& [token, isTaken] : {std::pair("no JSON", false), {R"({"t":1})", true}}) {
        stage.Tap(Panel("VTLogin")->GetInChildren<Engine::Button>()->GetObject());
        ASSERT_FALSE(Panel("VTLogin")->IsActive());
        // Set between the tap and the report. The second round passes only if the token is fetched
        // after the report, as until then the answer is still the bad one.
        kits.answers["getToken"] = token;
        VendorKits::Tell("VANTARO", "onLoginFinish", {"1"});
        ASSERT_EQ(Panel("VTLogin")->IsActive(), !isTaken) << token;
        EXPECT_EQ(servers, isTaken ? 1 : 0);
    }
    // No player data has been set up here, so the call has nobody to report on and just has to get
    // through.
    manager->SetInfo("enterServer");

    VendorKits::Tell("VANTARO", "onUserGuardListener", {"nothing to split"});
    // The last part is the age and the middle one decides about the message: 0 only stores 20,
    // while 1 in the next report stores 12 and stops the player.
    VendorKits::Tell("VANTARO", "onUserGuardListener", {"x:0:20"});
    EXPECT_EQ(OnlineManager::age, "20");
    EXPECT_EQ(Message(), "");
    VendorKits::Tell("VANTARO", "onUserGuardListener", {"x:1:12"});
    stage.Step();
    EXPECT_EQ(OnlineManager::age, "12");
    EXPECT_EQ(Message(), "Players under 18 can't play at this time.");
    Confirm();
    EXPECT_TRUE(kits.WasAsked("logout"));
    EXPECT_EQ(scenes, std::vector<std::string>{"Loading"});
}

TEST_F(Channels, PartnerWithAValidSignInGoesStraightOn) {
    // This channel code leads to the panel PartnerLogin. As the kit already calls the player
    // signed in and the token can be parsed, the servers follow without a tap.
    kits.answers = {{"getChannelCode", "99561RHL7597653632"}, {"isLogin", "1"}, {"getToken", "{}"}};
    Begin(ChannelTypeFlag::VantaroAndroid);
    EXPECT_FALSE(Panel("PartnerLogin")->IsActive());
    EXPECT_EQ(servers, 1);
}

TEST_F(Channels, GameServiceOfThePhoneFallsBackToTheDevice) {
    Begin(ChannelTypeFlag::IOSOversea);
    const auto press = [&] {
        stage.Tap(Panel("GoogleLogin")->GetInChildren<Engine::Button>(true)->GetObject());
    };
    press();
    EXPECT_TRUE(kits.WasAsked("authenticate"));
    VendorKits::Tell("GameCenter", "VerificationCallBack", {R"({"key":"secret"})"});
    EXPECT_EQ(preferences.GetText("LastLoginType"), "GameCenter");
    for (const char* const refusal : {R"({"error":"declined"})", "no JSON"}) {
        // A refusal, readable or not, falls back to the device and still shows the servers. That
        // makes three with the accepted sign-in before it.
        VendorKits::Tell("GameCenter", "VerificationCallBack", {refusal});
        EXPECT_EQ(preferences.GetText("LastLoginType"), "UDID") << refusal;
    }
    EXPECT_EQ(servers, 3);
    // The press above did ask the kit, and its call would hide whether Login asks again.
    kits.calls.clear();
    manager->Login();
    EXPECT_FALSE(kits.WasAsked("authenticate")) << "asked again after the player had declined";
    EXPECT_EQ(servers, 4);
    EXPECT_FALSE(stage.log.Contains("secret"));
}

// The first Raise gives "ab": the first handler swaps itself for a new one, which has to wait for
// the next turn. The second Raise gives "bc", together "abbc".
TEST(SorelEvent, HandlersComeAndGoWhileItIsRaised) {
    using Sorel::SDK::NoArgs;
    Sorel::SDK::SorelEvent<NoArgs> event;
    std::string heard;
    int once = 0;
    once = event.Add([&](const void*, const NoArgs&) {
        // The handler removes itself and then goes on using its captures, so Raise has to keep a
        // running handler alive.
        event.Remove(once);
        event.Add([&](const void*, const NoArgs&) { heard += "c"; });
        heard += "a";
    });
    event.Add([&](const void*, const NoArgs&) { heard += "b"; });
    event.Raise(nullptr, {});
    event.Raise(nullptr, {});
    EXPECT_EQ(heard, "abbc");
}
