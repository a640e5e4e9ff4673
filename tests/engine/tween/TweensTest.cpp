/*
 * Checks tweens started by code through Tweens and those that a layout holds as components, by
 * stepping a small stage and reading the widget in between. The expected numbers rest on 30 frames
 * a second, so Step(30) is one second and Step(15) brings a linear tween of one second to its
 * middle. An extra frame, as in Step(16), carries a tween past its end. End actions append names
 * to a list, which shows both that they ran and in which order.
 */
#include "engine/tween/Tweens.h"

#include "engine/tween/TweenPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class TweensTest : public testing::Test {
protected:
    InterfaceStage stage;
    Ref<Image> image = stage.Show("<image color='#ffffff'/>")->Get<Image>();
    std::vector<std::string> ends;
    std::function<void()> End(std::string name) {
        return [this, name] { ends.push_back(name); };
    }
};

TEST_F(TweensTest, MoveFromWhereTheyFindTheTargetAndTellTheirEnd) {
    Tweens::Alpha(image, 0, {.seconds = 1, .delay = 0.5f, .ease = Ease::Linear, .atEnd = End("alpha")});
    // This comes after the call but before the delay is over, and the tween starts from it: half
    // way from 0.5 to 0 is 0.25, whereas starting from the old 1 would give 0.5.
    image->SetAlpha(0.5f);
    stage.Step(30);
    EXPECT_NEAR(image->GetColor().a, 0.25f, 0.02f);
    EXPECT_TRUE(Tweens::IsRunning(image));
    stage.Step(16);
    EXPECT_EQ(image->GetColor().a, 0);
    EXPECT_THAT(ends, ElementsAre("alpha"));
    EXPECT_FALSE(Tweens::IsRunning(image));
}

TEST_F(TweensTest, EndActionsRunForZeroSecondsButNotForStoppedOnes) {
    Tweens::Fill(image, 0.25f, {.atEnd = End("zero")});
    EXPECT_EQ(image->Fill(), 0.25f) << "at once";
    EXPECT_TRUE(ends.empty()) << "not inside the starting call";
    Tweens::Scale(image->GetObject(), Vector3(2), {.seconds = 0.1f, .id = "a", .atEnd = End("stopped")});
    Tweens::Value(image, 0, 1, [](float) {}, {.seconds = 0.1f, .id = "b", .atEnd = End("other")});
    Tweens& tweens = stage.world.Part<Tweens>();
    EXPECT_TRUE(tweens.IsIdRunning("a"));
    tweens.StopId("a");
    EXPECT_FALSE(tweens.IsIdRunning("a"));
    stage.Step(5);
    EXPECT_THAT(ends, ElementsAre("zero", "other"));
    EXPECT_EQ(image->GetObject()->LocalScale().x, 1);

    Tweens::Alpha(image, 0, {.seconds = 0.1f, .atEnd = End("gone")});
    image->GetObject()->Destroy();
    stage.Step(5);
    EXPECT_EQ(ends.size(), 2u) << "a tween goes with its owner";
}

TEST_F(TweensTest, GoBackAndForthAndByRealTime) {
    Tweens::Alpha(image, 0, {.seconds = 1, .ease = Ease::Linear, .loop = Loop::BackAndForth});
    float real = 0;
    Tweens::Value(image, 0, 1, [&](float v) { real = v; },
                  {.seconds = 2, .ease = Ease::Linear, .unscaled = true});
    stage.Step(15);
    EXPECT_NEAR(image->GetColor().a, 0.5f, 0.02f);
    // After 105 frames, or 3.5 seconds, the fourth pass is half done on its way back up; 15 more
    // bring alpha to 1.
    stage.Step(30 * 3);
    EXPECT_NEAR(image->GetColor().a, 0.5f, 0.02f);
    stage.Step(15);
    EXPECT_NEAR(image->GetColor().a, 1, 0.02f);
    EXPECT_EQ(real, 1);

    stage.world.SetTimeScale(0);
    Tweens::Value(image, 0, 1, [&](float v) { real = v; }, {.seconds = 1, .unscaled = true});
    stage.Step(31);
    EXPECT_EQ(real, 1);
    EXPECT_NEAR(image->GetColor().a, 1, 0.02f);
}

