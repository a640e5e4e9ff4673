/*
 * Checks the garage screen of one tank: its crew seats, the panel that opens from them, and the
 * strip of decorations. The base fixture signs in a player with tank 2000 and opens the screen;
 * DecorationsTest adds three paints on top. Panels open and close over several frames, so many
 * tests act in the middle of a movement to see that the last wish wins. Server answers are played
 * by hand: the entity is changed first, and then the notification is posted that makes the screen
 * look at it.
 */
#include <algorithm>

#include "engine/core/Format.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/Requests.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/garage/GarageInfoController.h"

using namespace Client::UI::Garage;
using Engine::Object;
using Engine::Ref;

namespace {

// The crew seats and the decorations on the screen of a tank.
class GaragePanelsTest : public SignedIn {
protected:
    GaragePanelsTest() {
        // Seats 70 and 71 are taken, the second by a member at the top level. Members 70301 and
        // 72101 are owned but sit nowhere, so they are the candidates for the bench.
        SignIn(
            R"(tanks { tanks { id: 1 prototype_id: 2000 level: 7 crews { index: 70 crew_id: 70101 level: 2 }
                                  crews { index: 71 crew_id: 71101 level: 10 } } }
                  crews { crews { id: 6 prototype_id: 70101 level: 2 } crews { id: 7 prototype_id: 71101 level: 10 }
                          crews { id: 8 prototype_id: 70301 level: 4 } crews { id: 9 prototype_id: 72101 level: 1 } })");
        // Only two seats are to be filled, so the others are emptied on the tank itself before the
        // screen opens.
        for (const std::int32_t seat : {72, 73})
            Mallet()->RemoveCrew(seat);
        panel = stage.Open("UI/Garage/GarageInfo");
        Refresh();
    }
    void Refresh() { Refresh(Mallet()); }
    void Refresh(const Ptr<TankEntity>& tank) {
        Client::UI::Arguments args{tank};
        panel->Get<GarageInfoController>()->Refresh(args);
        stage.Step(2);
    }
    Ptr<TankEntity> Mallet() { return Player().ItemEntities->GetTank(2000); }
    // Stands in for the tap of the base fixture. Twelve frames let a movement finish; a test that
    // wants to act while it runs passes 1 or 2.
    void Tap(const Ref<Object>& object, int frames = 12) {
        stage.Tap(object);
        stage.Step(frames); // the panels take six to open
    }
    // Gives the first request that begins with the command, or an empty text, so other requests
    // sent meanwhile don't matter.
    static std::string Said(const std::vector<std::string>& requests, std::string_view command) {
        const auto found =
            std::ranges::find_if(requests, [&](const auto& one) { return one.starts_with(command); });
        return found == requests.end() ? "" : *found;
    }

    Requests requests;
};

TEST_F(GaragePanelsTest, AnotherCrewMemberTakesTheSeat) {
    EXPECT_FALSE(Shows("seat3"));
    EXPECT_EQ(TextOf(Find("seat2")->Descendant("count")), "max");
    Tap(Find("seat1"), 1);
    EXPECT_FALSE(Shows("bench")) << "it opens slowly";
    stage.Step(11);
    EXPECT_TRUE(Shows("CrewInfo"));
    EXPECT_FALSE(Shows("upgradeBlock"));
    EXPECT_EQ(TextOf(Find("CrewInfo")->Descendant("name")), "Ada");

    const Ref<Object> bench = Find("others")->ChildByName("content");
    ASSERT_EQ(bench->ChildCount(), 1) << "only of the same career";
    EXPECT_EQ(TextOf(bench->Child(0)->Descendant("name")), "Cleo");
    const std::string health = Text("value");
    Tap(bench->Child(0));
    Tap(Find("CrewInfo")->Descendant("change"));
    EXPECT_EQ(Said(requests.Take(), "Player.SetCrewOffice"),
              "Player.SetCrewOffice office: true tank_id: 2000 crew_id: 70301");

    // The answer: tapping only sent the request, and the seat changes when the entity and the
    // notification say so.
    Mallet()->SetCrew(70, 70301, 4);
    NotificationCenter::DefaultCenter().PostNotification("OnCrewChanged");
    stage.Step();
    EXPECT_EQ(TextOf(Find("seat1")->Descendant("name")), "Cleo");
    EXPECT_TRUE(Find("seat1")->Descendant("selectUp")->IsActive());
    // The two have changed places, so the former holder now waits on the bench.
    EXPECT_EQ(TextOf(bench->Child(0)->Descendant("name")), "Ada");

    Tap(Find("seat2"));
    EXPECT_TRUE(Shows("nobody"));
    Client::UI::MainUIMenuManager::Instance().Back();
    stage.Step(12);
    EXPECT_FALSE(Shows("CrewInfo"));
    EXPECT_TRUE(Shows("upgradeBlock"));
    // While the crew is open, going back is taken over to close it. If that stayed set, the next
    // step back would not leave the screen.
    EXPECT_FALSE(Client::UI::MainUIMenuManager::Instance().OverrideBackAction);
}

