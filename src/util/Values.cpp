/*
 * Limits changes to amounts, converts lists of ids to text and back, and rolls chances. Sums are
 * formed in 64 bits, so that two large ints can't overflow before they are compared with their
 * bounds.
 */
#include "util/Values.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "util/TimeStamp.h"

namespace {
constexpr std::string_view IdSeparator = ":";
}

namespace Values {
// Returns the change, not the new amount: 90 plus 20 with a maximum of 100 gives 10. An amount
// already above the maximum is pulled down to it, even by a change of 0.
int ClampDelta(int current, int change, int maximum) {
    const int64_t next = int64_t(current) + change;
    if (next < 0) return -current;
    return next > maximum ? maximum - current : change;
}

int ClampDeltaAtZero(int current, int change) {
    return int64_t(current) + change < 0 ? -current : change;
}

int AddWithFloorOne(int current, int change) {
    return int(std::clamp<int64_t>(int64_t(current) + change, 1, INT32_MAX));
}

std::string JoinIntList(const std::vector<int>& list) {
    return fmt::format("{}", fmt::join(list, IdSeparator));
}

std::vector<int> ParseColonIntList(std::string_view text) {
    std::vector<int> list;
    for (const std::string& piece : SplitToListBy(text, IdSeparator)) {
        const auto number = Text::ParseInt(piece);
        if (number)
            list.push_back(*number);
        else
            Log::Error("expected whole numbers between colons, found \"{}\"", text);
    }
    return list;
}

std::vector<std::string> SplitToList(std::string_view text) {
    return SplitToListBy(text, ListSeparator);
}

std::vector<std::string> SplitToListBy(std::string_view text, std::string_view separator) {
    // Without a separator there is no place to split, and the result is an empty list, not the
    // whole text.
    if (separator.empty()) return {};
    std::vector<std::string> pieces = Text::Split(text, separator);
    std::erase(pieces, "");
    return pieces;
}

bool RollPercent(float percent) {
    // Draws a whole number from 0 to 99; 30 percent accepts 0 to 30, which is 31 of them.
    return float(Random::Range(0, 100)) <= std::min(percent, 100.0f);
}

bool RollPercentChance(float percent) {
    return percent >= 1 && Random::Range(0.0f, 100.0f) <= std::min(percent, 100.0f);
}

int NextRandomId() {
    return Random::Range(0, 1'000'000'000);
}

int ValueIfLastWeek(int weekKey, int value) {
    // Amounts from this week or from older ones count as 0.
    return weekKey == TimeStamp::GetMondayWeekKey(-1) ? value : 0;
}
}
