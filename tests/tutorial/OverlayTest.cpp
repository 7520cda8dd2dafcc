/*
 * Builds the tutorial scene from its template and checks what its overlay does: where messages,
 * arrows and holes land, which taps get through, and how the intro story ends. The fixture makes a
 * fresh scene for each test and destroys it afterwards. Tests fetch the views out of that scene,
 * aim them at a plain widget made on the spot, and read back positions and scales. Callbacks leave
 * words in a shared list, so the order of events can be compared as well as their number.
 */
#include "engine/animation/Figure.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "scenes/stage/StageScene.h"
#include "tests/ui/Fixture.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/TutorialScene.h"
#include "tutorial/UIIntroView.h"
#include "tutorial/UITutorialDimView.h"
#include "tutorial/UITutorialGuideView.h"
#include "tutorial/UITutorialMessages.h"
#include "tutorial/UITutorialTouch.h"
#include "ui/UICurtainAnimation.h"
#include "util/GameEvents.h"

using testing::ElementsAre;
using testing::IsEmpty;

class OverlayTest : public PopupTest {
protected:
    void SetUp() override {
        PopupTest::SetUp();
        // A table with this one text is enough, since HELLO is the one message key used here; an
        // empty key stands for no message.
        Table::Locale.Load("AliasID,Value\nHELLO,Swap these two fruits to make a row of three.\n");
        scene = Instantiate(Content::Load<Template>("Scenes/Tutorial")->Root())->Get<TutorialScene>();
        ASSERT_TRUE(scene);
        Wait(0.1f);
    }
    void TearDown() override {
        // The scene goes first, while what the base fixture set up is still there for it.
        DestroyNow(scene->GetObject());
        PopupTest::TearDown();
    }
    // The true also finds components on inactive objects, which a view may be on before it is
    // shown.
    template <class T> T* View() const { return scene->GetObject()->GetBelow<T>(true); }
    Vector3 PlaceOf(std::string_view label) const { return scene->GetObject()->FindBelow(label)->LocalPosition(); }
    // A widget at this distance from the middle of the overlay.
    SceneObject* MakeTarget(int width, int height, Vector3 place = {}) const {
        // The target hangs below the message view, so it goes away with the scene and needs no
        // cleaning up.
        SceneObject* object = SceneObject::Create("target", View<UITutorialMessageView>()->GetObject());
        object->Add<PlainWidget>()->SetSize(width, height);
        object->SetLocalPosition(place);
        return object;
    }

    TutorialScene* scene = nullptr;
};

TEST_F(OverlayTest, PlacesMessagesOnScreenAndBoard) {
    auto* view = View<UITutorialMessageView>();
    TutorialMessageData message{.MessageKey = "HELLO",
                                .Position = TutorialMessagePosition::Center,
                                .OffsetY = 200,
                                .Pivot = TutorialMessagePivot::Center};
    view->Show(message);
    const Vector3 alone = PlaceOf("labelMessage");
    EXPECT_TRUE(view->IsShown());

    // With a stage in the world the same message is placed by its board instead of by the screen.
    // Relayout must notice this without another Show.
    auto* stage = SceneObject::Create("stage")->Add<StageScene>();
    stage->board->boardWidth = stage->board->boardHeight = 9;
    view->Relayout();
    EXPECT_EQ(PlaceOf("labelMessage") - alone, Vector3(328, -328, 0));
    DestroyNow(stage->GetObject());

    // In a corner the box and the speaker above it still fit.
    message = {.MessageKey = "HELLO",
               .CharacterName = "Maple",
               .Position = TutorialMessagePosition::TopRight,
               .Pivot = TutorialMessagePivot::TopRight};
    view->Show(message);
    const auto* label = scene->GetObject()->FindBelow("labelMessage")->Get<Label>();
    // The right end of the text stays 30 short of 640: a label 300 wide would be placed at 640 -
    // 300 - 30 = 310.
    EXPECT_EQ(PlaceOf("labelMessage").x, 640 - label->Width() - 30);
    // The box has to sit lower than its corner alone would ask, to leave room for the speaker
    // above it.
    EXPECT_LT(PlaceOf("labelMessage").y, 360 - 24 - 100);
    view->Hide();
    EXPECT_FALSE(view->IsShown());
    EXPECT_FALSE(scene->GetObject()->GetBelow<Figure>());
}

