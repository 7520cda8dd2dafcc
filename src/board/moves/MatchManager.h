// Finds matches, and moves that make matches.
#pragma once
#include "board/moves/HintManager.h"
#include "board/moves/MatchGroupInfo.h"
#include "util/ChipElement.h"
#include <optional>

class MatchManager {
public:
    // ---- Matches ----
    // True if both chips match. With checkDamage, a chip that is hit already doesn't.
    static bool IsMatchAble(const AreaInfo& base, const AreaInfo& side, bool checkDamage);
    std::optional<MatchGroupInfo> FindMatchAt(AreaInfo& cell);
    bool IsSwapMatch(AreaInfo& cell); // True if a chip that was just moved there may stay.
    std::vector<MatchGroupInfo>& GetFoundGroups() { return foundGroups_; } // Filled by the board in each pass.

    // The sights, sounds and points of a match that counts.
    static void PlaySpecialMatchGather(const MatchGroupInfo& group);
    static void PlayMatchSound(const MatchGroupInfo& group);
    static void AddMatchScore(const MatchGroupInfo& group);

    // ---- Possible moves ----
    std::vector<HintInfo> FindMoves(); // All of the board, in the order of its cells.
    void BuildHints(); // Takes the moves that the stage recommends; if none is left, the best of the board.
    void StartHints();
    void StopHints(bool rebuild);
    bool StopHintsForChip(const Chip* chip); // False if the shown hint has no such chip.
    void ClearHints() { hints_.Clear(); }
    int GetHintCount() const { return hints_.GetCount(); }
    HintManager& GetHintManager() { return hints_; }

private:
    // The chips that match round a cell, without the cell itself.
    struct Shape {
        std::vector<AreaInfo*> row, column;
        std::vector<AreaInfo*> square; // With the cell itself. Empty if a better shape was found.
        ChipElement pattern = ChipElement::Invalid;

        bool IsMatch() const { return row.size() >= 2 || column.size() >= 2 || !square.empty(); }
        // Calls back for each cell of the match, for some of them twice.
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
