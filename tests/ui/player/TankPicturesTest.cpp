// The tool that takes pictures of tanks.

#include <filesystem>

#include "data/db/DB.h"
#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/templates/Template.h"
#include "engine/ui/Text.h"
#include "fixtures/GameTables.h"
#include "fixtures/InterfaceStage.h"

using Engine::Object;
using Engine::Ref;

namespace {

// Pictures go to the working folder.
class WorkingFolder {
public:
    // The members are ready before this body runs, so "before" already holds the old folder when
    // the path changes.
    WorkingFolder() { std::filesystem::current_path(folder.Path()); }
    // Goes back before the members are destroyed. The process thus no longer stands in the
    // temporary folder when that one ends.
    ~WorkingFolder() { std::filesystem::current_path(before); }
    const std::filesystem::path& Path() const { return folder.Path(); }

private:
    std::filesystem::path before = std::filesystem::current_path();
    TemporaryFolder folder;
};

// Joins the labels with a space after each, for example "1 5 9 ". The space lets a test ask for
// the start "1 " without also accepting "10 ".
std::string Labels(const Ref<Object>& buttons) {
    std::string labels;
    for (const Ref<Object>& button : buttons->Children())
        labels += button->ChildByName("Text")->Get<Engine::Text>()->GetText() + " ";
    return labels;
}

} // namespace

TEST(TankPictures, ShowEachLookAndKeepItAsAFile) {
    InterfaceStage stage;
    GameTables files; // where the scene looks for them
    // From here on relative paths lead to the temporary folder, until the end of the test.
    const WorkingFolder folder;
    Engine::ReadScenesFromFiles(stage.world);
    stage.world.GetScenes().Load("ScreenShotScene");
    // The scene needs an unknown number of frames to build its rows. The loop ends at the first
    // row or after 1000 steps, and the assertion after it tells the two apart.
    for (int i = 0; i < 1000 && !stage.world.Find("Row"); ++i)
        stage.Step();
    ASSERT_TRUE(stage.world.Find("Row"));

    // Summons and helicopters have no row; levels that look like the one before have no button.
    const ConfigManager& tables = *ConfigManager::Instance();
    // Find gives one row; its parent's children are all of them.
    const std::vector<Ref<Object>> rows = stage.world.Find("Row")->Parent()->Children();
    EXPECT_LT(rows.size(), tables.ItemConfigMgr->Tanks.size());
    const Ref<Object>& row = rows.front();
    EXPECT_TRUE(Labels(row->Descendant("levels")).starts_with("1 "));
    EXPECT_LT(row->Descendant("levels")->ChildCount(), 30);
    EXPECT_TRUE(Labels(row->Descendant("paints")).starts_with("D:0 "));

    // Taps the second row, while the checks above read the first, so the picture shows that a
    // button changes the tank as well as the paint.
    stage.Tap(rows[1]->Descendant("paints")->Child(0)); // of another tank
    stage.Step(3);
    stage.world.Part<Engine::Screen>().SavePicture(PanelPicture("TankPictures"));

    // A swipe shows the tank from another side, as far away as before.
    const Ref<Object> camera = stage.world.FindByTag("MainCamera");
    // The position is copied before the drag. Afterwards the camera must be more than 2 units away
    // from it but at the same height, so a sideways swipe turns it around the tank without lifting
    // it.
    const Engine::Vector3 before = camera->Position();
    stage.Drag(stage.world.Find("TurnView"), {300, 0});
    stage.Step(3);
    EXPECT_GT(glm::distance(camera->Position(), before), 2);
    EXPECT_NEAR(camera->Position().y, before.y, 0.01f);
    stage.Step(60);
    stage.Tap(stage.world.Find("shot"));
    stage.Step(3);
    // The file's name isn't known, so the first entry of the folder is taken. An iterator built
    // without a path is the end, and comparing with it makes sure that there is an entry before it
    // is read.
    const auto pictures = std::filesystem::directory_iterator(folder.Path() / "Screenshots");
    ASSERT_NE(pictures, std::filesystem::directory_iterator());
    const Ptr<Engine::Texture> picture =
        Engine::Texture::Decode(Engine::Files::Read(pictures->path()).value_or(""));
    EXPECT_EQ(picture->Width(), 2048);
    EXPECT_EQ(picture->Height(), 1024);
    // The step of 8 goes both ways, so one pixel in 64 is looked at: 256 times 128, or 32768 in
    // all. A pixel counts if its highest byte isn't zero. More than 2000 means that about 6
    // percent of the picture is covered, which an empty one can't reach.
    int drawn = 0; // of every eighth pixel
    for (int y = 0; y < picture->Height(); y += 8)
        for (int x = 0; x < picture->Width(); x += 8)
            drawn += picture->Row(y)[x] >> 24 > 0;
    EXPECT_GT(drawn, 2000) << "the tank has gone";
    std::filesystem::copy_file(pictures->path(), PanelPicture("TankPicture"),
                               std::filesystem::copy_options::overwrite_existing);
}
