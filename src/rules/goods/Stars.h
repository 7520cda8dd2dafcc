// The stars of all stages by day, and how many of them the star adventure has used. What is left of them:
// PlayState::GetAvailableStarCount.
#pragma once
#include "rules/log/LogContext.h"

namespace RewardManager {
void AddStars(int amount, MorvLogType logType, LogKey key);
void UseStars(int amount, MorvLogType logType, LogKey key);
void SetStarCount(int count); // SetStarCount and SetUsedStarCount store nothing.
void SetUsedStarCount(int count);
}
