// Models of the game service that rules and clock of the client make and read. Those of the player's state stand in
// userdata/ServiceData.h and PlayState.h.
#pragma once
#include "protocol/Messages.h"
#include "util/GameUtil.h"

struct LogD;

namespace GameUtil {
PMClientlog ToClientLogMessage(const LogD& record);

// The medal of a PMUserProfile or PMUserProfileDetail, which counts only in the week after it was won.
template <class Profile> int GetProfileLastWeekValue(const Profile& profile) {
    return ValueIfLastWeek(profile.medaldate(), profile.medal());
}
}

namespace TimeStamp {
void SetServerTimeInfo(const PMServerTime& info);
const PMServerTime* GetServerTimeInfo(); // none: not told yet
}
