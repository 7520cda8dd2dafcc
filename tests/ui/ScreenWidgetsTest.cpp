// Widgets that know the screen, the panel or the page that they stand on.
#include "engine/animation/ParticleSystem.h"
#include "engine/render/SpriteMask.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Frame.h"
#include "tests/engine/widgets/Stage.h"
#include "tutorial/FindableObjects.h"
#include "ui/PanelRenderers.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UIPage.h"

using testing::ElementsAre;

namespace {
// Screen keeps its size and margins in statics that outlive a test, so this fixture puts them back
// after each one. Its two helpers compare in screen pixels, which lets a test state what a player
// would see, whatever units or parents the widgets have.
class ScreenWidgetsTest : public WidgetTest {
protected:
    // Without this the next test would start with the window and margins that the last one left
    // behind. 1280 by 720 is the size that the tests here start from unless they set another.
    void TearDown() override {
        Screen::SetUnsafeMargins(0, 0, 0, 0);
        Screen::Resize(1280, 720);
        WidgetTest::TearDown();
    }
    // Its corners on the screen, in pixels.
    Rect BoxOf(const Widget& widget) const {
        // Corners 0 and 2 lie diagonally opposite each other, so these two points are enough for a
        // box that is not turned.
        const auto corners = widget.WorldCorners();
        const Vector3 low = camera->WorldToScreen(corners[0]), high = camera->WorldToScreen(corners[2]);
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    // Two pixels of play absorb the rounding between widget units and pixels.
    static void ExpectNear(Rect box, Rect expected) {
        EXPECT_NEAR(box.x, expected.x, 2);
        EXPECT_NEAR(box.y, expected.y, 2);
        EXPECT_NEAR(box.width, expected.width, 2);
        EXPECT_NEAR(box.height, expected.height, 2);
    }
};
}

TEST_F(ScreenWidgetsTest, CoverScreenAndSafeArea) {
    camera->GetObject()->SetLocalPosition({300, 0, 0}); // Its view counts, not the place of the parent.
    // The pivot decides which point of a widget its position means, but must not change the area
    // that it covers. The same boxes are therefore expected for each of the four.
    for (const char* pivot : {"Center", "TopLeft", "BottomRight", "Left"}) {
        // The pass before has left the screen at 2400 by 1080.
        Screen::Resize(1280, 720);
        auto* view = Make(fmt::format(R"({{ "name": "view", "children": [
            {{ "name": "all", "UIScreenWidget": {{ "pivot": "{0}" }} }},
            {{ "name": "safe", "UISafeAreaWidget": {{ "pivot": "{0}" }} }} ] }})",
                                      pivot));
        view->SetParent(camera->GetObject());
        Turn();
        const auto* all = view->Child(0)->Get<Widget>();
        const auto* safe = view->Child(1)->Get<Widget>();
        ExpectNear(BoxOf(*all), {0, 0, 1280, 720});
        ExpectNear(BoxOf(*safe), {0, 0, 1280, 720});

        // The window changes under living widgets, so they have to follow it and not just measure
        // it once when they are made.
        Screen::Resize(2400, 1080);
        Screen::SetUnsafeMargins(100, 0, 60, 0);
        Turn(2);
        ExpectNear(BoxOf(*all), {0, 0, 2400, 1080});
        // The first margin is taken off at the left and the third at the right: x starts at 100,
        // and 2400 - 100 - 60 leaves 2240.
        ExpectNear(BoxOf(*safe), {100, 0, 2240, 1080});
        // Widget units are not pixels. The view stays 720 units high, so on this screen a unit is
        // 1080 / 720 = 1.5 pixels.
        EXPECT_EQ(all->Height(), 720);
        // The next pass expects the safe area to be the whole screen at first, so the margins have
        // to go before it makes its view.
        Screen::SetUnsafeMargins(0, 0, 0, 0);
        DestroyNow(view);
    }
}

TEST_F(ScreenWidgetsTest, BackdropsFillUprightWindowsRoundWhoStandsInThem) {
    Screen::Resize(720, 1280);
    // The animal stands at -100 in the picture, the same place that uprightMiddle names. A picture
    // this wide cannot show all of itself in an upright window, so that number picks the part to
    // be seen.
    const auto* picture = Make(R"({ "name": "picture", "PlainWidget": {}, "size": [1600, 720],
        "Backdrop": { "uprightMiddle": -100 }, "children": [
            { "name": "animal", "PlainWidget": {}, "size": [10, 10], "position": [-100, 0] } ] })");
    Turn();
    const Rect all = BoxOf(*picture->Get<Widget>());
    // The picture may stick out on both sides but must leave no gap. 1279 instead of 1280 forgives
    // a rounding error.
    EXPECT_TRUE(all.x <= 0 && all.Right() >= 720 && all.height >= 1279) << all.x << ' ' << all.width;
    // 360 is the middle of a window 720 wide. If the picture were simply centred, the animal would
    // stand left of it.
    EXPECT_NEAR(BoxOf(*picture->Child(0)->Get<Widget>()).Center().x, 360, 2);
}

