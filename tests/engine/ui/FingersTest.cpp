// Two thumbs and more at the same time.

#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "fixtures/Hand.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Plays several fingers by number. The last place of each is kept, so Move takes a way instead of
// a position and Up lifts the finger where it is. Down has to come first, as it sets that place.
class Fingers : public testing::Test {
protected:
    void Down(int finger, const Ref<Object>& object, const Vector2& beside = Vector2(0)) {
        places[finger] = InterfaceStage::MiddleOf(object) + beside;
        Tell(finger, TouchPhase::Began);
    }
    void Move(int finger, const Vector2& way) {
        places[finger] += way;
        Tell(finger, TouchPhase::Moved);
    }
    void Up(int finger) { Tell(finger, TouchPhase::Ended); }
    // Every event gets a frame of its own, so flags that pass with the frame, such as
    // PointerWentUp, can be checked right after it.
    void Tell(int finger, TouchPhase phase) {
        stage.Send(finger, phase, places[finger]);
        stage.Step();
    }
    Vector2 Push() const {
        return glm::round(100.0f * Vector2(input.Axis("JHorizontal"), input.Axis("JVertical"))) / 100.0f;
    }

    InterfaceStage stage;
    TouchInput& input = stage.world.Part<TouchInput>();
    std::map<int, Vector2> places;
};

TEST_F(Fingers, TheNewestIsThePointer) {
    const Ref<Object> hud = stage.Show(R"(<object anchor="fill">
      <touchPad name="pad" anchor="fill"/><button name="fire" anchor="right"/></object>)");
    const Ref<Object> pad = hud->ChildByName("pad"), fire = hud->ChildByName("fire");
    Down(0, pad);
    EXPECT_TRUE(input.PointerWentDown() && input.IsPadTouched());
    Down(1, fire);
    EXPECT_TRUE(input.PointerWentDown());
    EXPECT_FALSE(input.IsPadTouched()) << "the pointer is on the button";
    EXPECT_EQ(input.PointerPosition(), places[1]);
    Move(0, {50, 0});
    EXPECT_EQ(input.PointerPosition(), places[1]);
    Up(1);
    EXPECT_TRUE(input.PointerWentUp());
    // Finger 0 is still down, yet the pointer doesn't return to it; it takes a new touch to bring
    // one.
    EXPECT_FALSE(input.IsPointerDown());
    Down(2, pad);
    EXPECT_TRUE(input.PointerWentDown() && input.IsPadTouched());
    Up(0);
    EXPECT_FALSE(input.PointerWentUp());
    Up(2);
    EXPECT_TRUE(input.PointerWentUp());
}

TEST_F(Fingers, OneOfThemMovesAList) {
    const Ref<Object> panel = stage.Show("<scrollArea size='800 600' contentSize='0 6600'/>");
    const Ref<ScrollView> list = panel->Get<ScrollView>();
    // The content is 6600 high in a view of 600, so 6000 can be scrolled; the position runs from 1
    // at the top to 0 at the bottom, and this turns it into units from the top.
    const auto offset = [&] { return (1 - list->VerticalPosition()) * 6000; };
    Down(0, panel, {0, -200});
    Move(0, {0, 100});
    const float first = offset();
    Down(1, panel, {0, 200});
    Move(1, {0, 20}); // begins to drag
    Move(0, {0, 30});
    Move(1, {0, 40});
    // Of the last three moves just the 40 counts: the 20 went into beginning the drag, and the 30
    // came from the older finger.
    EXPECT_NEAR(offset(), first + 40, 1) << "the newest";
    Up(1);
    // Lets the list come to rest, as a glide would add to the 50 measured below.
    stage.Step(60);
    const float second = offset();
    Move(0, {0, 50});
    EXPECT_NEAR(offset(), second + 50, 1) << "then the one that is left";
}

