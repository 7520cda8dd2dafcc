/*
 * Rules that link quests and events to their table rows and categories. Quests are found through a
 * text key that packs category, condition, connected id, group and step together. Two switches
 * translate one enumeration into another and answer None for whatever they don't list. The time
 * check compares a span with a limit from the constants table. Nothing here keeps state of its
 * own.
 */
#include "util/QuestRules.h"
#include "engine/base/Log.h"
#include "tables/Content.h"
#include "tables/Names.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "util/TimeStamp.h"

namespace GameUtil {
// The last part of the key is step + groupPart * 100. Group 5 with step 2 gives 502. Group 3000
// becomes 300 and gives 30002, and so does 3007, since the division drops the last three digits.
// For the two pass categories, and for groups from 10 to 999, the group counts as 0, which leaves
// just the step. Steps must stay below 100: group 5 with step 102 would give 602, the same as
// group 6 with step 2.
std::string BuildQuestLookupKey(int group, QuestCategoryType category, QuestConditionType condition,
                                std::string_view connectId, int step) {
    int groupPart = group;
    if (group >= 1'000 && category != QuestCategoryType::PassBase && category != QuestCategoryType::PassTime)
        groupPart = group / 1'000 * 100; // a day of the week
    else if (group >= 10)
        groupPart = 0;
    return fmt::format("{}{}{}{}", EnumText(category), EnumText(condition), connectId, step + groupPart * 100);
}
// Finds a quest only if the table's keys are composed exactly as BuildQuestLookupKey does it, so a
// change to that format has to reach both.
int FindQuestIdByKey(int group, QuestCategoryType category, QuestConditionType condition, std::string_view connectId,
                     int step) {
    return Table::Quest.TryGetQuestIdByKey(BuildQuestLookupKey(group, category, condition, connectId, step));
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
// The condition under which clears of one title are summed up. The names don't always match: Guild
// goes with ClanClearSum. A title without such a condition gives None.
QuestConditionType GetClearQuestCondition(QuestTitleType title) {
    switch (title) {
    case QuestTitleType::Adventure: return QuestConditionType::AchieveClearSum;
    case QuestTitleType::Collection: return QuestConditionType::CollectClearSum;
    case QuestTitleType::Challenge: return QuestConditionType::ChallengeClearSum;
    case QuestTitleType::Guild: return QuestConditionType::ClanClearSum;
    case QuestTitleType::Goods: return QuestConditionType::GoodsClearSum;
    default: return QuestConditionType::None;
    }
}
bool HasCurrentQuestRewardToReceive() {
    NOT_BUILT();
    return {};
}
int GetPassQuestSlot(QuestCategoryType /*category*/, int /*questId*/) {
    NOT_BUILT();
    return {};
}
bool IsWithinTimeLimit(int start, int end) {
    // Widened before subtracting, as the difference of two ints may not fit into an int.
    const int64_t seconds = int64_t(end) - start;
    // The span must be positive, so equal times or an end before the start fail. The limit itself
    // still counts: with a constant of 30 minutes, 1800 seconds pass and 1801 don't.
    return seconds > 0 &&
           seconds <= int64_t(TableManager::GetConstInt(ConstKey::TimeAttackMinutes)) * TimeStamp::SecondsPerMinute;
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
// Goes from the content's id to its row, and from the row's event type to one of three kinds of
// data. The types can't be sorted by name, as Dice and BonusShop belong to Passevent, so a new
// event type has to be added to its group by hand.
syncDataType GetSyncKindOfContent(int contentId) {
    const auto* content = Table::Content.TryGetContentById(contentId);
    if (!content) return syncDataType::None;
    switch (content->EventType) {
    case EventType::RankTreasureEvent:
    case EventType::RankRushEvent:
    case EventType::RankRaceEvent:
    case EventType::AllClearRank:
    case EventType::AllClearDaily:
    case EventType::ConRank:
    case EventType::PrivateClear:
    case EventType::PrivateConClear:
    case EventType::BlockMaking:
    case EventType::NightPrivateClear:
    case EventType::Running:
    case EventType::Dessert: return syncDataType::Rankevent;
    case EventType::PassEvent:
    case EventType::AttendW:
    case EventType::Gather:
    case EventType::AttendM:
    case EventType::GetSkin:
    case EventType::PlayReward:
    case EventType::MaintenanceReward:
    case EventType::Dice:
    case EventType::BonusShop:
    case EventType::Waffle: return syncDataType::Passevent;
    case EventType::GuildContributionEvent:
    case EventType::GuildTower:
    case EventType::GuildOccupation:
    case EventType::GuildConquest: return syncDataType::CompanyPoint;
    // The same answer as for an unknown id, so a caller can't tell the two apart.
    default: return syncDataType::None;
    }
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
