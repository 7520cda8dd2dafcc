// The lists with recycled cells, in a view without a screen.
#include "engine/widgets/Controls.h"
#include "tests/engine/widgets/Stage.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/ReuseScrollListTable.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Doubled braces come out of the formatting as single ones. The six places take width, height,
// movement, x, y and the fields of the list. The fields are inserted as they are, so their own
// braces must be single by then.
constexpr auto scrollView = R"({{ "name": "view", "Panel": {{ "clipping": "Hard" }}, "size": [{}, {}],
    "ReuseScrollList": {{ "movement": "{}" }}, "children": [ {{ "name": "list", "position": [{}, {}], {} }} ] }})";

class ListTest : public WidgetTest {
protected:
    // Runs along the view from its beginning.
    template <class T> T* MakeList(int length, const std::string& fields, bool isHorizontal = false) {
        // The list's origin goes to the edge where the view begins, counted from the view's
        // middle. A vertical view of 900 puts it at y = 450, a horizontal one at x = -450.
        const int width = isHorizontal ? length : 300, height = isHorizontal ? 300 : length;
        const float x = isHorizontal ? -length / 2.0f : 0, y = isHorizontal ? 0 : length / 2.0f;
        const auto* movement = isHorizontal ? "Horizontal" : "Vertical";
        view = Make(fmt::format(scrollView, width, height, movement, x, y, fields))->template Get<ReuseScrollList>();
        return view->GetObject()->Child(0)->template Get<T>();
    }
    // Takes the offset to arrive at, not a distance. From 0 to 40 the content moves up by 40, or
    // to the left by 40 in a horizontal list.
    void Scroll(int offset, RecyclingList& list) { // The finger's way.
        const float way = float(offset - list.GetScrollOffset());
        const bool isHorizontal = view->movement == ScrollView::Movement::Horizontal;
        view->MoveRelative(isHorizontal ? Vector3(-way, 0) : Vector3(0, way));
    }
    ReuseScrollList* view = nullptr;
};

class GridTest : public ListTest {
protected:
    // Cells of 90 stand 100 apart, and item i has its middle at i * 100. The content therefore
    // begins at -45, which is the offset of a list at its start, and ends 45 after the last
    // middle. A start of 0 is the beginning and 1 the end.
    void Begin(int count, int perLine, float start = 0, bool isHorizontal = false) {
        grid = MakeList<ReuseScrollListGrid>(
            900,
            fmt::format(
                R"("ReuseScrollListGrid": {{ "prefab": "cell", "cellGrid": {{ "cellWidth": 100, "cellHeight": 100,
                 "_maxPerLine": {} }} }}, "children": [ {{ "name": "cell", "active": false, "PlainWidget": {{}},
                 "size": [90, 90], "ReuseScrollItem": {{}} }} ])",
                perLine),
            isHorizontal);
        // The index must be on the cell and the cell must be active by the time it is filled,
        // since the callback may rely on both.
        grid->Init(count, start, {grid, [this](ReuseScrollItem* cell, int index) {
                                      EXPECT_EQ(cell->dataIndex, index);
                                      EXPECT_TRUE(cell->GetObject()->IsActiveSelf());
                                      filled.push_back(index);
                                  }});
    }
    // Returns what was filled since the last call and forgets it. Sorted, because the tests check
    // which items were filled and not in what order.
    std::vector<int> Filled() {
        auto result = std::exchange(filled, {});
        std::ranges::sort(result);
        return result;
    }
    int CellCount() const { return grid->GetObject()->ChildCount() - 1; } // Without the template.

    // Every item whose place lies in the view has a cell there.
    void ExpectCellsInView(int count) {
        const int offset = grid->GetScrollOffset();
        // Item i owns the stretch from i * 100 - 50 to i * 100 + 50. At offset 149 the first one
        // is (149 + 50) / 100 = 1, whose stretch ends at 150. The max keeps an offset before the
        // beginning from giving a negative index.
        for (int index = std::max(offset + 50, 0) / 100; index < count && index * 100 - 50 < offset + 900; ++index) {
            const ReuseScrollItem* cell = grid->GetItemByIndex(index);
            ASSERT_TRUE(cell) << "no cell for " << index << " at " << offset;
            // With one cell per line, one of the two coordinates is zero, so the sum is the
            // distance from the beginning in either direction. It doesn't hold for lines of
            // several cells.
            EXPECT_NEAR(std::abs(cell->GetObject()->LocalPosition().x + cell->GetObject()->LocalPosition().y),
                        index * 100, 0.1f);
        }
    }

    ReuseScrollListGrid* grid = nullptr;
    std::vector<int> filled;
};

