/*
 * Tests how large blocks, containers and brushes take damage, and how the tweener of chips
 * combines movements. The board tests lay out a small board from text, in which a sign stands for
 * a chip with its codes, then hit chips through Hit or the event queue. TryDamage tells at once
 * whether a hit counts; its effects are looked at after the board loop has run and come to rest.
 * The tweener tests need no board and advance time by steps.
 */
#include "board/chips/BigBlockContainer.h"
#include "board/chips/ChipBrush.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTweener.h"
#include "tests/board/TextBoard.h"
#include <gtest/gtest.h>

namespace {
using enum ChipElement;

// Returns whether the chip accepted the hit. Without a source element it is a hit of no colour.
bool Hit(Chip& chip, DamageType cause, ChipElement by = Invalid, int hitId = 0) {
    return chip.TryDamage({.cause = cause, .sourceElement = by, .hitId = hitId});
}
// The block sits at column 1, row 1, and the dots are the other cells it covers when it is 2 by 2.
TextBoard MakeBoard(const std::vector<std::string>& block) {
    return TextBoard("R G B Y\nG S . G\nB . . B\nR G B Y\n", {.signs = {{'S', block}}});
}
}

TEST(BigBlocks, LoseTheirPiecesOneByOne) {
    // Two red and two blue pieces make up the level of 4.
    TextBoard board = MakeBoard({"BigBlock.C_[RED].2.C_[BLUE].2", "TableID.BigColor", "Width.2", "Height.2", "lv.4"});
    auto* block = dynamic_cast<BigBlockContainer*>(TextBoard::ChipAt(1, 1));
    ASSERT_TRUE(block);
    // One chip fills all its cells, so the opposite corner gives the same pointer.
    EXPECT_EQ(TextBoard::ChipAt(2, 2), block);
    // The block is placed midway between the centres of its first and last cell.
    EXPECT_EQ(block->GetLocalPosition(), (TextBoard::At(1, 1).centre + TextBoard::At(2, 2).centre) * 0.5f);
    EXPECT_EQ(block->life, 4);
    // No piece is green, and a match doesn't count even in a colour the block has. Neither refusal
    // may use up a piece, as the four hits accepted below show.
    EXPECT_FALSE(Hit(*block, DamageType::PrismSplash, Green));
    EXPECT_FALSE(Hit(*block, DamageType::Match, Red));
    EXPECT_TRUE(Hit(*block, DamageType::PrismSplash, Blue));
    EXPECT_TRUE(Hit(*block, DamageType::Splash, Blue));
    EXPECT_FALSE(block->HasSlotOfElement(Blue));
    EXPECT_FALSE(Hit(*block, DamageType::Splash, Blue));
    // Magic brings no colour and may take any piece; the two red ones are left.
    EXPECT_TRUE(Hit(*block, DamageType::Magic));
    EXPECT_TRUE(Hit(*block, DamageType::Magic));
    EXPECT_FALSE(Hit(*block, DamageType::Magic)) << "there is no piece left";

    // The accepted hits are settled only when the queue handles a damage event for the block.
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::Damage, block);
    board.stage->board->StartBoardLoop();
    EXPECT_TRUE(board.Rest());
    // The pointer is compared but not followed, since the block may no longer exist.
    EXPECT_NE(TextBoard::ChipAt(1, 1), block);
    EXPECT_NE(TextBoard::ChipAt(2, 2), block);
    EXPECT_EQ(board.FindFault(), "");
}

TEST(BigBlocks, AppearSmallFromTheFirstFrameOn) {
    TextBoard board = MakeBoard({"BigBlock.C_[RED].4", "TableID.BigColor", "Width.2", "Height.2", "lv.4"});
    Chip& block = *TextBoard::ChipAt(1, 1);
    // Read before PlayAppear, which changes the scale.
    const float size = block.GetRootLocalScale().x;
    block.PlayAppear();
    // No step has run yet, so the small size has to be set by PlayAppear itself; otherwise the
    // block would show at full size for one frame.
    EXPECT_LT(block.GetRootLocalScale().x, 0.6f * size);
    EXPECT_GE(TextBoard::StepUntil([&] { return block.GetRootLocalScale().x >= size; }, 1), 0);
}

TEST(BigBlocks, LightTheirLampsByColour) {
    TextBoard board =
        MakeBoard({"BigBlock.C_[RED].1.C_[BLUE].2", "TableID.BigColorBomb", "Width.2", "Height.2", "lv.3"});
    Chip& block = *TextBoard::ChipAt(1, 1);
    EXPECT_FALSE(Hit(block, DamageType::Splash, Green));
    EXPECT_TRUE(Hit(block, DamageType::Splash, Blue));
    EXPECT_TRUE(Hit(block, DamageType::Splash, Blue));
    EXPECT_FALSE(Hit(block, DamageType::Splash, Blue)) << "only the red lamp is left";
    EXPECT_TRUE(Hit(block, DamageType::Splash, Red));
}

