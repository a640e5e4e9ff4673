/*
 * Checks the panel in which a player looks through the halls and picks one. The fixture signs a
 * player in with one hall in use and another owned, then opens and refreshes the panel. Tests tap
 * icons and buttons and read the marks, texts and outgoing requests. No server answers: a test
 * changes the player's data itself and then posts the notification that makes the panel read it
 * again.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MenuBaseController.h"
#include "ui/hall/look/HallIconController.h"

using Client::UI::Hall::HallIconController;
using Engine::Object;
using Engine::Ref;

namespace {

constexpr std::int32_t kSnow = 130001, kHarbor = 130002;

class HallChoice : public SignedIn {
protected:
    HallChoice() {
        SignIn("");
        // The player's data has to be complete before the panel opens and refreshes, since the
        // expected marks come from it.
        Player().ExtraData->set_hall_scene(kSnow);
        Own(kHarbor, 1);
        stage.Show(R"(<touchPad name="pad" anchor="fill"/>)");
        panel = stage.Open("UI/ChangeHall/ChangeHall");
        Show();
    }
    void Show() {
        Client::UI::Arguments none;
        panel->Get<Client::UI::MenuBaseController>()->Refresh(none);
        stage.Step();
    }
    std::vector<Ref<HallIconController>> Icons() { return panel->GetAllInChildren<HallIconController>(); }
    // Which of the icons show this.
    std::string With(const char* mark) {
        // One digit for each icon, in their order in the panel: "010" means that only the second
        // shows the mark.
        std::string shown;
        for (const auto& icon : Icons())
            shown += icon->GetObject()->Descendant(mark)->IsActive() ? '1' : '0';
        return shown;
    }
    bool IsUseGrey() { return panel->Descendant("use")->Get<Engine::Image>()->IsGrey(); }
};

TEST_F(HallChoice, ShowsWhatIsOwnedAndWhereTheRestComesFrom) {
    EXPECT_EQ(With("lock"), "001");
    EXPECT_EQ(With("current"), "100");
    EXPECT_EQ(Text("name"), "Snow station");
    // The hall looked at is the one in use, so there is nothing to ask for.
    EXPECT_TRUE(IsUseGrey());
    Tap(Icons()[2]->GetObject());
    EXPECT_EQ(Text("name"), "Amber steppe");
    EXPECT_EQ(Text("origin"), "From the season");
    EXPECT_TRUE(Shows("get"));
    EXPECT_FALSE(Shows("use"));
}

TEST_F(HallChoice, AsksForAnotherHallOnly) {
    Requests requests;
    Tap(panel->Descendant("use"));
    EXPECT_TRUE(requests.Take().empty());
    Tap(Icons()[1]->GetObject());
    EXPECT_FALSE(IsUseGrey());
    Tap(panel->Descendant("use"));
    // The button turns grey with the request and not with the answer, so another tap meanwhile
    // finds it grey.
    EXPECT_TRUE(IsUseGrey());
    EXPECT_EQ(requests.Take(), std::vector<std::string>{"Player.ChangeHallScene value: 130002"});
    // Data first, then the notification: the panel redraws during the post, and the other way
    // round it would still find the old hall.
    Player().ExtraData->set_hall_scene(kHarbor);
    NotificationCenter::DefaultCenter().PostNotification("ChangeHallSuccess");
    EXPECT_EQ(With("current"), "010");
    EXPECT_EQ(With("lock"), "001"); // the first needs no owner
    EXPECT_EQ(Text("use/label"), "In use");
}

TEST_F(HallChoice, ComesBackToTheHallThatHeLookedAt) {
    Tap(Icons()[1]->GetObject());
    // The way back carries the hall that was looked at, not the one in use. The two differ here,
    // so the button must be live.
    Client::UI::Arguments back = panel->Get<Client::UI::MenuBaseController>()->WayBack().value();
    panel->Get<Client::UI::MenuBaseController>()->Refresh(back);
    stage.Step();
    EXPECT_EQ(Text("name"), "Rust harbour") << "which still stands there";
    EXPECT_EQ(With("current"), "100");
    EXPECT_FALSE(IsUseGrey());
}

TEST_F(HallChoice, AShortTapEndsTheFullView) {
    EventLog events({"CloseTop", "ShowTopMenu"});
    Tap(panel->Descendant("full"));
    EXPECT_FALSE(Shows("description") || Shows("halls") || Shows("full"));
    const auto press = [&](int frames) {
        stage.Send(0, Engine::TouchPhase::Began, {1200, 700});
        stage.Step(frames);
        stage.Send(0, Engine::TouchPhase::Ended, {1200, 700});
        stage.Step();
    };
    // Twelve frames, 0.4 s, are a long press and leave the full view on; five, 0.17 s, are a tap
    // and end it.
    press(12);
    EXPECT_FALSE(Shows("halls"));
    press(5);
    EXPECT_TRUE(Shows("description") && Shows("halls") && Shows("full"));
    EXPECT_EQ(events.Take(), (std::vector<std::string>{"CloseTop", "ShowTopMenu"}));

    Tap(panel->Descendant("full"));
    for (const auto phase : {Engine::TouchPhase::Began, Engine::TouchPhase::Ended}) {
        stage.Send(0, phase, {1200, 700});
        // The finger is down for a single step of 0.33 s, twice as long as the tap above, yet it
        // must still count as a tap.
        stage.world.Step(0.33f);
    }
    EXPECT_TRUE(Shows("halls")) << "slow pictures make no long press";
}

} // namespace
