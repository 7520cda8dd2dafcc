/*
 * Turns event times into display texts, decides by stage progress whether an event hub is open,
 * and maps a content to the kind of saved data behind its event. The period texts share one date
 * conversion, while FormatDate builds its own text with hours and minutes. Modes and contents
 * without a match fall back to a default text or to None, and hubs without a stage rule count as
 * open.
 */
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "tables/Content.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace ServerEvents {
// Converts to display time before splitting off the day, so that date and clock belong to the same
// shown day. Seconds are dropped: a display time of 2024-03-05 07:08:59 gives "2024-03-05 07:08".
std::string FormatDate(int64_t seconds) {
    const auto time = TimeStamp::ToDisplayTime(TimeStamp::DateTime(std::chrono::seconds(seconds)));
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(time));
    // What remains after taking off the whole days is the time since midnight.
    const std::chrono::hh_mm_ss clock(time - std::chrono::floor<std::chrono::days>(time));
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}", int(date.year()), unsigned(date.month()), unsigned(date.day()),
                       clock.hours().count(), clock.minutes().count());
}

// The return type is deduced, so this has to be defined above the functions that use it. Unlike
// FormatDate, it makes no ToDisplayTime call.
static auto DateKeyOf(int64_t seconds) {
    return TimeStamp::ToDateKey(TimeStamp::DateTime(std::chrono::seconds(seconds)));
}
std::string FormatPeriod(const ServerEventDB& event) {
    return fmt::format("{}~{}", DateKeyOf(event.StartTime), DateKeyOf(event.EndTime));
}
// Same dates as FormatPeriod, but from the player's saved event and joined by "-" instead of "~".
std::string FormatEventBlockPeriodText(const UserData::SavedEvent& event) {
    return fmt::format("{}-{}", DateKeyOf(event.startTime), DateKeyOf(event.endTime));
}

std::string FormatModePeriod(IngameType mode) {
    // All stands here for a mode without an event. It is never looked up, so such a mode gets the
    // default text, just as a mode whose event isn't found.
    const ServerEventKind kind = mode == IngameType::League   ? ServerEventKind::AllClearRank
                                 : mode == IngameType::Occupy ? ServerEventKind::GuildOccupy
                                 : mode == IngameType::Tower  ? ServerEventKind::GuildTower
                                                              : ServerEventKind::All;
    const auto* event = kind != ServerEventKind::All ? Get(int(kind)) : nullptr;
    return event ? FormatPeriod(*event) : Texts::DefaultText;
}

bool IsHubOpen(EventHubType type) {
    // Built once, on the first call. It holds the names of the constants rather than their values,
    // which are read anew on each call.
    static const std::map<EventHubType, std::string_view> openStages = {
        {EventHubType::MonthlyAttendance, ConstKey::MonthlyAttendanceOpenStage},
        {EventHubType::WeeklyAttendance, ConstKey::WeeklyAttendanceOpenStage},
        {EventHubType::Coffee, ConstKey::CoffeeOpenStage},
        {EventHubType::Experiment, ConstKey::ExperimentOpenStage},
        {EventHubType::ExperimentNight, ConstKey::ExperimentNightOpenStage},
        {EventHubType::GetSkin, ConstKey::GetSkinOpenStage},
        {EventHubType::BlockMaking, ConstKey::BlockMakingOpenStage}};
    const auto stage = openStages.find(type);
    // A hub without an entry has no stage condition. For the others, reaching the stage is enough:
    // with a constant of 30, a highest stage of 30 opens the hub and 29 doesn't.
    return stage == openStages.end() || UserData::GetMaxStageId() >= TableManager::GetConstInt(stage->second);
}

// None means either an unknown content or an event type that isn't listed. A new event type that
// keeps saved data needs a case here, or callers get None for it.
SyncDataType GetSyncKindOfContent(int contentId) {
    const auto* content = Table::Content.TryGetContentById(contentId);
    if (!content) return SyncDataType::None;
    switch (content->EventType) {
    case EventType::RankTreasureEvent:
    case EventType::RankRushEvent:
    case EventType::RankRaceEvent:
    case EventType::AllClearRank:
    case EventType::AllClearDaily:
    case EventType::ConRank:
    case EventType::PrivateClear:
    case EventType::PrivateConClear:
    case EventType::BlockMaking:
    case EventType::NightPrivateClear:
    case EventType::Running:
    case EventType::Dessert: return SyncDataType::Rankevent;
    case EventType::PassEvent:
    case EventType::AttendW:
    case EventType::Gather:
    case EventType::AttendM:
    case EventType::GetSkin:
    case EventType::PlayReward:
    case EventType::MaintenanceReward:
    case EventType::Dice:
    case EventType::BonusShop:
    case EventType::Waffle: return SyncDataType::Passevent;
    case EventType::GuildContributionEvent:
    case EventType::GuildTower:
    case EventType::GuildOccupation:
    case EventType::GuildConquest: return SyncDataType::CompanyPoint;
    default: return SyncDataType::None;
    }
}
}