TEST_F(ScreenWidgetsTest, ScalesASpriteToTheScreen) {
    Screen::Resize(1920, 1080);
    auto* sprite = SceneObject::Create("sprite", root)->Add<SpriteRenderer>();
    sprite->sprite = std::make_shared<Sprite>();
    sprite->fill = SpriteFill::Sliced;
    sprite->size = {200, 100};
    sprite->GetObject()->Add<SpriteResolutionScaler>();
    // The size is set as soon as the scaler is added, without a turn in between. It is in units of
    // the view: 1920 x 1080 pixels at 1.5 pixels each make 1280 x 720.
    EXPECT_EQ(sprite->size, Vector2(1280, 720));
    // Switching the object off and on gives the scaler a second chance to act. A size that was set
    // in the meantime must survive that.
    sprite->size = {1, 1};
    sprite->GetObject()->SetActive(false);
    sprite->GetObject()->SetActive(true);
    EXPECT_EQ(sprite->size, Vector2(1, 1)); // Once.
}

TEST_F(ScreenWidgetsTest, ShowsTheFrameOfItsNumber) {
    // The animator is added before the renderer that it drives, so it cannot count on finding one
    // at the moment it is added.
    auto* animator = SceneObject::Create("sprite", root)->Add<SpriteFrameAnimator>();
    auto* renderer = animator->GetObject()->Add<SpriteRenderer>();
    for (int i = 0; i < 5; ++i) animator->frames.push_back(std::make_shared<Sprite>());
    // The fraction is cut off, not rounded: 3.7 shows frame 3, although frame 4 exists as well.
    animator->frame = 3.7f;
    Turn();
    EXPECT_EQ(renderer->sprite, animator->frames[3]);
    // Five frames have the numbers 0 to 4. 5.0 is the first number past the end, and -0.5 counts
    // as outside although cutting its fraction would give 0. Both times the number itself is set
    // back to 0.
    for (float beyond : {5.0f, -0.5f}) {
        animator->frame = beyond;
        Turn();
        EXPECT_EQ(animator->frame, 0);
        // Takes the picture away while the number stays the same. It must come back, so the
        // animator may not wait for the number to change.
        renderer->sprite = nullptr;
        Turn();
        EXPECT_EQ(renderer->sprite, animator->frames[0]);
    }
}

TEST_F(ScreenWidgetsTest, ParticlesTakeTheirPlaceAmongWidgets) {
    // Children are drawn in their order, and particles must keep to it like widgets. They come in
    // two forms here: a system in a child of the UIParticleSystem, and one on the same object as
    // the UIParticleWidget.
    auto* view = Make(R"({ "name": "view", "Panel": { "sortingLayer": "UI_2", "sortingOrder": 4, "clipping": "Soft" },
        "size": [300, 200], "UILayerMask": {}, "children": [
        { "name": "below", "PlainWidget": {} },
        { "name": "between", "UIParticleSystem": {}, "children": [ { "name": "fx", "ParticleSystem": {} } ] },
        { "name": "beside", "UIParticleWidget": {}, "ParticleSystem": {} },
        { "name": "above", "PlainWidget": {} } ] })");
    Frame::Run(true);
    const auto queueOf = [&](int child) { return view->Child(child)->Get<Widget>()->RenderQueue(); };
    const auto* below = view->Child(1)->Child(0)->Get<ParticleSystem>();
    const auto* beside = view->Child(2)->Get<ParticleSystem>();
    // Together these three say: child 0, then fx, then beside, then child 3. A wrong queue would
    // put the particles behind what they should cover, or in front of what should cover them.
    EXPECT_GT(below->renderQueue, queueOf(0));
    EXPECT_LT(below->renderQueue, beside->renderQueue);
    EXPECT_LT(beside->renderQueue, queueOf(3));
    // Nothing in the template gives the particles a layer, an order or a mask. All three follow
    // from the panel above them, the mask because that panel clips.
    EXPECT_EQ(below->sortingLayer, SortingLayer::UI_2);
    EXPECT_EQ(below->sortingOrder, 4);
    EXPECT_EQ(below->mask, MaskMode::Inside);

    view->Get<Panel>()->SetClipOffset({0, 50});
    Turn();
    // The template names no SpriteMask, so this one was made while the view ran. It has to move
    // along with the clip offset.
    const SceneObject* mask = view->GetBelow<SpriteMask>()->GetObject();
    EXPECT_EQ(mask->LocalPosition(), Vector3(0, 50));
    // What the mask covers is the plain size of its sprite times its scale. Checking the product
    // against the panel's 300 x 200 leaves open which picture the mask uses.
    const Rect picture = mask->Get<SpriteMask>()->sprite->PlainBox();
    EXPECT_NEAR(picture.width * mask->LocalScale().x, 300, 0.1f);
    EXPECT_NEAR(picture.height * mask->LocalScale().y, 200, 0.1f);
}

