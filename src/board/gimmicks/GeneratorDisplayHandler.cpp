/*
 * Places markers at the supply points that have a view, then passes turns of gravity and the end
 * of supply on to them. OnBoardBuilt fills the list that the other two walk through, so before it
 * they do nothing.
 */
#include "board/gimmicks/GeneratorDisplayHandler.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/map/StageBuilder.h"
#include "util/PoolManager.h"

void GeneratorDisplayHandler::OnBoardBuilt() {
    for (const auto& [key, point] : StageBuilder::GetSupplyPoints()) {
        if (point.view == SupplyViewType::None) continue;
        const AreaInfo* cell = AreaInfoManager::GetArea(CellKey::Unpack(key));
        if (!cell || !cell->slot) continue;
        for (const Direction side : FourSides) {
            // A point that supplies both down and left gets two markers on the same slot, and
            // gravity lights at most one of them at a time.
            if (!HasDirection(point.directions, side)) continue;
            SceneObject* object = PoolManager::SpawnAsset(
                AssetCategory::Object, point.view == SupplyViewType::Bad ? "GeneratorDisplayBad" : "GeneratorDisplay",
                cell->slot->GetObject());
            auto* display = object ? object->Get<GenDisplaySlot>() : nullptr;
            if (!display) continue;
            display->Init(cell->point, side);
            displays_.push_back(display);
        }
    }
}

void GeneratorDisplayHandler::RefreshAll() {
    for (const auto& display : displays_)
        if (display) display->Refresh();
}

void GeneratorDisplayHandler::DeactivateAll() {
    for (const auto& display : displays_)
        if (display) display->Deactivate();
}
