/*
 * Lookups and counts for quests and their chains. Each runs NOT_BUILT(); the counts and ids then
 * come back as 0, the questions as false and the pointers as null.
 */
#include "server/QuestManager.h"
#include "engine/base/Log.h"

namespace QuestManager {
void BuildIndices() {
    NOT_BUILT();
}
int GetChainLength(int /*questId*/) {
    NOT_BUILT();
    return {};
}
UserData::SyncDataQuest* GetChainSyncData(int /*chainKey*/) {
    NOT_BUILT();
    return {};
}
int GetCurrentQuestId(int /*chainKey*/) {
    NOT_BUILT();
    return {};
}
const std::set<int>* GetChainKeys(QuestTitleType /*title*/) {
    NOT_BUILT();
    // Null and not an empty set, so a caller can't loop over the result without testing it first.
    return {};
}
int GetClearedStepCount(QuestTitleType /*title*/) {
    NOT_BUILT();
    return {};
}
int GetTotalClearedStepCount() {
    NOT_BUILT();
    return {};
}
int GetQuestCount(QuestTitleType /*title*/) {
    NOT_BUILT();
    return {};
}
int GetTotalQuestCount() {
    NOT_BUILT();
    return {};
}
int GetAchievedCount(QuestTitleType /*title*/) {
    NOT_BUILT();
    return {};
}
bool HasNextStep(int /*questId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
const QuestGroup* GetQuestGroup(int /*group*/) {
    NOT_BUILT();
    return {};
}
bool HasPassTabRewardReady(RemainRewardType /*tab*/) {
    NOT_BUILT();
    return {};
}
bool HasPassQuestRewardReady() {
    NOT_BUILT();
    return {};
}
std::string GetQuestDescription(int /*questId*/) {
    NOT_BUILT();
    // An empty string, which is a valid object, unlike the null pointers returned above.
    return {};
}
}