TEST_F(TweensTest, LayoutsHoldTweensThatCodePlays) {
    const Ref<Object> panel = stage.Show(R"(
      <text text="">
        <component class="NumberTween" from="10" to="40" format="{0}/40" duration="1" delay="0.5" ease="Linear"/>
        <component class="ScaleTween" from="5 5 5" to="1 1 1" duration="0.2" plays="true"/>
        <component class="MoveTween" to="100 50 0" curve="0 0, 0.5 2, 1 1" duration="1" finished="NumberTween.Restart"/>
      </text>)");
    const Ref<NumberTween> number = panel->Get<NumberTween>();
    const Ref<MoveTween> move = panel->Get<MoveTween>();
    const Ref<Text> text = panel->Get<Text>();
    Rectangle& place = Rectangle::Need(*panel);
    EXPECT_EQ(panel->LocalScale().x, 5) << "plays by itself";
    stage.Step(7);
    EXPECT_EQ(panel->LocalScale().x, 1);
    EXPECT_EQ(text->GetText(), "");

    move->PlayForward();
    stage.Step(15);
    // The curve reaches 2 at half the time, so the panel overshoots to twice its goal of 100.
    EXPECT_NEAR(place.AnchoredPosition().x, 200, 1);
    stage.Step(16);
    EXPECT_EQ(place.AnchoredPosition(), Vector2(100, 50));
    EXPECT_FALSE(move->IsPlaying());
    EXPECT_EQ(text->GetText(), "10/40") << "its end has started the number";
    // The move ends after 30 of its 31 frames, so the number already has one. With these 29 that
    // is a second: half for the delay, half for the count, 10 + 30 * 0.5 = 25.
    stage.Step(29);
    EXPECT_EQ(text->GetText(), "25/40");
    number->SetToEnd();
    EXPECT_EQ(text->GetText(), "40/40");
    stage.Step(5);
    EXPECT_EQ(text->GetText(), "40/40");

    number->Restart(); // rests while nobody can see it
    panel->SetActive(false);
    stage.Step(60);
    panel->SetActive(true);
    stage.Step(30);
    EXPECT_EQ(text->GetText(), "25/40");

    move->finished.Clear();
    move->SetDuration(0);
    move->PlayBackward();
    // The layout gives no start, so the move goes back to zero, and with no duration it is there
    // before the next step.
    EXPECT_EQ(place.AnchoredPosition(), Vector2(0, 0));
    stage.Step();
    EXPECT_FALSE(move->IsPlaying());
}

TEST(TweenEnds, AreSetAndReadByCodeAndATurnTakesTheShorterWay) {
    InterfaceStage stage;
    const Ref<Object> bar = stage.Show(
        "<object><component class='SizeTween' from='0 30' to='600 30' duration='1' ease='Linear'/></object>");
    const Ref<SizeTween> tween = bar->Get<SizeTween>();
    EXPECT_EQ(tween->To(), Vector2(600, 30));
    tween->SetEnds({100, 30}, {200, 30});
    tween->Restart();
    const Ref<Object> gun = stage.world.Create();
    gun->SetLocalEuler({350, 0, 0});
    Tweens::TurnTo(gun, FromEuler({30, 0, 0}), {.seconds = 1, .ease = Ease::Linear});
    // Half a second is half of the new way from 100 to 200, not of the 0 to 600 in the layout. The
    // gun goes the 40 degrees through zero, 350 + 20 = 370 = 10; the long way round would pass
    // 190.
    stage.world.Step(0.5f);
    EXPECT_NEAR(Rectangle::Need(*bar).Width(), 150, 0.1f);
    EXPECT_NEAR(gun->LocalEuler().x, 10, 0.1f);
}

} // namespace
} // namespace Engine
