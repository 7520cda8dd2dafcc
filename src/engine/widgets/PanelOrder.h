// Where a panel is drawn, and takes touches: on its own sorting layer and order, or those of its parent panel if they
// are higher.
#pragma once
#include "engine/widgets/Panel.h"

struct PanelOrder {
    int layer = 0, order = 0;
    static PanelOrder Of(const Panel& panel);
    auto operator<=>(const PanelOrder&) const = default;
};
