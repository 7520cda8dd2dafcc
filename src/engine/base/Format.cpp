/*
 * Fills numbered places between braces with values, and writes numbers in a standard or a pattern
 * form. FormatList calls Fill, which gives the text of each place to FillPlace; a form goes
 * through ReadForm to WriteNumber, which works on decimal text. An empty result travels up to
 * FormatList, which logs an error and returns the format unchanged. The group mark is shared by
 * all calls and also decides the decimal mark.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/NumberMarks.h"

namespace {
std::string groupMark = ",";

struct NumberForm {
    size_t digits = 0;       // Fewest digits before the point.
    size_t decimals = 0;     // Most digits after the point.
    size_t keptDecimals = 0; // Digits after the point that stay even when they are zeros.
    bool isGrouped = false;
    std::string_view before = {}, after = {};
};

std::optional<NumberForm> StandardForm(char letter, std::string_view count) {
    // Without a count, D asks for one digit and the others for two decimals.
    const size_t number = count.empty() ? (letter == 'D' ? 1 : 2) : size_t(Text::ParseInt(count).value_or(0));
    switch (letter) {
    case 'N': return NumberForm{1, number, number, true};
    case 'F': return NumberForm{1, number, number, false};
    case 'D': return NumberForm{number, 0, 0, false};
    default: return {};
    }
}

std::optional<NumberForm> PatternForm(std::string_view pattern) {
    // Without a place, the end wraps round from npos to 0, but the next line returns before it is
    // used.
    const size_t start = pattern.find_first_of("0#"), end = pattern.find_last_of("0#") + 1;
    if (start == std::string_view::npos) return {};
    const std::string_view places = pattern.substr(start, end - start);
    if (places.find_first_not_of("0#,.") != std::string_view::npos) return {};

    const auto [whole, part] = Text::Cut(places, ".");
    NumberForm form;
    // "#,##0.0#" gives one digit, grouping, at most two decimals and one that is kept. Without a
    // zero after the point, npos + 1 wraps to 0 and none is kept.
    form.digits = size_t(std::ranges::count(whole, '0'));
    form.isGrouped = whole.find(',') != std::string_view::npos;
    form.decimals = part.size();
    form.keptDecimals = part.find_last_of('0') + 1;
    form.before = pattern.substr(0, start);
    form.after = pattern.substr(end);
    return form;
}

std::optional<NumberForm> ReadForm(std::string_view text) {
    // A character and at most two digits. The text is not empty, because FillPlace handles an
    // empty form itself. "000" passes this test too, but has no letter and so is read as a
    // pattern.
    const bool isStandard = text.size() <= 3 && text.find_first_not_of("0123456789", 1) == std::string_view::npos;
    if (isStandard && text[0] >= 'A' && text[0] <= 'Z') return StandardForm(text[0], text.substr(1));
    return PatternForm(text);
}

// Decimal digits, rounded as people do it: halves away from zero.
void RoundTo(size_t decimals, std::string& whole, std::string& part) {
    if (part.size() <= decimals) return;
    const bool roundsUp = part[decimals] >= '5';
    part.resize(decimals);
    if (!roundsUp) return;
    // The zero in front takes the last carry and also stops the loop. 9.995 with two decimals
    // becomes "0999", then "1000", which is split into 10 and 00. Without a carry into it, the
    // zero is dropped again.
    std::string digits = "0" + whole + part;
    size_t i = digits.size() - 1;
    for (; digits[i] == '9'; --i) digits[i] = '0';
    ++digits[i];
    part = digits.substr(digits.size() - decimals);
    whole = digits.substr(digits[0] == '0', whole.size() + (digits[0] != '0'));
}

std::string WriteNumber(std::string_view number, const NumberForm& form) {
    const bool isNegative = number.starts_with('-');
    number.remove_prefix(isNegative);
    const auto [units, decimals] = Text::Cut(number, ".");
    std::string whole(units), part(decimals);
    RoundTo(form.decimals, whole, part);

    while (part.size() > form.keptDecimals && part.back() == '0') part.pop_back();
    if (part.size() < form.keptDecimals) part.resize(form.keptDecimals, '0');
    const bool isZero = (whole + part).find_first_not_of('0') == std::string::npos;
    // A lone zero counts as no digit, so that "#.##" writes 0.5 as ".5"; the next line puts it
    // back where the form asks for digits.
    if (whole == "0") whole.clear();
    if (whole.size() < form.digits) whole.insert(0, form.digits - whole.size(), '0');
    if (form.isGrouped)
        for (int i = int(whole.size()) - 3; i > 0; i -= 3) whole.insert(size_t(i), groupMark);
    // Any group mark but a comma makes the decimal mark a comma.
    if (!part.empty()) whole += (groupMark == "," ? '.' : ',') + part;
    // The sign goes before the pattern's own text, and is dropped when rounding leaves zero:
    // -0.004 as F2 is "0.00".
    return fmt::format("{}{}{}{}", isNegative && !isZero ? "-" : "", form.before, whole, form.after);
}

// The text between two braces: a number, or a number, a colon and a form.
std::optional<std::string> FillPlace(std::string_view place, std::span<const FormatValue> values) {
    const auto [number, wanted] = Text::Cut(place, ":");
    const auto index = Text::ParseInt(number);
    if (!index || *index < 0 || size_t(*index) >= values.size()) return {};
    const FormatValue& value = values[size_t(*index)];
    // A value that is not a number ignores its form.
    if (!value.IsNumber() || wanted.empty()) return value.AsText();
    const auto form = ReadForm(wanted);
    if (!form) return {};
    return WriteNumber(value.AsText(), *form);
}

std::optional<std::string> Fill(std::string_view format, std::span<const FormatValue> values) {
    std::string result;
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (c != '{' && c != '}') {
            result += c;
        } else if (i + 1 < format.size() && format[i + 1] == c) {
            // A doubled brace stands for itself: "{{0}}" gives "{0}".
            result += c;
            ++i;
        } else {
            // A single closing brace, or an opening one that is never closed, makes the whole
            // format fail.
            const size_t end = c == '{' ? format.find('}', i) : std::string_view::npos;
            if (end == std::string_view::npos) return {};
            const auto filled = FillPlace(format.substr(i + 1, end - i - 1), values);
            if (!filled) return {};
            result += *filled;
            i = end;
        }
    }
    return result;
}
}

void Text::SetGroupMark(std::string_view mark) {
    // Copied, so the caller's text need not outlive the call.
    groupMark = mark;
}

std::string Text::FormatList(std::string_view format, std::span<const FormatValue> values) {
    if (auto filled = Fill(format, values)) return std::move(*filled);
    Log::Error("expected a format for {} values, found \"{}\"", values.size(), format);
    return std::string(format);
}
