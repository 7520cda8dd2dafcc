// A stage is decided once. A clear is celebrated over the whole board, and brings a bonus (ClearBonus.h).
#include "scenes/stage/StageScene.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/ScoreManager.h"
#include "board/StageMissionManager.h"
#include "board/views/BoardFx.h"
#include "board/views/BoardSequences.h"
#include "board/views/StageMainBoard.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "engine/device/Application.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/shop/Names.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/PopupStageClearReward.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"

namespace {
// Ends a stage as a win or a loss. FinishStage lets the first decision through, stops input, hints
// and the periodic wave, and starts LoseSequence or ClearSequence. A loss can turn back into
// running play when the friend helps; otherwise it ends in StageFailed. A win is kept first, then
// celebrated, and EndClear records it and hands the answer to ShowResult. recorder_ carries the
// result through these steps, while bonus carries the gold and whether the player skipped.
constexpr float LostPause = 1.5f, ClearPause = 0.1f, PlainClearPause = 1; // Seconds.

// A replay is checked before the difficulty, so repeating a VeryHard stage pays RepeatClearGold
// and not VeryHardClearGold. Difficulties without a case of their own pay ClearGold.
int GetClearGold() {
    if (IngameState::IsReplay()) return TableManager::GetConstInt(ConstKey::RepeatClearGold);
    switch (IngameState::GetDifficulty()) {
    case StageDifficulty::VeryHard: return TableManager::GetConstInt(ConstKey::VeryHardClearGold);
    case StageDifficulty::Hard: return TableManager::GetConstInt(ConstKey::HardClearGold);
    default: return TableManager::GetConstInt(ConstKey::ClearGold);
    }
}
}

void StageScene::FinishStage(bool isCleared) {
    // Decide() is the gate against a second ending: a later call returns here and starts no second
    // sequence.
    if (!board->Decide()) return;
    if (isCleared) GimmickManager::OnStageCleared();
    Lessons::Get().SkipTutorial(true); // A running lesson would refuse the popups that follow.
    Stages::EnqueuePlayRecord(IngamePlayStateType::End);
    CancelPendingInput();
    moves.SetEnabled(false);
    board->StopHintTimer();
    Board::GetBoardWaveEffect().StopPeriodic();
    if (auto* exit = PopupScene::GetOpenPopup<BasePopup>(PopupId::StageExit)) exit->OnClose();
    StartSequence(isCleared ? ClearSequence() : LoseSequence());
}

// The friend may still save it.
Sequence StageScene::LoseSequence() {
    // When the friend saves the play, the sequence ends without setting isLost_ or calling
    // StageFailed, and ResumeStageAfterEnd opens the decided board again.
    if (help_.DecideToSave()) {
        co_await help_.Save();
        ResumeStageAfterEnd();
        co_return;
    }
    // Set before the pause, because AskOnceDecided waits for it and AskBeforeClosing stops asking
    // once it is true.
    isLost_ = true;
    if (auto* hud = StageSceneUI::GetInstance())
        FxManager::PlayFx("Stage_Failed", {.parent = hud->GetObject(), .layer = SortingLayer::UIFx});
    co_await Seconds(LostPause);
    co_await WaitForOwnScreen();
    StageFailed();
}

// The game may die before the board rests.
Sequence StageScene::KeepWinAtLastGoal() {
    co_await Until(&StageMissionManager::IsWinFinal);
    // On a decided board ClearSequence keeps the win itself.
    if (!board->IsDecided()) KeepWin();
}

// Can run twice for one win, from KeepWinAtLastGoal and from ClearSequence. The gold is assigned
// and not added, so the second call doesn't double it.
void StageScene::KeepWin() {
    if (IngameState::CurrentType == IngameType::Normal) bonus.gold = GetClearGold();
    recorder_.KeepWin();
}

Sequence StageScene::ClearSequence() {
    SoundManager::FadeOutMusic();
    FxManager::PlayFx("Stage_Won", FxOnBoard(Board::GetCentre()));
    const IngameType mode = IngameState::CurrentType;
    const int stage = UserData::GetCurrentStageId();
    const bool isContest = mode == IngameType::League || mode == IngameType::Occupy;
    // Zone 0 means that there is nothing to set: contests pass 0 on purpose, and CurrentZoneId
    // then keeps its value.
    if (const int zone = isContest ? 0 : Table::Zone.GetZoneIdByStage(stage)) PlayState::CurrentZoneId = zone;

    auto* hud = StageSceneUI::GetInstance();
    if (hud) hud->SetTurnCount(shownTurns); // Few turns are no danger any more.
    // Comes before the first wait of this sequence, so the win doesn't depend on the celebration
    // reaching its end.
    KeepWin();
    if (IngameState::HasClearBonus()) {
        Board::GetScoreManager().BeginBonusCount();
        Board::GetScoreManager().RememberScore();
        SoundManager::PlaySound("goal");
        ApplyChipClipMode(ChipClipMode::All);
        if (hud) hud->SetFeverSkipVisible(true);
        if (mode == IngameType::Normal) {
            if (hud) hud->SetFeverCount(bonus.gold);
            const int stars = IngameState::GetStarCount(Board::GetScoreManager().GetScore());
            // If this score gives 2 stars but GetEarnedStars answers 3, the stars are filled
            // before the celebration; with 2 and 2 they stay as they are.
            if (hud && Stages::GetEarnedStars(stage, stars) > stars) hud->FillStars();
            co_await bonus.Celebrate();
            if (hud) hud->ShowFeverPanel();
        }
    } else {
        co_await bonus.PauseUnlessSkipped(PlainClearPause);
    }
    PopupScene::CloseAllPopups();
    co_await Seconds(ClearPause);
    const Action end{this, [this] { StartSequence(EndClear()); }};
    // Both branches must lead to EndClear, or no result would appear. With a HUD and no skip,
    // ShowLevelClear receives the action; without a HUD or after a skip it is called at once.
    hud && !bonus.IsSkipped() ? hud->ShowLevelClear(end) : end();
}

