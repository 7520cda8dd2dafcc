// One writer for each thing that players do, beside goods and stages.
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/LogColumns.h"
#include "rules/log/LogKeys.h"
#include "rules/quests/QuestRules.h"
#include "rules/stages/IngameState.h"
#include "util/GameIds.h"

namespace ClientLogManager {
using namespace Columns;

// ---- The running stage ----

void WriteGravityChangeLog(int gravity) {
    // Stage, play key and difficulty are read from the running stage and not passed in, so call
    // this before that stage is left or replaced.
    Write(LogId::StageGravityChange, entity_code = Entity::Stage, entity_id = Stages::GetPlayingId(),
          entity_dbid = Stages::GetPlayKey(), entity_grade = IngameState::GetDifficulty(), new_num2 = gravity);
}

// new_num2 is the balance at the time of the call: pay first, then log. With 900 left after a
// price of 100, the row holds 100 in use_num2 and 900 in new_num2.
void WriteIngameTurnLog(int turns, int price, int currencyId, const std::string& items) {
    Write(LogId::IngameTurn, entity_code = Entity::Stage, entity_id = Stages::GetPlayingId(),
          entity_dbid = Stages::GetPlayKey(), entity_grade = IngameState::GetDifficulty(), use_num1 = turns,
          use_num2 = price, new_num2 = RewardManager::GetCount(currencyId), data_num1 = currencyId,
          data_num2 = GetCounter(StageLogKeys::BuyTurn), data_num5 = Quests::GetGuildKeepGoingPoint(),
          data_num7 = IngameState::GetMissionDonePercent(), data_str2 = items);
}

// ---- Characters and profile ----

void WriteCharacterChoiceLog(int oldId, int oldLevel, int newId, int grade, int level) {
    // The entity columns describe the new character; of the old one the row keeps the id and the
    // level, but no grade.
    Write(LogId::CharChoice, entity_code = Entity::Character, entity_id = newId, entity_grade = grade,
          entity_lv = level, old_num1 = oldId, old_num2 = oldLevel);
}

// log_detail_code holds an acquire code here, while other writers put a MorvLogType in it, so read
// the column by its LogId.
void WriteCharacterActiveLog(int id, int grade, int acquireCode) {
    Write(LogId::CharActive, entity_code = Entity::Character, entity_id = id, entity_grade = grade,
          log_detail_code = acquireCode);
}

void WriteCharacterExpChangeLog(int id, int grade, int level, const std::string& before, int count,
                                const std::string& after, LogKey key, MorvLogType logType, bool isRandom) {
    // The context tells what caused the gain. If there is none for this key and logType, the row
    // is still written, with the start values of LogCounterSet in data_num4 to data_num6.
    const LogCounterSet cause = TakeCheckedLogContext(key, logType).value_or(LogCounterSet{});
    Write(LogId::CharExpChange, entity_code = Entity::Character, entity_id = id, entity_grade = grade,
          entity_lv = level, old_str3 = before, new_str3 = after, use_num1 = count, log_detail_code = logType,
          data_num7 = Stages::ToLogFlag(isRandom), data_num5 = cause.logType, data_num6 = cause.tableType,
          data_num4 = cause.tableId);
}

// The level before goes to old_num1 and the new one to entity_lv. gold is the caller's figure and
// isn't read here, so it has to be the balance after goldSpent.
void WriteCharacterLevelUpLog(int id, int grade, int level, int oldLevel, int goldSpent, int gold,
                              const std::string& parts) {
    Write(LogId::CharLevelUp, entity_code = Entity::Character, entity_id = id, entity_grade = grade, entity_lv = level,
          old_num1 = oldLevel, use_num2 = goldSpent, new_num2 = gold, new_str3 = parts);
}

void WriteCharacterSkinChoiceLog(int id, int grade, int level, int oldSkin, int skin) {
    Write(LogId::CharSkinChoice, entity_code = Entity::Skin, entity_id = id, entity_grade = grade, entity_lv = level,
          old_num1 = oldSkin, new_num1 = skin);
}

void WriteGetSkinLog(int skinId, int shopId) {
    Write(LogId::GetSkin, new_num1 = skinId, new_num2 = shopId);
}

void WriteSummonLog(int groupId, int grade, int gold, int diamonds, int skinCoins) {
    Write(LogId::SummonZentil, entity_code = Entity::Character, entity_id = groupId, old_num1 = groupId,
          entity_grade = grade, data_num1 = gold, data_num2 = diamonds, data_num3 = skinCoins);
}

void WriteProfileActiveLog(MorvLogType logType, int profileId) {
    Write(LogId::ProfileActive, entity_id = profileId, log_detail_code = logType);
}

// Image, frame and nickname have old and new columns; backId has none, so data_num1 keeps its
// value before the change and data_num2 the one after.
void WriteSetProfileLog(const ShownProfile& before, const ShownProfile& after) {
    Write(LogId::SetProfile, old_num1 = before.imageId, old_num2 = before.frameId, old_str3 = before.nickname,
          new_num1 = after.imageId, new_num2 = after.frameId, new_str3 = after.nickname, data_num1 = before.backId,
          data_num2 = after.backId);
}

// ---- Albums and collections ----

void WritePhotoPieceLog(int albumId, int pieces, int count, int goal, int stageId, const std::string& playKey,
                        int zoneId) {
    // The target columns name the stage of the find: target_account_id holds a stage id here and
    // target_name the play key, not an account and its name.
    Write(LogId::GetPhotoPiece, entity_id = albumId, use_num1 = pieces, new_num1 = count, data_num1 = goal,
          target_code = Entity::Stage, target_account_id = stageId, target_name = playKey, target_num1 = zoneId);
}

void WritePhotoCompleteLog(int albumId) {
    Write(LogId::CompletePhoto, entity_id = albumId);
}

void WriteCollectionCollectedLog(bool isComplete, int groupId, int collectionType, const std::string& progress,
                                 int targetId) {
    Write(LogId::CollectionCollected, log_detail_code = isComplete ? 2 : 1, entity_id = groupId,
          entity_grade = collectionType, new_str3 = progress, data_num1 = targetId);
}

void WriteCollectionRewardLog(int collectionId, int collectionType, const std::string& rewards) {
    Write(LogId::CollectionReward, entity_id = collectionId, entity_grade = collectionType, data_str4 = rewards);
}

// ---- Rewards of events, stars and wishes ----

void WriteAttendCountLog(int eventUniqueId, int weekCount, int step, const std::string& period,
                         const std::string& reward) {
    Write(LogId::AttendCount, entity_id = eventUniqueId, entity_grade = weekCount, entity_lv = step, new_str3 = period,
          data_str4 = reward);
}

void WriteRewardInfoLog(int rewardId, int eventId, const std::string& rewards, MorvLogType logType) {
    Write(LogId::RewardInfo, entity_id = rewardId, data_num6 = rewardId, data_num7 = eventId, data_str4 = rewards,
          log_detail_code = logType);
}

// One LogId serves two cases, told apart by entity_grade. A step with 30 points gives grade 2,
// level 30 and use_num2 0; the other case with 30 gives grade 1, level 0 and use_num2 30.
void WriteStarAdventureLog(int rowId, bool isStep, int point, int usedStars, int availableStars,
                           const std::string& parts, const std::string& items) {
    Write(LogId::StarAdventureAchievement, entity_id = rowId, entity_grade = isStep ? 2 : 1,
          entity_lv = isStep ? point : 0, use_num2 = isStep ? 0 : point, new_num1 = usedStars,
          new_num2 = availableStars, data_str1 = parts, data_str3 = items);
}

// Both rows of a lamp carry wishNo in target_code, which joins them. The seconds and characters
// are in data_num2 and data_str1 here, but in target_num2 and target_name in the reward row, where
// data_str1 holds items.
void WriteCrystalEndLog(CrystalEndKind kind, const CrystalLog& lamp, int costItemId, int cost, int balance) {
    Write(LogId::CrystalEnd, log_detail_code = kind, entity_id = lamp.zoneId, entity_grade = lamp.starTier,
          use_num2 = cost, new_num2 = balance, new_str3 = lamp.starCount, data_num1 = costItemId,
          data_num2 = lamp.elapsedSeconds, data_str1 = lamp.characterIds, target_code = lamp.wishNo);
}

void WriteCrystalRewardLog(const CrystalLog& lamp, bool isDirect, const RewardLines& rewards) {
    Write(LogId::CrystalReward, entity_id = lamp.zoneId, entity_grade = lamp.starTier, new_str3 = lamp.starCount,
          data_str1 = RewardTexts::FormatItems(rewards), data_str3 = RewardTexts::FormatCharacterParts(rewards),
          target_str1 = RewardTexts::ToJson(rewards), target_code = lamp.wishNo, target_num1 = isDirect ? 2 : 1,
          target_num2 = lamp.elapsedSeconds, target_name = lamp.characterIds);
}

// ---- Pass and quests ----

namespace {
// Without a purchase the column gets the default text in place of an id: pass 7 is logged as 7
// only when bought.
std::string PassIdWhenBought(bool isBought, int uniqueId) {
    return isBought ? std::to_string(uniqueId) : Texts::DefaultText;
}
std::string CurrentPassIdWhenBought() {
    return PassIdWhenBought(Passes::IsCurrentPurchased(), Passes::GetCurrentUniqueId());
}
}

// entity_lv holds the group here, whereas the other pass rows put the purchase state there.
void WritePassActiveLog(int group, int shopId, const std::string& endDate, const std::string& rewards, int uniqueId) {
    Write(LogId::PassActive, entity_dbid = uniqueId, entity_lv = group, data_num7 = shopId, data_str1 = endDate,
          data_str3 = rewards);
}

// The pass comes from the arguments, so the row can tell of one that is no longer current; the
// quest rows below ask Passes for the running one.
void WritePassProgressRewardLog(bool isBought, int step, int goal, int coins, const std::string& endDate, int uniqueId,
                                const std::string& freeRewards, const std::string& paidRewards) {
    Write(LogId::PassProgressReward, entity_lv = Stages::ToLogFlag(isBought),
          entity_dbid = PassIdWhenBought(isBought, uniqueId), old_num2 = step, use_num1 = goal, new_num1 = coins,
          data_str1 = endDate, data_str2 = freeRewards, data_str3 = paidRewards);
}

// Purchase state, id and end date are read at the time of the call, so log before the current pass
// changes, or the quest is booked under the next one.
void WritePassQuestCompleteLog(int questId, QuestCategoryType category, int times) {
    Write(LogId::PassQuestComplete, entity_id = questId, entity_lv = Passes::GetPurchaseLogState(),
          entity_dbid = CurrentPassIdWhenBought(), entity_grade = category, data_num2 = times,
          data_str1 = Passes::GetEndDateText());
}

void WritePassQuestRewardLog(int questId, QuestCategoryType category, const RewardLines& rewards) {
    // Only the first line is logged: with two lines, the second leaves no trace in this row. An
    // empty list falls back to a default RewardInfo, so the row is written all the same.
    const RewardInfo reward = rewards.empty() ? RewardInfo{} : rewards.front();
    // GetCount is read now, so the reward must have been granted already for new_num1 to include
    // it.
    Write(LogId::PassQuestReward, entity_id = questId, entity_lv = Passes::GetPurchaseLogState(),
          entity_dbid = CurrentPassIdWhenBought(), entity_grade = category, use_num1 = reward.id,
          new_num1 = RewardManager::GetCount(reward.id), data_num1 = reward.count,
          data_str1 = Passes::GetEndDateText());
}

void WriteQuestGoalLog(int questId, QuestTitleType title) {
    Write(LogId::QuestGoal, entity_code = Entity::Quest, entity_id = questId, entity_grade = title);
}

// Unlike the pass quest row, this one takes the whole list, with gold and diamonds summed: two
// lines of 50 gold give 100 in use_num1.
void WriteQuestRewardLog(int questId, QuestTitleType title, const RewardLines& rewards) {
    Write(LogId::QuestReward, entity_code = Entity::Quest, entity_id = questId, entity_grade = title,
          use_num1 = Rewards::SumGold(rewards), use_num2 = Rewards::SumDiamond(rewards),
          data_str1 = RewardTexts::FormatItemLog(rewards), data_str2 = RewardTexts::FormatProfileLog(rewards),
          data_str3 = RewardTexts::FormatCharacterLog(rewards));
}

void WriteBuilderLog(const std::string& command) {
    Write(LogId::Builder, data_str4 = command);
}
}