// Counts the calls of Clear over all rows together, which is why TableTest sets the count back
// before each test.
class TableRow : public ReuseTableItem {
public:
    inline static int cleared = 0;
    void Clear() override { ++cleared; }
    DESCRIBE_HERE(TableRow, ReuseTableItem)
};

class TableTest : public ListTest {
protected:
    void SetUp() override {
        ListTest::SetUp();
        TableRow::cleared = 0;
    }
    // Only builds the list; rows come with Begin or Init. Type 0 is "short" and type 1 is "long",
    // by their order in prefabs. Their pivots differ, so that a wrong use of the pivot shows in
    // Places.
    void MakeTable(int length, int spacing) {
        table = MakeList<ReuseScrollListTable>(
            length,
            fmt::format(R"("ReuseScrollListTable": {{ "rowSpacing": {}, "prefabs": ["short", "long"] }}, "children": [
                {{ "name": "short", "PlainWidget": {{}}, "size": [10, 50], "TableRow": {{}} }},
                {{ "name": "long", "PlainWidget": {{ "pivot": "Top" }}, "size": [10, 200], "TableRow": {{}} }} ])",
                        spacing));
    }
    void Begin(const std::vector<int>& sizes) {
        // Stored before Init, because the list asks for the sizes while it runs. The same callback
        // answers later changes, so a test must update sizes before it calls SetRows or AddRow.
        this->sizes = sizes;
        std::vector<ReuseTableItemInfo> rows;
        // The size picks the template: {100, 50, 200} gives the types 0, 0, 1.
        for (int size : sizes) rows.emplace_back(size > 100 ? 1 : 0);
        table->Init(rows,
                    {table,
                     [this](int index, int type, ReuseTableItem* original) {
                         EXPECT_EQ(original, table->GetTemplate(type));
                         return this->sizes[index];
                     }},
                    {table, [this](ReuseTableItem*, int index) { filled.push_back(index); }});
    }
    // Unlike the grid's, this keeps the order in which the rows were filled.
    std::vector<int> Filled() { return std::exchange(filled, {}); }
    // The beginnings of the rows that exist.
    std::vector<int> Places() const {
        std::vector<int> places;
        for (const auto& row : table->GetActiveRows()) {
            const Rect box = row->GetWidget()->LocalBox();
            // The top of the box is added to the position to get the upper edge whatever the pivot
            // is. A row of 100 with its pivot in the middle lies at y = -50 with its top at 50,
            // which gives 0. The sign turns because y falls downwards.
            places.push_back(-Maths::Round(row->GetObject()->LocalPosition().y + box.Top()));
        }
        return places;
    }
    ReuseScrollListTable* table = nullptr;
    std::vector<int> sizes, filled;
};
}

// ---- Grid ----

TEST_F(GridTest, HasCellsForTheViewAlone) {
    Begin(10000, 1);
    EXPECT_THAT(Filled(), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 9999));
    Turn(3);
    EXPECT_THAT(Filled(), ElementsAre(11, 12)) << "those that aren't seen yet follow later";
    // Items 0 to 12 and the last one. Scrolling must move these cells about and never add to them.
    EXPECT_EQ(CellCount(), 14);
    // Small steps, leaps over many views and ways back. 149 is just before item 1 leaves the view.
    // The content ends at 999945, so the farthest regular offset is 999045, and 999050 lies 5
    // beyond it.
    for (int offset : {0, 40, 149, 5040, 5000, 123456, 999000, 999050, 3000}) {
        Scroll(offset, *grid);
        ExpectCellsInView(10000);
    }
    EXPECT_EQ(CellCount(), 14);

    // Drops what the loop has filled, so that the next check sees the one short step alone.
    Filled();
    Scroll(3100, *grid);
    EXPECT_THAT(Filled(), ElementsAre(42)); // The line that left on top comes below.
}

