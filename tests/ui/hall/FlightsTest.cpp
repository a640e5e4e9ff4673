// Icons on their way to the hall's counters.

#include "data/records/items/ItemIds.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/RoomForTexts.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/hall/fly/CommonFlyManager.h"
#include "ui/hall/fly/TokenAwardController.h"
#include "ui/helpers/ClientUtil.h"

using namespace Client::UI;
using namespace Client::UI::MainScene;
using Engine::Object;
using Engine::Ref;

namespace {

// Plays flights on a signed-in player's stage, outside the hall unless a test calls OpenMain. Time
// moves only through Seconds.
class Flights : public SignedIn {
protected:
    Flights() {
        SignIn("");
        place = stage.world.Create("place");
        place->SetParent(stage.canvas, false);
        Engine::Rectangle::Need(*place);
    }
    // Both managers are singletons and outlive the test, so they must let go of the objects on
    // this stage.
    ~Flights() override {
        CommonFlyManager::Instance().ClearList();
        MainUIMenuManager::Instance().Clear();
    }

    // Moves the clock, the stage and the timers together, frame by frame; stepping only one would
    // let delays and motion drift apart. The count is cut to whole frames: 0.04 gives 1.2 and so
    // one frame, and a full second is 30 frames, or 990 ms on the clock.
    void Seconds(float count) {
        for (int i = 0; i < static_cast<int>(count * 30); ++i) {
            clock.Advance(33);
            stage.Step();
            TimerManager::Instance().Check();
        }
    }
    void OpenMain() {
        hall = stage.world.Create("Main");
        MainUIMenuManager::Instance().StartUp(hall->Add<MenuBaseController>());
    }
    // Counts only icons that are switched on, as a flight may hold more than it uses.
    static int ActiveIcons(const Ref<Object>& flight) {
        int count = 0;
        for (const Ref<Object>& icon : flight->Children())
            count += icon->IsActive();
        return count;
    }
    // Null until a flight or CreateCupsAward has made the widget, so the three readers below need
    // one of these first.
    Ref<Object> Widget() { return stage.canvas->ChildByName("TokenAward"); }
    std::string Shown() { return Widget()->Descendant("have")->Get<Engine::Text>()->GetText(); }
    float Opacity() { return Widget()->Descendant("token")->Get<Engine::Graphic>()->RenderAlpha(); }
    float Bar() { return Engine::Rectangle::Of(*Widget()->Descendant("fill"))->Width(); }

