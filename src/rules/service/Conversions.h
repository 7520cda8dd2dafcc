// Models of the game service that the client's rules and clock make and read. Those with the player's whole state are
// in ServiceData.h.
#pragma once
#include "protocol/Messages.h"
#include "util/Values.h"

struct LogD;

namespace Protocol {
PMClientlog ToClientLogMessage(const LogD& record);
bool CompareUserProgress(const PMUserProgress& progress); // False if sent by this device, or ahead or behind in all.

// The medal of a PMUserProfile or PMUserProfileDetail, which counts only in the week after it was won.
template <class Profile> int GetProfileLastWeekValue(const Profile& profile) {
    return Values::ValueIfLastWeek(profile.medaldate(), profile.medal());
}
}

namespace TimeStamp {
void SetServerTimeInfo(const PMServerTime& info);
const PMServerTime* GetServerTimeInfo(); // Null if the service hasn't told it yet.
}
