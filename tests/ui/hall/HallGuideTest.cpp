/*
 * Plays the first guide step in a hall with three buttons and checks how the guide borrows the
 * button to press: it moves under the guide's own object and later goes back to its place. A test
 * starts the check, runs a frame, taps once to pass the welcome and then gives the guide about 20
 * frames to fetch the button. Others disturb this with a moving screen, a new window size, a
 * change of scene or a missing button. The last test leaves the display aside and asks the trigger
 * conditions directly, with stock and records set just below and at their limits.
 */
#include <algorithm>

#include "data/records/items/ItemIds.h"
#include "data/records/items/ItemUpgradedConfig.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rectangle.h"
#include "foundation/timing/TimerManager.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/hall/guide/GameTutorialManager.h"
#include "ui/hall/guide/NewbieStepTriggerCondition.h"
#include "ui/shop/offers/PopUpWindowController.h"

using Client::GameTutorialManager;
using Client::NewbieStepTriggerCondition;
using Engine::Object;
using Engine::Rectangle;
using Engine::Ref;
using Engine::Vector2;

namespace {

// The hall of a player who has done everything but the first guide step, with a button to point at.
class HallGuide : public SignedIn {
protected:
    // "battle" stands between two others, so a return to the wrong place among its siblings would
    // be noticed. The screen is there before the guide is made, and the guide gets a frame to
    // start up.
    HallGuide() {
        EnterHall();
        Client::UI::MainUIMenuManager::Instance().StartUp(nullptr);
        screen =
            stage.Show("<object name='Main' anchor='fill'><button id='other'/>"
                       "<button id='battle' at='-300 200' size='200 100'/><button id='third'/></object>");
        guide = Engine::Instantiate(Engine::Template::Load("UI/Tutorial/GameTutorialManager"));
        stage.Step();
    }
    // The menu manager is a single shared instance, so what StartUp has set up would otherwise
    // reach into the next test.
    ~HallGuide() override { Client::UI::MainUIMenuManager::Instance().Clear(); }

    Ref<Object> Part(const char* name) { return guide->ChildByName(name); }
    bool IsDone(ClientNewbieStep step) {
        return Player().HasFinishNewbieStep(static_cast<std::int32_t>(step));
    }

    Ref<Object> screen, guide;
};

} // namespace

TEST_F(HallGuide, LiftsTheButtonToPressAndPutsItBack) {
    const Ref<Object> button = screen->ChildByName("battle");
    const Ref<GameTutorialManager> manager = GameTutorialManager::Instance();
    manager->StarCheckSystemTutorial();
    stage.Step();
    EXPECT_TRUE(manager->InSystemTutorial());
    stage.Tap(stage.canvas); // anywhere: the welcome only talks
    stage.Step(20);
    // Sitting under the guide's object is the sign that the button has been borrowed; the later
    // checks of its size and of the hand depend on it.
    ASSERT_EQ(guide, button->Parent());
    EXPECT_EQ(Vector2(200, 100), Rectangle::Need(*button).Size());
    EXPECT_EQ(Engine::Vector3(-200, 80, 0), Part("dialogue")->LocalPosition());
    // The hand hangs on the button itself and so moves along with it. It has to be taken off again
    // before the button goes home.
    EXPECT_EQ(Engine::Vector3(70, -25, 0), button->ChildByName("hand")->LocalPosition());
    Engine::Screen& picture = stage.world.Part<Engine::Screen>();
    picture.SavePicture(PanelPicture("Tutorial-shown"));

    stage.Tap(stage.canvas); // only the button counts
    EXPECT_EQ(guide, button->Parent());
    stage.Tap(button);
    stage.Step();
    EXPECT_EQ(button, screen->Child(1)); // where it was
    EXPECT_EQ(Vector2(-300, 200), Rectangle::Need(*button).AnchoredPosition());
    EXPECT_FALSE(button->ChildByName("hand"));
    EXPECT_TRUE(IsDone(ClientNewbieStep::Battle1));
    EXPECT_FALSE(manager->InSystemTutorial());
    EXPECT_TRUE(manager->CurrentStepProcessing());
    // The press ends the tutorial at once, but the step still counts as in progress until a timer
    // has run. Frames don't do that here: the clock is moved by hand and Check lets the timer
    // fire.
    clock.Advance(500);
    TimerManager::Instance().Check();
    EXPECT_FALSE(manager->CurrentStepProcessing());
}

