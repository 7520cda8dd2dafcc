/*
 * Checks the texts made from durations, money, clock times and sizes. The fixture loads short
 * templates into the global locale table, so that the expected strings show which template was
 * chosen and what was filled in. Most tests run a table of cases through one formatter; those with
 * a set of formats also show which one wins, or that none fits.
 */
#include "tables/Texts.h"
#include "engine/base/Clock.h"
#include "tables/Locale.h"
#include <gtest/gtest.h>

using enum RemainTimeFormat;
using namespace std::chrono_literals;
using MaybeText = std::optional<std::string>;

namespace {
class TextsTest : public testing::Test {
protected:
    // Runs anew for each test, so none depends on texts that another has loaded.
    TextsTest() {
        Table::Locale.Load(
            "AliasID,Value\nREMAIN_D,{0}d\nREMAIN_DH,{0}d {1}h\nREMAIN_H,{0}h\nREMAIN_HM,{0}h {1}m\n"
            "REMAIN_M,{0}m\nREMAIN_MS,{0}m {1}s\nREMAIN_S,{0}s\nREMAIN_UNDER_MINUTE,soon\nREMAIN_LEFT,{0} left\n");
    }
};
}

TEST_F(TextsTest, RemainingTimeTakesTheUnitOfItsSizeOrNone) {
    // The size of the time picks the group of formats, and no other group stands in: 100'000
    // seconds are over a day, so H alone gives nothing. Within a group the single unit beats the
    // pair, so 7'260 with H and HM is 2h. A pair drops a second part of zero. Under a minute S
    // comes first, then U1M, then the plain "< 1m". Negative times keep the sign of the remainder:
    // -65 leaves -5.
    struct {
        int64_t seconds;
        Texts::RemainTimeFormats allowed;
        MaybeText expected;
    } const cases[] = {
        {90'000, {D, DH}, "1d"},  {90'000, {DH}, "1d 1h"},     {86'400, {DH}, "1d"},   {100'000, {H}, std::nullopt},
        {7'200, {HM}, "2h"},      {7'260, {HM}, "2h 1m"},      {7'260, {H, HM}, "2h"}, {7'260, {M}, std::nullopt},
        {125, {MS}, "2m 5s"},     {120, {MS}, "2m"},           {59, {M}, "< 1m"},      {59, {M, U1M}, "soon"},
        {59, {M, U1M, S}, "59s"}, {59, {MS, H}, std::nullopt}, {0, {S}, "0s"},         {-65, {S}, "-5s"},
    };
    for (const auto& [seconds, allowed, expected] : cases)
        EXPECT_EQ(Texts::FormatRemainTime(seconds, allowed), expected) << seconds;
    EXPECT_EQ(Texts::FormatRemainTimeFromMinutes(61, {HM}), "1h 1m");

    EXPECT_EQ(Texts::FormatRemainTimeSpan(2h, {HM}), "2h 0m"); // A span shows both units.
    EXPECT_EQ(Texts::FormatRemainTimeSpan(24h, {DH}), "1d 0h");
    EXPECT_EQ(Texts::FormatRemainTimeSpan(59s, {M}), "< 1m");

    EXPECT_EQ(Texts::FormatMinutesText(59), "59m");
    EXPECT_EQ(Texts::FormatMinutesText(60), "1h");
    // Hours are not gathered into days: 1'501 is 25 * 60 + 1.
    EXPECT_EQ(Texts::FormatMinutesText(1'501), "25h 1m");
}

TEST_F(TextsTest, LabelsOfRemainingTimeNameTheirUnit) {
    // Only the largest unit is named, rounded down: 86'399 seconds are 23h. Below a minute the
    // flag decides both text and unit, either "< 1m" with Min or the seconds with Recently.
    struct {
        int64_t seconds;
        bool hidesSeconds;
        std::string text;
        RemainTimeUnit unit;
    } const cases[] = {
        {59, true, "< 1m left", RemainTimeUnit::Min},     {59, false, "59s left", RemainTimeUnit::Recently},
        {60, true, "1m left", RemainTimeUnit::Min},       {3'600, true, "1h left", RemainTimeUnit::Hour},
        {86'399, true, "23h left", RemainTimeUnit::Hour}, {90'000, true, "1d left", RemainTimeUnit::Day}};
    for (const auto& [seconds, hidesSeconds, text, unit] : cases)
        EXPECT_EQ(Texts::FormatRemainTimeLabel(seconds, hidesSeconds), std::pair(text, unit)) << seconds;
}

TEST_F(TextsTest, AmountsOfMoneyFollowTheCountryOfTheirCurrency) {
    // The cases cover rounding that carries (-1234.999 becomes -1,235.00), a minus sign that must
    // not count as a digit of a group, a currency without decimals, and Indian groups of two after
    // the first three. An unknown currency or an amount that is no number comes back unchanged.
    struct {
        const char *currency, *amount, *expected;
    } const cases[] = {{"EUR", "1234567.5", "1.234.567,50"},
                       {"USD", "-1234.999", "-1,235.00"},
                       {"USD", "-123", "-123.00"},
                       {"KRW", "12000", "12,000"},
                       {"INR", "1234567", "12,34,567.00"},
                       {"XXX", "12000", "12000"},
                       {"EUR", "", ""},
                       {"EUR", "free", "free"}};
    for (const auto& [currency, amount, expected] : cases)
        EXPECT_EQ(Texts::FormatCurrency(currency, amount), expected) << currency << amount;
}

TEST_F(TextsTest, ClocksShowHoursOnlyWhenThereAreAny) {
    EXPECT_EQ(Texts::FormatClock(3'599), "59:59");
    EXPECT_EQ(Texts::FormatClock(3'600), "01:00:00");
    EXPECT_EQ(Texts::FormatClock(360'000), "100:00:00");
    // Negative times stop at zero instead of showing a sign.
    EXPECT_EQ(Texts::FormatClock(-5), "00:00");
    // Parts of a second are cut off, not rounded.
    EXPECT_EQ(Texts::FormatClockSpan(61'900ms), "01:01");
    EXPECT_EQ(Texts::FormatRemainTimeClock(86'400, {DH}), "24:00:00");
    // Exactly one day is still a clock; from the next second on the given formats apply, and DH
    // drops its zero hours.
    EXPECT_EQ(Texts::FormatRemainTimeClock(86'401, {DH}), "1d");
}

TEST_F(TextsTest, SizesAreMegabytesOfOneDecimal) {
    // A single byte shows as 1, although one decimal would round it to nothing.
    EXPECT_EQ(Texts::FormatMegabytes(1), "1");
    EXPECT_EQ(Texts::FormatMegabytes(1'572'864), "1.5");
    EXPECT_EQ(Texts::FormatMegabytes(-1'310'720), "-1.2"); // 1.25: halves go to the even digit.
    EXPECT_EQ(Texts::FormatMegabytes(0), "0B");
}

TEST_F(TextsTest, TheLastHalfHourIsAWarning) {
    // The limit itself, 30 * 60 seconds, already belongs to the warning.
    EXPECT_EQ(Texts::PickRemainTimeColor(1'800, Color::White, Color::Black), Color::Black);
    EXPECT_EQ(Texts::PickRemainTimeColor(1'801, Color::White, Color::Black), Color::White);
}

TEST_F(TextsTest, TimesFromNowAreWrittenInFull) {
    // The clock stands still at one day after the epoch, so 61 seconds later is a fixed text.
    Clock::Follow([] { return Clock::Moment(86'400s); });
    EXPECT_EQ(Texts::GetTimeTextFromNow(61), "1970-01-02 00:01:01");
    EXPECT_EQ(Texts::GetTimeTextFromNow(0), "");
    // Drops the fixed clock, which would otherwise stay for the tests that follow.
    Clock::Follow({});
}