TEST_F(GridTest, FillsLinesOfSeveralCells) {
    Begin(7, 3);
    EXPECT_THAT(Filled(), ElementsAre(0, 1, 2, 3, 4, 5, 6));
    EXPECT_EQ(grid->GetItemByIndex(5)->GetObject()->LocalPosition(), Vector3(200, -100));
    EXPECT_EQ(grid->GetItemByIndex(6)->GetObject()->LocalPosition(), Vector3(0, -200));
    grid->RefreshAll();
    EXPECT_THAT(Filled(), ElementsAre(0, 1, 2, 3, 4, 5, 6));

    // A new count fills the items that remain again, even though they had cells already.
    grid->SetCount(4);
    EXPECT_THAT(Filled(), ElementsAre(0, 1, 2, 3)) << "the last line is the second one";
    grid->SetCount(1);
    EXPECT_THAT(Filled(), ElementsAre(0));
    EXPECT_FALSE(grid->GetItemByIndex(6));
    grid->SetCount(0);
    EXPECT_THAT(Filled(), IsEmpty());
    EXPECT_FALSE(grid->GetItemByIndex(0));
    // SetCount(0) takes the items away, but it is Clear that must leave no cell objects behind.
    // The template stays, and CellCount leaves it out.
    grid->Clear();
    EXPECT_EQ(CellCount(), 0);
}

TEST_F(GridTest, RunsToTheRightToo) {
    Begin(1000, 1, 0, true);
    // No frame has passed, so these are the cells of the first fill: 0 to 10 and the last item.
    EXPECT_EQ(CellCount(), 12);
    EXPECT_EQ(grid->GetItemByIndex(2)->GetObject()->LocalPosition(), Vector3(200, 0));
    Scroll(5020, *grid);
    ExpectCellsInView(1000);
    using enum ReuseScrollListGrid::ItemVisibility;
    // The view goes from 5020 to 5920 and the middle of an item decides. Item 50 at 5000 is before
    // it, 59 at 5900 is still inside, and 60 at 6000 is past it.
    EXPECT_EQ(grid->GetIndexVisibility(50), Left) << "its middle is out of view";
    EXPECT_EQ(grid->GetIndexVisibility(51), Show);
    EXPECT_EQ(grid->GetIndexVisibility(59), Show);
    EXPECT_EQ(grid->GetIndexVisibility(60), Right);
}

TEST_F(GridTest, BringsItemsIntoTheMiddle) {
    Begin(100, 1);
    int arrived = 0;
    const Action onDone = [&] { ++arrived; };
    grid->MoveToIndex(40, onDone);
    Turn(90);
    EXPECT_EQ(arrived, 1);
    // The item's middle at 4000 less half of the view.
    EXPECT_EQ(grid->GetScrollOffset(), 4000 - 450);
    ExpectCellsInView(100);

    grid->MoveToIndex(2, onDone); // No farther than the content goes.
    Turn(90);
    // The middle would ask for 200 - 450 = -250, which is held at the beginning of the content.
    EXPECT_EQ(grid->GetScrollOffset(), -45);
    // An index past the end leads to the last item. 9900 - 450 would be beyond the content, so the
    // list stops where the content ends with the view, at 9045.
    grid->MoveToIndex(500, onDone);
    Turn(90);
    EXPECT_EQ(grid->GetScrollOffset(), 9900 + 45 - 900);
    // The second margin lets the list go 30 farther than the content's end, to 9075.
    grid->MoveToIndexWithMargin(500, {0, 30}, onDone);
    Turn(90);
    EXPECT_EQ(grid->GetScrollOffset(), 9900 + 45 - 900 + 30);
    // A way that was cut short by the limits still reports its arrival, once for each call.
    EXPECT_EQ(arrived, 4);
}

TEST_F(GridTest, MayBeLargerThanItsView) {
    Begin(100, 1);
    // The list is scaled and its view isn't, so the view of 900 covers 750 of the list's own
    // units. Offsets are in those units.
    grid->GetObject()->SetLocalScale({1.2f, 1.2f, 1});
    grid->MoveToIndex(40);
    Turn(90);
    EXPECT_EQ(grid->GetScrollOffset(), 4000 - 375) << "the middle of a view that shows 900 / 1.2";
    // The view ends at 3625 + 750 = 4375, and item 45 has its middle at 4500. Without the scale it
    // would count as seen.
    EXPECT_EQ(grid->GetIndexVisibility(45), ReuseScrollListGrid::ItemVisibility::Bottom);
}

