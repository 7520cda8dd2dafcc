/*
 * Checks figures in two ways. One test computes a pose straight from the figure data and compares
 * bones with known places; the others put a Figure into a scene, let turns pass or draw it, and
 * look at callbacks, colours and bounds. Tests that draw set the time scale to 0, so that pictures
 * differ only by what was changed between them.
 */
#include "engine/animation/Figure.h"
#include "engine/animation/FigurePose.h"
#include "engine/render/Material.h"
#include "tests/engine/render/Screen.h"
#include <gmock/gmock.h>

class FigureTest : public DrawnTest {
protected:
    Figure* AddFigure(const std::string& skin, const std::string& animation, Vector2 layoutUnits = {}) {
        SceneObject* object = SceneObject::Create(skin, root);
        object->SetLocalPosition(Vector3(layoutUnits * Pixel));
        object->SetLocalScale({Pixel, Pixel, 1});
        // Kept inactive until skin, animation and loop are set, so the figure is first shown with
        // all of them in place.
        object->SetActive(false);
        auto* figure = object->Add<Figure>();
        figure->skin = skin;
        figure->animation = animation;
        figure->loop = false;
        object->SetActive(true);
        return figure;
    }
    static void Wait(float seconds) {
        // Sixty turns make a second: 0.7 s is 42 turns and 0.05 s is 3.
        for (int frame = 0; frame < Maths::Round(seconds * 60); ++frame) Application::Turn();
    }
};

// The places are those of the art's own preview.
TEST_F(FigureTest, MovesLikeThePreview) {
    // The first two pairs of a place hold turn and scale, the third its position. The ears, for
    // example, are only turned, with axes of length 1, while the crown is also stretched to about
    // 1.22 by 1.30.
    struct {
        const char *skin, *animation;
        float time;
        const char* bone;
        BonePlace place;
    } const cases[] = {
        {"Maple", "Side_Walk", 0.24f, "earL", {{0.995f, 0.101f}, {-0.101f, 0.995f}, {-18.39f, -149.832f}}},
        {"Maple", "Side_Walk", 0.24f, "tail", {{0.999f, 0.049f}, {-0.049f, 0.999f}, {-22.791f, -29.124f}}},
        {"Maple", "Side_Walk", 0.24f, "legR", {{0.989f, 0.151f}, {-0.151f, 0.989f}, {4.407f, -17.407f}}},
        {"Lily_Rain", "Front_Special", 0.5f, "hand", {{0.99f, -0.042f}, {0.041f, 1.016f}, {-63.923f, -103.223f}}},
        {"Lily_Rain", "Front_Special", 0.5f, "crown", {{1.22f, -0.07f}, {0.07f, 1.296f}, {-6.699f, -207.105f}}},
        {"Sunny_Sailor", "Side_Sad", 1.5f, "hat", {{0.99f, 0.233f}, {-0.247f, 0.931f}, {37.27f, -140.493f}}},
    };
    const AssetRef<FigureData> animals = FigureData::Animals();
    ASSERT_TRUE(animals);
    for (const auto& expected : cases) {
        const FigureMotion* motion = animals->FindMotion(expected.animation);
        // The motion says which view it belongs to, and that number picks both the bones and the
        // costume. They must match, as the pose is built from the two together.
        const FigureView& view = animals->Views()[size_t(motion->view)];
        // The name is a plain char pointer, so one side is made a std::string to compare the text
        // and not the addresses.
        const PlayedMotion play{motion, expected.time, expected.animation != std::string("Front_Special")};
        FigurePose pose;
        pose.Take(view, animals->Costumes(expected.skin)[size_t(motion->view)], {&play, 1}, expected.time);
        const auto bone = std::ranges::find(view.bones, expected.bone, &Bone::name);
        // A bone's index in the view is also its index in the pose.
        const BonePlace& place = pose[int(bone - view.bones.begin())];
        EXPECT_LT((place.right - expected.place.right).Length(), 0.002f) << expected.skin << " " << expected.bone;
        EXPECT_LT((place.down - expected.place.down).Length(), 0.002f) << expected.skin << " " << expected.bone;
        // Positions run into the hundreds, so they are allowed a wider error than the axes.
        EXPECT_LT((place.at - expected.place.at).Length(), 0.05f) << expected.skin << " " << expected.bone;
    }
}

