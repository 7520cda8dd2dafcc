/*
 * Sorts ability types into target classes by the range their number falls in, and turns a
 * percentage of an amount into a whole number.
 */
#include "util/Abilities.h"
#include "engine/base/Log.h"

namespace GameUtil {
std::optional<CharacterAbilityInfo> GetCharacterAbilityInfo(int /*characterId*/, int /*level*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
std::optional<CharacterAbilityInfo> GetCharacterAbilityInfoForPlay(int /*characterId*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
float GetCharacterAbilityValue(int /*characterId*/, int /*level*/) {
    NOT_BUILT();
    return {};
}
float GetSkinAbilityBonus(int /*baseCharacterId*/) {
    NOT_BUILT();
    return {};
}
// The class hangs on the number behind the enum value: 200 up to and including 299 gives Lamp,
// while 199 and 300 give Normal. Renumbering abilityType, or adding a value inside that range,
// therefore changes the target without a change here.
AbilityTargetType GetAbilityTarget(abilityType type) {
    return int(type) >= 200 && int(type) < 300 ? AbilityTargetType::Lamp : AbilityTargetType::Normal;
}
bool IsPercentAbility(abilityType /*type*/) {
    NOT_BUILT();
    return {};
}
bool IsTurnAddAbility(abilityType /*type*/, bool /*isAtStart*/) {
    NOT_BUILT();
    return {};
}
std::string FormatAbilityText(std::string_view /*format*/, const Table::tb_CharacterAbility& /*row*/,
                              const FormatValue& /*value*/) {
    NOT_BUILT();
    return {};
}
// Rounds up, so a small positive share still counts: 7 at 10 percent is 0.7 and gives 1, while 20
// at 10 percent stays 2. A negative result moves towards zero: -0.7 gives 0. The sum is done in
// float, which holds whole numbers exactly only up to 16,777,216.
int ApplyPercentCeil(int amount, float percent) {
    return int(std::ceil(float(amount) * percent / 100));
}
bool RollEveryTurnChips(int /*characterId*/, int /*turn*/, std::vector<std::string>& /*names*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
bool RollFailureChips(int /*characterId*/, std::vector<std::string>& /*names*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
bool RollStartChips(int /*characterId*/, bool /*isChanceRolled*/, std::vector<std::string>& /*names*/,
                    IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int RollAbilityKeepGoing(int /*characterId*/, bool /*isAtStart*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int RollAbilityScoreUp(int /*characterId*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
std::optional<std::vector<RewardInfo>> GrantAbilityReward(int /*characterId*/, morvLogType /*logType*/,
                                                          IngameType /*mode*/, int /*amount*/) {
    NOT_BUILT();
    return {};
}
int ApplyAbilityToAmount(int /*characterId*/, int /*amount*/, IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
}
