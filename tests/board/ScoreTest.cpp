/*
 * Checks score arithmetic on a small table made in place, without a board. LoadScores has to run
 * before points are added, since the scores come from the shared table.
 */
#include "board/ScoreManager.h"
#include "tables/IngameScore.h"
#include "util/ChipElement.h"
#include <gtest/gtest.h>

namespace {
// Both block types get the same points, as {0} is filled in twice.
void LoadScores(int points) {
    Table::IngameScore.Load(fmt::format("ScoreType,Score\nNormalBlock,{0}\nGimmickBlock,{0}\n\n"
                                        "Id,NormalBlockCount,Constant\n1,3,0\n2,6,10\n3,10,25\n\n"
                                        "Id,GimmickBlockCount,Constant\n1,1,0\n2,9,20\n\n"
                                        "Id,ComboCount,Constant\n1,9,0\n\n"
                                        "Id,MoveCount,Constant\n1,9,0\n",
                                        points));
}
}

TEST(ScoreTest, LaterMatchesOfATurnAreWorthMore) {
    LoadScores(10);
    ScoreManager score;
    // The ninth block falls in the row for up to 10 blocks, worth 25 percent: 12.5 rounds to 12,
    // and three give 36.
    for (const int points : {30, 33, 36}) EXPECT_EQ(score.AddNormalBlocks(3), points);
    for (const int points : {10, 12}) EXPECT_EQ(score.AddBlockScore(ChipElement::Stone, 1), points);
    score.ResetBlockCounts();
    EXPECT_EQ(score.AddNormalBlocks(3), 30);
    EXPECT_EQ(score.AddBlockScore(ChipElement::Stone, 1), 10);
    EXPECT_EQ(score.AddBlockScore(ChipElement::Prism, 1), 0);
    // The reset clears the counts but not the score: 99 + 22 + 40 = 161.
    EXPECT_EQ(score.GetScore(), 161);
}

TEST(ScoreTest, HalvesGoToTheEvenNeighbour) {
    for (const auto& [points, rated] : {std::pair(15, 22), {25, 38}}) {
        LoadScores(points);
        ScoreManager score;
        score.AddScoreRate(0.5f);
        EXPECT_EQ(score.AddBlockScore(ChipElement::Red, 1), rated);
        // Each block is rounded before multiplying: 3 * 22 = 66, not 67.5 rounded.
        EXPECT_EQ(score.AddBlockScore(ChipElement::Red, 3), 3 * rated);
    }
}
