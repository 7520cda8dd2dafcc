/*
 * Turns times, sizes, id pairs and amounts of money into text. Remaining times go through
 * SplitTime, which picks the two largest units, then FormatTime, which picks a pattern the caller
 * allows, and FillPattern, which puts the numbers into the wording of the current language. Clocks
 * are built from digits alone and need no locale text. Money follows the table of cultures, by
 * currency and not by the player's language. The label functions at the end fetch texts by key
 * and, but for FormatLabelLocale, write them into the label.
 */
#include "tables/Texts.h"
#include "engine/device/Application.h"
#include "engine/widgets/Label.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"
#include "util/Values.h"
#include <charconv>

namespace Texts {
namespace {
using enum RemainTimeFormat;
using TimeStamp::SecondsPerDay, TimeStamp::SecondsPerHour, TimeStamp::SecondsPerMinute;

// Takes the place of the number in the minutes pattern, so "under a minute" needs no wording of
// its own there.
constexpr std::string_view LessThanOne = "< 1";

std::string_view KeyOf(RemainTimeFormat pattern) {
    switch (pattern) {
    case D: return LocaleKey::RemainDays;
    case DH: return LocaleKey::RemainDaysHours;
    case H: return LocaleKey::RemainHours;
    case HM: return LocaleKey::RemainHoursMinutes;
    case M: return LocaleKey::RemainMinutes;
    case MS: return LocaleKey::RemainMinutesSeconds;
    case S: return LocaleKey::RemainSeconds;
    // Leaves the switch for the return below, which also gives the compiler a value on every path.
    case U1M: break;
    }
    return LocaleKey::RemainUnderMinute;
}

// The values need not be numbers: LessThanOne goes in as text.
template <class... Numbers> std::string FillPattern(RemainTimeFormat pattern, const Numbers&... numbers) {
    return Text::Format(TableManager::GetLocaleText(KeyOf(pattern)), numbers...);
}

// A time of days and hours, hours and minutes, or minutes and seconds.
struct TwoUnits {
    int64_t larger, smaller;
    // The pattern for the larger unit alone, and the one that takes larger and then smaller.
    RemainTimeFormat single, both;
};

// The largest unit that fits at least once decides, so the checks must run from days down. What is
// left below the smaller unit is cut off, not rounded: 93,599 seconds are 1 day and 1 hour, though
// one second short of 2 hours. Empty below one minute.
std::optional<TwoUnits> SplitTime(int64_t seconds) {
    if (seconds >= SecondsPerDay)
        return TwoUnits{seconds / SecondsPerDay, seconds % SecondsPerDay / SecondsPerHour, D, DH};
    if (seconds >= SecondsPerHour)
        return TwoUnits{seconds / SecondsPerHour, seconds % SecondsPerHour / SecondsPerMinute, H, HM};
    if (seconds >= SecondsPerMinute) return TwoUnits{seconds / SecondsPerMinute, seconds % SecondsPerMinute, M, MS};
    return {};
}

// The caller's list says which patterns may be used, but its order has no effect: the order of the
// checks here decides.
std::optional<std::string> FormatTime(int64_t seconds, RemainTimeFormats allowed, bool showsZero) {
    const auto isAllowed = [&](RemainTimeFormat pattern) {
        return std::ranges::find(allowed, pattern) != allowed.end();
    };
    if (const auto time = SplitTime(seconds)) {
        if (isAllowed(time->single)) return FillPattern(time->single, time->larger);
        if (!isAllowed(time->both)) return {};
        // A round time drops its zero and uses the single pattern, even though the caller did not
        // list it: 7,200 seconds with only HM allowed give 2 in the pattern H. With showsZero they
        // give 2 and 0 in HM.
        if (time->smaller == 0 && !showsZero) return FillPattern(time->single, time->larger);
        return FillPattern(time->both, time->larger, time->smaller);
    }
    // Less than a minute is left here. Exact seconds come first, then the fixed text, and "< 1"
    // minutes last, so 30 seconds with H and M allowed still give a text.
    if (isAllowed(S)) return FillPattern(S, seconds % SecondsPerMinute);
    if (isAllowed(U1M)) return FillPattern(U1M);
    if (isAllowed(M)) return FillPattern(M, LessThanOne);
    return {};
}

// Used for sizes only; money takes its mark from Cultures. The language must match an entry
// exactly, anything else gets a point.
char DecimalSign() {
    constexpr std::string_view withComma[] = {"de", "es", "fr", "it", "pt", "tr"};
    const std::string language = Application::SystemLanguage();
    return std::ranges::find(withComma, language) == std::end(withComma) ? '.' : ',';
}

// Two decimals and groups of three unless a row says otherwise: yen and won have no decimals, and
// rupees have groups of two left of the last three digits.
constexpr Culture Cultures[] = {
    {"AUD", "en-AU", ".", ","},    {"BRL", "pt-BR", ",", "."},       {"CAD", "en-CA", ".", ","},
    {"CHF", "de-CH", ".", "’"},    {"CNY", "zh-CN", ".", ","},       {"EUR", "de-DE", ",", "."},
    {"GBP", "en-GB", ".", ","},    {"INR", "hi-IN", ".", ",", 2, 2}, {"JPY", "ja-JP", ".", ",", 0},
    {"KRW", "ko-KR", ".", ",", 0}, {"MXN", "es-MX", ".", ","},       {"TRY", "tr-TR", ",", "."},
    {"TWD", "zh-TW", ".", ","},    {"USD", "en-US", ".", ","}};
}

std::optional<std::string> FormatRemainTime(int64_t seconds, RemainTimeFormats allowed) {
    return FormatTime(seconds, allowed, false);
}

// Only 0 minutes can reach the patterns for less than a minute.
std::optional<std::string> FormatRemainTimeFromMinutes(int64_t minutes, RemainTimeFormats allowed) {
    return FormatRemainTime(minutes * SecondsPerMinute, allowed);
}

std::optional<std::string> FormatRemainTimeSpan(std::chrono::seconds span, RemainTimeFormats allowed) {
    return FormatTime(span.count(), allowed, true);
}

// Negative times count as 0. Hours appear only from one hour on and are not cut at a day: 125
// seconds give "02:05", 3,725 give "01:02:05" and 90,000 give "25:00:00".
std::string FormatClock(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    const int64_t hours = seconds / SecondsPerHour, minutes = seconds % SecondsPerHour / SecondsPerMinute;
    const std::string rest = fmt::format("{:02}:{:02}", minutes, seconds % SecondsPerMinute);
    return hours == 0 ? rest : fmt::format("{:02}:{}", hours, rest);
}

// Parts of a second are dropped: 1,999 ms show as "00:01".
std::string FormatClockSpan(std::chrono::milliseconds span) {
    return FormatClock(std::chrono::duration_cast<std::chrono::seconds>(span).count());
}

// Exactly one day is still a clock, "24:00:00". Above that the patterns take over, with
// DefaultText if none of the allowed ones fits.
std::string FormatRemainTimeClock(int64_t seconds, RemainTimeFormats allowed) {
    return seconds <= SecondsPerDay ? FormatClock(seconds) : FormatRemainTime(seconds, allowed).value_or(DefaultText);
}

// Hours are the largest unit here, never days: 1,500 minutes are 25 hours, 135 are 2 hours and 15
// minutes. Zero is written as 0 minutes.
std::string FormatMinutesText(int64_t minutes) {
    const int64_t hours = minutes / 60, rest = minutes % 60;
    if (hours < 1) return FillPattern(M, minutes);
    return rest == 0 ? FillPattern(H, hours) : FillPattern(HM, hours, rest);
}

std::pair<std::string, RemainTimeUnit> FormatRemainTimeLabel(int64_t seconds, bool hidesSeconds) {
    const std::string pattern = TableManager::GetLocaleText(LocaleKey::RemainLeft);
    if (seconds < SecondsPerMinute && hidesSeconds)
        return {Text::Format(pattern, FillPattern(M, LessThanOne)), RemainTimeUnit::Min};
    const auto unit = seconds >= SecondsPerDay      ? RemainTimeUnit::Day
                      : seconds >= SecondsPerHour   ? RemainTimeUnit::Hour
                      : seconds >= SecondsPerMinute ? RemainTimeUnit::Min
                                                    : RemainTimeUnit::Recently;
    // The result can be read without a check because the single pattern of each size is in the
    // list. Without one of them, times of that size would give an empty optional.
    return {Text::Format(pattern, *FormatRemainTime(seconds, {D, H, M, S})), unit};
}

Color PickRemainTimeColor(int64_t seconds, const Color& normal, const Color& warning) {
    constexpr int64_t warningSeconds = 1'800;
    return seconds <= warningSeconds ? warning : normal;
}

std::string FormatMegabytes(int64_t bytes) {
    if (bytes == 0) return "0B";
    constexpr double bytesPerMegabyte = 1'048'576;
    // Sizes are rounded to one decimal and never shown below 1: 3,500,000 bytes become 3.3 and
    // 300,000 become 1. The sign is left out here and put back afterwards, so that the lower limit
    // holds for negative sizes too.
    const double size = std::max(Maths::RoundToDecimals(std::abs(double(bytes)) / bytesPerMegabyte, 1), 1.0);
    std::string text = Text::Write(bytes < 0 ? -size : size);
    std::ranges::replace(text, '.', DecimalSign());
    return text;
}

std::string GetTimeTextFromNow(int seconds) {
    return seconds == 0 ? DefaultText : TimeStamp::ToTimeText(TimeStamp::GetServerNow() + seconds);
}

std::string FormatCount(int id, int count) {
    return fmt::format("{}:{}", id, count);
}

std::string FormatIdPair(int first, int second) {
    return fmt::format("{}{}{}", first, Values::ListSeparator, second);
}

// The code must match in upper case. The pointer leads into the constant table and stays valid.
const Culture* GetCultureByCurrency(std::string_view code) {
    const auto culture = std::ranges::find(Cultures, code, &Culture::currency);
    return culture == std::end(Cultures) ? nullptr : culture;
}

std::string FormatCurrency(std::string_view code, std::string_view amount) {
    const Culture* culture = GetCultureByCurrency(code);
    double value = 0;
    const auto [end, fault] = std::from_chars(amount.data(), amount.data() + amount.size(), value);
    // An unknown currency, or an amount that is not a number to its last character, comes back as
    // it was given.
    if (!culture || fault != std::errc() || end != amount.data() + amount.size()) return std::string(amount);
    std::string text = fmt::format("{:.{}f}", value, culture->decimals);
    // Without decimals there is no point, and the end of the text stands in for it. A minus sign
    // moves the first digit to 1, so that "-123" gets no group mark after the sign.
    const size_t point = std::min(text.find('.'), text.size()), first = text.starts_with('-');
    if (point < text.size()) text.replace(point, 1, culture->decimalMark);
    // Marks go in from right to left, so the places still to come do not shift. The first group
    // has three digits, the others largeGroup, which must be above 0 for the loop to end. Rupees:
    // "1234567.50" gets marks at 4 and 2 and becomes "12,34,567.50".
    for (size_t place = point, group = 3; place > first + group; group = size_t(culture->largeGroup))
        text.insert(place -= group, culture->groupMark);
    return text;
}

std::string SetLocaleText(Label* label, std::string_view key) {
    // The label keeps what it shows in this case.
    if (!label || key.empty()) return DefaultText;
    label->SetTranslation(key, TableManager::GetLocaleText(key));
    return label->Text();
}

std::string LocalizeLabel(Label* label) {
    if (!label) return DefaultText;
    // A key that the label already has goes before its text, which may be a translation by then.
    return SetLocaleText(label, label->KeyText().empty() ? label->Text() : label->KeyText());
}

// Only returns the text; the label itself is not changed.
std::string FormatLabelLocale(const Label& label, std::initializer_list<FormatValue> values) {
    return Text::FormatList(TableManager::GetLocaleText(label.KeyText()), {values.begin(), values.size()});
}

std::string GetAbilityTargetText(AbilityTargetType target) {
    if (target == AbilityTargetType::Lamp) return TableManager::GetLocaleText(LocaleKey::AbilityForLamp);
    if (target == AbilityTargetType::Normal) return TableManager::GetLocaleText(LocaleKey::AbilityForStages);
    // None and All have no text of their own.
    return DefaultText;
}
}
