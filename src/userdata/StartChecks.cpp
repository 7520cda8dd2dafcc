/*
 * The start checks and nickname functions each run NOT_BUILT(), and MakeRandomNickname then
 * returns an empty string; no state is kept here.
 */
#include "userdata/StartChecks.h"
#include "engine/base/Log.h"

namespace UserData {
void RunGameStartChecks() {
    NOT_BUILT();
}
void RecountStars() {
    NOT_BUILT();
}
void RecountUsedStars() {
    NOT_BUILT();
}
void EnsureNickname() {
    NOT_BUILT();
}
std::string MakeRandomNickname() {
    NOT_BUILT();
    return {};
}
void GrantMissedProfileReward(int /*questId*/) {
    NOT_BUILT();
}
}
