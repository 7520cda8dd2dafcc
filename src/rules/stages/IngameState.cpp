#include "rules/stages/IngameState.h"
#include "rules/characters/Characters.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/StageMap.h"
#include "tables/GuildBattle.h"
#include "tables/IngameStage.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameIds.h"

namespace {
const StageSetupData& GetSetup() {
    static const StageSetupData none{.StartGravityType = {}};
    return IngameState::StageMap ? IngameState::StageMap->SetupData : none;
}
}

namespace IngameState {
// ---- Selection ----

void SelectStage(int stageId) {
    if (!StageRecord || StageRecord->Id != stageId || UserData::GetCurrentStageId() != stageId) {
        UserData::SetCurrentStageId(stageId);
        StageRecord = Table::IngameStage.TryGetIngameStageById(stageId);
        LoadStageMap(stageId);
    }
    if (StageRecord) MapVersion = StageMapVersion(StageRecord->Version);
}

bool EnterStage(IngameType type, int stageId) {
    SelectStage(stageId);
    CurrentType = type;
    if (HasClearBonus()) IsReplay = StageRecord && UserData::SavedStage::GetRepeatCount(StageRecord->Id) > 0;
    return true;
}

void ReselectCurrentStage(bool isFromTitle) {
    SelectStage(UserData::GetCurrentStageId());
    if (isFromTitle) Outcome.clearedMaxStage = false;
}

bool CanEnterStageScene() {
    if (CurrentType != IngameType::Normal && CurrentType != IngameType::Night) return true;
    const bool isInZone = MapStageId < 2 * Stages::NightIdOffset; // Test stages are in none.
    return StageMap && (!isInZone || Table::Zone.GetLastOpenStage() >= MapStageId % Stages::NightIdOffset);
}

void LoadStageMap(int stageId) {
    // After the last stage the current one is still to come: it has no row or map.
    const auto text = StageRecord ? AssetManager::LoadStageMap(stageId) : AssetRef<TextAsset>();
    StageMap = text ? StageMapData::Parse(stageId, text->Text()) : nullptr;
    MapStageId = StageMap ? stageId : 0;
}

// ---- A play and its result ----

void ResetResult() {
    Outcome = {};
}

void SetClearResult(StageResult result, bool clearedMax) {
    Outcome.result = result;
    if (CurrentType == IngameType::Normal) Outcome.clearedMaxStage = clearedMax;
}

void SetAddedStars(int stars) {
    const auto* before = UserData::SavedStage::GetSavedStage(UserData::GetCurrentStageId());
    Outcome.addedStars = before ? std::max(stars - before->starCount, 0) : stars;
}

// ---- What the modes differ in ----

int GetModeSkinId() {
    const bool isOwn = CurrentType != IngameType::None && CurrentType != IngameType::Normal;
    const int chosen = Characters::GetModeSkinId(CurrentType);
    return chosen != 0 || isOwn ? chosen : UserData::GetMainCharacterId();
}

int GetTurnCount() {
    if (!StageMap) return 99;
    return StageRecord && StageRecord->TurnCount >= 1 ? StageRecord->TurnCount : StageMap->SetupData.MapMove;
}

StageDifficulty GetDifficulty() {
    if (CurrentType == IngameType::Occupy) return OccupyRecord ? OccupyRecord->Difficulty : StageDifficulty::Normal;
    return StageRecord ? StageRecord->Difficult : StageDifficulty::Normal;
}

int GetMissionDonePercent() {
    int total = 0, done = 0;
    for (const MissionInfo& mission : Missions) {
        total += mission.total;
        done += mission.total - mission.remaining;
    }
    return total == 0 ? 0 : int(float(done) / float(total) * 100);
}

bool HasClearBonus() {
    return CurrentType == IngameType::Normal || CurrentType == IngameType::Occupy;
}
bool IsNormalType() {
    return CurrentType == IngameType::None || CurrentType == IngameType::Normal;
}
bool IsGuildType(IngameType type) {
    return type == IngameType::Tower || type == IngameType::Occupy;
}

// ---- From the map: empty without one ----

std::string GetFixedChips() {
    return GetSetup().FixedChips;
}
std::string GetRandomChips() {
    return GetSetup().RandomChips;
}
int GetRandomChipCount() {
    return GetSetup().RandomChipCount;
}
Direction GetStartGravityType() {
    return GetSetup().StartGravityType;
}
std::string GetGravityKind() {
    return GetSetup().GravityKind;
}
}
