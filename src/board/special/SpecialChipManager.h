// The targets of kites and rockets: the objects that a goal or a gimmick waits for, and how many flights are on their
// way to each, so that none is wasted. Also the blow of a kite chip, and the kites that it sends out.
#pragma once
#include "board/Hold.h"
#include "board/special/DamageTarget.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"
#include "util/ChipElement.h"

class AreaInfo;
namespace Table {
struct tb_IngameSpecialChipMatch;
}

class SpecialChipManager {
public:
    HoldList kites; // Kites in the air, or about to leave.
    bool HasActiveFx() const { return !kites.IsEmpty(); }
    void ResetTurnState();

    // ---- Targets on the board. Removing what isn't listed does nothing ----
    void RebuildTargets();                        // Finds everything that is still open.
    void CollectTargetsForChip(const Chip* chip); // Called for each new chip: something may wait for its kind.
    void RemoveChipFromTargets(const Chip* chip);
    void RemoveGroupTarget(const Chip* chip); // Called for a container or a group that is done.
    void RemoveBoundChip(const Chip* chip);
    void RemovePaintTarget(const AreaInfo* cell);
    void RemoveSlotCoverTarget(const AreaInfo* cell);
    void RemoveCoverTarget(const AreaInfo* cell);

    // ---- Flights on their way. A chip takes as many as it has lives, containers any number ----
    bool ReserveChip(const Chip* chip);
    void ReserveCell(const AreaInfo* cell);
    void ReleaseChipReservation(const Chip* chip);
    void ReleaseCellReservation(const AreaInfo* cell);
    bool IsChipReserved(const Chip* chip) const;     // Also true for chips that the blow of a kite chip hits.
    bool IsCellReserved(const AreaInfo* cell) const; // Also true if the chip on it is reserved.

    // ---- The next target. It is reserved; null if nothing is left to hit ----
    AreaInfo* PickRocketTarget(const Chip* source); // The source is null if it has gone already.
    AreaInfo* PickKiteRetarget(const Chip* kite, ChipElement carried);

    // ---- Questions about a cell ----
    static bool IsMissionTargetCell(ChipElement element, const AreaInfo* cell);
    // 1 if a goal or a gimmick waits for it. Strict: lawn counts only for kites that carry it.
    int GetMissionRelevance(const AreaInfo* cell, bool strict = false) const;
    static bool IsRocketAvoidedCell(const AreaInfo* cell, ChipElement carried = ChipElement::Invalid);
    static std::vector<AreaInfo*> GetDiamondArea(Point2 center, int radius);

    // ---- The kite chip ----
    struct KiteBlast {
        DamageTargets targets;              // The cells around it.
        std::vector<Ref<AreaInfo>> flights; // One kite flies to each.
    };
    bool carriesPaint = false; // True while the kites that look for targets carry paint.
    KiteBlast PrepareKiteBlast(Chip& chip, const Table::tb_IngameSpecialChipMatch& row, bool onBoard);
    Sequence RunKiteBlast(UseRef<Chip> chip, const Table::tb_IngameSpecialChipMatch* row,
                          std::vector<Ref<AreaInfo>> flights, Action onFinished, bool onBoard);
    void LaunchKite(AreaInfo* origin, AreaInfo& target, const Table::tb_IngameSpecialChipMatch& row, float flightTime);

private:
    using Chips = std::vector<UseRef<Chip>>;
    using Cells = std::vector<Ref<AreaInfo>>;
    template <class Handle> struct Flights { // Only a few at a time, so that a list is quick enough.
        std::vector<std::pair<Handle, int>> counts;

        int Count(const auto* target) const {
            const auto found = std::ranges::find(counts, target, TargetOf);
            return found == counts.end() ? 0 : found->second;
        }
        void Add(const auto* target) {
            const auto found = std::ranges::find(counts, target, TargetOf);
            if (found == counts.end())
                counts.emplace_back(target, 1);
            else
                ++found->second;
        }
        void Remove(const auto* target) {
            const auto found = std::ranges::find(counts, target, TargetOf);
            if (found != counts.end() && --found->second == 0) counts.erase(found);
        }
        static const auto* TargetOf(const std::pair<Handle, int>& entry) { return entry.first.Get(); }
    };

    void CollectBoardTargets(ChipElement element);
    void RegisterTarget(ChipElement element, const AreaInfo& cell);

    AreaInfo* PickTarget(const Chip* kite);
    AreaInfo* Take(Chip* chip); // Reserves the chip for one more flight. Returns the cell of the chip to fly to.
    AreaInfo* Take(AreaInfo* cell);
    bool IsFree(const Chip* chip) const; // True if one more flight may end on it.
    bool IsFree(const AreaInfo* cell) const { return reservedCells_.Count(cell) == 0 && !IsCleared(cell); }
    bool IsCleared(const AreaInfo* cell) const; // True if the running blow leaves nothing there.
    bool IsOpen(const Chip& chip) const;
    static int GetFlightLimit(const Chip& chip);

    AreaInfo* FindCoverLayerTarget() { return FindCoverLayerTargetOf(ChipElement::All); }
    AreaInfo* FindCoverLayerTargetOf(ChipElement element); // Finds such things under covers.
    AreaInfo* FindMagnetTarget();
    AreaInfo* FindMagnetPathTarget(const Chip& north, const Chip& south);
    AreaInfo* FindBoundMergeTarget() { return FindBoundIn(boundMergePieces_); }
    AreaInfo* FindMergeKeyPathTarget();
    AreaInfo* FindBoundChipTarget() { return FindBoundIn(boundChips_); }
    AreaInfo* FindBoundIn(Chips& chips);
    AreaInfo* FindMissionChipTarget();
    AreaInfo* FindHiddenPictureTarget();
    AreaInfo* FindCoverBlockTarget();
    AreaInfo* FindPaintTarget();
    AreaInfo* FindSlotTarget(Cells& cells, bool (*isOfKind)(const AreaInfo&), bool mayBeEmpty);
    Chip* PickWeakestGenerator(Chip* chip) const;
    Chip* RedirectKnotTarget(Chip* knot) const;

    AreaInfo* PickFallbackTarget(const Chip* kite);
    AreaInfo* ScanForMissionElement(const Chip* kite, ChipElement element);
    AreaInfo* TakeIfWanted(ChipElement element, AreaInfo& cell, const Chip* kite);

    AreaInfo* PickTargetForCarriedSpecial(const Chip* kite, ChipElement carried);
    AreaInfo* PickBestLine(bool isColumn) const;
    AreaInfo* PickBestBombCentre() const;

    bool IsClearedByOneHit(const AreaInfo& cell) const;

    Chips missionChips_, magnetsN_, magnetsS_, iceBoundMagnets_, mergeKeys_, mergeDoors_, boundMergePieces_,
        boundChips_;
    Cells paintCells_, coverLayerCells_, coverBlockCells_, hiddenPictureCells_;
    Point4 doors_; // The rectangle that holds all doors.
    Flights<UseRef<Chip>> reservedChips_;
    Flights<Ref<AreaInfo>> reservedCells_;
    Chips blastChips_; // Chips that the running blow hits.
    Cells blastClearedCells_;
};
