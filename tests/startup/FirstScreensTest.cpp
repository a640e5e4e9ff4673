/*
 * Builds the first screens one at a time from their templates and then plays the first battle
 * against scripted answers. A pretend device supplies what the client asks of the phone, and the
 * tests set its language and tag before the code that reads them runs. An answer to Game.Queue has
 * to be set before a new player signs in, because his client then asks for a battle by itself.
 * Device, preferences, language and channel are shared by the whole process, so the tests put them
 * back.
 */
#include <utility>

#include "data/records/ErrorCode.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Phrases.h"
#include "foundation/timing/TimerManager.h"
#include "program/GameConstants.h"
#include "program/GameManager.h"
#include "proto/match.pb.h"
#include "session/service/fixture/SessionStage.h"
#include "startup/GameResUpdateManager.h"
#include "startup/StartOptions.h"
#include "ui/hall/guide/GameTutorialManager.h"

using namespace Client;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Is the installed device for as long as it lives. As the first member of FirstScreens it is there
// before the stage is built and goes after the stage is gone.
struct Phone : Engine::Device {
    Phone() { Install(this); }
    ~Phone() override { Install(nullptr); }
    int Cores() const override { return 8; }
    int MemoryMegabytes() const override { return 8000; }
    int GraphicsMegabytes() const override { return 6000; }
    std::string Language() const override { return language; }
    bool IsOnline() const override { return false; }
    void AskPermission(std::string_view name) override { asked = name; }
    std::string ManifestValue(std::string_view key) const override { return key == "SERVER_TAG" ? tag : ""; }

    std::string language, tag, asked;
};

class FirstScreens : public testing::Test {
protected:
    FirstScreens() { Engine::Preferences::Install(&preferences); }
    ~FirstScreens() override {
        Engine::Phrases::SetLanguage("en_US");
        Engine::Preferences::Install(nullptr);
    }

    static Ref<Object> Make(const char* path) { return Engine::Instantiate(Engine::Template::Load(path)); }

    Phone phone;
    Engine::Preferences preferences;
    InterfaceStage stage;
};

TEST_F(FirstScreens, ChooseTheQualityThatTheMachineBears) {
    Make("UI/Startup/Managers");
    stage.Step();
    EXPECT_EQ(GameManager::Instance()->CurrentQuality(), GraphicsQuality::High);
}

TEST_F(FirstScreens, TellAFailedUpdateInThePlayersLanguage) {
    struct Case {
        const char *stored, *system, *message;
    };
    const char *const english = "No network.", *const chinese = "没有网络";
    Engine::Phrases::SetSource(nullptr); // there are no tables yet
    Make("UI/Startup/Managers");
    // A stored language counts only if the client has it: with "kr_KR", ".." or nothing stored,
    // the system's decides. The three zh regions all give Chinese, and de_DE falls back to
    // English.
    for (const Case& c :
         {Case{"", "zh_CN", chinese}, Case{"", "zh_SG", chinese}, Case{"", "zh_TW", chinese},
          Case{"zh_CN", "en_GB", chinese}, Case{"en_US", "zh_CN", english}, Case{"kr_KR", "zh_CN", chinese},
          Case{"..", "zh_CN", chinese}, Case{"", "de_DE", english}}) {
        SCOPED_TRACE(std::string(c.stored) + " on " + c.system);
        Engine::Phrases::SetLanguage("en_US"); // as a process begins
        preferences.SetText("Language", c.stored);
        phone.language = c.system;
        StartOptions().Apply();
        GameResUpdateManager::Instance()->UpdateResource(nullptr);
        const Ref<Object> message = stage.overlay->ChildByPath("ConfirmPanel/window/column/message");
        EXPECT_THAT(message->Get<Engine::Text>()->GetText(), testing::StartsWith(c.message));
        EXPECT_EQ(preferences.GetText("Language"), c.stored) << "the tables have the last word";
    }
}

