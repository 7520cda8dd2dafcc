/*
 * Drives a scroll view by finger, wheel, keys, thumb, springs and code, and checks how far it has
 * moved. Fill builds the view with its cells, a test then sends input or calls the view, and Place
 * tells the distance, which grows as the list moves up towards its end. The view keeps the bounds
 * of its content, so code that changes the content and needs an answer in the same frame calls
 * InvalidateBounds first. The last test does without the view and drags a map by its own
 * component.
 */
#include "engine/widgets/Controls.h"
#include "tests/engine/widgets/Stage.h"

using testing::ElementsAre;

namespace {
// Adds up the vertical moves that go through MoveRelative, which tells them from moves that bypass
// it. Since onMove runs after the move, it sees the new place.
class Watched : public ScrollView {
public:
    float moved = 0;
    std::function<void()> onMove;
    void MoveRelative(Vector3 relative) override {
        ScrollView::MoveRelative(relative);
        moved += relative.y;
        if (onMove) onMove();
    }
    DESCRIBE_HERE(Watched, ScrollView)
};

class ScrollTest : public WidgetTest {
protected:
    // A view 200 high and wide onto cells that are 100 high.
    void Fill(int cells) {
        // Each call makes another view and leaves the earlier one in the panel; view and content
        // point at the newest.
        view =
            Make(
                R"({ "name": "view", "Panel": { "clipping": "Hard" }, "size": [200, 200], "Watched": {}, "children": [ { "name": "content" } ] })")
                ->Get<Watched>();
        content = view->GetObject()->Child(0);
        for (int i = 0; i < cells; ++i) {
            auto* cell = SceneObject::Create(fmt::format("cell {}", i), content)->Add<PlainWidget>();
            cell->SetSize(200, 100);
            // The first cell reaches from 0 to 100, so its top meets the top of the view. Six
            // cells are 600 high and can move by 600 - 200 = 400.
            cell->GetObject()->SetLocalPosition({0, 50.0f - i * 100});
            cell->GetObject()->Add<BoxCollider>()->size = {200, 100, 1};
            cell->GetObject()->Add<DragForwarder>();
        }
        view->InvalidateBounds();
        Turn();
    }
    float Place() const { return view->GetObject()->LocalPosition().y; }

    Watched* view = nullptr;
    SceneObject* content = nullptr;
};
}

TEST_F(ScrollTest, KnowsHowFarItIsAndCanGo) {
    Fill(6);
    EXPECT_TRUE(view->CanMoveVertically());
    EXPECT_FALSE(view->CanMoveHorizontally());
    auto* pinned = SceneObject::Create("pinned", view->GetObject())->Add<Pin>(); // Moves along with the content.
    view->SetDragAmount(0, 0.5f, false);
    Turn();
    EXPECT_EQ(pinned->GetObject()->LocalPosition(), Vector3());
    EXPECT_NEAR(Place(), 200, 0.1f);
    // The object went up by 200, so its region goes down by as much in its own space: -100 - 200 =
    // -300.
    EXPECT_NEAR(view->GetPanel()->FinalRegion().y, -300, 0.1f); // The view stays where it is.
    EXPECT_FLOAT_EQ(view->DragAmount().y, 0.5f);

    view->SetDragAmount(0, 1, false);
    for (int i = 5; i > 0; --i) content->Child(i)->SetActive(false);
    EXPECT_TRUE(view->CanMoveVertically()); // Bounds are kept until.
    view->InvalidateBounds();
    EXPECT_FALSE(view->CanMoveVertically());
    // One cell of 100 fits into 200, so neither direction can move any more, and still the content
    // has to come back at once.
    view->RestrictWithinBounds(true, view->CanMoveHorizontally(), view->CanMoveVertically());
    EXPECT_NEAR(Place(), 0, 0.1f); // Back at the top.
}

TEST_F(ScrollTest, ADragBesideTheCellsMovesTheListToo) {
    Fill(6);
    // The frame stands around its view, and pools and popups give it other parents.
    auto* frame = SceneObject::Create("frame", content)->Add<DragForwarder>();
    // Set by hand, because after the next line the view is no longer above the frame.
    frame->scrollView = view;
    frame->GetObject()->SetParent(view->GetObject()->Parent());
    frame->OnPress(true);
    frame->OnDrag({0, 60});
    frame->OnPress(false);
    EXPECT_GT(Place(), 0);
}

