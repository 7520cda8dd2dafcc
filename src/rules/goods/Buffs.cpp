/*
 * Turns granted buffs into minutes added to the saved buff of their item, logs them, and tells
 * whether a buff still lasts. A buff for both kinds of hearts is split into two single ones.
 */
#include "rules/goods/Buffs.h"
#include "rules/goods/GoodsLog.h"
#include "rules/goods/Items.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Buff.h"
#include "userdata/UserData.h"
#include "util/ItemKinds.h"
#include "util/TimeStamp.h"

namespace RewardManager {
namespace {
void AddBuffTime(const Table::tb_Buff& buff, int count, MorvLogType logType, LogKey key) {
    // Multiplied in 64 bits: 100,000 buffs of 30,000 minutes make 3,000,000,000, which is cut to
    // the highest int instead of wrapping round.
    const int64_t minutes = int64_t(count) * buff.Minute;
    UserData::SavedBuff::AddBuff(buff.ItemId, int(std::clamp<int64_t>(minutes, INT32_MIN, INT32_MAX)));
    ClientLogManager::WriteGoodsChangeLog(buff.Id, count, logType, key);
}
}

void GrantBuff(int buffId, int count, MorvLogType logType, RewardLines* granted, LogKey key) {
    const auto* buff = Table::Buff.TryGetBuffById(buffId);
    if (!buff) return;
    if (buff->ItemId == FixedItemId::DualHeart) {
        const auto context = ClientLogManager::FindLogContext(key).value_or(LogCounterSet{LogKey::None, logType});
        // Each half writes its own log entry, so the second gets a key with a copy of the first
        // one's context.
        const LogKey secondKey = ClientLogManager::CopyLogContext(context).key;
        const int value = Items::GetIdLowPart(buffId);
        // Null for the lines, as the one line added below stands for both halves.
        GrantBuff(Items::MakePackedId(FixedItemId::Heart, value), count, logType, nullptr, key);
        GrantBuff(Items::MakePackedId(FixedItemId::NHeart, value), count, logType, nullptr, secondKey);
    } else
        AddBuffTime(*buff, count, logType, key);
    if (granted) granted->push_back({DataGroupType::Item, buffId, count, 0, logType});
}

int GetBuffRemainSec(int kind) {
    return UserData::SavedBuff::GetBuffRemainSec(kind);
}

bool IsHeartBuffActive() {
    return UserData::SavedBuff::GetBuffEndTime(FixedItemId::Heart) >= TimeStamp::GetServerNow();
}
bool IsNHeartBuffActive() {
    return UserData::SavedBuff::GetBuffEndTime(FixedItemId::NHeart) > TimeStamp::GetServerNow();
}
}
