// The layers in which a camera draws, from back to front.
#pragma once
#include "engine/base/Log.h"
#include "engine/base/Reflect.h"

enum class SortingLayer {
    KeepOrder,
    Background,
    IngameSlot,
    IngameChip,
    IngameChipFx,
    Default,
    UI,
    UIFigure,
    UIFx,
    UI_2,
    UIFigure_2,
    UIFx_2,
    Top
};
DESCRIBE_ENUM(SortingLayer, KeepOrder, Background, IngameSlot, IngameChip, IngameChipFx, Default, UI, UIFigure, UIFx,
              UI_2, UIFigure_2, UIFx_2, Top)

// The layer of this name. An unknown one is logged and changes nothing.
inline SortingLayer FindSortingLayer(std::string_view name, SortingLayer present) {
    if (const auto found = ParseEnumStrictly<SortingLayer>(name)) return *found;
    Log::Warning("'{}' is none of the sorting layers; kept {}", name, EnumText(present));
    return present;
}
