// The player's moves: which of them the stage takes now, and what a press, a tap or a swipe of a chip does.
#pragma once
#include "board/Board.h"

class FxInstance;
class Slot;
class StageScene;

class PlayerMoves {
public:
    explicit PlayerMoves(StageScene& stage) : stage_(stage) {}

    bool canPressSlot = true, canTapSpecialChip = true, canSwipe = true;
    bool isBoosterTargetMode = false; // A press uses the selected booster.
    void SetEnabled(bool on);

    void AnswerPress(const AreaInfo& cell);
    bool OnPressSlot(Slot* slot); // True if the press was used or refused.
    void TapSpecialChip(Chip* chip);
    void TrySwapChip(Chip* chip, Direction direction);
    void ClearSelectFx();
    UseRef<FxInstance> selectFx;

private:
    bool PressChip(AreaInfo& cell);
    bool CanFireByTap(const Chip* chip) const;
    void FireSpecialChip(Chip& chip);
    bool CanSwapToward(const Chip* chip, Direction direction) const;
    bool TrySetSwapPair(const Chip* chip, Direction direction);

    StageScene& stage_;
};
