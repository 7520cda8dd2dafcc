// Rearranges a board without a move: afterwards there is one, and no match.
#pragma once
#include "engine/scene/Component.h"
#include "util/Points.h"

class Chip;

class BoardShuffler {
public:
    // Calls back when all chips are in their new places, or at once if no arrangement was found.
    void Shuffle(const Action& completed);
    bool IsLimitReached() const; // True after too many shuffles without a move.
    void ResetShuffleCount() { shuffleCount_ = 0; }

private:
    struct Placement {
        UseRef<Chip> chip;
        Point2 cell;
    };
    enum class Way { Pattern, AnyOrder, EmptyCellsToo };
    static std::vector<Placement> Plan(Way way); // Empty if this attempt led to nothing.
    static Sequence ShuffleAnimation(std::vector<Placement> placements, Action completed);

    int shuffleCount_ = 0;
};
