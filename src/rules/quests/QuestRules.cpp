#include "rules/quests/QuestRules.h"
#include "rules/events/ServiceData.h"
#include "rules/events/SyncDataEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/SyncDataStarAdventure.h"
#include "rules/stages/PlayState.h"
#include "tables/Content.h"
#include "tables/EventFormType.h"
#include "tables/GuildContribution.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

using UserData::SyncDataStarAdventure;

namespace {
bool HasUnreceivedReward(const Table::tb_PassReward& row) {
    return (row.FreeRewardDataGroupType != DataGroupType::None && !ServerData::IsPassRewardReceived(row.Id, false)) ||
           (row.PayRewardDataGroupType != DataGroupType::None && ServerData::IsCurrentPassPurchased() &&
            !ServerData::IsPassRewardReceived(row.Id, true));
}
}

namespace Rewards {
// A chain stands at one step: only that one can be claimed, once it is reached.
Claim ClaimOf(const Table::tb_Quest& quest) {
    const int id = quest.Id;
    const auto* progress = UserData::SyncDataQuest::GetSyncDataQuest(quest);
    const bool isTimeAttackWon = quest.QuestCategoryType == QuestCategoryType::PassTime && progress &&
                                 Passes::IsWithinTimeLimit(progress->time, progress->atime);
    return {.logType = quest.QuestCategoryType == QuestCategoryType::Achieve ? morvLogType::AchieveReward
                                                                             : morvLogType::PassQuestReward,
            .isOpen =
                [id] {
                    const auto* row = Table::Quest.TryGetActiveQuestById(id);
                    const auto* present = row ? UserData::SyncDataQuest::GetSyncDataQuest(*row) : nullptr;
                    return present && present->questId == id && present->state == RewardStateType::Achieved;
                },
            .mark = [id](const RewardLines& lines) { UserData::SyncDataQuest::ReceiveQuestReward(id, lines); },
            .table = rewardTableType::Quest,
            .tableId = id,
            .times = isTimeAttackWon ? 2 : 1};
}

Claim ClaimOf(const Table::tb_StarAdventure& row) {
    const auto logType = morvLogType::StarAdventureReward;
    return {
        .logType = logType,
        .isOpen =
            [id = row.Id] { return SyncDataStarAdventure::CheckAbleReceiveReward(id) == RewardStateType::Achieved; },
        .mark =
            [id = row.Id, logType](const RewardLines&) {
                SyncDataStarAdventure::SetRewarded(id, logType, ClientLogManager::CreateLogContext(logType).Key);
            },
        .table = rewardTableType::StarAdventure,
        .tableId = row.Id};
}
}

namespace Quests {
int FindQuestIdByKey(int group, QuestCategoryType category, QuestConditionType condition, std::string_view connectId,
                     int step) {
    return Table::Quest.TryGetQuestIdByKey(BuildQuestLookupKey(group, category, condition, connectId, step));
}
bool IsGoodsQuestReward(const Table::tb_Quest& row) {
    constexpr int firstOtherItem = 9;
    return row.DataGroupType == DataGroupType::Item && row.RewardId < firstOtherItem;
}
int GetQuestGoodsRewardId(const Table::tb_Quest& row) {
    return IsGoodsQuestReward(row) ? row.RewardId : 0;
}
int GetQuestGoodsRewardCount(const Table::tb_Quest& row) {
    return GetQuestGoodsRewardId(row) != 0 ? row.RewardCount : 0;
}
bool IsPassBlockQuestUpdate(const QuestUpdateData& update) {
    const bool isBlock =
        update.type == QuestConditionType::PassNormalBlock || update.type == QuestConditionType::PassSpecialBlock;
    return isBlock && !update.connectId.empty();
}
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
    const auto quests = ServerData::GetTodayPassQuests();
    return std::any_of(quests.begin(), quests.end(), [](const Table::tb_Quest* quest) {
        return UserData::SyncDataQuest::GetQuestState(quest->Id) == RewardStateType::Achieved;
    });
}
}

namespace Passes {
int GetPassQuestSlot(QuestCategoryType category, int questId) {
    switch (category) {
    case QuestCategoryType::PassBase: return 1;
    case QuestCategoryType::PassTime: return 2;
    case QuestCategoryType::PassDaily: return questId % 1'000 + 2;
    default: return 0;
    }
}
bool IsWithinTimeLimit(int start, int end) {
    const int64_t seconds = int64_t(end) - start;
    return seconds > 0 &&
           seconds <= int64_t(TableManager::GetConstInt(ConstKey::TimeAttackMinutes)) * TimeStamp::SecondsPerMinute;
}
std::string GetPassAtlasName(EventFormType form) {
    return fmt::format("Pass{}{}", ServerData::IsQelPass() ? "Qel" : "Battle", EnumText(form));
}
const Table::tb_PassReward* GetPassRewardStepForPoints(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return nullptr;
    const auto next = std::find_if(rows->begin(), rows->end(), [&](const auto* row) { return row->GoalCount > coins; });
    return next == rows->end() ? rows->back() : *next;
}
int GetReachedPassStep(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return 0;
    int step = 1;
    for (const auto* row : *rows) {
        if (row->GoalCount > coins) break;
        step = row->Step;
    }
    return step;
}
int GetPassFocusStep() {
    const auto* pass = ServerData::GetPassSyncData();
    const auto* rows = pass ? Table::PassReward.TryGetPassRewardsByGroup(pass->eventGroup) : nullptr;
    if (!rows || rows->empty()) return 0;
    const int coins = RewardManager::GetPassCoin();
    const auto stepOf = [](int id) {
        const auto* row = Table::PassReward.TryGetPassRewardById(id);
        return row ? row->Step : 0;
    };
    for (const auto* row = rows->front(); row; row = Table::PassReward.TryGetPassRewardById(row->NextId)) {
        if (coins < row->GoalCount) return stepOf(row->PreId);
        if (HasUnreceivedReward(*row)) return row->Step;
        if (row->NextId == 0) return stepOf(row->PreId);
    }
    return 0;
}
bool HasPassRewardToReceive() {
    const auto* pass = ServerData::GetPassSyncData();
    if (!pass) return false;
    const int coins = RewardManager::GetPassCoin();
    // The first row is not asked: what it gives comes with the purchase.
    for (const auto* row = GetPassRewardStepForPoints(pass->eventGroup, coins); row && row->PreId != 0;
         row = Table::PassReward.TryGetPassRewardById(row->PreId))
        if (coins >= row->GoalCount && HasUnreceivedReward(*row)) return true;
    return false;
}
int GetPassPurchaseLogState() {
    return ServerData::IsCurrentPassPurchased() ? 1 : 2;
}
std::string GetPassEventEndDateText() {
    const auto* event = ServerData::GetCurrentPassEvent();
    return event ? ServerEvents::FormatEventDate(event->EndTime) : Texts::DefaultText;
}
}

