/*
 * Plays effects by name, turns the engine frame by frame, and checks when the returned reference
 * goes false, what the finish callback saw and whether objects are used again. The first fixture
 * loads a small effect table before each test and stops what still plays after it. The second
 * fixture draws a sprite or an effect into a picture and boils it down to one direction in colour
 * space, so that effects can be matched with fruits. Time passes only through turns, so a change
 * is checked after enough of them.
 */
#include "board/views/FloatingDisplays.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/Tween.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Label.h"
#include "scenes/stage/StageScene.h"
#include "tables/FX.h"
#include "tables/IngameObject.h"
#include "tests/board/TextBoard.h"
#include "tests/engine/render/Screen.h"
#include "tests/engine/widgets/Stage.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"

namespace {
class EffectsTest : public WidgetTest {
protected:
    void SetUp() override {
        WidgetTest::SetUp();
        Table::FX.Load("NameID,ResourceName,ResizeType,ResizeRecursive\nHit,Kit_Hit,,0\nLoop,Ingame_Block_Select,,0\n"
                       "Wave,Kit_Hit,UIMultiplier,0\nGone,NoSuchTemplate,,0\nCombo,Ingame_Combo_Prefab_Name,,0\n"
                       "Ingame_BlockMaking_Info_Prefab_Name,Ingame_BlockMaking_Info_Prefab_Name,,0\n");
    }
    void TearDown() override {
        // What plays belongs to FxManager and not to the fixture, so it is stopped while the
        // widget stage still stands.
        FxManager::StopAllFx();
        WidgetTest::TearDown();
    }
    // Counts sixty turns to a second, so 0.4 seconds are 24 turns.
    static void Wait(float seconds) {
        for (int i = 0; i < Maths::Round(seconds * 60); ++i) Turn();
    }
};
}

TEST_F(EffectsTest, EndsByItselfAndTellsOnce) {
    int ended = 0;
    const FxRef hit = FxManager::PlayFx("Hit", {.onFinish = [&] { ++ended; }});
    ASSERT_TRUE(hit);
    EXPECT_GT(hit->Lifetime(), 0.2f);
    Wait(hit->Lifetime() + 0.1f);
    EXPECT_FALSE(hit);
    EXPECT_EQ(ended, 1);
    // Stopping through a reference that has ended must not run the callback a second time.
    FxManager::StopFx(hit);
    EXPECT_EQ(ended, 1);

    // None of these gives an effect: an empty name, a name without a row, and a row whose template
    // is not found.
    EXPECT_FALSE(FxManager::PlayFx("", {}));
    EXPECT_FALSE(FxManager::PlayFx("Unknown", {}));
    EXPECT_FALSE(FxManager::PlayFx("Gone", {}));
}

TEST_F(EffectsTest, FliesToItsPlaceAndEndsThere) {
    for (const auto play : {FxManager::PlayBezierFx, FxManager::PlayTweenTrailFx}) {
        Vector3 end;
        // The callback reads fx by reference, which works because it runs only after play has
        // returned. It also needs the reference to hold until the callback is done.
        const FxRef fx =
            play("Loop", {100, 50, 0}, 0.5f, {.onFinish = [&] { end = fx->GetObject()->LocalPosition(); }});
        // 24 of the 30 turns of the flight: end is still zero, so the callback has not run. The 12
        // turns below carry it past the end.
        Wait(0.4f);
        EXPECT_TRUE(fx);
        EXPECT_EQ(end, Vector3());
        Wait(0.2f);
        EXPECT_FALSE(fx);
        EXPECT_EQ(end, (Vector3{100, 50, 0}));
    }
}

