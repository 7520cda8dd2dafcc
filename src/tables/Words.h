// Words that names and chats must not hold, and the names of players who have not chosen one.
#pragma once
#include "engine/base/Regex.h"
#include "tables/Table.h"
#include <unordered_set>

namespace Table {
struct tb_ForbiddenWord {
    int Key = 0;
    std::string Chat; // Small letters only.
    COLUMNS(tb_ForbiddenWord, Key, Chat)
};

// Masked in chats.
struct ForbiddenChatTable : TableOf<&tb_ForbiddenWord::Key> {
    const tb_ForbiddenWord* TryGetForbiddenChatByKey(int key) const { return Find(key); }
    std::string Mask(std::string_view text) const;
};
extern ForbiddenChatTable ForbiddenChat;

// Refused as a whole name.
struct ForbiddenWordFullTable : TableOf<&tb_ForbiddenWord::Key> {
    const tb_ForbiddenWord* TryGetForbiddenWordFullByKey(int key) const { return Find(key); }
    bool IsAllowed(const std::string& name) const { return !words_.contains(name); }
    void PostLoad() override;

private:
    std::unordered_set<std::string> words_;
};
extern ForbiddenWordFullTable ForbiddenWordFull;

// Refused anywhere within a word of a name.
struct ForbiddenWordPartTable : TableOf<&tb_ForbiddenWord::Key> {
    const tb_ForbiddenWord* TryGetForbiddenWordPartByKey(int key) const { return Find(key); }
    bool IsAllowed(std::string_view name) const; // Neither a forbidden word nor an unfit character.
    bool IsAllowedByThirdPattern(std::string_view name) const;
    bool HoldsForbiddenWord(std::string_view name) const;
    void PostLoad() override;

private:
    bool HoldsForbiddenPart(std::string_view word) const;

    std::unordered_set<std::string> words_;
    mutable std::optional<Regex> firstPattern_, thirdPattern_; // Made of constants on first use.
};
extern ForbiddenWordPartTable ForbiddenWordPart;

struct tb_TempNickname {
    std::string Locale;
    COLUMNS(tb_TempNickname, Locale)
};

struct TempNicknameTable : TableOf<&tb_TempNickname::Locale> {
    const tb_TempNickname* TryGetTempNicknameByLocale(std::string_view key) const { return Find(key); }
};
extern TempNicknameTable TempNickname;
}
