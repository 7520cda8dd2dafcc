/*
 * Constructors and functions for messages and notifications. Each runs NOT_BUILT(), and lookups by
 * language return null.
 */
#include "server/ServerMessages.h"
#include "engine/base/Log.h"

// Nothing is taken from the argument, so the members have just what their own initializers or
// default constructors give them.
MessageInfo::MessageInfo(const PMMessageDataChange& /*message*/) {
    NOT_BUILT();
}
const MessageText* MessageInfo::GetTextByLanguage(LanguageType /*language*/) const {
    NOT_BUILT();
    return {};
}
NotificationInfo::NotificationInfo(const PMNotification& /*notification*/) {
    NOT_BUILT();
}
const NoticeText* NotificationInfo::GetNoticeTextByLanguage(LanguageType /*language*/) const {
    NOT_BUILT();
    return {};
}
namespace ServerData {
void SetMessages(const std::vector<PMMessageDataChange>& /*messages*/) {
    NOT_BUILT();
}
MessageInfo* TakeNextUnshownMessage() {
    NOT_BUILT();
    // Null, which a loop that takes messages until there are none can use as its end.
    return {};
}
bool ConfirmMessage(int /*messageId*/) {
    NOT_BUILT();
    return {};
}
void SetNotifications(const std::vector<PMNotification>& /*notifications*/) {
    NOT_BUILT();
}
bool HasRunningNotice() {
    NOT_BUILT();
    return {};
}
}