TEST_F(OverlayTest, PlacesMessagesBesideTheirTarget) {
    auto* view = View<UITutorialFocusMessageView>();
    view->SetMessage("HELLO", "");
    auto* label = view->GetMessageTransform()->Get<Label>();
    auto* box = scene->GetObject()->FindBelow("labelFocusMessage")->FindBelow("box")->Get<SpriteWidget>();
    // The box reaches 20 beyond the text on both sides, so a text 100 wide has a box of 140.
    box->leftSide.absolute = -20, box->rightSide.absolute = 20;
    label->SetWidth(100);
    view->ShowAt(TutorialMessagePosition::Left, MakeTarget(200, 80, {50, 20}), nullptr, 0, 0);
    // 240 is half of the target's width, 100, and the whole box, 140. Measured from the target's
    // middle at 50 this gives -190.
    EXPECT_NEAR(PlaceOf("labelFocusMessage").x, 50 - 240, 0.1f);
    view->SetMessage("", "");
    EXPECT_FALSE(label->GetObject()->IsActive());
}

TEST_F(OverlayTest, PointsAtItsTarget) {
    auto* view = View<UITutorialGuideView>();
    SceneObject* target = MakeTarget(100, 60, {-200, 0});
    view->ShowAt(TutorialGuideKind::Arrow_Vertical, TutorialArrowDirection::Up, target, nullptr, 0, 0, 0);
    SceneObject* arrow = scene->GetObject()->FindBelow("vertical");
    ASSERT_TRUE(arrow);
    EXPECT_EQ(arrow->LocalScale(), Vector3(1, 1, 1));
    auto* bounce = arrow->Get<TweenPosition>();
    EXPECT_NEAR(bounce->from.x, -200, 0.1f);
    // The arrow rests above the target's upper edge, which is half of its height, 30, over its
    // middle.
    EXPECT_NEAR(bounce->from.y, 30 + 44, 0.1f);
    EXPECT_NEAR(bounce->to.y - bounce->from.y, 5, 0.1f);
    // A copy, because ApplyOffset moves the ends of the running tween themselves.
    const Vector3 before = bounce->from;
    view->ApplyOffset(7, -5);
    EXPECT_NEAR(bounce->from.x, before.x + 7, 0.1f);
    view->Clear();
    EXPECT_FALSE(arrow->IsActive());
}

TEST_F(OverlayTest, CutsHolesAndPassesTapsOn) {
    SceneObject* target = MakeTarget(100, 60, {100, 50});
    // At half scale the target of 100 by 60 covers 50 by 30, and the hole's scale is that covered
    // size.
    target->SetLocalScale({0.5f, 0.5f, 1});
    target->Add<Button>()->onClick.Add(Say("pressed"));
    auto* findable = target->Add<UIFindableButton>();
    findable->SetSize({100, 60});
    auto* dim = View<UITutorialDimView>();
    dim->SetVisible(true);
    scene->CutTargetHole(findable, DimHoleShape::Rect, DimHoleEnd::Dim);
    SceneObject* hole = scene->GetObject()->FindBelow("transformDim")->Child(0);
    EXPECT_EQ(hole->LocalScale(), Vector3(50, 30, 1));
    target->SetLocalPosition({-100, 50, 0});
    target->SetLocalScale({1, 1, 1});
    // Holes take the target's new place and scale from this call, so no frame has to pass before
    // the checks.
    dim->UpdateHoles(*scene->MainCamera);
    EXPECT_NEAR(hole->LocalPosition().x, -100, 0.1f);
    EXPECT_EQ(hole->LocalScale(), Vector3(100, 60, 1)) << "it grows with its target";

    auto* area = View<UITutorialTouchAreaView>();
    // Taps the target once, with the screen tap blocked or not. The tap uses up both the waiting
    // flag and the area's target, so each run sets them again.
    const auto tap = [&](bool isBlocked) {
        scene->isScreenTapBlocked = isBlocked;
        scene->isWaitingInput = true;
        area->ShowForTarget(findable, nullptr, target->Position(), Say("asked"));
        Wait(0.05f);
        Tap(target, scene->MainCamera);
        EXPECT_FALSE(scene->isWaitingInput);
        EXPECT_EQ(area->GetTarget(), nullptr);
    };
    tap(true);
    tap(false);
    // Both taps run the area's callback, but the button's own click joins in just one of the two
    // runs.
    EXPECT_THAT(said, ElementsAre("asked", "pressed", "asked")) << "pressed by a tap on it, not by one anywhere";

    SceneObject* holes = hole->Parent();
    // The last argument decides what removes a hole: one made with Tap goes with ClearFocus, one
    // made with Dim stays until the dim is hidden.
    scene->CutTargetHole(findable, DimHoleShape::Rect, DimHoleEnd::Tap);
    EXPECT_EQ(holes->ChildCount(), 2);
    scene->ClearFocus();
    Wait(0.05f);
    EXPECT_EQ(holes->ChildCount(), 1) << "the first stays with the dim";
    dim->SetVisible(false);
    Wait(0.05f);
    // The dim is hidden by now, so it is looked up with true, which counts inactive objects too.
    EXPECT_EQ(scene->GetObject()->GetAllBelow<UITutorialDimView>(true).front()->GetObject()->Child(3)->ChildCount(), 0);
}

