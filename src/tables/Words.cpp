/*
 * Checks names and masks chats against lists of forbidden words. Names are compared in small
 * letters, first whole and then piece by piece, and go through patterns built from constants.
 * PostLoad turns rows into sets for quick look-ups; chat masking walks its rows instead.
 */
#include "tables/Words.h"
#include "engine/base/Text.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

Table::ForbiddenChatTable Table::ForbiddenChat;
Table::ForbiddenWordFullTable Table::ForbiddenWordFull;
Table::ForbiddenWordPartTable Table::ForbiddenWordPart;
Table::TempNicknameTable Table::TempNickname;

namespace Table {
namespace {
constexpr size_t LongestPart = 6; // Characters; longer words are never found within names.
constexpr std::string_view MaskCharacter = "*";

// The patterns share what names may be written with.
const Regex& PatternOf(std::string_view constant, std::optional<Regex>& pattern) {
    // Built once and kept until PostLoad resets it, so the constants must be loaded before the
    // first name is checked.
    if (!pattern)
        pattern.emplace(Text::Replace(TableManager::GetConstString(constant), "{letters}", "\\p{L}\\p{M}\\p{N}"));
    return *pattern;
}

std::unordered_set<std::string> WordsOf(const OrderedMap<int, tb_ForbiddenWord>& rows) {
    std::unordered_set<std::string> words;
    for (const auto& [key, row] : rows) words.insert(row.Chat);
    return words;
}
}

// Each word found becomes one "*" per character, up to the limit in the constants: with a limit of
// 3, a word of five characters becomes "***". The search runs on a copy in small letters, the
// replacing on the original, so the rest of the text keeps its case.
std::string ForbiddenChatTable::Mask(std::string_view text) const {
    const size_t longestMask = size_t(std::max(TableManager::GetConstInt(ConstKey::ChatMaskLength), 0));
    const std::string lower = Text::ToLower(text);
    std::vector<std::string_view> found;
    for (const auto& [key, row] : GetRows())
        if (!row.Chat.empty() && lower.find(row.Chat) != std::string::npos) found.push_back(row.Chat);

    // Long words first: they may hold short ones.
    std::ranges::stable_sort(found, std::greater(), std::ranges::size);
    std::string masked(text);
    // With "abc" and "abcd" both listed, "abcd" has to go first, or its "d" would be left over.
    for (std::string_view word : found) {
        std::string mask;
        for (size_t i = 0; i < std::min(Text::Characters(word).size(), longestMask); ++i) mask += MaskCharacter;
        masked = Text::ReplaceIgnoringCase(masked, word, mask);
    }
    return masked;
}

void ForbiddenWordFullTable::PostLoad() {
    words_ = WordsOf(GetRows());
}

void ForbiddenWordPartTable::PostLoad() {
    words_ = WordsOf(GetRows());
    // Drops the patterns of the earlier load, so that changed constants take effect.
    firstPattern_.reset();
    thirdPattern_.reset();
}

// Looks up each run of one to LongestPart characters from each start: "abc" gives a, ab, abc, b,
// bc, c. It works on whole characters, not bytes, so letters of several bytes are not split.
bool ForbiddenWordPartTable::HoldsForbiddenPart(std::string_view word) const {
    const auto characters = Text::Characters(word);
    for (size_t start = 0; start < characters.size(); ++start) {
        std::string part;
        for (size_t i = start; i < std::min(start + LongestPart, characters.size()); ++i)
            if (words_.contains(part += characters[i])) return true;
    }
    return false;
}

// The pattern describes what is not allowed, so a match refuses the name. IsAllowed does not
// include this check.
bool ForbiddenWordPartTable::IsAllowedByThirdPattern(std::string_view name) const {
    return !PatternOf(ConstKey::NicknameThirdPattern, thirdPattern_).IsFoundIn(name);
}

bool ForbiddenWordPartTable::HoldsForbiddenWord(std::string_view name) const {
    const std::string lower = Text::ToLower(name);
    return !ForbiddenWordFull.IsAllowed(lower) ||
           std::ranges::any_of(Text::Split(lower, " "), [&](const auto& word) { return HoldsForbiddenPart(word); });
}

bool ForbiddenWordPartTable::IsAllowed(std::string_view name) const {
    return !HoldsForbiddenWord(name) && !PatternOf(ConstKey::NicknameFirstPattern, firstPattern_).IsFoundIn(name);
}
}