TEST_F(FigureTest, ReportsTheEndOfAPlayOnce) {
    Figure* figure = AddFigure("Maple", "Front_Idle");
    std::vector<std::string> ends;
    // The name is copied into the action, which outlives this call; the list is shared by
    // reference.
    const auto report = [&](std::string name) { return Action([&ends, name] { ends.push_back(name); }); };

    figure->SetAnimation(0, "Side_Happy", true, report("looping"));
    Wait(1.7f);
    figure->SetAnimation(0, "Side_Walk", false, report("replaced"));
    figure->SetAnimation(0, "Side_Walk", false, report("cleared"));
    figure->ClearTrack(0);
    Wait(1);
    // None of the three came to its own end: the first loops, the second is replaced at once and
    // the third is cleared. Only a play that runs out may report.
    EXPECT_THAT(ends, testing::IsEmpty());
    EXPECT_EQ(figure->CurrentAnimation(), "");

    // The callback starts another play on the track that is just reporting its end. That new play
    // must survive and report in its turn.
    figure->SetAnimation(0, "Side_Walk", false, [&] {
        ends.push_back("walk");
        figure->SetAnimation(0, "Dice_Remove", false, report("next")); // Takes 0.6 s.
    });
    // After 42 turns the walk still runs and after 45 it has ended, so it reports between 0.7 and
    // 0.75 s.
    Wait(0.7f);
    EXPECT_THAT(ends, testing::IsEmpty());
    Wait(0.05f);
    EXPECT_THAT(ends, testing::ElementsAre("walk"));
    EXPECT_EQ(figure->CurrentAnimation(), "Dice_Remove");
    Wait(2);
    EXPECT_THAT(ends, testing::ElementsAre("walk", "next"));
    EXPECT_FALSE(figure->SetAnimation(0, "dice_remove", false)) << "names compare exactly";

    // The figure is destroyed from within its own callback. There is nothing left to compare; the
    // turns after it only have to pass without a crash.
    figure->SetAnimation(0, "Dice_Remove", false, [&] { DestroyNow(figure->GetObject()); });
    Wait(1);
}

TEST_F(FigureTest, ShowsSkinsAttachmentsAndAlphas) {
    Figure* figure = AddFigure("Maple", "Front_Idle", {0, -100});
    figure->timeScale = 0;
    // Draws anew at each call, so a colour shows the changes made just before.
    const auto colorAt = [&](int right, int up) { return ColorAt(Draw("figure-look"), right, up); };
    const Color fox = colorAt(0, 30); // Its forehead.
    EXPECT_GT(fox.r, fox.g * 1.5f);

    EXPECT_FALSE(figure->SetSkin("holding")) << "a pose to build on is no skin";
    EXPECT_TRUE(figure->SetSkin("Lily"));
    const Color frog = colorAt(0, 10);
    EXPECT_GT(frog.g, frog.r);

    figure->SetAttachment("mouth", "Laugh");
    // Must undo the attachment set above, which brings back the colour measured before it.
    figure->SetSlotsToSetup();
    EXPECT_TRUE(colorAt(0, 10).IsNear(frog, 0.02f));

    figure->SetAlpha(0);
    EXPECT_EQ(colorAt(0, 10), Color::Black);
    EXPECT_THAT(figure->SkinNames(), testing::Contains("Maple"));
    EXPECT_THAT(figure->SlotNames(), testing::Contains("eyeL"));
}

TEST_F(FigureTest, IsMirroredMaskedAndOutlinedAsAWhole) {
    Figure* figure = AddFigure("Maple", "Side_Idle", {0, -100});
    figure->timeScale = 0;
    const Bounds toTheRight = figure->PoseBounds();
    EXPECT_NEAR(toTheRight.Size().y, 210, 25);
    figure->scaleX = -1;
    // Mirroring swaps the sides: a left edge at -40 would become a right edge at 40.
    EXPECT_NEAR(figure->PoseBounds().max.x, -toTheRight.min.x, 0.01f);

    // Another material counts only where the figure's own one is drawn as that.
    const AssetRef<Material> original = std::make_shared<Material>(), outline = std::make_shared<Material>("Outline");
    figure->material = original;
    figure->DrawAs(original, outline);
    outline->SetColor("outline", Green);
    const Image outlined = Draw("figure-outline");
    // Without a replacement the figure is drawn with its own material again.
    figure->DrawAs(original, nullptr);
    const Image plain = Draw("figure-plain");
    const auto countGreen = [](const Image& picture) {
        int count = 0;
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) {
                const uint8_t* pixel = picture.At(x, y);
                // Counts a pixel only if it is strongly green, so the figure's own colours don't
                // add to the outline.
                count += pixel[1] > 200 && pixel[0] < 90 && pixel[2] < 90;
            }
        return count;
    };
    EXPECT_EQ(countGreen(plain), 0);
    EXPECT_GT(countGreen(outlined), 800);
    // An outline round each part would colour far more pixels than one round the whole figure.
    EXPECT_LT(countGreen(outlined), 4000) << "the parts are outlined too";

    figure->mask = MaskMode::Inside;
    // The test adds no mask, so nothing of the figure lies inside one.
    EXPECT_EQ(ColorAt(Draw("figure-masked"), 0, 0), Color::Black);
}
