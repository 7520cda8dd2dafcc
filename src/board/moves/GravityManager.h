// Lets chips fall and slide into the cells that were emptied, and brings new ones onto the board.
//
// A column (or a row, when gravity runs sideways) is queued by its start, the slot furthest up. The fall pass fills
// each queued column from its lower end; the slide pass then fills from the side what no fall can reach. Both can also
// run as a trial, which only finds out whether anything would move. It is the same code, so a board at rest is truly at
// rest.
#pragma once
#include "board/cells/DropPath.h"
#include <map>

// The queues that a start goes to; one bit each.
enum class GravityMoveType { None = 0, Drop = 1, Slide = 2, All = 3 };

class GravityManager {
public:
    // Queues the start of the cell's column. resetMotion: the chips above begin their fall again. requireIdle: only if
    // the cell has a chip that does nothing.
    static void EnqueueGravityStart(AreaInfo* cell, GravityMoveType flags, bool resetMotion = false,
                                    bool requireIdle = false);
    static void EnqueueGravityStartAt(int x, int y, GravityMoveType flags);
    static void EnqueueAllGravityStarts();
    static void ClearQueues();

    static void RunGravityUntilStable();
    static int RunDrops();   // Returns the number of moves.
    static bool RunSlides(); // True if a chip slid.
    static bool HasPendingDrop();
    static bool HasPendingSlide();
    static bool HasOpenCellBesideFallableChip();
    static bool CanChipFall(const Chip* chip);

    // ---- Where new chips come in: after the gravity turned, or the seen part of the board moved ----
    static void BuildDropPaths();
    static void ResetAllDropPaths();
    const std::vector<DropPath>& GetDropPaths() const { return dropPaths_; }

private:
    using Keys = std::vector<int64_t>;
    struct Pass { // One pass over a queue.
        bool isTrial = false;
        int moves = 0;
        bool wouldMove = false, hasBlockMoved = false;
        std::vector<const Chip*> slidChips; // Each chip slides at most once in a pass.
        Keys retryKeys;                     // Columns that wait for another chip.
    };
    enum class SideResult { NoSlide, Retry, Slide };

    void FallInColumn(AreaInfo& start, Pass& pass);
    void SlideFromColumn(int64_t key, Pass& pass);
    SideResult TestSlide(AreaInfo& from, AreaInfo& target, Direction side, const Pass& pass) const;
    void MoveBigBlock(Chip& block, Pass& pass);
    bool GenerateChipAt(AreaInfo& entry, AreaInfo& target);
    void EnqueueSideSlideStarts(AreaInfo* a, AreaInfo* b);
    DropPath* FindDropPathAt(const AreaInfo& entry);

    Keys dropQueue_, slideQueue_;
    std::vector<DropPath> dropPaths_;
    std::map<Direction, Keys> extraStarts_; // Slots below a "Wall2": nothing comes in there, but their chips may fall.
};
