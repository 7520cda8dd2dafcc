// When events are open, and how their times are written.
#pragma once
#include "protocol/Enums.h"
#include "util/ServerEventKind.h"
#include <string>

struct ServerEventDB;
namespace UserData {
class SavedEvent;
}

namespace ServerEvents {
std::string FormatDate(int64_t seconds);
std::string FormatPeriod(const ServerEventDB& event);
std::string FormatModePeriod(IngameType mode);
std::string FormatEventBlockPeriodText(const UserData::SavedEvent& event);
bool IsHubOpen(EventHubType type);
SyncDataType GetSyncKindOfContent(int contentId);
}
