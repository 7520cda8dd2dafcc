// A lost stage: more turns are offered, then another try, then the way home.
#include "scenes/stage/StageScene.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GravityManager.h"
#include "board/views/StageMainBoard.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/scene/Frame.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/PopupTurnAdd.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"

namespace {
constexpr double GraceSeconds = 1;
}

void StageScene::ForceFailStage() {
    skipsTurnOffer_ = true;
    FinishStage(false);
}

void StageScene::StageFailed() {
    ++continueCount_;
    StartSequence(LookAfterPlayer());
    mustRebuildHints_ = true;
    const Action retry{this, &StageScene::OpenRetryPopup};
    if (Board::GetBoardShuffler().IsLimitReached()) { // This is no fault of the player's.
        recorder_.RecordNoMoves();
        if (!PopupScene::OpenNotice(NoticeId::NoMoreMatch, {}, retry)) retry();
        return;
    }
    const int limit = TableManager::GetConstInt(ConstKey::TurnOfferLimit, -1);
    if (std::exchange(skipsTurnOffer_, false) || (limit >= 0 && continueCount_ > limit)) return retry();
    OfferTurns();
}

void StageScene::OfferTurns() {
    const Action retry{this, &StageScene::OpenRetryPopup};
    if (auto* offer = PopupScene::OpenOrGoOn<PopupTurnAdd>(PopupId::TurnAdd, retry)) offer->Setup(continueCount_);
}

// After the end each popup opens the next. If one disappears without doing so, for example because another screen
// opened over it, this returns the player to the lobby instead of leaving a dead board.
Sequence StageScene::LookAfterPlayer() {
    for (double leftAlone = 0; board->IsDecided() && leftAlone < GraceSeconds;) {
        co_await NextFrame();
        const bool isLookedAfter = PopupScene::GetOpenPopupCount() > 0 || SceneLoadingManager::IsChangingScene() ||
                                   HasScreenAbove() || GetIngameItemManager().isPurchasePhase;
        leftAlone = isLookedAfter ? 0 : leftAlone + Time::UnscaledDelta();
    }
    if (!board->IsDecided()) co_return;
    recorder_.RecordGiveUp(IngameFailureType::Turn);
    LeaveToLobby();
}

void StageScene::OpenRetryPopup() {
    if (!board->IsDecided()) return; // Turns were bought.
    recorder_.RecordGiveUp(IngameFailureType::Turn);
    SoundManager::FadeOutMusic();
    SoundManager::PlaySound("failed");
    PopupStageStart::OpenFor(IngameState::CurrentType);
}

void StageScene::GiveUpByExit() {
    board->Decide();
    recorder_.RecordGiveUp(IngameFailureType::Out);
    CancelPendingInput();
    moves.SetEnabled(false);
    StopMotion(); // This also stops blows under way.
    StartSequence(LookAfterPlayer());
}

void StageScene::LeaveToLobby() {
    StopStage();
    SceneLoadingManager::ChangeScene(SceneType::Lobby);
}

void StageScene::StopStage() {
    StageMainBoard::StopBoardSlide();
    if (auto* hud = StageSceneUI::GetInstance()) hud->StopHudTweens();
    board->End();
    isTurnLoopStarted = false;
    moves.SetEnabled(false);
    PopupScene::CloseAllPopups();
    StopMotion();
}

void StageScene::StopMotion() {
    StopAllSequences();
    board->StopPlay();
    GravityManager::ClearQueues();
    FxManager::StopAllFx();
}
