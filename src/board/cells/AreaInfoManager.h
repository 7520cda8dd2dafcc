// The grid of the board: all cells of the stage's map, and what is registered on them.
#pragma once
#include "board/cells/AreaInfo.h"
#include <map>
#include <memory>
#include <unordered_map>

struct ObjectActionGroup;

// The state of one edge or corner of a border.
enum class BorderMark { Invalid, Pass, Stop };

class AreaInfoManager {
public:
    // ---- Cells. Null outside the grid ----
    static int Width();
    static int Height();
    static AreaInfo* GetArea(int x, int y);
    static AreaInfo* GetArea(Point2 p) { return GetArea(p.x, p.y); }
    static Chip* GetChipAt(int x, int y);
    static void SetChipAt(int x, int y, Chip* chip); // Does nothing outside the grid.
    static void ForgetChip(const Chip* chip);        // Frees all cells that the chip occupies.
    static Slot* GetSlotAt(int x, int y);
    static bool HasSlotAt(int x, int y);
    static Vector3 GetGridCentre();
    static int CountOpenSides(const AreaInfo& cell); // Counts sides without a chip.
    // Column by column, each from its top.
    static std::span<const std::unique_ptr<AreaInfo>> AllCells();

    // ---- The grid of a stage ----
    static void CreateGrid(int width, int height);
    static void ApplyGravityDirection();
    static void SetAreaGravity(AreaInfo& cell, Direction gravity);
    static void CreateSlotView(AreaInfo& cell);
    static void CreateEmptySlotView(int x, int y); // Also makes those round the grid.

    // ---- Borders of the cells without a slot ----
    static void RefreshAllEmptySlots();
    static void RefreshEmptySlot(EmptySlot& view);
    static BorderMark ComputeSideEdge(Point2 p, Direction side);
    static BorderMark ComputeCornerEdge(Point2 p, Direction corner);
    static void RefreshEmptySlotVisibility(const Point4& rect);
    static void SetAllEmptySlotsVisible(bool visible);

    // ---- Cells that one object covers, by the id of its group ----
    static std::vector<AreaInfo*>* GetGroupCells(int groupId); // Null for an unknown group.
    static void RegisterGroupCell(int groupId, AreaInfo* cell);
    static AreaInfo* AddGroupCell(int groupId, int x, int y, Chip* chip);
    static void SetGroupCells(int groupId, std::vector<AreaInfo*> cells);
    static void RemoveGroup(int groupId);

    // ---- Chips by the cell they are registered at ----
    static void MoveChipRegistration(Chip* chip, int x, int y); // With a negative place, only removes the chip.
    static bool RemoveDuplicateChips();                         // True if a cell held several chips.

    // ---- Cells that were filled at random, where items may be placed ----
    static void AddRandomFillCell(AreaInfo* cell);
    static void RemoveRandomFillCell(const AreaInfo* cell);
    static bool HasRandomFillCells();
    static void RefillRandomFillCells();
    static std::vector<AreaInfo*> CollectWeightedFillCells(int minimum);
    static void CollectEmptyAndNormalCells(std::vector<AreaInfo*>& normal, std::vector<AreaInfo*>& empty);
    static std::vector<AreaInfo*> CollectFillableCells(const Point4& rect, bool chipsOnly);
    static std::vector<AreaInfo*> ReleaseRandomFillChipsInRect(const Point4& rect);

    // ---- Waves and glow ----
    static bool IsAnyAreaWaveRunning();
    static void OnAreaWaveChanged(bool running, AreaInfo* cell); // Called by the cell.
    static void StopAllAreaWaves();
    static bool AddGlowCell(AreaInfo* cell);
    static void StartSlotGlow(const ObjectActionGroup& group);

private:
    Sequence SlotGlowSequence(float wait);

    int width_ = 0, height_ = 0;
    std::vector<std::unique_ptr<AreaInfo>> grid_; // The cell (x, y) is at x * height + y.
    std::unordered_map<int, std::vector<AreaInfo*>> groupCells_;
    std::map<int64_t, Ref<EmptySlot>> emptySlots_;
    std::map<int64_t, std::vector<Ref<Chip>>> chipsByCell_;
    std::vector<AreaInfo*> randomFillCells_, wavingCells_, glowCells_;
    std::vector<std::vector<AreaInfo*>> glowBatches_;
    SequenceRef glow_;
};
