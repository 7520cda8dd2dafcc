/*
 * Holds what the blocks of server events share, and the pass block. SetEventInfo copies a run into
 * a block, while AddMark and RemoveMark keep two lists in step: the indexes received and their
 * times. The methods of SavedPassEvent change the fields first and then call UpdateDataToDB, and
 * leave that call out where a mark changed nothing.
 */
#include "rules/events/SavedEvents.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED(SavedEvent)
DESCRIBED_BLOCK(SavedRankEvent)
DESCRIBED_BLOCK(SavedPassEvent)
DESCRIBED_BLOCK(SavedGuildEvent)

std::string SavedEvent::GetRankKey(int rankFactor, const std::string& country, int64_t time) {
    const auto moment = TimeStamp::ToDateTime(int(time));
    // Hours and minutes follow the date key without a separator: 09:05 adds 0905, then a colon and
    // the country.
    const auto sinceMidnight = std::chrono::hh_mm_ss(moment - std::chrono::floor<std::chrono::days>(moment));
    return fmt::format("{}:{}{:02}{:02}:{}", rankFactor, TimeStamp::ToDateKey(moment), sinceMidnight.hours().count(),
                       sinceMidnight.minutes().count(), country);
}

void SavedEvent::SetEventInfo(const ServerEventDB& event) {
    id = event.UniqueId;
    eventId = event.ContentId;
    startTime = event.StartTime;
    endTime = event.EndTime;
    eventGroup = event.Group;
    closeTime = event.CloseTime;
}

bool SavedEvent::AddMark(int index, std::vector<int>& indexes, std::vector<IdTime>& times) {
    // A repeated index is refused, so a reward keeps the time at which it was first received.
    if (std::ranges::find(indexes, index) != indexes.end()) return false;
    indexes.push_back(index);
    times.push_back({index, TimeStamp::GetServerNow()});
    return true;
}

bool SavedEvent::RemoveMark(int index, std::vector<int>& indexes, std::vector<IdTime>& times) {
    const auto found = std::ranges::find(indexes, index);
    if (found == indexes.end()) return false;
    // The place is taken before the erase, which invalidates the iterator. Removing 7 from {4, 7,
    // 9} gives place 1, so times loses its second entry; if times has just one entry, it stays as
    // it is.
    const auto place = found - indexes.begin();
    indexes.erase(found);
    if (place < std::ssize(times)) times.erase(times.begin() + place);
    return true;
}

// ---- Passes and other contents that are joined and settled ----

SavedPassEvent::SavedPassEvent(const ServerEventDB& event) {
    Key = MakeSyncKey(Kind, event.ContentId); // UpdateEventInfo begins its first run.
}

SavedPassEvent* SavedPassEvent::GetSavedPassEvent(int eventId) {
    return FindBlock<SavedPassEvent>(eventId);
}

void SavedPassEvent::UpdateEventInfo(const ServerEventDB& event) {
    rewards.clear();
    rewardRecords.clear();
    records.clear();
    SetEventInfo(event);
    // settledRuns is left out on purpose of this reset: it keeps earlier runs, which may have to
    // start again.
    score = shopId = join = rewarded = goldenMedals = 0;
    UpdateDataToDB();
}

void SavedPassEvent::SetJoin() {
    join = 1;
    UpdateDataToDB();
}

void SavedPassEvent::SetRewarded() {
    rewarded = 1;
    UpdateDataToDB();
}

bool SavedPassEvent::CheckIndexed(int index) const {
    return std::ranges::find(rewards, index) != rewards.end();
}

bool SavedPassEvent::SetIndexed(int index) {
    if (!AddMark(index, rewards, rewardRecords)) return false;
    UpdateDataToDB();
    return true;
}

void SavedPassEvent::ResetIndexed(int index) {
    if (RemoveMark(index, rewards, rewardRecords)) UpdateDataToDB();
}

void SavedPassEvent::ResetNewPassRewards() {
    rewards.clear();
    rewardRecords.clear();
    UpdateDataToDB();
}
}