TEST_F(GaragePanelsTest, TheCrewFollowsTheLastTapWhileItStillMoves) {
    Tap(Find("seat1"), 2);
    // Two frames into the opening: going back must turn the movement round.
    Client::UI::MainUIMenuManager::Instance().Back();
    stage.Step(12);
    EXPECT_FALSE(Find("CrewInfo"));
    EXPECT_TRUE(Shows("upgradeBlock"));

    Tap(Find("seat1"));
    Client::UI::MainUIMenuManager::Instance().Back();
    stage.Step(2);
    // And the reverse, two frames into the closing. The end of the old movement must neither hide
    // the panel again nor clear the way back that the new one has set.
    Tap(Find("seat2"));
    EXPECT_TRUE(Shows("CrewInfo"));
    EXPECT_TRUE(Client::UI::MainUIMenuManager::Instance().OverrideBackAction);

    Tap(Find("seat1"), 2);
    // Switching the screen off cuts the opening short. The refresh has to bring it to a settled
    // state, with the crew closed.
    panel->SetActive(false); // home, and back to this tank
    panel->SetActive(true);
    Refresh();
    stage.Step(12);
    EXPECT_FALSE(Shows("CrewInfo"));
}

TEST_F(GaragePanelsTest, ATankOfOthersCannotBeDrivenAfterALookAtItsCrew) {
    const auto record = FromText<Pb::PlayerTank>("id: 2101 prototype_id: 2101 level: 1");
    // This tank is built from a record and is not among the player's own.
    Refresh(MakePtr<TankEntity>(Player().ItemEntities.Get(), record));
    Tap(Find("seat1"));
    EXPECT_TRUE(Shows("CrewInfo"));
    Client::UI::MainUIMenuManager::Instance().Back();
    stage.Step(12);
    // Closing the crew brings the buttons back, and they must be the ones for a tank that isn't
    // owned.
    EXPECT_FALSE(Shows("battle"));
    EXPECT_TRUE(Shows("source"));
}

TEST_F(GaragePanelsTest, TheSheetFollowsTheCrew) {
    const auto health = [&] { return panel->Get<GarageInfoController>()->GetShowGarageInfo()[1].KeyValue; };
    const std::string before = health();
    Player().ItemEntities->GetCrew(70101)->Upgraded();
    NotificationCenter::DefaultCenter().PostNotification("UpgradeItemSuccess", 70101);
    EXPECT_NE(health(), before);
    Mallet()->SetCrew(70, 70301, 4);
    // Read after the seat has changed but before the notification: the sheet is reckoned anew only
    // when the screen is told, so the two values differ.
    const std::string risen = health();
    NotificationCenter::DefaultCenter().PostNotification("OnCrewChanged");
    EXPECT_NE(health(), risen);
}

class DecorationsTest : public GaragePanelsTest {
protected:
    DecorationsTest() {
        // Of the three paints one is owned, one can be looked at, and one can't.
        for (std::size_t i = 0; i < 3; ++i) {
            const auto paint = Paint(i);
            paint->Order = static_cast<std::int32_t>(i);
            paint->CanPreview = i != 2;
        }
        // Listed backwards, so that the strip has to go by Order.
        tables.GetTank(2000)->Decorations = {paints[2], paints[1], paints[0]};
        Own(paints[0], 1);
        Refresh();
    }
    Ptr<DecorationPrototype> Paint(std::size_t place) {
        return tables.GetItem(paints[place]).As<DecorationPrototype>();
    }
    Ref<Object> Entry(int place) { return Find("strip")->Descendant(std::to_string(place)); }
    // The names are tried in this order, and the first one that shows is given; empty if none
    // does.
    std::string Button() {
        for (const char* name : {"get", "putOn", "inUse", "battle"})
            if (Shows(name)) return name;
        return "";
    }

    const std::vector<std::int32_t> paints{60012000, 60022000, 60012001};
};

TEST_F(DecorationsTest, OneIsTriedOnThenPutOn) {
    // The bare tank counts as a look that is owned. With one owned paint that makes two, and with
    // the one that can only be looked at, three. The paint without a preview is left out, so there
    // is no entry 3.
    EXPECT_EQ(TextOf(Find("decoration")->Descendant("have")) + "/" + Text("all"), "2/3");
    EXPECT_FALSE(Entry(3) && Entry(3)->IsActive());
    Tap(Entry(0));
    EXPECT_EQ(Button(), "inUse") << "it wears none";
    Tap(Entry(2));
    EXPECT_EQ(Button(), "get");
    Tap(Entry(1));
    EXPECT_EQ(Button(), "putOn");
    EXPECT_TRUE(Shows("details"));
    EXPECT_FALSE(Shows("groups"));
    // Drops what was sent so far, so that the next search sees only the tap below.
    requests.Take();
    Tap(Find("putOn"));
    EXPECT_EQ(Said(requests.Take(), "Player.SetDecoration"),
              Engine::Format("Player.SetDecoration tank_id: 2000 decoration: {0}", paints[0]));

    Mallet()->SetDecoration(paints[0]);
    NotificationCenter::DefaultCenter().PostNotification("OnDecorationEquiped");
    stage.Step(12);
    EXPECT_FALSE(Shows("details"));
    EXPECT_EQ(Button(), "battle");
    // Entry 0 is the bare tank. Now that a paint is worn it can be chosen, and the request carries
    // decoration 0.
    Tap(Entry(0));
    EXPECT_EQ(Button(), "putOn");
    Tap(Find("putOn"));
    EXPECT_EQ(Said(requests.Take(), "Player.SetDecoration"),
              "Player.SetDecoration tank_id: 2000 decoration: 0");
}