TEST_F(Fingers, AListThatGlidesStopsUnderAFingerOnAnythingInIt) {
    const Ref<Object> panel = stage.Show(R"(<object anchor="fill"><scroll name="list" size="800 600">
        <button size="800 3000"/><object size="800 3000"/></scroll></object>)");
    stage.Step();
    const Ref<Object> area = panel->ChildByName("list");
    const Ref<ScrollView> list = area->Get<ScrollView>();
    int clicks = 0;
    panel->GetInChildren<Button>()->click.Add([&] { ++clicks; });
    // Throws the list by four moves and a lift. The position falls while it glides on, as 0 is the
    // bottom.
    const auto throwIt = [&] {
        Down(0, area);
        for (int i = 0; i < 4; ++i)
            Move(0, {0, 40});
        Up(0);
        const float before = list->VerticalPosition();
        stage.Step(2);
        ASSERT_LT(list->VerticalPosition(), before) << "it glides";
    };
    throwIt();
    Down(0, area); // the button
    const float held = list->VerticalPosition();
    stage.Step(5);
    EXPECT_EQ(list->VerticalPosition(), held);
    Up(0);

    throwIt();
    // The hold above also went down on the button, so counting begins anew for the two taps.
    clicks = 0;
    TapByHand(stage.world, InterfaceStage::MiddleOf(area), 10);
    EXPECT_EQ(clicks, 0) << "he has only stopped it";
    TapByHand(stage.world, InterfaceStage::MiddleOf(area), 11);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Fingers, AListThatIsHeldWhileItVanishesComesBackWhole) {
    const Ref<Object> panel = stage.Show("<scrollArea size='800 600' contentSize='0 6600'/>");
    Down(0, panel);
    Move(0, {0, -100});
    Move(0, {0, -200});
    // Pulled down at its top, the list hangs beyond its end. The finger lifts while the list is
    // hidden, so it has to find its way back to 1 after it is shown again.
    EXPECT_GT(panel->Get<ScrollView>()->VerticalPosition(), 1);
    panel->SetActive(false);
    Up(0);
    panel->SetActive(true);
    stage.Step(30);
    EXPECT_NEAR(panel->Get<ScrollView>()->VerticalPosition(), 1, 1e-4f);
}

TEST_F(Fingers, AButtonIsHeldByTheLastOfThemUntilItVanishes) {
    const Ref<Object> panel = stage.Show("<object size='400 400'><button name='fire'/></object>");
    const Ref<Button> fire = panel->Child(0)->Get<Button>();
    std::vector<int> lifted;
    fire->up.Add([&](const Pointer& pointer) { lifted.push_back(pointer.finger); });
    for (const int finger : {0, 1})
        Down(finger, fire->GetObject());
    // The button stays pressed by finger 1, so up comes once, with the finger that leaves last.
    Up(0);
    EXPECT_TRUE(fire->IsPressed());
    EXPECT_THAT(lifted, IsEmpty());
    Up(1);
    EXPECT_FALSE(fire->IsPressed());
    EXPECT_THAT(lifted, ElementsAre(1));

    Down(0, fire->GetObject());
    // Hiding ends the press without up. Finger 0 is still on the screen but holds nothing, so
    // finger 1 alone presses and lifts the button.
    panel->SetActive(false);
    panel->SetActive(true);
    EXPECT_FALSE(fire->IsPressed());
    Down(1, fire->GetObject());
    Up(1);
    EXPECT_THAT(lifted, ElementsAre(1, 1)) << "the first one only rests there";
    Up(0);
    EXPECT_THAT(lifted, ElementsAre(1, 1));
}

TEST_F(Fingers, TheNewestMovesASlider) {
    const Ref<Object> panel = stage.Open("UI/Demo/Widgets");
    stage.Step();
    const Ref<Slider> volume = panel->Descendant("volume")->Get<Slider>();
    Down(0, volume->GetObject(), {-100, 0});
    Down(1, volume->GetObject(), {100, 0});
    Move(1, {5, 0});
    const float value = volume->GetValue();
    // Finger 0 stands some 200 units to the left, so the value would jump if it counted.
    Move(0, {0, 5});
    EXPECT_EQ(volume->GetValue(), value);
}

