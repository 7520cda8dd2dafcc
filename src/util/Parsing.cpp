/*
 * Turns texts into numbers, lists, enumeration members and bracket trees. The list functions share
 * one path: strip the outer brackets, split at commas, then convert piece by piece, so a bad piece
 * becomes 0 and the others keep their places. BracketListParser is separate and handles nesting
 * with a stack of open nodes; unlike the list functions it can reject a whole text.
 */
#include "util/Parsing.h"
#include "engine/base/Text.h"

namespace Parsing {
namespace {
constexpr char OpeningMark = '[', ClosingMark = ']';
constexpr std::string_view RangeMark = "~"; // A minus would be ambiguous: numbers may be negative.
constexpr int64_t LongestRange = 1'000'000;

// The caller has made sure that the mark occurs, so ends[1] exists. Both ends are included: "3~6"
// appends 3, 4, 5, 6. A range that runs downwards appends nothing, and one that is too long is
// dropped whole.
void AppendRange(std::string_view range, std::string_view mark, std::vector<int>& list) {
    const auto ends = Text::Split(range, mark);
    // In 64 bits neither the difference below nor the counter can overflow, even for a range that
    // ends at the largest int.
    const int64_t first = ParseIntOrZero(ends[0]), last = ParseIntOrZero(ends[1]);
    if (last - first > LongestRange) return Log::Error("the range \"{}\" is too long", range);
    for (int64_t number = first; number <= last; ++number) list.push_back(int(number));
}
}

int ParseIntOrZero(std::string_view text) {
    return Text::ParseInt(text).value_or(0);
}

float ParseFloat(std::string_view text) {
    // An empty text counts as 0 without a line in the log.
    if (text.empty()) return 0;
    const auto number = Text::ParseFloat(text);
    if (!number) Log::Error("expected a number, found \"{}\"", text);
    return number.value_or(0);
}

bool ParseBool(std::string_view text) {
    return Text::ParseBool(text).value_or(false);
}

std::string_view StripEnclosingMarks(std::string_view text) {
    // The size is tested first because front() and back() need a text that isn't empty. Just one
    // pair is taken off: "[[1,2]]" becomes "[1,2]".
    const bool isEnclosed = text.size() > 1 && text.front() == OpeningMark && text.back() == ClosingMark;
    return isEnclosed ? text.substr(1, text.size() - 2) : text;
}

std::vector<std::string> SplitOnChar(std::string_view text, char separator) {
    return text.empty() ? std::vector<std::string>() : Text::Split(text, {&separator, 1});
}

std::vector<std::string> SplitCommaList(std::string_view text) {
    return SplitOnChar(StripEnclosingMarks(text), ',');
}

std::vector<int> ParseIntArray(std::string_view text) {
    return ParseIntList(text, RangeMark);
}

std::vector<int> ParseIntList(std::string_view text, std::string_view rangeMark) {
    std::vector<int> list;
    for (const std::string& piece : SplitCommaList(text)) {
        // Ranges are expanded only when the caller passes "~" as the mark; with another mark each
        // piece is read as a single number.
        if (rangeMark == RangeMark && piece.find(RangeMark) != std::string::npos)
            AppendRange(piece, RangeMark, list);
        else
            list.push_back(ParseIntOrZero(piece));
    }
    return list;
}

std::vector<float> ParseFloatArray(std::string_view text) {
    std::vector<float> list;
    for (const std::string& piece : SplitCommaList(text)) list.push_back(ParseFloat(piece));
    return list;
}

std::string RemoveWhiteSpace(std::string_view text) {
    std::string rest;
    // Goes by whole characters rather than bytes, so one of several bytes is kept or dropped as a
    // unit.
    for (const std::string_view character : Text::Characters(text))
        if (!Text::IsBlank(character)) rest += character;
    return rest;
}

StageDifficulty ParseDifficulty(std::string_view text) {
    return ParseEnum<StageDifficulty>(text);
}

std::string ToEnumMemberName(std::string_view protocolName) {
    std::string name;
    const auto words = Text::Split(protocolName, "_");
    // A name without an underscore gives an empty text, which ParseEnum turns into the member 0
    // without logging.
    for (size_t i = 1; i < words.size(); ++i) name += Text::Capitalize(words[i]); // The first is the enumeration's own.
    return name;
}
}

// Walks the text once and acts at each bracket or comma, where the word since the previous mark
// ends. For "[Hard,[a,b],5]" the outer node gets Hard, its child gets a and b, and after the child
// closes the outer node gets 5. An empty text gives an empty list, not nullopt.
std::optional<std::vector<BracketListNode>> BracketListParser::Parse(std::string_view spacedText) {
    const std::string text = Parsing::RemoveWhiteSpace(spacedText);
    BracketListNode all;
    std::vector<BracketListNode*> open{&all}; // From the outermost to the current one.
    size_t wordStart = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const char mark = text[i];
        if (mark != '[' && mark != ']' && mark != ',') continue;
        const std::string word = text.substr(wordStart, i - wordStart);
        wordStart = i + 1;

        const bool isOutside = open.size() == 1;
        // Outside all brackets a comma may only separate lists: "[a],[b]" passes, since the word
        // after a closing bracket is empty, but "a,[b]" and a lone "]" are refused.
        if (isOutside && (mark == ']' || (mark == ',' && !word.empty()))) return std::nullopt;
        if (!isOutside && !word.empty()) open.back()->words.push_back(word);
        // Growing this list can move only siblings that are already closed. The nodes in `open`
        // lie in lists of their ancestors, which don't grow while a child is open, so the pointers
        // hold.
        if (mark == '[') open.push_back(&open.back()->children.emplace_back());
        if (mark == ']') open.pop_back();
    }
    // Without the move the whole tree would be copied, because a member of a local isn't moved
    // implicitly.
    return std::move(all.children);
}
