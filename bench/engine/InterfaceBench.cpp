/*
 * Times an interface built from XML templates: frames at rest, while scrolling or with changing
 * texts, frames with their picture, and the opening and closing of a panel. Each benchmark first
 * sets up a Stage, which installs folders, reads the styles and makes a canvas, and then puts
 * generated rows under that canvas. Changes to the widgets come before the world's step, so that
 * the same step has to deal with them. The stage must exist before a panel is read, as the rows
 * use its styles.
 */
#include <benchmark/benchmark.h>

#include "engine/core/EngineLog.h"
#include "engine/core/Files.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "fixtures/Paths.h"

namespace Engine {
namespace {

// The tag names that Panel uses. A button brings a label of its own, which takes its text from the
// button's attribute through {text}.
const char* const kStyles = R"(<styles>
  <style name="text"><component class="Text"/></style>
  <style name="image"><component class="Image"/></style>
  <style name="button" text=""><component class="Image"/><component class="Button"/>
    <text id="label" anchor="fill" text="{text}"/></style>
</styles>)";

struct Stage {
    World world;
    Ref<Object> canvas;

    // The temporary folder is a local of this constructor, so the styles have to be read before it
    // ends. Forgetting the old templates comes first, as a stage may follow another in the same
    // process.
    Stage() {
        const TemporaryFolder folder;
        Folders::Install({folder.Path(), folder.Path(), folder.Path()});
        std::filesystem::create_directory(folder / "Styles");
        Files::Write(folder / "Styles/Widgets.xml", kStyles);
        Template::ForgetAll();
        Template::Read("<object/>", "Nothing.xml"); // this reads the styles, too
        world.Part<Screen>().SetSize(1280, 720);
        canvas = world.Create("Canvas");
        canvas->Add<Canvas>();
    }
};

// Rows of a picture, two texts and a button; five objects each.
std::string Panel(int rows) {
    // The list is 9000 high because 100 rows of 90 fill it. The fifth object of a row is the
    // button's label, so 100 rows make 500 widgets and 40 rows make 200.
    std::string xml = R"(<object anchor="fill"><component class="ScrollView" content="#list"/>
        <object id="list" anchor="top wide" height="9000"><component class="Column" stretchWidth="true"/>)";
    for (int i = 0; i < rows; ++i)
        xml +=
            R"(<image size="800 90"><text at="-200 0" text="A player's name"/><text at="100 0" text="1234"/>
                  <button at="300 0" size="160 80" text="Look"/></image>)";
    return xml + "</object></object>";
}

// Frames without drawing: nothing, scrolling, or 60 changing texts.
void Frames(benchmark::State& state, bool scrolls, bool texts) {
    Stage stage;
    const Ref<Object> panel = Instantiate(Template::Read(Panel(100), "Panel.xml"), stage.canvas);
    const Ref<ScrollView> view = panel->Get<ScrollView>();
    std::vector<Ref<Text>> changing = panel->GetAllInChildren<Text>();
    // The 100 rows hold 300 texts, labels included; the first 60 stay in the list.
    changing.resize(60);
    // One step ahead of the loop keeps the panel's first frame out of the measurement.
    stage.world.Step();
    int number = 0;
    for (auto _ : state) {
        ++number;
        // Positions run from 0.01 to 0.99, then 0, and start over, so the view moves in every
        // iteration.
        if (scrolls) view->SetVerticalPosition(0.01f * static_cast<float>(number % 100));
        if (texts)
            for (const Ref<Text>& text : changing) {
                // The number grows with each iteration, so the text is a new one each time. Asking
                // for its lines puts the line breaking into the measured time.
                text->SetText(std::to_string(number));
                benchmark::DoNotOptimize(text->Lines().Size());
            }
        stage.world.Step();
    }
}
BENCHMARK_CAPTURE(Frames, 500WidgetsAtRest, false, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, 500WidgetsScrolling, true, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frames, 60TextsChanging, false, true)->Unit(benchmark::kMicrosecond);

void DrawPanel(benchmark::State& state) {
    Stage stage;
    const Ref<Object> panel = Instantiate(Template::Read(Panel(100), "Panel.xml"), stage.canvas);
    const Ref<ScrollView> view = panel->Get<ScrollView>();
    int number = 0;
    for (auto _ : state) {
        view->SetVerticalPosition(0.01f * static_cast<float>(++number % 100));
        stage.world.Step();
        benchmark::DoNotOptimize(stage.world.Part<Screen>().Picture().Pixels());
    }
}
BENCHMARK(DrawPanel)->Unit(benchmark::kMicrosecond);

void OpenPanel(benchmark::State& state) {
    Stage stage;
    const std::string xml = Panel(40);
    // With 0 the loop calls Template::Read each time; with 1 it reuses the template that was read
    // before the loop.
    const bool isRead = state.range(0) != 0;
    const Ptr<Template> known = Template::Read(xml, "Panel.xml");
    for (auto _ : state) {
        const Ref<Object> panel =
            Instantiate(isRead ? known : Template::Read(xml, "Panel.xml"), stage.canvas);
        benchmark::DoNotOptimize(Rectangle::Need(*panel).Size());
        // Removal and the step after it are timed as well, and they keep panels from piling up
        // under the canvas.
        panel->DestroyNow();
        stage.world.Step();
    }
}
BENCHMARK(OpenPanel)->Name("Open200Widgets/first")->Arg(0)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenPanel)->Name("Open200Widgets/again")->Arg(1)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Engine