TEST_F(EffectsTest, LoopLastsUntilItIsStoppedOrToldToEnd) {
    const FxRef first = FxManager::PlayFx("Loop", {}), second = FxManager::PlayFx("Loop", {});
    Wait(3);
    ASSERT_TRUE(first && second);
    FxManager::StopFx(first);
    EXPECT_FALSE(first);
    // Unlike a stop, this lets the effect play out: it is still there after half a lifetime and
    // gone a second later.
    second->SetLooping(false);
    Wait(second->Lifetime() / 2);
    EXPECT_TRUE(second);
    Wait(1);
    EXPECT_FALSE(second);
}

// Magnets glow for as long as the stage lasts.
TEST_F(EffectsTest, LoopsFitTheScreenWhenItChangesItsShape) {
    const FxRef fx = FxManager::PlayFx("Wave", {.lifetime = 60});
    const auto* particles = fx->GetObject()->Get<ParticleSystem>();
    const SceneObject* ofScreen = SceneObject::Create("burst")->Add<FxInLayout>()->GetObject();
    const float wide = particles->startSize;
    Screen::Resize(720, 1280);
    Turn();
    // The ratio of width to height falls from 1.778 to 0.5625, and 0.5625 / 1.778 is 0.316. Here
    // the particles' own size takes the factor, while the object below takes it in its scale.
    EXPECT_NEAR(particles->startSize, wide * 0.316f, 0.001f);
    EXPECT_NEAR(ofScreen->LocalScale().x, 0.316f, 0.001f);
    Screen::Resize(1280, 720);
    Turn();
    // Compared exactly, so the size must come back without any rounding left over from the way
    // there.
    EXPECT_EQ(particles->startSize, wide);
    EXPECT_EQ(ofScreen->LocalScale(), Vector3::One);
}

// Whoever still holds an effect that is over must not touch the next one that its object plays.
TEST_F(EffectsTest, ObjectsAreUsedAgainAsIfTheyWereNew) {
    SceneObject* parent = SceneObject::Create("parent");
    // Layer and order are unusual on purpose, so that anything left over shows in the next effect.
    const FxRef old = FxManager::PlayFx("Hit", {.parent = parent, .layer = SortingLayer::Top, .order = 9999});
    auto* particles = old->GetObject()->Get<ParticleSystem>();
    const float size = particles->startSize;
    // Still has most of its five seconds to run when the effect stops. If it lived on, it would
    // drag the next effect away from x = 3.
    TweenPosition::Begin(old->GetObject(), 5, {500, 0, 0});
    FxManager::StopFx(old);

    const FxRef next = FxManager::PlayFx("Hit", {.parent = parent, .position = {3, 0, 0}});
    // The rest proves something only if the same object really came back.
    ASSERT_EQ(next->GetObject()->Get<ParticleSystem>(), particles);
    EXPECT_NE(particles->sortingLayer, SortingLayer::Top);
    EXPECT_EQ(particles->sortingOrder, 0);
    EXPECT_EQ(particles->startSize, size);
    FxManager::StopFx(old);
    Turn();
    EXPECT_TRUE(next);
    EXPECT_EQ(next->GetObject()->LocalPosition().x, 3);
    DestroyNow(parent); // With what plays below it.
    // Turns go on after the object was destroyed under a playing effect, which FxManager must
    // bear.
    Wait(1);
}

TEST_F(EffectsTest, CombosInQuickSuccessionShareAFewObjects) {
    std::set<const SceneObject*> objects;
    for (int combo = 3; combo < 23; ++combo) {
        const FxRef fx = FxManager::PlayFx("Combo", {});
        fx->GetObject()->Get<ComboDisplayInfo>()->Show(combo);
        objects.insert(fx->GetObject());
        Wait(0.5f);
        EXPECT_TRUE(fx) << combo; // None goes early.
    }
    // Twenty combos start half a second apart and each outlasts that half second. Three objects
    // are enough only if each is free again by the third start after its own, 1.5 seconds later.
    EXPECT_LE(objects.size(), 3u);
}

