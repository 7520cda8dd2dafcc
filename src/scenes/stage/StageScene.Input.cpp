// The player's input: presses, taps and swipes, and the turn that a move costs.
#include "scenes/stage/StageScene.h"
#include "board/AreaInfoManager.h"
#include "board/Chip.h"
#include "board/ChipEventQueue.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/GravityManager.h"
#include "board/MatchManager.h"
#include "board/Slot.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
// Turns touches into fired special chips, aimed boosters and swaps, and books the turn that a move
// costs. A press is answered at once with sound and a select effect, while OnPressSlot decides
// whether it does anything. A swipe goes through TrySwapChip, which checks the chip and its
// neighbour, fills board->swapPair and starts the swap. A filled pair blocks further presses and
// swipes. OnMoveCommitted then takes the turn and lets the friend decide about helping.
bool IsFree(const Chip* chip) {
    return !chip->GetActionController().IsPlaying() &&
           !Board::GetChipEventQueue().ContainsChip(ChipEventState::All, chip);
}
}

IngameTouchInput* StageScene::GetTouchInput() const {
    return Get<IngameTouchInput>();
}

// ---- A press ----

// Reacts to the touch at once, before it is clear what the player intends.
void StageScene::AnswerPress(const AreaInfo& cell) {
    if (!canPressSlot || isBoosterTargetMode || board->IsEffectPlaying() ||
        StageMissionManager::AreAllMissionsComplete())
        return;
    ClearSelectFx();
    Chip* chip = cell.chip;
    if (!chip || cell.HasCoverLayer() || cell.GetCurtain() || !IsFree(chip)) return;
    if (!chip->record->TouchSfx.empty()) SoundManager::PlaySound(chip->record->TouchSfx);
    // A chip that can't be moved still makes its sound, but gets no select effect and no bump.
    if (!chip->record->IsMoveAble) return;
    selectFx = FxManager::PlayFx(FxNameDefine::Ingame_Block_Select,
                                 {.parent = cell.slot->GetObject()->Parent(), .target = cell.slot->GetObject()});
    if (!chip->IsBound()) chip->PlayBump();
}

// False comes back only when PressChip fires nothing. Blocked input, a missing or curtained cell
// and an aimed booster all give true.
bool StageScene::OnPressSlot(Slot* slot) {
    if (!canPressSlot || StageMissionManager::AreAllMissionsComplete() || board->IsEffectPlaying() ||
        !board->swapPair.IsEmpty())
        return true;
    AreaInfo* cell = slot ? slot->GetArea() : nullptr;
    if (!cell || cell->GetCurtain()) return true;
    // Comes before PressChip, so that a tap on a special chip aims the booster and doesn't fire
    // the chip.
    if (isBoosterTargetMode) {
        OnUseBoosterOnCell(cell);
        return true;
    }
    return PressChip(*cell);
}

bool StageScene::PressChip(AreaInfo& cell) {
    Chip* chip = cell.chip;
    if (!chip || cell.HasCoverLayer() || !IsFree(chip)) return false;
    if (!CanFireByTap(chip)) return false;
    FireSpecialChip(*chip);
    return true;
}

void StageScene::ClearSelectFx() {
    // The member is emptied as the effect is stopped, so a second call doesn't stop the same
    // effect again.
    FxManager::StopFx(std::exchange(selectFx, {}));
}

// ---- A tap on a special chip ----

bool StageScene::CanFireByTap(const Chip* chip) const {
    if (!chip || chip->isCombinePlay || !IsSpecial(chip) || chip->IsBound()) return false;
    // A Prism also needs a target on the board; other special chips fire without one.
    return chip->record->Element != ChipElement::Prism || Board::HasPrismTarget();
}

void StageScene::TapSpecialChip(Chip* chip) {
    // canTapSpecialChip is cleared when a swap is set and comes back with the next fired chip or
    // the next turn, so the tap that ends a swipe doesn't fire the chip as well.
    if (canTapSpecialChip && !StageMissionManager::AreAllMissionsComplete() && !board->IsEffectPlaying() &&
        CanFireByTap(chip))
        FireSpecialChip(*chip);
}