namespace ServerEvents {
std::string FormatEventDate(int64_t seconds) {
    const auto time = TimeStamp::ToDisplayTime(TimeStamp::DateTime(std::chrono::seconds(seconds)));
    const std::chrono::year_month_day date(std::chrono::floor<std::chrono::days>(time));
    const std::chrono::hh_mm_ss clock(time - std::chrono::floor<std::chrono::days>(time));
    return fmt::format("{}-{:02}-{:02} {:02}:{:02}", int(date.year()), unsigned(date.month()), unsigned(date.day()),
                       clock.hours().count(), clock.minutes().count());
}
std::string FormatEventPeriodText(const ServerEventDB& event) {
    const auto key = [](uint32_t seconds) {
        return TimeStamp::ToDateKey(TimeStamp::DateTime(std::chrono::seconds(seconds)));
    };
    return fmt::format("{}~{}", key(event.StartTime), key(event.EndTime));
}
std::string GetModeEventPeriodText(IngameType mode) {
    const ServerEventKind kind = mode == IngameType::League   ? ServerEventKind::AllClearRank
                                 : mode == IngameType::Occupy ? ServerEventKind::GuildOccupy
                                 : mode == IngameType::Tower  ? ServerEventKind::GuildTower
                                                              : ServerEventKind::All;
    const auto* event = kind != ServerEventKind::All ? UserData::GetServerEventDB(int(kind)) : nullptr;
    return event ? FormatEventPeriodText(*event) : Texts::DefaultText;
}
bool IsEventHubOpen(EventHubType type) {
    static const std::map<EventHubType, std::string_view> openStages = {
        {EventHubType::MonthlyAttendance, ConstKey::MonthlyAttendanceOpenStage},
        {EventHubType::WeeklyAttendance, ConstKey::WeeklyAttendanceOpenStage},
        {EventHubType::Coffee, ConstKey::CoffeeOpenStage},
        {EventHubType::Experiment, ConstKey::ExperimentOpenStage},
        {EventHubType::ExperimentNight, ConstKey::ExperimentNightOpenStage},
        {EventHubType::GetSkin, ConstKey::GetSkinOpenStage},
        {EventHubType::BlockMaking, ConstKey::BlockMakingOpenStage}};
    const auto stage = openStages.find(type);
    return stage == openStages.end() || UserData::GetMaxStageId() >= TableManager::GetConstInt(stage->second);
}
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
    default: return syncDataType::None;
    }
}
}

namespace Quests {
std::vector<const Table::tb_StarAdventure*> GetCurrentStarAdventureMissions() {
    constexpr int stepDistance = 100;
    const auto& missions = Table::StarAdventure.MissionsByStepId;
    int step = stepDistance;
    while (step < Table::StarAdventure.GetLastStepId() &&
           SyncDataStarAdventure::CheckAbleReceiveReward(step) != RewardStateType::None)
        step += stepDistance;
    const auto current = missions.find(step);
    if (current == missions.end()) {
        const auto before = missions.find(step - stepDistance);
        return before == missions.end() ? Table::StarAdventureTable::RowList() : before->second;
    }
    // The missions of the first group, and those without a group before them.
    std::vector<const Table::tb_StarAdventure*> shown;
    int group = 0;
    for (const auto* mission : current->second) {
        if (group == 0) group = mission->MissionGroupId;
        if (mission->MissionGroupId != group) break;
        shown.push_back(mission);
    }
    return shown;
}
bool HasStarAdventureRedDot() {
    const auto& steps = Table::StarAdventure.Steps;
    const auto stateOf = [](const auto* row) { return SyncDataStarAdventure::CheckAbleReceiveReward(row->Id); };
    if (std::any_of(steps.begin(), steps.end(),
                    [&](const auto* row) { return stateOf(row) == RewardStateType::Achieved; }))
        return true;
    const auto missions = GetCurrentStarAdventureMissions();
    return std::any_of(missions.begin(), missions.end(), [&](const auto* row) {
        return stateOf(row) != RewardStateType::Received && row->Point <= PlayState::GetAvailableStarCount();
    });
}
int GetKeepGoingContributionPoint() {
    const auto* row = Table::GuildContribution.TryGetGuildContributionById(EnumText(GuildContributionType::KeepGoing));
    return row ? row->Point : 0;
}
int GetGuildKeepGoingPoint() {
    return UserData::GetGuildId().empty() ? 0 : GetKeepGoingContributionPoint();
}
}
