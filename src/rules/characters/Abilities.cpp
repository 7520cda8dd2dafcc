/*
 * Works out what a character's ability does in a play: extra turns, chips placed on the board,
 * score boosts and added rewards. GetInfo builds the ability's values from the tables, the level
 * and the skins; GetInfoForPlay chooses the level, for a trial or an owned character, and the Roll
 * functions, GrantReward and ApplyToAmount start from its result. They then check the ability type
 * and, where chance plays a part, draw a random number. Nothing is remembered between calls, so
 * asking twice can give two different outcomes.
 */
#include "rules/characters/Abilities.h"
#include "engine/base/Random.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardGrants.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/IngameState.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Item.h"
#include "util/GameIds.h"
#include "util/ItemKinds.h"

namespace Abilities {
namespace {
using enum AbilityType;

const Table::tb_CharacterAbility* GetAbilityRow(const Table::tb_Character* character) {
    return character ? Table::CharacterAbility.TryGetCharacterAbilityById(character->Ability) : nullptr;
}

// 0 percent still fires once in a hundred.
bool PassesChanceTest(const CharacterAbilityInfo& info) {
    // The draw is a whole number from 0 to 99 and equality passes, so a value of 30 fires in 31
    // cases of 100 and 99 is already certain.
    return info.value >= float(Random::Range(0, 100));
}
bool PassesPercentTest(const CharacterAbilityInfo& info) {
    return Random::Range(0.0f, 100.0f) <= std::min(info.value, 100.0f);
}

int SaturateToInt(float amount) {
    // As a float this limit becomes 2147483648, so whatever lies below it fits into an int.
    // Converting a larger float would be undefined behaviour.
    constexpr float limit = 2147483647.0f;
    if (amount >= limit) return INT32_MAX;
    return amount <= -limit ? INT32_MIN : Maths::Truncate(amount);
}

void PickChips(const CharacterAbilityInfo& info, int count, std::vector<std::string>& names) {
    // Drawing an index from an empty list would read past its end. Chips are drawn independently,
    // so the same name can come up more than once.
    if (info.connectChips.empty()) return;
    while (count-- > 0) names.push_back(info.connectChips[Random::Range(0, int(info.connectChips.size()))]);
}

// With 0 it fires on turn 0 only, with a negative number on each turn, and with 3 on turns 0, 3, 6
// and so on. Testing 0 first also avoids a division by zero.
bool FiresOnTurn(int repeatTurn, int turn) {
    if (repeatTurn == 0) return turn == 0;
    return repeatTurn < 0 || turn % repeatTurn == 0;
}

// How much the ability adds this time. It must connect to an item of this type.
int RollCount(const CharacterAbilityInfo& info, ItemType type) {
    const auto* item = Table::Item.TryGetItemById(info.connectId);
    if (!item || item->Type != type || IngameState::IsLessonPlaying) return 0;
    return PassesChanceTest(info) ? info.addCount : 0;
}
}

std::optional<CharacterAbilityInfo> GetInfo(int characterId, int level, IngameType mode) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    // The id may be that of a skin. The ability comes from the character it refers to, so a skin
    // shares the ability of its base.
    const auto* base = row ? Table::Character.TryGetActiveCharacterById(row->ReferenceId) : nullptr;
    const auto* ability = GetAbilityRow(base);
    if (!ability) return std::nullopt;
    CharacterAbilityInfo info{ability->Type, ability->ConnectId, ability->ConnectChip, ability->AddCount,
                              ability->RepeatTurn};
    info.levelStat = ability->GetStatByLevel(level);
    info.skinBonus = GetSkinBonus(base->Id);
    // A base value of 5 for the mode, a skin bonus of 2 and a level stat of 10 give 17.
    info.value = base->GetBonusIngameValue(mode) + (info.skinBonus + info.levelStat);
    return info;
}

std::optional<CharacterAbilityInfo> GetInfoForPlay(int characterId, IngameType mode) {
    // A trial character plays at the highest level of its group and without a bonus for the mode.
    // Others must be owned and use their saved level; for those not owned there is no info.
    if (Passes::IsTrialCharacter(characterId)) {
        const int group = Characters::GetGroupId(characterId);
        if (!GetAbilityRow(Table::Character.TryGetActiveCharacterById(group))) return std::nullopt;
        return GetInfo(characterId, Characters::GetMaxLevel(group), IngameType::None);
    }
    const auto* owned = UserData::SavedCharacter::GetSavedCharacter(characterId);
    return owned ? GetInfo(characterId, owned->level, mode) : std::nullopt;
}

float GetValue(int characterId, int level) {
    const auto info = GetInfo(characterId, level, IngameType::None);
    return info ? info->value : 0;
}

float GetSkinBonus(int baseCharacterId) {
    float bonus = 0;
    // All listed skins add their stat, whichever one is worn. The base character is left out
    // because its own ability is counted through the level.
    for (const int skin : UserData::SavedCharacter::GetCharacterSkins(baseCharacterId)) {
        const auto* row = Table::Character.TryGetActiveCharacterById(skin);
        const auto* ability = row && !row->IsBase() ? GetAbilityRow(row) : nullptr;
        if (ability) bonus += ability->BaseStat;
    }
    return bonus;
}

AbilityTargetType GetTarget(AbilityType type) {
    return int(type) >= 200 && int(type) < 300 ? AbilityTargetType::Lamp : AbilityTargetType::Normal;
}

bool IsPercent(AbilityType type) {
    return type == PlayAddPercent || type == PlayBonusGetPercent;
}

