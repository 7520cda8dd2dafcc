/*
 * Sets off a blast over three by three cells when a registered chip has finished breaking. Explode
 * goes through the cells once and deals with walls, chip or cover layer, paint and slot cover in
 * this order. The chips hit share one damage number.
 */
#include "board/gimmicks/PopcornBombHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/views/StageMainBoard.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"

void PopcornBombHandler::Register(Chip* chip) {
    chip->onBreakEnd = {Board::GetInstance(), [chip] { Explode(chip); }};
}

void PopcornBombHandler::Explode(Chip* chip) {
    StageMainBoard::PlayShake();
    FxManager::PlayFx(chip->record->ApplyFx, {.parent = chip->GetObject()->Parent(), .target = chip->GetObject()});
    const auto [x, y] = chip->cellPoint;
    const AreaInfo* own = chip->GetCell();
    // Read once from the middle cell before any hit, so either the whole blast paints or none of
    // it does.
    const bool paints = own && own->HasRug();
    const int damageNo = Board::GetInstance()->NextDamageNo();
    BarrierHandler& walls = GimmickManager::GetBarrierHandler();
    for (int i = -1; i <= 1; ++i)
        for (int k = -1; k <= 1; ++k) {
            // Only walls between two cells of the blast are hit. The upper left cell (i = -1, k =
            // -1) passes just its right and bottom side.
            const auto breakWall = [&](bool isInside, Direction side) {
                if (isInside) walls.Damage(x + i, y + k, side, DamageType::Magic);
            };
            breakWall(i > -1, Direction::Left);
            breakWall(i < 1, Direction::Right);
            breakWall(k > -1, Direction::Top);
            breakWall(k < 1, Direction::Bottom);
            AreaInfo* cell = AreaInfoManager::GetArea(x + i, y + k);
            // The walls come before this test, so they are tried even where there is no cell.
            if (!cell) continue;
            // Noted before the damage: a slot cover under a chip is spared even if the chip goes
            // at once. The middle is the exception, where the slot cover is hit in either case.
            const bool isCentre = i == 0 && k == 0, isEmpty = !cell->chip;
            if (!isEmpty)
                Board::GetChipEventQueue().ApplyDamage(cell->chip, {.cause = DamageType::Magic,
                                                                    .source = ChipElement::BombPopcorn,
                                                                    .hitId = damageNo,
                                                                    .at = Point2{x + i, y + k}});
            else if (cell->HasCoverLayer())
                GimmickManager::GetCoverLayerHandler().QueueCoverHit(cell, 0);
            if (paints) cell->TryPaintSlot(PaintBy::Hit);
            if (isCentre || isEmpty) GimmickManager::GetCoverBlockHandler().HitNow(cell, 1);
        }
}
