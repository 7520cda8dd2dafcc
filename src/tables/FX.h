// Effects by the names that boards and items use: which template shows each, and how it fits the screen.
#pragma once
#include "tables/Table.h"

// Scales set the size of the effect, multipliers that of its particles.
enum class FxResizeType : int { Invalid, CameraScale, CameraMultiplier, UIScale, UIMultiplier };
DESCRIBE_ENUM(FxResizeType, Invalid, CameraScale, CameraMultiplier, UIScale, UIMultiplier)

namespace Table {
struct tb_FX {
    std::string NameID, ResourceName;
    FxResizeType ResizeType = FxResizeType::Invalid;
    bool ResizeRecursive = false; // Scales all objects below it too.
    COLUMNS(tb_FX, NameID, ResourceName, ResizeType, ResizeRecursive)
};

struct FXTable : TableOf<&tb_FX::NameID> {
    const tb_FX* TryGetFxByNameId(std::string_view name) const { return Find(name); }
};
extern FXTable FX;
}
