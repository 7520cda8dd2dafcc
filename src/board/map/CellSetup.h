// The objects that the map puts on one cell of the board.
#pragma once
#include "board/map/CellLayerInfo.h"
#include "rules/stages/StageMap.h"
#include "util/ChipElement.h"
#include <optional>

class AreaInfo;

struct PanelCoverInfo { // A wall on one side of the cell.
    Direction side;
    BarrierKind kind;
};

struct CurtainCoverInfo { // All cells of one sequence number share a curtain.
    int sequence, width, height;
    ChipElement conditionElement; // The curtain opens after this many of these.
    int conditionCount;
};

struct HiddenCoverInfo { // A picture below the tiles.
    ChipElement element;
    int sequence, width, height;
};

struct CellSetup {
    int x = 0, y = 0;

    // ---- The object ----
    IngameObjectType category = IngameObjectType::Invalid;
    ChipElement element = ChipElement::Invalid; // Empty: the cell starts without a chip.
    int level = 0;
    int groupId = 0;
    SideMask recommend = SideMask::Invalid; // First moves that the stage recommends.

    // ---- The cell ----
    bool isSwitchedOff = false, isWall = false, isWall2 = false;
    bool isPainted = false;                        // Lawn covers the cell from the start.
    ChipElement coverLayer = ChipElement::Invalid; // Fog or a dark cloud.
    std::vector<LayerInfoRef> layers;
    std::vector<PanelCoverInfo> panels;
    std::optional<CurtainCoverInfo> curtain;
    std::optional<HiddenCoverInfo> hidden;

    bool IsOpenCell() const { return !isSwitchedOff && !isWall && !isWall2; }
    // True if any fruit may come here.
    bool IsRandomCell() const { return category == IngameObjectType::Invalid && element != ChipElement::Empty; }
    LayerInfoRef GetLayerByElement(ChipElement wanted) const;
    // The first layer of this type. Null if there is none.
    template <class T> std::shared_ptr<const T> GetLayerOfType() const {
        for (const LayerInfoRef& layer : layers)
            if (auto found = std::dynamic_pointer_cast<const T>(layer)) return found;
        return nullptr;
    }

    void Apply() const;       // Puts its objects onto the board. Does nothing without a slot.
    void ApplyCovers() const; // Creates curtains and hidden pictures, once all other objects exist.

private:
    void CreateBigBlock(AreaInfo& cell, const std::shared_ptr<const BigBlockLayerInfo>& layer) const;
};
