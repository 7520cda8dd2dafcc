/*
 * Spawns animated figures and follows them frame by frame: which clip plays, which way it is
 * mirrored, and what comes after it. A figure falls back to its idles when a clip ends, unless the
 * clip's callback has started something else or the clip loops. The tests read the clip's name
 * from the Figure component beside FigureObject, and wait for the durations that the figure itself
 * reports, so they hold when an animation gets longer. The rest covers drawing order, fading and
 * the places of bones.
 */
#include "engine/scene/Template.h"
#include "tests/ui/Fixture.h"
#include "ui/FigureObject.h"

class FigureTest : public PopupTest {
protected:
    void SetUp() override {
        PopupTest::SetUp();
        view = SceneObject::Create("view");
    }
    FigureObject* Spawn(const FigureLook& look = {}) const { return Figures::Spawn("Maple", view, look); }
    static std::string Playing(const FigureObject* figure) { return figure->Get<Figure>()->CurrentAnimation(); }
    // The sign is what counts: below zero the figure is drawn mirrored.
    static float Mirrored(const FigureObject* figure) { return figure->Get<Figure>()->scaleX; }

    SceneObject* view = nullptr;
};

TEST_F(FigureTest, IdlesWithTheSecondIdleNowAndThen) {
    // An unknown name gives no figure at all.
    EXPECT_EQ(Figures::Spawn("Nobody", view), nullptr);
    FigureObject* figure = Spawn();
    ASSERT_TRUE(figure);
    int plays = 0, second = 0;
    std::string before;
    float time = 0;
    for (int frame = 0; frame < 60 * 60 * 20; ++frame) { // Twenty minutes.
        const std::string now = Playing(figure);
        ASSERT_TRUE(now == "Front_Idle" || now == "Front_Idle_1") << now;
        time += 1 / 60.f;
        // A new play shows as another name or, when the same idle follows itself, as more time
        // than the clip lasts. The slack of 0.02 is a little over one frame.
        if (now != before || time > figure->GetAnimationDuration(*ParseEnum<CharacterAniState>(now)) + 0.02f)
            ++plays, second += now == "Front_Idle_1", time = 0;
        before = now;
        Application::Turn();
    }
    // The share below is a matter of chance, so it needs many plays to settle near 0.3.
    EXPECT_GT(plays, 100);
    EXPECT_NEAR(float(second) / float(plays), 0.3f, 0.1f);
}

TEST_F(FigureTest, MirrorsStatesThatFaceLeft) {
    FigureObject* figure = Spawn({.facesLeft = true, .facesFront = false});
    EXPECT_THAT(Playing(figure), testing::StartsWith("Side_Idle"));
    EXPECT_LT(Mirrored(figure), 0);
    figure->Play(CharacterAniState::Side_Happy_L);
    // A state ending in _L plays the clip without that ending and mirrors it.
    EXPECT_EQ(Playing(figure), "Side_Happy");
    EXPECT_LT(Mirrored(figure), 0);
    figure->Play(CharacterAniState::Front_Idle);
    // Front states aren't mirrored, even for a figure that was spawned facing left.
    EXPECT_GT(Mirrored(figure), 0);
    figure->Play(CharacterAniState::Max);
    EXPECT_EQ(Playing(figure), "Front_Idle") << "there is no such animation";
    EXPECT_EQ(figure->GetAnimationDuration(CharacterAniState::Max), 0);
}

TEST_F(FigureTest, GoesOnAfterEachAnimationOnce) {
    FigureObject* figure = Spawn({.facesFront = false});
    figure->Play(CharacterAniState::Side_Hello, Say("said hello"));
    Wait(figure->GetAnimationDuration(CharacterAniState::Side_Hello) + 0.1f);
    EXPECT_THAT(said, testing::ElementsAre("said hello"));
    EXPECT_THAT(Playing(figure), testing::StartsWith("Side_Idle"));

    // A clip that the callback plays is not cut short by an idle.
    figure->Play(CharacterAniState::Side_Hello, [figure] { figure->PlayLooping(CharacterAniState::Side_Walk); });
    Wait(figure->GetAnimationDuration(CharacterAniState::Side_Hello) + 0.1f);
    EXPECT_EQ(Playing(figure), "Side_Walk");
    // Much longer than a walk cycle might hide: an idle still waiting for its turn would have cut
    // in.
    Wait(10);
    EXPECT_EQ(Playing(figure), "Side_Walk");
}

TEST_F(FigureTest, SortsWithItsEffects) {
    const auto made = Template::Read(R"({ "Figure": { "skin": "Maple", "sortingOrder": 10 },
        "FigureObject": { "figureAni": "" }, "children": [
        { "name": "skinFx", "children": [{ "name": "glow", "active": false, "SpriteRenderer": { "sortingOrder": 12 } }] } ] })",
                                     "figure");
    FigureObject* figure = Instantiate(made->Root(), view)->Get<FigureObject>();
    figure->Setup({.scale = 0.7f});
    figure->SetSortingOrder(20);
    // The glow was 2 above the figure, 12 to 10, and keeps that distance: 20 + 2 = 22. It is
    // inactive, so the search needs the true.
    EXPECT_EQ(figure->GetObject()->GetBelow<SpriteRenderer>(true)->sortingOrder, 22);
}

TEST_F(FigureTest, FadesInAndOut) {
    FigureObject* figure = Spawn({.facesFront = false});
    figure->GetObject()->SetActive(false);
    // Fading out something hidden must not show it first.
    figure->Fade(false, 0.3f);
    EXPECT_FALSE(figure->GetObject()->IsActive());
    figure->Fade(true, 0.3f);
    EXPECT_TRUE(figure->GetObject()->IsActive());
    Wait(0.35f);
    figure->Fade(false, 0.3f);
    // Checked on both sides of the 0.3 seconds: the figure stays active while it fades, and is
    // switched off at the end.
    Wait(0.25f);
    EXPECT_TRUE(figure->GetObject()->IsActive());
    Wait(0.1f);
    EXPECT_FALSE(figure->GetObject()->IsActive());
}

TEST_F(FigureTest, IsHappyNowAndThenInItsRandomCycle) {
    FigureObject* figure = Spawn({.facesFront = false});
    figure->StartRandomCycle();
    const auto isHappyWithin = [&](int seconds) {
        // Looks four times a second, so 120 seconds are up to 480 looks, and returns at the first
        // happy one.
        for (int i = 0; i < seconds * 4; ++i, Wait(0.25f))
            if (Playing(figure) == "Side_Happy") return true;
        return false;
    };
    EXPECT_TRUE(isHappyWithin(120));
    // Playing something directly ends the random cycle too, or a happy moment would turn up again
    // in the next two minutes.
    figure->PlayImmediately(CharacterAniState::Side_Walk);
    EXPECT_FALSE(isHappyWithin(120));
}

TEST_F(FigureTest, TellsWhereItsBonesAre) {
    FigureObject* figure = Spawn();
    const Vector2 head = figure->GetBoneLocalPosition("head");
    EXPECT_GT(head.y, 0);
    EXPECT_LT(head.y, float(figure->GetSkeletonHeight()));
    // An unknown bone gives the zero vector and no error, so a caller can't tell it from a bone at
    // the origin.
    EXPECT_EQ(figure->GetBoneLocalPosition("wing of a bat"), Vector2());
}
