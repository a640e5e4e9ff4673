/*
 * Drives the scrolling lists of QRVListView on a test stage and checks which items get cells,
 * where those cells stand and how long the content is. A test opens a list from a short template,
 * hands it sizes as items and lets frames pass; the callback that Fill passes notes which cell
 * object serves which item. Afterwards the content is moved, and the noted cells, their places and
 * the number of bindings are compared with values worked out by hand. The helpers share the panel
 * opened last, so a list has to be opened before it is filled or scrolled.
 */
#include <map>
#include <ranges>

#include "engine/scene/Object.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "fixtures/InterfaceStage.h"
#include "ui/framework/lists/IUContentSizeListView.h"
#include "ui/framework/lists/UGridListView.h"
#include "ui/framework/lists/USimpleDiffSizeListView.h"
#include "ui/framework/lists/USimpleListView.h"

using namespace QRVListView;
using Engine::Object;
using Engine::Ref;
using Engine::Vector2;

namespace {

// Places are counted from the middle of the content with y growing upwards, while the scroll
// offset grows from its top downwards. In a content 300 high, a first cell of 100 thus stands at y
// 100.
class Lists : public testing::Test {
protected:
    // A view of 600 x 400 with cells of 100 x 100.
    Ref<IUListView> Open(const std::string& kind, const std::string& fields,
                         const std::string& cell = "size='100 100'") {
        // The panel member moves on to the new list, so Content() and ActiveCells() speak of the
        // list opened last.
        panel = stage.Show("<listView size='600 400'><component class='QRVListView." + kind +
                           "' itemPrefab='#cell' " + fields + "/><panel id='cell' " + cell +
                           " active='false'>"
                           "<component class='QRVListView.IUListItemView'/></panel></listView>");
        return panel->Get<IUListView>();
    }
    // Items are sizes, which cells measure by themselves.
    void Fill(const Ref<IUListView>& list, const std::vector<Vector2>& sizes, int center = -1) {
        // center does two jobs: -1 asks for no jump, while 0 and above both switches the jump on
        // and names the item.
        list->SetData(MakeListData(sizes), center >= 0, center,
                      [this](const Ref<IUListItemView>& cell, const Value&, std::int32_t index) {
                          // Cells are reused, so one object can stand under several items here.
                          // Fill doesn't clear the map, which is why tests that read it for
                          // several lists clear it themselves.
                          shown[index] = cell->GetObject();
                          ++bindings;
                      });
        stage.Step();
    }
    void ScrollTo(const Vector2& place) {
        // Cleared before the move, so that the map then holds just the items bound by this scroll.
        shown.clear();
        Content().SetAnchoredPosition(place);
        stage.Step();
    }
    Engine::Rectangle& Content() { return Engine::Rectangle::Need(*panel->ChildByName("content")); }
    // at() throws for an item that wasn't bound since the map was last cleared.
    Vector2 PlaceOf(int index) { return Engine::Rectangle::Need(*shown.at(index)).AnchoredPosition(); }
    int ActiveCells() {
        // Spare cells stay in the content as inactive children: the child count tells how many
        // were made, this one how many are in use.
        return static_cast<int>(std::ranges::count_if(Content().GetObject()->Children(),
                                                      [](const auto& c) { return c->IsActive(); }));
    }