TEST_F(HallGuide, BeginsAsTheHallIsMade) {
    // No frame runs between making the manager and starting the check, so it must be ready as soon
    // as it exists and report the step immediately.
    Engine::Instantiate(Engine::Template::Load("UI/Tutorial/GameTutorialManager"));
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    EXPECT_TRUE(GameTutorialManager::CurrentStepProcessing()) << "pop-ups would come ahead of it";
}

TEST_F(HallGuide, WritesAsWideAsItsBubbleIs) {
    const Ref<Object> bubble = Part("dialogue")->ChildByName("bubble");
    Part("dialogue")->SetActive(true);
    for (const float width : {500.0f, 1200.0f}) {
        Rectangle::Need(*bubble).SetWidth(width); // as an introduction's DialogueWidth does
        // The three parts keep 80 less than the bubble, 420 for 500 and 1120 for 1200, and follow
        // without a frame in between.
        for (const char* const name : {"text", "line", "speaker"})
            EXPECT_EQ(Rectangle::Need(*bubble->ChildByName(name)).Width(), width - 80) << name;
    }
}

TEST_F(HallGuide, LeavesARowAsItIsWhileItBorrowsAButton) {
    // The new screen is called "Main" too, so the old one has to be gone at once and not at the
    // end of a frame.
    screen->DestroyNow();
    screen = stage.Show(
        "<row name='Main' anchor='fill'><button id='other'/><button id='battle'/><button id='third'/></row>");
    // A row arranges its children itself: if the borrowed button left a gap, "third" would move
    // up. Its position is therefore compared before, during and after the loan.
    const auto placeOfThird = [&] { return screen->ChildByName("third")->LocalPosition(); };
    const Engine::Vector3 before = placeOfThird();
    const Vector2 place = Rectangle::Need(*screen->ChildByName("battle")).LocalToScreen({0, 0});
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    const Ref<Object> button = guide->ChildByName("battle");
    ASSERT_TRUE(button);
    EXPECT_EQ(Rectangle::Need(*button).LocalToScreen({0, 0}), place);
    EXPECT_EQ(before, placeOfThird());
    stage.Tap(button);
    stage.Step();
    EXPECT_EQ(button, screen->Child(1));
    EXPECT_EQ(before, placeOfThird());
    // Whatever kept the place open in the row must be gone once the button is back.
    EXPECT_EQ(3, screen->ChildCount());
}

TEST_F(HallGuide, WaitsForAButtonThatIsOnItsWay) {
    const Ref<Object> button = screen->ChildByName("battle");
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    for (int frame = 1; frame <= 25; ++frame) {
        // Moves the screen by 10 in each of 25 frames, down to -250. A button fetched on the way
        // would stay where it was at that moment, so the guide has to wait for it to come to rest.
        Rectangle::Need(*screen).SetAnchoredPosition({-10.0f * static_cast<float>(frame), 0});
        stage.Step();
    }
    stage.Step(3);
    ASSERT_EQ(guide, button->Parent());
    const Rectangle &home = Rectangle::Need(*screen), &place = Rectangle::Need(*button);
    // The button was declared at -300 200, so its origin must match that point of the screen in
    // its final position.
    EXPECT_EQ(place.LocalToScreen({0, 0}), home.LocalToScreen({-300, 200}));
}

// Nothing else can be pressed meanwhile.
TEST_F(HallGuide, FollowsTheButtonWhenTheWindowChanges) {
    screen->DestroyNow();
    screen = stage.Show("<object name='Main' anchor='fill'>"
                        "<button id='battle' anchor='bottom right' at='-40 40' size='200 100'/></object>");
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    // 1300 gets a single frame, so the next size arrives while the guide is still dealing with it;
    // the others get three. The last width, 1900, is the one that is measured.
    for (const int width : {1300, 1280, 1000, 1900}) { // pulled, then at rest
        stage.world.Part<Engine::Screen>().SetSize(width, 800);
        stage.Step(width == 1300 ? 1 : 3);
    }
    const Ref<Object> button = guide->ChildByName("battle");
    ASSERT_TRUE(button);
    const Rectangle &home = Rectangle::Need(*screen), &place = Rectangle::Need(*button);
    // The button is 200 by 100 and sits 40 from the right and lower edges, so its centre is 40 +
    // 100 = 140 from the right and 40 + 50 = 90 from below.
    EXPECT_LT(glm::distance(place.ScreenArea().Center(),
                            home.LocalToScreen({home.Area().Right() - 140, home.Area().y + 90})),
              1);
    // The screen's one button is with the guide, so this child is what holds its place. After four
    // changes of size there must still be just one, and one hand on the button.
    EXPECT_EQ(screen->ChildCount(), 1);
    EXPECT_EQ(std::ranges::count(button->Children(), std::string("hand"), &Object::Name), 1);
    stage.Tap(button);
    stage.Step();
    EXPECT_EQ(button, screen->Child(0));
    EXPECT_EQ(Vector2(-40, 40), Rectangle::Need(*button).AnchoredPosition());
    EXPECT_TRUE(IsDone(ClientNewbieStep::Battle1));
}