TEST_F(ScreenWidgetsTest, DotsTellThePage) {
    auto* page = Make(R"({ "name": "page", "UIPage": { "pageUnit": "dot" }, "children": [
        { "name": "spriteBG", "SpriteWidget": {} }, { "name": "gridPage", "Grid": { "cellWidth": 20 } },
        { "name": "dot", "active": false, "UIPageUnit": {}, "children": [
            { "name": "selectObject" }, { "name": "normalObject" } ] } ] })")
                     ->Get<UIPage>();
    // Children are taken by their place in the template: 0 is the bar behind the dots, 1 the grid
    // that the dots are put in.
    const SceneObject* bar = page->GetObject()->Child(0);
    const SceneObject* dots = page->GetObject()->Child(1);
    std::vector<int> told;
    const UIPage::PageChanged onChanged = [&](int index) { told.push_back(index); };
    // Lists the dots whose first child, selectObject, is active. A list also shows when two are
    // chosen at once, or none.
    const auto chosen = [&] {
        std::vector<int> chosen;
        for (int i = 0; i < dots->ChildCount(); ++i)
            if (dots->Child(i)->Child(0)->IsActive()) chosen.push_back(i);
        return chosen;
    };

    // The second number is the last page, not the count: pages 0 to 4 make five dots.
    page->SetPages(2, 4, onChanged);
    EXPECT_EQ(dots->ChildCount(), 5);
    // Five cells of 20 make 100, and the bar is 30 wider than its dots.
    EXPECT_EQ(bar->Get<Widget>()->Width(), 130);
    EXPECT_THAT(chosen(), ElementsAre(2));
    page->SelectPage(3);
    EXPECT_THAT(chosen(), ElementsAre(3));
    // A page past the last one chooses no dot, yet the listener is still told of it.
    page->SelectPage(9);
    EXPECT_THAT(chosen(), ElementsAre());

    page->SetPages(0, 0, onChanged);
    EXPECT_EQ(dots->ChildCount(), 0);
    EXPECT_FALSE(bar->IsActive());
    // SetPages tells its page too, hence the 2 at the start and the 0 at the end, even when there
    // is nothing to show.
    EXPECT_THAT(told, ElementsAre(2, 3, 9, 0));
}

TEST_F(ScreenWidgetsTest, TutorialsFindGridsAndLists) {
    // The target is written in small letters here and with capitals below. Both have to find
    // Lobby_Heart.
    auto* grid = Make(R"({ "name": "grid", "Grid": { "cellWidth": 80.5, "cellHeight": 60 },
        "UiFindableGrid": { "enumValue": "lobby_heart" }, "children": [
        { "name": "a", "PlainWidget": {}, "size": [80, 60] }, { "name": "b", "PlainWidget": {}, "size": [80, 60] } ] })");
    Turn();
    auto* findable = FindableObjectRegistry::Get(TutorialTarget::Lobby_Heart);
    ASSERT_TRUE(findable);
    // The middles of the two cells are 80.5 apart, and half a cell of 80 sticks out on either
    // side: 40 + 80.5 + 40 = 160.5.
    EXPECT_NEAR(findable->GetSize().x, 160.5f, 0.1f);
    EXPECT_EQ(grid->Get<UiFindableGrid>()->GetCellWidth(), 80);
    // A destroyed grid must leave the registry, or a tutorial would point at a dead object. It
    // also frees the target for the list below.
    DestroyNow(grid);
    EXPECT_FALSE(FindableObjectRegistry::Get(TutorialTarget::Lobby_Heart));

    auto* view = Make(R"({ "name": "view", "Panel": { "clipping": "Hard" }, "size": [100, 300], "ReuseScrollList": {},
        "children": [ { "name": "list", "position": [0, 100], "ReuseScrollListGrid": { "prefab": "cell", "cellGrid":
            { "cellWidth": 100, "cellHeight": 100 } }, "UiFindableGrid": { "enumValue": "Lobby_Heart" }, "children":
            [ { "name": "cell", "active": false, "PlainWidget": {}, "size": [100, 100] } ] } ] })");
    auto* list = view->Child(0)->Get<ReuseScrollListGrid>();
    list->Init(50, 0, {});
    findable = FindableObjectRegistry::Get(TutorialTarget::Lobby_Heart);
    // 50 cells of 100 each, though the panel is only 300 high and shows a few of them at a time.
    EXPECT_NEAR(findable->GetSize().y, 5000, 1); // Of all its cells.
    EXPECT_NEAR(findable->GetCenter().y, 50 - 2500, 1);
    EXPECT_EQ(list->Get<UiFindableGrid>()->GetCellHeight(), 100);
}
