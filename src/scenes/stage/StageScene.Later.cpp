// What is built after the board: abilities, boosters, the gravity buttons and the end of a stage.
#include "scenes/stage/StageScene.h"
#include "engine/base/Log.h"
#include "scenes/stage/StageSceneUI.h"

void StageScene::StartStageAbilities() {
    BeginFirstTurn();
}
void StageScene::PlacePendingAbilityChips() {
    NOT_BUILT();
    PendingAbilityChips.clear();
    RestoreControl();
}

void StageScene::SelectBooster(IngameItemSlot*) {
    NOT_BUILT();
}
bool StageScene::OnUseBoosterOnCell(AreaInfo*) {
    NOT_BUILT();
    return true;
}
void StageScene::CancelBooster() {}

bool StageScene::RequestGravityDirection(Direction) {
    NOT_BUILT();
    return false;
}
bool StageScene::ApplyPendingGravity() {
    return false;
}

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
