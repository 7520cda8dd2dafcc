// Decides which chips come onto the board, and makes them.
//
// Fruits avoid matches on arrival as long as the combo is low, and copy a neighbour's colour more often the longer it
// runs. What else comes follows the supply points of the map, within its limits.
#pragma once
#include "board/AreaInfo.h"
#include "board/ChipAbstract.h"
#include "stage/StageBuilder.h"

class CoverContainer;
namespace Table {
struct tb_IngameBalance;
}

class GenerateChipMgr {
public:
    void ResetForStage();   // colours, limits and supply points of the stage that was built
    void FillStageColors(); // with the basic ones, up to the number that the fever wants
    const std::vector<ChipElement>& GetStageColors() const { return stageColors_; }

    // ---- Making chips. None: there is no such row, or it is no chip ----
    ChipAbstract* CreateChip(int x, int y, ObjectRow row, bool place, const LayerInfoRef& layer = {});
    ChipAbstract* CreateChipInArea(AreaInfo& cell, ObjectRow row, bool place, const LayerInfoRef& layer = {}) {
        return CreateChip(cell.GetX(), cell.GetY(), row, place, layer);
    }
    ChipAbstract* CreateChipByElement(AreaInfo& cell, ChipElement element, int grade, const LayerInfoRef& layer = {});
    ChipAbstract* CreateMapChip(const CellSetup& setup);
    // For gravity: from the supply point at the entry, or none; then a fruit.
    ChipAbstract* CreateSupplyChip(AreaInfo& entry, AreaInfo& target);
    ChipAbstract* CreateBalancedChip(AreaInfo& target);
    ChipAbstract* CreateStartChip(AreaInfo& cell) { return CreateReplacementChip(cell); }
    ChipAbstract* CreateReplacementChip(AreaInfo& cell);
    // Calls back once its life is gone.
    CoverContainer* CreateCoverContainer(AreaInfo& cell, ObjectRow row, const Delegate<void(CoverContainer*)>& gone,
                                         bool keepDirection = false);

    // ---- Limits ----
    void CountGenerated(ChipElement element);
    void UncountGenerated(ChipElement element, bool ofMissionToo);
    void RemoveMissionSupply(ChipElement element); // its mission is complete

private:
    struct Choice { // what a supply point brings next
        const SupplyItem* item = nullptr;
        ChipElement element = ChipElement::Invalid;
    };
    struct Count {
        int made = 0;
        int limit = 0; // 0: none
    };

    bool IsUnderRegenLimit(ChipElement element) const;
    bool IsUnderMissionLimit(ChipElement element) const;
    ChipElement PickRegenColor() const;
    ChipElement PickRandomPotion() const;
    ChipElement PickNeighbourColor(AreaInfo& cell, int chance);
    ChipElement PickNoMatchColor(AreaInfo& cell);
    ChipElement PickAnyColor() const;
    bool WouldMatch(AreaInfo& cell, AreaInfo& neighbour, Direction direction) const;
    ChipAbstract* CreateFromSequence(SupplyPoint& point, AreaInfo& target);
    ChipAbstract* CreateFromRandom(SupplyPoint& point, AreaInfo& target);
    ChipAbstract* CreateSupplied(const SupplyItem& item, ChipElement element, AreaInfo& target);
    void OnChipReleased(ChipAbstract* chip);

    std::vector<ChipElement> stageColors_;
    std::vector<ChipElement> sameColorRun_; // the last ones, while they are all alike
    std::map<ChipElement, int> regenLimits_, regenCounts_, missionRegenCounts_;
    std::map<int64_t, SupplyPoint> supplyPoints_; // by cell
    const Table::tb_IngameBalance* balance_ = nullptr;
    int strictAvoidChance_ = 0; // in thousandths
    int avoidComboLimit_ = 0;   // up to which combo new fruits avoid matches
    bool regenColorFallback_ = false;
};
