#include "rules/goods/Hearts.h"
#include "rules/events/PassState.h"
#include "rules/goods/Counters.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace RewardManager {
namespace {
using UserData::GetMoneyDB;

struct Hearts {
    int MoneyDB::*count;
    int64_t MoneyDB::*refillStart; // When the last heart came back or the first one was spent; 0: all are there.
    int itemId;
    int (*getMaximum)();
    std::string_view refillMinutes;
};
const Hearts dayHearts{&MoneyDB::Heart, &MoneyDB::HeartRemoveTick, FixedItemId::Heart, GetMaxHeart,
                       ConstKey::HeartRefillMinutes};
const Hearts nightHearts{&MoneyDB::NHeart, &MoneyDB::NHeartRemoveTick, FixedItemId::NHeart, [] { return MaxNHeart; },
                         ConstKey::NightHeartRefillMinutes};

int ChangeHearts(const Hearts& hearts, ItemApplyMode mode, int amount, MorvLogType logType) {
    if (logType == MorvLogType::IngameStart) amount = -1; // A play costs one, whatever is asked.
    MoneyDB& money = GetMoneyDB();
    const int maximum = hearts.getMaximum();
    const int change = Counters::Apply(mode, money.*hearts.count, amount, maximum);
    int64_t& start = money.*hearts.refillStart;
    const int64_t startBefore = start;
    const bool isFull = maximum > 0 && money.*hearts.count >= maximum;
    if (isFull)
        start = 0;
    else if (start == 0)
        start = TimeStamp::GetServerNowTicks();
    if (change != 0 || start != startBefore) Counters::StoreMoney();
    return change;
}

int64_t GetRefillInterval(const Hearts& hearts) {
    constexpr int64_t ticksPerMinute = 600'000'000;
    return TableManager::GetConstInt(hearts.refillMinutes) * ticksPerMinute;
}

// A start in the future is left over from a clock that was set back: waiting for it could take years. None is there
// yet when a pass has come back and made room for more hearts.
int64_t GetRefillStart(const Hearts& hearts) {
    int64_t& start = GetMoneyDB().*hearts.refillStart;
    const int64_t now = TimeStamp::GetServerNowTicks();
    const bool isMissing = start == 0 && GetMoneyDB().*hearts.count < hearts.getMaximum();
    if (isMissing || start > now) {
        start = now;
        Counters::StoreMoney();
    }
    return start;
}

int64_t GetRefillRemainingTicks(const Hearts& hearts) {
    const int64_t start = GetRefillStart(hearts);
    return start == 0 ? 0 : std::max<int64_t>(0, start + GetRefillInterval(hearts) - TimeStamp::GetServerNowTicks());
}

bool ApplyRefill(const Hearts& hearts) {
    const int64_t start = GetRefillStart(hearts), interval = GetRefillInterval(hearts);
    if (start <= 0 || interval <= 0) return true;
    const int64_t count = (TimeStamp::GetServerNowTicks() - start - 1) / interval;
    if (count < 1) return true;
    return UserData::Transaction([&] {
        GetMoneyDB().*hearts.refillStart = start + count * interval; // The part of an interval that has passed counts.
        AddItem(hearts.itemId, int(count), MorvLogType::System, ClientLogManager::NewKey(MorvLogType::System));
    });
}
}

int GetHeart() {
    return UserData::GetHeart();
}
int GetMaxHeart() {
    return Passes::GetCurrentMaxHeart();
}
bool HasHeart() {
    return GetHeart() > 0;
}
bool IsHeartFull() {
    return GetHeart() >= GetMaxHeart();
}
int GetNHeart() {
    return UserData::GetNHeart();
}
bool IsNHeartFull() {
    return GetNHeart() >= MaxNHeart;
}
void AddHeart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Heart, amount, logType, key);
}
void AddNHeart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::NHeart, amount, logType, key);
}
void SetHeart(int value) {
    ChangeHeart(ItemApplyMode::Set, value, MorvLogType::None);
}

// ---- They come back with time ----

int64_t GetHeartRefillRemainingTicks() {
    return GetRefillRemainingTicks(dayHearts);
}
int64_t GetNHeartRefillRemainingTicks() {
    return GetRefillRemainingTicks(nightHearts);
}
bool ApplyHeartRefill() {
    return ApplyRefill(dayHearts);
}
bool ApplyNHeartRefill() {
    return ApplyRefill(nightHearts);
}
int64_t GetHeartRefillStart() {
    return UserData::GetHeartRemoveTick();
}
void SetHeartRefillStart(int64_t ticks) {
    GetMoneyDB().HeartRemoveTick = ticks; // It is stored with the next change.
}

// ---- Steps of ApplyItem ----

int ChangeHeart(ItemApplyMode mode, int amount, MorvLogType logType) {
    return ChangeHearts(dayHearts, mode, amount, logType);
}
int ChangeNHeart(ItemApplyMode mode, int amount, MorvLogType logType) {
    return ChangeHearts(nightHearts, mode, amount, logType);
}
}
