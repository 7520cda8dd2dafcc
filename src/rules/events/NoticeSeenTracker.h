// Remembers which notices the player does not want to see again today.
#pragma once
#include "engine/base/Reflect.h"

struct NotificationSaveData {
    int Id = 0;
    int64_t CheckedTimeStamp = 0, UpdateTimeStamp = 0;
    DESCRIBE_RECORD(NotificationSaveData, void, Id, CheckedTimeStamp, UpdateTimeStamp)
};
struct NotificationContainer {
    std::vector<NotificationSaveData> ListDatas;
    DESCRIBE_RECORD(NotificationContainer, void, ListDatas)
};

namespace NoticeSeenTracker {
inline bool StageLogEnabled = true;
inline bool IsOption1On = true, IsOption2On = true; // The player's choices, as read when the data was loaded.

void Init();
void SetNoticeChecked(int noticeId, int64_t checkedTime, int64_t updateTime);
bool IsNoticeCheckedToday(int noticeId, int64_t updateTime); // False again once its text was updated.
bool IsNoticeKnown(int noticeId);                            // The player has answered it once.
}
