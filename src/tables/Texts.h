// Times, sizes and counters as players read them. The wording comes from the locale table, the unit from the caller.
#pragma once
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include <chrono>

class Label;

enum class RemainTimeFormat { D, DH, H, HM, M, MS, S, U1M }; // Days, hours, minutes, seconds, "under a minute".
enum class RemainTimeUnit { Recently, Min, Hour, Day };      // Recently: less than a minute.
enum class AbilityTargetType { None, Normal, Lamp, All };

namespace Texts {
using RemainTimeFormats = std::initializer_list<RemainTimeFormat>;

// Empty if no allowed pattern fits a time of this size. Of two that fit, the one with a single unit is taken.
std::optional<std::string> FormatRemainTime(int64_t seconds, RemainTimeFormats allowed);
std::optional<std::string> FormatRemainTimeFromMinutes(int64_t minutes, RemainTimeFormats allowed);
std::optional<std::string> FormatRemainTimeSpan(std::chrono::seconds span, RemainTimeFormats allowed); // "2 h 0 min"
std::string FormatClock(int64_t seconds);
std::string FormatClockSpan(std::chrono::milliseconds span);
std::string FormatRemainTimeClock(int64_t seconds, RemainTimeFormats allowed); // A clock up to one day.
std::string FormatMinutesText(int64_t minutes);
// "3 h left", and the unit in it. Less than a minute is shown in seconds, or as "< 1 min".
std::pair<std::string, RemainTimeUnit> FormatRemainTimeLabel(int64_t seconds, bool hidesSeconds);
Color PickRemainTimeColor(int64_t seconds, const Color& normal, const Color& warning);
std::string FormatMegabytes(int64_t bytes);
std::string GetTimeTextFromNow(int seconds);

std::string FormatCount(int id, int count); // "id:count"
std::string FormatIdPair(int first, int second);

// How a country writes amounts of money.
struct Culture {
    std::string_view currency, name, decimalMark, groupMark;
    int decimals = 2, largeGroup = 3; // Digits after the mark, and in each group but the last, which has three.
};
const Culture* GetCultureByCurrency(std::string_view code);                 // Null for a currency of no culture.
std::string FormatCurrency(std::string_view code, std::string_view amount); // "1234.5" → "1.234,50", without a symbol.

std::string SetLocaleText(Label* label, std::string_view key);
std::string LocalizeLabel(Label* label); // The first text of the label is its key.
std::string FormatLabelLocale(const Label& label, std::initializer_list<FormatValue> values);
std::string GetAbilityTargetText(AbilityTargetType target);
}