TEST(BigBlocks, KeepDucksUnderALid) {
    TextBoard board = MakeBoard({"DuckBox", "Scale.2", "lv.2"});
    Chip& box = *TextBoard::ChipAt(1, 1);
    // One more than the level of 2, and the first hit takes the lid.
    EXPECT_EQ(box.life, 3);
    EXPECT_TRUE(Hit(box, DamageType::Splash, Red));
    EXPECT_FALSE(Hit(box, DamageType::Splash, Red)) << "until the lid is off";
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::Damage, &box);
    board.stage->board->StartBoardLoop();
    EXPECT_TRUE(board.Rest());
    // The board is at rest, but 60 more steps pass before the box is expected to take hits again.
    TextBoard::Step(60);
    EXPECT_EQ(box.life, 2);
    EXPECT_TRUE(Hit(box, DamageType::Splash, Red));
}

TEST(BigBlocks, LoseTheirIceBeforeTheirPieces) {
    const std::vector<std::string> crate{"BigBlock", "TableID.BigBasic", "Width.2", "Height.2", "lv.4"};
    const std::vector<std::string> ducks{"DuckBox", "Scale.2", "lv.2"};
    // Both kinds have to lose the ice first and then still be removable.
    for (const auto& codes : {crate, ducks}) {
        TextBoard board = MakeBoard(codes);
        // A UseRef turns false once the block is gone, which ends the loop below and is what the
        // last check asks for.
        const UseRef<Chip> block = TextBoard::ChipAt(1, 1);
        const int life = block->life;
        block->SetBind(BindIce, 1);
        // Nine hits are the limit, so a block that can't be removed fails the test instead of
        // keeping it running forever.
        for (int hits = 0; block && hits < 9; ++hits) {
            // Each hit gets a damage number of its own, so that it counts as a new one.
            Board::GetChipEventQueue().ApplyDamage(
                block, {.cause = DamageType::Magic, .hitId = board.stage->board->NextDamageNo()});
            board.stage->board->RestartBoardLoop();
            ASSERT_TRUE(board.Rest());
            // The first hit goes to the ice alone; the life behind it must be untouched.
            if (hits == 0) {
                EXPECT_EQ(block->life, life);
            }
        }
        EXPECT_FALSE(block) << codes[0] << " can't be removed";
    }
}

TEST(Containers, TakeHitsByTheirOwnRules) {
    TextBoard board(
        "Mi2 R G B\nS   G B Y\nT   B Y R\nR   Y R G\n",
        {.signs = {{'M', {"MagnetN"}}, {'S', {"SmallDirection", "Direction.Left"}}, {'T', {"Stone", "lv.3"}}}});
    Chip &magnet = *TextBoard::ChipAt(0, 0), &arrow = *TextBoard::ChipAt(0, 1), &stone = *TextBoard::ChipAt(0, 2);
    ASSERT_EQ(magnet.bindLevel, 2);
    // One of the two ice levels is already claimed, so of the 5 damage only 1 can still be added.
    magnet.pendingDamage = 1;
    EXPECT_TRUE(magnet.TryDamage({.amount = 5, .cause = DamageType::Magic}));
    EXPECT_EQ(magnet.pendingDamage, 2) << "only the ice can be hit";
    EXPECT_FALSE(Hit(magnet, DamageType::Match));

    EXPECT_FALSE(Hit(arrow, DamageType::Splash, Red)) << "things don't fall its way";
    // The arrow points left and takes hits only while things fall that way too. The direction is
    // set back before the stone is tested.
    board.stage->board->gravityDirection = Direction::Left;
    EXPECT_TRUE(Hit(arrow, DamageType::Splash, Red));
    board.stage->board->gravityDirection = Direction::Bottom;

    EXPECT_TRUE(Hit(stone, DamageType::Force));
    // A single forced hit claims all three levels of the stone.
    EXPECT_EQ(stone.pendingDamage, 3);
}

TEST(Containers, RegrowWhatHandsThingsOut) {
    TextBoard board("E R G B\nR G B Y\nG B Y R\n", {.signs = {{'E', {"GenRed", "lv.3"}}}});
    Chip& sprout = *TextBoard::ChipAt(0, 0);
    // Set by hand, to test the regrowth without the hits that lead to it.
    sprout.life = 0;
    sprout.OnLifeDepleted();
    EXPECT_EQ(sprout.life, 3);
    EXPECT_TRUE(sprout.IsDamageImmune());
    EXPECT_TRUE(board.Rest());
}

