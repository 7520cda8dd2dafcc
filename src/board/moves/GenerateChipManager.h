// Decides which chips come onto the board, and makes them.
//
// Fruits avoid matches on arrival as long as the combo is low, and copy a neighbour's colour more often the longer it
// runs. Everything else follows the supply points of the map, within its limits.
#pragma once
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/map/StageBuilder.h"

class CoverContainer;
namespace Table {
struct tb_IngameBalance;
}

class GenerateChipManager {
public:
    void ResetForStage();   // Takes colours, limits and supply points from the stage that was built.
    void FillStageColors(); // The bonus wants more colours: basic ones are added.
    const std::vector<ChipElement>& GetStageColors() const { return stageColors_; }

    // ---- Making chips. Null if the row is missing, or is no chip ----
    Chip* CreateChip(int x, int y, ObjectRow row, bool place, const LayerInfoRef& layer = {});
    Chip* CreateChipInArea(AreaInfo& cell, ObjectRow row, bool place, const LayerInfoRef& layer = {}) {
        return CreateChip(cell.GetX(), cell.GetY(), row, place, layer);
    }
    Chip* CreateChipByElement(AreaInfo& cell, ChipElement element, int grade, const LayerInfoRef& layer = {});
    Chip* CreateMapChip(const CellSetup& setup);
    // For gravity: first what the supply point at the entry brings; if that is nothing, a fruit.
    Chip* CreateSupplyChip(const AreaInfo& entry, AreaInfo& target);
    Chip* CreateBalancedChip(AreaInfo& target);
    Chip* CreateStartChip(AreaInfo& cell) { return CreateReplacementChip(cell); }
    Chip* CreateReplacementChip(AreaInfo& cell);
    // Calls back once its life is gone.
    CoverContainer* CreateCoverContainer(AreaInfo* cell, ObjectRow row, const Delegate<void(AreaInfo*)>& gone);

    // ---- Limits ----
    void CountGenerated(ChipElement element);
    void UncountGenerated(ChipElement element, bool ofMissionToo);
    void RemoveMissionSupply(ChipElement element); // The goal is done: no more of these come.

private:
    struct Choice {
        ChipElement element; // Invalid: nothing comes now.
        bool isUsedUp;       // No more are created, because the goal has all it needs.
    };
    using Counts = std::map<ChipElement, int>;

    bool IsUnderRegenLimit(ChipElement element) const;
    bool IsUnderMissionLimit(ChipElement element) const;
    Choice Choose(const SupplyItem& item) const;
    Chip* CreateFromSequence(SupplyPoint& point, AreaInfo& target);
    Chip* CreateFromRandom(SupplyPoint& point, AreaInfo& target);
    Chip* CreateSupplied(const SupplyItem& item, ChipElement element, AreaInfo& target);

    ChipElement PickRegenColor() const;
    ChipElement PickRandomPotion() const;
    ChipElement PickAnyColor() const;
    ChipElement PickNeighbourColor(const AreaInfo& cell, int chance) const;
    ChipElement PickNoMatchColor(const AreaInfo& cell) const;

    std::vector<ChipElement> stageColors_;
    std::vector<ChipElement> sameColorRun_; // The last fruits, while they are all alike.
    Counts regenLimits_, regenCounts_, missionRegenCounts_;
    std::map<int64_t, SupplyPoint> supplyPoints_; // By cell.
    const Table::tb_IngameBalance* balance_ = nullptr;
    int strictAvoidChance_ = 0; // In thousandths.
    int avoidComboLimit_ = 0;   // New fruits avoid matches up to this combo.
    bool regenColorFallback_ = false;
};