TEST_F(FirstScreens, SplashTakesTheServersNameFromThePackage) {
    const std::string builtIn = std::exchange(GameConstants::Channel, "built in");
    // The order matters, as Channel isn't set back between the rounds: the two tags that must
    // change nothing come before the one that does.
    for (const auto& [tag, taken] :
         {std::pair("", "built in"), {"null", "built in"}, {"TankTest", "TankTest"}}) {
        phone.tag = tag;
        Make("UI/Startup/Splash");
        stage.Step();
        EXPECT_EQ(GameConstants::Channel, taken);
    }
    EXPECT_EQ(phone.asked, "android.permission.READ_PHONE_STATE");
    GameConstants::Channel = builtIn;
}

TEST_F(FirstScreens, CoverOfTheTransferFadesInFromNothing) {
    stage.Open("UI/Mail/Mail");
    const Ref<Object> cover = Make("UI/Startup/Transfer")->ChildByName("cover");
    const auto opacity = [&] { return cover->GetInChildren<Engine::Image>()->RenderAlpha(); };
    float last = 0;
    // At 30 frames a second the wait ends at frame 30 and the fade, 36 frames long, at 66, so 70
    // rounds leave a few to spare. The picture at frame 45 falls within the fade.
    for (int frame = 0; frame < 70; ++frame) { // a second's wait, then 1.2 s
        EXPECT_GE(opacity(), last) << frame;
        EXPECT_TRUE(frame >= 30 || opacity() == 0) << frame;
        last = opacity();
        if (frame == 45) stage.world.Part<Engine::Screen>().SavePicture(PanelPicture("Transfer-fading"));
        stage.Step();
    }
    EXPECT_EQ(last, 1);
}

class FirstBattle : public testing::Test, protected SessionStage {
protected:
    void LogInAsNewPlayer() {
        const Ptr<Pb::LoginResponse> login = Player();
        // With no step of the guide done, the client queues without a tap, which the wait below
        // relies on.
        login->mutable_extra_data()->set_newbie_step(0);
        Answer("Player.Login", login);
        Connect();
        ASSERT_TRUE(Until([&] { return IsAsked("Game.Queue"); }));
    }
    void ExpectWayBack(int error) {
        // Waits for either kind of message, so that a toast in place of the dialog fails at once
        // instead of after a long wait.
        ASSERT_TRUE(Until([&] { return !Dialog().empty() || !Toast().empty(); }));
        ASSERT_EQ(Dialog(), Error(error));
        TapDialog();
        EXPECT_THAT(scenes, ElementsAre("Loading"));
    }
};

TEST_F(FirstBattle, RefusedLeadsBackToTheStart) {
    Answer("Game.Queue", Reply::Error(ErrorCode::PlayerShipNotFound));
    LogInAsNewPlayer();
    ExpectWayBack(ErrorCode::PlayerShipNotFound);
}

TEST_F(FirstBattle, UnansweredLeadsBackToTheStart) {
    Answer("Game.Queue", Reply::Drop());
    LogInAsNewPlayer();
    // No reply ever comes, so the error has to be raised by the client itself when it has waited
    // long enough. The test lets just over 12 s pass.
    Pass(12'001);
    ExpectWayBack(17);
}

TEST_F(FirstBattle, AcceptedEndsTheWaiting) {
    // Has to come before the sign-in, or the event could pass unheard.
    Listen({"UpdateMatchStatistics"});
    LogInAsNewPlayer();
    ASSERT_TRUE(Until([&] { return !events.empty(); }));
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(Dialog(), "");
}

TEST_F(FirstBattle, RefusedOnceMoreFromTheHallIsOnlyTold) {
    LogIn();
    Answer("Game.Queue", Reply::Error(ErrorCode::PlayerShipNotFound));
    GameTutorialManager::EnterBattleTutorial();
    ASSERT_TRUE(Until([&] { return !Dialog().empty() || !Toast().empty(); }));
    // The wait ended because one of the two had a text. As the dialog is empty, it was the toast.
    EXPECT_THAT(Dialog(), IsEmpty());
}

} // namespace