TEST(Brushes, PaintAroundThem) {
    TextBoard board("U R G B\nR G B Y\nG B Y R\n", {.signs = {{'U', {"NB", "TableID.BlockBrush"}}}});
    auto* brush = dynamic_cast<ChipBrush*>(TextBoard::ChipAt(0, 0));
    ASSERT_TRUE(brush);
    EXPECT_FALSE(Hit(*brush, DamageType::Match));
    const auto countPainted = [] {
        int count = 0;
        for (const auto& cell : AreaInfoManager::AllCells()) count += cell->IsPainted();
        return count;
    };
    // Counted beforehand, so the check under ice compares with the board as it was, whatever is
    // painted at the start.
    const int before = countPainted();
    brush->SetBind(BindIce, 1);
    brush->PaintAround(brush->GetCell());
    EXPECT_EQ(countPainted(), before) << "not while it is frozen";
    // Without the ice, the same brush has to paint.
    brush->RemoveBind();
    EXPECT_EQ(countPainted(), 4);
}

TEST(ChipTweens, AddMovesAndMultiplyScales) {
    SceneObject* root = SceneObject::Create("root");
    auto* tweener = root->Add<ChipTweener>();
    Vector3 scale{1, 1, 1};
    std::vector<std::string> log;
    // Runs before the scales of a frame are applied. Without this reset each frame would multiply
    // onto the last, and the scale would shrink step by step.
    tweener->onScaleFrame = [&] { scale = {1, 1, 1}; };
    tweener->applyScale = [&](Vector3 value) { scale = {scale.x * value.x, scale.y * value.y, scale.z * value.z}; };
    tweener->onChannelDone = [&](TweenChannel channel) { log.push_back(fmt::format("done {}", int(channel))); };
    tweener->Add(TweenChannel::Position, {.to = {10, 0, 0}, .duration = 0.1f});
    // Adds only its way from start to end, 5 upward. Together with the 10 to the right from the
    // first tween the object ends at 10, 5, not at this tween's own target.
    tweener->Add(TweenChannel::Position,
                 {.from = {5, 5, 0}, .to = {5, 10, 0}, .duration = 0.1f, .finished = [&] { log.push_back("moved"); }});
    tweener->Add(TweenChannel::Scale, {.from = {1.2f, 1.2f, 1}, .to = {1.2f, 1.2f, 1}, .duration = 0.5f});
    tweener->Add(TweenChannel::Scale, {.from = {0.5f, 0.5f, 1}, .to = {0.5f, 0.5f, 1}, .duration = 0.5f});
    // Enough for the positions, which take 0.1 seconds, but not for the scales with 0.5, so the
    // log holds no end of the scale channel.
    TextBoard::Step(12);
    EXPECT_NEAR(root->LocalPosition().x, 10, 0.001);
    EXPECT_NEAR(root->LocalPosition().y, 5, 0.001);
    // Both scales apply at once: 1.2 times 0.5 is 0.6.
    EXPECT_FLOAT_EQ(scale.x, 0.6f);
    // The tween's own callback comes first, then one call for the whole channel, though two tweens
    // ran in it.
    EXPECT_EQ(log, (std::vector<std::string>{"moved", "done 1"}));
    // The scale tweens are still under way here, so Reset has something to drop.
    tweener->Reset();
    EXPECT_FALSE(tweener->IsRunning(TweenChannel::Scale));
    DestroyNow(root);
}

TEST(ChipTweens, AStoppedChannelCallsBackOnce) {
    SceneObject* root = SceneObject::Create("root");
    auto* tweener = root->Add<ChipTweener>();
    float value = 0;
    std::string log;
    // The name is captured by value, because the callback runs after the loop variable is gone.
    for (const char name : {'a', 'b'})
        tweener->Add(TweenChannel::Value, {.to = {10, 0, 0},
                                           .duration = 0.1f,
                                           .finished = [&, name] { log += name; },
                                           .onValue = [&](float now) { value = now; }});
    tweener->Add(TweenChannel::Position, {.to = {10, 0, 0}, .duration = 0.1f});
    TextBoard::Step(3);
    tweener->Stop(TweenChannel::Value, true);
    // Two tweens were stopped, but only the callback of the one added last runs.
    EXPECT_EQ(log, "b");
    TextBoard::Step(9);
    // Three steps brought the value halfway, to 5, and the nine after the stop must not move it.
    // The position channel was not stopped and reaches its end.
    EXPECT_NEAR(value, 5, 0.001);
    EXPECT_NEAR(root->LocalPosition().x, 10, 0.001);
    DestroyNow(root);
}
