// Searches, replaces and changes letter case in UTF-8 texts through PCRE2, whose header needs the
// unit width defined before it. Patterns become shared compiled code in Compile, and replacements
// run through Substitute, which hands the text back unchanged when it has no code or the library
// fails. Lower and upper case take that road only for texts beyond ASCII.
#define PCRE2_CODE_UNIT_WIDTH 8
#include "engine/base/Regex.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include <algorithm>
#include <pcre2.h>

namespace {
using Code = std::shared_ptr<const void>;

auto Bytes(std::string_view text) {
    return reinterpret_cast<PCRE2_SPTR>(text.data() ? text.data() : "");
}
auto CodeOf(const Code& code) {
    return static_cast<const pcre2_code*>(code.get());
}

Code Compile(std::string_view pattern, uint32_t options) {
    int error = 0;
    size_t place = 0;
    // PCRE2_UCP is not among the options added here, since the library refuses it together with
    // PCRE2_LITERAL, which ReplaceIgnoringCase passes.
    pcre2_code* code = pcre2_compile(Bytes(pattern), pattern.size(), options | PCRE2_UTF | PCRE2_MATCH_INVALID_UTF,
                                     &error, &place, nullptr);
    if (code)
        return {code, [](const void* code) { pcre2_code_free(static_cast<pcre2_code*>(const_cast<void*>(code))); }};
    PCRE2_UCHAR message[256] = {};
    pcre2_get_error_message(error, message, sizeof message);
    Log::Error("expected a regular expression, found \"{}\": {} at {}", pattern, reinterpret_cast<char*>(message),
               place);
    return nullptr;
}

std::string Substitute(const Code& code, std::string_view text, std::string_view replacement, uint32_t options) {
    if (!code) return std::string(text);
    options |= PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_OVERFLOW_LENGTH;
    std::string result(text.size() + 32, 0);
    for (int attempt = 0; attempt < 2; ++attempt) { // The first call may only return the length.
        // Goes in as the room and comes back as the length of the result. On PCRE2_ERROR_NOMEMORY
        // it is the room needed, closing zero included, so the second call fits. A text of 10
        // bytes starts with 42: 41 for the result and one for the zero.
        size_t length = result.size();
        const int count =
            pcre2_substitute(CodeOf(code), Bytes(text), text.size(), 0, options, nullptr, nullptr, Bytes(replacement),
                             replacement.size(), reinterpret_cast<PCRE2_UCHAR*>(result.data()), &length);
        if (count >= 0) return result.substr(0, length);
        if (count != PCRE2_ERROR_NOMEMORY) break;
        result.resize(length);
    }
    return std::string(text);
}

bool IsPlain(std::string_view text) {
    return std::ranges::all_of(text, [](char c) { return uint8_t(c) < 0x80; });
}

// The library knows the letter case of all scripts: \L and \U in a replacement change it.
std::string ChangeCase(std::string_view text, std::string_view replacement) {
    // The dot matches no invalid bytes, so they end one match and are copied as they are.
    static const Code all = Compile(".+", PCRE2_DOTALL);
    return Substitute(all, text, replacement, PCRE2_SUBSTITUTE_EXTENDED);
}
}

Regex::Regex(std::string_view pattern) : code_(Compile(pattern, PCRE2_UCP)) {}

bool Regex::IsFoundIn(std::string_view text) const {
    if (!code_) return false;
    const std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> match(pcre2_match_data_create(1, nullptr),
                                                                               pcre2_match_data_free);
    // The match data has one pair of offsets. A match that also sets groups finds no room for them
    // and returns 0, so 0 counts as found.
    return pcre2_match(CodeOf(code_), Bytes(text), text.size(), 0, 0, match.get(), nullptr) >= 0;
}

std::string Regex::ReplaceAll(std::string_view text, std::string_view replacement) const {
    return Substitute(code_, text, replacement, PCRE2_SUBSTITUTE_LITERAL);
}

std::string Text::ToLower(std::string_view text) {
    if (!IsPlain(text)) return ChangeCase(text, "\\L$0");
    std::string result(text);
    for (char& c : result) c = c >= 'A' && c <= 'Z' ? char(c + 32) : c;
    return result;
}

std::string Text::ToUpper(std::string_view text) {
    if (!IsPlain(text)) return ChangeCase(text, "\\U$0");
    std::string result(text);
    for (char& c : result) c = c >= 'a' && c <= 'z' ? char(c - 32) : c;
    return result;
}

std::string Text::ReplaceIgnoringCase(std::string_view text, std::string_view wanted, std::string_view replacement) {
    // An empty pattern would match at every position: "ab" with "-" would become "-a-b-".
    if (wanted.empty()) return std::string(text);
    return Substitute(Compile(wanted, PCRE2_LITERAL | PCRE2_CASELESS), text, replacement, PCRE2_SUBSTITUTE_LITERAL);
}
