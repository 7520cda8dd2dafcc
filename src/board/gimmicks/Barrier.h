// How a wall between two cells looks.
#pragma once
#include "board/views/DimColors.h"
#include "engine/scene/Component.h"
#include "util/Elements.h"

namespace Table {
struct tb_IngameObject;
}

class Barrier : public Component {
public:
    BarrierKind kind = BarrierKind::None;

    void Init(BarrierKind kind, Direction side, const Table::tb_IngameObject* row);
    void Break();
    void SetDim(bool dim);

private:
    // Set by Init, which has to come before Break, since Break takes the effect from this row.
    const Table::tb_IngameObject* row_ = nullptr;
    DimColors colors_;
    DESCRIBE(Barrier, Component)
};
