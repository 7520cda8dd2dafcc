// The prism takes all chips of one colour: that of the chip it was swapped with, or the one of which there are most.
// Swapped with another special chip, it first turns them into such ones. The colour booster works the same way.
#pragma once
#include "board/special/DamageTarget.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/scene/Sequence.h"
#include <memory>

class AreaInfo;
namespace Table {
struct tb_IngameObject;
struct tb_IngameSpecialChipMatch;
}

class PrismEffect {
public:
    using ObjectRow = const Table::tb_IngameObject*;
    using MatchRow = const Table::tb_IngameSpecialChipMatch*;
    struct Hits {
        std::vector<UseRef<Chip>> chips;
        DamageTargets targets;
        std::vector<PrismSplashTarget> splashes; // Hits of the chips beside the prism.
    };

    // ---- Colours. The prisms of one turn take different ones ----
    ObjectRow ChooseTargetColour() const; // Null if no colour is left.
    void ExcludeColour(ChipElement element) { excludedColours_.push_back(element); }
    void ResetTurn();

    static bool IsPrismTargetable(const AreaInfo& cell); // True if a prism could take the chip there.
    bool IsPrismTargetCell(Point2 cell) const;           // True if a prism is about to hit there.

    Hits BuildDamageTargets(Chip& prism, const Table::tb_IngameSpecialChipMatch& row, bool onBoard);
    Sequence PlaySequence(UseRef<Chip> prism, MatchRow row, Hits hits, Action onFinished, bool onBoard);

    // ---- The colour booster, used on a cell ----
    Hits BuildBoosterTargets(const AreaInfo& cell);
    Sequence PlayBoosterSequence(UseRef<Chip> tapped, Hits hits, Vector3 start);

private:
    using Cells = std::vector<Point2>;
    struct Flight;

    std::shared_ptr<const Cells> Reserve(const Hits& hits, const Chip* prism);
    static Sequence FlyTrails(std::shared_ptr<Flight> flight);

    std::vector<ChipElement> excludedColours_;
    std::vector<std::weak_ptr<const Cells>> reservedCells_; // Each list is owned by the sequence that works there.
};
