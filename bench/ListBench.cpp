#include <benchmark/benchmark.h>

#include "engine/core/Files.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"
#include "fixtures/Paths.h"
#include "ui/framework/lists/IUListView.h"

// One frame in which a list is scrolled by a third of a cell, with a hundred items and with ten thousand.
namespace {

using namespace Engine;
using namespace QRVListView;

void ScrollList(benchmark::State& state, const char* kind) {
    Folders::Install({ProjectDir() / "assets", "", ""});
    World world;
    const Ref<Object> canvas = world.Create("canvas");
    canvas->Add<Canvas>();
    const std::string xml =
        std::string("<listView size='800 1000'><component class='QRVListView.") + kind +
        "' itemPrefab='#cell' spacing='0 16'/><cell id='cell' size='760 128' active='false'>"
        "<component class='QRVListView.IUListItemView'/><text id='label'/></cell></listView>";
    const Ref<Object> panel = Instantiate(Template::Read(xml, "Bench.xml"), canvas);
    const auto items = static_cast<std::size_t>(state.range(0));
    panel->Get<IUListView>()->SetData(MakeListData(std::vector<int>(items)), RefreshItemIcon());

    Rectangle& content = Rectangle::Need(*panel->ChildByName("content"));
    const float end = content.Height() - 1000;
    float place = 0;
    for (auto _ : state) {
        place = place + 48 < end ? place + 48 : 0;
        content.SetAnchoredPosition({0, place});
        world.Step();
    }
    state.counters["cells"] = content.GetObject()->ChildCount();
}
BENCHMARK_CAPTURE(ScrollList, one_size, "USimpleListView")->Arg(100)->Arg(10'000);
BENCHMARK_CAPTURE(ScrollList, own_sizes, "IUContentSizeListView")->Arg(100)->Arg(10'000);

} // namespace
