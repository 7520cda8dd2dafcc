/*
 * Functions for notice checks and volume levels, each of which runs NOT_BUILT(); only the question
 * about a notice has a result.
 */
#include "server/NoticeSeenTracker.h"
#include "engine/base/Log.h"

namespace NoticeSeenTracker {
void Init() {
    NOT_BUILT();
}
void LoadCheckRecords() {
    NOT_BUILT();
}
void SetNoticeChecked(int /*noticeId*/, int64_t /*checkedTime*/, int64_t /*updateTime*/) {
    NOT_BUILT();
}
bool IsNoticeCheckedToday(int /*noticeId*/, int64_t /*updateTime*/) {
    NOT_BUILT();
    // An empty initializer is false for a bool, which a caller reads as not checked today.
    return {};
}
void SetEffectVolumeLevel(int /*level*/) {
    NOT_BUILT();
}
void SetMusicVolumeLevel(int /*level*/) {
    NOT_BUILT();
}
}
