#include "scenes/stage/StageScene.h"
#include "board/AreaInfoMgr.h"
#include "board/BoardShuffler.h"
#include "board/ChipEventQueue.h"
#include "board/GenerateChipMgr.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/GravityManager.h"
#include "board/MatchManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionMgr.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "scenes/stage/StageSceneUI.h"
#include "stage/BoardSequences.h"
#include "stage/IngameItemManager.h"
#include "stage/ScoreManager.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tutorial/TutorialManager.h"

DESCRIBED(StageScene)

using enum Direction;

struct StageScene::Objects {
    ChipEventQueue events;
    MatchManager matches;
    GenerateChipMgr generator;
    StageMissionMgr missions;
    BoardShuffler shuffler;
    SpecialChipManager specials;
    PrismEffect prism;
    ChipLaunchManager launches;
    ScoreManager score;
    BoardIntroSequence intro;
    BoardWaveEffect wave;
    IngameItemManager items;
};

StageScene::StageScene() : objects_(std::make_unique<Objects>()) {}
StageScene::~StageScene() = default;

ChipEventQueue& StageScene::GetChipEventQueue() {
    return Current().objects_->events;
}
MatchManager& StageScene::GetMatchManager() {
    return Current().objects_->matches;
}
GenerateChipMgr& StageScene::GetGenerateChipMgr() {
    return Current().objects_->generator;
}
StageMissionMgr& StageScene::GetStageMissionMgr() {
    return Current().objects_->missions;
}
BoardShuffler& StageScene::GetBoardShuffler() {
    return Current().objects_->shuffler;
}
SpecialChipManager& StageScene::GetSpecialChipManager() {
    return Current().objects_->specials;
}
PrismEffect& StageScene::GetPrismEffect() {
    return Current().objects_->prism;
}
ChipLaunchManager& StageScene::GetChipLaunchManager() {
    return Current().objects_->launches;
}
ScoreManager& StageScene::GetScoreManager() {
    return Current().objects_->score;
}
BoardIntroSequence& StageScene::GetBoardIntroSequence() {
    return Current().objects_->intro;
}
BoardWaveEffect& StageScene::GetBoardWaveEffect() {
    return Current().objects_->wave;
}
IngameItemManager& StageScene::GetIngameItemManager() {
    return Current().objects_->items;
}

// ---- The seen part of the board ----

namespace {
struct Span {
    int min, max;
};
// So many cells from the first one on, moved until all of them are on the board.
Span FitSpan(int first, int size, int boardSize) {
    const int min = Maths::Clamp(first, 0, std::max(0, boardSize - size));
    return {min, std::min(min + size, boardSize) - 1};
}
}

void StageScene::UpdateBoardRect(Point2 focus, Direction direction, bool rebuildGravity) {
    const auto setColumns = [&](int first) {
        const Span span = FitSpan(first, BoardConstants::MaxBoardWidth, BoardWidth);
        BoardRect.xMin = span.min, BoardRect.xMax = span.max;
    };
    const auto setRows = [&](int first) {
        const Span span = FitSpan(first, BoardConstants::MaxBoardHeight, BoardHeight);
        BoardRect.yMin = span.min, BoardRect.yMax = span.max;
    };
    switch (direction) { // more is seen of where chips fall to
    case Invalid: setColumns(focus.x - 5), setRows(focus.y - 4); break;
    case Left: setColumns(focus.x - 6); break;
    case Right: setColumns(focus.x - 4); break;
    case Top: setRows(focus.y - 6); break;
    case Bottom: setRows(focus.y - 2); break;
    default: return;
    }
    GetChipLaunchManager().OnBoardRectChanged();
    if (rebuildGravity) GravityManager::BuildDropPaths();
}

// ---- Input permissions ----

void StageScene::SetBoardInputEnabled(bool on) {
    CanPressSlot = CanTapSpecialChip = CanSwipe = on;
    IsBoosterTargetMode = false;
}

void StageScene::CancelPendingInput(bool clearSelectFx, bool closeOption) {
    CancelBooster();
    if (auto* hud = StageSceneUI::GetInstance(); hud && closeOption) hud->CheckCloseOption();
    if (clearSelectFx) ClearSelectFx();
}

void StageScene::RestoreControl() {
    SetBoardInputEnabled(true);
    IsReScanBoard = false;
    StopHintTimer();
    StartBoardLoop();
}

int StageScene::GetLowTurnThreshold() const {
    return TableManager::GetConstInt(ConstKey::LowTurns);
}

void StageScene::ForceFailStage() {
    SkipTurnAddOffer = true;
    FinishStage(false);
}

void StageScene::ResumeStageAfterEnd() {
    IsStageFinished = IsStageEnding = IsSwapping = false;
    damageLists.Clear();
    SetBoardInputEnabled(true);
    StopHintTimer();
    StartBoardLoop();
}

// ---- Life cycle ----

bool StageScene::ProcessEsc() {
    if (auto* hud = StageSceneUI::GetInstance(); hud && !TutorialManager::IsPlaying) hud->OpenExitPopup();
    return true;
}

void StageScene::OnScreenOpenedAbove() {
    if (CanSwipe) StartSequence(WaitBelowScreen()); // else whoever took the input gives it back
}

Sequence StageScene::WaitBelowScreen() {
    SetBoardInputEnabled(false);
    co_await NextFrame(); // it shows only now
    co_await WaitForOwnScreen();
    if (IsPlayable()) SetBoardInputEnabled(true);
}

bool StageScene::HasScreenAbove() {
    return GameManager::GetCurrentSceneType() != SceneLoadingManager::GetMainSceneType();
}

Sequence StageScene::WaitForOwnScreen() {
    while (HasScreenAbove()) co_await NextFrame();
}

void StageScene::OnEachFrame() {
    for (size_t i = 0; i < chips_.size(); ++i) // chips come and go meanwhile
        if (ChipAbstract* chip = chips_[i]; chip && chip->HasToStep() && chip->GetObject()->IsActive())
            chip->StepFrame();
}

void StageScene::OnLateFrame() {
    std::erase(chips_, nullptr);
    for (size_t i = 0; i < chips_.size(); ++i)
        if (ChipAbstract* chip = chips_[i]; chip && chip->HasToTrack() && chip->GetObject()->IsActive())
            chip->RefreshGridPoint();
}

std::string StageScene::DescribeHolds() const {
    std::string text;
    const auto add = [&](std::string_view kind, const HoldList& holds) {
        if (!holds.IsEmpty()) text += fmt::format("{}: {}\n", kind, holds.Owners());
    };
    add("effects", playingEffects);
    add("hits", damageLists);
    add("moved chips", busyChips);
    add("kites", objects_->specials.kites);
    add("gimmicks", GimmickManager::GetInstance().busyTokens);
    return text;
}
