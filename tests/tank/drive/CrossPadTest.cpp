/*
 * Drives the cross of arrows with a simulated touch and checks which arrows light up, where the
 * pointer turns and how the state of touching begins and ends. The pad is built from markup,
 * touches are sent relative to its middle, and after a step the lit arrows are read back as a
 * string.
 */
#include <gtest/gtest.h>

#include "engine/ui/Image.h"
#include "fixtures/InterfaceStage.h"
#include "foundation/events/NotificationCenter.h"
#include "tank/drive/CrossCtrlController.h"

using namespace Engine;

TEST(CrossPad, LightsTheArrowsUnderTheThumb) {
    InterfaceStage stage;
    const Ref<Object> pad = stage.Show(R"(
        <object size="400 400">
          <component class="TouchArea"/>
          <component class="CrossCtrlController" imageArr="#up, #right, #down, #left"
                     lightObjArr="#upLight, #rightLight, #downLight, #leftLight" moveTrans="#way"/>
          <image id="up"/><image id="right"/><image id="down"/><image id="left"/>
          <object id="upLight"/><object id="rightLight"/><object id="downLight"/><object id="leftLight"/>
          <object id="way"/>
        </object>)");
    stage.Step();
    const auto shown = [&] {
        std::string lit;
        for (const char* name : {"up", "right", "down", "left"}) {
            const bool isLit = pad->ChildByName(std::string(name) + "Light")->IsActive();
            // Picture and light of an arrow must swap: exactly one of them shows at a time.
            EXPECT_NE(isLit, pad->ChildByName(name)->Get<Image>()->IsEnabled()) << name;
            if (isLit) lit += std::string(name) + " ";
        }
        return lit;
    };
    const Vector2 middle = InterfaceStage::MiddleOf(pad);
    const auto touch = [&](TouchPhase phase, const Vector2& way) {
        stage.Send(1, phase, middle + way);
        stage.Step();
        return shown();
    };
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(touch(TouchPhase::Began, {0, 20}), ""); // too near to the middle
    // The touch counts from the start, even where no arrow is lit yet.
    EXPECT_TRUE(CrossCtrlController::touching);
    // About 6 degrees off straight up, so one arrow lights. At 45 degrees, as next, two do.
    EXPECT_EQ(touch(TouchPhase::Moved, {10, 90}), "up ");
    EXPECT_EQ(touch(TouchPhase::Moved, {80, 80}), "up right ");
    EXPECT_EQ(touch(TouchPhase::Moved, {-80, -80}), "down left ");
    EXPECT_EQ(touch(TouchPhase::Moved, {-80, 80}), "up left ");
    EXPECT_EQ(touch(TouchPhase::Moved, {-90, 0}), "left ");
    EXPECT_NEAR(pad->ChildByName("way")->LocalEuler().z, 90, 0.1f);
    // The thumb is still down here, so the lights must go out without a lift.
    NotificationCenter::DefaultCenter().PostNotification("PlayerDead", std::int64_t(0));
    EXPECT_EQ(shown(), "");
    touch(TouchPhase::Ended, {0, 0});
    EXPECT_FALSE(CrossCtrlController::touching);
    EXPECT_FALSE(pad->ChildByName("way")->IsActive());
}
