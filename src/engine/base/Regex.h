// Regular expressions over UTF-8 texts, with the classes of Unicode (\w, \p{L}, \p{Hangul} …).
#pragma once
#include <memory>
#include <string>
#include <string_view>

class Regex {
public:
    // A pattern that does not compile is logged and found nowhere.
    explicit Regex(std::string_view pattern);

    bool IsValid() const { return code_ != nullptr; }
    bool IsFoundIn(std::string_view text) const;
    std::string ReplaceAll(std::string_view text, std::string_view replacement) const; // The replacement is literal.

private:
    std::shared_ptr<const void> code_;
};
