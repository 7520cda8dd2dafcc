/*
 * Lists the cells on a shot's straight way and hits them one by one. Hit expects them in the order
 * of GetCells, because the first call settles whether the shot starts with paint, and later ones
 * may pick it up and carry it on.
 */
#include "board/gimmicks/PathShot.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"

namespace {
// The champagne elements from U to R count as one kind, which relies on their order in the enum.
bool AreOfOneKind(ChipElement a, ChipElement b) {
    const auto isChampagne = [](ChipElement element) {
        return ChipTypeRule::IsBetween(element, ChipElement::Champagne_U, ChipElement::Champagne_R);
    };
    return a == b || (isChampagne(a) && isChampagne(b));
}
}

PathShot::PathShot(Chip* shooter, Direction direction)
    : shooter_(shooter), element_(shooter->record->Element), damageNo_(Board::GetInstance()->NextDamageNo()) {
    FxManager::PlayFx(shooter->record->ApplyFx, {.parent = shooter->GetObject()->Parent(),
                                                 .target = shooter->GetObject(),
                                                 .angle = Directions::GetAngleFromBelow(direction)});
    // Without a direction the steps below would stay on one cell and not end. The list stays
    // empty, and no walls are hit.
    if (Directions::ToVector(direction) == Vector3()) return;
    // Both ends are included: from column 2 to the left it lists 2, 1 and 0.
    const Point4& board = Board::GetBoardRect();
    // To the left and up it reaches the first column or row, even if the board shows less of the map.
    for (Point2 at = shooter->cellPoint; at.x >= 0 && at.y >= 0 && at.x <= board.xMax && at.y <= board.yMax;
         at = Directions::Offset(at, direction))
        cells_.push_back(at);
    GimmickManager::GetBarrierHandler().DamagePath(0.05f, shooter->cellPoint, direction, int(cells_.size()));
}

void PathShot::Hit(Point2 at) {
    AreaInfo* cell = AreaInfoManager::GetArea(at);
    // Comes before the exits, so the shooter's cell decides even if it is missing or has a
    // curtain.
    if (std::exchange(isFirst_, false)) paints_ = cell && cell->HasRug();
    if (!cell || cell->curtain) return;
    if (cell->HasCoverLayer()) GimmickManager::GetCoverLayerHandler().Damage(cell);

    const UseRef<Chip> chip = cell->chip;
    const ChipElement element = chip ? chip->record->Element : ChipElement::Invalid;
    // A direction rocket lets the hit through to the slot cover only if it is the shooter itself.
    const bool reachesSlot = !chip || (ChipTypeRule::PassesHitToSlotCover(element) &&
                                       (chip == shooter_ || element != ChipElement::DirectionRocket));
    const bool hitsSlotCover = reachesSlot && cell->HasSlotCover();
    if (hitsSlotCover) GimmickManager::GetCoverBlockHandler().Damage(cell, cell->slotCover->life, true);
    if (chip) {
        if (chip->IsBound()) chip->BreakBind();
        // One of the same kind has lost its bind by now, but it takes no damage, and its cell
        // neither gets nor gives paint.
        if (chip != shooter_ && AreOfOneKind(element, element_)) return;
        Board::GetChipEventQueue().ApplyDamage(
            chip, {.cause = DamageType::Merge, .source = element_, .hitId = damageNo_, .at = at});
    }
    paints_ = paints_ || cell->HasRug();
    // Where a slot cover was hit, the slot isn't painted by this hit, though the shot still
    // carries its paint on.
    if (paints_ && !hitsSlotCover) cell->TryPaintSlot(PaintBy::Hit);
}
