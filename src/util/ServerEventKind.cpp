/*
 * Translates between the places in the event hub and the contents of the game service, both ways
 * through one table. Each lookup walks the rows and takes the first match, so a second row for the
 * same type or content would be ignored in that direction.
 */
#include "util/ServerEventKind.h"

namespace {
// The names don't always agree: MarketReward belongs to PlayReward2, and PlayReward_1 to
// PlayReward1.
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

namespace ServerEvents {
ServerEventKind ToKind(EventHubType type) {
    for (const auto& [hubType, content] : EventsOfTheHub)
        if (hubType == type) return content;
    // No row holds All, so here it can only mean that nothing matched.
    return ServerEventKind::All;
}

EventHubType ToHubType(ServerEventKind wanted) {
    for (const auto& [hubType, content] : EventsOfTheHub)
        if (content == wanted) return hubType;
    return EventHubType::None;
}
}