// As when a player is destroyed with his thumb on the stick, or lays it there while the battle loads.
TEST_F(Fingers, AStickTakesTheThumbThatWasThereBeforeIt) {
    for (const bool isDynamic : {false, true}) {
        const Ref<Object> hud = stage.Show(R"(<object anchor="fill">
          <touchPad name="pad" anchor="fill"/><joystick name="stick" anchor="bottom left"/></object>)");
        const Ref<Object> stick = hud->ChildByName("stick");
        stick->Get<Joystick>()->SetDynamic(isDynamic);
        Down(0, stick);
        Move(0, {0, 170});
        EXPECT_EQ(Push(), Vector2(0, 1));
        stick->SetActive(false);
        stage.Step();
        EXPECT_EQ(Push(), Vector2(0));
        stick->SetActive(true);
        stage.Step();
        EXPECT_EQ(Push(), Vector2(0, 1)) << "it hasn't moved since";
        Up(0);
        EXPECT_EQ(Push(), Vector2(0));

        stick->SetActive(false);
        Down(0, stick);
        // The stick is hidden, so the finger lands on the pad behind and drags that. When the
        // stick comes back it takes the finger over, counting from where that went down: 170 to
        // the right is a full push.
        Move(0, {170, 0});
        EXPECT_TRUE(input.IsPadDragged());
        stick->SetActive(true);
        stage.Step();
        EXPECT_EQ(Push(), Vector2(1, 0));
        EXPECT_FALSE(input.IsPadTouched());
        Move(0, {-340, 0});
        EXPECT_EQ(Push(), Vector2(-1, 0));

        // A second finger waits until the first one lifts. One that slides in from elsewhere never gets it.
        Down(1, stick);
        Move(1, {0, -170});
        Down(2, stick, {700, 0});
        Move(2, {-700, 170});
        EXPECT_EQ(Push(), Vector2(-1, 0));
        Up(0);
        stage.Step();
        // Finger 1 was waiting, and the 170 down that it moved meanwhile counts at once.
        EXPECT_EQ(Push(), Vector2(0, -1));
        Up(1);
        stage.Step();
        EXPECT_EQ(Push(), Vector2(0));
        // The next pass uses the same finger numbers and must find them lifted.
        Up(2);
        hud->DestroyNow();
    }
}

// As on the scoreboard, which the other thumb closes.
TEST_F(Fingers, AStickTakesTheThumbFromAPanelThatCloses) {
    const Ref<Object> hud = stage.Show(R"(<object anchor="fill"><joystick name="stick" anchor="bottom left"/>
        <canvas name="board" anchor="fill" order="30"><touchButton anchor="fill"/></canvas></object>)");
    const Ref<Object> stick = hud->ChildByName("stick");
    // The board lies above the stick with order 30, and its button takes the thumb while it is
    // open.
    Down(0, stick);
    Move(0, {0, 170});
    EXPECT_EQ(Push(), Vector2(0));
    hud->ChildByName("board")->Get<Canvas>()->SetEnabled(false);
    stage.Step();
    EXPECT_EQ(Push(), Vector2(0, 1));
    Up(0);
    EXPECT_EQ(Push(), Vector2(0));
}

// The finger has turned the camera, and may have been lifted unnoticed.
TEST_F(Fingers, AStickRefusesTheCamerasFingerUntilThatLifts) {
    const Ref<Object> stick = stage.Show("<joystick/>");
    input.SetStickIgnoredFinger(0);
    Down(0, stick);
    stage.Step();
    EXPECT_FALSE(stick->Get<Joystick>()->IsTouched());
    Up(0);
    // The same number counts as a new finger after the lift, and the stick is free for it.
    Down(0, stick);
    EXPECT_TRUE(stick->Get<Joystick>()->IsTouched());
}

} // namespace
} // namespace Engine