TEST_F(GridTest, BeginsWhereItIsTold) {
    Begin(100, 1, 1);
    // A start of 1 puts the end of the content at the end of the view, without a frame passing.
    EXPECT_EQ(grid->GetScrollOffset(), 9900 + 45 - 900);
    ExpectCellsInView(100);
    grid->MoveToIndex(0);
    Turn(120);
    EXPECT_EQ(grid->GetScrollOffset(), -45);
}

TEST_F(GridTest, BeginsAtItsFirstItemWheneverItWasFilled) {
    // Starts empty, so the list has no content to take its beginning from until SetCount.
    Begin(0, 1);
    const auto expectBeginning = [&](const char* when) {
        EXPECT_EQ(grid->GetScrollOffset(), -45) << when;
        ExpectCellsInView(100);
    };
    view->GetObject()->SetActive(false);
    grid->SetCount(100);
    view->GetObject()->SetActive(true);
    // Checked before any frame runs: the list must be in place as soon as it is shown.
    expectBeginning("filled while hidden");
    Scroll(3000, *grid);
    // The list stands at 3000 when it is emptied. That place must not come back with the new
    // items.
    grid->SetCount(0);
    Turn(60);
    grid->SetCount(100);
    expectBeginning("emptied and filled again");

    view->GetObject()->SetActive(false);
    // The move can't run while the view is hidden, so it has to be kept until the view is active
    // again.
    grid->MoveToIndex(50);
    view->GetObject()->SetActive(true);
    Turn(90);
    EXPECT_EQ(grid->GetScrollOffset(), 5000 - 450) << "sent there while hidden";
}

TEST_F(GridTest, ACallbackMayChangeTheList) {
    Begin(100, 1);
    bool shrinks = true, ends = false;
    const auto change = [&](ReuseScrollItem*, int index) {
        // The flag is turned off before SetCount is called. SetCount fills item 3 again from
        // within this callback, and with the flag still on that would go on without end.
        if (index == 3 && std::exchange(shrinks, false)) grid->SetCount(5);
        // Removes the cells while RefreshAll is still going through them.
        if (index == 4 && ends) grid->Clear();
    };
    // A second Init on the same grid replaces the callback that Begin gave it.
    grid->Init(100, 0, {grid, change});
    EXPECT_TRUE(grid->GetItemByIndex(4));
    EXPECT_FALSE(grid->GetItemByIndex(5));
    ends = true;
    grid->RefreshAll();
    EXPECT_EQ(CellCount(), 0);
}

TEST_F(GridTest, FollowsTheSizeOfItsView) {
    Begin(100, 1);
    Turn(2);
    const int start = grid->GetScrollOffset();
    // Twice the height, 1800. From -45 the view now reaches 1755, so item 17, which begins at
    // 1655, comes into sight.
    view->GetPanel()->SetBaseRegion({-150, -900, 300, 1800});
    Turn(5);
    // Nine lines more than the 14 cells that a view of 900 has.
    EXPECT_EQ(CellCount(), 23);
    EXPECT_TRUE(grid->GetItemByIndex(17));
    EXPECT_EQ(grid->GetScrollOffset(), start);
    Scroll(1000, *grid);
    view->GetPanel()->SetBaseRegion({-150, -450, 300, 900});
    Turn(2);
    // Shrinking the view must not throw the list back to its beginning.
    EXPECT_GT(grid->GetScrollOffset(), 500);
}

TEST_F(GridTest, GoesOnceItIsShownWhereItWasSentWhileHidden) {
    // Here the list has already settled with 10 items, whose content ends at 945. The way to item
    // 50 must be measured with the new count, not with that end.
    Begin(10, 1);
    Turn(5);
    view->GetObject()->SetActive(false);
    grid->SetCount(100);
    grid->MoveToIndex(50);
    view->GetObject()->SetActive(true);
    Turn(120);
    EXPECT_EQ(grid->GetScrollOffset(), 5000 - 450);
}

TEST_F(GridTest, ItsBarShowsWhereItIs) {
    Begin(3, 1);
    const auto* bar = Make(R"({ "name": "bar", "PlainWidget": {}, "ProgressBar": {} })")->Get<ProgressBar>();
    view->verticalBar = bar;
    view->GetObject()->SetActive(false);
    // The list is set to its end while the view and its bar are hidden, so the bar has to catch up
    // when they are shown. The empty callback means that cells are made without being filled.
    grid->Init(100, 1, {});
    view->GetObject()->SetActive(true);
    EXPECT_TRUE(bar->GetObject()->IsActive());
    EXPECT_EQ(bar->Value(), 0) << "at its end";
    grid->SetScrollPosition(0);
    // The bar runs against the offset: 1 at the beginning of the list, 0 at the end.
    EXPECT_EQ(bar->Value(), 1);
}