TEST_F(OverlayTest, TellsTheStoryToItsEndOrToATap) {
    // Puts the trigger into the same list as the callback's word, which shows that the callback
    // comes before the event.
    EventBus::AddListenerWithEvent<TutorialTriggerEvent>(
        [this](TutorialTriggerEvent& event) { said.push_back(EnumText(event.Trigger) + event.TriggerValue); });
    auto* intro = View<UIIntroView>();
    // Joins the last characters of the visible steps' names: step_3 alone gives "3", and two steps
    // shown together would give two digits.
    const auto shown = [&] {
        std::string steps;
        for (const SceneObject* child : intro->GetObject()->Children())
            if (child->IsActiveSelf() && child->Name.starts_with("step_")) steps += child->Name.back();
        return steps;
    };
    const auto start = [&] {
        // The end of a story switches the scene off, so every start has to switch it on again.
        scene->SetSceneActive(true);
        intro->GetObject()->SetActive(true);
        intro->Start(Say("over"));
        Wait(0.1f);
    };
    start();
    std::string seen;
    // Thirty seconds is the limit for a story that doesn't end by itself. A step is noted when it
    // differs from the last one noted, so "3456" means four pictures in order.
    for (int frame = 0; frame < 60 * 30 && intro->isPlaying; ++frame) {
        Wait(1 / 60.f);
        if (const std::string now = shown(); seen.empty() || seen.back() != now.back()) seen += now;
    }
    EXPECT_EQ(seen, "3456");
    // The exchange empties the list, so the second story is compared without the words of the
    // first.
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("over", "CompleteIntro"));
    EXPECT_FALSE(scene->IsSceneActive());

    start();
    for (const char* next : {"4", "5", "6"}) {
        intro->OnClicked_Step();
        intro->OnClicked_Step(); // The next picture doesn't play yet, and must not be skipped.
        Wait(0.1f);
        EXPECT_EQ(shown(), next);
    }
    // A click on the last picture closes the curtain. Another click meanwhile changes nothing, and
    // the end is told after the curtain is through.
    intro->OnClicked_Step();
    EXPECT_TRUE(View<UICurtainAnimation>()->IsPlaying());
    intro->OnClicked_Step();
    EXPECT_THAT(said, IsEmpty());
    Wait(1.5f);
    EXPECT_THAT(said, ElementsAre("over", "CompleteIntro"));
    EXPECT_FALSE(intro->isPlaying);

    // A curtain that was hidden on its way holds up no later story.
    start();
    View<UICurtainAnimation>()->GetObject()->SetActive(true);
    View<UICurtainAnimation>()->Play(UICurtainAnimation::CurtainKind::Open);
    View<UICurtainAnimation>()->GetObject()->SetActive(false);
    intro->OnClicked_Step();
    Wait(0.1f);
    EXPECT_EQ(shown(), "4");
    // The listener holds this test's fixture, so it must be gone before the fixture is.
    EventBus::ClearAllEvents();
}
