// Finds matches, and the moves that would make some.
#pragma once
#include "board/HintManager.h"
#include "board/MatchGroupInfo.h"
#include <list>

class MatchManager {
public:
    // ---- Matches ----
    // Whether the side cell's chip matches that of the base cell. checkDamage: not if it is hit already.
    static bool IsMatchAble(const AreaInfo& base, const AreaInfo& side, bool checkDamage);
    std::optional<MatchGroupInfo> FindMatchAt(AreaInfo& cell);
    bool IsSwapMatch(AreaInfo& cell); // whether a chip that was just moved there may stay
    std::vector<MatchGroupInfo>& GetFoundGroups() { return foundGroups_; } // of the current pass, by the stage

    // What is seen and heard of a match that is taken.
    void PlaySpecialMatchGather(const MatchGroupInfo& group);
    static void PlayMatchSound(const MatchGroupInfo& group);
    static void AddMatchScore(const MatchGroupInfo& group);

    // ---- Possible moves ----
    void BuildHints();                 // anew: those that the stage recommends, or else the best of the board
    std::vector<HintInfo> FindMoves(); // all of the board
    void StartHints(bool isRecommended);
    void StopHints(bool rebuild);
    bool StopHintsForChip(ChipAbstract* chip); // false: it is in none
    void ClearHints() { hints_.Clear(); }
    int GetHintCount() const { return hints_.GetCount(); }
    HintManager& GetHintManager() { return hints_; }

private:
    struct Shape { // round one cell, which its runs don't contain
        std::vector<AreaInfo*> row, column;
        ChipElement pattern = ChipElement::Invalid;
        std::array<AreaInfo*, 4> square{};
    };
    static void CollectRun(AreaInfo& cell, Direction direction, std::vector<AreaInfo*>& run);
    const Shape& FindShape(AreaInfo& cell, bool checkDamageInSquares);
    void FindSquare(AreaInfo& cell, bool checkDamage);

    void BuildRecommendedHints();
    void SearchBoardHints();
    void TryHintMove(AreaInfo& cell, Direction direction, HintKind kind);
    std::optional<HintInfo> EvaluateHintAt(AreaInfo& cell, HintKind kind);

    std::vector<MatchGroupInfo> foundGroups_;
    Shape shape_;
    HintManager hints_;
};
