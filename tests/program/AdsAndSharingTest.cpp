/*
 * Plays the part of the advertising and sharing kits towards the two bridges of the client. A test
 * starts an action on a bridge, then reports events as the kit would and looks at what follows:
 * the waiting state, the toast, the calls to the kit and the requests to the server. RecordingKits
 * holds the prepared answers and the recorded calls, SessionStage the signed-in session. Both
 * records pile up, so they are cleared between steps that are to be judged apart.
 */
#include <algorithm>

#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Phrases.h"
#include "foundation/util/Json.h"
#include "program/bridges/GoogleMobileAdsTool.h"
#include "program/bridges/ShareSdkTool.h"
#include "program/fixture/RecordingKits.h"
#include "session/service/fixture/SessionStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class AdsAndSharing : public testing::Test, protected SessionStage {
protected:
    AdsAndSharing() {
        LogIn();
        const Engine::Ref<Engine::Object> tools = stage.world.Create("Tools");
        ads = tools->Add<GoogleMobileAdsTool>();
        sharing = tools->Add<ShareSdkTool>();
    }

    // Reports an event and runs one frame, so that the game can react before the test looks.
    void Tell(const std::string& event, const RecordingKits::Texts& values = {}) {
        kits.report(event, values);
        stage.Step();
    }
    // The requests since the last time. They arrive in their order, so one more shows that none is still on
    // its way.
    std::vector<std::string> Requests() {
        OnlineManager::RequestAsync("Game.Dequeue", nullptr);
        EXPECT_TRUE(Until([&] { return IsAsked("Game.Dequeue") && !IsWaiting(); }));
        std::vector<std::string> commands;
        // Keeps the name alone: a line is cut at its first space, and requests that don't begin
        // with "Player." are passed over.
        for (const std::string& line : Asked())
            if (line.starts_with("Player.")) commands.push_back(line.substr(0, line.find(' ')));
        // Without this the next call would return the same requests again.
        Forget();
        return commands;
    }
    // Shares, and gives the menu's place, then each platform with its content.
    RecordingKits::Texts Share(std::int32_t type) {
        // Emptied first, so a share that never reaches the kit gives an empty list and not the one
        // before.
        kits.lastArguments.clear();
        sharing->OnBtnChangeShare(type);
        stage.Step(3);
        return kits.lastArguments;
    }

    RecordingKits kits;
    Engine::Ref<GoogleMobileAdsTool> ads;
    Engine::Ref<ShareSdkTool> sharing;
};

TEST_F(AdsAndSharing, OnlyAWatchedVideoIsRewardedAndNoEndLeavesThePlayerWaiting) {
    struct Case {
        std::vector<std::string> events;
        int shown;
        std::vector<std::string> requests;
    };
    // Loaded is what brings up the video, so only the first case counts no Show. Closed without
    // Rewarded ends the waiting but asks for nothing, and only the last case sends a request.
    for (const Case& c : {Case{{"FailedToLoad"}, 0, {}}, Case{{"Loaded", "FailedToShow"}, 1, {}},
                          Case{{"Loaded", "Opening", "Closed"}, 1, {}},
                          Case{{"Loaded", "Opening", "Rewarded", "Closed"}, 1, {"Player.AdReward"}}}) {
        SCOPED_TRACE(testing::PrintToString(c.events));
        kits.calls.clear();
        ads->UserChoseToWatchAd();
        EXPECT_TRUE(IsWaiting());
        for (const std::string& event : c.events)
            Tell(event);
        EXPECT_FALSE(IsWaiting());
        EXPECT_EQ(std::ranges::count(kits.calls, "Show"), c.shown);
        EXPECT_EQ(Requests(), c.requests);
    }
    // With no kit there is no event to end the waiting, so it must not even begin.
    RecordingKits::Install(nullptr);
    ads->UserChoseToWatchAd();
    EXPECT_FALSE(IsWaiting()) << "without a kit nobody would end it";
}

TEST_F(AdsAndSharing, OffersTheNewestPictureToTheEnabledPlatforms) {
    const std::filesystem::path file = Engine::Folders::Current().data / "share.png";
    Listen({"OnChangeShareBigin", "OnChangeShareEnd"});
    // Only the question about QZone gets a yes here. The shorter "IsEnabled" further down answers
    // for all three platforms.
    kits.answers = {{"IsEnabled QZone", "1"}};
    stage.world.Part<Engine::Screen>().SetSize(320, 180);
    const RecordingKits::Texts alone = Share(3);
    ASSERT_THAT(alone, ElementsAre("100", "100", "QZone", testing::_));
    const Json content = Json::parse(alone[3]);
    EXPECT_EQ(content["imagePath"], file.string());
    EXPECT_EQ(content["text"], Text("L636-RankShareText"));
    EXPECT_THAT(events, ElementsAre("OnChangeShareBigin", "OnChangeShareEnd"));
    EXPECT_FALSE(stage.overlay->ChildByName("ShareUi"));

    sharing->SetConfig();
    EXPECT_TRUE(kits.WasAsked("Enable SinaWeibo QZone WeChatMoments"));
    EXPECT_THAT(sharing->GetDevInfo().EnabledPlatforms, IsEmpty());
    kits.answers = {{"IsEnabled", "1"}};
    stage.world.Part<Engine::Screen>().SetSize(160, 90);
    const RecordingKits::Texts all = Share(77);
    // Two numbers for the place, then pairs of platform and content, so the contents stand at 3, 5
    // and 7.
    ASSERT_THAT(all, ElementsAre("100", "100", "SinaWeibo", testing::_, "QZone", testing::_, "WeChatMoments",
                                 testing::_));
    EXPECT_EQ(Json::parse(all[3])["objectId"], "SinaID");
    EXPECT_EQ(Json::parse(all[5])["text"], "") << "no such type";
    // The first share was made at a width of 320. Reading 160 shows that the second one has
    // replaced the picture.
    EXPECT_EQ(Engine::Texture::Decode(Engine::Files::Read(file).value_or(""))->Width(), 160);
}

TEST_F(AdsAndSharing, OnlyASuccessIsReportedToTheServer) {
    stage.world.Part<Engine::Screen>().SetSize(160, 90);
    Share(0);
    Tell("Cancel");
    EXPECT_EQ(Toast(), "");
    Tell("Fail", {"here", "no network"});
    EXPECT_EQ(Toast(), "fail! throwable stack = here; error msg = no network");
    // Asked before the success is told, so the one request found afterwards can't stem from the
    // cancelled or the failed share.
    EXPECT_THAT(Requests(), IsEmpty());
    Tell("Success");
    EXPECT_THAT(Requests(), ElementsAre("Player.Share"));
}

} // namespace
