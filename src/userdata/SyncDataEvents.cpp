/*
 * Keeps the player's part in timed events, one block for each content, which is used again for
 * every new run. UpdateEventInfo begins a run of a pass event: it settles what the old run left
 * elsewhere, empties the block, copies the new times and stores it. After that SetJoin,
 * SetRewarded and SetIndexed record progress, each storing the block itself. The rank and guild
 * events, and the rank key of the base class, run NOT_BUILT() and return empty values where they
 * have a result.
 */
#include "userdata/SyncDataEvents.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"
#include "server/PassState.h"
#include "userdata/SyncDataBaseData.h"
#include "userdata/SyncDataServerReward.h"
#include "userdata/UserData.h"
#include "util/GameUtil.h"
#include "util/TimeStamp.h"

namespace UserData {
std::string SyncDataEventBase::getRankRedisKey(int /*rankFactor*/, const std::string& /*country*/, int64_t /*time*/) {
    NOT_BUILT();
    return {};
}
// Copies the run's data into the block and stores nothing, so the caller has to end with
// UpdateDataToDB. Note the two ids: id takes the UniqueId of the event, while eventId takes its
// ContentId.
void SyncDataEventBase::SetEventInfo(const ServerEventDB& event) {
    id = event.UniqueId;
    eventId = event.ContentId;
    startTime = event.StartTime;
    endTime = event.EndTime;
    eventGroup = event.Group;
    closeTime = event.CloseTime;
}
SyncDataRankEvent::SyncDataRankEvent(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataRankEvent* SyncDataRankEvent::GetSyncDataRankEvent(int /*eventId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::UpdateEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataRankEvent::AddScore(int /*score*/, int /*stage*/, const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
int SyncDataRankEvent::AddGrade() {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::CheckAbleReceiveReward(int /*contentId*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::CheckAbleReceiveRewardWithoutPlay() const {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::SetRewarded() {
    NOT_BUILT();
}
void SyncDataRankEvent::ResetRewarded() {
    NOT_BUILT();
}
bool SyncDataRankEvent::CheckIndexed(int /*index*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::SetIndexed(int /*index*/) {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::ResetIndexed(int /*index*/) {
    NOT_BUILT();
}
void SyncDataRankEvent::SetRankKeyIndexed() {
    NOT_BUILT();
}
bool SyncDataRankEvent::CheckRankKeyIndexed() const {
    NOT_BUILT();
    return {};
}
int SyncDataRankEvent::GetLeagueGrade() const {
    NOT_BUILT();
    return {};
}
QuestConditionType SyncDataRankEvent::GetLeagueGradeQuestConditionType() const {
    NOT_BUILT();
    return {};
}
PMRankEvent SyncDataRankEvent::GetRankPacketData() const {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
// ---- Passes and other contents that are joined and settled ----

SyncDataPassEvent::SyncDataPassEvent(const ServerEventDB& event) {
    Key = MakeSyncKey(Kind, event.ContentId); // UpdateEventInfo begins its first run
}

SyncDataPassEvent* SyncDataPassEvent::GetSyncDataPassEvent(int eventId) {
    return FindBlock<SyncDataPassEvent>(eventId);
}

// Begins a new run and drops the progress of the old one: score, shop, join, rewards and records.
// Calling it again for a run already in progress would clear that as well, as nothing here
// compares the runs.
void SyncDataPassEvent::UpdateEventInfo(const ServerEventDB& event) {
    // Only for the Pass content: if CutOldPassBlock returns true, the block is left as it is, and
    // neither the clean-up nor the reset below takes place.
    if (event.ContentId == int(ServerEventKind::Pass) && ServerData::CutOldPassBlock(event)) return;
    // The clean-up elsewhere and the reset of this block belong together, so they share one
    // transaction.
    Transaction([&] {
        // Has to come before the fields are cleared and SetEventInfo replaces the old times.
        LeaveOldRun(event);
        rewards.clear();
        rewardRecords.clear();
        records.clear();
        SetEventInfo(event);
        score = shopId = join = rewarded = 0;
        // Stored once, after all fields have their new values.
        UpdateDataToDB();
    });
}

// What the contents keep elsewhere, while the block still tells of the old run.
void SyncDataPassEvent::LeaveOldRun(const ServerEventDB& event) {
    // Contents not named here keep nothing elsewhere that has to be settled, and for them only the
    // block is reset.
    switch (ServerEventKind(event.ContentId)) {
    case ServerEventKind::BonusShop: SyncDataBaseData::RemoveAllShopBonusRecordEnd(); break;
    case ServerEventKind::GatherDia: SyncDataServerReward::ResetGatherData(event); break;
    case ServerEventKind::AttendW: SyncDataServerReward::ResetWeeklyAttendData(event); break;
    case ServerEventKind::AttendM: SyncDataServerReward::ResetMonthlyAttendData(event); break;
    case ServerEventKind::Pass: ServerData::LeaveOldPass(); break;
    default: break;
    }
}

void SyncDataPassEvent::SetJoin() {
    join = 1;
    UpdateDataToDB();
}

void SyncDataPassEvent::SetRewarded() {
    rewarded = 1;
    UpdateDataToDB();
}

// Tells whether the reward with this index has been taken. The list holds indexes in the order
// they were taken, so it is searched from the start.
bool SyncDataPassEvent::CheckIndexed(int index) const {
    return std::ranges::find(rewards, index) != rewards.end();
}

// Takes each index once. With rewards 2 and 5, a call with 7 makes them 2, 5, 7 and returns true;
// another call with 5 returns false and stores nothing.
bool SyncDataPassEvent::SetIndexed(int index) {
    if (CheckIndexed(index)) return false;
    rewards.push_back(index);
    // Added together with the reward, so that both lists keep the same order and the same place
    // stands for the same reward. ResetIndexed relies on this.
    rewardRecords.push_back({index, TimeStamp::GetServerNow()});
    UpdateDataToDB();
    return true;
}

void SyncDataPassEvent::ResetIndexed(int index) {
    const auto found = std::ranges::find(rewards, index);
    if (found == rewards.end()) return;
    // Worked out before the erase, which makes the iterator invalid. For index 5 in 2, 5, 7 the
    // place is 1.
    const size_t place = size_t(found - rewards.begin());
    rewards.erase(found);
    // The list of records may be shorter than the rewards; then there is no record to take out.
    if (place < rewardRecords.size()) rewardRecords.erase(rewardRecords.begin() + ptrdiff_t(place));
    UpdateDataToDB();
}

// Clears only the rewards taken and their times. Score, join, shop and the event's times stay,
// unlike in UpdateEventInfo.
void SyncDataPassEvent::resetNewPassRewards() {
    rewards.clear();
    rewardRecords.clear();
    UpdateDataToDB();
}

// ---- Guild contents ----

SyncDataGuildEvent::SyncDataGuildEvent(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataGuildEvent* SyncDataGuildEvent::GetSyncDataCompanyEvent(int /*eventId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::UpdateEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::AddScore(int /*score*/, int /*stage*/, const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetScore(int /*score*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::ResetScoreAfterLeaveGuild() {
    NOT_BUILT();
}
void SyncDataGuildEvent::AddHeartScore() {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetJoinedEvent() {
    NOT_BUILT();
}
bool SyncDataGuildEvent::CheckJoinedEvent() const {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::ResetJoinedEvent() {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetPlayedEvent() {
    NOT_BUILT();
}
bool SyncDataGuildEvent::CheckPlayedEvent() const {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::SetEventPlayDisableState(int /*eventId*/) {
    NOT_BUILT();
}
}
