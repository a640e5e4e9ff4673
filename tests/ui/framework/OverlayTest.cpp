/*
 * Checks which panel lies on top when menus, pop-ups, shared panels and the loading indicator
 * meet, which of them outlive their scene, and how toast and item tip are laid out. The fixture
 * sets up an ordinary canvas with the top bar and an overlay canvas from its template. Tests open
 * panels on them and ask PanelAt() what a finger would meet at a pixel, so the order is judged by
 * hit testing and not by the list of children. A change of scene calls nextScene, where a test
 * puts what the new scene opens.
 */
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "session/player/fixture/SignedIn.h"
#include "ui/framework/LoadingIndicatorController.h"
#include "ui/framework/MainUIMenuManager.h"
#include "ui/framework/tips/ChangeNameController.h"
#include "ui/framework/tips/ConfirmPanelController.h"
#include "ui/framework/tips/TipsUIController.h"
#include "ui/helpers/ClientUtil.h"
#include "ui/items/CommonItemTipUi.h"

using namespace Client::UI;
using Client::ClientUtil;
using Common::ChangeNameCtr;
using Common::CommonItemTipUi;
using Engine::Object;
using Engine::Ref;

namespace {

// A menu below the top bar, and the overlay canvas as the scenes bring it.
class Overlay : public SignedIn {
protected:
    Overlay() {
        // Destroyed at once, so that two overlays never stand side by side. The stage has to point
        // to the new one, as PanelAt() and the tests look there.
        stage.overlay->DestroyNow();
        stage.overlay = Engine::Instantiate(Engine::Template::Load("UI/Startup/Overlay"));
        bar = stage.Open("UI/TopMenu/TopMenu");
        stage.Step();
        // Posted only after the bar is open, so that it can hear of the menu; no garage panel is
        // opened for it.
        NotificationCenter::DefaultCenter().PostNotification("OnMainMenuChanged", &MainTabMenu::Garage,
                                                             &MenuType::Garage);
        // nextScene is read when a scene loads and not copied here, so a test can set it later.
        stage.world.GetScenes().SetSource([this](Engine::World&, const std::string&) { return nextScene; });
    }
    // The manager outlives the test. It is cleared here because the stage of the base class still
    // stands at this point.
    ~Overlay() override { MainUIMenuManager::Instance().Clear(); }

    static void AskForName() {
        ChangeNameCtr::ShowChangeNamePanel("Ann", "Change your name", "Up to 14 letters", 1, 100, nullptr);
    }
    static void AskToConfirm() { ConfirmPanelController::ShowWithoutTitle("Sure?", "L17-Confirm", nullptr); }
    Ref<Object> OpenPopUp(const std::string& name, const Ref<Object>& canvas) {
        // The name goes into the markup as it is, so it must not contain quotes or other special
        // characters.
        const Ref<Object> popUp = Engine::Instantiate(
            Engine::Template::Read("<dialog title='" + name + "' size='1700 1000'/>", "PopUp.xml"), canvas);
        popUp->SetName(name);
        return popUp;
    }
    // The name of the panel that a finger meets there.
    std::string PanelAt(const Engine::Vector2& pixel) {
        // A frame has to pass first, so that panels opened or closed just before are taken into
        // account.
        stage.Step();
        const Ref<Engine::Graphic> met = stage.world.Part<Engine::Interface>().Hit(pixel);
        if (!met) return "";
        Ref<Object> panel = met->GetObject();
        // Climbs to the panel right below one of the two canvases. Something that hangs below
        // neither is named by its topmost parent.
        while (panel->Parent() && panel->Parent() != stage.canvas && panel->Parent() != stage.overlay)
            panel = panel->Parent();
        return panel->Name();
    }
    void ChangeScene() {
        // The change is complete only after the frame that follows.
        stage.world.GetScenes().Load("Next");
        stage.Step();
    }
    void SavePicture(const char* name) { stage.world.Part<Engine::Screen>().SavePicture(PanelPicture(name)); }

