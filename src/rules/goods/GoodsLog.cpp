/*
 * Writes the client log's lines for changes of goods, photo pieces, attendance and gifts.
 * WriteGoodsChangeLog does most of the work: it joins a change with its cause, which it takes from
 * the key, with the stage being played and with the buff time left. It reads the new count itself,
 * so it has to be called after the change was made, and each line needs a key of its own. The
 * other functions only fill columns with what they are given.
 */
#include "rules/goods/GoodsLog.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/LogColumns.h"
#include "rules/stages/IngameState.h"
#include "tables/Shop.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace ClientLogManager {
using namespace Columns;

namespace {
// The prize of a stage without gold, and a product that costs nothing, are no news.
bool IsSilentDecrease(MorvLogType logType, LogKey key) {
    if (logType == MorvLogType::IngameClear) return true;
    if (logType != MorvLogType::ShopBuyPay) return false;
    const auto context = FindLogContext(key);
    if (!context || context->tableType != RewardTableType::Shop) return false;
    const auto* product = Table::Shop.TryGetShopById(context->tableId);
    // An unknown product isn't taken for a free one, so its line is still written.
    if (!product || product->Price != 0) return false;
    // The key is used up here too, just as a written line would have done.
    TakeLogContext(key);
    return true;
}

int GetLoggedBuffSeconds(int itemId) {
    const bool hasBuff = itemId == FixedItemId::Heart || itemId == FixedItemId::NHeart;
    return hasBuff ? UserData::SavedBuff::GetBuffRemainSec(itemId) : 0;
}
}

void WriteGoodsChangeLog(int itemId, int delta, MorvLogType logType, LogKey key) {
    // Event coins are logged under one common id, while the count below is asked for with the id
    // as it came.
    const int loggedId = Items::NormalizeEventCoinId(itemId);
    const bool isCurrency = Items::IsGoodsId(loggedId), isIncrease = delta > 0;
    // A change of 0 isn't an increase, so unless it is silent here it is logged as a decrease of
    // 0.
    if (isCurrency && delta == 0 && IsSilentDecrease(logType, key)) return;

    // Without a cause the line is still written, with the values of an empty context in its
    // columns.
    const LogCounterSet cause = TakeCheckedLogContext(key, logType).value_or(LogCounterSet{});
    const int buffSeconds = GetLoggedBuffSeconds(loggedId);
    const std::string buffEnd =
        buffSeconds > 0 ? TimeStamp::ToTimeText(TimeStamp::GetServerNow() + buffSeconds) : Texts::DefaultText;
    // Adds the columns that goods lines have in common after those of the single line.
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., log_detail_code = logType, data_str1 = buffSeconds, data_str2 = buffEnd,
              target_code = Entity::Stage, target_account_id = Stages::GetPlayingId(),
              target_name = Stages::GetPlayKey(), data_num5 = cause.logType, data_num6 = cause.tableType,
              data_num7 = cause.tableId);
    };

    // Widened first, because the absolute value of the smallest int, 2147483648, doesn't fit into
    // an int.
    const int64_t amount = std::abs(int64_t(delta));
    const int count = RewardManager::GetCount(itemId);
    if (!isCurrency) {
        write(isIncrease ? LogId::ItemIncrease : LogId::ItemDecrease, entity_code = Entity::Item, entity_id = loggedId,
              entity_num1 = Items::GetType(loggedId), use_num1 = amount, new_num1 = count);
        return;
    }
    const bool isDiamond = loggedId == FixedItemId::Diamond || loggedId == FixedItemId::FreeDiamond ||
                           loggedId == FixedItemId::PaidDiamond;
    // After an increase new_num1 shows the diamonds as GetDiamond counts them. After a decrease it
    // repeats the count of the changed id, for example that of the free pool alone.
    const int diamonds = isIncrease ? RewardManager::GetDiamond() : count;
    write(isIncrease ? LogId::MoneyIncrease : LogId::MoneyDecrease, entity_code = Entity::Currency,
          entity_id = loggedId, entity_grade = Rewards::RollSkinpartGrade(loggedId), use_num2 = amount,
          new_num2 = count, new_num1 = isDiamond ? diamonds : 0);
}

// The stage and play key come from the caller, while goods lines ask Stages for them, so this line
// isn't bound to the stage being played now.
void WritePhotoPieceLog(int albumId, int pieces, int count, int goal, int stageId, const std::string& playKey,
                        int zoneId) {
    Write(LogId::GetPhotoPiece, entity_id = albumId, use_num1 = pieces, new_num1 = count, data_num1 = goal,
          target_code = Entity::Stage, target_account_id = stageId, target_name = playKey, target_num1 = zoneId);
}

void WritePhotoCompleteLog(int albumId) {
    Write(LogId::CompletePhoto, entity_id = albumId);
}

void WriteAttendCountLog(int eventUniqueId, int weekCount, int step, const std::string& period,
                         const std::string& reward) {
    Write(LogId::AttendCount, entity_id = eventUniqueId, entity_grade = weekCount, entity_lv = step, new_str3 = period,
          data_str4 = reward);
}

void WriteRewardInfoLog(int rewardId, int eventId, const std::string& rewards, MorvLogType logType) {
    Write(LogId::RewardInfo, entity_id = rewardId, data_num6 = rewardId, data_num7 = eventId, data_str4 = rewards,
          log_detail_code = logType);
}
}
