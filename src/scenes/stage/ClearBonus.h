// What follows the last goal: joy all over the board, and the bonus. In it each turn that is left becomes a special
// chip, and all of them go off for gold. The player can skip it at any time; then the rest is counted at once.
#pragma once
#include "board/Board.h"

class StageScene;

class ClearBonus {
public:
    explicit ClearBonus(StageScene& stage) : stage_(stage) {}

    int gold = 0; // For the clear and from the bonus.
    struct Earnings {
        int score = 0, gold = 0;
    };
    Earnings GetLeast() const; // With the turns that are left, but without what their special chips hit.
    Sequence Celebrate();
    Sequence Play();
    Sequence SlideBoardOut();
    Sequence PauseUnlessSkipped(double seconds);
    void OnSpecialFired(const Chip& chip);

    bool Skip() { return !std::exchange(isSkipped_, true); } // False if it was skipped before.
    bool IsSkipped() const { return isSkipped_; }
    bool IsFiring() const { return isFiring_; } // Special chips go off for gold.

private:
    using ObjectRow = Board::ObjectRow;
    void ClearGimmicks();
    void AddLeftoverGold();
    // Seen
    Sequence Show();
    Sequence Settle();
    void QueueSpecialChips();
    void FireNextChip();
    Sequence FlyGold(Vector3 from);
    // Turns become special chips
    Sequence ConvertTurns();
    Sequence FlyTurn(UseRef<Chip> chip, ObjectRow row);
    Sequence PulseTurnCounter(std::string_view name);
    std::vector<AreaInfo*> PickCells() const;
    ObjectRow DrawKind(const std::function<int(int)>& draw) const;
    // Skipped
    Sequence CountRest();
    void AddSpecialChipScore(ChipElement element);

    StageScene& stage_;
    bool isSkipped_ = false, isFiring_ = false;
    int flights_ = 0, unpaidTurns_ = 0; // Turns on their way to a chip, and turns that found none.
    int hits_ = 0;                      // Special chips that it has set off.
};
