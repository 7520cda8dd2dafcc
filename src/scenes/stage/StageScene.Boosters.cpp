// Boosters are selected on the HUD and used on a cell. They are spent only if the cell accepts them.
#include "scenes/stage/StageScene.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/BoosterEffects.h"
#include "board/moves/MatchManager.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/StageSceneUI.h"
#include "scenes/stage/UIInGameItem.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"

namespace {
// The effect stays held for this long after the board loop has restarted.
constexpr float RestTime = 0.2f; // Seconds.

// Gives null without a HUD or a slot, so callers need only check the button.
UIInGameBoosterItem* ButtonOf(const IngameItemSlot* slot) {
    auto* hud = StageSceneUI::GetInstance();
    return hud && slot ? hud->GetBoosterButton(slot->hudIndex) : nullptr;
}
}

// ---- Choosing ----

const Table::tb_ItemIngame* StageScene::GetCurrentItem() const {
    return selectedBooster_ ? selectedBooster_->ingameRow : nullptr;
}

// As if the player had tapped its button. An item that the player doesn't own isn't offered for sale.
Sequence StageScene::SelectPendingBooster() {
    // Clearing the member makes the choice happen once. The pending item must be set when this
    // starts, as its Id is read at once.
    const IngameItemSlot* slot = Boosters::GetSlot(std::exchange(pendingBoosterItem, nullptr)->Id);
    co_await Until([this] { return IsPlayable() && CanShowHint() && !Lessons::isPlaying; });
    // The conditions are checked after the wait, since the player may have chosen a booster
    // meanwhile. A button implies a slot, so the count can be read.
    if (auto* button = ButtonOf(slot); button && slot->GetCount() > 0 && !selectedBooster_) button->OnClicked_Item();
}

// Swipes and taps on special chips are turned off, so that the next touch on a cell means the
// booster's target.
void StageScene::SelectBooster(IngameItemSlot* slot) {
    selectedBooster_ = slot;
    moves.canTapSpecialChip = moves.canSwipe = false;
    moves.isBoosterTargetMode = true;
    moves.ClearSelectFx();
    ShowBoosterTargets();
}

// Darkens everything that the booster can't be used on.
void StageScene::ShowBoosterTargets() {
    // Without a selected booster the condition is false for each cell, so the same loop also
    // removes the darkening when the mode ends.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point))
            cell->SetDimmed(selectedBooster_ && !BoosterEffects::CanHit(*GetCurrentItem(), *cell));
    GimmickManager::SetDimmed(selectedBooster_);
    selectedBooster_ ? board->StopHintTimer() : StartHintTimer();
}

// Once the booster has been spent, cancelling does nothing until EndBoosterMode resets the flag.
void StageScene::CancelBooster() {
    if (!selectedBooster_ || isBoosterUsed_) return;
    SoundManager::PlaySound("toggle-off");
    if (auto* button = ButtonOf(selectedBooster_)) button->Unmark();
    EndBoosterMode(false);
}

// Shared end of a cancelled and a used booster. The late chips are retried before the early
// return, so a use reaches them even if nothing is selected any more.
void StageScene::EndBoosterMode(bool isUsed) {
    if (isUsed) help_.RetryLateChips();
    if (!selectedBooster_) return;
    selectedBooster_ = nullptr;
    isBoosterUsed_ = false;
    // If the stage has been decided meanwhile, input stays off.
    if (!board->IsDecided()) moves.SetEnabled(true);
    if (auto* hud = StageSceneUI::GetInstance()) hud->ShowState();
    // Must follow the reset of selectedBooster_, which it reads to lift the darkening and restart
    // the hint timer.
    ShowBoosterTargets();
}

// ---- Using ----

bool StageScene::OnUseBoosterOnCell(AreaInfo* cell) {
    Board::GetMatchManager().StopHints(false);
    // A refused cell costs nothing and leaves the booster selected, so the player can try another.
    if (!cell || !selectedBooster_ || isBoosterUsed_ || !BoosterEffects::CanHit(*GetCurrentItem(), *cell)) return true;
    if (cell->chip) SoundManager::PlaySound(cell->chip->record->TouchSfx);
    ConsumeSelectedBooster();
    StartSequence(BoosterSequence(cell));
    return true;
}

// Spends the booster before its effect plays. selectedBooster_ stays set, because BoosterSequence
// still reads the item and isBoosterUsed_ blocks a second use until then.
void StageScene::ConsumeSelectedBooster() {
    const Table::tb_ItemIngame& item = *GetCurrentItem();
    selectedBooster_->ConsumeBooster();
    if (auto* button = ButtonOf(selectedBooster_)) button->Unmark();
    moves.SetEnabled(false);
    isBoosterUsed_ = true;
    IngamePlayStats::CountItemUsed(item.Id);
    Stages::EnqueuePlayRecord(IngamePlayStateType::Booster);
    if (!item.CountKey.empty()) AnalyticsEvents::AddCount(item.CountKey, 1);
}

Sequence StageScene::BoosterSequence(Ref<AreaInfo> cell) {
    const Hold effect = Board::BeginPlayingEffect("booster");
    // The item has to be read before EndBoosterMode, which clears the selection.
    co_await BoosterEffects::Play(GetCurrentItem(), cell);
    EndBoosterMode(true);
    board->MarkForRescan();
    board->RestartBoardLoop();
    co_await IngameClock::Wait(RestTime);
}
