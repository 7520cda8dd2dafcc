/*
 * Turns the service's messages and notices into plain records and holds both lists in memory,
 * where a new list replaces the one before. A message waits with a shownTime of 0, gets the
 * server's time when it is taken to be shown, and is erased once it is confirmed. A notice has no
 * such steps here: only its start and end time decide whether it runs.
 */
#include "rules/events/ServerMessages.h"
#include "engine/base/Text.h"
#include "protocol/PMessageDataChange.pb.h"
#include "protocol/PNotification.pb.h"
#include "rules/log/EventLog.h"
#include "util/Language.h"
#include "util/TimeStamp.h"

namespace {
// Null if no text is in this language. The pointer leads into the vector, so it must not outlive
// it.
template <class T> const T* FindByLanguage(const std::vector<T>& texts, LanguageType language) {
    const auto found = std::ranges::find_if(
        texts, [&](const T& text) { return Language::GetLanguageType(text.languageCode) == language; });
    return found == texts.end() ? nullptr : &*found;
}
}

MessageInfo::MessageInfo(const PMMessageDataChange& message) : id(message.id()) {
    for (const auto& text : message.texts())
        texts.push_back({text.language(), text.title(), text.text(), text.updatetime()});
    for (const auto& change : message.changes())
        changes.push_back({UserDataChangeType(change.changetype()), DataGroupType(change.datagrouptype()),
                           change.value(), change.amount()});
}

const MessageText* MessageInfo::GetTextByLanguage(LanguageType language) const {
    return FindByLanguage(texts, language);
}

NotificationInfo::NotificationInfo(const PMNotification& notice)
    : id(notice.id()), startTime(notice.starttime()), endTime(notice.endtime()), popUp(notice.popup()) {
    for (const auto& text : notice.texts())
        texts.push_back(
            {id, text.language(), text.text(), text.updatetime(), text.title(), Text::Split(text.text(), "\n")});
}

const NoticeText* NotificationInfo::GetNoticeTextByLanguage(LanguageType language) const {
    return FindByLanguage(texts, language);
}

namespace ServerMessages {
void SetMessages(const std::vector<PMMessageDataChange>& messages) {
    Messages = {messages.begin(), messages.end()};
}

// Use the result before the list changes again: SetMessages and ConfirmMessage replace or move its
// elements.
MessageInfo* TakeNextUnshownMessage() {
    const auto next = std::ranges::find_if(Messages, [](const MessageInfo& message) { return message.shownTime < 1; });
    if (next == Messages.end()) return nullptr;
    // This mark makes the next call pass on to another message, and ConfirmMessage accepts only
    // marked ones.
    next->shownTime = TimeStamp::GetServerNow();
    return &*next;
}

bool ConfirmMessage(int messageId) {
    // Another one of this id may still wait.
    const auto confirmed = std::ranges::find_if(
        Messages, [&](const MessageInfo& message) { return message.id == messageId && message.shownTime > 0; });
    if (confirmed == Messages.end()) return false;
    // Read before the erase, as the log needs it afterwards.
    const int64_t shownTime = confirmed->shownTime;
    Messages.erase(confirmed);
    UserData::LogMessageConfirm(messageId, shownTime);
    return true;
}

void SetNotifications(const std::vector<PMNotification>& notifications) {
    Notifications = {notifications.begin(), notifications.end()};
}

bool HasRunningNotice() {
    const int64_t now = TimeStamp::GetServerNow();
    // The end is excluded: a notice from 100 to 200 runs at 199, but not at 200.
    return std::ranges::any_of(
        Notifications, [&](const NotificationInfo& notice) { return notice.startTime <= now && now < notice.endTime; });
}
}
