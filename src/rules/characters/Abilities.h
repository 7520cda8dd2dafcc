// Friends' abilities: what they add to a stage and to the wish lamp.
#pragma once
#include "protocol/Enums.h"
#include "tables/Texts.h"
#include "userdata/RewardInfo.h"
#include <optional>

namespace Table {
struct tb_CharacterAbility;
}

struct CharacterAbilityInfo {
    AbilityType type = AbilityType::None;
    int connectId = 0;
    std::vector<std::string> connectChips;
    int addCount = 0;
    int repeatTurn = 0; // 0: on the first turn only; -1: on each; n: on each n-th.
    float value = 0;    // The sum of the next two and the bonus of the play mode.
    float levelStat = 0, skinBonus = 0;
};

namespace Abilities {
std::optional<CharacterAbilityInfo> GetInfo(int characterId, int level, IngameType mode);
std::optional<CharacterAbilityInfo> GetInfoForPlay(int characterId, IngameType mode);
float GetValue(int characterId, int level);
float GetSkinBonus(int baseCharacterId);

AbilityTargetType GetTarget(AbilityType type);
bool IsPercent(AbilityType type);
bool AddsTurns(AbilityType type, bool isAtStart);
std::string FormatAbilityValue(const FormatValue& value);
std::string FormatAbilityText(std::string_view format, const Table::tb_CharacterAbility& row,
                              const FormatValue& number);
int ApplyPercentCeil(int amount, float percent);

// Names of the chips that an ability makes or takes now, added to the list. False if it doesn't fire.
bool RollEveryTurnChips(int characterId, int turn, std::vector<std::string>& names, IngameType mode);
bool RollFailureChips(int characterId, std::vector<std::string>& names, IngameType mode);
bool RollStartChips(int characterId, bool isChanceRolled, std::vector<std::string>& names, IngameType mode);

int RollKeepGoing(int characterId, bool isAtStart, IngameType mode); // Returns how many turns the friend adds.
int RollScoreUp(int characterId, IngameType mode);
std::optional<RewardLines> GrantReward(int characterId, MorvLogType logType, IngameType mode, int amount);
int ApplyToAmount(int characterId, int amount, IngameType mode);
}
