// Signing in day by day: what each card shows, and what a tap on it does.

#include "data/records/items/ItemIds.h"
#include "engine/draw/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/Image.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/season/activity/ActivityBase.h"
#include "ui/season/activity/ActivityStage.h"
#include "ui/season/activity/signin/NewbieIconController.h"
#include "ui/shop/offers/PopUpWindowController.h"

using namespace Client::UI::Activity;
using Client::UI::PopUpBox::PopUpWindowController;
using Engine::Object;
using Engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Builds a sign-in activity with a chosen number of days, sets how far the player has signed, and
// checks the cards and the requests that taps send. ConfigureDays comes first, because Draw looks
// up activity 1 and hands it to the page. Draw also throws away the requests so far, so a later
// Take holds only what the test itself caused. The page is opened once and redrawn from then on,
// which lets a test shrink or change the days beneath it.
class SignInPage : public ActivityStage {
protected:
    // So many days, with gold for each but the last.
    void ConfigureDays(int count, std::int32_t lastReward = ItemId::Diamonds) {
        // Day i gets the id 100 + i, the sign number i and a reward of i * 10. With five days the
        // last card is therefore id 105 with an amount of 50. A count of 0 leaves an activity
        // without any days.
        std::string days = Open(1, "a_type: 1");
        for (int i = 1; i <= count; ++i)
            days += Engine::Format(
                "signs {{ activity_id: 1 activity_sub_id: {0} sign_num: {1} rewards {{ id: {2} value: {3} }} "
                "}} ",
                100 + i, i, i == count ? lastReward : static_cast<std::int32_t>(ItemId::Golds), i * 10);
        Configure(days);
    }
    void SignedInOn(int dayNumber, std::int32_t value, Pb::TasksStaus status) {
        Reach(1, Engine::Format("activity_sub_id: {0} event_data {{ current_val: {1} status: {2} }}",
                                100 + dayNumber, value, status));
    }
    void Draw() {
        if (!page) page = stage.Open("UI/Activity/NewbieLogin");
        page->Get<ActivityBase>()->FlushUI(Player().ActivityData->GetActivityPrototype(1));
        stage.Step(2);
        requests.Take();
    }
    // Cards that are hidden are skipped, so the result follows the configured days even if the
    // page holds on to more cards than it shows.
    std::vector<Ref<Object>> CardsIn(const char* place) {
        std::vector<Ref<Object>> cards;
        for (const auto& card : page->Descendant(place)->GetAllInChildren<NewbieIconController>())
            if (card->GetObject()->IsActiveInScene()) cards.push_back(card->GetObject());
        return cards;
    }
    // Covers the row only. The large card of the last day is not among them, so six days give five
    // states.
    std::vector<std::string> States() {
        std::vector<std::string> states;
        for (const Ref<Object>& card : CardsIn("days"))
            states.push_back(TextOf(card, "state"));
        return states;
    }

    Ref<Object> page;
};

} // namespace

TEST_F(SignInPage, HasACardForEachDayAndALargeOneForTheLast) {
    ConfigureDays(7);
    Draw();
    EXPECT_EQ(CardsIn("days").size(), 6u);
    EXPECT_EQ(TextOf(CardsIn("last").at(0), "title"), "Day 7");
    // The same page is drawn again with fewer days, down to none, so cards from the longer row
    // must disappear. A single day leaves the row empty and has only the large card.
    ConfigureDays(5);
    Draw();
    EXPECT_EQ(CardsIn("days").size(), 4u);
    EXPECT_EQ(TextOf(CardsIn("last").at(0), "count"), "×50");
    ConfigureDays(1);
    Draw();
    EXPECT_THAT(CardsIn("days"), IsEmpty());
    EXPECT_EQ(CardsIn("last").size(), 1u);
    ConfigureDays(0);
    Draw();
    EXPECT_THAT(CardsIn("last"), IsEmpty());
}

