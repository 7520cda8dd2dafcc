/*
 * Checks where grids, tables, anchors and pins put their objects, and what a widget takes over
 * from those above it. Most tests build a small tree from JSON, run a frame so that the layout
 * does its work, and compare local positions. Some check right after the call instead, because
 * that call has to place things at once.
 */
#include "tests/engine/widgets/Stage.h"

using LayoutTest = WidgetTest;

namespace {
// Rounded, so that places can be compared exactly. They come in the order of the tree, even where
// a grid sorts by name.
std::vector<std::pair<int, int>> PlacesBelow(const SceneObject& object) {
    std::vector<std::pair<int, int>> places;
    for (const SceneObject* child : object.Children())
        places.emplace_back(Maths::Round(child->LocalPosition().x), Maths::Round(child->LocalPosition().y));
    return places;
}
using Places = std::vector<std::pair<int, int>>;
}

// Later lines lie lower, so y falls. With a centred pivot, two by two cells reach from (0, 0) to
// (10, -20), so they all move by (-5, 10). By name "d" comes last and gets 30, though it is the
// first child.
TEST_F(LayoutTest, GridsFillTheirLines) {
    const struct {
        const char* grid;
        Places expected; // Of four children.
    } cases[] = {
        {R"("cellWidth": 10, "cellHeight": 20)", {{0, 0}, {10, 0}, {20, 0}, {30, 0}}},
        {R"("cellWidth": 10, "cellHeight": 20, "maxPerLine": 3)", {{0, 0}, {10, 0}, {20, 0}, {0, -20}}},
        {R"("cellWidth": -10, "cellHeight": 20, "maxPerLine": 3)", {{0, 0}, {-10, 0}, {-20, 0}, {0, -20}}},
        {R"("cellWidth": 10, "cellHeight": 20, "maxPerLine": 3, "arrangement": "Vertical")",
         {{0, 0}, {0, -20}, {0, -40}, {10, 0}}},
        {R"("cellWidth": 10, "cellHeight": 20, "maxPerLine": 2, "pivot": "Center")",
         {{-5, 10}, {5, 10}, {-5, -10}, {5, -10}}},
        {R"("cellWidth": 10, "cellHeight": 20, "sorting": "ByName")", {{30, 0}, {10, 0}, {20, 0}, {0, 0}}},
    };
    for (const auto& [grid, expected] : cases) {
        SceneObject* object = Make(fmt::format(
            R"({{ "Grid": {{ {} }}, "children": [{{ "name": "d" }}, {{ "name": "b" }}, {{ "name": "c" }}, {{ "name": "a" }}] }})",
            grid));
        Turn();
        EXPECT_EQ(PlacesBelow(*object), expected) << grid;
    }
}

TEST_F(LayoutTest, GridsSkipWhatIsHiddenAndLeadSprings) {
    SceneObject* object = Make(R"({ "Grid": { "cellWidth": 100 }, "children": [
        { "name": "a", "scale": 0 }, { "name": "b", "active": false }, { "name": "c" }, { "name": "d" }] })");
    auto* grid = object->Get<Grid>();
    int repositions = 0;
    grid->onReposition.Add([&] { ++repositions; });
    SceneObject* last = object->Child(3);
    // The grid doesn't place a child that is on a spring: it changes the target from 500 to 200,
    // and the child stays at 0 until a frame runs.
    PositionSpring* spring = PositionSpring::Begin(last, {500, 0, 0}, 10);
    grid->RepositionNow();
    EXPECT_EQ(repositions, 1);
    // Just one of the first two children takes up a cell, so "c" is the second, at 100.
    EXPECT_EQ(object->Child(2)->LocalPosition().x, 100);
    EXPECT_EQ(last->LocalPosition().x, 0);
    EXPECT_EQ(spring->target.x, 200);
}

TEST_F(LayoutTest, TablesPlaceWhatDiffersInSize) {
    SceneObject* object =
        Make(R"({ "TableLayout": { "columns": 2, "padding": [5, 0], "cellAlignment": "Center" }, "children": [
        { "PlainWidget": {}, "size": [20, 10] }, { "PlainWidget": {}, "size": [40, 30] },
        { "PlainWidget": { "pivot": "TopLeft" }, "size": [60, 10] }] })");
    Turn();
    // Columns of 70 and 50 units, lines of 30 and 10.
    EXPECT_EQ(PlacesBelow(*object), (Places{{35, -15}, {95, -15}, {5, -30}}));

    auto* table = object->Get<TableLayout>();
    table->followsContent = true;
    object->Child(0)->Get<Widget>()->SetSize(100, 10);
    Turn();
    // The first column is now 100 + 2 * 5 = 110 wide, with its centre at 55. The next centre is at
    // 110 + 25 = 135. The third child is placed by its top left corner, at (110 - 60) / 2 = 25.
    EXPECT_EQ(PlacesBelow(*object), (Places{{55, -15}, {135, -15}, {25, -30}}));
}

