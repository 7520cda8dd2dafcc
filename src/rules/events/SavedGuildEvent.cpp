/*
 * Keeps the player's part in guild contents in one set of fields whose meaning changes with
 * eventId. AddScore picks the way of counting by content: tower, occupation or weekly
 * contribution. For the contents of IsBattle, lastSubId and heartScore serve as joined and played
 * marks, while the contribution uses lastSubId for a week. Code that touches these fields must
 * therefore look at the content first.
 */
#include "engine/base/Log.h"
#include "rules/events/SavedEvents.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
namespace {
// Contents that cost tickets: joined and played are marks of theirs in lastSubId and heartScore.
bool IsBattle(int contentId) {
    const auto content = ServerEventKind(contentId);
    return content == ServerEventKind::GuildTower || content == ServerEventKind::GuildOccupy ||
           content == ServerEventKind::GuildConquest;
}
}

SavedGuildEvent::SavedGuildEvent(const ServerEventDB& event) {
    Key = MakeSyncKey(Kind, event.ContentId); // UpdateEventInfo begins its first run.
}

SavedGuildEvent* SavedGuildEvent::GetSavedCompanyEvent(int eventId) {
    return FindBlock<SavedGuildEvent>(eventId);
}

void SavedGuildEvent::UpdateEventInfo(const ServerEventDB& event) {
    SetEventInfo(event);
    // disableEventId isn't reset, so it outlasts the change of run.
    totalScore = subId = score = lastSubId = heartScore = 0;
    UpdateDataToDB();
}

void SavedGuildEvent::AddScore(int addScore, int stage, const ServerEventDB& /*event*/) {
    switch (ServerEventKind(eventId)) {
    case ServerEventKind::GuildTower:
        totalScore += Values::ClampDelta(totalScore, addScore, INT32_MAX);
        ++score; // Counts the clears.
        break;
    case ServerEventKind::GuildOccupy: score += Values::ClampDelta(score, addScore, INT32_MAX); break;
    case ServerEventKind::GuildContribution: AddContribution(addScore, stage); break;
    default: break;
    }
    // This also saves what AddContribution changed, as that method doesn't save by itself.
    UpdateDataToDB();
}

// The points of a week; those of the previous one are kept.
void SavedGuildEvent::AddContribution(int addScore, int stage) {
    const int week = TimeStamp::GetMondayWeekKey();
    Log::Debug("content {}: {} points of stage {} in the week {}", eventId, addScore, stage, week);
    // Replaced, not added to: it mirrors the highest stage at the time of the last contribution.
    totalScore = GetMaxStageId();
    if (week == subId) {
        score += Values::ClampDelta(score, addScore, INT32_MAX);
        return;
    }
    // With subId 20 and score 50, 5 points in week 21 give lastSubId 20, subId 21 and score 5. The
    // exchange hands over the old key before it is overwritten.
    lastSubId = std::exchange(subId, week);
    score = addScore;
}

void SavedGuildEvent::SetScore(int newScore) {
    totalScore = score = newScore;
    UpdateDataToDB();
}

void SavedGuildEvent::ResetScoreAfterLeaveGuild() {
    // The week and the marks stay, so further contributions in the same week add to 0.
    SetScore(0);
}

void SavedGuildEvent::AddHeartScore() {
    ++heartScore;
    UpdateDataToDB();
}

void SavedGuildEvent::SetJoinedEvent() {
    // The check of the content protects the week key that a contribution block keeps in lastSubId.
    // A second call doesn't write again.
    if (!IsBattle(eventId) || lastSubId != 0) return;
    lastSubId = 1;
    UpdateDataToDB();
}

bool SavedGuildEvent::CheckJoinedEvent() const {
    return IsBattle(eventId) && lastSubId > 0;
}

void SavedGuildEvent::ResetJoinedEvent() {
    if (!IsBattle(eventId) || lastSubId == 0) return;
    lastSubId = 0;
    UpdateDataToDB();
}

void SavedGuildEvent::SetPlayedEvent() {
    if (!IsBattle(eventId) || heartScore != 0) return;
    heartScore = 1;
    UpdateDataToDB();
}

bool SavedGuildEvent::CheckPlayedEvent() const {
    return IsBattle(eventId) && heartScore > 0;
}

void SavedGuildEvent::SetEventPlayDisableState(int uniqueId) {
    disableEventId = uniqueId;
    UpdateDataToDB();
}
}
