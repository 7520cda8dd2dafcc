/*
 * Checks which chips the generator brings to an entry of the board. A test writes a supply into a
 * copy of the stage's map, builds the stage anew and then asks for one chip after another at the
 * cell (0, 0). The generator keeps its place in the sequence and its counts between these calls,
 * so the order of the expectations matters.
 */
#include "board/moves/GenerateChipManager.h"
#include "board/StageMissionManager.h"
#include "rules/stages/IngameState.h"
#include "tables/IngameObject.h"
#include "tests/board/TextBoard.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using enum ChipElement;

// New chips for the cell (0, 0) of a board, which is an entry too.
class GenerateChipTest : public testing::Test {
protected:
    // The sequence is used up first, and then chips are drawn from the random list by weight. It
    // returns nothing because ASSERT_TRUE needs a void function.
    void Supply(const std::string& sequence, const std::string& random, const std::vector<MapRegenLimit>& limits = {}) {
        auto map = std::make_shared<StageMapData>(*IngameState::GetStageMap());
        map->genData.supplyData = {{.id = 0, .u = true, .seq = sequence, .rand = random}};
        map->genData.regenData = limits;
        // Brings the limits to four entries, so that a test can give just the first.
        map->genData.regenData.resize(4);
        IngameState::SetStage(IngameState::GetStageRecord(), IngameState::GetMapVersion(), map);
        ASSERT_TRUE(StageBuilder::Build());
        // Comes after the new map is set and built, since the generator starts again from the
        // current stage.
        generator_.ResetForStage();
    }
    // The new chip is put into the cell, where a test can look at it. Invalid stands for no chip
    // at all.
    ChipElement Next() {
        const Chip* chip = generator_.CreateSupplyChip(TextBoard::At(0, 0), TextBoard::At(0, 0));
        return chip ? chip->record->Element : Invalid;
    }

    TextBoard board_{"R G G\nG B Y\nB Y R\n"};
    GenerateChipManager& generator_ = Board::GetGenerateChipManager();
};
}

TEST_F(GenerateChipTest, BringsTheSequenceThenByWeight) {
    Supply("Stone:2,BlockBasic:1", "BombPopcorn:1:1,Merge_Key:1:0");
    EXPECT_EQ(Next(), Stone);
    EXPECT_EQ(TextBoard::ChipAt(0, 0)->record->Grade, 2);
    EXPECT_EQ(Next(), BlockBasic);
    // The last number is the weight: Merge_Key has 0 and must not come.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(Next(), BombPopcorn);
    board_.stage->board->gravityDirection = Direction::Left;
    EXPECT_EQ(Next(), Invalid) << "the point is for another gravity";
}

TEST_F(GenerateChipTest, DrawsTheColourThatTheMapLeavesOpen) {
    using testing::AllOf, testing::Ge, testing::Le;
    Supply("PotionRandom:1,PotionRandom:1", "AnyBasic:1:1");
    for (int i = 0; i < 2; ++i) EXPECT_THAT(Next(), AllOf(Ge(PotionRed), Le(PotionYellow)));
    for (int i = 0; i < 5; ++i) EXPECT_THAT(Next(), AllOf(Ge(Red), Le(Yellow)));
}

TEST_F(GenerateChipTest, WaitsAtTheLimitOfTheBoard) {
    Supply("Stone:1,Stone:1", "BlockBasic:1", {{.element = Stone, .count = 1}});
    EXPECT_EQ(Next(), Stone);
    EXPECT_EQ(Next(), BlockBasic) << "the second stone waits";
    EXPECT_EQ(Next(), BlockBasic);
    // The held stone isn't lost: once one stone is counted off, it comes before any further draw.
    generator_.UncountGenerated(Stone, false);
    EXPECT_EQ(Next(), Stone);
}

TEST_F(GenerateChipTest, BringsTheNextOnceTheLimitAllowsIt) {
    Supply("Stone:1,Stone:1", "BlockBasic:1", {{.element = Stone, .count = 1}});
    Board::ReleaseChip(TextBoard::ChipAt(0, 0));
    EXPECT_EQ(Next(), Stone);
    const UseRef<Chip> first = TextBoard::ChipAt(0, 0);
    Board::GetChipEventQueue().ApplyDamage(first, {.cause = DamageType::Magic});
    board_.stage->board->RestartBoardLoop();
    ASSERT_TRUE(board_.Rest());
    // The reference is empty once the chip has gone back, and the board has filled the cell with
    // the waiting stone by itself.
    EXPECT_FALSE(first);
    EXPECT_EQ(TextBoard::ChipAt(0, 0)->record->Element, Stone);
}

TEST_F(GenerateChipTest, DropsWhatItsMissionDoesNotNeed) {
    Board::GetStageMissionManager().AddMission(1, Stone, 2);
    Supply("Stone:1,Stone:1,Stone:1,BlockBasic:1", "Stone:1", {{.isMission = true, .element = Stone}});
    EXPECT_EQ(Next(), Stone);
    EXPECT_EQ(Next(), Stone);
    // The mission needs two stones. The third is skipped instead of waiting, and as the random
    // list has nothing but stones, there is no chip after BlockBasic.
    EXPECT_EQ(Next(), BlockBasic);
    EXPECT_EQ(Next(), Invalid);
}

TEST_F(GenerateChipTest, AvoidsMatches) {
    Supply("", "");
    board_.stage->board->ResetCombo();
    // The top row goes on with two greens, so a green here would make three.
    for (int i = 0; i < 50; ++i)
        EXPECT_NE(generator_.CreateReplacementChip(TextBoard::At(0, 0))->record->Element, Green);
}

TEST_F(GenerateChipTest, GoesOnWithoutAnyColour) {
    auto map = std::make_shared<StageMapData>(*IngameState::GetStageMap());
    // Even with this list of chips the generator must end up with colours to draw from.
    map->SetupData.FixedChips = "Pink,Azure";
    IngameState::SetStage(IngameState::GetStageRecord(), IngameState::GetMapVersion(), map);
    generator_.ResetForStage();
    EXPECT_FALSE(generator_.GetStageColors().empty());
    EXPECT_TRUE(generator_.CreateBalancedChip(TextBoard::At(0, 0)));
}
