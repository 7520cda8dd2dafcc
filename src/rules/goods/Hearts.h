// Hearts: each play costs one, by day or by night, and time brings them back. While a buff makes them endless, plays
// are free (Buffs.h).
#pragma once
#include "rules/log/LogContext.h"
#include "util/ItemKinds.h"

namespace RewardManager {
constexpr int MaxNHeart = 5;

int GetHeart(); // Those of the day.
int GetMaxHeart();
bool HasHeart();
bool IsHeartFull();
int GetNHeart(); // Those of the night.
bool IsNHeartFull();
void AddHeart(int amount, MorvLogType logType, LogKey key);
void AddNHeart(int amount, MorvLogType logType, LogKey key);
void SetHeart(int value);

// ---- They come back with time. Ticks are of 100 ns ----

int64_t GetHeartRefillRemainingTicks();
int64_t GetNHeartRefillRemainingTicks();
bool ApplyHeartRefill(); // False if hearts are due, but can't be stored now.
bool ApplyNHeartRefill();
int64_t GetHeartRefillStart(); // 0: all hearts are there.
void SetHeartRefillStart(int64_t ticks);

// ---- Steps of ApplyItem, which logs the change. They return by how much the amount changed ----

int ChangeHeart(ItemApplyMode mode, int amount, MorvLogType logType);
int ChangeNHeart(ItemApplyMode mode, int amount, MorvLogType logType);
}
