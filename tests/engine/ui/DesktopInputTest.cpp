/*
 * Checks how keys, mouse and wheel act on widgets that are made for fingers. One layout serves the
 * tests: a pad over the whole screen, a stick, a button tied to the space key, a text input, and a
 * hidden cover that can be laid on top. The helpers pass on some input, step the stage once and
 * then read the result. For the button that is a list of notes written by its handlers and emptied
 * at each reading.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Shortcut.h"
#include "engine/ui/TouchInput.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DesktopInput : public testing::Test {
protected:
    DesktopInput() {
        const Ref<Button> button = fire->Get<Button>();
        button->down.Add([this] { notes.emplace_back("down"); });
        button->up.Add([this] { notes.emplace_back("up"); });
        button->click.Add([this] { notes.emplace_back("click"); });
    }
    // Takes the notes out while returning them, so the next call sees only what came later. The
    // key stays as set until another call changes it.
    std::vector<std::string> Space(bool down) {
        input.HoldKey(Key::Space, down);
        stage.Step();
        return std::exchange(notes, {});
    }

    // Members are built in this order: the input and the layout need the stage, and the button
    // needs the layout.
    InterfaceStage stage;
    TouchInput& input = stage.world.Part<TouchInput>();
    Ref<Object> hud = stage.Show(R"(<object anchor="fill">
      <touchPad name="pad" anchor="fill"/>
      <joystick name="stick" anchor="bottom left"/>
      <button name="fire" anchor="right" key="Space"/>
      <input name="chat" anchor="top"/>
      <panel name="cover" anchor="fill" active="false"/>
    </object>)");
    Ref<Object> fire = hud->ChildByName("fire");
    std::vector<std::string> notes;
};

TEST_F(DesktopInput, AKeyPressesItsButtonWhileTheMouseDrags) {
    stage.Drag(hud->ChildByName("pad"), {200, 0}, false);
    EXPECT_THAT(Space(true), ElementsAre("down"));
    EXPECT_THAT(Space(true), IsEmpty()) << "the keyboard repeats it";
    EXPECT_EQ(input.Touches().size(), 1u) << "it is no half of a pinch";
    EXPECT_TRUE(input.IsPadDragged());
    EXPECT_THAT(Space(false), ElementsAre("up", "click"));

    // Press and release both come before the step, and neither may get lost.
    input.HoldKey(Key::Space, true);
    EXPECT_THAT(Space(false), ElementsAre("down", "up", "click")) << "inside one frame";
}

TEST_F(DesktopInput, AKeyAlsoPressesAButtonThatTheMouseHolds) {
    const auto mouse = [&](TouchPhase phase) {
        stage.Send(0, phase, InterfaceStage::MiddleOf(fire));
        stage.Step();
        return std::exchange(notes, {});
    };
    mouse(TouchPhase::Began);
    for (int i = 0; i < 2; ++i) {
        EXPECT_THAT(Space(true), ElementsAre("down"));
        EXPECT_THAT(Space(false), ElementsAre("up", "click"));
        EXPECT_TRUE(fire->Get<Button>()->IsPressed());
    }
    EXPECT_THAT(mouse(TouchPhase::Ended), ElementsAre("up", "click"));

    mouse(TouchPhase::Began);
    Space(true);
    // The mouse lets go first and gives a click without up, which follows when the key is released
    // too. The key in the loop above gave both although the mouse still held on.
    EXPECT_THAT(mouse(TouchPhase::Ended), ElementsAre("click"));
    EXPECT_THAT(Space(false), ElementsAre("up", "click"));
    EXPECT_FALSE(fire->Get<Button>()->IsPressed());

    mouse(TouchPhase::Began);
    Space(true);
    fire->SetActive(false);
    EXPECT_THAT(Space(false), IsEmpty()) << "whoever is destroyed fires no more";
}

TEST_F(DesktopInput, AKeyReachesOnlyWhatAFingerWould) {
    const auto press = [&] {
        input.HoldKey(Key::Space, true);
        return Space(false);
    };
    hud->ChildByName("cover")->SetActive(true);
    EXPECT_THAT(press(), IsEmpty());
    hud->ChildByName("cover")->SetActive(false);
    fire->SetActive(false);
    EXPECT_THAT(press(), IsEmpty());
    // The key must not fall through to the pad that lies behind the missing button.
    EXPECT_FALSE(input.IsPadTouched());
    fire->SetActive(true);
    stage.Tap(hud->ChildByName("chat"));
    EXPECT_THAT(press(), IsEmpty()) << "it is a blank in the text";
    input.Select(nullptr);
    EXPECT_THAT(press(), ElementsAre("down", "up", "click"));
}

TEST_F(DesktopInput, AKeyThatDoesSomethingElseIsLetGoWithItsButton) {
    // The key attribute of the layout has given the button this component. With handlers of its
    // own the key calls these and no longer the button's.
    const Ref<Shortcut> key = fire->Get<Shortcut>();
    key->down.Add([this] { notes.emplace_back("held"); });
    key->up.Add([this] { notes.emplace_back("let go"); });
    EXPECT_THAT(Space(true), ElementsAre("held"));
    EXPECT_THAT(Space(false), ElementsAre("let go"));
    hud->ChildByName("cover")->SetActive(true);
    EXPECT_THAT(Space(true), IsEmpty());
    EXPECT_THAT(Space(false), IsEmpty());
    hud->ChildByName("cover")->SetActive(false);
    Space(true);
    fire->SetActive(false);
    // Unlike a button's up, this still comes after the button has gone, so what was begun by
    // "held" is also finished.
    EXPECT_THAT(Space(false), ElementsAre("let go"));
}

TEST_F(DesktopInput, ArrowsPushTheStickUnlessSomebodyTypes) {
    const auto push = [&] {
        stage.Step();
        return Vector2(input.Axis("JHorizontal"), input.Axis("JVertical"));
    };
    input.HoldKey(Key::Up, true);
    EXPECT_EQ(push(), Vector2(0)) << "nobody has allowed it";
    hud->ChildByName("stick")->Get<Joystick>()->SetKeySimulation(true);
    EXPECT_EQ(push(), Vector2(0, 1));
    stage.Tap(hud->ChildByName("chat"));
    EXPECT_EQ(push(), Vector2(0));
    // The arrow has been held all along and counts again without a new press.
    input.Select(nullptr);
    EXPECT_EQ(push(), Vector2(0, 1));
    input.HoldKey(Key::Up, false);
    EXPECT_EQ(push(), Vector2(0));
}

TEST_F(DesktopInput, TheWheelPinchesByAllItsTurnsAndTouchesNoWidget) {
    for (const float notches : {1.0f, -2.0f, 12.0f, -12.0f}) {
        input.SendWheel(notches, {1200, 700});
        float spread = 0;
        for (int frame = 0; frame < 12; ++frame) {
            stage.Step();
            EXPECT_FALSE(input.IsPadTouched() || input.IsPointerDown());
            if (input.Touches().empty()) continue;
            ASSERT_EQ(input.Touches().size(), 2u);
            const Touch &one = input.Touches()[0], &other = input.Touches()[1];
            // Adds how much the gap between both touches has grown in this frame, found by taking
            // each back by its own move. The sum comes to 121.75 a notch, negative when the
            // fingers close.
            spread += glm::distance(one.position, other.position) -
                      glm::distance(one.position - one.moved, other.position - other.moved);
        }
        EXPECT_NEAR(spread, notches * 2435 / 20, 2);
        EXPECT_THAT(input.Touches(), IsEmpty());
    }
}

TEST_F(DesktopInput, ThePadTellsATapFromADragAndTheStickLeavesTheCamerasFinger) {
    stage.Send(0, TouchPhase::Began, {1200, 700});
    stage.Step();
    EXPECT_TRUE(input.IsPadTouched() && !input.IsPadDragged());
    stage.Send(0, TouchPhase::Moved, {1300, 700});
    stage.Step();
    EXPECT_TRUE(input.IsPadTouched() && input.IsPadDragged());
    stage.Send(0, TouchPhase::Ended, {1300, 700});
    stage.Step();
    EXPECT_FALSE(input.IsPadTouched() || input.IsPadDragged());

    const Ref<Object> stick = hud->ChildByName("stick");
    input.SetStickIgnoredFinger(1);
    // Finger 1 stays down and ignored, and finger 2 can still take the stick.
    for (const int finger : {1, 2}) {
        stage.Send(finger, TouchPhase::Began, InterfaceStage::MiddleOf(stick));
        stage.Step();
        EXPECT_EQ(stick->Get<Joystick>()->IsTouched(), finger == 2);
    }
}

} // namespace
} // namespace Engine
