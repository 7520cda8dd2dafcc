// Boards with everything that a map can hold, played at random: each move has to end. build/soak plays more of them.
#include "tests/board/GimmickBoard.h"

TEST(GimmickSoak, EveryMoveEndsAndOneSeedGivesOneGame) {
    constexpr int boards = 12, moves = 12;
    const int first = int(GimmickBoards::AllPieces().size()) + 1; // The mixed boards come after those of one piece.
    std::vector<std::vector<double>> seconds;                     // For each move.
    for (int number = first; number < first + boards; ++number) {
        const auto played = GimmickBoards::Play(number, moves);
        ASSERT_EQ(played.fault, "");
        seconds.push_back(played.seconds);
    }
    for (int i = 0; i < boards; i += 3) // The pools are full of used objects now.
        EXPECT_EQ(GimmickBoards::Play(first + i, moves).seconds, seconds[size_t(i)]) << "board " << first + i;
}
