/*
 * Turns each action on a pass or a wish lamp into one log record. The names left of the equals
 * signs are Column constants: their operator= assigns nothing but returns a ColumnValue, which
 * Write stores in a new record before it calls Keep. The same column holds different things in
 * different kinds of record, so its meaning depends on the LogId.
 */
#include "rules/passes/PassLog.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/LogColumns.h"
#include "util/GameIds.h"

namespace ClientLogManager {
using namespace Columns;

void WritePassActiveLog(int group, int shopId, const std::string& endDate, const std::string& rewards, int uniqueId) {
    Write(LogId::PassActive, entity_dbid = uniqueId, entity_lv = group, data_num7 = shopId, data_str1 = endDate,
          data_str3 = rewards);
}

void WritePassProgressRewardLog(bool isBought, int step, int goal, int coins, const std::string& endDate, int uniqueId,
                                const std::string& freeRewards, const std::string& paidRewards) {
    // entity_lv is 1 with the pass and 2 without it. The unique id is written only for a buyer;
    // otherwise the default text takes its place.
    Write(LogId::PassProgressReward, entity_lv = ToLogFlag(isBought),
          entity_dbid = isBought ? std::to_string(uniqueId) : Texts::DefaultText, old_num2 = step, use_num1 = goal,
          new_num1 = coins, data_str1 = endDate, data_str2 = freeRewards, data_str3 = paidRewards);
}

void WriteCrystalEndLog(CrystalEndKind kind, const CrystalLog& lamp, int costItemId, int cost, int balance) {
    // The enum is stored as its number, so CompletedInstantly is recorded as 2.
    Write(LogId::CrystalEnd, log_detail_code = kind, entity_id = lamp.zoneId, entity_grade = lamp.starTier,
          use_num2 = cost, new_num2 = balance, new_str3 = lamp.starCount, data_num1 = costItemId,
          data_num2 = lamp.elapsedSeconds, data_str1 = lamp.characterIds, target_code = lamp.wishNo);
}

void WriteCrystalRewardLog(const CrystalLog& lamp, bool isDirect, const RewardLines& rewards) {
    // The seconds and the characters stand in target columns here, not in data_num2 and data_str1
    // as in WriteCrystalEndLog. A true isDirect gives 2, while ToLogFlag would give 1.
    Write(LogId::CrystalReward, entity_id = lamp.zoneId, entity_grade = lamp.starTier, new_str3 = lamp.starCount,
          data_str1 = RewardTexts::FormatItems(rewards), data_str3 = RewardTexts::FormatCharacterParts(rewards),
          target_str1 = RewardTexts::ToJson(rewards), target_code = lamp.wishNo, target_num1 = isDirect ? 2 : 1,
          target_num2 = lamp.elapsedSeconds, target_name = lamp.characterIds);
}
}
