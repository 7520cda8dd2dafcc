// Texts of tables and scripts as values. A bad text costs its one value, never the load.
#pragma once
#include "engine/base/Log.h"
#include "engine/base/Reflect.h"

enum class StageDifficulty { None = 0, Normal = 1, Hard = 2, VeryHard = 3 };
DESCRIBE_ENUM(StageDifficulty, None, Normal, Hard, VeryHard)

namespace Parsing {
int ParseIntOrZero(std::string_view text);
float ParseFloat(std::string_view text); // 0, and a line in the log, for what is no number.
bool ParseBool(std::string_view text);

// Lists: "1,3~6,9", with or without brackets round it.
std::string_view StripEnclosingMarks(std::string_view text);
std::vector<std::string> SplitOnChar(std::string_view text, char separator); // An empty text has no pieces.
std::vector<std::string> SplitCommaList(std::string_view text);
std::vector<int> ParseIntArray(std::string_view text);
std::vector<int> ParseIntList(std::string_view text, std::string_view rangeMark);
std::vector<float> ParseFloatArray(std::string_view text);
std::string RemoveWhiteSpace(std::string_view text);

// Enumerations, in any letter case; a bad name is the member 0.
template <DescribedEnum E> E ParseEnum(std::string_view text, bool isLogged = true) {
    if (text.empty()) return E{};
    if (const auto value = ::ParseEnum<E>(text)) return *value;
    if (isLogged) Log::Error("{} has no member {}", EnumTableOf(E{}).Name(), text);
    return E{};
}
StageDifficulty ParseDifficulty(std::string_view text);

// "itemType_PASS_COIN" → "PassCoin"
std::string ToEnumMemberName(std::string_view protocolName);
template <DescribedEnum E> E ParseProtoEnumName(std::string_view text) {
    return ParseEnum<E>(ToEnumMemberName(text));
}

// Members by their exact names in the game service's schema of models, and in that of its packets. Empty or nullopt if
// the enumeration has no such member.
template <DescribedEnum E> std::string GetModelEnumName(int value) {
    return std::string(SchemaNamesOf(E{}).NameOf(value));
}
template <DescribedEnum E> std::optional<E> ParseModelEnum(std::string_view name) {
    const auto value = SchemaNamesOf(E{}).Find(name);
    return value ? std::optional(E(*value)) : std::nullopt;
}
template <DescribedEnum E> std::string GetPacketEnumName(int value) {
    return GetModelEnumName<E>(value);
}
template <DescribedEnum E> std::optional<E> ParsePacketEnum(std::string_view name) {
    return ParseModelEnum<E>(name);
}
}

// One pair of brackets: "[Hard,[a,b],5]" has the words Hard and 5, and one child.
struct BracketListNode {
    std::vector<BracketListNode> children;
    std::vector<std::string> words;
};

namespace BracketListParser {
std::optional<std::vector<BracketListNode>> Parse(std::string_view text); // Nullopt: malformed.
}
