/*
 * Sorts elements into classes by their table type or by their place in the enum, and decides which
 * chips and cells can be aimed at. The cell tests go from the top layer down, and IsItemTargetCell
 * leaves the chip itself to IsTargetableChip.
 */
#include "board/chips/ChipTypeRule.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"

using enum ChipElement;

IngameObjectType ChipTypeRule::TypeOf(ChipElement element) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    return row ? row->Type : IngameObjectType::Invalid;
}

bool ChipTypeRule::IsBlockType(ChipElement element) {
    return TypeOf(element) == IngameObjectType::Block;
}

bool ChipTypeRule::IsBigBlockType(ChipElement element) {
    return TypeOf(element) == IngameObjectType::BigBlock;
}

bool ChipTypeRule::IsPlainChipType(ChipElement element) {
    // The range rests on the order of the enum: an element inserted between BoxPierrot and
    // GenYellow stops being plain.
    return !IsBlockType(element) && !IsBigBlockType(element) && !IsBetween(element, BoxPierrot, GenYellow) &&
           !IsContainerOrGroupGimmick(element);
}

bool ChipTypeRule::PassesHitToSlotCover(ChipElement element) {
    return !IsOneOf(element, {MagnetS, MagnetN, Knot_P, Knot_Y, Merge_Key, Merge_Door, Candle}) &&
           !IsContainerOrGroupGimmick(element) && !IsGenerator(element) && !IsBigBlockType(element);
}

bool ChipTypeRule::IsTargetableChip(const Chip& chip) {
    // Comes first, so a bound chip is a target even if its own kind or a life of 0 would rule it
    // out.
    if (chip.IsBound()) return true;
    if (chip.life <= 0 || !chip.record) return false;
    switch (chip.record->Element) {
    case Candle: return chip.record->Grade > 1;
    case OrderRemove: return !GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(&chip);
    case MailBox: return !Board::GetStageMissionManager().IsMissionForComplete(MailBox);
    default: return chip.record->IsBreakToBoosterItem;
    }
}

bool ChipTypeRule::IsItemTargetCell(const AreaInfo* cell) {
    if (!cell) return false;
    if (cell->HasCoverLayer()) return true;
    if (cell->curtain) return false;
    // The slot cover counts only in a cell without a chip; a chip that is no target hides it.
    return cell->chip ? IsTargetableChip(*cell->chip) : cell->HasSlotCover();
}

bool ChipTypeRule::IsColourItemTargetCell(const AreaInfo* cell) {
    // A bind rules the chip out here, unlike in IsItemTargetCell.
    return cell && !cell->HasCoverLayer() && !cell->curtain && cell->chip &&
           IsColourOrSpecialChip(cell->chip->record->Element) && !cell->chip->IsBound();
}
