/*
 * Checks that a camera in one template can draw into a picture target that a panel in another
 * template shows, the two being linked by the target's path. Pixels are read relative to the
 * middle of the screen after a step. A target file must hold a usable width and height, and a path
 * without a file becomes a fault of the template.
 */
#include "engine/draw/PictureTarget.h"

#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "fixtures/InterfaceStage.h"

using namespace Engine;

TEST(PictureTarget, BringsWhatACameraSeesIntoThePanelOfAnotherFile) {
    InterfaceStage stage;
    stage.Show(R"(<image size="600 600" color="#0000ff">
                    <rawImage size="400 400" texture="UI/Demo/Stage.target"/></image>)");
    const Ref<Object> set = Instantiate(Template::Read(R"(<node>
        <component class="Engine.Camera" target="UI/Demo/Stage.target" clear="Color" background="#00000000"/>
        <node position="0 1 5"><component class="Engine.MeshRenderer" mesh="box" color="#ff0000"/></node>
      </node>)",
                                                       "Set.xml"),
                                        nullptr);
    // Rows count from the top, so positive pixels go up. The step comes first so that a moved
    // object shows.
    const auto aboveTheMiddle = [&](int pixels) {
        stage.Step();
        const Texture& picture = stage.world.Part<Screen>().Picture();
        return picture.Row(picture.Height() / 2 - pixels)[picture.Width() / 2];
    };
    EXPECT_EQ(aboveTheMiddle(75) & 0xFFFF, 0u) << "red alone";
    EXPECT_GT(aboveTheMiddle(75) >> 16 & 255, 80u);
    EXPECT_EQ(aboveTheMiddle(-75), 0xFF0000FF) << "the panel is seen around it";
    set->Child(0)->SetPosition({0, -1, 5});
    // With the box below the middle the target is transparent here, and the panel's blue comes
    // through.
    EXPECT_EQ(aboveTheMiddle(75), 0xFF0000FF);
}

TEST(PictureTarget, NeedsAFileWithASize) {
    InterfaceStage stage;
    EXPECT_THAT(Template::Read(R"(<rawImage texture="UI/Misspelt.target"/>)", "Panel.xml")->Faults(),
                testing::ElementsAre(testing::HasSubstr("there is no picture target UI/Misspelt.target")));
    Folders::Install({stage.folder / "", stage.folder / "data", stage.folder / "scratch"});
    // Nothing, a word, a missing height, a zero, a negative and a huge number.
    for (const char* text : {"", "wide", "64", "0 64", "64 -1", "64 99999"}) {
        Files::Write(stage.folder / "Odd.target", text);
        EXPECT_THROW(PictureTarget::Find("Odd.target"), std::runtime_error) << text;
    }
}