TEST_F(DecorationsTest, TheAnswerMayFindThemClosed) {
    Tap(Entry(1));
    Tap(Find("putOn"), 1);
    // Closes the details before the answer comes. The answer would close them too, and must do no
    // harm when there is nothing left to close.
    panel->Get<GarageInfoPresenter>()->HideSkillAndCrew(false);
    stage.Step(12);
    Mallet()->SetDecoration(paints[0]);
    NotificationCenter::DefaultCenter().PostNotification("OnDecorationEquiped");
    stage.Step(12);
    EXPECT_EQ(Button(), "battle");
}

TEST_F(DecorationsTest, EitherAPaintOrTheCrewIsOpen) {
    // After one frame the paint is still opening, and that is enough to make the tap on the seat
    // go unheard. Further down the same is tried the other way round.
    Tap(Entry(1), 1);
    Tap(Find("seat1"));
    EXPECT_TRUE(Shows("details"));
    EXPECT_FALSE(Find("CrewInfo"));
    const auto screen = panel->Get<GarageInfoPresenter>();
    screen->HideSkillAndCrew(false);
    stage.Step(12);

    Tap(Find("seat1"), 1);
    Tap(Entry(1));
    EXPECT_FALSE(Shows("details"));
    EXPECT_TRUE(Shows("CrewInfo"));
    // This draws the whole screen again, and must not bring back the block that the crew has
    // hidden.
    screen->SetInfo(Mallet(), true, true); // an answer that took its time
    EXPECT_FALSE(Shows("upgradeBlock")) << "the crew lies over it";
}

TEST_F(DecorationsTest, MakeRoomForALaterLevel) {
    for (const int frames : {1, 12}) { // also while they still open
        // The second tap lands on a look that is still locked. It closes the details and shows the
        // tip instead, whether they were open or only on their way.
        Tap(Entry(1), frames);
        Tap(Find("looks")->Child(0)->Child(3));
        EXPECT_TRUE(Shows("lockTip"));
        EXPECT_FALSE(Shows("details")) << frames;
        EXPECT_TRUE(Shows("groups"));
        EXPECT_EQ(Engine::Rectangle::Need(*Find("skills")).AnchoredPosition().x, 72) << "aside";
        Client::UI::MainUIMenuManager::Instance().Back();
        stage.Step(12);
        EXPECT_EQ(Button(), "battle");
    }
}

TEST_F(DecorationsTest, CloseAgainOnATankWithoutACrew) {
    // Opening and closing a paint also moves the crew's part of the screen, which is empty here.
    for (const std::int32_t seat : {70, 71})
        Mallet()->RemoveCrew(seat);
    Refresh();
    Tap(Entry(1));
    EXPECT_TRUE(Shows("details"));
    panel->Get<GarageInfoPresenter>()->HideSkillAndCrew(false);
    stage.Step(12);
    EXPECT_FALSE(Shows("details"));
}

TEST_F(DecorationsTest, TheStripStandsWhereTheWornOneIsSeen) {
    std::vector<std::int32_t>& list = tables.GetTank(2000)->Decorations;
    // One paint four times over makes the strip long enough to scroll, with the worn one at its
    // end.
    list = {paints[0], paints[0], paints[0], paints[0], paints[1]};
    Own(paints[1], 1);
    const auto x = [&] {
        Refresh();
        return Engine::Rectangle::Need(*Find("strip")->Descendant("content")).AnchoredPosition().x;
    };
    Mallet()->SetDecoration(paints[1]);
    EXPECT_EQ(x(), -302);
    // Without a paint the first entry is the worn one, so the strip goes back to its start.
    Mallet()->SetDecoration(0);
    EXPECT_EQ(x(), 0);
}

TEST_F(DecorationsTest, ALongDescriptionGetsRoom) {
    Tap(Entry(1));
    const auto height = [&] { return Engine::Rectangle::Need(*Find("textBox")).Height(); };
    EXPECT_EQ(height(), 180);
    // Paint(1) is entry 2 of the strip, since entry 0 is the bare tank. The text is changed before
    // the tap because the details read it when they open.
    Paint(1)->I18NDetail = std::string(400, 'a') + " " + std::string(400, 'b');
    Tap(Entry(2));
    // A short text leaves the box at 180. A long one stretches it to the height of the text plus
    // 88.
    EXPECT_EQ(height(), Engine::Rectangle::Need(*Find("textBox")->Child(0)).Height() + 88);
}

} // namespace