// ---- Table ----

TEST_F(TableTest, PlacesRowsOneAfterTheOther) {
    MakeTable(600, 10);
    EXPECT_FALSE(table->GetTemplate(0)->GetObject()->IsActiveSelf());
    Begin({100, 50, 200});
    // Each row begins after the one before plus the spacing: 0 + 100 + 10 = 110, then 110 + 50 +
    // 10 = 170.
    EXPECT_THAT(Places(), ElementsAre(0, 110, 170));
    // The rows end at 370, but the content is never shorter than the view.
    EXPECT_EQ(table->GetContent()->Height(), 600);
    EXPECT_THAT(Filled(), ElementsAre(0, 1, 2));
    // Rows are stretched to the width of the view; the template is 10 wide.
    EXPECT_EQ(table->GetActiveRowAt(2)->GetWidget()->Width(), 300);

    sizes.push_back(150);
    table->AddRow(ReuseTableItemInfo(1));
    EXPECT_THAT(Places(), ElementsAre(0, 110, 170, 380));
    // Row 1 grows from 50 to 80, so each row after it moves down by 30, and row 0 stays.
    table->SetRowSize(1, 80);
    EXPECT_THAT(Places(), ElementsAre(0, 110, 200, 410));
    EXPECT_FALSE(table->GetActiveRowAt(4));
}

TEST_F(TableTest, ARowMayTakeAnotherLengthWhenItIsFilled) {
    MakeTable(1000, 0);
    // The list measures rows of 100 and learns while filling each that it is 120. The rows after
    // it must be placed by the new length.
    table->Init(std::vector<ReuseTableItemInfo>(5), {table, [](int, int, ReuseTableItem*) { return 100; }},
                {table, [&](ReuseTableItem*, int index) { table->SetRowSize(index, 120); }});
    EXPECT_THAT(Places(), ElementsAre(0, 120, 240, 360, 480));
    // The change from within the callback must not make a row twice.
    EXPECT_EQ(table->GetContent()->GetObject()->ChildCount(), 5);
}

TEST_F(TableTest, MakesRowsNearTheViewAlone) {
    MakeTable(1000, 0);
    Begin(std::vector<int>(50, 100)); // 5000 long.
    EXPECT_THAT(Places().size(), 14); // 0 to 1300.
    Filled();
    Scroll(149, *table);
    // The rows are made for 300 beyond the view. They are looked at again once the list has moved
    // by 150, half of that, and not with each small step.
    EXPECT_THAT(Filled(), IsEmpty());
    Scroll(150, *table);
    EXPECT_FALSE(Filled().empty());

    Scroll(4000, *table);
    EXPECT_EQ(table->GetActiveRows()[0]->dataIndex, 36); // The window from 3700 to 5000 begins with what ends there.
    EXPECT_EQ(table->GetActiveRows().back()->dataIndex, 49);
    EXPECT_LE(table->GetContent()->GetObject()->ChildCount(), 15);
    // Row 39 ends at 4000, just where the view begins, and row 40 begins there.
    EXPECT_TRUE(table->IsRowOutOfView(39, 0.5f));
    EXPECT_FALSE(table->IsRowOutOfView(40, 0));
    EXPECT_TRUE(table->GetRowByDataIndex(45));
    EXPECT_FALSE(table->GetRowByDataIndex(3));
}

TEST_F(TableTest, ChangesTheKindOfARow) {
    MakeTable(1000, 0);
    Begin({50, 50, 200});
    // Kept to see what becomes of the object when its row needs another template.
    ReuseTableItem* second = table->GetActiveRows()[1];
    sizes = {50, 200, 200};
    table->SetRows({ReuseTableItemInfo(0), ReuseTableItemInfo(1), ReuseTableItemInfo(1)});
    EXPECT_EQ(table->GetActiveRows()[1]->templateType, 1);
    // The old row can't serve type 1, so it is put away hidden and another object takes its place.
    EXPECT_FALSE(second->GetObject()->IsActiveSelf());
    EXPECT_THAT(Places(), ElementsAre(0, 50, 250));

    sizes = {50, 50};
    table->SetRows({ReuseTableItemInfo(0), ReuseTableItemInfo(7)}); // No such template: the others still show.
    EXPECT_THAT(Places(), ElementsAre(0));
}

