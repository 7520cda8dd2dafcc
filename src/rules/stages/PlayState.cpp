/*
 * Works out which zones the player has reached and moves the counters that depend on a stage
 * result. Init derives the zones from the stored highest stage, so the user data and the zone
 * table must be there first; SetMaxStage then carries them forward and looks for a zone reward to
 * present. The functions for the time after a play pass a pointer to an AccountDB field to a few
 * shared helpers, which change the counter and save the account. Failures and league plays also
 * raise an event, but only once the data is stored.
 */
#include "rules/stages/PlayState.h"
#include "engine/base/Log.h"
#include "rules/log/QuestEvents.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace PlayState {
namespace {
int reachedZoneId = 0, nightZoneId = 0;
std::map<int, int> underThreeStars; // The best stars of stages that never gave three.

int GetLastReachedStage() { // No zone has the stage after the last one.
    return IsPastLastOpenStage() ? Table::Zone.GetLastOpenStage() : UserData::GetMaxStageId();
}

// The first time that the player leaves a zone behind, the lobby presents its reward.
int FindPendingZoneReward() {
    // The flag comes from IngameState::SetClearResult, which therefore has to run before
    // SetMaxStage.
    if (!IngameState::Outcome.clearedMaxStage || reachedZoneId < CurrentZoneId) return 0;
    const auto* zone = Table::Zone.TryGetZoneById(CurrentZoneId);
    // The highest stage must lie beyond the zone: if its last stage is 20, the reward is due from
    // 21 on.
    if (!zone || zone->LastStage >= UserData::GetMaxStageId()) return 0;
    const auto* block = UserData::SavedZone::GetSavedZone(CurrentZoneId);
    // A zone without a saved row counts as not yet rewarded.
    return !block || block->GetClearRewarded() == RewardStateType::None ? CurrentZoneId : 0;
}
}

void Init() {
    // A highest stage of 0 means that none is stored yet: it starts at the current stage, but at
    // least at 1.
    if (UserData::GetMaxStageId() == 0) UserData::SetMaxStageId(std::max(1, UserData::GetCurrentStageId()));
    const int currentStage = GetLastReachedStage();
    if (currentStage != UserData::GetCurrentStageId()) UserData::SetCurrentStageId(currentStage);

    const int zoneId = Table::Zone.GetZoneIdByStage(currentStage);
    if (zoneId != 0) reachedZoneId = CurrentZoneId = zoneId;
    const int lastNightZoneId = LocalPrefs::GetLastZoneId();
    // Without a zone for the stage the first one is taken; otherwise the remembered zone goes
    // before the one just found.
    SetNightZoneId(zoneId == 0 ? FirstZoneId : lastNightZoneId != 0 ? lastNightZoneId : zoneId);
    RecountStars();
    LobbyNightMode = UserData::IsNightMode();
}

// Brings the reached zone in line with the stored highest stage when rows are read anew, and drops
// a pending reward. CurrentZoneId stays, so the zone shown by day doesn't jump.
struct StateCache final : UserData::RowCache {
    void Forget() override {}
    void ReadAnew() override {
        PendingZoneRewardId = 0;
        if (const int zoneId = Table::Zone.GetZoneIdByStage(GetLastReachedStage())) reachedZoneId = zoneId;
    }
};
static StateCache stateCache;

void Reset() {
    PendingZoneRewardId = reachedZoneId = CurrentZoneId = nightZoneId = 0;
    LobbyNightMode = false;
    underThreeStars.clear();
}

// The stage is stored first because the checks after it read it back. Past the last open stage the
// zone lookup is skipped and reachedZoneId stays, so the last zone can still give its reward: with
// 40 as the last stage, 41 has no zone but lies beyond it.
void SetMaxStage(int stageId) {
    UserData::SetMaxStageId(stageId);
    if (!IsPastLastOpenStage()) {
        const int zoneId = Table::Zone.GetZoneIdByStage(stageId);
        if (zoneId == 0) return Log::Error("no open zone has the stage {}", stageId);
        reachedZoneId = zoneId;
    }
    PendingZoneRewardId = FindPendingZoneReward();
}

void AdvanceMaxStage() {
    SetMaxStage(UserData::GetMaxStageId() + 1);
}

void SetReachedZoneId(int zoneId) {
    reachedZoneId = zoneId;
}

void SetNightZoneId(int zoneId) {
    nightZoneId = zoneId;
    // By day the choice isn't remembered, so Init can set a zone without overwriting the one last
    // seen by night.
    if (UserData::IsNightMode()) LocalPrefs::SetLastZoneId(zoneId);
}

bool IsPastLastOpenStage() {
    const int lastStage = Table::Zone.GetLastOpenStage();
    // A last stage of 0 means that no end is known, so nobody is past it.
    return lastStage != 0 && lastStage < UserData::GetMaxStageId();
}
int GetReachedZoneId() {
    return reachedZoneId;
}
int GetLastClearedZoneId() {
    return Table::Zone.GetZoneIdByStage(UserData::GetLastClearedStageId());
}
int GetNightZoneId() {
    return nightZoneId;
}
bool IsNightModeUnlocked() {
    // The stage in the constant has to be cleared, not just reached: with 20, night mode opens at
    // a highest stage of 21.
    return TableManager::GetConstInt(ConstKey::NightPlayStage) < UserData::GetMaxStageId();
}

