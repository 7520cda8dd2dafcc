// Paint tubes recolour some chips of other colours when they break.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"
#include <vector>

class AreaInfo;
class Chip;
class FxInstance;
namespace Table {
struct tb_IngameObject;
}

class TubeHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);
    bool IsCellReserved(const AreaInfo* cell) const; // True if paint flies there already.
    bool HasReservedCells() const { return !reservedCells_.empty(); }

private:
    using Row = const Table::tb_IngameObject*;
    void OnBroken(Chip* chip);
    void StartFlight(AreaInfo* from, AreaInfo* cell, Row tube, Row colour);
    Sequence Fly(Ref<AreaInfo> cell, UseRef<FxInstance> trail, Row tube, Row colour);
    static void Recolour(AreaInfo* cell, Row tube, Row colour);

    std::vector<Ref<AreaInfo>> reservedCells_;
};
