// Rearranges a board without a move: afterwards there is one, and no match.
#pragma once
#include "board/ChipEventSet.h"
#include "engine/scene/Sequence.h"
#include "util/Points.h"

class AreaInfo;

class BoardShuffler {
public:
    // Calls back once: when all chips are in their new places, or at once when no arrangement was found.
    void Shuffle(const Action& completed, const Action& failed);
    bool IsLimitReached() const; // so often in a row
    void ResetShuffleCount() { shuffleCount_ = 0; }

private:
    struct Plan;
    Sequence ShuffleAnimation(std::vector<std::pair<UseRef<ChipAbstract>, Point2>> placements, Action completed);

    Ref<SceneObject> gatherObject_;
    int shuffleCount_ = 0;
};
