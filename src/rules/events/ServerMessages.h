// What the service tells the player: messages, which bring gifts, and notices, which hold for a time.
#pragma once
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include <string>
#include <vector>

enum class LanguageType : int;

struct MessageText {
    std::string LanguageCode, Title, Text;
    int64_t Time = 0;
};
struct MessageChange {
    userDataChangeType ChangeType = userDataChangeType::None;
    DataGroupType Type = DataGroupType::None;
    std::string Value;
    int Count = 0;
};
struct MessageInfo {
    int Id = 0;
    int64_t ShownTime = 0; // 0: not shown yet
    std::vector<MessageText> Texts;
    std::vector<MessageChange> Changes;

    MessageInfo() = default;
    explicit MessageInfo(const PMMessageDataChange& message);
    const MessageText* GetTextByLanguage(LanguageType language) const;
};

struct NoticeText {
    int NoticeId = 0;
    std::string LanguageCode, Text;
    int64_t UpdateTime = 0;
    std::string Title;
    std::vector<std::string> Lines;
    bool IsLocale = false; // title and text are locale keys
};
struct NotificationInfo {
    int Id = 0;
    int64_t StartTime = 0, EndTime = 0;
    bool PopUp = false; // opens by itself
    bool ShowMoveButton = false;
    std::vector<NoticeText> Texts;

    NotificationInfo() = default;
    explicit NotificationInfo(const PMNotification& notification);
    const NoticeText* GetNoticeTextByLanguage(LanguageType language) const;
};

namespace ServerData {
inline std::vector<MessageInfo> Messages;
inline std::vector<NotificationInfo> Notifications;
inline int NoticeShownTime = 0; // when the lobby last found nothing more to show
inline bool BuiltInNoticesAdded = false;

void SetMessages(const std::vector<PMMessageDataChange>& messages);
MessageInfo* TakeNextUnshownMessage();
bool ConfirmMessage(int messageId);
void SetNotifications(const std::vector<PMNotification>& notifications);
bool HasRunningNotice();
}