Sequence StageScene::EndClear() {
    const bool hasBonus = IngameState::HasClearBonus();
    if (hasBonus) co_await bonus.Play();
    board->End();
    co_await NextFrame();
    // Returns early if ClearSequence has already shown the whole board; without a clear bonus this
    // is the call that does it.
    ApplyChipClipMode(ChipClipMode::All);
    const bool isStored = recorder_.RecordClear();
    co_await NextFrame();
    if (hasBonus && !bonus.IsSkipped()) co_await bonus.SlideBoardOut();
    co_await WaitForOwnScreen();
    ShowResult(isStored);
    StartSequence(LookAfterPlayer());
}

// ---- What of the board is seen ----

void StageScene::ApplyChipClipMode(ChipClipMode mode) {
    const bool isAll = mode == ChipClipMode::All;
    // The new mode is stored in any case, but only a repeated All returns. A repeated InClipRect
    // is worked out again, because chips have moved since.
    if (std::exchange(clipMode_, mode) == mode && isAll) return;
    // One cell wider than the board on each side: columns 0 to 8 give a view from -1 to 9. Slots
    // and fog use it, while chips are held to the board itself.
    const Point4 view{board->boardRect.xMin - 1, board->boardRect.xMax + 1, board->boardRect.yMin - 1,
                      board->boardRect.yMax + 1};
    if (isAll)
        AreaInfoManager::SetAllEmptySlotsVisible(true);
    else if (mode == ChipClipMode::InClipRect)
        AreaInfoManager::RefreshEmptySlotVisibility(view);
    for (const auto& cell : AreaInfoManager::AllCells()) {
        if (isAll) {
            cell->SetLayerVisible(AreaLayer::All, true);
            continue;
        }
        if (mode == ChipClipMode::InClipRect)
            cell->SetLayerVisible(AreaLayer::Slot | AreaLayer::Fog, view.Contains(cell->point));
        if (!cell->chip) continue;
        bool isSeen = mode == ChipClipMode::InClipRect && board->boardRect.Contains(cell->point);
        // A chip that covers several cells is seen as soon as one of them is in the board, even if
        // the cell that holds it lies outside.
        if (const auto* cells = AreaInfoManager::GetGroupCells(cell->chip->cellGroupId))
            isSeen = mode == ChipClipMode::InClipRect &&
                     std::ranges::any_of(*cells, [&](const AreaInfo* one) { return Board::IsInBoard(one->point); });
        cell->SetLayerVisible(AreaLayer::Chip, isSeen);
    }
}

// ---- The result ----

void StageScene::ShowResult(bool isStored) {
    // Only a stored win closes the game directly. If storing failed, the player is still asked,
    // even while the game is closing.
    if (isStored && isClosing_) return Application::Quit();
    if (auto* hud = StageSceneUI::GetInstance()) {
        hud->SetFeverSkipVisible(false);
        hud->SetSceneActive(false);
    }
    StageMainBoard::SetBoardActive(false);
    if (!isStored) {
        PopupScene::OpenNotifyTwoButtonsResult(TableManager::GetBuiltInText(BuiltInKey::Retry), StageText::LeaveStage,
                                               StageText::NotStored, ShopText::FailedTitle,
                                               {this, &StageScene::OnNotStoredAnswered});
        return;
    }
    const Action leave{this, &StageScene::LeaveToLobby};
    if (auto* popup = PopupScene::OpenOrGoOn<PopupStageClearReward>(PopupId::StageClearReward, leave)) {
        // A copy, so the skip mark goes to the popup and leaves the recorder's result unchanged.
        StageClearResult result = recorder_.GetResult();
        result.isSkipped = bonus.IsSkipped();
        popup->Setup(result);
    }
}

void StageScene::OnNotStoredAnswered(bool triesAgain) {
    // The answer of the new attempt goes back into ShowResult, so the question returns for as long
    // as storing fails and the player wants to retry.
    if (triesAgain) return ShowResult(recorder_.RecordClear());
    recorder_.LeaveWin();
    isClosing_ ? Application::Quit() : LeaveToLobby();
}
