#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/templates/Template.h"
#include "fixtures/InterfaceStage.h"

namespace Engine {
namespace {

// Every layout and template under assets, by its path. Tables lie in Config, behaviour trees in AI.
std::vector<std::string> LayoutFiles() {
    const std::filesystem::path assets = ProjectDir() / "assets";
    std::vector<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assets)) {
        if (entry.path().extension() != ".xml") continue;
        const std::string path = std::filesystem::relative(entry.path(), assets).replace_extension().string();
        if (!path.starts_with("Styles/") && !path.starts_with("Config/") && !path.starts_with("AI/"))
            found.push_back(path);
    }
    std::ranges::sort(found);
    return found;
}

// Whoever draws a panel finds its picture in the folder "panels" of the build.
class LayoutFile : public testing::TestWithParam<std::string> {};

TEST_P(LayoutFile, LoadsAndIsDrawn) {
    InterfaceStage stage;
    const std::string path = GetParam();
    const Ptr<Template> made = Template::Load(path);
    ASSERT_TRUE(made);
    for (const auto* faults : {&made->Faults(), &made->Unset()})
        for (const std::string& fault : *faults)
            ADD_FAILURE() << fault;
    if (!path.starts_with("UI/")) return;

    Screen& screen = stage.world.Part<Screen>();
    screen.SetSize(1218, 685);
    // Something that cells and dialogs stand out from.
    stage.Show("<image anchor='fill' color='#46564f'/>");
    ASSERT_TRUE(Instantiate(made, stage.canvas));
    stage.world.Step();
    stage.world.Step(1); // and over whatever plays at the beginning
    std::string name = path.substr(3);
    std::ranges::replace(name, '/', '-');
    screen.SavePicture(PanelPicture(name));
}

INSTANTIATE_TEST_SUITE_P(Assets, LayoutFile, testing::ValuesIn(LayoutFiles()), [](const auto& info) {
    std::string name = info.param;
    std::ranges::replace_if(name, [](unsigned char c) { return !std::isalnum(c); }, '_');
    return name;
});

} // namespace
} // namespace Engine