TEST_F(SignInPage, OnlyWhatTheServerHasSignedIsClaimed) {
    ConfigureDays(6);
    SignedInOn(1, 1, Pb::rewarded);
    SignedInOn(2, 3, Pb::proceed); // counted beyond its number: still to come
    SignedInOn(3, 3, Pb::proceed);
    // Day 3 has reached its number, 3 of 3, and day 4 is marked finished by the server. Both read
    // "Collect", but only day 4 glows and can be claimed. Day 5 has no record and is still to
    // come.
    SignedInOn(4, 1, Pb::finished);
    Draw();
    EXPECT_THAT(States(), ElementsAre("Collected", "Not yet", "Collect", "Collect", "Not yet"));
    const auto cards = CardsIn("days");
    EXPECT_TRUE(cards[0]->Descendant("flag")->Get<Engine::Image>()->IsGrey());
    EXPECT_FALSE(Shows(cards[0], "glow"));
    EXPECT_TRUE(Shows(cards[3], "glow"));
    // Card i belongs to day i + 1, so the index left out here, 3, is day 4, the one that may be
    // claimed.
    for (const std::size_t i : {0, 1, 2, 4}) {
        Tap(cards[i]);
        EXPECT_THAT(requests.Take(), IsEmpty()) << i;
        EXPECT_TRUE(stage.world.Find("CommonItemTip")) << "tells what it is";
    }
    Tap(cards[3]);
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 1 activity_sub_id: 104"));

    // Records the claim directly in the player's data, in place of an answer from the service, and
    // then has the page redraw.
    Player().ActivityData->SetPlayerGetAward(1, 104);
    Post("FlushActivityUI");
    EXPECT_EQ(States()[3], "Collected");
}

// The service signs in for the next day while a pop-up is open, and no event tells of it.
TEST_F(SignInPage, FollowsTheNewDay) {
    ConfigureDays(3);
    Draw();
    EXPECT_EQ(States()[0], "Not yet");
    SignedInOn(1, 1, Pb::finished);
    // Neither Draw nor Post is called here, so the open page must notice the changed record by
    // itself within a step.
    stage.Step();
    EXPECT_EQ(States()[0], "Collect");
}

TEST_F(SignInPage, ADayIsClaimedAfterItHasVanishedBelowADrag) {
    ConfigureDays(3);
    SignedInOn(1, 1, Pb::finished);
    Draw();
    const Ref<Object> card = CardsIn("days").at(0);
    // The touch is left down, and its end is sent by hand further below, while the page is hidden.
    // A card that still believed itself dragged would swallow the tap that follows.
    stage.Drag(card, {200, 0}, false);
    page->SetActive(false);
    stage.Send(0, Engine::TouchPhase::Ended, InterfaceStage::MiddleOf(card));
    stage.Step();
    page->SetActive(true);
    Tap(card);
    EXPECT_THAT(requests.Take(),
                ElementsAre("Activity.ReceiveActivityReward activity_id: 1 activity_sub_id: 101"));
}

TEST_F(SignInPage, ATankStandsOnTheStageInPlaceOfItsPicture) {
    // The last reward is a tank instead of the usual diamonds, and only that makes the large card
    // show its model.
    ConfigureDays(2, 2502);
    Draw();
    const Ref<Object> large = CardsIn("last").at(0);
    EXPECT_TRUE(Shows(large, "model"));
    EXPECT_FALSE(Shows(large, "picture"));
    stage.Drag(large, {200, 0});
    EXPECT_FALSE(stage.world.Find("CommonItemTip")) << "a drag turns it and is no tap";
    // The same card is drawn again with an ordinary reward, so it has to give up the model and
    // bring back the picture.
    ConfigureDays(2);
    Draw();
    EXPECT_TRUE(Shows(large, "picture"));
}

TEST_F(SignInPage, ATankIsStillThereAfterWhatWasRevealed) {
    // The small stage is put up before the page draws its tank. Whether it is seen is judged by a
    // camera beneath it, which must go when the page is hidden and return when the page does.
    const Ref<Object> small = Engine::Instantiate(Engine::Template::Load("MainStage/TankMiNiStage"));
    const auto isSeen = [&] { return static_cast<bool>(small->GetInChildren<Engine::Camera>()); };
    ConfigureDays(2, 2502);
    Draw();
    EXPECT_TRUE(isSeen());
    page->SetActive(false);
    EXPECT_FALSE(isSeen());
    page->SetActive(true);
    EXPECT_TRUE(isSeen());
}

TEST_F(SignInPage, APopUpMakesRoomOnlyForWhatIsRevealed) {
    ConfigureDays(2);
    Draw();
    PopUpWindowController::ShowPopUpWindow(tables.PopupConfigMgr->Popups[0], nullptr);
    // A plain redraw of the activities must leave the pop-up open. Only the change of the main
    // menu to the battle box, posted next, may close it.
    Post("FlushActivityUI");
    EXPECT_TRUE(PopUpWindowController::PopupUIActive()) << "nothing is revealed";
    NotificationCenter::DefaultCenter().PostNotification(
        "OnMainMenuChanged", &Client::UI::MainTabMenu::BattleBox, &MenuType::BattleBox);
    EXPECT_FALSE(PopUpWindowController::PopupUIActive());
}
