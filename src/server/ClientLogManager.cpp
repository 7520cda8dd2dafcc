#include "server/ClientLogManager.h"
#include "engine/base/Log.h"

namespace ClientLogManager {
void Initialize() {
    NOT_BUILT();
}
int GetCounter(std::string_view /*key*/) {
    NOT_BUILT();
    return {};
}
void AddCounter(std::string_view /*key*/, int /*amount*/) {
    NOT_BUILT();
}
void SetCounter(std::string_view /*key*/, int /*value*/) {
    NOT_BUILT();
}
void SetStatText(std::string_view /*key*/, std::string_view /*value*/) {
    NOT_BUILT();
}
void Clear() {
    NOT_BUILT();
}
LogCounterSet CreateLogContext(morvLogType /*logType*/, rewardTableType /*tableType*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
std::optional<LogCounterSet> FindLogContext(LogKey /*key*/) {
    NOT_BUILT();
    return {};
}
std::optional<LogCounterSet> TakeLogContext(LogKey /*key*/) {
    NOT_BUILT();
    return {};
}
std::optional<LogCounterSet> TakeCheckedLogContext(LogKey /*key*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
LogCounterSet CopyLogContext(const LogCounterSet& /*context*/) {
    NOT_BUILT();
    return {};
}
LogCounterSet CopyLogContextType(const LogCounterSet& /*context*/) {
    NOT_BUILT();
    return {};
}
LogD NewLogRecord(logId /*id*/) {
    NOT_BUILT();
    return {};
}
const std::deque<LogD>& GetFinishedRecords() {
    NOT_BUILT();
    static std::deque<LogD> none;
    return none;
}
void WriteGoodsChangeLog(int /*itemId*/, int /*delta*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void WriteShopPurchaseLog(int /*shopId*/, int /*logDetail*/, const std::vector<RewardInfo>& /*rewards*/,
                          bool /*flag*/) {
    NOT_BUILT();
}
void WriteStageStartLog(IngameType /*mode*/, const StageStartLogRecord& /*record*/) {
    NOT_BUILT();
}
bool WriteStageEnd(const StageEnd& /*end*/) {
    NOT_BUILT();
    return {};
}
void WriteStageEndLog(IngameType /*mode*/, const StageResultLogRecord& /*record*/) {
    NOT_BUILT();
}
void WriteUnfinishedStageClose() {
    NOT_BUILT();
}
int GetMissionProgress(bool /*isCleared*/) {
    NOT_BUILT();
    return {};
}
void WriteGravityChangeLog(int /*gravity*/) {
    NOT_BUILT();
}
void WriteIngameTurnLog(int /*turns*/, int /*price*/, int /*currencyId*/, const std::string& /*items*/) {
    NOT_BUILT();
}
void WriteCharacterChoiceLog(int /*oldId*/, int /*oldLevel*/, int /*newId*/, int /*grade*/, int /*level*/) {
    NOT_BUILT();
}
void WriteCharacterActiveLog(int /*id*/, int /*grade*/, int /*acquireCode*/) {
    NOT_BUILT();
}
void WriteCharacterExpChangeLog(int /*id*/, int /*grade*/, int /*level*/, const std::string& /*before*/, int /*count*/,
                                const std::string& /*after*/, LogKey /*key*/, morvLogType /*logType*/,
                                bool /*isRandom*/) {
    NOT_BUILT();
}
void WriteCharacterLevelUpLog(int /*id*/, int /*grade*/, int /*level*/, int /*oldLevel*/, int /*goldSpent*/,
                              int /*gold*/, const std::string& /*parts*/) {
    NOT_BUILT();
}
void WriteCharacterSkinChoiceLog(int /*id*/, int /*grade*/, int /*level*/, int /*oldSkin*/, int /*skin*/) {
    NOT_BUILT();
}
void WriteGetSkinLog(int /*skinId*/, int /*shopId*/) {
    NOT_BUILT();
}
void WriteSummonLog(int /*groupId*/, int /*grade*/, int /*gold*/, int /*diamonds*/, int /*skinCoins*/) {
    NOT_BUILT();
}
void WriteProfileActiveLog(morvLogType /*logType*/, int /*profileId*/) {
    NOT_BUILT();
}
void WriteSetProfileLog(const ShownProfile& /*before*/, const ShownProfile& /*after*/) {
    NOT_BUILT();
}
void WritePhotoPieceLog(int /*albumId*/, int /*pieces*/, int /*count*/, int /*goal*/, int /*stageId*/,
                        const std::string& /*playKey*/, int /*zoneId*/) {
    NOT_BUILT();
}
void WritePhotoCompleteLog(int /*albumId*/) {
    NOT_BUILT();
}
void WriteCollectionCollectedLog(bool /*isComplete*/, int /*groupId*/, int /*collectionType*/,
                                 const std::string& /*progress*/, int /*targetId*/) {
    NOT_BUILT();
}
void WriteCollectionRewardLog(int /*collectionId*/, int /*collectionType*/, const std::string& /*rewards*/) {
    NOT_BUILT();
}
void WriteAttendCountLog(int /*eventUniqueId*/, int /*weekCount*/, int /*step*/, const std::string& /*period*/,
                         const std::string& /*reward*/) {
    NOT_BUILT();
}
void WriteRewardInfoLog(int /*rewardId*/, int /*eventId*/, const std::string& /*rewards*/, morvLogType /*logType*/) {
    NOT_BUILT();
}
void WriteStarAdventureLog(int /*rowId*/, bool /*isStep*/, int /*point*/, int /*usedStars*/, int /*availableStars*/,
                           const std::string& /*parts*/, const std::string& /*items*/) {
    NOT_BUILT();
}
void WriteCrystalEndLog(CrystalEndKind /*kind*/, const CrystalLog& /*lamp*/, int /*costItemId*/, int /*cost*/,
                        int /*balance*/) {
    NOT_BUILT();
}
void WriteCrystalRewardLog(const CrystalLog& /*lamp*/, bool /*isDirect*/, const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
}
void WritePassActiveLog(int /*group*/, int /*shopId*/, const std::string& /*endDate*/, const std::string& /*rewards*/,
                        int /*uniqueId*/) {
    NOT_BUILT();
}
void WritePassProgressRewardLog(bool /*isBought*/, int /*group*/, int /*step*/, int /*goal*/, int /*coins*/,
                                const std::string& /*endDate*/, int /*uniqueId*/, const std::string& /*freeRewards*/,
                                const std::string& /*paidRewards*/) {
    NOT_BUILT();
}
void WritePassQuestCompleteLog(int /*questId*/, QuestCategoryType /*category*/, int /*times*/) {
    NOT_BUILT();
}
void WritePassQuestRewardLog(int /*questId*/, QuestCategoryType /*category*/,
                             const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
}
void WriteQuestGoalLog(int /*questId*/, QuestTitleType /*title*/) {
    NOT_BUILT();
}
void WriteQuestRewardLog(int /*questId*/, QuestTitleType /*title*/, const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
}
void WriteBuilderLog(const std::string& /*command*/) {
    NOT_BUILT();
}
}
