/*
 * Keeps the player's answers to notices, one record per notice id, and stores them as one JSON
 * text in UserData. Both queries and SetNoticeChecked go through CheckRecords::All, which reads
 * the text on first use. A change then writes the whole list back, and Forget drops the list so
 * that the next use reads it again.
 */
#include "rules/events/NoticeSeenTracker.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/OrderedMap.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace NoticeSeenTracker {
namespace {
class CheckRecords final : UserData::RowCache {
public:
    OrderedMap<int, NotificationSaveData>& All() {
        // The flag is set before Load, so missing or unreadable text leaves the list empty and
        // isn't parsed again until Forget.
        if (!std::exchange(isLoaded_, true)) Load();
        return records_;
    }
    void Save() {
        NotificationContainer container;
        for (const auto& [id, record] : records_) container.ListDatas.push_back(record);
        UserData::SetNotificationCheckData(ToJson(container));
    }

private:
    void Load() {
        const auto container = TryFromJson<NotificationContainer>(UserData::GetNotificationCheckData());
        if (!container) return;
        for (const NotificationSaveData& record : container->ListDatas) records_.Insert(record.Id, record);
    }
    void Forget() override {
        records_.Clear();
        isLoaded_ = false;
    }

    OrderedMap<int, NotificationSaveData> records_;
    bool isLoaded_ = false;
};
CheckRecords checkRecords;
}

void Init() {
    StageLogEnabled = true;
    IsOption1On = LocalPrefs::IsNoticeOption1On();
    IsOption2On = LocalPrefs::IsNoticeOption2On();
}

void SetNoticeChecked(int noticeId, int64_t checkedTime, int64_t updateTime) {
    checkRecords.All()[noticeId] = {noticeId, checkedTime, updateTime};
    checkRecords.Save();
}

bool IsNoticeCheckedToday(int noticeId, int64_t updateTime) {
    const NotificationSaveData* record = checkRecords.All().Find(noticeId);
    // An answer given for update time 500 no longer counts once the notice comes with 600.
    return record && record->UpdateTimeStamp >= updateTime && TimeStamp::IsToday(int(record->CheckedTimeStamp));
}

bool IsNoticeKnown(int noticeId) {
    return checkRecords.All().Find(noticeId);
}
}
