/*
 * Draws particle effects from the game's content and judges them by their pixels. Add makes an
 * effect with a fixed seed, so that runs can be repeated. Tests then let turns pass, or jump to a
 * moment by raising the speed for a single turn, and set the speed to 0 to hold the effect still
 * for drawing. Effects share one root and one picture, so several tests destroy an effect before
 * they measure the next.
 */
#include "engine/animation/ParticleSystem.h"
#include "engine/content/Content.h"
#include "engine/render/Material.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "tests/engine/render/Screen.h"

class ParticleTest : public DrawnTest {
protected:
    ParticleSystem* Add(const std::string& name, Vector2 layoutUnits = {}) {
        // Starts inactive, so that size, seed and place are set before the effect begins.
        SceneObject* object = Instantiate(Content::Load<Template>("Fx/" + name)->Root(), root, {.startActive = false});
        object->SetLocalPosition(Vector3(layoutUnits * Pixel));
        auto* system = object->Get<ParticleSystem>();
        system->startSize = 1;
        system->seed = 3;
        object->SetActive(true);
        return system;
    }
    static void Wait(float seconds) {
        for (int frame = 0; frame < Maths::Round(seconds * 60); ++frame) Application::Turn();
    }
    static int CountLit(const Image& picture) {
        int count = 0;
        for (size_t i = 0; i < picture.pixels.size(); i += 4)
            count += picture.pixels[i] + picture.pixels[i + 1] + picture.pixels[i + 2] > 60;
        return count;
    }
};

// The reference is drawn by the art's own player, with the same seed.
TEST_F(ParticleTest, LooksLikeThePreview) {
    const char* names[] = {"Match_5", "Stone_Break", "Bomb_Big", "Special_Born", "Weather_Leaves", "Button_Big"};
    for (int i = 0; i < 6; ++i)
        for (int j = 0; j < 3; ++j) {
            // Six columns from -535 to 515, and three rows at 240, 0 and -240.
            auto* system = Add(names[i], {float(i) * 210 - 535, 240 - 240 * float(j)});
            // One turn is 1/60 s, so the factor 60 makes the single turn below last 0.05, 0.21 or
            // 0.69 s, by row.
            system->speed = (0.05f + 0.16f * float(j * j)) * 60;
        }
    Application::Turn();
    for (auto* system : root->GetAllBelow<ParticleSystem>()) system->speed = 0;
    ExpectLooksLike(Draw("effects"), "tests/engine/animation/effects.png");
}

TEST_F(ParticleTest, BeginsWhenShownAndClearsWhenHidden) {
    auto* burst = Add("Stone_Break");
    Wait(0.2f);
    EXPECT_GT(CountLit(Draw("effect-burst")), 500);
    burst->GetObject()->SetActive(false);
    EXPECT_FALSE(burst->IsPlaying());
    burst->GetObject()->SetActive(true); // From the pool.
    EXPECT_TRUE(burst->IsPlaying());
    Wait(burst->Duration() + 0.1f);
    EXPECT_FALSE(burst->IsPlaying());
    burst->Play();
    EXPECT_TRUE(burst->IsPlaying());
    DestroyNow(burst->GetObject());

    auto* leaves = Add("Weather_Leaves");
    ASSERT_TRUE(leaves->Loops());
    // After two and a half rounds as many particles die as are born, so the count is steady enough
    // to compare.
    Wait(leaves->Duration() * 2.5f);
    const int full = CountLit(Draw("effect-loop"));
    EXPECT_GT(full, 500);
    leaves->StopEmitting();
    EXPECT_TRUE(leaves->IsPlaying());
    EXPECT_NEAR(CountLit(Draw("effect-stopped")), full, full / 10) << "those that live finish";
    // Long enough for the last living particles to end; only then does the effect count as over.
    Wait(12);
    EXPECT_FALSE(leaves->IsPlaying());
}

TEST_F(ParticleTest, LooksTheSameWhetherItWasWatchedOrNot) {
    std::array<Image, 2> pictures;
    for (const bool isWatched : {true, false}) {
        auto* glow = Add("Ingame_Block_Select");
        ASSERT_TRUE(glow->Loops());
        for (int frame = 0; frame < 300; ++frame) Frame::Run(isWatched);
        // The flag serves as the index: false is 0 and true is 1. With the same seed and 300
        // frames each, the two pictures must agree in every byte.
        pictures[isWatched] = Draw("effect-watched");
        DestroyNow(glow->GetObject());
    }
    EXPECT_GT(CountLit(pictures[true]), 100);
    EXPECT_EQ(pictures[true].pixels, pictures[false].pixels);
}

