/*
 * Lets one chip stand in several cells and keeps the list of them until it breaks. Register places
 * the chip through CoverCells and ties the cleanup to the end of its break, where OnBroken empties
 * the cells and lets gravity start in them.
 */
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/map/CellLayerInfo.h"
#include "board/moves/GravityManager.h"

void MultiCellBlockHandler::Register(Chip* chip) {
    MultiCellBlockUnit& unit = units_[chip];
    const auto* size = dynamic_cast<const SizedLayerInfo*>(chip->layerInfo.get());
    if (!size) return;
    unit.cells = CoverCells(chip, size->width, size->height);
    Board* board = Board::GetInstance();
    chip->onBreakEnd = {board, [this, chip] { OnBroken(chip); }};
    // A release without a break only drops the entry; the cells aren't emptied here.
    chip->AddReleaseCallback({board, [this](Chip* gone) { units_.erase(gone); }});
}

const MultiCellBlockUnit* MultiCellBlockHandler::GetUnit(const Chip* chip) const {
    const auto found = units_.find(chip);
    return found == units_.end() ? nullptr : &found->second;
}

std::vector<Ref<AreaInfo>> MultiCellBlockHandler::CoverCells(Chip* chip, int width, int height) {
    std::vector<Ref<AreaInfo>> cells;
    for (int i = 0; i < width; ++i)
        for (int k = 0; k < height; ++k) {
            AreaInfo* cell = AreaInfoManager::GetArea(chip->cellPoint.x + i, chip->cellPoint.y + k);
            if (!cell) return {};
            cells.push_back(cell);
        }
    // A width or height of 0 gives no cells, and front() and back() need at least one.
    if (cells.empty()) return {};
    for (const Ref<AreaInfo>& cell : cells) AreaInfoManager::SetChipAt(cell->point.x, cell->point.y, chip);
    // The first cell is the upper left and the last the lower right, so the mean of their centres
    // is the middle of the block.
    chip->SnapToPosition((cells.front()->centre + cells.back()->centre) / 2);
    chip->cellSize = {width, height};
    // Only square blocks are scaled: 2 by 2 gives 1, and 3 by 3 gives 1.5.
    if (width == height) chip->GetObject()->SetLocalScale({float(width) * 0.5f, float(width) * 0.5f, 1});
    return cells;
}

void MultiCellBlockHandler::OnBroken(Chip* chip) {
    // Takes the cells out first, so the loop doesn't depend on an entry that the release callback
    // may erase.
    const MultiCellBlockUnit unit = std::exchange(units_[chip], {});
    units_.erase(chip);
    for (const Ref<AreaInfo>& cell : unit.cells) {
        // The cell must be empty before its gravity start is queued.
        AreaInfoManager::SetChipAt(cell->point.x, cell->point.y, nullptr);
        GravityManager::EnqueueGravityStart(cell, GravityMoveType::All);
    }
}
