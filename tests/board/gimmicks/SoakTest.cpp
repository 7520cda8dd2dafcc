// Boards with everything that a map can hold, played at random: each move has to end. build/soak plays more of them.
#include "tests/board/GimmickBoard.h"

TEST(GimmickSoak, EveryMoveEnds) {
    constexpr int boards = 12, moves = 12;
    const int first = int(GimmickBoards::AllPieces().size()) + 1; // the mixed ones
    for (int number = first; number < first + boards; ++number) ASSERT_EQ(GimmickBoards::Play(number, moves).fault, "");
}