TEST_F(ParticleTest, FollowsItsOwnScaleAlone) {
    // Gives the width in pixels that are lit on the middle row, for a scale of the parent and one
    // of the effect itself.
    const auto widthOf = [&](Vector3 parent, Vector3 own) {
        root->SetLocalScale(parent);
        auto* system = Add("Block_Special_Line_Block_Base_Glow");
        system->GetObject()->SetLocalScale(own);
        system->speed = 0;
        const Image picture = Draw("effect-scale");
        DestroyNow(system->GetObject());
        int count = 0;
        for (int x = 0; x < Width; ++x) count += picture.At(x, Height / 2)[0] > 30;
        return count;
    };
    const int width = widthOf({1, 1, 1}, {1, 1, 1});
    EXPECT_NEAR(width, 64, 8) << "a cell";
    // The parent's scale must not matter, even at a tenth.
    EXPECT_EQ(widthOf({0.1f, 0.1f, 0.1f}, {1, 1, 1}), width);
    EXPECT_NEAR(widthOf({1, 1, 1}, {2, 2, 2}), width * 2, 2);
    EXPECT_NEAR(widthOf({1, 1, 1}, {2, 1, 1}), width, 2) << "it is not made to be stretched";
    EXPECT_EQ(widthOf({1, 1, 1}, {0, 0, 0}), 0);
}

TEST_F(ParticleTest, StandsWhereItsOrderSays) {
    SpriteRenderer* piece = AddSquare(Blue);
    piece->sortingLayer = SortingLayer::IngameChip;
    auto* flash = Add("Block_Special_Line_Block_Base_Glow#00ff00"); // All of it lies behind the piece.
    flash->speed = 0;
    // Its parts follow backLayer, so raising sortingLayer alone leaves them behind the piece.
    flash->sortingLayer = SortingLayer::Top;
    EXPECT_EQ(ColorAt(Draw("effect-behind"), 0, 0), Blue);
    flash->backLayer = SortingLayer::Top;
    EXPECT_FALSE(ColorAt(Draw("effect-above"), 0, 0).IsNear(Blue, 0.2f));

    // As widgets do it: the queue of a material puts it between others of its layer.
    auto* puffs = Add("Kit_Puffs");
    puffs->sortingLayer = piece->sortingLayer;
    puffs->material = std::make_shared<Material>();
    // One turn at this speed brings the puffs to 0.1 s, where they are held for the pictures
    // below.
    puffs->speed = 0.1f * 60;
    Application::Turn();
    puffs->speed = 0;
    DestroyNow(flash->GetObject());
    const int above = CountLit(Draw("effect-queue"));
    puffs->material->renderQueue = 2999;
    EXPECT_LE(CountLit(Draw("effect-queue")), above);
    // With queue 2999 the puffs go behind the piece, so the middle is blue although both share a
    // layer.
    EXPECT_EQ(ColorAt(Draw("effect-queue"), 0, 0), Blue);
    puffs->mask = MaskMode::Inside;
    // The piece is made invisible, so any pixel still lit would come from the puffs, which have no
    // mask to lie inside.
    piece->color = Color::Clear;
    EXPECT_EQ(CountLit(Draw("effect-masked")), 0);
}

TEST_F(ParticleTest, DrawsARibbonAlongItsWay) {
    auto* flight = Add("Kit_Flight");
    for (int frame = 0; frame < 12; ++frame) { // Put into its place only after it was shown.
        // Moves from -200 to 20 in steps of 20, at height 100.
        flight->GetObject()->SetLocalPosition(Vector3{float(frame) * 20 - 200, 100} * Pixel);
        Application::Turn();
    }
    flight->speed = 0;
    const Image picture = Draw("effect-ribbon");
    EXPECT_GT(ColorAt(picture, -40, 100).g, 0.2f) << "the way that it came";
    // This point is half way between the origin, where the effect was made, and its first place at
    // (-200, 100). A ribbon that began too early would cross it.
    EXPECT_EQ(ColorAt(picture, -100, 50), Color::Black) << "but not from where it was made";
}

TEST_F(ParticleTest, LeavesOutWhatIsTooLively) {
    const auto litAt = [&](float seconds) {
        auto* system = Add("Stage_Clear");
        system->speed = seconds * 60;
        Application::Turn();
        system->speed = 0;
        const int lit = CountLit(Draw("effect-gentle"));
        DestroyNow(system->GetObject());
        return lit;
    };
    const int lively = litAt(0.8f);
    // The flag is shared by all effects, so it is set back at the end. litAt makes a new effect
    // each time, which thus runs under the flag from its start.
    ParticleSystem::IsGentle = true;
    EXPECT_LT(litAt(0.8f), lively);
    ParticleSystem::IsGentle = false;
}