TEST(FloatingDisplaysTest, LargerCombosAreWrittenLarger) {
    // Pairs of combo and step. 2 and 3, and 10 and 11, stand on either side of an edge, and 50
    // shows that the step stays at 4.
    const std::pair<int, int> steps[] = {{0, 0}, {2, 0}, {3, 1}, {5, 2}, {8, 3}, {10, 3}, {11, 4}, {50, 4}};
    for (const auto& [combo, step] : steps) EXPECT_EQ(ComboDisplayInfo::GetSizeStep(combo), step) << combo;
}

TEST_F(EffectsTest, TheNumberOfBlocksRisesAndGoes) {
    StageScene::ShowBlockMakingInfo(SceneObject::Create("place"), 3);
    const UseRef<BlockMakingDisplayInfo> shown = FindLoaded<BlockMakingDisplayInfo>();
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->GetObject()->GetBelow<Label>()->Text(), "+3");
    Wait(1.5f);
    EXPECT_FALSE(shown);
}

// ---- Colours ----

class EffectColoursTest : public DrawnTest {
protected:
    // Of all that is lit, whatever its brightness.
    Vector3 HueOf(SceneObject* shown) {
        const Image picture = Draw("effect-colour");
        // Must go before the next picture is drawn, or its colours would mix into that one.
        DestroyNow(shown);
        Vector3 hue;
        for (size_t i = 0; i < picture.pixels.size(); i += 4) {
            const Vector3 light{float(picture.pixels[i]), float(picture.pixels[i + 1]), float(picture.pixels[i + 2])};
            // Takes the grey part away: (200, 100, 0) has a mean of 100 and leaves (100, 0, -100),
            // while black, grey and white leave nothing. The background therefore needs no mask.
            hue += light - Vector3::One * (Dot(light, Vector3::One) / 3);
        }
        return hue.Normalized();
    }
    Vector3 HueOfSprite(const std::string& name) {
        SpriteRenderer* picture = AddSquare(Color::White);
        picture->GetObject()->SetLocalScale(Vector3::One * Pixel);
        picture->sprite = FindSprite(name);
        return HueOf(picture->GetObject());
    }
    Vector3 HueOfEffect(const std::string& name) {
        SceneObject* object = Instantiate(Content::Load<Template>("Fx/" + name)->Root(), root);
        // Gives the particles time to come out, as a picture of the first frame could be empty.
        for (int frame = 0; frame < 12; ++frame) Application::Turn();
        return HueOf(object);
    }
};

TEST_F(EffectColoursTest, FruitAndPaintFlyInTheirOwn) {
    TextBoard::LoadContent();
    const std::vector<std::string> fruits = {"Red", "Green", "Blue", "Yellow", "Purple"};
    std::vector<Vector3> hues;
    for (const std::string& fruit : fruits) hues.push_back(HueOfSprite("Chips/" + fruit));
    const auto nearest = [&](Vector3 hue) {
        // All hues have length one, so the largest dot product marks the smallest angle. The
        // position found in hues is also the position in fruits.
        const auto found = std::ranges::max_element(hues, {}, [&](Vector3 other) { return Dot(hue, other); });
        return fruits[size_t(found - hues.begin())];
    };
    for (const std::string& fruit : fruits) {
        const auto rowOf = [&](std::string_view kind) {
            // The purple tube has its row under TubePink, while the other rows join kind and
            // fruit, as in BlockRed. An empty kind gives the fruit itself.
            const bool isPink = kind == "Tube" && fruit == "Purple";
            return Table::IngameObject.TryGetIngameObjectByNameId(fmt::format("{}{}", kind, isPink ? "Pink" : fruit));
        };
        EXPECT_EQ(nearest(HueOfEffect(rowOf("")->DamageFx)), fruit);
        EXPECT_EQ(nearest(HueOfEffect(rowOf("Tube")->TrailFx)), fruit) << "paint";
        for (const std::string_view kind : {"Block", "Potion", "Tube"})
            EXPECT_EQ(nearest(HueOfEffect(rowOf(kind)->BreakFx)), fruit) << kind;
    }
}
