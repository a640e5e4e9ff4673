#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/Paths.h"

namespace Engine {
namespace {

std::vector<std::string> LayoutFiles(const std::filesystem::path& assets) {
    std::vector<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assets)) {
        if (entry.path().extension() != ".xml" || entry.path().filename() == "Styles.xml") continue;
        std::string path = std::filesystem::relative(entry.path(), assets).string();
        if (path.starts_with("Config/")) continue; // the game's own
        found.push_back(path.substr(0, path.size() - 4));
    }
    std::ranges::sort(found);
    return found;
}

// Whoever draws a panel finds its picture in the build folder.
TEST(Panels, AllFilesLoadAndAreDrawn) {
    TemporaryFolder folder;
    const std::filesystem::path assets = ProjectDir() / "assets";
    Folders::Install({assets, folder / "data", folder / "scratch"});
    Template::ForgetAll();
    const std::filesystem::path pictures = BuildDir() / "panels";
    std::filesystem::create_directories(pictures);
    for (const std::string& path : LayoutFiles(assets)) {
        LogCapture log;
        const Ptr<Template> made = Template::Load(path);
        ASSERT_TRUE(made) << path;
        for (const auto* faults : {&made->Faults(), &made->Unset()})
            for (const std::string& fault : *faults)
                ADD_FAILURE() << fault;
        if (!path.starts_with("UI/")) continue;

        World world;
        world.Part<Screen>().SetSize(1218, 685);
        const Ref<Object> canvas = world.Create("Canvas");
        canvas->Add<Canvas>();
        const Ref<Object> panel = Instantiate(made, canvas);
        ASSERT_TRUE(panel) << path;
        std::string name = path.substr(3);
        std::ranges::replace(name, '/', '-');
        world.Part<Screen>().SavePicture(pictures / (name + ".png"));
    }
    Template::ForgetAll();
}

} // namespace
} // namespace Engine