    Ref<Object> place, hall;
};

TEST_F(Flights, ShowAnIconForSeveralMedals) {
    // Five icons, and five more for each full 25 medals: 74 holds two, so 15, and 100 holds four,
    // so 25.
    for (const auto& [medals, icons] :
         std::vector<std::pair<int, int>>{{24, 5}, {25, 10}, {74, 15}, {99, 20}, {100, 25}}) {
        TokenAwardController::PlayTokenFlyAnim({}, medals, 0, true, 0);
        // The newest flight is the last child.
        EXPECT_EQ(ActiveIcons(Widget()->ChildByPath("flights")->Children().back()->ChildByName("icons")),
                  icons);
        Seconds(3);
    }
    // Here the count of icons is given directly, and 40 is held down to 25.
    CommonFlyManager::Instance().SetAnimFinialTarget(place, place, nullptr, 40);
    EXPECT_EQ(ActiveIcons(place->ChildByName("Animation03")), 25);
}

TEST_F(Flights, OfMedalsFillTheBarOverItsEnd) {
    Own(ItemId::Tokens, 90);
    TokenAwardController::CreateCupsAward();
    EXPECT_EQ(Shown(), "90");
    // The medals are already owned when their flight starts: 90 shown and 140 on the way make 230.
    Own(ItemId::Tokens, 230);
    bool landed = false;
    TokenAwardController::PlayTokenFlyAnim({}, 140, 0, false, 0, [&] { landed = true; });
    float longest = 0;
    // One frame a round, 150 at most, so that the widest moment of the bar is caught. It is
    // sampled between frames, hence the wide tolerance below.
    for (int frame = 0; frame < 150 && !landed; ++frame) {
        Seconds(0.04f);
        longest = std::max(longest, Bar());
    }
    EXPECT_NEAR(longest, 296.84f, 12);
    Seconds(1);
    // The bar holds 100 medals, so 230 fill it twice, for two chests, and leave 30, or 0.3 of its
    // full width of 296.84.
    EXPECT_EQ(Shown(), "30");
    EXPECT_NEAR(Bar(), 0.3f * 296.84f, 0.1f);
    EXPECT_EQ(Widget()->Descendant("chests")->ChildByName("label")->Get<Engine::Text>()->GetText(), "2");
}

// Outside the hall, the bar of medals appears only for the flights.
TEST_F(Flights, EndTogetherWhenTheyLandWithinHalfASecond) {
    std::string ended;
    TokenAwardController::PlayTokenFlyAnim({}, 10, 1500, true, 1000, [&] { ended += "first "; });
    Seconds(0.5f);
    // The 1500 ms count as one second, which makes half a second half the way. Uncut it would be a
    // third, outside the tolerance.
    EXPECT_NEAR(Opacity(), 0.5f, 0.1f) << "whole seconds count";
    TokenAwardController::PlayTokenFlyAnim({}, 10, 0, true, 1000, [&] { ended += "second"; });
    Seconds(4);
    // The flights share one ending, and only the later callback runs.
    EXPECT_EQ(ended, "second");
    EXPECT_EQ(Opacity(), 0);
}

// As after a battle that brought medals and a star.
TEST_F(Flights, FromOnePlaceShowTheirNumbersApart) {
    OpenMain();
    TokenAwardController::PlayTokenFlyAnim({}, 20, 0, true, 0);
    TokenAwardController::PlayStarTokenFlyAnim({}, place, 1, TokenAwardController::AwardType::WinToken,
                                               nullptr);
    Seconds(0.7f);
    ExpectRoomForTexts(stage.world, "two flights");
}

TEST_F(Flights, OfStarMedalsAreForTheHallOnly) {
    int ended = 0;
    const auto fly = [&] {
        TokenAwardController::PlayStarTokenFlyAnim({}, place, 3, TokenAwardController::AwardType::WinToken,
                                                   [&] { ++ended; });
    };
    fly();
    // Without the hall there is no flight and no widget, but the callback still runs at once, so a
    // caller that waits for it goes on.
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(Widget());
    OpenMain();
    fly();
    // In the hall the callback waits for the landing, and the blocker is up until then.
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(Widget()->Descendant("blocker")->IsActive());
    Seconds(3);
    EXPECT_EQ(ended, 2);
    EXPECT_FALSE(Widget()->Descendant("blocker")->IsActive());
}

TEST_F(Flights, OfAnyIconGoAgainAndCallBackOnce) {
    const Ref<Object> target = stage.world.Create("target");
    target->SetParent(stage.canvas, false);
    Engine::Rectangle::Need(*target).SetAnchoredPosition({900, 400});
    int arrived = 0;
    const auto fly = [&] {
        CommonFlyManager::Instance().SetAnimFinialTarget(
            place, target, Client::ClientUtil::GetSprite("property", "gold_coin"), 5, "", [&] { ++arrived; });
    };
    fly();
    Seconds(2);
    fly();
    Seconds(2);
    EXPECT_EQ(arrived, 2);
    // The second flight used the object of the first again instead of adding another.
    EXPECT_EQ(place->ChildCount(), 1);
    fly();
    // Switching off the starting place stops the flight, and its callback does not come.
    place->SetActive(false);
    Seconds(2);
    EXPECT_EQ(arrived, 2);
}

} // namespace
