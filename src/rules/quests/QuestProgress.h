// Quests: achievements, and those of the season pass. The game reports events in batches; each quest chain that waits
// for one advances (SavedQuest.h). Conditions are looked up in the tables each time, so nothing needs updating for a
// new day, pass or player.
#pragma once
#include "rules/log/QuestEvents.h"

namespace QuestProgressUpdater {
void ApplyAchieveQuestUpdates(const Batch& batch); // Leaves the pass quests out.
void RefreshCategories();                          // Begins a new day or week of the pass quests.
}