TEST_F(TableTest, ShowsFewerRowsAtOnce) {
    MakeTable(1000, 0);
    Begin(std::vector<int>(40, 100));
    // The place must survive the longer list: rows are added at the end, so what lies at 2000
    // doesn't change.
    Scroll(2000, *table);
    sizes = std::vector<int>(50, 100);
    table->SetRows(std::vector<ReuseTableItemInfo>(50));
    Turn(90);
    EXPECT_EQ(table->GetScrollOffset(), 2000) << "the player sees the same rows as before";

    Scroll(4000, *table);
    sizes = std::vector<int>(5, 100);
    table->SetRows(std::vector<ReuseTableItemInfo>(5));
    // The rows are gone at once, but the way back takes frames. Five rows of 100 fit into the view
    // of 1000, so 0 is the only place left.
    EXPECT_EQ(table->GetActiveRows().size(), 5u);
    Turn(90);
    EXPECT_EQ(table->GetScrollOffset(), 0);

    table->SetRows(std::vector<ReuseTableItemInfo>(5));
    table->MoveToIndex(4);
    // Emptying the list in the middle of the move must end it, so that the rows set next don't
    // take it up again.
    table->SetRows({});
    table->SetRows(std::vector<ReuseTableItemInfo>(5));
    Turn(90);
    EXPECT_EQ(table->GetScrollOffset(), 0) << "a way to what is gone has ended";
}

TEST_F(TableTest, GivesItsRowsBack) {
    MakeTable(1000, 0);
    const std::vector<int> rows(50, 100);
    Begin(rows);
    const Ref<ReuseTableItem> first = table->GetActiveRows()[0];
    Begin(rows); // Ignored.
    table->Clear();
    // Each row that existed is cleared once. A second Begin that wasn't ignored would have changed
    // this number.
    EXPECT_EQ(TableRow::cleared, 14);
    EXPECT_THAT(table->GetActiveRows(), IsEmpty());
    // The row object lives on outside the content, ready to be used again.
    EXPECT_NE(first->GetObject()->Parent(), table->GetContent()->GetObject());
    Begin(rows);
    EXPECT_EQ(table->GetActiveRows().size(), 14u);
    table->Clear();
    Begin({});
    EXPECT_EQ(table->GetContent()->Height(), 1000) << "an empty list can't be scrolled";
}

TEST_F(TableTest, BringsRowsIntoView) {
    MakeTable(1000, 0);
    Begin(std::vector<int>(50, 100));
    table->JumpToIndex(20);
    // Row 20 goes from 2000 to 2100, so its middle is at 2050, and half of the view is 500.
    EXPECT_EQ(table->GetScrollOffset(), 2050 - 500);
    EXPECT_TRUE(table->GetRowByDataIndex(20));

    int arrived = 0;
    const Action onDone = [&] { ++arrived; };
    // The 0 before the callback brings the row's middle, 3050, to the beginning of the view; its
    // middle would need 2550. Half a second is 30 frames, so after 15 a linear curve is halfway
    // between 1550 and 3050.
    table->MoveToIndexWithCurve(Curve::Linear(), 30, 0.5f, 0, onDone);
    Turn(15);
    EXPECT_EQ(table->GetScrollOffset(), (1550 + 3050) / 2);
    Turn(15);
    EXPECT_EQ(table->GetScrollOffset(), 3050);
    EXPECT_EQ(arrived, 1);

    table->MoveToIndex(49, onDone);
    table->SetRows(std::vector<ReuseTableItemInfo>(50)); // The same rows don't end the way.
    Turn(90);
    // The middle would ask for 4950 - 500 = 4450, but the content of 5000 ends with the view at
    // 4000.
    EXPECT_EQ(table->GetScrollOffset(), 4000);
    EXPECT_EQ(arrived, 2);
    table->MoveToIndexWithCurve(Curve::Linear(), 0, 0.5f, 0, onDone);
    Turn(5);
    view->onDragStarted(); // A finger stops the way.
    const int place = table->GetScrollOffset();
    Turn(40);
    EXPECT_EQ(table->GetScrollOffset(), place);
    // A move that was stopped doesn't call its callback.
    EXPECT_EQ(arrived, 2);
}