TEST_F(ScrollTest, BeginsAtItsPlaceUnlessCodeMovedIt) {
    Fill(0);
    const auto add = [&] {
        auto* page = SceneObject::Create("page", content)->Add<PlainWidget>();
        page->SetSize(200, 1000);
    };
    Turn(3);
    add(); // Comes later than the view.
    Turn();
    // The page reaches from -500 to 500, so its top meets the top of the view, 100, after a move
    // of -400. Its end is at 400.
    EXPECT_NEAR(Place(), -400, 0.1f);
    Fill(0);
    add();
    // The bounds are still those of an empty list, and SetDragAmount needs those of the page.
    view->InvalidateBounds();
    view->SetDragAmount(0, 1, false);
    Turn();
    EXPECT_NEAR(Place(), 400, 0.1f);
}

TEST_F(ScrollTest, MayShowOtherListsAsItTakesItsPlace) {
    for (int list = 0; list < 2; ++list) {
        Fill(0);
        // The handler adds scroll views while this one is still being placed, so that work must
        // bear their number growing midway.
        view->GetPanel()->onClipMoved.Add([&](Panel&) {
            for (int i = 0; i < 50; ++i) SceneObject::Create("inner", content)->Add<ScrollView>();
        });
        SceneObject::Create("page", content)->Add<PlainWidget>()->SetSize(200, 1000);
        Turn();
        EXPECT_NEAR(Place(), -400, 0.1f);
    }
}

TEST_F(ScrollTest, FollowsTheFingerAndRunsOn) {
    Fill(20);
    std::vector<std::string> events;
    view->onDragStarted.Add([&] { events.push_back("drag"); });
    view->onStoppedMoving.Add([&] { events.push_back("stopped"); });
    Down({0, -50});
    for (int y = -30; y <= 50; y += 20) Move({0, float(y)});
    // From -50 to 50 is 100, so the steps before the drag began count as well.
    EXPECT_NEAR(Place(), 100, 0.1f);
    EXPECT_NEAR(view->moved, Place(), 0.1f); // Every move can be overridden.
    Up({0, 50});
    Turn(30);
    EXPECT_GT(Place(), 200);
    EXPECT_THAT(events, ElementsAre("drag"));
    Turn(200);
    EXPECT_THAT(events, ElementsAre("drag", "stopped"));
    EXPECT_EQ(view->momentum, Vector3());
}

TEST_F(ScrollTest, FollowsTheWheelAndEndsSoftly) {
    Fill(8); // Which can move by 600.
    const auto turn = [&](float notches) {
        Input::Post({.kind = InputEvent::MouseMove, .position = {640, 360}});
        Input::Post({.kind = InputEvent::Wheel, .amount = notches});
        Turn(150);
    };
    turn(-1);
    EXPECT_NEAR(Place(), 120, 3);
    turn(-0.5f); // Of a touchpad.
    EXPECT_NEAR(Place(), 180, 5);
    float furthest = 0;
    // Looks at each relative move, as the final place wouldn't tell of an overshoot.
    view->onMove = [&] { furthest = std::max(furthest, Place()); };
    // At 120 a notch this asks for 1,200 more, and the list has to stop at its end.
    turn(-10);
    EXPECT_NEAR(Place(), 600, 3);
    EXPECT_LE(furthest, 600.1f) << "it does not spring back";
    turn(10);
    EXPECT_NEAR(Place(), 0, 3);
}

