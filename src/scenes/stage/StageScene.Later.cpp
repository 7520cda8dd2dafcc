// What is built after the board: the end of a stage.
#include "scenes/stage/StageScene.h"
#include "engine/base/Log.h"
#include "scenes/stage/StageSceneUI.h"

void StageScene::FinishStage(bool isCleared) {
    SetBoardInputEnabled(false);
    IsStageFinished = true;
    Log::Info("the stage is {}", isCleared ? "cleared" : "lost");
}
void StageScene::ApplyChipClipMode(ChipClipMode mode, bool) {
    ClipMode = mode;
}
void StageScene::AddShownTurns(int turns) {
    ShownTurns = std::min(RemainTurns, ShownTurns + turns);
    if (auto* hud = StageSceneUI::GetInstance()) hud->SetTurnCount(ShownTurns);
}
