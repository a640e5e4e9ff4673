#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/Pictures.h"
#include "program/screen/NotchUtils.h"
#include "ui/framework/ImageScale.h"
#include "ui/framework/MenuBaseController.h"

using Engine::Object;
using Engine::Ref;
using Engine::Vector2;

namespace {

// Is the device in use for as long as it lives. Its fields may be changed at any time, and the
// game sees the change when it asks again.
class NotchedPhone : public Engine::Device {
public:
    using Side = Notch::Side;

    NotchedPhone() { Install(this); }
    ~NotchedPhone() override { Install(nullptr); }
    Notch GetNotch() const override { return notch; }
    bool IsNotchMeasured() const override { return isMeasured; }

    Notch notch;
    bool isMeasured = true;
};

std::pair<Vector2, Vector2> Anchors(const Ref<Object>& object) {
    const Engine::Rectangle& place = *Engine::Rectangle::Of(*object);
    return {place.AnchorMin(), place.AnchorMax()};
}

} // namespace

TEST(NotchFitting, KeepsPanelsInsideOnceItIsMeasured) {
    using Side = NotchedPhone::Side;
    struct Case {
        Side side;
        int pixels;
        Vector2 min, max;
    };
    // A notch of 100 pixels on a width of 2000 takes 0.05, from the left anchor or from the right
    // one. A width of 0 leaves the panel whole.
    for (const Case& c : {Case{Side::Left, 100, {0.05f, 0}, {1, 1}},
                          Case{Side::Right, 100, {0, 0}, {0.95f, 1}}, Case{Side::Left, 0, {0, 0}, {1, 1}}}) {
        NotchedPhone phone;
        phone.notch = {c.side, c.pixels};
        // The panel opens before the notch is known and has to fill the screen until then, even
        // though the phone already holds a value.
        phone.isMeasured = false;
        InterfaceStage stage;
        stage.world.Part<Engine::Screen>().SetSize(2000, 1000);
        const Ref<Object> panel = stage.Open("UI/Shop/Shop");
        panel->Get<Client::UI::MenuBaseController>()->Show();
        stage.Step(3);
        EXPECT_EQ(Anchors(panel), std::pair(Vector2(0, 0), Vector2(1, 1)));
        phone.isMeasured = true;
        stage.Step(2); // known in the first frame, used in the next one at the latest
        EXPECT_NEAR(Anchors(panel).first.x, c.min.x, 1e-6);
        EXPECT_NEAR(Anchors(panel).second.x, c.max.x, 1e-6);
    }
}

TEST(NotchFitting, IsDoneAtOnceWhereNothingMeasures) {
    InterfaceStage stage;
    // No phone is installed here. If this waited for a measurement, it would never be done.
    EXPECT_TRUE(NotchUtils::Instance().IsInit);
    EXPECT_FALSE(NotchUtils::Instance().HasNotch);
}

TEST(NotchFitting, FollowsThePhoneThatWasTurnedInTheBackground) {
    NotchedPhone phone;
    phone.notch = {NotchedPhone::Side::Left, 200};
    InterfaceStage stage;
    stage.world.Part<Engine::Screen>().SetSize(2000, 1000);
    const Ref<Object> panel = stage.Show("<object anchor='fill'><component class='ReSizeScreen'/></object>");
    stage.Step();
    EXPECT_EQ(Anchors(panel), std::pair(Vector2(0.1f, 0), Vector2(1, 1)));
    phone.notch.side = NotchedPhone::Side::Right;
    // Coming back to the front is what makes the game ask for the notch again. No frame runs
    // before the check, so the panel has to move within this call. 200 of 2000 pixels give 0.1 on
    // the other side.
    stage.world.Focus(false);
    stage.world.Focus(true);
    EXPECT_EQ(Anchors(panel), std::pair(Vector2(0, 0), Vector2(0.9f, 1)));
}

TEST(Pictures, FillABoxAlongOneSide) {
    InterfaceStage stage;
    const Ref<Object> box =
        stage.Show("<icon size='7 7'><component class='Client.UI.ImageScale' targetSize='100 100'/></icon>");
    const Ref<Client::UI::ImageScale> fitting = box->Get<Client::UI::ImageScale>();
    const auto size = [&] { return Engine::Rectangle::Of(*box)->Size(); };
    fitting->SetImageScale(BlankSprite("wide", {200, 100}));
    // The side that reaches the box first sets the scale: 200 by 100 is halved to 100 by 50, and
    // 100 by 300 shrinks to a third, with 33.3 cut to 33.
    EXPECT_EQ(size(), Vector2(100, 50));
    fitting->SetImageScale(BlankSprite("high", {100, 300}));
    EXPECT_EQ(size(), Vector2(33, 100));
    // The box given here replaces the one from the component. 10 by 10 is enlarged four times, as
    // the width of 40 is reached before the height of 60.
    fitting->SetImageScale(BlankSprite("small", {10, 10}), {40, 60});
    EXPECT_EQ(size(), Vector2(40, 40));
    fitting->SetImageScale(nullptr);
    EXPECT_FALSE(box->Get<Engine::Image>()->GetSprite());
    // Without a picture there is nothing to measure, so the last size stays.
    EXPECT_EQ(size(), Vector2(40, 40));
}

TEST(Pictures, CoverTheCanvas) {
    InterfaceStage stage;
    stage.world.Part<Engine::Screen>().SetSize(2400, 1080);
    const Ref<Object> picture =
        stage.Show("<image at='50 60'><component class='ResizeBackgroundImage'/></image>");
    picture->Get<Engine::Image>()->SetSprite(BlankSprite("sky", {1920, 1080}));
    stage.Step();
    const Engine::Rectangle& place = *Engine::Rectangle::Of(*picture);
    const Engine::Rectangle& canvas = *Engine::Rectangle::Of(*stage.canvas);
    // The canvas is wider in proportion than the picture, 2400 to 1080 against 1920 to 1080. The
    // width therefore decides and the height reaches beyond the canvas.
    EXPECT_NEAR(place.Width(), canvas.Width(), 0.01);
    EXPECT_NEAR(place.Height(), canvas.Width() * 1080 / 1920, 0.01);
    EXPECT_EQ(picture->Position(), stage.canvas->Position());

    // Some frames pass first, so a fit that is made only at the start would be noticed. At 1400 by
    // 1080 the picture is the wider one, and the height decides.
    stage.Step(10);
    stage.world.Part<Engine::Screen>().SetSize(1400, 1080); // the window was made narrower
    stage.Step(2);
    EXPECT_NEAR(place.Height(), canvas.Height(), 0.01);
    EXPECT_NEAR(place.Width(), canvas.Height() * 1920 / 1080, 0.01);
}
