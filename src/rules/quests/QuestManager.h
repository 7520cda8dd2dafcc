// Quests as the screens list them: achievements as chains of steps under their tabs, pass quests in groups.
#pragma once
#include "protocol/Enums.h"
#include <set>
#include <string>
#include <vector>

enum class RemainRewardType;
namespace UserData {
class SavedQuest;
bool HasQuestRewardToReceive(QuestTitleType title); // With None, of any title.
}

struct QuestGroup {
    int baseQuestId = 0;
    std::vector<int> dailyQuestIds, weeklyQuestIds, monthlyQuestIds;
};

namespace QuestManager {
void BuildIndices(); // The first query does this by itself.

int GetChainLength(int questId);
UserData::SavedQuest* GetSavedChain(int chainKey);
int GetCurrentQuestId(int chainKey);
const std::set<int>* GetChainKeys(QuestTitleType title);
int GetClearedStepCount(QuestTitleType title);
int GetTotalClearedStepCount();
int GetQuestCount(QuestTitleType title);
int GetTotalQuestCount();
int GetAchievedCount(QuestTitleType title);
bool HasNextStep(int questId, int step);

const QuestGroup* GetQuestGroup(int group);
bool HasPassTabRewardReady(RemainRewardType tab);
bool HasPassQuestRewardReady();

std::string GetQuestDescription(int questId);
}
