// The one clock of the game's rules. Times are unix seconds; days begin at 00:00 UTC, whatever the device's time zone.
#pragma once
#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace TimeStamp {
using DateTime = std::chrono::sys_seconds;

constexpr int SecondsPerMinute = 60, SecondsPerHour = 3'600, SecondsPerDay = 86'400;

// Shifts of the clock, all 0 in a normal run.
inline int hourShift = 0;       // Hours added to the device's clock.
inline int secondsDiff = 0;     // Seconds taken from the device's clock.
inline int weekdayOverride = 0; // 1 to 7: GetDayOfWeek returns it.

int GetServerNow();
int GetDeviceNow(); // Leaves secondsDiff out.
DateTime GetServerDateTime();
int64_t GetServerNowTicks(); // 100 ns since year 1, as the refills of hearts are kept.

int ToUnixSeconds(DateTime time);
int64_t NormalizeUnixSeconds(int64_t time); // Takes milliseconds too.
DateTime ToDateTime(int seconds);
DateTime ToDisplayTime(DateTime time); // UTC+9, in which the dates of events are shown.
std::string GetServerNowText();
std::string ToTimeText(int seconds);

bool HasPassed(int seconds);
bool IsToday(int seconds);
bool IsSameDay(int seconds, int otherSeconds);
bool IsSameDate(DateTime time, DateTime other);
int GetTomorrowStart();
int GetDayOfWeek(); // Monday 1 to Sunday 7.

// Weeks: an offset of -1 is the previous one, 1 the next.
DateTime GetMondayWeekStart(int offset);
DateTime GetWednesdayWeekStart(int offset);
int GetMondayWeekStartSeconds(int offset);
int GetWednesdayWeekStartSeconds(int offset);
int GetMondayWeekKey(int offset = 0);
int GetWednesdayWeekKey(int offset = 0);

// Date keys: yyyymmdd.
struct ContributionPeriod {
    int startMonth = 0, startDay = 0, endMonth = 0, endDay = 0;
    bool operator==(const ContributionPeriod&) const = default;
};
int ToDateKey(DateTime time);
std::chrono::year_month_day AddDaysToDateKey(int dateKey, int days);
ContributionPeriod GetContributionPeriod(int dateKey); // Seven days from the key on.
int ParseDateKeyFromKey(std::string_view key);         // Reads "…:yyyymmddhhmm:…"; 0: there is no date.
bool IsKeyDateToday(std::string_view key);
}
