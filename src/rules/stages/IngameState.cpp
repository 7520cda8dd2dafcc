#include "rules/stages/IngameState.h"
#include "engine/base/Log.h"
#include "tables/Zone.h"
#include "util/GameUtil.h"

namespace IngameState {
void SelectStage(int /*stageId*/) {
    NOT_BUILT();
}
bool EnterStage(IngameType /*type*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
void ReselectCurrentStage() {
    NOT_BUILT();
}
bool CanEnterStageScene() {
    if (CurrentType != IngameType::Normal && CurrentType != IngameType::Night) return true;
    return StageMap && Table::Zone.GetLastOpenStage() >= MapStageId % GameUtil::NightStageIdOffset;
}
void LoadStageMap(int /*stageId*/) {
    NOT_BUILT();
}
void BeginPlay() {
    NOT_BUILT();
}
void SetClearResult(StageResult /*result*/, bool /*clearedMax*/) {
    NOT_BUILT();
}
void SetAddedStars(int /*stars*/) {
    NOT_BUILT();
}
int GetModeCharacterSkinId() {
    NOT_BUILT();
    return {};
}
int GetTurnCount() {
    NOT_BUILT();
    return {};
}
StageDifficulty GetDifficulty() {
    NOT_BUILT();
    return {};
}
int GetMissionRemainPercent() {
    NOT_BUILT();
    return {};
}
bool HasClearBonus() {
    NOT_BUILT();
    return {};
}
bool IsNormalType() {
    NOT_BUILT();
    return {};
}
bool IsGuildType(IngameType /*type*/) {
    NOT_BUILT();
    return {};
}
std::string GetFixedChips() {
    NOT_BUILT();
    return {};
}
std::string GetRandomChips() {
    NOT_BUILT();
    return {};
}
int GetRandomChipCount() {
    NOT_BUILT();
    return {};
}
Direction GetStartGravityType() {
    NOT_BUILT();
    return {};
}
std::string GetGravityKind() {
    NOT_BUILT();
    return {};
}
}
