/*
 * Checks the frame that surrounds the screen while a picture for sharing is taken. On the bare
 * stage, two notifications begin and end the sharing, and the tests watch the frame and the top
 * bar change places; in the whole client, ShareSdkTool starts it and a picture file comes out. The
 * end notification has to follow the beginning, because it brings back the state that the
 * beginning found.
 */
#include <filesystem>

#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"
#include "fixtures/WholeClient.h"
#include "foundation/events/NotificationCenter.h"
#include "program/bridges/ShareSdkTool.h"
#include "ui/hall/top/TopMenuControllerPresenter.h"

using Client::UI::TopMenuControllerPresenter;
using Engine::Object;
using Engine::Ref;

namespace {

// Members are built in this order and destroyed in the reverse one, so the tables are there before
// the stage opens a panel and outlive it.
class ShareFrame : public testing::Test {
protected:
    static void Post(const char* event) { NotificationCenter::DefaultCenter().PostNotification(event); }

    GameTables files;
    InterfaceStage stage;
};

} // namespace

TEST_F(ShareFrame, StandsInForTheTopBarWhileThePictureIsTaken) {
    const Ref<Object> overlay = stage.Open("UI/Share/ShareUi");
    const Ref<Object> frame = overlay->Descendant("frame");
    Post("OnChangeShareBigin"); // before the overlay's first frame, and without a top bar
    EXPECT_TRUE(frame->IsActiveInScene());
    Post("OnChangeShareEnd");
    EXPECT_FALSE(frame->IsActiveInScene());

    const Ref<Object> bar = stage.Open("UI/TopMenu/TopMenu");
    const Ref<Object> panel = bar->Get<TopMenuControllerPresenter>()->Panel();
    // Runs with the bar shown and then hidden. The end must restore what was there before; simply
    // showing the bar again would pass the first round and fail the second.
    for (const bool wasShown : {true, false}) {
        panel->SetActive(wasShown);
        Post("OnChangeShareBigin");
        EXPECT_FALSE(panel->IsActive());
        // Exactly one of the two parts stands in the frame: "above" if the bar was shown, "below"
        // if it wasn't.
        EXPECT_EQ(frame->Descendant("above")->IsActive(), wasShown) << "a result stands there";
        EXPECT_NE(frame->Descendant("below")->IsActive(), wasShown);
        Post("OnChangeShareEnd");
        EXPECT_EQ(panel->IsActive(), wasShown);
    }
}

TEST(WholeShare, PutsTheFrameAroundWhatThePlayerSees) {
    WholeClient game;
    game.EnterHall();
    game.Play("tap player \n wait 2");
    ShareSdkTool::Instance->OnBtnChangeShare(static_cast<std::int32_t>(ShareSdkTool::ShareType::Archive));
    EXPECT_TRUE(game.Sees("ShareUi/frame"));
    // Three frames are enough for the picture to be taken and for the overlay to leave again, with
    // the top menu back in its place.
    game.Frames(3);
    EXPECT_FALSE(game.Sees("ShareUi"));
    EXPECT_TRUE(game.Sees("topmenue/all"));
    // This is a check as well: copy_file throws if share.png was not written. Overwriting lets the
    // test run again over an older copy.
    std::filesystem::copy_file(game.data / "share.png", PanelPicture("Shared"),
                               std::filesystem::copy_options::overwrite_existing);
}