TEST_F(HallGuide, SpeaksWithinANarrowScreen) {
    stage.world.Part<Engine::Screen>().SetSize(1024, 768);
    Rectangle::Need(*screen->ChildByName("battle")).SetAnchoredPosition({-101, 200});
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    const Engine::Rect said = Rectangle::Need(*Part("dialogue")).ScreenArea();
    EXPECT_LE(said.Right(), 1024);
    // The y of an area is its lower edge, so the dialogue has to end below the button.
    EXPECT_LE(said.Top(), Rectangle::Need(*guide->ChildByName("battle")).ScreenArea().y)
        << "it hides the button";
}

TEST_F(HallGuide, IsSilentOutsideTheHall) {
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    ASSERT_TRUE(Part("dialogue")->IsActive());
    stage.world.GetScenes().Load("Elsewhere"); // a friend has begun a battle
    stage.Step(2);
    EXPECT_FALSE(Part("mask")->IsActive());
    EXPECT_FALSE(GameTutorialManager::Instance()->CurrentStepProcessing());
}

TEST_F(HallGuide, LeavesTheQueueOfATeamInSight) {
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    ASSERT_TRUE(Part("mask")->IsActive());
    Client::UI::MainUIMenuManager::Instance().ChangeToMainTabMenu(Client::UI::MainTabMenu::MatchUI);
    // The guide's parts vanish as another tab comes up, though the step itself hasn't been done.
    stage.Step(2);
    EXPECT_FALSE(Part("mask")->IsActive());
    EXPECT_FALSE(Part("dialogue")->IsActive());
}

TEST_F(HallGuide, LetsGoOfAButtonWhoseSceneHasGone) {
    const Ref<Object> button = screen->ChildByName("battle");
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    ASSERT_EQ(guide, button->Parent());
    GameTutorialManager::Instance()->StopCheckSystemTutorial();
    // The button was on loan, yet it has to go with the screen to which it belongs and not live on
    // under the guide.
    screen->Destroy();
    stage.Step(2);
    EXPECT_FALSE(button);
    EXPECT_TRUE(guide);
    EXPECT_FALSE(GameTutorialManager::Instance()->CurrentStepProcessing());
    EXPECT_FALSE(Part("mask")->IsActive());
    // The hand was a child of the button and would have been destroyed with it, had it not been
    // put back into the dialogue first.
    EXPECT_TRUE(Part("dialogue")->ChildByName("hand"));
}

TEST_F(HallGuide, StopsBlockingTheHallWhenTheButtonStaysAway) {
    // Under another name the button can't be found, while the rest of the screen stays as it was.
    screen->ChildByName("battle")->SetName("elsewhere");
    GameTutorialManager::Instance()->StarCheckSystemTutorial();
    stage.Step();
    stage.Tap(stage.canvas);
    stage.Step(20);
    EXPECT_TRUE(Part("block")->IsActive());
    // 270 frames later the guide must have stopped blocking input, but not stopped looking: as
    // soon as the name is right again, the dialogue appears within ten frames.
    stage.Step(30 * 9);
    EXPECT_FALSE(Part("block")->IsActive());
    screen->ChildByName("elsewhere")->SetName("battle");
    stage.Step(10);
    EXPECT_TRUE(Part("dialogue")->IsActive());
}

TEST_F(HallGuide, NewerManagerTakesOver) {
    const Ref<Object> newer = Engine::Instantiate(Engine::Template::Load("UI/Tutorial/GameTutorialManager"));
    stage.Step();
    // The older object is destroyed, and Instance() must lead to the new one and not to what was
    // there before.
    EXPECT_FALSE(guide);
    EXPECT_EQ(newer, GameTutorialManager::Instance()->GetObject());
}

