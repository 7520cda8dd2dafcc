// Finds matches, and the moves that would make some.
#pragma once
#include "board/HintManager.h"
#include "board/MatchGroupInfo.h"
#include "util/ChipElement.h"
#include <optional>

class MatchManager {
public:
    // ---- Matches ----
    // Whether the side cell's chip matches that of the base cell. checkDamage: not if it is hit already.
    static bool IsMatchAble(const AreaInfo& base, const AreaInfo& side, bool checkDamage);
    std::optional<MatchGroupInfo> FindMatchAt(AreaInfo& cell);
    bool IsSwapMatch(AreaInfo& cell); // whether a chip that was just moved there may stay
    std::vector<MatchGroupInfo>& GetFoundGroups() { return foundGroups_; } // of the current pass, by the stage

    // What is seen, heard and earned of a match that is taken.
    static void PlaySpecialMatchGather(const MatchGroupInfo& group);
    static void PlayMatchSound(const MatchGroupInfo& group);
    static void AddMatchScore(const MatchGroupInfo& group);

    // ---- Possible moves ----
    std::vector<HintInfo> FindMoves(); // all of the board, in the order of its cells
    void BuildHints();                 // anew: those that the stage recommends, or else the best of the board
    void StartHints(bool isRecommended);
    void StopHints(bool rebuild);
    bool StopHintsForChip(const Chip* chip); // false: it is in none that is shown
    void ClearHints() { hints_.Clear(); }
    int GetHintCount() const { return hints_.GetCount(); }
    HintManager& GetHintManager() { return hints_; }

private:
    // What matches round a cell, without the cell itself.
    struct Shape {
        std::vector<AreaInfo*> row, column;
        std::vector<AreaInfo*> square; // with the cell; none: there is no square, or something better
        ChipElement pattern = ChipElement::Invalid;

        bool IsMatch() const { return row.size() >= 2 || column.size() >= 2 || !square.empty(); }
        // Calls back for each cell of the match, for some twice.
        template <class Function> void ForEachCell(AreaInfo& cell, Function use) const;
    };
    const Shape& FindShape(AreaInfo& cell, bool checkDamageInSquare);
    void FindSquare(AreaInfo& cell, bool checkDamage);

    std::vector<HintInfo> FindRecommendedMoves();
    void TryMove(AreaInfo& cell, Direction direction, HintKind kind, std::vector<HintInfo>& moves);

    std::vector<MatchGroupInfo> foundGroups_;
    Shape shape_;
    HintManager hints_;
};
