// Noteworthy moments of the game, for whoever records them.
#pragma once
#include "engine/base/Delegate.h"
#include <string>

namespace AnalyticsEvents {
// Holds the callback lists for installation, stages, values and counts, beside the functions that
// report such moments. The lists are inline variables, so all source files that include this
// header share the same instances.
inline CallbackList<> Installed, StageScreenOpened;
inline CallbackList<int> StageStarted, StageCleared;
inline CallbackList<std::string, std::string> ValueSet;
// Both lists take a key and an int, so the compiler won't notice a handler added to the wrong one.
inline CallbackList<std::string, int> CountAdded, CountSet;

void RaiseInstall(); // once an installation
void RaiseStageStart(int stageId);
void RaiseStageClear(int stageId);
void RaiseStageScreen();
void AddCount(const std::string& key, int amount);
void SetCount(const std::string& key, int value);
void SetValue(const std::string& key, const std::string& value);
}
