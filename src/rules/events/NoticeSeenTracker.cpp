#include "rules/events/NoticeSeenTracker.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "userdata/LocalPrefs.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace NoticeSeenTracker {
namespace {
constexpr int MaxVolumeLevel = 5;

OrderedMap<int, NotifcationSaveData> checkRecords;

void SaveCheckRecords() {
    NotificationContainer container;
    for (const auto& [id, record] : checkRecords) container.ListDatas.push_back(record);
    UserData::SetNotificationCheckData(ToJson(container));
}
}

void Init() {
    StageLogEnabled = true;
    LoadCheckRecords();
}

void LoadCheckRecords() {
    checkRecords.Clear();
    const auto container = TryFromJson<NotificationContainer>(UserData::GetNotificationCheckData());
    if (!container) return;
    for (const NotifcationSaveData& record : container->ListDatas) checkRecords.Insert(record.Id, record);
}

void SetNoticeChecked(int noticeId, int64_t checkedTime, int64_t updateTime) {
    checkRecords[noticeId] = {noticeId, checkedTime, updateTime};
    SaveCheckRecords();
}

bool IsNoticeCheckedToday(int noticeId, int64_t updateTime) {
    const NotifcationSaveData* record = checkRecords.Find(noticeId);
    return record && record->UpdateTimeStamp >= updateTime && TimeStamp::IsToday(int(record->CheckedTimeStamp));
}

void SetEffectVolumeLevel(int level) {
    LocalPrefs::SetEffectLevel(std::clamp(level, 0, MaxVolumeLevel));
}

void SetMusicVolumeLevel(int level) {
    LocalPrefs::SetMusicLevel(std::clamp(level, 0, MaxVolumeLevel));
}
}
