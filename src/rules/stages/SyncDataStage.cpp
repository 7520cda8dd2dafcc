/*
 * Holds the player's day and night progress on each stage as one synchronised block. Lookups go by
 * stage id, and changes end in UpdateDataToDB. By day a missing block is made when a record or
 * counter needs it; by night the id is first reduced to the base id, and a stage without a block
 * reads as 0 and is not written. Best score and stars move only upwards, and the failure checks
 * combine the try counters with the results to decide on extra turns.
 */
#include "rules/stages/SyncDataStage.h"
#include "engine/base/Text.h"
#include "rules/stages/StageRules.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataStage)

namespace {
constexpr int MostStars = 3;

// By night a stage has no block of its own.
SyncDataStage* NightBlock(int id) {
    return SyncDataStage::GetSyncDataStage(Stages::ToBaseId(id));
}

// Gives the counters a block even before the first clear; its stars and score are 0 until a record
// is stored.
SyncDataStage& DayBlock(int id) {
    auto* stage = SyncDataStage::GetSyncDataStage(id);
    return stage ? *stage : Create<SyncDataStage>(id, 0, 0, "");
}

// 0 without a block.
int ValueOf(const SyncDataStage* stage, int SyncDataStage::*member) {
    // The member pointer lets one null check serve all the counters and marks that are read
    // through here.
    return stage ? stage->*member : 0;
}

// A null stage is ignored, which lets SetNightReward and AddNightTryCount work without a check of
// their own.
void Store(SyncDataStage* stage, int SyncDataStage::*member, int value) {
    if (!stage) return;
    stage->*member = value;
    stage->UpdateDataToDB();
}

int GetBonusTurnTries() {
    return TableManager::GetConstInt(ConstKey::BonusTurnTries);
}

// Every stage from StartStage to LastStage inclusive needs the full 3 stars; one that was not
// played reads as 0 and ends the search.
bool HasAllStars(const Table::tb_Zone& zone) {
    for (int stage = zone.StartStage; stage <= zone.LastStage; ++stage)
        if (ValueOf(SyncDataStage::GetSyncDataStage(stage), &SyncDataStage::starCount) != MostStars) return false;
    return true;
}
}

SyncDataStage::SyncDataStage(int id, int starCount, int score, std::string oid)
    : id(id), starCount(starCount), score(score), oid(std::move(oid)) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataStage* SyncDataStage::GetSyncDataStage(int id) {
    return FindBlock<SyncDataStage>(id);
}

std::vector<SyncDataStage*> SyncDataStage::GetAllStageInfo() {
    return GetObjectList<SyncDataStage>();
}

// The return value is the gain, not the total: going from 1 star to 3 returns 2, and repeating 3
// stars returns 0. A new block had no stars before, so its whole count is the gain.
int SyncDataStage::UpdateStageRecord(int id, int score, int starCount, const std::string& oid) {
    starCount = std::min(starCount, MostStars);
    auto* stage = GetSyncDataStage(id);
    if (!stage) return Create<SyncDataStage>(id, starCount, score, oid).starCount;
    stage->SetScore(score, oid);
    return stage->SetStarCount(starCount);
}

// ---- By day ----

int SyncDataStage::GetRepeatCount(int id) {
    return ValueOf(GetSyncDataStage(id), &SyncDataStage::repeat);
}

// Each day clear moves clearTime to now. It is assigned before Store so that the update there
// comes after both changes.
int SyncDataStage::AddRepeatCount(int id) {
    SyncDataStage& stage = DayBlock(id);
    stage.clearTime = TimeStamp::GetServerNow();
    Store(&stage, &SyncDataStage::repeat, stage.repeat + 1);
    return stage.repeat;
}

// Fills in the time only if the stage has a block and no time yet; it does not create a block.
void SyncDataStage::UpdateClearTime(int id) {
    if (auto* stage = GetSyncDataStage(id)) stage->UpdateClearTimeData();
}

int SyncDataStage::GetTryCount(int id) {
    return ValueOf(GetSyncDataStage(id), &SyncDataStage::tryCount);
}

int SyncDataStage::AddTryCount(int id) {
    SyncDataStage& stage = DayBlock(id);
    Store(&stage, &SyncDataStage::tryCount, stage.tryCount + 1);
    return stage.tryCount;
}

// ---- By night ----

int SyncDataStage::GetNightRepeatCount(int id) {
    return ValueOf(NightBlock(id), &SyncDataStage::nightRepeat);
}

