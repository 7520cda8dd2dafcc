// Texts with places for values: {0}, {1:N0}, {0:00}. Translators write them, so they are checked at run time.
#pragma once
#include "engine/base/Reflect.h"
#include "engine/base/Text.h"
#include <initializer_list>
#include <span>

// A value of any type, already written out.
class FormatValue {
public:
    FormatValue(std::string_view text) : text_(text) {}
    FormatValue(const std::string& text) : text_(text) {}
    FormatValue(const char* text) : text_(text) {}
    FormatValue(bool value) : text_(value ? "True" : "False") {}
    template <std::integral T> FormatValue(T number) : text_(std::to_string(number)), isNumber_(true) {}
    template <std::floating_point T> FormatValue(T number);
    template <DescribedEnum E> FormatValue(E value) : text_(EnumText(value)) {}

    const std::string& AsText() const { return text_; }
    bool IsNumber() const { return isNumber_; }

private:
    std::string text_;
    bool isNumber_ = false;
};

template <std::floating_point T> FormatValue::FormatValue(T number)
    : text_(Text::Write(number)), isNumber_(std::isfinite(number)) {}

namespace Text {
// A number may be followed by its form: N2 (grouped, two decimals), F2 (two decimals), D2 (at least two digits), or a
// pattern of 0, #, comma and point with any text round it. Double a brace to write it. A malformed format is logged and
// returned unchanged.
std::string FormatList(std::string_view format, std::span<const FormatValue> values);

template <class... Values> std::string Format(std::string_view format, const Values&... values) {
    const std::initializer_list<FormatValue> list{FormatValue(values)...};
    return FormatList(format, {list.begin(), list.size()});
}
}
