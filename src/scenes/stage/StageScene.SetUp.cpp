// The chosen stage is set up, behind the loading screen.
#include "scenes/stage/StageScene.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/map/BoardSetUp.h"
#include "board/map/StageBuilder.h"
#include "board/moves/GenerateChipManager.h"
#include "board/SharedRandom.h"
#include "board/views/BoardSequences.h"
#include "engine/base/Random.h"
#include "engine/device/AudioClip.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/FX.h"
#include "tables/GuildBattle.h"
#include "ui/FxManager.h"
#include "util/AssetManager.h"
#include "util/PoolManager.h"

// Builds the chosen stage before it is shown, and leaves early if there is no map or the start
// can't be recorded. Turns, gravity and board size are set and the random sources seeded before
// the board is built. The missions and the HUD follow, then the board is hidden for its intro and
// the first move is looked for. Sounds and effects are loaded last.
Sequence StageScene::Preload() {
    Init();
    hasMap_ = StageBuilder::Build();
    // RecordStart isn't called without a map. LeaveUnplayed later reads hasMap_ to tell the two
    // failures apart.
    if (!hasMap_ || !recorder_.RecordStart()) co_return; // A stage that can't be played costs nothing.
    GetObject()->GetOrAdd<IngameTouchInput>()->LoadDragThreshold();
    moves.SetEnabled(false);
    SetUpStageStart();
    AnalyticsEvents::RaiseStageScreen();
    SeedRandomSources();
    Board::GetGenerateChipManager().ResetForStage();
    BoardSetUp::Build();
    BoardSetUp::RegisterMissions();
    if (auto* hud = StageSceneUI::GetInstance()) hud->BuildHud();
    Board::GetBoardIntroSequence().HideBoard();
    GimmickManager::HideBeforeIntro();
    BoardSetUp::FindFirstMove();
    WarmEffects();
}

// Reading sounds and effects amid a move would hold up its frame.
void StageScene::WarmEffects() {
    AssetManager::LoadAllResources<AudioClip>(AssetCategory::SoundSfx);
    PoolManager::Despawn(PoolManager::SpawnAsset(AssetCategory::Fx, "ScoreDisplay", nullptr));
    // Each effect is played and stopped at once, just to have it loaded.
    for (const auto& [name, row] : Table::FX.GetRows()) FxManager::StopFx(FxManager::PlayFx(name, {}));
}

// ---- The play begins ----

void StageScene::SetUpStageStart() {
    board->gravityDirection = IngameState::GetStartGravityType();
    SetTurns(GetStageTurnCount());
    board->boardWidth = IngameState::GetStageMap()->SetupData.MapWidth;
    board->boardHeight = IngameState::GetStageMap()->SetupData.MapHeight;
}

int StageScene::GetStageTurnCount() const {
    const int turns = IngameState::GetTurnCount();
    // In a League, 25 turns with a deduction of 3 leave 22. Occupy takes the count of its record,
    // or the plain count if there is none.
    if (IngameState::CurrentType == IngameType::League)
        return turns - Stages::GetLeagueMinusTurns(turns, PlayState::LeagueNumber);
    const auto* foothold = IngameState::OccupyRecord;
    return IngameState::CurrentType == IngameType::Occupy && foothold ? foothold->ChangeTurn : turns;
}

void StageScene::SetTurns(int turns) {
    // Both counts start equal; later the shown one is changed through AddShownTurns.
    remainTurns = shownTurns = turns;
}

void StageScene::SeedRandomSources() {
    using namespace SharedRandom;
    RandomGenerator seeds;
    for (Well512Random* source : {&BoardSource, &SourceA, &SourceC}) source->Reseed(seeds);
    // Taken straight after seeding, before anything is drawn, so the text describes the start of
    // the sequence.
    board->chipRandomKey = BoardSource.GetStateText();
}
