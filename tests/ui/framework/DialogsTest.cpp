/*
 * Shows the interface's shared dialogs on a stage and checks what stands on them, what a tap does
 * and when they go. The tests move time on by stepping the stage. The toast and the confirm panel
 * are looked up by path under the overlay, while the simple dialog lies on the canvas and the
 * waiting sign brings its own.
 */
#include "engine/scene/Object.h"
#include "engine/templates/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "fixtures/InterfaceStage.h"
#include "ui/framework/LoadingIndicatorController.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/ConfirmUI.h"
#include "ui/framework/tips/TipsUIController.h"

using namespace Client::UI;
using Engine::Object;
using Engine::Ref;

namespace {

class Dialogs : public testing::Test {
protected:
    // Missing and hidden objects both give null, so a check that something is gone doesn't care
    // which way it went.
    Ref<Object> Shown(const char* path) {
        const Ref<Object> object = stage.overlay->ChildByPath(path);
        return object && object->IsActiveInScene() ? object : nullptr;
    }
    std::string TextOf(const char* path) {
        const Ref<Object> object = Shown(path);
        return object ? object->Get<Engine::Text>()->GetText() : "";
    }
    void Tap(const char* path) {
        stage.Tap(Shown(path));
        stage.Step();
    }

    InterfaceStage stage;
};

TEST_F(Dialogs, ToastStaysForOneAndAHalfSecondsAfterTheLastText) {
    for (const char* text : {"one", "two", "three"}) {
        TipsUIController::ShowTips(text);
        stage.Step(30);
        EXPECT_EQ(text, TextOf("TipsUI/bubble/text"));
    }
    // The last text has stood for 30 steps already: it is still there after 40 and gone after 50.
    // A new text starts the time again, or the toast would be gone by the third, 90 steps after
    // the first.
    stage.Step(10);
    EXPECT_TRUE(Shown("TipsUI"));
    stage.Step(10);
    EXPECT_FALSE(Shown("TipsUI"));
}

TEST_F(Dialogs, ActionMayOpenTheSharedDialogAgain) {
    // The action opens the very panel that is being answered, so closing must not come after the
    // action, or it would take the second message away.
    ConfirmPanelController::Show("L15-Tips", "warning", "first", "L17-Confirm", [] {
        ConfirmPanelController::ShowWithoutCloseBtn("second", "L17-Confirm", nullptr);
    });
    stage.Step();
    EXPECT_TRUE(Shown("ConfirmPanel/window/close"));
    Tap("ConfirmPanel/window/action");
    EXPECT_EQ("second", TextOf("ConfirmPanel/window/column/message"));
    EXPECT_FALSE(Shown("ConfirmPanel/window/close"));
    EXPECT_FALSE(Shown("ConfirmPanel/window/column/warning"));
    EXPECT_FALSE(Shown("ConfirmPanel/window/title"));
    ConfirmPanelController::ShowWithoutTitle("leave?", "L17-Confirm", nullptr); // the back key on one channel
    EXPECT_EQ("second", TextOf("ConfirmPanel/window/column/message")) << "the only way on is gone";
    Tap("ConfirmPanel/window/action");
    EXPECT_FALSE(Shown("ConfirmPanel"));
}

TEST_F(Dialogs, TypedTextStopsAtTheLimitAndIsSent) {
    std::string sent = "nothing";
    ConfirmPanelController::ShowWithIptFile(
        "title", "send", 5, [&](const std::string& text) { sent = text; }, "");
    stage.Step();
    const Ref<Object> input = Shown("ConfirmPanel/window/column/input");
    stage.Type(input, "ab坦");
    // The limit of 5 isn't one of characters, of which there are just three so far. In UTF-8 the
    // text takes 1 + 1 + 3 = 5 bytes, and this one would make it 8.
    stage.Type(input, "克");
    EXPECT_EQ("ab坦", input->Get<Engine::TextInput>()->GetText());
    Tap("ConfirmPanel/window/send");
    EXPECT_EQ("ab坦", sent);
}

TEST_F(Dialogs, SimpleDialogGoesWithItsAnswer) {
    int answers = 0;
    // Yes adds 1 and no adds 10, so a sum of 10 means one no and not a single yes.
    ConfirmUI::Confirm("sure?", "", "yes", "no", [&] { ++answers; }, [&] { answers += 10; });
    stage.Step();
    const Ref<Object> dialog = stage.canvas->ChildByName("ConfirmUI");
    stage.Tap(dialog->ChildByPath("window/row/cancel"));
    stage.Step(2);
    EXPECT_EQ(10, answers);
    EXPECT_FALSE(dialog);
}

// The layout is a canvas of its own, as the first scene has it.
TEST_F(Dialogs, WaitingBlocksTouchesUntilEitherMarkGoes) {
    const Ptr<Engine::Template> layout = Engine::Template::Load("UI/Loading/LoadingIndicator");
    const Ref<Object> first = Engine::Instantiate(layout);
    const Ref<Object> second = Engine::Instantiate(layout);
    // Of the two copies the first stays and is the Instance; the second is gone after this step.
    stage.Step();
    ASSERT_TRUE(first);
    EXPECT_FALSE(second);
    LoadingIndicatorController& indicator = *LoadingIndicatorController::Instance;
    EXPECT_EQ(indicator.GetObject(), first);

    int taps = 0;
    const Ref<Object> button = stage.Show("<button/>");
    button->Get<Engine::Button>()->click.Add([&] { ++taps; });
    const auto tapsNow = [&] {
        stage.Tap(button);
        return std::exchange(taps, 0);
    };
    EXPECT_EQ(tapsNow(), 1);
    indicator.ShowNetWarning(true);
    indicator.ShowIndictor(true);
    EXPECT_EQ(tapsNow(), 0);
    // Taking away one mark is enough to lift the block: the warning stays in sight, yet touches
    // get through.
    indicator.ShowIndictor(false);
    EXPECT_TRUE(first->ChildByName("warning")->IsActive());
    EXPECT_EQ(tapsNow(), 1);
}

} // namespace