    // Pixels are counted from the bottom, so 1300 is up where the bar lies.
    const Engine::Vector2 middle{1217, 685}, onBar{80, 1300};
    Ref<Object> bar;
    std::function<void()> nextScene = [] {};
};

TEST_F(Overlay, SharedPanelsLieOverWhatWasMadeAfterThem) {
    // Closing panels that were never shown has to do no harm, and a confirm panel that was closed
    // once has to come up again further down.
    ChangeNameCtr::CloseChangeNamePanel();
    CommonItemTipUi::CloseTip();
    AskToConfirm();
    ConfirmPanelController::CloseConfirmPanel();

    stage.Open("UI/Mail/Mail");
    // The bar stays within reach over a menu, but not under a pop-up.
    EXPECT_EQ(PanelAt(middle), "Mail");
    EXPECT_EQ(PanelAt(onBar), "topmenue");
    OpenPopUp("Profile", stage.canvas);
    EXPECT_EQ(PanelAt(onBar), "Profile");
    AskForName();
    // Made after the name panel, yet it has to lie below it.
    OpenPopUp("Invitation", stage.canvas);
    EXPECT_EQ(PanelAt(middle), "ChangeNamePanel");
    EXPECT_EQ(PanelAt(onBar), "ChangeNamePanel");
    SavePicture("Orders-name");

    // Even a plain pop-up on the overlay covers the name panel. The item tip, the confirm panel
    // and the loading indicator then each have to cover the one before.
    OpenPopUp("Buy", stage.overlay);
    EXPECT_EQ(PanelAt(middle), "Buy");
    CommonItemTipUi::ShowCommonItemTip(1, {0, -0.5f, 0}, 0);
    EXPECT_EQ(PanelAt(middle), "CommonItemTip");
    SavePicture("Orders-tip");
    AskToConfirm();
    EXPECT_EQ(PanelAt(middle), "ConfirmPanel");

    Engine::Instantiate(Engine::Template::Load("UI/Loading/LoadingIndicator"));
    LoadingIndicatorController::Instance->ShowIndictor(true);
    EXPECT_EQ(PanelAt(middle), "LoadingIndicator");
}

TEST_F(Overlay, OfTwoPopUpsTheOneShownLastIsOnTop) {
    const Ref<Object> kept = OpenPopUp("Reward", stage.canvas);
    // Reward is made first and shown last. It may win only because of the showing, not because of
    // its age.
    kept->SetActive(false);
    OpenPopUp("Profile", stage.canvas);
    kept->SetActive(true);
    EXPECT_EQ(PanelAt(middle), "Reward");
}

TEST_F(Overlay, ToastIsNotDarkenedByADialogThatCameLater) {
    TipsUIController::ShowTips("Saved");
    const Ref<Object> bubble = stage.overlay->ChildByPath("TipsUI/bubble");
    const auto brightest = [&] {
        stage.Step();
        const Engine::Texture& picture = stage.world.Part<Engine::Screen>().Picture();
        // Rows of the picture count from the top, places on the stage from the bottom.
        const int y = picture.Height() - static_cast<int>(stage.MiddleOf(bubble).y);
        std::uint32_t most = 0;
        for (int x = 0; x < picture.Width(); ++x)
            most = std::max(most, picture.Row(y)[x] & 0xff);
        return most;
    };
    const std::uint32_t alone = brightest();
    // If the row ran beside the letters, both measurements could agree without telling anything
    // about the toast.
    ASSERT_GT(alone, 200u) << "the line misses the letters";
    AskToConfirm();
    // A dialog that lay over the toast would dim its letters and lower this value.
    EXPECT_EQ(brightest(), alone);
}

TEST_F(Overlay, LongToastBreaksItsLinesAndAShortOneStaysSmall) {
    stage.Open("UI/Mail/Mail");
    const auto sizeOf = [&](const std::string& text) {
        TipsUIController::ShowTips(text);
        stage.Step();
        return Engine::Rectangle::Need(*stage.overlay->ChildByPath("TipsUI/bubble")).Size();
    };
    const Engine::Vector2 large = sizeOf(
        "The server is closed for maintenance until noon. Everybody who was in a battle when it closed "
        "gets his cups back, and a chest on top of that. Thank you for your patience!");
    SavePicture("Toast-long");
    // The short text comes second on purpose: a bubble that has grown must also shrink again.
    const Engine::Vector2 small = sizeOf("No connection. Please try again.");
    SavePicture("Toast-short");
    EXPECT_LT(large.x, 2000);
    EXPECT_GT(large.y, small.y + 40);
    EXPECT_LT(small.x, 1000);
    EXPECT_EQ(small.y, 112);
}

TEST_F(Overlay, PanelsGoWithTheirScene) {
    const Ref<Object> buy = OpenPopUp("Buy", stage.overlay);
    AskToConfirm();
    TipsUIController::ShowTips("Bought");
    // A scene that is loaded beside the present one leaves the open panels alone; only the change
    // below takes them away.
    stage.world.GetScenes().LoadBeside("Beside");
    EXPECT_EQ(PanelAt(middle), "ConfirmPanel");

    ChangeScene();
    // The reference turns false once its object is destroyed, so this tells a panel that is gone
    // from one that is merely hidden.
    EXPECT_FALSE(buy);
    EXPECT_EQ(PanelAt(middle), "");
    EXPECT_EQ(Tip(), "Bought");

    // The panel is opened while the scene loads. Those of the old scene have to be cleared before
    // that, or the new one would go with them.
    nextScene = AskToConfirm;
    ChangeScene();
    EXPECT_EQ(PanelAt(middle), "ConfirmPanel") << "what the new scene opens is its own";
}

TEST_F(Overlay, TheOnlyWayOnOutlivesTheScene) {
    int taps = 0;
    // Unlike the panel with a way to close it, this one has to survive the change, and the tap
    // shows that its callback does too.
    ConfirmPanelController::ShowWithoutCloseBtn("Signed in elsewhere", "L229-Exit", [&] { ++taps; });
    ChangeScene();
    stage.Tap(stage.overlay->ChildByPath("ConfirmPanel/window/action"));
    EXPECT_EQ(taps, 1);
}

TEST_F(Overlay, ItemTipStandsWholeBesideWhatWasTapped) {
    constexpr float kSide = 200, kOffset = 80;
    const Ref<Object> icon = stage.Show("<image size='200 200'/>");
    Engine::Rectangle& place = Engine::Rectangle::Need(*icon);
    const auto areaOf = [this](const char* name) {
        const Ref<Object> part = stage.canvas->ChildByName("CommonItemTip")->Descendant(name);
        return Engine::Rectangle::Need(*part).ScreenArea();
    };
    for (const auto& [width, height] : {std::pair(1280, 720), {1024, 768}, {1560, 720}}) {
        stage.world.Part<Engine::Screen>().SetSize(width, height);
        stage.Step();
        // The middle of the icon goes to this fraction of the screen; at 0 and 1 half of it lies
        // outside.
        for (const float x : {0.0f, 0.05f, 0.5f, 0.95f, 1.0f})
            for (const float y : {0.0f, 0.05f, 0.5f, 0.95f, 1.0f}) {
                SCOPED_TRACE(testing::Message() << width << " wide, at " << x << ' ' << y);
                place.SetAnchors({x, y}, {x, y});
                place.SetAnchoredPosition({0, 0});
                CommonItemTipUi::RevertRecordPos();
                CommonItemTipUi::ShowCommonItemTip(8102, icon->Position(), kOffset);
                stage.Step();
                const Engine::Rect box = areaOf("box"), tail = areaOf("tail");
                EXPECT_TRUE(box.x >= 0 && box.y >= 0);
                EXPECT_TRUE(box.Right() <= static_cast<float>(width) &&
                            box.Top() <= static_cast<float>(height));
                const Engine::Vector2 tapped = InterfaceStage::MiddleOf(icon);
                const float edge = y > 0.5f ? box.Top() : box.y; // the edge that faces the icon
                // Pixels for one unit of the interface: if the icon of 200 covers 100 pixels, this
                // is 0.5, and the offset of 80 becomes 40 pixels, counted from the icon's middle.
                const float unit = place.ScreenArea().width / kSide;
                // At the very top and bottom the distance is left open; there the box only has to
                // stay whole on the screen, with its tail at the edge.
                if (y > 0 && y < 1) EXPECT_NEAR(std::abs(edge - tapped.y), kOffset * unit, 1);
                EXPECT_NEAR(tail.Center().y, edge, 1);
                // 0.5 is exact in a float, so the comparison picks just the middle column.
                // Elsewhere the tail only has to stay within the width of the box.
                if (x == 0.5f) EXPECT_NEAR(tail.Center().x, tapped.x, 1);
                EXPECT_TRUE(tail.x >= box.x && tail.Right() <= box.Right());
            }
    }
    stage.world.Part<Engine::Screen>().SetSize(1024, 768); // where everything stands elsewhere
    stage.Step(2);
    // A new screen size closes the tip instead of moving it.
    EXPECT_FALSE(stage.canvas->ChildByName("CommonItemTip")->IsActive());
}

// If the tip stayed, it would point at another item.
TEST_F(Overlay, ItemTipGoesWhenAWheelTurnsTheList) {
    // Three buttons of 200 are longer than the view of 400, so the wheel has something to move.
    const Ref<Object> list = stage.Show(R"(<scroll size="600 400"><button name="gift" size="500 200"/>
        <button name="next" size="500 200"/><button size="500 200"/></scroll>)");
    const Ref<Object> gift = list->Descendant("gift");
    stage.Tap(gift);
    CommonItemTipUi::ShowCommonItemTip(8102, gift->Position(), 0);
    // The tip has to last through these frames, so that its end further down can be put down to
    // the wheel.
    stage.Step(20);
    const Ref<Object> tip = stage.canvas->ChildByName("CommonItemTip");
    EXPECT_TRUE(tip->IsActive());
    stage.world.Part<Engine::TouchInput>().SendWheel(-1, stage.MiddleOf(list->Descendant("next")));
    stage.Step(20);
    EXPECT_FALSE(tip->IsActive());
}

} // namespace
