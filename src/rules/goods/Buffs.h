// Buffs: hearts or items of one kind are endless for some time. The kind is the id of that item.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/RewardInfo.h"

namespace RewardManager {
void GrantBuff(int buffId, int count, MorvLogType logType, RewardLines* granted, LogKey key);
int GetBuffRemainSec(int kind);
bool IsHeartBuffActive(); // Also in the second in which it ends.
bool IsNHeartBuffActive();
}
