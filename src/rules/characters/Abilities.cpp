#include "rules/characters/Abilities.h"
#include "engine/base/Random.h"
#include "rules/characters/Characters.h"
#include "rules/characters/Collections.h"
#include "rules/characters/SyncDataCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassState.h"
#include "rules/stages/IngameState.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Item.h"

namespace Abilities {
namespace {
using enum abilityType;

const Table::tb_CharacterAbility* GetAbilityRow(const Table::tb_Character* character) {
    return character ? Table::CharacterAbility.TryGetCharacterAbilityById(character->Ability) : nullptr;
}

// 0 percent still fires once in a hundred.
bool PassesChanceTest(const CharacterAbilityInfo& info) {
    return info.Value >= float(Random::Range(0, 100));
}
bool PassesPercentTest(const CharacterAbilityInfo& info) {
    return Random::Range(0.0f, 100.0f) <= std::min(info.Value, 100.0f);
}

int SaturateToInt(float amount) { // without the fraction
    constexpr float limit = 2147483647.0f;
    if (amount >= limit) return INT32_MAX;
    return amount <= -limit ? INT32_MIN : Maths::Truncate(amount);
}

void PickChips(const CharacterAbilityInfo& info, int count, std::vector<std::string>& names) {
    if (info.ConnectChips.empty()) return;
    while (count-- > 0) names.push_back(info.ConnectChips[Random::Range(0, int(info.ConnectChips.size()))]);
}

bool FiresOnTurn(int repeatTurn, int turn) {
    if (repeatTurn == 0) return turn == 0;
    return repeatTurn < 0 || turn % repeatTurn == 0;
}

// What the ability gives now when it connects to an item of this type.
int RollCount(const std::optional<CharacterAbilityInfo>& info, ItemType type) {
    const auto* item = Table::Item.TryGetItemById(info->ConnectId);
    if (!item || item->Type != type || IngameState::IsLessonPlaying) return 0;
    return PassesChanceTest(*info) ? info->AddCount : 0;
}
}

std::optional<CharacterAbilityInfo> GetCharacterAbilityInfo(int characterId, int level, IngameType mode) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* base = row ? Table::Character.TryGetActiveCharacterById(row->ReferenceId) : nullptr;
    const auto* ability = GetAbilityRow(base);
    if (!ability) return std::nullopt;
    CharacterAbilityInfo info{ability->Type, ability->ConnectId, ability->ConnectChip, ability->AddCount,
                              ability->RepeatTurn};
    info.LevelStat = ability->GetStatByLevel(level);
    info.SkinBonus = GetSkinAbilityBonus(base->Id);
    info.Value = base->GetBonusIngameValue(mode) + (info.SkinBonus + info.LevelStat);
    return info;
}

std::optional<CharacterAbilityInfo> GetCharacterAbilityInfoForPlay(int characterId, IngameType mode) {
    if (ServerData::IsPassTrialCharacter(characterId)) {
        const int group = Characters::GetCharacterGroupId(characterId);
        if (!GetAbilityRow(Table::Character.TryGetActiveCharacterById(group))) return std::nullopt;
        return GetCharacterAbilityInfo(characterId, Characters::GetCharacterMaxLevel(group), IngameType::None);
    }
    const auto* owned = UserData::SyncDataCharacter::GetSyncDataCharacter(characterId);
    return owned ? GetCharacterAbilityInfo(characterId, owned->level, mode) : std::nullopt;
}

float GetCharacterAbilityValue(int characterId, int level) {
    const auto info = GetCharacterAbilityInfo(characterId, level, IngameType::None);
    return info ? info->Value : 0;
}

float GetSkinAbilityBonus(int baseCharacterId) {
    float bonus = 0;
    for (const int skin : UserData::SyncDataCharacter::GetCharacterSkins(baseCharacterId)) {
        const auto* row = Table::Character.TryGetActiveCharacterById(skin);
        const auto* ability = row && !row->IsBase() ? GetAbilityRow(row) : nullptr;
        if (ability) bonus += ability->BaseStat;
    }
    return bonus;
}

AbilityTargetType GetAbilityTarget(abilityType type) {
    return int(type) >= 200 && int(type) < 300 ? AbilityTargetType::Lamp : AbilityTargetType::Normal;
}

bool IsPercentAbility(abilityType type) {
    return type == PlayAddPercent || type == PlayBonusGetPercent;
}

