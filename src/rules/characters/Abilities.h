// Characters' abilities: what they add to a stage and to the wish lamp.
#pragma once
#include "protocol/Enums.h"
#include "tables/Texts.h"
#include "userdata/RewardInfo.h"
#include <optional>

namespace Table {
struct tb_CharacterAbility;
}

struct CharacterAbilityInfo {
    abilityType Type = abilityType::None;
    int ConnectId = 0;
    std::vector<std::string> ConnectChips;
    int AddCount = 0;
    int RepeatTurn = 0; // 0: on the first turn only; -1: on each; n: on each n-th
    float Value = 0;    // the sum of the next two and the bonus of the play mode
    float LevelStat = 0, SkinBonus = 0;
};

namespace Abilities {
std::optional<CharacterAbilityInfo> GetCharacterAbilityInfo(int characterId, int level, IngameType mode);
std::optional<CharacterAbilityInfo> GetCharacterAbilityInfoForPlay(int characterId, IngameType mode);
float GetCharacterAbilityValue(int characterId, int level);
float GetSkinAbilityBonus(int baseCharacterId);

AbilityTargetType GetAbilityTarget(abilityType type);
bool IsPercentAbility(abilityType type);
bool IsTurnAddAbility(abilityType type, bool isAtStart);
std::string FormatAbilityValue(const FormatValue& value); // as the language writes it
std::string FormatAbilityText(std::string_view format, const Table::tb_CharacterAbility& row,
                              const FormatValue& number);
int ApplyPercentCeil(int amount, float percent);

// Names of the chips that an ability makes or takes now, added to the list. False: it does not fire.
bool RollEveryTurnChips(int characterId, int turn, std::vector<std::string>& names, IngameType mode);
bool RollFailureChips(int characterId, std::vector<std::string>& names, IngameType mode);
bool RollStartChips(int characterId, bool isChanceRolled, std::vector<std::string>& names, IngameType mode);

int RollAbilityKeepGoing(int characterId, bool isAtStart, IngameType mode); // turns
int RollAbilityScoreUp(int characterId, IngameType mode);
std::optional<std::vector<RewardInfo>> GrantAbilityReward(int characterId, morvLogType logType, IngameType mode,
                                                          int amount);
int ApplyAbilityToAmount(int characterId, int amount, IngameType mode);
}
