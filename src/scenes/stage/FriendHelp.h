// What the friend whom the player took along does for the play: at its start, every few turns, and when it would be
// lost.
#pragma once
#include "engine/scene/Sequence.h"
#include <string>
#include <vector>

class StageScene;

class FriendHelp {
public:
    explicit FriendHelp(StageScene& stage) : stage_(stage) {}

    Sequence HelpAtStart();

    // ---- Every few turns: decided with the move, done once the board rests ----
    void DecideForTurn();
    void CancelTurn() { turnNames_.clear(); }
    bool HelpsThisTurn() const { return !turnNames_.empty(); }
    Sequence HelpThisTurn();

    // ---- Chips that found no cell: tried again after the next move or booster ----
    void RetryLateChips() { areLateChipsDue_ = !lateChips_.empty(); }
    bool AreLateChipsDue() const { return areLateChipsDue_; }
    Sequence PlaceLateChips();

    // ---- The turns have run out, or no move is left ----
    bool DecideToSave(); // With turns once in a play, with chips once in a turn.
    Sequence Save();

private:
    using Names = std::vector<std::string>; // Of chips, or of colours.
    Sequence ShowSkill();
    Sequence RaiseScore(int percent);
    Sequence PlaceChips(Names names, bool isShown);
    Sequence RemoveFruit(Names names);

    StageScene& stage_;
    Names turnNames_, lateChips_, savingMatches_;
    int savingTurns_ = 0;
    bool areLateChipsDue_ = false, hasGivenTurns_ = false, hasTurnHelped_ = false;
};
