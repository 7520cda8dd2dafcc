/*
 * Defines quest functions in two groups: batch updates in QuestProgressUpdater, and the members of
 * SyncDataQuest in UserData. Each body calls NOT_BUILT and uses none of its arguments, whose names
 * stand in comments. Where a result is due, empty braces supply it: null for a lookup, an empty
 * vector for the list, false for a check. None of the bodies calls another, so they set no order
 * of calls among themselves.
 */
#include "userdata/QuestProgress.h"
#include "engine/base/Log.h"

namespace QuestProgressUpdater {
void ApplyQuestUpdates(const Batch& /*batch*/) {
    NOT_BUILT();
}
void ApplyAchieveQuestUpdates(const Batch& /*batch*/) {
    NOT_BUILT();
}
void RefreshCategories(QuestCategoryType /*category*/, int /*dayValue*/) {
    NOT_BUILT();
}
void InvalidatePassDailyTracker() {
    NOT_BUILT();
}
}

namespace UserData {
// There is no initialiser list, so the members start with the defaults given in the class.
SyncDataQuest::SyncDataQuest(int /*id*/) {
    NOT_BUILT();
}
SyncDataQuest* SyncDataQuest::GetSyncDataQuest(int /*id*/) {
    NOT_BUILT();
    // The braces make a null pointer here, so a caller has to test the result before using it.
    return {};
}
// The overloads are told apart by their arguments alone: one int is an id, a table row stands for
// itself, and this one takes four parts.
SyncDataQuest* SyncDataQuest::GetSyncDataQuest(int /*group*/, QuestCategoryType /*category*/,
                                               QuestConditionType /*condition*/, std::string_view /*connectId*/) {
    NOT_BUILT();
    return {};
}
SyncDataQuest* SyncDataQuest::GetSyncDataQuest(const Table::tb_Quest& /*row*/) {
    NOT_BUILT();
    return {};
}
SyncDataQuest* SyncDataQuest::GetSyncDataAchieveQuest(QuestConditionType /*condition*/,
                                                      std::string_view /*connectId*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataQuest*> SyncDataQuest::GetAllQuestInfo() {
    NOT_BUILT();
    // An empty vector, not a null: a loop over the result simply does not run.
    return {};
}
RewardStateType SyncDataQuest::GetQuestState(int /*tableId*/) {
    NOT_BUILT();
    // The braces value-initialise the state, which for an enum means the value 0, whichever name
    // that value bears.
    return {};
}
bool SyncDataQuest::ReceiveQuestReward(int /*tableId*/, const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
    return {};
}
// The method is const, so it may not change the ordinary members of the block it is asked about.
bool SyncDataQuest::isCleared(const Table::tb_Quest& /*row*/) const {
    NOT_BUILT();
    return {};
}
RewardStateType SyncDataQuest::AddValue(int /*addValue*/) {
    NOT_BUILT();
    return {};
}
RewardStateType SyncDataQuest::SetNewQuest(int /*questId*/, int /*addValue*/) {
    NOT_BUILT();
    return {};
}
void SyncDataQuest::AddClearTime(int /*questId*/) {
    NOT_BUILT();
}
bool SyncDataQuest::SetRewarded(const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
    return {};
}
void SyncDataQuest::SetAutoRewarded() {
    NOT_BUILT();
}
void SyncDataQuest::resetByUniqueId(int /*uniqueId*/) {
    NOT_BUILT();
}
void SyncDataQuest::ResetQuestBaseData() {
    NOT_BUILT();
}
void SyncDataQuest::ResetQuestData() {
    NOT_BUILT();
}
void SyncDataQuest::MigrateNightZoneClear() {
    NOT_BUILT();
}
bool SyncDataQuest::CheckResetQuest(QuestCategoryType /*category*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataQuest::CheckAndSetPassQuest(QuestCategoryType /*category*/, int /*dayValue*/) {
    NOT_BUILT();
    return {};
}
void SyncDataQuest::SetPassQuest(QuestCategoryType /*category*/, int /*dayValue*/) {
    NOT_BUILT();
}
void SyncDataQuest::ResetQuest(QuestCategoryType /*category*/, int /*dayValue*/) {
    NOT_BUILT();
}
void SyncDataQuest::SetPassQuestIndexTime(QuestCategoryType /*category*/) {
    NOT_BUILT();
}
void SyncDataQuest::CheckNextQuestAtGameStart() {
    NOT_BUILT();
}
void SyncDataQuest::CheckValidation() {
    NOT_BUILT();
}
// The parameter is a reference to the base type, so a derived block can be passed without being
// cut down to its base part.
void SyncDataQuest::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