    // Declared first and thus destroyed last: the references below are let go while the stage
    // still stands.
    InterfaceStage stage;
    Ref<Object> panel;
    std::map<int, Ref<Object>> shown; // by item, as they were bound last
    int bindings = 0;
};

// Added in code and not by a template, it has to be given its spacing and prefab by hand. told
// starts at -1, which can't be mistaken for the expected progress, so a missing call shows.
struct ProgressList : USimpleListView {
    explicit ProgressList() { spacing = {0, 10}; }
    void OnProgress(float progress) override { told = progress; }
    void SetPrefab(const Ref<Object>& cell) { itemPrefab = cell; }
    float told = -1;
};

TEST_F(Lists, StretchedCellsGetAsWideAsTheList) {
    Fill(Open("USimpleListView", "", "anchor='wide middle' height='80'"), std::vector<Vector2>(3));
    EXPECT_EQ(Engine::Rectangle::Need(*shown.at(2)).Size(), Vector2(600, 80));
}

// The window may change its shape while a list is open. The list then looks as if it had that size from the
// start.
TEST_F(Lists, FollowTheirOwnSize) {
    const struct {
        const char *kind, *fields, *cell;
    } cases[] = {
        {"USimpleListView", "spacing='0 10'", "anchor='wide middle' height='80'"},
        {"USimpleListView", "layout='Horizontal' alignment='Top'", "anchor='center tall' width='80'"},
        {"UGridListView", "numPerRow='3' spacing='10 10'", "size='100 100'"},
        {"UGridListView", "layout='Horizontal' spacing='20 20'", "size='100 100'"},
        {"USimpleDiffSizeListView", "alignment='Left'", "anchor='wide middle' height='80'"},
        {"IUContentSizeListView", "alignment='Left'", "anchor='wide middle' height='80'"}};
    const auto cells = [&] {
        stage.Step(2);
        // The first entry holds the size of the content, the others follow in child order. Equal
        // places in a different order therefore count as a difference.
        std::vector<std::pair<Vector2, Vector2>> places{{Vector2(0), Content().Size()}};
        for (const Ref<Object>& cell : Content().GetObject()->Children())
            if (const auto& place = Engine::Rectangle::Need(*cell); cell->IsActive())
                places.emplace_back(place.AnchoredPosition(), place.Size());
        return places;
    };
    const std::vector<Vector2> items(20);
    for (const auto& [kind, fields, cell] : cases)
        for (const Vector2& size : {Vector2(400, 250), Vector2(900, 700)}) {
            SCOPED_TRACE(std::string(kind) + " " + fields + " " + std::to_string(size.x));
            Fill(Open(kind, fields, cell), items);
            const auto before = cells();
            Engine::Rectangle::Need(*panel).SetSize(size);
            const auto after = cells();
            // Guards the test itself: if the new size changed nothing, the comparison with the
            // fresh list would prove nothing.
            EXPECT_NE(after, before);
            const auto fresh = Open(kind, fields, cell);
            // This list gets its size before its data, so it is the yardstick for the one that was
            // resized with its data in it.
            Engine::Rectangle::Need(*panel).SetSize(size);
            Fill(fresh, items);
            EXPECT_EQ(after, cells());
        }
}

TEST_F(Lists, BindsTheCellsInSightOnlyWhenTheFirstItemChanges) {
    const auto list = Open("USimpleListView", "spacing='0 10'");
    Fill(list, std::vector<Vector2>(100));
    // 100 cells of 100 and the 99 gaps of 10 between them.
    EXPECT_EQ(10'990, Content().Height());
    // With a step of 110, at most five items touch a view of 400: at offset 300 it reaches from
    // item 2, which ends at 320, to item 6, which begins at 660.
    EXPECT_EQ(5, Content().GetObject()->ChildCount());

    ScrollTo({0, 230});
    EXPECT_EQ((std::vector{2, 3, 4, 5, 6}),
              std::vector(std::views::keys(shown).begin(), std::views::keys(shown).end()));
    // Item 2 spans 220 to 320 from the top, so its middle is at 270. The middle of the content is
    // at 5495, and 5495 - 270 = 5225.
    EXPECT_EQ(Vector2(0, 5225), PlaceOf(2));
    bindings = 0;
    // 320 / 110 = 2.9 still has item 2 in front. 335 / 110 = 3.05 makes item 3 the first and binds
    // all five cells anew.
    ScrollTo({0, 320});
    EXPECT_EQ(0, bindings);
    ScrollTo({0, 335});
    EXPECT_EQ(5, bindings);
    EXPECT_EQ(5, Content().GetObject()->ChildCount());
}

TEST_F(Lists, TellsHowFarItWasScrolled) {
    Open("USimpleListView", "");
    const Ref<ProgressList> list = panel->Add<ProgressList>();
    list->SetPrefab(panel->ChildByName("cell"));
    list->SetData(MakeListData(std::vector<Vector2>(100)), RefreshItemIcon());
    stage.Step();
    ScrollTo({0, 230});
    EXPECT_FLOAT_EQ(3 / 97.0f, list->told);
}

TEST_F(Lists, FingerMovesAThousandItems) {
    const auto list = Open("USimpleListView", "needMask='true'");
    Fill(list, std::vector<Vector2>(1000));
    stage.Step();
    // The fingers move 540 in all, but only three items of 100 are asked for, which leaves room
    // for a drag that doesn't carry the content its whole way.
    for (int i = 0; i < 3; ++i)
        stage.Drag(panel, {0, 180});
    EXPECT_GE(list->GetStartIndex(), 3);
    EXPECT_TRUE(shown.contains(list->GetStartIndex()));
    EXPECT_EQ(5, ActiveCells());
}

TEST_F(Lists, FixedCellsStandSideBySide) {
    struct Case {
        const char *kind, *fields;
        int items, index;
        Vector2 content, place;
    };
    // The step is cell plus spacing. In the sideways grid 3 * 100 + 2 * 20 = 340 fits into 400, so
    // seven items take three columns; item 4 is in the middle of the second, at 170 - 170 = 0 and
    // 200 - 170 = 30. Zero per row counts as one. A spacing of -100 makes the step zero, and the
    // content keeps the height of one cell.
    for (const Case& c : {
             // Seven items in rows of three need three rows: 3 * 100 + 2 * 10 = 320. The middle of
             // item 4 is 160 from the left and from the top, which gives -300 + 160 = -140 and 160
             // - 160 = 0.
             Case{"UGridListView", "numPerRow='3' spacing='10 10'", 7, 4, {600, 320}, {-140, 0}},
             Case{"UGridListView", "numPerRow='0'", 3, 1, {600, 300}, {-250, 0}},
             // Three fit below each other.
             Case{"UGridListView", "layout='Horizontal' spacing='20 20'", 7, 4, {340, 400}, {0, 30}},
             Case{"USimpleListView", "layout='Horizontal' alignment='Top'", 4, 3, {400, 400}, {150, -150}},
             Case{"USimpleListView", "layout='Horizontal' alignment='Bottom'", 4, 0, {400, 400}, {-150, 150}},
             Case{"USimpleListView", "alignment='Left' iconSize='200 40'", 4, 1, {600, 160}, {-200, 20}},
             Case{"USimpleListView", "spacing='0 -100'", 4, 0, {600, 100}, {0, 0}}, // all in one place
         }) {
        SCOPED_TRACE(std::string(c.kind) + " " + c.fields);
        shown.clear();
        Fill(Open(c.kind, c.fields), std::vector<Vector2>(static_cast<std::size_t>(c.items)));
        EXPECT_EQ(c.content, Content().Size());
        if (shown.contains(c.index))
            EXPECT_EQ(c.place, PlaceOf(c.index));
        else
            ADD_FAILURE() << "item isn't shown";
    }
}

TEST_F(Lists, ShorterListHidesCellsAndStartsAnewBehindItsEnd) {
    const auto list = Open("USimpleListView", "");
    Fill(list, std::vector<Vector2>(20));
    // 1500 / 100 makes item 15 the first. The three items that follow are only 300 high, so the
    // list has to begin again at item 0.
    ScrollTo({0, 1500});
    EXPECT_TRUE(shown.contains(15));
    shown.clear();
    Fill(list, std::vector<Vector2>(3));
    EXPECT_EQ(3, ActiveCells());
    EXPECT_EQ(5, Content().GetObject()->ChildCount());
    EXPECT_TRUE(shown.contains(0));
    // No frame passes before the check: SetData itself has to hide the cells.
    list->SetData(nullptr, RefreshItemIcon());
    EXPECT_EQ(0, ActiveCells());
}

TEST_F(Lists, CellsAreAsLongAsTheirItems) {
    for (const char* kind : {"USimpleDiffSizeListView", "IUContentSizeListView"}) {
        SCOPED_TRACE(kind);
        shown.clear();
        const auto list = Open(kind, "spacing='0 10'");
        Fill(list, {{100, 50}, {100, 120}, {100, 80}});
        // The gap stands before each item, the first included: item 0 lies at 10 to 60, item 1 at
        // 70 to 190, item 2 at 200 to 280. The middle of item 1 is at 130, hence the place 140 -
        // 130 = 10; its end at 190 gives the progress.
        EXPECT_EQ(280, Content().Height());
        EXPECT_EQ(Vector2(0, 10), PlaceOf(1));
        EXPECT_FLOAT_EQ(190 / 280.0f, list->GetItemProcess(1));
        // Item 0 ends at 60 but stays the first until item 1 begins at 70.
        ScrollTo({0, 65});
        EXPECT_EQ(0, list->GetStartIndex());
        Content().SetAnchoredPosition({0, 70});
        EXPECT_EQ(1, list->GetStartIndex());
        Fill(list, {});
        EXPECT_EQ(0, ActiveCells());
        EXPECT_EQ(Vector2(0), list->GetItemSize(0));
    }
}

TEST_F(Lists, ShortestItemDecidesHowManyCellsThereAre) {
    const auto list = Open("IUContentSizeListView", "").As<IUContentSizeListView>();
    Fill(list, {{9, 30}, {9, 0}, {9, 40}}); // one without length doesn't count
    EXPECT_EQ(40, list->GetMinIconSize());
    Fill(list, {});
    EXPECT_EQ(Vector2(0), list->GetContentSize());
}

TEST_F(Lists, BringsAnItemToItsPlace) {
    struct Case {
        const char *kind, *moveType;
        int items, index;
        float start; // of the view, from the top of the content
    };
    // Item 5 lies at 500 to 600 and the view is 400 long. At the top it starts the view at 500, in
    // the middle at 550 - 200 = 350, at the bottom at 600 - 400 = 200. Item 0 at the bottom would
    // give 100 - 400 = -300, which is held at 0. The last case shows that a USimpleListView
    // doesn't jump.
    for (const Case& c : {
             Case{"USimpleDiffSizeListView", "VerticalTop", 20, 5, 500},
             Case{"USimpleDiffSizeListView", "VerticalCenter", 20, 5, 350},
             Case{"USimpleDiffSizeListView", "VerticalBottom", 20, 5, 200},
             Case{"USimpleDiffSizeListView", "VerticalBottom", 20, 0, 0},
             Case{"USimpleDiffSizeListView", "VerticalTop", 4, 3, 0}, // exactly as long as the view
             Case{"USimpleDiffSizeListView", "None", 20, 5, 0},
             Case{"USimpleListView", "VerticalTop", 20, 5, 0},
         }) {
        SCOPED_TRACE(std::string(c.kind) + " " + c.moveType);
        const auto list = Open(c.kind, std::string("moveType='") + c.moveType + "'");
        Fill(list, std::vector<Vector2>(static_cast<std::size_t>(c.items), {100, 100}), c.index);
        EXPECT_NEAR(c.start, Content().AnchoredPosition().y, 0.01);
        // Centring item 0 would need 50 - 200 = -150, so the list has to stop at its top.
        list->MoveToCenter(0, 0.5f);
        stage.Step(20);
        EXPECT_NEAR(0, Content().AnchoredPosition().y, 0.01);
    }
}

TEST_F(Lists, JumpOnceAndStayWhereTheyAreMovedNext) {
    const auto list = Open("USimpleDiffSizeListView", "moveType='VerticalTop'");
    // Not done through Fill, which would let a frame pass before the list is moved by hand.
    list->SetData(MakeListData(std::vector<Vector2>(20, {100, 100})), true, 5, RefreshItemIcon());
    panel->Get<Engine::ScrollView>()->SetVerticalPosition(0);
    stage.Step(3);
    // Vertical position 0 is the end of the list: 2000 - 400 = 1600. A jump made or repeated in
    // one of these frames would pull it back to 500.
    EXPECT_NEAR(1600, Content().AnchoredPosition().y, 0.01);
}

TEST_F(Lists, FillTheirViewBehindALongItem) {
    for (const char* kind : {"USimpleDiffSizeListView", "IUContentSizeListView"}) {
        SCOPED_TRACE(kind);
        std::vector<Vector2> sizes(20, {100, 50});
        sizes[0].y = 800;
        shown.clear();
        Fill(Open(kind, "spacing='0 10'"), sizes);
        // Item 0 keeps its cell until item 1 begins at 820. The view ends at 1215, and items 1 to
        // 7 begin at 820 to 1180, which makes eight cells.
        ScrollTo({0, 815}); // a little of it is still in sight
        EXPECT_GE(ActiveCells(), 8);
    }
}

TEST_F(Lists, TenThousandItemsNeedNoMoreCells) {
    for (const char* kind :
         {"USimpleListView", "UGridListView", "USimpleDiffSizeListView", "IUContentSizeListView"}) {
        SCOPED_TRACE(kind);
        shown.clear();
        Fill(Open(kind, ""), std::vector<Vector2>(10'000));
        // This is half way through item 5000 at 100 for each, though the items have a size of
        // zero. A view of 400 cut like that touches five items, so the limit allows one spare
        // cell.
        ScrollTo({0, 500'050});
        EXPECT_TRUE(shown.contains(5000));
        EXPECT_LE(Content().GetObject()->ChildCount(), 6);
    }
}

} // namespace