bool AddsTurns(AbilityType type, bool isAtStart) {
    if (!isAtStart) return type == PlayEndAddTurnPercent;
    return type == PlayStartAddTurnPercent || type == PlayStartAddturnCreateRandomSpecialchip;
}

std::string FormatAbilityValue(const FormatValue& value) {
    return Text::Format("{0:#,0.##}", value);
}
std::string FormatAbilityText(std::string_view format, const Table::tb_CharacterAbility& row,
                              const FormatValue& number) {
    // The places in the text shift with the row: with a repeat turn they are turn, value, count;
    // without one the value comes first. A text therefore has to be written for the kind of row it
    // belongs to.
    const std::string value = FormatAbilityValue(number);
    if (row.RepeatTurn != 0) return Text::Format(format, row.RepeatTurn, value, row.AddCount);
    if (row.AddCount != 0) return Text::Format(format, value, row.AddCount);
    return Text::Format(format, value);
}

int ApplyPercentCeil(int amount, float percent) {
    // Rounds up, so 25 percent of 10 gives 3.
    return Maths::Ceil(float(amount) * percent / 100);
}

bool RollEveryTurnChips(int characterId, int turn, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetInfoForPlay(characterId, mode);
    if (!info) return false;
    constexpr AbilityType firing[] = {PlayEveryturnCreateFixedSpecialchip, PlayEveryturnRemoveRandomNormalblock,
                                      PlayEveryturnRemoveFixedNormalblock, PlayEveryturnSpecialMatch,
                                      PlayEveryturnCreateRandomSpecialchip};
    if (std::ranges::find(firing, info->type) == std::end(firing)) return false;
    // The turn is tested before the chance, so no random number is drawn on turns when the ability
    // can't fire.
    if (!FiresOnTurn(info->repeatTurn, turn) || IngameState::IsLessonPlaying || !PassesChanceTest(*info)) return false;
    // Names are appended to what the caller already has. True means that the ability fired, even
    // if it has no chips to pick from.
    PickChips(*info, info->addCount, names);
    return true;
}

bool RollFailureChips(int characterId, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetInfoForPlay(characterId, mode);
    if (!info || info->type != FailurelevelSpecialMatch || IngameState::IsLessonPlaying || !PassesChanceTest(*info))
        return false;
    PickChips(*info, info->addCount, names);
    return true;
}

bool RollStartChips(int characterId, bool isChanceRolled, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetInfoForPlay(characterId, mode);
    // Without isChanceRolled the chance test is skipped and the ability counts as passed.
    if (!info || IngameState::IsLessonPlaying || (isChanceRolled && !PassesChanceTest(*info))) return false;
    const bool hasOne = info->type == PlayStartAddturnCreateRandomSpecialchip;
    const bool isStartChip =
        hasOne || info->type == PlayStartCreateRandomSpecialchip || info->type == PlayStartCreateFixedSpecialchip;
    if (!isStartChip || info->connectChips.empty()) return false;
    // For the type that also adds turns, addCount is the number of turns that RollKeepGoing
    // returns, so just one chip is placed.
    PickChips(*info, hasOne ? 1 : info->addCount, names);
    return true;
}

int RollKeepGoing(int characterId, bool isAtStart, IngameType mode) {
    const auto info = GetInfoForPlay(characterId, mode);
    // The ability must also connect to an item of type Keepgoing, or RollCount gives 0.
    return info && AddsTurns(info->type, isAtStart) ? RollCount(*info, ItemType::Keepgoing) : 0;
}

int RollScoreUp(int characterId, IngameType mode) {
    const auto info = GetInfoForPlay(characterId, mode);
    return info && info->type == EnterlevelAddPointrate ? RollCount(*info, ItemType::Scoreup) : 0;
}

std::optional<RewardLines> GrantReward(int characterId, MorvLogType logType, IngameType mode, int amount) {
    const auto info = GetInfoForPlay(characterId, mode);
    if (!info) return std::nullopt;
    // Gold is the default; only the bonus type switches to its own connected item. At 15 percent,
    // an amount of 250 gives 37 gold, as the fraction is cut off.
    int item = FixedItemId::Gold, count = 0;
    if (info->type == PlayAddPercent)
        count = SaturateToInt(info->value * float(amount) / 100);
    else if (info->type == PlayAddCount)
        count = SaturateToInt(info->value);
    else if (info->type == PlayBonusGetPercent && PassesPercentTest(*info))
        item = info->connectId, count = info->addCount;
    // Covers other ability types, a failed roll and shares below one, so no empty reward is
    // granted or logged.
    if (count == 0) return std::nullopt;
    const LogKey key = ClientLogManager::NewKey(logType);
    return RewardManager::GiveReward(DataGroupType::Item, item, count, logType, key);
}

int ApplyToAmount(int characterId, int amount, IngameType mode) {
    // An amount of 0 stays 0, so a flat bonus can't turn nothing into something.
    const auto info = amount != 0 ? GetInfoForPlay(characterId, mode) : std::nullopt;
    if (!info) return amount;
    switch (info->type) {
    // Adds before cutting off the fraction: 15 percent on 250 gives 287.5, so 287.
    case PlayAddPercent: return SaturateToInt(info->value * float(amount) / 100 + float(amount));
    case PlayAddCount: return SaturateToInt(info->value + float(amount));
    // A successful roll adds at least 1, even if addCount is 0.
    case PlayBonusGetPercent: return PassesPercentTest(*info) ? amount + std::max(info->addCount, 1) : amount;
    default: return amount;
    }
}
}
