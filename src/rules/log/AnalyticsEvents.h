// Noteworthy moments of the game, for analytics.
#pragma once
#include "engine/base/Delegate.h"
#include <string_view>

namespace AnalyticsEvents {
inline CallbackList<> Installed, StageScreenOpened;
// The other steps of a new player, by FunnelKeys. Nothing in the game raises them yet.
inline CallbackList<> LoginStarted, LoginEnded, AgreementStarted, AgreementEnded, PatchStarted, PatchEnded, CdnStarted,
    CdnCompleted, IntroStarted;
inline CallbackList<std::string_view, int> FunnelStepCounted; // One of FunnelKeys, and a number.
inline CallbackList<int> StageStarted, StageCleared;
inline CallbackList<std::string_view> PlatformTold;
inline CallbackList<std::string_view, std::string_view> ValueSet;
inline CallbackList<std::string_view, int> CountAdded, CountSet;

void RaiseInstall(); // Each installation raises it once.
void RaisePlatformOnce(std::string_view platform);
void RaiseStageStart(int stageId);
void RaiseStageClear(int stageId);
void RaiseStageScreen();
void AddCount(std::string_view key, int amount);
void SetCount(std::string_view key, int value);
void SetValue(std::string_view key, std::string_view value);
}
