/*
 * Keeps the player's progress on each stage in one saved block, which holds the day and night
 * results side by side. The static methods find a block by stage id, read or change its numbers
 * and pass the change on through UpdateDataToDB. Stage records and day counters create a missing
 * block, while night operations first turn the id into the base id and change nothing if that
 * stage has no block. Stars and best score never fall through these methods, and callers get back
 * the number of stars gained.
 */
#include "rules/stages/SavedStage.h"
#include "engine/base/Text.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedStage)

namespace {
constexpr int MostStars = 3;

// By night a stage has no block of its own.
SavedStage* NightBlock(int id) {
    return SavedStage::GetSavedStage(Stages::ToBaseId(id));
}

// A new block starts without stars, score or play id, so a stage that was tried but not yet
// cleared can still count its tries.
SavedStage& DayBlock(int id) {
    auto* stage = SavedStage::GetSavedStage(id);
    return stage ? *stage : Create<SavedStage>(id, 0, 0, "");
}

// 0 without a block.
int ValueOf(const SavedStage* stage, int SavedStage::*member) {
    return stage ? stage->*member : 0;
}

// Accepts null and then does nothing, so night callers may pass on the result of NightBlock
// unchecked.
void Store(SavedStage* stage, int SavedStage::*member, int value) {
    if (!stage) return;
    stage->*member = value;
    stage->UpdateDataToDB();
}

int GetBonusTurnTries() {
    return TableManager::GetConstInt(ConstKey::BonusTurnTries);
}

// Both ends of the range belong to the zone. A stage without a block counts as 0 stars and fails
// the check.
bool HasAllStars(const Table::tb_Zone& zone) {
    for (int stage = zone.StartStage; stage <= zone.LastStage; ++stage)
        if (ValueOf(SavedStage::GetSavedStage(stage), &SavedStage::starCount) != MostStars) return false;
    return true;
}
}

SavedStage::SavedStage(int id, int starCount, int score, std::string oid)
    : id(id), starCount(starCount), score(score), oid(std::move(oid)) {
    Key = MakeSyncKey(Kind, id);
}

SavedStage* SavedStage::GetSavedStage(int id) {
    return FindBlock<SavedStage>(id);
}

std::vector<SavedStage*> SavedStage::GetAllStageInfo() {
    return GetObjectList<SavedStage>();
}

// Score and stars are raised independently. With 2 stars stored, a play of 3 stars returns 1; a
// play of 1 star returns 0 but still replaces a lower score. The first record returns all its
// stars as gained.
int SavedStage::UpdateStageRecord(int id, int score, int starCount, const std::string& oid) {
    starCount = std::min(starCount, MostStars);
    auto* stage = GetSavedStage(id);
    if (!stage) return Create<SavedStage>(id, starCount, score, oid).starCount;
    stage->SetScore(score, oid);
    return stage->SetStarCount(starCount);
}

// ---- By day ----

int SavedStage::GetRepeatCount(int id) {
    return ValueOf(GetSavedStage(id), &SavedStage::repeat);
}

int SavedStage::AddRepeatCount(int id) {
    SavedStage& stage = DayBlock(id);
    // Set before Store, so that one UpdateDataToDB follows both changes. Unlike UpdateClearTime,
    // this replaces an earlier time.
    stage.clearTime = TimeStamp::GetServerNow();
    Store(&stage, &SavedStage::repeat, stage.repeat + 1);
    return stage.repeat;
}

void SavedStage::UpdateClearTime(int id) {
    if (auto* stage = GetSavedStage(id)) stage->UpdateClearTimeData();
}

int SavedStage::GetTryCount(int id) {
    return ValueOf(GetSavedStage(id), &SavedStage::tryCount);
}

int SavedStage::AddTryCount(int id) {
    SavedStage& stage = DayBlock(id);
    Store(&stage, &SavedStage::tryCount, stage.tryCount + 1);
    return stage.tryCount;
}

// ---- By night ----

int SavedStage::GetNightRepeatCount(int id) {
    return ValueOf(NightBlock(id), &SavedStage::nightRepeat);
}