// The time and play id always describe the latest night clear, while nightRepeat counts them.
// Without a block the result is 0.
int SyncDataStage::AddNightRepeatCount(int id, const std::string& oid) {
    auto* stage = NightBlock(id);
    if (!stage) return 0;
    stage->nclearTime = TimeStamp::GetServerNow();
    stage->noid = oid;
    Store(stage, &SyncDataStage::nightRepeat, stage->nightRepeat + 1);
    return stage->nightRepeat;
}

int SyncDataStage::GetNightTryCount(int id) {
    return ValueOf(NightBlock(id), &SyncDataStage::nightTryCount);
}

// The count is read again after the store, so a missing block gives 0 and not 1.
int SyncDataStage::AddNightTryCount(int id) {
    auto* stage = NightBlock(id);
    Store(stage, &SyncDataStage::nightTryCount, GetNightTryCount(id) + 1);
    return GetNightTryCount(id);
}

bool SyncDataStage::CheckNightClear(int id) {
    return ValueOf(NightBlock(id), &SyncDataStage::nightClear) != 0;
}

// The mark belongs to one stage, the count to all of them. A stage without a block changes
// neither.
void SyncDataStage::SetNightClear(int id) {
    auto* stage = NightBlock(id);
    if (!stage) return;
    Store(stage, &SyncDataStage::nightClear, 1);
    SetNightClearCount(GetNightClearCount() + 1);
}

void SyncDataStage::ResetNightClear(int id) {
    auto* stage = NightBlock(id);
    if (!stage) return;
    // Cleared along with nightClear, as a leftover mark would make CheckNightReward report the
    // next clear as already rewarded. Store then sends both changes.
    stage->nightReward = 0;
    Store(stage, &SyncDataStage::nightClear, 0);
}

bool SyncDataStage::CheckNightReward(int id) {
    return ValueOf(NightBlock(id), &SyncDataStage::nightReward) != 0;
}

void SyncDataStage::SetNightReward(int id) {
    Store(NightBlock(id), &SyncDataStage::nightReward, 1);
}

// The constant lists zone ids separated by semicolons: for "1;2", each stage of both zones needs
// all its stars. An item that cannot be parsed becomes id 0, and a zone that is not found means
// false.
bool SyncDataStage::CheckOpenNightMode() {
    for (const std::string& item : Text::Split(TableManager::GetConstString(ConstKey::NightModeZones), ";")) {
        const auto* zone = Table::Zone.TryGetZoneById(Text::ParseInt(item).value_or(0));
        if (!zone || !HasAllStars(*zone)) return false;
    }
    return true;
}

// ---- Offers after failures ----

bool SyncDataStage::IsBonusTurnFailureState(int id) {
    const auto* stage = GetSyncDataStage(id);
    return stage && stage->starCount <= 0 && stage->tryCount > GetBonusTurnTries();
}

// By night the clear mark takes the place of the stars, so day stars have no influence.
bool SyncDataStage::IsNightBonusTurnFailureState(int id) {
    const auto* stage = NightBlock(id);
    return stage && stage->nightClear <= 0 && stage->nightTryCount > GetBonusTurnTries();
}

// The league uses its own failure counter instead of a stage block, and meets the condition as
// soon as it equals the limit.
bool SyncDataStage::IsLeagueBonusTurnFailureState() {
    return GetContinueFailureLeague() >= GetBonusTurnTries();
}

// ---- One block ----

void SyncDataStage::SetScore(int newScore, const std::string& newOid) {
    // Score and oid change only together, so oid keeps naming the play that set the best score; a
    // tie changes neither.
    if (newScore <= score) return;
    score = newScore;
    oid = newOid;
    UpdateDataToDB();
}

int SyncDataStage::SetStarCount(int newCount) {
    // The new count is limited to 0 to 3 before the subtraction. From 2 stars, a count of 4 gains
    // 1, while a count of 1 gives -1 and returns 0 without an update.
    const int gained = std::clamp(newCount, 0, MostStars) - starCount;
    if (gained <= 0) return 0;
    starCount += gained;
    UpdateDataToDB();
    return gained;
}

void SyncDataStage::UpdateClearTimeData() {
    // Keeps a time that is already there, in contrast to AddRepeatCount.
    if (clearTime) return;
    clearTime = TimeStamp::GetServerNow();
    UpdateDataToDB();
}

// Expects serverData to be a block of this same class, since the cast is not checked. Counters and
// times are left out of the comparison, so they alone do not call KeepLocalState.
void SyncDataStage::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    const auto& other = static_cast<SyncDataStage&>(serverData);
    if (starCount != other.starCount || score != other.score || nightClear != other.nightClear ||
        nightReward != other.nightReward)
        KeepLocalState();
}
}