bool IsTurnAddAbility(abilityType type, bool isAtStart) {
    if (!isAtStart) return type == PlayEndAddTurnPercent;
    return type == PlayStartAddTurnPercent || type == PlayStartAddturnCreateRandomSpecialchip;
}

std::string FormatAbilityValue(const FormatValue& value) {
    return Text::Format("{0:#,0.##}", value);
}
std::string FormatAbilityText(std::string_view format, const Table::tb_CharacterAbility& row,
                              const FormatValue& number) {
    const std::string value = FormatAbilityValue(number);
    if (row.RepeatTurn != 0) return Text::Format(format, row.RepeatTurn, value, row.AddCount);
    if (row.AddCount != 0) return Text::Format(format, value, row.AddCount);
    return Text::Format(format, value);
}

int ApplyPercentCeil(int amount, float percent) {
    return Maths::Ceil(float(amount) * percent / 100);
}

bool RollEveryTurnChips(int characterId, int turn, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    if (!info) return false;
    constexpr abilityType firing[] = {PlayEveryturnCreateFixedSpecialchip, PlayEveryturnRemoveRandomNormalblock,
                                      PlayEveryturnRemoveFixedNormalblock, PlayEveryturnSpecialMatch,
                                      PlayEveryturnCreateRandomSpecialchip};
    if (std::find(std::begin(firing), std::end(firing), info->Type) == std::end(firing)) return false;
    if (!FiresOnTurn(info->RepeatTurn, turn) || IngameState::IsLessonPlaying || !PassesChanceTest(*info)) return false;
    PickChips(*info, info->AddCount, names);
    return true;
}

bool RollFailureChips(int characterId, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    if (!info || info->Type != FailurelevelSpecialMatch || IngameState::IsLessonPlaying || !PassesChanceTest(*info))
        return false;
    PickChips(*info, info->AddCount, names);
    return true;
}

bool RollStartChips(int characterId, bool isChanceRolled, std::vector<std::string>& names, IngameType mode) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    if (!info || IngameState::IsLessonPlaying || (isChanceRolled && !PassesChanceTest(*info))) return false;
    const bool hasOne = info->Type == PlayStartAddturnCreateRandomSpecialchip;
    const bool isStartChip =
        hasOne || info->Type == PlayStartCreateRandomSpecialchip || info->Type == PlayStartCreateFixedSpecialchip;
    if (!isStartChip || info->ConnectChips.empty()) return false;
    PickChips(*info, hasOne ? 1 : info->AddCount, names);
    return true;
}

int RollAbilityKeepGoing(int characterId, bool isAtStart, IngameType mode) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    return info && IsTurnAddAbility(info->Type, isAtStart) ? RollCount(info, ItemType::Keepgoing) : 0;
}

int RollAbilityScoreUp(int characterId, IngameType mode) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    return info && info->Type == EnterlevelAddPointrate ? RollCount(info, ItemType::Scoreup) : 0;
}

std::optional<std::vector<RewardInfo>> GrantAbilityReward(int characterId, morvLogType logType, IngameType mode,
                                                          int amount) {
    const auto info = GetCharacterAbilityInfoForPlay(characterId, mode);
    if (!info) return std::nullopt;
    constexpr int gold = 1;
    int item = gold, count = 0;
    if (info->Type == PlayAddPercent)
        count = SaturateToInt(info->Value * float(amount) / 100);
    else if (info->Type == PlayAddCount)
        count = SaturateToInt(info->Value);
    else if (info->Type == PlayBonusGetPercent && PassesPercentTest(*info))
        item = info->ConnectId, count = info->AddCount;
    if (count == 0) return std::nullopt;
    const LogKey key = ClientLogManager::CreateLogContext(logType).Key;
    return RewardManager::GiveReward(DataGroupType::Item, item, count, logType, key);
}

int ApplyAbilityToAmount(int characterId, int amount, IngameType mode) {
    const auto info = amount != 0 ? GetCharacterAbilityInfoForPlay(characterId, mode) : std::nullopt;
    if (!info) return amount;
    switch (info->Type) {
    case PlayAddPercent: return SaturateToInt(info->Value * float(amount) / 100 + float(amount));
    case PlayAddCount: return SaturateToInt(info->Value + float(amount));
    case PlayBonusGetPercent: return PassesPercentTest(*info) ? amount + std::max(info->AddCount, 1) : amount;
    default: return amount;
    }
}
}
