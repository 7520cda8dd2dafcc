// The client log's lines about goods, and about gifts of the service.
#pragma once
#include "rules/log/LogContext.h"

namespace ClientLogManager {
void WriteGoodsChangeLog(int itemId, int delta, MorvLogType logType, LogKey key);
void WritePhotoPieceLog(int albumId, int pieces, int count, int goal, int stageId, const std::string& playKey,
                        int zoneId);
void WritePhotoCompleteLog(int albumId);
void WriteAttendCountLog(int eventUniqueId, int weekCount, int step, const std::string& period,
                         const std::string& reward);
void WriteRewardInfoLog(int rewardId, int eventId, const std::string& rewards, MorvLogType logType);
}