void RecountStars() {
    int stars = 0;
    for (auto* stage : UserData::SavedStage::GetAllStageInfo()) {
        // Night stages must not add to the sum, so stars found on them are set to 0 and written
        // back before adding.
        if (stage->id >= Stages::NightIdOffset && stage->starCount != 0) {
            Log::Debug("the night stage {} had {} stars", stage->id, stage->starCount);
            stage->starCount = 0;
            stage->UpdateDataToDB();
        }
        stars += stage->starCount;
    }
    if (stars != UserData::GetStarCount()) UserData::SetStarCount(stars);
}

int GetAvailableStarCount() {
    return std::max(0, UserData::GetStarCount() - UserData::GetUsedStarCount());
}

bool IsAllNightStagesCleared() {
    for (const auto& [id, zone] : Table::Zone.GetRows()) {
        if (!zone.Open) return true; // The zones behind a closed one can't be reached.
        for (int stage = zone.StartStage; stage <= zone.LastStage; ++stage)
            if (!UserData::SavedStage::IsNightCleared(stage)) return false;
    }
    return true;
}

// Relies on neighbouring zones having consecutive ids. If the next zone starts at stage 21, this
// is true until stage 21 is cleared by day. It is false by day, past the last open stage, or if no
// next zone exists.
bool NeedsMoreNormalPlay() {
    if (!UserData::IsNightMode() || IsPastLastOpenStage()) return false;
    const auto* next = Table::Zone.TryGetZoneById(nightZoneId + 1);
    return next && UserData::GetLastClearedStageId() < next->StartStage;
}

void KeepUnderThreeStars(int stageId, int stars) {
    if (stars >= 3)
        underThreeStars.erase(stageId);
    else
        underThreeStars[stageId] = std::max(stars, underThreeStars[stageId]);
}

// ---- After a play ----

namespace {
using Counter = int AccountDB::*;

void AddOne(Counter counter) {
    ++(UserData::GetAccountDB().*counter);
    UserData::SaveRecord(UserData::GetAccountDB());
}

void Reset(Counter counter) {
    // A counter that is 0 already saves the write.
    if (UserData::GetAccountDB().*counter == 0) return;
    UserData::GetAccountDB().*counter = 0;
    UserData::SaveRecord(UserData::GetAccountDB());
}

// A run of clears that exceeds the best one so far counts for its quest.
void AddToRun(Counter run, Counter best, QuestConditionType quest) {
    UserData::Transaction([&] {
        AccountDB& account = UserData::GetAccountDB();
        // The run grows first and is then compared: run 5 and best 5 give 6, a gain of 1, and the
        // best becomes 6. Run 2 with best 5 gives 3 and no gain, so only the run changes. The
        // transaction keeps the account and the quest progress together.
        const int gain = std::max(0, ++(account.*run) - account.*best);
        account.*best += gain;
        UserData::SaveRecord(account);
        if (gain > 0 && quest != QuestConditionType::None) QuestProgressUpdater::ApplyQuestUpdates({{quest, gain}});
    });
}

void TellWhenStored(PlayResultKind kind, int value) {
    // The time is taken now, not when the callback runs, so the event carries the moment of the
    // result even if storing takes a while.
    UserData::WhenStored([kind, value, now = TimeStamp::GetServerNow()] {
        EventBus::GetEvent<PlayResultEvent>().SetKind(kind).SetTimeStamp(now).SetValue(value).Raise();
    });
}

// The position is sent as the event's value, Normal as 0 up to League as 4, so a new mode belongs
// at the end.
enum class FailedMode { Normal, Night, Tower, Occupy, League };

void AddFailure(Counter counter, FailedMode mode) {
    AddOne(counter);
    TellWhenStored(PlayResultKind::ContinueFailure, int(mode));
}
}

void AddContinueClear() {
    AddToRun(&AccountDB::ContinueClear, &AccountDB::MaxContinueClear, QuestConditionType::ContinueClearNormal);
}
void ResetContinueClear() {
    Reset(&AccountDB::ContinueClear);
}
void AddContinueFailure() {
    AddFailure(&AccountDB::ContinueFailure, FailedMode::Normal);
}
void ResetContinueFailure() {
    Reset(&AccountDB::ContinueFailure);
}

void AddNightContinueClear() {
    // Night runs keep a best value too, but no quest counts them.
    AddToRun(&AccountDB::NightContinueClear, &AccountDB::MaxNightContinueClear, QuestConditionType::None);
}
void ResetNightContinueClear() {
    Reset(&AccountDB::NightContinueClear);
}
void AddContinueFailureNight() {
    AddFailure(&AccountDB::ContinueFailureNight, FailedMode::Night);
}
void ResetContinueFailureNight() {
    Reset(&AccountDB::ContinueFailureNight);
}

void AddContinueFailureTower() {
    AddFailure(&AccountDB::ContinueFailureTower, FailedMode::Tower);
}
void AddContinueFailureOccupy() {
    AddFailure(&AccountDB::ContinueFailureOccupy, FailedMode::Occupy);
}

// Two counters move: the count of all league clears, which ResetLeagueContinueClear leaves alone,
// and the current run, which it sets back to 0.
void AddLeagueClear() {
    AddOne(&AccountDB::LeagueClearCount);
    AddToRun(&AccountDB::LeagueContinueClear, &AccountDB::MaxLeagueContinueClear,
             QuestConditionType::ContinueClearLeague);
}
void ResetLeagueContinueClear() {
    Reset(&AccountDB::LeagueContinueClear);
}
void AddContinueFailureLeague() {
    AddFailure(&AccountDB::ContinueFailureLeague, FailedMode::League);
}
void ResetContinueFailureLeague() {
    Reset(&AccountDB::ContinueFailureLeague);
}
void AddPlayCountLeague() {
    AddOne(&AccountDB::PlayCountLeague);
    TellWhenStored(PlayResultKind::PlayGame, 0);
}
}
