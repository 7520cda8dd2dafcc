// The client log: statistics of the stage being played, the contexts that say why goods change, and one record for each
// logged action of the player. Finished records are kept for a while, for developers to read.
#pragma once
#include "rules/log/LogContext.h"
#include "rules/log/LogRecords.h"
#include "rules/stages/StageRules.h"
#include "userdata/LogD.h"
#include "userdata/RewardInfo.h"
#include <deque>
#include <optional>
#include <vector>

namespace ClientLogManager {
void Initialize();

// ---- Statistics of the running stage, by the names of StageLogKeys ----

int GetCounter(std::string_view key);
void AddCounter(std::string_view key, int amount);
void SetCounter(std::string_view key, int value);
void SetStatText(std::string_view key, std::string_view value); // The text is kept in small letters.
std::string GetStatText(std::string_view key);
void Clear();

// ---- Contexts: made before goods change, consumed by the log of the change ----

LogCounterSet CreateLogContext(MorvLogType logType, RewardTableType tableType = RewardTableType::None, int tableId = 0);
LogKey NewKey(MorvLogType logType, RewardTableType tableType = RewardTableType::None, int tableId = 0); // Of a new one.
std::optional<LogCounterSet> FindLogContext(LogKey key);
std::optional<LogCounterSet> TakeLogContext(LogKey key);
std::optional<LogCounterSet> TakeCheckedLogContext(LogKey key, MorvLogType logType);
LogCounterSet CopyLogContext(const LogCounterSet& context);
LogCounterSet CopyLogContextType(const LogCounterSet& context);

// ---- Records ----

LogD NewLogRecord(LogId id);
const std::deque<LogD>& GetFinishedRecords(); // The last ones, oldest first.
std::string ToText(const LogD& record);       // Lists the columns that aren't empty, for developers.

void WriteGoodsChangeLog(int itemId, int delta, MorvLogType logType, LogKey key);
void WriteShopPurchaseLog(int shopId, int logDetail, const RewardLines& rewards, bool flag);

struct StageEnd {
    int stageId = 0;
    StageCourse course;
    bool isCleared = false;
    IngameFailureType failure = IngameFailureType::None;
    int clearGold = 0;
    int newStars = 0, prevStarCount = 0;
    bool zoneFlag = false;
    bool isFirstClear = false;
    int clearStreak = 0;
};
void WriteStageStartLog(IngameType mode, const StageStartLogRecord& record);
bool WriteStageEnd(const StageEnd& end); // False if no stage was running.
void WriteStageEndLog(IngameType mode, const StageResultLogRecord& record);
void WriteUnfinishedStageClose(); // The game is quit during a stage.
int GetMissionProgress(bool isCleared);
void WriteGravityChangeLog(int gravity);
void WriteIngameTurnLog(int turns, int price, int currencyId, const std::string& items);

void WriteCharacterChoiceLog(int oldId, int oldLevel, int newId, int grade, int level);
void WriteCharacterActiveLog(int id, int grade, int acquireCode);
void WriteCharacterExpChangeLog(int id, int grade, int level, const std::string& before, int count,
                                const std::string& after, LogKey key, MorvLogType logType, bool isRandom);
void WriteCharacterLevelUpLog(int id, int grade, int level, int oldLevel, int goldSpent, int gold,
                              const std::string& parts);
void WriteCharacterSkinChoiceLog(int id, int grade, int level, int oldSkin, int skin);
void WriteGetSkinLog(int skinId, int shopId);
void WriteSummonLog(int groupId, int grade, int gold, int diamonds, int skinCoins);
void WriteProfileActiveLog(MorvLogType logType, int profileId);
struct ShownProfile {
    int imageId = 0, frameId = 0, backId = 0;
    std::string nickname;
};
void WriteSetProfileLog(const ShownProfile& before, const ShownProfile& after);

void WritePhotoPieceLog(int albumId, int pieces, int count, int goal, int stageId, const std::string& playKey,
                        int zoneId);
void WritePhotoCompleteLog(int albumId);
void WriteCollectionCollectedLog(bool isComplete, int groupId, int collectionType, const std::string& progress,
                                 int targetId);
void WriteCollectionRewardLog(int collectionId, int collectionType, const std::string& rewards);

void WriteAttendCountLog(int eventUniqueId, int weekCount, int step, const std::string& period,
                         const std::string& reward);
void WriteRewardInfoLog(int rewardId, int eventId, const std::string& rewards, MorvLogType logType);
void WriteStarAdventureLog(int rowId, bool isStep, int point, int usedStars, int availableStars,
                           const std::string& parts, const std::string& items);

enum class CrystalEndKind { Finished = 1, CompletedInstantly = 2, Cancelled = 3 };
struct CrystalLog {
    int zoneId = 0, starTier = 0, starCount = 0;
    int elapsedSeconds = 0;
    std::string characterIds;
    int wishNo = 0;
};
void WriteCrystalEndLog(CrystalEndKind kind, const CrystalLog& lamp, int costItemId, int cost, int balance);
void WriteCrystalRewardLog(const CrystalLog& lamp, bool isDirect, const RewardLines& rewards);

void WritePassActiveLog(int group, int shopId, const std::string& endDate, const std::string& rewards, int uniqueId);
void WritePassProgressRewardLog(bool isBought, int step, int goal, int coins, const std::string& endDate, int uniqueId,
                                const std::string& freeRewards, const std::string& paidRewards);
void WritePassQuestCompleteLog(int questId, QuestCategoryType category, int times);
void WritePassQuestRewardLog(int questId, QuestCategoryType category, const RewardLines& rewards);
void WriteQuestGoalLog(int questId, QuestTitleType title);
void WriteQuestRewardLog(int questId, QuestTitleType title, const RewardLines& rewards);
void WriteBuilderLog(const std::string& command);
}
