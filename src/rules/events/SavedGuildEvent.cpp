#include "engine/base/Log.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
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

// A new run begins with full tickets.
void Refill(int itemId, int count, std::string_view fullCountKey) {
    const int missing = TableManager::GetConstInt(fullCountKey) - count;
    if (missing > 0)
        RewardManager::AddItem(itemId, missing, MorvLogType::DayChange,
                               ClientLogManager::NewKey(MorvLogType::DayChange));
}
}

SavedGuildEvent::SavedGuildEvent(const ServerEventDB& event) {
    Key = MakeSyncKey(Kind, event.ContentId); // UpdateEventInfo begins its first run.
}

SavedGuildEvent* SavedGuildEvent::GetSavedCompanyEvent(int eventId) {
    return FindBlock<SavedGuildEvent>(eventId);
}

void SavedGuildEvent::UpdateEventInfo(const ServerEventDB& event) {
    Transaction([&] {
        SetEventInfo(event);
        totalScore = subId = score = lastSubId = heartScore = 0;
        UpdateDataToDB();
        if (event.ContentId == int(ServerEventKind::GuildOccupy)) {
            SetOheartUpdateTime(TimeStamp::GetServerNow());
            Refill(FixedItemId::Oheart, RewardManager::GetOheart(), ConstKey::OccupyHeartRefillMax);
        }
        if (event.ContentId == int(ServerEventKind::GuildTower)) {
            SavedServerReward::ResetAllTowerData(event);
            SetTowerUpdateTime(TimeStamp::GetServerNow());
            Refill(FixedItemId::TowerTicket, RewardManager::GetTowerTicket(), ConstKey::TowerTicketRefillMax);
        }
    });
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
    UpdateDataToDB();
}

// The points of a week; those of the previous one are kept.
void SavedGuildEvent::AddContribution(int addScore, int stage) {
    const int week = TimeStamp::GetMondayWeekKey();
    Log::Debug("content {}: {} points of stage {} in the week {}", eventId, addScore, stage, week);
    totalScore = GetMaxStageId();
    if (week == subId) {
        score += Values::ClampDelta(score, addScore, INT32_MAX);
        return;
    }
    lastSubId = std::exchange(subId, week);
    score = addScore;
}

void SavedGuildEvent::SetScore(int newScore) {
    totalScore = score = newScore;
    UpdateDataToDB();
}

void SavedGuildEvent::ResetScoreAfterLeaveGuild() {
    SetScore(0);
}

void SavedGuildEvent::AddHeartScore() {
    ++heartScore;
    UpdateDataToDB();
}

void SavedGuildEvent::SetJoinedEvent() {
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
