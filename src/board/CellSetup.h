// What the map puts on one cell of the board.
#pragma once
#include "board/CellLayerInfo.h"
#include "rules/stages/StageMap.h"
#include "util/ChipElement.h"
#include <optional>

class AreaInfo;

struct PanelCoverInfo { // a wall on one side
    Direction side;
    BarrierKind kind;
};

struct CurtainCoverInfo { // one curtain for all cells of a sequence number
    int sequence, width, height;
    ChipElement conditionElement; // what opens it, and how many of them
    int conditionCount;
};

struct HiddenCoverInfo { // a picture below the tiles
    ChipElement element;
    int sequence, width, height;
};

struct CellSetup {
    int x = 0, y = 0;

    // ---- The object ----
    IngameObjectType category = IngameObjectType::Invalid;
    ChipElement element = ChipElement::Invalid; // Empty: the cell starts without a chip
    int level = 0;
    int groupId = 0;
    SideMask recommend = SideMask::Invalid; // the first moves that the stage recommends

    // ---- The cell ----
    bool isSwitchedOff = false, isWall = false, isWall2 = false;
    bool isPainted = false;                        // begins under the rug
    ChipElement coverLayer = ChipElement::Invalid; // fog or cloud
    std::vector<LayerInfoRef> layers;
    std::vector<PanelCoverInfo> panels;
    std::optional<CurtainCoverInfo> curtain;
    std::optional<HiddenCoverInfo> hidden;

    bool IsOpenCell() const { return !isSwitchedOff && !isWall && !isWall2; }
    bool IsRandomCell() const { // any fruit comes here
        return category == IngameObjectType::Invalid && element != ChipElement::Empty;
    }
    LayerInfoRef GetLayerByElement(ChipElement wanted) const;
    template <class T> std::shared_ptr<const T> GetLayerOfType() const { // the first; none: the cell has none such
        for (const LayerInfoRef& layer : layers)
            if (auto found = std::dynamic_pointer_cast<const T>(layer)) return found;
        return nullptr;
    }

    void Apply() const;       // its objects, onto the board's cell; nothing where that has no slot
    void ApplyCovers() const; // curtains and hidden pictures, once all objects stand

private:
    void CreateBigBlock(AreaInfo& cell, const std::shared_ptr<const BigBlockLayerInfo>& layer) const;
};