// Returns 0 and records nothing if the stage has no block.
int SavedStage::AddNightRepeatCount(int id, const std::string& oid) {
    auto* stage = NightBlock(id);
    if (!stage) return 0;
    stage->nclearTime = TimeStamp::GetServerNow();
    stage->noid = oid;
    Store(stage, &SavedStage::nightRepeat, stage->nightRepeat + 1);
    return stage->nightRepeat;
}

int SavedStage::GetNightTryCount(int id) {
    return ValueOf(NightBlock(id), &SavedStage::nightTryCount);
}

// Without a block the store is skipped and the reread count is 0, so no null check is needed here.
int SavedStage::AddNightTryCount(int id) {
    auto* stage = NightBlock(id);
    Store(stage, &SavedStage::nightTryCount, GetNightTryCount(id) + 1);
    return GetNightTryCount(id);
}

bool SavedStage::IsNightCleared(int id) {
    return ValueOf(NightBlock(id), &SavedStage::nightClear) != 0;
}

void SavedStage::SetNightClear(int id) {
    auto* stage = NightBlock(id);
    // Leaving here also keeps the overall count of night clears unchanged for a stage without a
    // block.
    if (!stage) return;
    Store(stage, &SavedStage::nightClear, 1);
    SetNightClearCount(GetNightClearCount() + 1);
}

// The reward mark goes together with the clear mark, so the next night clear can be rewarded
// again. The overall count of night clears stays as it is.
void SavedStage::ResetNightClear(int id) {
    auto* stage = NightBlock(id);
    if (!stage) return;
    stage->nightReward = 0;
    Store(stage, &SavedStage::nightClear, 0);
}

bool SavedStage::CheckNightReward(int id) {
    return ValueOf(NightBlock(id), &SavedStage::nightReward) != 0;
}

void SavedStage::SetNightReward(int id) {
    Store(NightBlock(id), &SavedStage::nightReward, 1);
}

bool SavedStage::CheckOpenNightMode() {
    for (const std::string& item : Text::Split(TableManager::GetConstString(ConstKey::NightModeZones), ";")) {
        // An item that is no number is looked up as zone 0. One unknown zone is enough to keep the
        // night closed.
        const auto* zone = Table::Zone.TryGetZoneById(Text::ParseInt(item).value_or(0));
        if (!zone || !HasAllStars(*zone)) return false;
    }
    return true;
}

// ---- Offers after failures ----

bool SavedStage::IsBonusTurnFailureState(int id) {
    const auto* stage = GetSavedStage(id);
    return stage && stage->starCount <= 0 && stage->tryCount > GetBonusTurnTries();
}

bool SavedStage::IsNightBonusTurnFailureState(int id) {
    const auto* stage = NightBlock(id);
    return stage && stage->nightClear <= 0 && stage->nightTryCount > GetBonusTurnTries();
}

// Here reaching the limit is enough: with a limit of 3, the third failure counts.
bool SavedStage::IsLeagueBonusTurnFailureState() {
    return GetContinueFailureLeague() >= GetBonusTurnTries();
}

// ---- One block ----

void SavedStage::SetScore(int newScore, const std::string& newOid) {
    // An equal score keeps the earlier play, so oid still names the first play that reached the
    // best score.
    if (newScore <= score) return;
    score = newScore;
    oid = newOid;
    UpdateDataToDB();
}

int SavedStage::SetStarCount(int newCount) {
    // With 1 star stored, a count of 5 is cut to 3 and gains 2; a count of 0 gives -1, which
    // leaves the block alone.
    const int gained = std::clamp(newCount, 0, MostStars) - starCount;
    if (gained <= 0) return 0;
    starCount += gained;
    UpdateDataToDB();
    return gained;
}

void SavedStage::UpdateClearTimeData() {
    // Zero means not cleared yet; a time that is already set is kept.
    if (clearTime) return;
    clearTime = TimeStamp::GetServerNow();
    UpdateDataToDB();
}

// Only stars, score and the two night marks decide. Differences in tries, repeats or times alone
// do not call KeepLocalState.
void SavedStage::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedStage&>(serverData);
    if (starCount != other.starCount || score != other.score || nightClear != other.nightClear ||
        nightReward != other.nightReward)
        KeepLocalState();
}
}
