// The flights out of boxes, blocks and the like when they break: rockets, which hit a target, and new objects, which
// other chips turn into. No two launches of a turn choose the same chip; those that find none wait for one.
#pragma once
#include "board/Directions.h"
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"
#include <deque>

class FxInstance;
class SceneObject;
namespace Table {
struct tb_IngameObject;
}

class ChipLaunchManager {
public:
    using ObjectRow = const Table::tb_IngameObject*;

    // Without a start, it flies from the chip's cell.
    void LaunchFromChip(Chip& source, ChipElement element, SceneObject* start = nullptr);
    void ConvertChip(Chip& chip, ObjectRow row);

    // ---- Launches that found no chip ----
    bool HasDeferred() const { return !deferredByCell_.empty(); }
    ObjectRow TakeDeferredAt(Point2 cell); // For the chip that came there. Null if nothing waits.
    void EnqueueDeferred(ObjectRow row) { deferredQueue_.push_back(row); }
    void FlushDeferred(); // Gives them to any chips that are free by now.

    void ClearBusy() { busyChips_.clear(); } // Called at the end of each turn.
    void OnBoardRectChanged();

private:
    void LaunchConversion(const Chip& source, ObjectRow row, SceneObject* start);
    void LaunchRocket(const Chip& source, ObjectRow row);
    Sequence FlyConversion(ObjectRow source, ObjectRow row, UseRef<Chip> target, UseRef<FxInstance> trail);
    Sequence FlyRocket(ObjectRow source, UseRef<Chip> sender, Ref<AreaInfo> from, Ref<AreaInfo> aim,
                       UseRef<FxInstance> trail);

    Chip* FindRandomTarget(ObjectRow row) const;
    static bool CanConvert(const Chip& chip, ObjectRow row, bool mayFall);
    void Defer(ObjectRow row);
    bool IsWaitedFor(Point2 cell) const; // True if a launch waits for the next chip there.
    void MarkBusy(const Chip* chip);
    void ReleaseBusy(const Chip* chip);
    bool IsBusy(const Chip* chip) const;

    std::vector<Point2> cellOrder_; // All cells in view, shuffled.
    size_t nextCell_ = 0;
    std::vector<UseRef<Chip>> busyChips_;
    std::vector<std::pair<Point2, ObjectRow>> deferredByCell_; // At most one for each cell.
    std::deque<ObjectRow> deferredQueue_;
};
