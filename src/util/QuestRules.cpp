#include "util/QuestRules.h"
#include "engine/base/Log.h"

namespace GameUtil {
std::string BuildQuestLookupKey(int /*group*/, QuestCategoryType /*category*/, QuestConditionType /*condition*/,
                                std::string_view /*connectId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
int FindQuestIdByKey(int /*group*/, QuestCategoryType /*category*/, QuestConditionType /*condition*/,
                     std::string_view /*connectId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
bool IsGoodsQuestReward(const Table::tb_Quest& /*row*/) {
    NOT_BUILT();
    return {};
}
int GetQuestGoodsRewardId(const Table::tb_Quest& /*row*/) {
    NOT_BUILT();
    return {};
}
int GetQuestGoodsRewardCount(const Table::tb_Quest& /*row*/) {
    NOT_BUILT();
    return {};
}
bool IsPassBlockQuestUpdate(const QuestUpdateData& /*update*/) {
    NOT_BUILT();
    return {};
}
QuestConditionType GetClearQuestCondition(QuestTitleType /*title*/) {
    NOT_BUILT();
    return {};
}
bool HasCurrentQuestRewardToReceive() {
    NOT_BUILT();
    return {};
}
int GetPassQuestSlot(QuestCategoryType /*category*/, int /*questId*/) {
    NOT_BUILT();
    return {};
}
bool IsWithinTimeLimit(int /*start*/, int /*end*/) {
    NOT_BUILT();
    return {};
}
std::string GetPassAtlasName(EventFormType /*form*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_PassReward* GetPassRewardStepForPoints(int /*group*/, int /*coins*/) {
    NOT_BUILT();
    return {};
}
int GetReachedPassStep(int /*group*/, int /*coins*/) {
    NOT_BUILT();
    return {};
}
int GetPassFocusStep() {
    NOT_BUILT();
    return {};
}
bool HasPassRewardToReceive() {
    NOT_BUILT();
    return {};
}
int GetPassPurchaseLogState() {
    NOT_BUILT();
    return {};
}
std::string GetPassEventEndDateText() {
    NOT_BUILT();
    return {};
}
std::string FormatEventDate(int64_t /*seconds*/) {
    NOT_BUILT();
    return {};
}
std::string FormatEventPeriodText(const ServerEventDB& /*event*/) {
    NOT_BUILT();
    return {};
}
std::string GetModeEventPeriodText(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
bool IsEventHubOpen(EventHubType /*type*/) {
    NOT_BUILT();
    return {};
}
syncDataType GetSyncKindOfContent(int /*contentId*/) {
    NOT_BUILT();
    return {};
}
std::vector<const Table::tb_StarAdventure*> GetCurrentStarAdventureMissions() {
    NOT_BUILT();
    return {};
}
bool HasStarAdventureRedDot() {
    NOT_BUILT();
    return {};
}
int GetKeepGoingContributionPoint() {
    NOT_BUILT();
    return {};
}
int GetGuildKeepGoingPoint() {
    NOT_BUILT();
    return {};
}
}
