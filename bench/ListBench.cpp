/*
 * ScrollList builds a canvas with a scroll view and a list, gives the list its items, and then
 * moves the content a little before each step of the world. The callback given to SetData writes
 * the index into a cell and counts the call, so the counters show how many cells are in use and
 * how often they are filled. It runs for two list classes, wrapped in CodeList, which supplies
 * their cells.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "ui/framework/lists/USimpleDiffSizeListView.h"
#include "ui/framework/lists/USimpleListView.h"

// One frame in which a list is scrolled by a third of a cell, with a hundred items and with ten thousand.
namespace {

using namespace Engine;
using namespace QRVListView;

// Needs a World to exist already. The label has to stay the first child, because the callback in
// ScrollList finds the text as Child(0).
Ref<Object> MakeCell(const Ref<Object>& parent) {
    const Ref<Object> cell = World::Current().Create("cell", parent);
    Rectangle::Need(*cell).SetSize({760, 128});
    cell->Add<Image>();
    cell->Add<IUListItemView>();
    const Ref<Object> label = World::Current().Create("label", cell);
    label->Add<Text>();
    Rectangle::Need(*label).Stretch();
    return cell;
}

// A list whose cells are made by code, so that they need no layout.
template <class List>
class CodeList : public List {
public:
    // With cells 128 high the pitch is 144, of which the scroll step of 48 is a third.
    CodeList() { this->spacing = {0, 16}; }

    void Init() override {
        this->itemPrefab = MakeCell(this->GetObject());
        List::Init();
        // Sixteen cells cover 2304 units, more than the view of 1000 can show at once.
        for (int i = 0; i < 16; ++i)
            this->lstItems.push_back(MakeCell(this->content->GetObject()));
    }
};

template <class List>
void ScrollList(benchmark::State& state) {
    World world;
    const Ref<Object> canvas = world.Create("canvas");
    canvas->Add<Canvas>();
    const Ref<Object> panel = world.Create("list", canvas);
    Rectangle::Need(*panel).SetSize({800, 1000});
    panel->Add<ScrollView>();
    const Ref<CodeList<List>> list = panel->Add<CodeList<List>>();
    // The values don't matter, since the callback uses the index alone.
    const std::vector<int> items(static_cast<std::size_t>(state.range(0)));
    int bound = 0;
    list->SetData(MakeListData(items),
                  [&](const Ref<IUListItemView>& cell, const Value&, std::int32_t index) {
                      cell->GetObject()->Child(0)->Get<Text>()->SetText(std::to_string(index));
                      ++bound;
                  });

    Rectangle& content = Rectangle::Need(*panel->ChildByName("content"));
    const float end = content.Height() - 1000;
    float place = 0;
    for (auto _ : state) {
        // Wraps to the top before the end. With a content height of 14384, say, end is 13384:
        // 13344 is the last place reached, and the next would be 13392, so it becomes 0.
        place = place + 48 < end ? place + 48 : 0;
        content.SetAnchoredPosition({0, place});
        world.Step();
    }
    state.counters["cells"] = list->GetCurrentShowItemNum();
    // Calls made before the loop are in this average too; they weigh less the more iterations
    // there are.
    state.counters["bound/frame"] = benchmark::Counter(bound, benchmark::Counter::kAvgIterations);
}
BENCHMARK(ScrollList<USimpleListView>)->Arg(100)->Arg(10'000);
BENCHMARK(ScrollList<USimpleDiffSizeListView>)->Arg(100)->Arg(10'000);

} // namespace
