/*
 * Derives the game's time, days and weeks from the device's clock. GetDeviceNow adds hourShift and
 * caps the result, GetServerNow takes secondsDiff off, and the tests for today, the week starts
 * and the date keys build on that. Only GetServerNowTicks reads the clock by a way of its own, so
 * a new shift has to be added there too.
 */
#include "util/TimeStamp.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace TimeStamp {
namespace {
using namespace std::chrono;

// Rounds down, not toward zero, so a time before 1970 also lands on the day it belongs to.
sys_days DateOf(DateTime time) {
    return floor<days>(time);
}

// 20240315 splits into 2024, 3 and 15. A day past the end of its month runs on into the next:
// 20230230 becomes 2 March 2023.
sys_days DateOfKey(int key) {
    return year(key / 10'000) / (key / 100 % 100) / (key % 100);
}

// The last such weekday, today included, moved by whole weeks.
DateTime WeekStart(weekday first, int offset) {
    const sys_days today = DateOf(GetServerDateTime());
    // The difference of two weekdays is 0 to 6 days, never negative. On a Sunday, the week from
    // Wednesday began 4 days ago.
    return today - (weekday(today) - first) + weeks(offset);
}
}

// Stored times fit until January 2038. The clock stops a month earlier, so that whatever begins by then can also end: a
// time past the last one would count as long ago, and be lost.
int GetDeviceNow() {
    constexpr DateTime latest = DateTime(seconds(INT32_MAX)) - days(31);
    return ToUnixSeconds(std::min(floor<seconds>(Clock::Now()) + hours(hourShift), latest));
}

int GetServerNow() {
    return GetDeviceNow() - secondsDiff;
}

DateTime GetServerDateTime() {
    return ToDateTime(GetServerNow());
}

int64_t GetServerNowTicks() {
    constexpr int64_t ticksPerSecond = 10'000'000;
    // Widened to 64 bits before multiplying, as a single hour is already 36 billion ticks. The cap
    // of GetDeviceNow doesn't apply here.
    return Clock::NowInTicks() + (int64_t(hourShift) * SecondsPerHour - secondsDiff) * ticksPerSecond;
}

int64_t NormalizeUnixSeconds(int64_t time) {
    constexpr int64_t firstInMilliseconds = 10'000'000'000;
    // As seconds the limit lies in the year 2286, as milliseconds in April 1970, so current times
    // fall clearly on one side: 1,700,000,000,000 becomes 1,700,000,000.
    return time < firstInMilliseconds ? time : time / 1'000;
}

int ToUnixSeconds(DateTime time) {
    return int(time.time_since_epoch().count());
}

DateTime ToDateTime(int seconds) {
    return DateTime(std::chrono::seconds(seconds));
}

DateTime ToDisplayTime(DateTime time) {
    // Moves the moment itself, so the result is for display and must not be compared with server
    // times.
    return time + hours(9);
}

std::string GetServerNowText() {
    return ToTimeText(GetServerNow());
}

std::string ToTimeText(int seconds) {
    const DateTime time = ToDateTime(seconds);
    const year_month_day date(DateOf(time));
    const hh_mm_ss clock(time - DateOf(time));
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                       unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

bool HasPassed(int seconds) {
    // The given second itself has not passed yet.
    return seconds < GetServerNow();
}

bool IsToday(int seconds) {
    return IsSameDay(seconds, GetServerNow());
}

bool IsSameDay(int seconds, int otherSeconds) {
    return IsSameDate(ToDateTime(seconds), ToDateTime(otherSeconds));
}

bool IsSameDate(DateTime time, DateTime other) {
    return DateOf(time) == DateOf(other);
}

int GetTomorrowStart() {
    return ToUnixSeconds(DateOf(GetServerDateTime()) + days(1));
}

int GetDayOfWeek() {
    if (weekdayOverride >= 1 && weekdayOverride <= 7) return weekdayOverride;
    return int(weekday(DateOf(GetServerDateTime())).iso_encoding());
}

DateTime GetMondayWeekStart(int offset) {
    return WeekStart(Monday, offset);
}

DateTime GetWednesdayWeekStart(int offset) {
    return WeekStart(Wednesday, offset);
}

int GetMondayWeekStartSeconds(int offset) {
    return ToUnixSeconds(GetMondayWeekStart(offset));
}

int GetWednesdayWeekStartSeconds(int offset) {
    return ToUnixSeconds(GetWednesdayWeekStart(offset));
}

int GetMondayWeekKey(int offset) {
    return ToDateKey(GetMondayWeekStart(offset));
}

int GetWednesdayWeekKey(int offset) {
    return ToDateKey(GetWednesdayWeekStart(offset));
}

int ToDateKey(DateTime time) {
    const year_month_day date(DateOf(time));
    // Keys sort like dates, but their difference is no count of days: 20240301 follows 20240229.
    return int(date.year()) * 10'000 + int(unsigned(date.month())) * 100 + int(unsigned(date.day()));
}

year_month_day AddDaysToDateKey(int dateKey, int count) {
    return DateOfKey(dateKey) + days(count);
}

ContributionPeriod GetContributionPeriod(int dateKey) {
    // The last day is included, hence 6: from 20240129 the period runs to 4 February.
    const year_month_day start = AddDaysToDateKey(dateKey, 0), end = AddDaysToDateKey(dateKey, 6);
    return {int(unsigned(start.month())), int(unsigned(start.day())), int(unsigned(end.month())),
            int(unsigned(end.day()))};
}

int ParseDateKeyFromKey(std::string_view key) {
    const auto fields = Text::Split(key, ":");
    const int64_t stamp = fields.size() > 1 ? Text::ParseLong(fields[1]).value_or(0) : 0;
    // 202403151230 is too long for an int; dropping its last four digits, the hour and minute,
    // leaves 20240315.
    return int(stamp / 10'000);
}

bool IsKeyDateToday(std::string_view key) {
    return ParseDateKeyFromKey(key) == ToDateKey(GetServerDateTime());
}
}
