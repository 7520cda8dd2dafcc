/*
 * Turns the record of one cell into real objects: Apply puts the cover layer down first, then lawn
 * or a cover block, then the chip, and last the walls. A big block takes a path of its own,
 * because one chip has to stand for several cells and sit in the middle of them. ApplyCovers is a
 * separate pass that has to wait until Apply has run for the cells of the board.
 */
#include "board/map/CellSetup.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/moves/GenerateChipManager.h"
#include "engine/base/Log.h"

LayerInfoRef CellSetup::GetLayerByElement(ChipElement wanted) const {
    for (const LayerInfoRef& layer : layers)
        if (layer->element == wanted) return layer;
    return nullptr;
}

void CellSetup::Apply() const {
    AreaInfo* cell = AreaInfoManager::GetArea(x, y);
    if (!cell || !cell->hasSlot) return;
    if (ChipTypeRule::IsFogOrDarkCloud(coverLayer)) GimmickManager::GetCoverLayerHandler().Register(coverLayer, cell);

    if (!ChipTypeRule::IsEverlasting(element)) {
        const auto cover = GetLayerOfType<ObjectLayerInfo>();
        // Lawn wins over a cover: a painted cell gets no cover block, even if it has such a layer.
        if (isPainted)
            cell->TryPaintSlot(PaintBy::Map);
        else if (cover && !cell->HasCoverBlock())
            GimmickManager::GetCoverBlockHandler().RegisterCover(cell, cover->element, cover->level);
    }

    if (const auto layer = GetLayerOfType<BigBlockLayerInfo>()) CreateBigBlock(*cell, layer);
    using enum IngameObjectType;
    // BigBlock isn't listed, since CreateBigBlock has already made that chip and a second one
    // would land on the same cell.
    if (ChipTypeRule::IsOneOf(category, {Normal, SpecialChip, Block, BrushChip}))
        GimmickManager::RegisterChip(*this, Board::GetGenerateChipManager().CreateMapChip(*this));

    SceneObject* parent = cell->slot ? cell->slot->GetObject() : nullptr;
    for (const PanelCoverInfo& panel : panels)
        GimmickManager::GetBarrierHandler().AddWall(x, y, panel.side, panel.kind, parent);
}

void CellSetup::ApplyCovers() const {
    GimmickManager::RegisterCellCovers(*this);
}

// Makes one chip on all cells that it covers.
void CellSetup::CreateBigBlock(AreaInfo& cell, const std::shared_ptr<const BigBlockLayerInfo>& layer) const {
    // The table grades duck boxes by area: one of 2 x 2 cells looks for grade 4, whatever its
    // level.
    const int grade = layer->element == ChipElement::DuckBox ? layer->width * layer->height : layer->level;
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(layer->element, grade);
    Chip* block = Board::GetGenerateChipManager().CreateChipInArea(cell, row, true, layer);
    if (!block) return;
    block->cellGroupId = block->Id();
    AreaInfoManager::RegisterGroupCell(block->cellGroupId, &cell);
    const AreaInfo* last = &cell;
    for (int i = 0; i < layer->width; ++i)
        for (int k = 0; k < layer->height; ++k) {
            if (i == 0 && k == 0) continue;
            if (const AreaInfo* joined = AreaInfoManager::AddGroupCell(block->cellGroupId, x + i, y + k, block))
                last = joined;
            else
                Log::Error("the block at ({}, {}) reaches beyond the board at ({}, {})", x, y, x + i, y + k);
        }
    // The loop ends at the far corner, so a 2 x 2 block at (3, 4) is centred between (3, 4) and
    // (4, 5).
    block->SnapToPosition((cell.centre + last->centre) * 0.5f);
}
