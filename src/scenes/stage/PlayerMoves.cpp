/*
 * Turns presses, taps and swipes on the board into fired special chips or a pair of cells to swap.
 * Each of the three has its own switch, and all of them stop once the missions are complete or
 * while an effect plays. A tap that passes goes straight to the board. A swipe that passes leaves
 * its two cells in the board's swapPair, and while that pair is filled, presses are swallowed and
 * further swipes ignored.
 */
#include "scenes/stage/PlayerMoves.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/moves/MatchManager.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
// A chip is busy while an action plays on it or while the event queue holds it in whatever state.
// Both must be over before a move may touch it.
bool IsFree(const Chip* chip) {
    return !chip->GetActionController().IsPlaying() &&
           !Board::GetChipEventQueue().ContainsChip(ChipEventState::All, chip);
}
}

// Both on and off end booster targeting, so that mode has to be set after this call.
void PlayerMoves::SetEnabled(bool on) {
    canPressSlot = canTapSpecialChip = canSwipe = on;
    isBoosterTargetMode = false;
}

// ---- A press ----

// Reacts to the touch at once, before it is clear what the player intends.
void PlayerMoves::AnswerPress(const AreaInfo& cell) {
    if (!canPressSlot || isBoosterTargetMode || stage_.board->IsEffectPlaying() ||
        StageMissionManager::AreAllMissionsComplete())
        return;
    // The old mark goes before the new cell is checked, so a press on an empty or covered cell
    // leaves nothing marked.
    ClearSelectFx();
    Chip* chip = cell.chip;
    if (!chip || cell.HasCoverLayer() || cell.GetCurtain() || !IsFree(chip)) return;
    if (!chip->record->TouchSfx.empty()) SoundManager::PlaySound(chip->record->TouchSfx);
    if (!chip->record->IsMoveAble) return;
    selectFx = FxManager::PlayFx(FxNameDefine::Ingame_Block_Select,
                                 {.parent = cell.slot->GetObject()->Parent(), .target = cell.slot->GetObject()});
    if (!chip->IsBound()) chip->PlayBump();
}

bool PlayerMoves::OnPressSlot(Slot* slot) {
    if (!canPressSlot || StageMissionManager::AreAllMissionsComplete() || stage_.board->IsEffectPlaying() ||
        !stage_.board->swapPair.IsEmpty())
        return true;
    AreaInfo* cell = slot ? slot->GetArea() : nullptr;
    if (!cell || cell->GetCurtain()) return true;
    // This comes before the look at the chip, so a booster can also be aimed at an empty or
    // covered cell; only a curtain rules a cell out.
    if (isBoosterTargetMode) {
        stage_.OnUseBoosterOnCell(cell);
        return true;
    }
    return PressChip(*cell);
}

// False leaves the press unused: there is no chip, it is covered or busy, or a tap can't fire it.
bool PlayerMoves::PressChip(AreaInfo& cell) {
    Chip* chip = cell.chip;
    if (!chip || cell.HasCoverLayer() || !IsFree(chip)) return false;
    if (!CanFireByTap(chip)) return false;
    FireSpecialChip(*chip);
    return true;
}

void PlayerMoves::ClearSelectFx() {
    FxManager::StopFx(std::exchange(selectFx, {}));
}

// ---- A tap on a special chip ----

bool PlayerMoves::CanFireByTap(const Chip* chip) const {
    if (!chip || chip->isCombinePlay || !IsSpecial(chip) || chip->IsBound()) return false;
    return chip->record->Element != ChipElement::Prism || Board::HasPrismTarget();
}

void PlayerMoves::TapSpecialChip(Chip* chip) {
    if (canTapSpecialChip && !StageMissionManager::AreAllMissionsComplete() && !stage_.board->IsEffectPlaying() &&
        CanFireByTap(chip))
        FireSpecialChip(*chip);
}

void PlayerMoves::FireSpecialChip(Chip& chip) {
    // A press gets here without asking canTapSpecialChip, so this also undoes the false that a
    // swipe has left in it.
    canTapSpecialChip = true;
    ClearSelectFx();
    stage_.board->FireByTap(chip);
}

// ---- A swipe ----

void PlayerMoves::TrySwapChip(Chip* chip, Direction direction) {
    if (!canSwipe || !stage_.HasTurnsLeft() || StageMissionManager::AreAllMissionsComplete() ||
        stage_.board->IsEffectPlaying())
        return;
    if (!chip || chip->breakRequested || !stage_.board->swapPair.IsEmpty()) return;
    // TrySetSwapPair comes last because it fills swapPair when it succeeds; a refused swipe must
    // leave the pair empty.
    if (CanSwapToward(chip, direction) && TrySetSwapPair(chip, direction)) {
        canTapSpecialChip = false;
        ClearSelectFx();
        if (!stage_.board->isSwapping) stage_.StartSequence(stage_.board->StartSwap());
        return;
    }
    if (Board::GetMatchManager().StopHintsForChip(chip)) stage_.StartHintTimer();
    if (GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(chip) || chip->IsBound()) return;
    chip->PlayAnimationSequence(ObjectAnimDefine::OB_quake, {}, chip->GetRestClip());
}

bool PlayerMoves::CanSwapToward(const Chip* chip, Direction direction) const {
    const AreaInfo* cell = chip ? chip->GetCell() : nullptr;
    if (!cell || GetSwapBlockReason(cell) != SwapBlockReason::None || !IsFree(chip)) return false;
    const AreaInfo* beside = cell->GetSideArea(direction);
    if (!beside || !beside->hasSlot || beside->HasCoverLayer()) return false;
    // An occupied neighbour only has to be free itself. Into an empty cell an ordinary chip moves
    // only when the board is at rest, while a special chip may go during the board loop.
    if (beside->chip ? !IsFree(beside->chip)
                     : !IsSpecial(chip) && (stage_.board->IsEffectPlaying() || Board::IsBoardLoopRunning()))
        return false;
    return !GimmickManager::GetBarrierHandler().IsWallBetween(cell->point, beside->point);
}

bool PlayerMoves::TrySetSwapPair(const Chip* chip, Direction direction) {
    AreaInfo* cell = chip->GetCell();
    AreaInfo* target = AreaInfoManager::GetArea(Directions::Offset(cell->point, direction));
    if (!target || !Board::IsInBoard(target->point) || !target->hasSlot || cell->GetCurtain() || target->GetCurtain())
        return false;
    // A chip on the target must be swappable too. With no chip there, a Prism needs something on
    // the board to aim at.
    if (target->chip ? GetSwapBlockReason(target) != SwapBlockReason::None
                     : chip->record->Element == ChipElement::Prism && !Board::HasPrismTarget())
        return false;
    stage_.board->swapPair.Set(cell, target);
    return true;
}
