// News from the service: messages, which bring gifts, and notices, which are shown for a limited time.
#pragma once
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include <string>
#include <vector>

enum class LanguageType : int;

struct MessageText {
    std::string languageCode, title, text;
    int64_t time = 0;
};
struct MessageChange {
    UserDataChangeType changeType = UserDataChangeType::None;
    DataGroupType type = DataGroupType::None;
    std::string value;
    int count = 0;
};
struct MessageInfo {
    int id = 0;
    int64_t shownTime = 0; // 0: not shown yet.
    std::vector<MessageText> texts;
    std::vector<MessageChange> changes;

    MessageInfo() = default;
    explicit MessageInfo(const PMMessageDataChange& message);
    const MessageText* GetTextByLanguage(LanguageType language) const;
};

struct NoticeText {
    int noticeId = 0;
    std::string languageCode, text;
    int64_t updateTime = 0;
    std::string title;
    std::vector<std::string> lines;
    bool isLocale = false; // Title and text are locale keys.
};
struct NotificationInfo {
    int id = 0;
    int64_t startTime = 0, endTime = 0;
    bool popUp = false;     // Opens by itself.
    bool comesOnce = false; // Others come each day, unless they are hidden for today.
    bool showMoveButton = false;
    std::vector<NoticeText> texts;

    NotificationInfo() = default;
    explicit NotificationInfo(const PMNotification& notification);
    const NoticeText* GetNoticeTextByLanguage(LanguageType language) const;
};

namespace ServerMessages {
inline std::vector<MessageInfo> Messages;
inline std::vector<NotificationInfo> Notifications;
inline int NoticeShownTime = 0; // The last time at which the lobby had nothing more to show.
inline bool BuiltInNoticesAdded = false;

void SetMessages(const std::vector<PMMessageDataChange>& messages);
MessageInfo* TakeNextUnshownMessage();
bool ConfirmMessage(int messageId);
void SetNotifications(const std::vector<PMNotification>& notifications);
bool HasRunningNotice();
}