TEST_F(LayoutTest, AnchoredSidesFollow) {
    // The frame around a text, whichever comes first in the tree.
    SceneObject* object = Make(R"({ "children": [
        { "name": "frame", "SpriteWidget": { "leftSide": ["text", 0, -10], "rightSide": ["text", 1, 20],
                                              "bottomSide": ["text", 0, -5], "topSide": ["text", 1, 5] } },
        { "name": "text", "Label": { "text": "Hi", "fit": "Free" }, "position": [50, 0] } ] })");
    const auto* frame = object->Child(0)->Get<Widget>();
    auto* label = object->Child(1)->Get<Label>();
    for (const char* text : {"Hi", "Good evening", ""}) {
        label->SetText(text);
        Turn();
        // A side is a share of the text plus some units: 10 beyond the left and 20 beyond the
        // right make 30.
        EXPECT_EQ(frame->Width(), label->Width() + 30) << text;
        // The 720 units of the screen are 2 high in the world, so one unit is 2 / 720.
        EXPECT_NEAR(frame->WorldCorners()[0].x, label->WorldCorners()[0].x - 10 * 2 / 720.0f, 0.001f);
    }
}

TEST_F(LayoutTest, WidgetsCoverTheViewOfACamera) {
    // A dim reaches beyond the view on all sides; the camera stands far away and is scaled like its root.
    camera->GetObject()->SetPosition({300, 20, 0});
    auto* dim = SceneObject::Create("dim", camera->GetObject())->Add<SpriteWidget>();
    dim->AnchorTo(camera->GetObject(), -192, -108, 192, 108);
    EXPECT_EQ(dim->Width(), 1280 + 2 * 192);
    EXPECT_EQ(dim->Height(), 720 + 2 * 108);
    EXPECT_NEAR(dim->GetObject()->LocalPosition().x, 0, 0.01f);
}

TEST_F(LayoutTest, AnchorsAndPinsHoldTheirCorner) {
    SceneObject* corner = Make(R"({ "Anchor": { "side": "TopRight", "offset": [-10, -20] } })");
    SceneObject* box =
        Make(R"({ "PlainWidget": {}, "size": [200, 100], "children": [ { "pin": ["TopRight", -8, -6] } ] })");
    Turn(2);
    EXPECT_NEAR(corner->LocalPosition().x, 630, 0.1f);
    EXPECT_FALSE(corner->Get<Anchor>()->IsEnabled()); // Done, until the screen changes.
    // Moved away by hand, to show that the anchor wakes after the resize and puts it at 1440 / 2 -
    // 10 = 710.
    corner->SetLocalPosition({});
    // The corner of the box is at (100, 50), and the pin adds (-8, -6).
    EXPECT_EQ(box->Child(0)->LocalPosition(), Vector3(92, 44));

    Screen::Resize(1440, 720);
    box->Get<Widget>()->SetSize(300, 100);
    Turn(2);
    EXPECT_NEAR(corner->LocalPosition().x, 710, 0.1f);
    EXPECT_EQ(box->Child(0)->LocalPosition(), Vector3(142, 44));
    // The tests of a suite share one application, so the screen gets its size back. The 632 below
    // needs it too: 640 - 8.
    Screen::Resize(1280, 720);
    Turn(2);

    SceneObject *pinned = box->Child(0), *smaller = Make(R"({ "PlainWidget": {}, "size": [40, 20] })");
    pinned->SetParent(smaller);
    EXPECT_EQ(pinned->LocalPosition(), Vector3(12, 4));
    DestroyNow(smaller->Get<Widget>());
    Turn();
    EXPECT_NEAR(pinned->LocalPosition().x, 632, 0.1f) << "the next box above is the whole panel";
}

TEST_F(LayoutTest, FinalAlphaGathersAllAbove) {
    panel->SetAlpha(0.5f);
    SceneObject* object =
        Make(R"({ "PlainWidget": {}, "color": [1, 1, 1, 0.5], "children": [ { "name": "between", "children": [
        { "name": "inner", "PlainWidget": {}, "color": [1, 1, 1, 0.4] } ] } ] })");
    const auto* inner = object->FindBelow("inner")->Get<Widget>();
    // This is 0.5 of the panel * 0.5 * 0.4. The object between has no widget and changes nothing.
    EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.1f);
    EXPECT_FLOAT_EQ(inner->Alpha(), 0.4f);
    inner->GetObject()->SetParent(root);
    EXPECT_FLOAT_EQ(inner->FinalAlpha(), 0.4f);
    EXPECT_EQ(inner->GetPanel(), nullptr);
}
