/*
 * Rolls chances and ids, filters values by week, and translates between hub types and server event
 * kinds through one table that is read in both directions.
 */
#include "util/GameIds.h"
#include "engine/base/Random.h"
#include "util/TimeStamp.h"

namespace {
// Each type and each kind stands here once, which makes the two lookups inverse to each other.
// With a duplicate, the first row would win.
constexpr std::pair<EventHubType, ServerEventKind> EventsOfTheHub[] = {
    {EventHubType::MonthlyAttendance, ServerEventKind::AttendM},
    {EventHubType::WeeklyAttendance, ServerEventKind::AttendW},
    {EventHubType::Coffee, ServerEventKind::Coffee},
    {EventHubType::PreReserve, ServerEventKind::PreReserve},
    {EventHubType::Experiment, ServerEventKind::Experiment},
    {EventHubType::ExperimentNight, ServerEventKind::ExperimentNight},
    {EventHubType::GetSkin, ServerEventKind::GetSkin},
    {EventHubType::BlockMaking, ServerEventKind::BlockMaking},
    {EventHubType::PlayReward_1, ServerEventKind::PlayReward1},
    {EventHubType::MarketReward, ServerEventKind::PlayReward2},
    {EventHubType::PlayReward, ServerEventKind::PlayReward},
    {EventHubType::MaintenanceReward, ServerEventKind::MaintenanceReward},
};
}

namespace Values {
// At most, not below: 0 percent still happen once in a hundred times.
bool RollPercent(float percent) {
    // A roll equal to the percentage passes too: 30 accepts the rolls 0 to 30. A negative
    // percentage never passes.
    return float(Random::Range(0, 100)) <= std::min(percent, 100.0f);
}

int NextRandomId() {
    return Random::Range(0, 1'000'000'000);
}

int ValueIfLastWeek(int weekKey, int value) {
    // A value from the current week gives 0 as well, just like one that is older than last week.
    return weekKey == TimeStamp::GetMondayWeekKey(-1) ? value : 0;
}
}

namespace ServerEvents {
ServerEventKind ToServerEventContent(EventHubType type) {
    for (const auto& [hubType, content] : EventsOfTheHub)
        if (hubType == type) return content;
    // All doubles as the answer for a hub type without a row.
    return ServerEventKind::All;
}

EventHubType ToEventHubType(ServerEventKind wanted) {
    for (const auto& [hubType, content] : EventsOfTheHub)
        if (content == wanted) return hubType;
    return EventHubType::None;
}
}