TEST_F(HallGuide, StepsBeginWhenTheirTimeHasCome) {
    using Step = ClientNewbieStep;
    const auto begins = [](Step step) { return NewbieStepTriggerCondition::IsTrrigered(step); };
    // The count of battles picks one step: 0, 1 and 2 stand for the first, second and third, and
    // at 3 none of them begins, for which Max is entered as a step that equals none.
    for (const auto& [count, step] :
         {std::pair(0, Step::Battle1), {1, Step::Battle2}, {2, Step::Battle3}, {3, Step::Max}}) {
        Own(ItemId::HuntNewbieBattleCount, count);
        for (const Step one : {Step::Battle1, Step::Battle2, Step::Battle3})
            EXPECT_EQ(one == step, begins(one)) << count;
    }
    Own(ItemId::Tokens, 99);
    EXPECT_FALSE(begins(Step::OpenTokenChest));
    Own(ItemId::Tokens, 100);
    EXPECT_TRUE(begins(Step::OpenTokenChest));
    EXPECT_FALSE(begins(Step::DoubleMedalIntroduce));
    Own(ItemId::TokenDoublers, 1);
    EXPECT_TRUE(begins(Step::DoubleMedalIntroduce));

    // The player owns gunner 71201. With 71101 in the seat a change is worth suggesting; with
    // 71201 there already it isn't.
    for (const int gunner : {71101, 71201}) {
        SignIn("player_data { equiped_tank { tank_id: 2000 } } crews { crews { id: 5 prototype_id: 71201 } }"
               "tanks { tanks { id: 1 prototype_id: 2000 crews { crew_id: " +
               std::to_string(gunner) + " } } }");
        EXPECT_EQ(begins(Step::ChangeTankCrews), gunner != 71201) << "he has his seat already";
    }

    // Whoever can't pay for an upgrade isn't led to it.
    SignIn("tanks { tanks { id: 1 prototype_id: 2000 level: 1 } }"
           "crews { crews { id: 5 prototype_id: 72101 level: 1 } }");
    // Takes a row of tanks or of crews, both being at level 1, so the price is in row 2. The parts
    // are complete from the start, so that the single missing coin alone decides; the exact price
    // is enough.
    const auto offer = [&](const auto& row, Step step) {
        const Ptr<ItemUpgradedCost> cost = row->UpgradedConfig->GetConfig(2);
        Own(row->UpgradeMaterial, cost->ItemCount);
        Own(cost->Cost.id(), cost->Cost.value() - 1);
        EXPECT_FALSE(begins(step)) << row->Id;
        Own(cost->Cost.id(), cost->Cost.value());
        EXPECT_TRUE(begins(step)) << row->Id;
    };
    offer(tables.GetTank(2000), Step::TankUpgrade);
    offer(tables.GetCrew(72101), Step::CrewUpgrade);

    // The cups just reach the second reward and the first has been collected, so only the second
    // of the three is due.
    SignIn("player_data { most_cups: " + std::to_string(tables.GrowthConfig[1]->Cups) +
           " } extra_data { growth_rewarded: " + std::to_string(tables.GrowthConfig[0]->RewardId) + " }");
    EXPECT_FALSE(begins(Step::GrowthReward1)); // taken already
    EXPECT_TRUE(begins(Step::GrowthReward2));
    EXPECT_FALSE(begins(Step::GrowthReward3));
    for (const Step never :
         {Step::PickNickName, Step::NewbieBattleStart, Step::NewbieBattleEnd, Step::ChangeDecoration})
        EXPECT_FALSE(begins(never));

    using Client::UI::PopUpBox::PopUpWindowController;
    // GrowthReward2 is known to be due at this point, so it serves to show that an open pop-up
    // holds a step back, that closing it releases the step, and that nothing begins outside the
    // hall.
    PopUpWindowController::ShowPopUpWindow(tables.PopupConfigMgr->Popups[0], nullptr);
    EXPECT_FALSE(begins(Step::GrowthReward2));
    PopUpWindowController::SetPopUpUIActive(false);
    EXPECT_TRUE(begins(Step::GrowthReward2));
    stage.world.GetScenes().Load("Elsewhere");
    stage.Step();
    EXPECT_FALSE(begins(Step::GrowthReward2));
}
