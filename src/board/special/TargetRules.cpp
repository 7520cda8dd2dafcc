/*
 * Decides whether a cell counts as a target for an element, and gathers the elements that curtains
 * and champagne bottles wait for. IsTargetOf first reads the chip, its order lock and the version
 * of the stage's map. A switch then gives special elements a test of their own, and the rest are
 * looked up in the object table.
 */
#include "board/special/TargetRules.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "rules/stages/IngameState.h"
#include "tables/IngameObject.h"

bool Targets::HasNewRules() {
    return IngameState::GetMapVersion() >= StageMapVersion::Version1;
}

bool Targets::IsTargetOf(ChipElement element, const AreaInfo* cell) {
    if (!cell) return false;
    const Chip* chip = cell->chip;
    // Invalid stands for a cell without a chip. The cases that read the chip after comparing the
    // kind rely on this: a match proves that there is a chip.
    const ChipElement kind = chip ? chip->record->Element : ChipElement::Invalid;
    const bool hasNewRules = HasNewRules();
    const bool isLocked = chip && GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(chip);
    const bool isLeftAlone = hasNewRules && isLocked; // Whatever is under a locked chip is spared as well.
    using enum ChipElement;
    switch (element) {
    case BlockPierrot: return kind == BlockPierrot || kind == BoxPierrot;
    case CoverBlock: return !isLeftAlone && cell->HasCoverBlock();
    case BindIce:
    case BindLeaf: return chip && chip->bindElement == element && chip->bindLevel > 0;
    case Fog:
    case DarkCloud: return cell->HasCoverLayer() && cell->coverLayer->row->Element == element;
    case BlockBrush: return cell->hasSlot && !isLeftAlone && !ChipTypeRule::IsEverlasting(kind) && !cell->HasRug();
    case HiddenPicture:
        // From Version1 on, a negative picture id rules the cell out. On older maps the cover tile
        // alone decides, even under a locked chip.
        return !isLeftAlone && !(hasNewRules && cell->hiddenPictureId < 0) && cell->HasHiddenCoverTile();
    // A locked chip counts just while a cover layer or a binding is still on it, since those can
    // be hit before the lock opens.
    case OrderRemove: return kind == OrderRemove && (!isLocked || cell->HasCoverLayer() || chip->IsBound());
    case Duck: return kind == Duck || kind == DuckBox;
    // A candle of grade 2 counts, one of grade 1 doesn't.
    case Candle: return kind == Candle && chip->record->Grade > 1;
    default: {
        if (!chip || chip->life == 0) return false;
        const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
        return row && row->HasMissionElement(kind);
    }
    }
}

std::vector<ChipElement> Targets::GetConditionElements() {
    std::vector<ChipElement> elements;
    GimmickManager::GetCurtainHandler().CollectConditionElements(elements);
    GimmickManager::GetChampagneHandler().CollectConditionElements(elements);
    return elements;
}
