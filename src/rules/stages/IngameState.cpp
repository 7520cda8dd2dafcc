/*
 * Keeps the selected stage as a record, a map version and a parsed map, and answers questions
 * about it and about the current mode. SelectStage looks up and loads these three and passes them
 * to SetStage, the one place that writes them; EnterStage goes through it and then sets the mode.
 * Most getters fall back to a default when record or map is null, so they can be asked before a
 * stage is selected. The result of a play collects in Outcome, for the lobby to read.
 */
#include "rules/stages/IngameState.h"
#include "rules/log/EventLog.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/StageMap.h"
#include "tables/GuildBattle.h"
#include "tables/IngameStage.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameIds.h"

namespace {
const Table::tb_IngameStage* stageRecord = nullptr;
StageMapVersion mapVersion = StageMapVersion::None;
std::shared_ptr<const StageMapData> stageMap;
bool isReplayed = false;

// The fallback is static so that the reference outlives the call. A reference into a real map may
// last only until SetStage replaces it, so don't hold on to it.
const StageSetupData& GetSetup() {
    static const StageSetupData none{.StartGravityType = {}};
    return stageMap ? stageMap->SetupData : none;
}
}

namespace IngameState {
// ---- Selection ----

void SelectStage(int stageId) {
    // Selecting the same stage again keeps the parsed map. The saved id is compared too, since it
    // can be changed without coming through here.
    if (stageRecord && stageRecord->Id == stageId && UserData::GetCurrentStageId() == stageId) return;
    UserData::SetCurrentStageId(stageId);
    // After the last stage the current one is still to come: it has no row or map.
    const auto* record = Table::IngameStage.TryGetIngameStageById(stageId);
    if (!record) return SetStage(nullptr, StageMapVersion::None, nullptr);
    const auto text = AssetManager::LoadStageMap(stageId);
    SetStage(record, StageMapVersion(record->Version), text ? StageMapData::Parse(stageId, text->Text()) : nullptr);
}

void EnterStage(IngameType type, int stageId) {
    SelectStage(stageId);
    CurrentType = type;
    // HasClearBonus reads CurrentType, so the mode has to be set first. In modes other than Normal
    // and Occupy the replay flag stays as it was.
    if (HasClearBonus()) SetReplay(stageRecord && UserData::SavedStage::GetRepeatCount(stageRecord->Id) > 0);
}

void ReselectCurrentStage(bool isFromTitle) {
    SelectStage(UserData::GetCurrentStageId());
    if (isFromTitle) Outcome.clearedMaxStage = false;
}

// Only Normal and Night plays are checked. The remainder turns a night id into its stage by day:
// offset + 25 is compared as 25 with the last open stage. Ids from twice the offset up need just a
// map.
bool CanEnterStageScene() {
    if (CurrentType != IngameType::Normal && CurrentType != IngameType::Night) return true;
    const bool isInZone = GetStageId() < 2 * Stages::NightIdOffset; // Test stages are in none.
    return stageMap && (!isInZone || Table::Zone.GetLastOpenStage() >= GetStageId() % Stages::NightIdOffset);
}

void SetStage(const Table::tb_IngameStage* record, StageMapVersion version, std::shared_ptr<const StageMapData> map) {
    stageRecord = record;
    mapVersion = version;
    stageMap = std::move(map);
}

int GetStageId() {
    return stageRecord ? stageRecord->Id : 0;
}
const Table::tb_IngameStage* GetStageRecord() {
    return stageRecord;
}
StageMapVersion GetMapVersion() {
    return mapVersion;
}
const StageMapData* GetStageMap() {
    return stageMap.get();
}
bool IsReplay() {
    return isReplayed;
}
void SetReplay(bool isReplay) {
    isReplayed = isReplay;
}

// ---- A play and its result ----

void ResetResult() {
    // The empty braces take PlayOutcome's own defaults, so the result becomes Fail, not None: a
    // play that ends without SetClearResult counts as lost.
    Outcome = {};
}

void SetClearResult(StageResult result, bool clearedMax) {
    Outcome.result = result;
    if (CurrentType == IngameType::Normal) Outcome.clearedMaxStage = clearedMax;
}

// Call it before the new stars are saved, or the gain is lost. 3 stars after a best of 1 add 2, 1
// after 3 adds 0, and a stage without a saved row adds them all.
void SetAddedStars(int stars) {
    const auto* before = UserData::SavedStage::GetSavedStage(UserData::GetCurrentStageId());
    Outcome.addedStars = before ? std::max(stars - before->starCount, 0) : stars;
}

// ---- What the modes differ in ----

int GetModeSkinId(IngameType mode) {
    const EtcDB& chosen = UserData::GetEtcDB();
    switch (mode) {
    case IngameType::Normal: return chosen.NormalCharacterSkinId;
    case IngameType::Tower: return chosen.TowerCharacterSkinId;
    case IngameType::Occupy: return chosen.OccupyCharacterSkinId;
    case IngameType::Night: return chosen.NightCharacterSkinId;
    case IngameType::League: return chosen.LeagueCharacterSkinId;
    default: return 0;
    }
}
// The main character stands in only for None and Normal; the other modes return 0 if no friend was
// chosen.
int GetModeSkinId() {
    const bool isOwn = CurrentType != IngameType::None && CurrentType != IngameType::Normal;
    const int chosen = GetModeSkinId(CurrentType);
    return chosen != 0 || isOwn ? chosen : UserData::GetMainCharacterId();
}

// A record's count of at least 1 goes before the map's, but without a map the answer is 99 even if
// the record has a count.
int GetTurnCount() {
    if (!stageMap) return 99;
    return stageRecord && stageRecord->TurnCount >= 1 ? stageRecord->TurnCount : stageMap->SetupData.MapMove;
}

StageDifficulty GetDifficulty() {
    if (CurrentType == IngameType::Occupy) return OccupyRecord ? OccupyRecord->Difficulty : StageDifficulty::Normal;
    return stageRecord ? stageRecord->Difficult : StageDifficulty::Normal;
}

// Goals weigh by their counts: 5 of 10 and 10 of 10 done make 15 of 20, so 75. The fraction is cut
// off, and no goals give 0.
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

int GetStarCount(int score) {
    return GetSetup().GetStarCount(score);
}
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

namespace Stages {
bool IsInIngameScene() {
    return IngameState::IsStageShown;
}

int GetPlayingId() {
    return IsInIngameScene() ? IngameState::GetStageId() : 0;
}

std::string GetPlayKey() {
    return IsInIngameScene() ? IngameState::PlayKey : Texts::DefaultText;
}

// The account id stands in for an empty account number. The key is only returned; storing it in
// PlayKey is up to the caller.
std::string MakePlayKey() {
    const std::string& number = UserData::GetAccountNo();
    return fmt::format("{}{}", number.empty() ? UserData::GetAccountId() : number, PlayState::NextEventNum());
}
}