void StageScene::FireSpecialChip(Chip& chip) {
    canTapSpecialChip = true;
    ClearSelectFx();
    board->FireByTap(chip);
}

// ---- A swipe ----

void StageScene::TrySwapChip(Chip* chip, Direction direction) {
    if (!canSwipe || !HasTurnsLeft() || StageMissionManager::AreAllMissionsComplete() || board->IsEffectPlaying())
        return;
    if (!chip || chip->breakRequested || !board->swapPair.IsEmpty()) return;
    // The order matters: TrySetSwapPair writes the pair, so it may run only after CanSwapToward
    // has agreed.
    if (CanSwapToward(chip, direction) && TrySetSwapPair(chip, direction)) {
        canTapSpecialChip = false;
        ClearSelectFx();
        // While a swap is still running only the pair is set, and no second swap sequence is
        // started.
        if (!board->isSwapping) StartSequence(board->StartSwap());
        return;
    }
    // From here on the swipe is refused. A hint on this chip is stopped and its timer begins anew,
    // and a chip that isn't locked or bound shakes.
    if (Board::GetMatchManager().StopHintsForChip(chip)) StartHintTimer();
    if (GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(chip) || chip->IsBound()) return;
    chip->PlayAnimationSequence(ObjectAnimDefine::OB_quake, {}, chip->GetRestClip());
}

bool StageScene::CanSwapToward(const Chip* chip, Direction direction) const {
    const AreaInfo* cell = chip ? chip->GetCell() : nullptr;
    if (!cell || GetSwapBlockReason(cell) != SwapBlockReason::None || !IsFree(chip)) return false;
    const AreaInfo* beside = cell->GetSideArea(direction);
    if (!beside || !beside->hasSlot || beside->HasCoverLayer()) return false;
    // A chip beside must be free itself. Into an empty slot a special chip may go at any time, a
    // plain one only while no effect plays and the board loop stands still.
    if (beside->chip ? !IsFree(beside->chip)
                     : !IsSpecial(chip) && (board->IsEffectPlaying() || Board::IsBoardLoopRunning()))
        return false;
    return !GimmickManager::GetBarrierHandler().IsWallBetween(cell->point, beside->point);
}

bool StageScene::TrySetSwapPair(const Chip* chip, Direction direction) {
    AreaInfo* cell = chip->GetCell();
    AreaInfo* target = AreaInfoManager::GetArea(Directions::Offset(cell->point, direction));
    if (!target || !Board::IsInBoard(target->point) || !target->hasSlot || cell->GetCurtain() || target->GetCurtain())
        return false;
    // With a chip in the target, that cell must allow swaps. With an empty target, a Prism is
    // refused if the board has nothing for it to hit.
    if (target->chip ? GetSwapBlockReason(target) != SwapBlockReason::None
                     : chip->record->Element == ChipElement::Prism && !Board::HasPrismTarget())
        return false;
    board->swapPair.Set(cell, target);
    return true;
}

// ---- A move was made ----

void StageScene::OnMoveCommitted() {
    // True for one move only, so gravity starts are queued once and the recommended first move is
    // dropped along with its hint.
    if (std::exchange(isFirstMovePending_, false)) {
        GravityManager::EnqueueAllGravityStarts();
        if (!board->firstMatchRecommendDirections.empty()) {
            board->firstMatchRecommendDirections.clear();
            Board::GetMatchManager().StopHints(false);
        }
    }
    ConsumeTurn();
    help_.DecideForTurn();
    // Input stays off while the friend acts; WaitForFriend gives it back through RestoreControl.
    if (help_.HelpsThisTurn()) SetBoardInputEnabled(false);
    Stages::EnqueuePlayRecord(IngamePlayStateType::UseTurn);
}

void StageScene::ConsumeTurn() {
    // DecideNextStep compares this count with 0, whereas the HUD is fed from the shown turns.
    --remainTurns;
    ++usedTurns;
    AddShownTurns(-1);
    if (auto* hud = StageSceneUI::GetInstance()) hud->HopTurnCount();
}