TEST_F(ScrollTest, KeysAndItsThumbLeadThroughAnyLength) {
    Fill(102);                                                          // Which can move by 10,000.
    Input::Post({.kind = InputEvent::MouseMove, .position = {10, 10}}); // Beside the list.
    const auto press = [&](Key key) {
        for (const auto kind : {InputEvent::KeyDown, InputEvent::KeyUp})
            Input::Post({.kind = kind, .id = int64_t(key)});
        Turn(20); // A third of a second.
        return Place();
    };
    // A page is 200 - 20 = 180, so PageUp leads from the end to 9,820.
    EXPECT_NEAR(press(Key::PageDown), 180, 3) << "the last line of a page stays";
    EXPECT_NEAR(press(Key::End), 10'000, 3);
    EXPECT_NEAR(press(Key::PageUp), 9820, 3);
    EXPECT_NEAR(press(Key::Home), 0, 3);

    view->verticalBar = Make(R"({ "name": "bar", "PlainWidget": {}, "size": [10, 200], "position": [200, 0],
        "ProgressBar": { "isVertical": true, "thumbInset": 50 }, "children": [ { "name": "thumb" } ] })")
                            ->Get<ProgressBar>();
    Turn();
    auto* thumb = view->verticalBar->thumb->Add<ScrollThumb>();
    thumb->scrollView = view;
    // The thumb has 200 - 2 * 50 = 100 units to go, so 50 down leads to half of 10,000.
    thumb->OnDrag({0, -50}); // Half its way.
    EXPECT_NEAR(Place(), 5000, 3);
    EXPECT_NEAR(view->verticalBar->Value(), 0.5f, 0.001f);
    thumb->OnDrag({0, -500});
    EXPECT_NEAR(Place(), 10'000, 0.1f);
}

TEST_F(ScrollTest, SpringsBackFromBeyondItsEnd) {
    Fill(6);
    view->onMove = [&] { // Code lets go of the finger.
        if (Place() < -40) view->Press(false);
    };
    Down({0, 90});
    for (int y = 70; y >= -90; y -= 20) Move({0, float(y)});
    // The steps are 20 long, so the one that passes -40 can't reach -60. After that release the
    // finger moves on without the list.
    EXPECT_GT(Place(), -60);
    Up({0, -90});
    Turn(120);
    EXPECT_NEAR(Place(), 0, 0.001f);

    view->onMove = {};
    Down({0, 90});
    Move({0, -90});
    Turn(150); // A finger that rests leaves no momentum.
    // As long as the finger holds it, the list stays beyond its end; it springs back only once
    // released.
    EXPECT_LT(Place(), -40);
    Up({0, -90});
    Turn(120);
    EXPECT_NEAR(Place(), 0, 0.001f);

    view->MoveTo({0, -30, 0}); // Code may show what lies beyond, and a tap doesn't hide that.
    Down({0, 50});
    Up({0, 50});
    Turn(30);
    EXPECT_EQ(Place(), -30);
}

TEST_F(ScrollTest, KeepsTheDragWhenTheCellUnderTheFingerHides) {
    Fill(20);
    Down({0, 50});
    Move({0, 80});
    Move({0, 95});
    content->Child(0)->SetActive(false); // A list needs it elsewhere.
    EXPECT_TRUE(view->IsDragging());
    const float before = Place();
    // This point is above the view, whose top is at 100, and the drag goes on all the same.
    Move({0, 125});
    EXPECT_NEAR(Place(), before + 30, 1);
    Up({0, 125});
    EXPECT_FALSE(view->IsDragging());
}

TEST_F(ScrollTest, SpringsArriveExactly) {
    Fill(20);
    std::vector<std::string> events;
    auto* spring = PanelSpring::Begin(view->GetObject(), {0, 300, 0}, 13);
    spring->onFinished.Add([&] { events.push_back("first"); });
    Turn(10);
    // A frame of 1/60 second covers a fixed share of the way that is left, so after 10 frames the
    // place is about 266 of 300.
    EXPECT_NEAR(Place(), 300 * (1 - std::exp(-13 * 10 / 60.0f)), 0.5f);
    EXPECT_NEAR(view->GetPanel()->ClipOffset().y, -Place(), 0.01f);
    EXPECT_EQ(view->moved, 0); // Not through the relative move.
    // Begun while the first spring still runs: the new target replaces the old one, and the first
    // handler is never called.
    PanelSpring::Begin(view->GetObject(), {0, 250.25f, 0}, 13)->onFinished.Add([&] { events.push_back("second"); });
    Turn(60);
    // A float holds 250.25 exactly, so the place can be compared without a tolerance.
    EXPECT_EQ(Place(), 250.25f);
    EXPECT_THAT(events, ElementsAre("second"));
    EXPECT_FALSE(spring->IsEnabled());
}

TEST_F(ScrollTest, MapsStayOverTheirView) {
    auto* map = Make(R"({ "name": "map", "PlainWidget": {}, "size": [2000, 720], "children": [
        { "name": "stage", "PlainWidget": { "resizesCollider": true }, "BoxCollider": {}, "Listener": {},
          "DragObject": { "target": "", "contentRect": "", "dragEffect": "Momentum" } } ] })");
    map->FindBelow("stage")->Get<DragObject>()->panelRegion = panel;
    Tap({0, 0});
    EXPECT_THAT(Listener::Take(), ElementsAre("stage press", "stage release", "stage click"));
    Down({0, 0});
    // The finger goes 600 to the right, but the map stops at (2000 - 1280) / 2 = 360. It is as
    // high as the screen, so the 30 upwards move nothing.
    for (int x = 100; x <= 600; x += 100) Move({float(x), 30});
    EXPECT_NEAR(map->LocalPosition().x, 360, 0.1f); // Half of what it is wider than the screen.
    EXPECT_NEAR(map->LocalPosition().y, 0, 0.1f);
    Up({600, 30});
    Turn(60);
    EXPECT_NEAR(map->LocalPosition().x, 360, 0.1f);
}
