/*
 * Checks the server's time, its days, its weeks and the date keys against moments set by hand.
 * SetNow makes the clock answer one fixed moment, which TimeStamp then goes by, and the fixture's
 * destructor ends that. The shifts and the weekday override are shared by the whole program, so a
 * test that sets them puts them back to 0.
 */
#include "util/TimeStamp.h"
#include "engine/base/Clock.h"
#include <gtest/gtest.h>

using namespace std::chrono;

namespace {
class TimeStampTest : public testing::Test {
protected:
    ~TimeStampTest() override { Clock::Follow({}); }

    static void SetNow(year_month_day date, seconds time = {}) {
        const Clock::Moment moment = sys_days(date) + time;
        Clock::Follow([moment] { return moment; });
    }
};
}

TEST_F(TimeStampTest, CountsUnixSecondsAndTicks) {
    SetNow(2026y / 3 / 4, 5h + 6min + 7s);
    EXPECT_EQ(TimeStamp::GetServerNow(), 1'772'600'767);
    EXPECT_EQ(TimeStamp::GetServerNowText(), "2026-03-04 05:06:07");
    EXPECT_EQ(TimeStamp::GetServerNowTicks(), 639'081'975'670'000'000);
    EXPECT_TRUE(TimeStamp::HasPassed(TimeStamp::GetServerNow() - 1));
    EXPECT_FALSE(TimeStamp::HasPassed(TimeStamp::GetServerNow()));

    TimeStamp::hourShift = 2;
    TimeStamp::secondsDiff = 7;
    EXPECT_EQ(TimeStamp::GetServerNowText(), "2026-03-04 07:06:00");
    EXPECT_EQ(TimeStamp::GetDeviceNow() - TimeStamp::GetServerNow(), 7);
    // Ticks last 100 nanoseconds. They grow by 71,930,000,000, which is 7193 seconds: two hours
    // forward less the 7 seconds that the server is behind.
    EXPECT_EQ(TimeStamp::GetServerNowTicks(), 639'082'047'600'000'000);
    TimeStamp::hourShift = TimeStamp::secondsDiff = 0;
}

TEST_F(TimeStampTest, WhatBeginsAfterTheLastTimeStillLasts) {
    SetNow(2040y / 1 / 1);
    EXPECT_GT(TimeStamp::GetServerNow() + TimeStamp::SecondsPerDay, TimeStamp::GetServerNow());
    // The time stops 31 days short of the largest 32-bit second, which leaves room to add
    // durations such as the day above.
    EXPECT_EQ(TimeStamp::GetServerNowText(), "2037-12-19 03:14:07");
}

TEST_F(TimeStampTest, DaysChangeAtMidnightUtcWhateverTheDevicesZone) {
    setenv("TZ", "UTC-13", 1); // 13 hours ahead.
    tzset();
    SetNow(2026y / 3 / 4, 23h + 59min + 59s);
    const int now = TimeStamp::GetServerNow();
    // 86,399 seconds before 23:59:59 is midnight, the first second of the same day. By the
    // device's zone the day would have changed 13 hours earlier.
    EXPECT_TRUE(TimeStamp::IsToday(now - 86'399));
    EXPECT_FALSE(TimeStamp::IsToday(now + 1));
    EXPECT_FALSE(TimeStamp::IsSameDay(now, now + 1));
    EXPECT_EQ(TimeStamp::GetTomorrowStart(), now + 1);
    SetNow(2026y / 3 / 5);
    EXPECT_EQ(TimeStamp::GetTomorrowStart(), now + 1 + 86'400);
    EXPECT_EQ(TimeStamp::GetServerNowText(), "2026-03-05 00:00:00");
    unsetenv("TZ");
    tzset();
}

TEST_F(TimeStampTest, WeeksBeginOnMondayOrOnWednesday) {
    // A key is the date of the week's first day: Monday the 2nd still belongs to the Wednesday
    // week of 25 February, and Sunday the 8th to the Monday week of the 2nd.
    struct {
        day today;
        int dayOfWeek, monday, wednesday;
    } const cases[] = {
        {2d, 1, 20260302, 20260225}, {3d, 2, 20260302, 20260225}, {4d, 3, 20260302, 20260304},
        {5d, 4, 20260302, 20260304}, {7d, 6, 20260302, 20260304}, {8d, 7, 20260302, 20260304},
        {9d, 1, 20260309, 20260304},
    };
    for (const auto& [today, dayOfWeek, monday, wednesday] : cases) {
        SetNow(2026y / 3 / today, 13h);
        EXPECT_EQ(TimeStamp::GetDayOfWeek(), dayOfWeek);
        EXPECT_EQ(TimeStamp::GetMondayWeekKey(), monday);
        EXPECT_EQ(TimeStamp::GetWednesdayWeekKey(), wednesday);
    }
    EXPECT_EQ(TimeStamp::GetMondayWeekKey(-1), 20260302);
    EXPECT_EQ(TimeStamp::GetWednesdayWeekKey(1), 20260311);
    EXPECT_EQ(TimeStamp::GetMondayWeekStartSeconds(0) % 86'400, 0);
    TimeStamp::weekdayOverride = 5;
    EXPECT_EQ(TimeStamp::GetDayOfWeek(), 5);
    TimeStamp::weekdayOverride = 0;
}

TEST_F(TimeStampTest, ReadsDateKeys) {
    // Seven days counting both ends: 28 February and six more reach 6 March.
    EXPECT_EQ(TimeStamp::GetContributionPeriod(20260228), (TimeStamp::ContributionPeriod{2, 28, 3, 6}));
    EXPECT_EQ(TimeStamp::ParseDateKeyFromKey("rank:202603041530:x:7"), 20260304);
    for (const char* none : {"", "rank", "rank:", "rank:soon", "rank:123"})
        EXPECT_EQ(TimeStamp::ParseDateKeyFromKey(none), 0) << none;
    SetNow(2026y / 3 / 4, 1h);
    EXPECT_TRUE(TimeStamp::IsKeyDateToday("rank:202603042359"));
    EXPECT_FALSE(TimeStamp::IsKeyDateToday("rank:202603050000"));
}
