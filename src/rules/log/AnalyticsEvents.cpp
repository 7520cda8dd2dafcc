/*
 * Passes moments of the game to whoever has subscribed to the matching callback list. Two of them,
 * the install and the platform, are guarded by stored marks.
 */
#include "rules/log/AnalyticsEvents.h"
#include "util/LocalPrefs.h"

namespace AnalyticsEvents {
void RaiseInstall() {
    if (LocalPrefs::GetInstallEventSent() != 0) return;
    Installed();
    // Set after the callbacks, so a game that ends inside them raises the event again.
    LocalPrefs::SetInstallEventSent(1);
}
void RaisePlatformOnce(std::string_view platform) {
    if (LocalPrefs::IsPlatformEventSent()) return;
    PlatformTold(platform);
    LocalPrefs::SetPlatformEventSent(true);
}
void RaiseStageStart(int stageId) {
    StageStarted(stageId);
}
void RaiseStageClear(int stageId) {
    StageCleared(stageId);
}
void RaiseStageScreen() {
    StageScreenOpened();
}
void AddCount(std::string_view key, int amount) {
    CountAdded(key, amount);
}
void SetCount(std::string_view key, int value) {
    CountSet(key, value);
}
void SetValue(std::string_view key, std::string_view value) {
    ValueSet(key, value);
}
}
