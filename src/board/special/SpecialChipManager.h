// What kites and rockets aim at: the objects that a goal or a gimmick waits for, and how many flights are on their way
// to each, so that none is wasted. Also the blow of a kite chip, and the kites that it sends out.
#pragma once
#include "board/Hold.h"
#include "board/special/DamageTarget.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"
#include "util/ChipElement.h"
#include <span>

class AreaInfo;
namespace Table {
struct tb_IngameSpecialChipMatch;
}

class SpecialChipManager {
public:
    HoldList kites; // in the air, or about to leave
    bool HasActiveFx() const { return !kites.IsEmpty(); }
    void ResetTurnState();

    // ---- Standing targets. Removing what isn't listed does nothing ----
    void RebuildTargets();                        // from the board, for all that is still open
    void CollectTargetsForChip(const Chip* chip); // new on the board: perhaps something waits for its element
    void RemoveChipFromTargets(const Chip* chip); // it leaves the board
    void RemoveGroupTarget(const Chip* chip);     // a container or a group that is done
    void RemoveBoundChip(const Chip* chip);       // its bind has gone
    void RemovePaintTarget(const AreaInfo* cell);
    void RemoveSlotCoverTarget(const AreaInfo* cell);
    void RemoveCoverTarget(const AreaInfo* cell);

    // ---- Flights on their way. A chip takes as many as it has lives, containers any number ----
    bool ReserveChip(const Chip* chip);
    void ReserveCell(const AreaInfo* cell);
    void ReleaseChipReservation(const Chip* chip);
    void ReleaseCellReservation(const AreaInfo* cell);
    bool IsChipReserved(const Chip* chip) const;     // or in the blow of a kite chip that goes off
    bool IsCellReserved(const AreaInfo* cell) const; // or the chip on it

    // ---- One target more. What is answered is reserved; none: nothing is left to hit ----
    AreaInfo* PickRocketTarget(const Chip* source); // none: it has gone already
    AreaInfo* PickKiteRetarget(const Chip* kite, ChipElement carried);

    // ---- Questions about a cell ----
    static bool IsMissionTargetCell(ChipElement element, const AreaInfo* cell);
    // 1: a goal or a gimmick waits for it. Strict: carpet counts only for who carries it.
    int GetMissionRelevance(const AreaInfo* cell, bool strict = false) const;
    static bool IsRocketAvoidedCell(const AreaInfo* cell, ChipElement carried = ChipElement::Invalid);
    static std::vector<AreaInfo*> GetDiamondArea(Point2 center, int radius);

    // ---- The kite chip ----
    struct KiteBlast {
        DamageTargets targets;              // around it
        std::vector<Ref<AreaInfo>> flights; // one kite to each
    };
    bool carriesPaint = false; // the kites that look for targets now
    KiteBlast PrepareKiteBlast(Chip& chip, const Table::tb_IngameSpecialChipMatch& row, bool onBoard);
    Sequence RunKiteBlast(UseRef<Chip> chip, const Table::tb_IngameSpecialChipMatch* row,
                          std::vector<Ref<AreaInfo>> flights, Action onFinished, bool onBoard);
    void LaunchKite(AreaInfo* origin, AreaInfo& target, const Table::tb_IngameSpecialChipMatch& row, float flightTime);

private:
    using Chips = std::vector<UseRef<Chip>>;
    using Cells = std::vector<Ref<AreaInfo>>;
    template <class Handle> struct Flights { // a few at a time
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
    AreaInfo* Take(Chip* chip); // for one flight more; answers the cell of it to fly to
    AreaInfo* Take(AreaInfo* cell);
    bool IsFree(const Chip* chip) const; // and a flight may end on it
    bool IsFree(const AreaInfo* cell) const { return reservedCells_.Count(cell) == 0 && !IsCleared(cell); }
    bool IsCleared(const AreaInfo* cell) const; // by the running blast, which leaves nothing there
    bool IsOpen(const Chip& chip) const;
    static int GetFlightLimit(const Chip& chip);

    AreaInfo* FindCoverLayerTarget() { return FindCoverLayerTargetOf(ChipElement::All); }
    AreaInfo* FindCoverLayerTargetOf(ChipElement element); // that lies under it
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
    Point4 doors_; // the rectangle that holds all doors
    Flights<UseRef<Chip>> reservedChips_;
    Flights<Ref<AreaInfo>> reservedCells_;
    Chips blastChips_; // that the running blast hits
    Cells blastClearedCells_;
};
