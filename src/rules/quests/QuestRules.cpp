/*
 * Builds the claims for quest and star adventure rewards and answers questions about goods, steps
 * and red dots. It stores nothing itself: the answers come from the tables and from the blocks of
 * SavedQuest and SavedStarAdventure. A claim carries one callback that tests whether the reward is
 * open and one that marks it as received, and both look the block up again by id. The star
 * adventure functions walk the steps by the states that SavedStarAdventure works out from star
 * counts.
 */
#include "rules/quests/QuestRules.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/SavedQuest.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/PlayState.h"
#include "tables/GuildContribution.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "userdata/UserData.h"

using UserData::SavedStarAdventure;

namespace Rewards {
// Only the current step of a chain can be claimed, once it is reached.
Claim ClaimOf(const Table::tb_Quest& quest) {
    // The callbacks hold the id and not the row, so they see the state at the time they run, while
    // the factor in times is settled here.
    const int id = quest.Id;
    const auto* progress = UserData::SavedQuest::GetSavedQuest(quest);
    const bool isTimeAttackWon = quest.QuestCategoryType == QuestCategoryType::PassTime && progress &&
                                 Passes::IsWithinTimeLimit(progress->time, progress->atime);
    return {.logType = quest.QuestCategoryType == QuestCategoryType::Achieve ? MorvLogType::AchieveReward
                                                                             : MorvLogType::PassQuestReward,
            .isOpen =
                [id] {
                    const auto* row = Table::Quest.TryGetActiveQuestById(id);
                    const auto* present = row ? UserData::SavedQuest::GetSavedQuest(*row) : nullptr;
                    // Every step of a chain leads to the same block, so the id must match too:
                    // with the chain at step 2, claims for steps 1 and 3 stay shut.
                    return present && present->questId == id && present->state == RewardStateType::Achieved &&
                           Passes::PaysQuest(*row);
                },
            .mark = [id](const RewardLines& lines) { UserData::SavedQuest::ReceiveQuestReward(id, lines); },
            .table = RewardTableType::Quest,
            .tableId = id,
            .times = isTimeAttackWon ? 2 : 1};
}

Claim ClaimOf(const Table::tb_StarAdventure& row) {
    const auto logType = MorvLogType::StarAdventureReward;
    return {.logType = logType,
            .isOpen = [id = row.Id] { return SavedStarAdventure::GetRewardState(id) == RewardStateType::Achieved; },
            .mark =
                [id = row.Id, logType](const RewardLines&) {
                    SavedStarAdventure::SetRewarded(id, logType, ClientLogManager::NewKey(logType));
                },
            .table = RewardTableType::StarAdventure,
            .tableId = row.Id};
}
}

namespace Quests {
int FindIdByKey(int group, QuestCategoryType category, QuestConditionType condition, std::string_view connectId,
                int step) {
    return Table::Quest.TryGetQuestIdByKey(BuildLookupKey(group, category, condition, connectId, step));
}

bool GivesGoods(const Table::tb_Quest& row) {
    // Item ids below 9 count as goods: id 8 with a count of 5 gives 8 and 5 in the two functions
    // below, id 9 gives 0 and 0.
    constexpr int firstOtherItem = 9;
    return row.DataGroupType == DataGroupType::Item && row.RewardId < firstOtherItem;
}

int GetGoodsRewardId(const Table::tb_Quest& row) {
    return GivesGoods(row) ? row.RewardId : 0;
}

int GetGoodsRewardCount(const Table::tb_Quest& row) {
    return GetGoodsRewardId(row) != 0 ? row.RewardCount : 0;
}

bool IsPassBlockUpdate(const QuestUpdateData& update) {
    const bool isBlock =
        update.type == QuestConditionType::PassNormalBlock || update.type == QuestConditionType::PassSpecialBlock;
    return isBlock && !update.connectId.empty();
}

QuestConditionType GetClearCondition(QuestTitleType title) {
    switch (title) {
    case QuestTitleType::Adventure: return QuestConditionType::AchieveClearSum;
    case QuestTitleType::Collection: return QuestConditionType::CollectClearSum;
    case QuestTitleType::Challenge: return QuestConditionType::ChallengeClearSum;
    case QuestTitleType::Guild: return QuestConditionType::ClanClearSum;
    case QuestTitleType::Goods: return QuestConditionType::GoodsClearSum;
    default: return QuestConditionType::None;
    }
}

// The first title picks the condition and the second goes along as the connect id, so they may
// differ when a chain changes its title.
QuestUpdateData CountClear(QuestTitleType countedFor, QuestTitleType title) {
    return {GetClearCondition(countedFor), std::string(SchemaNamesOf(title).NameOf(int(title))), 1};
}

bool HasRewardToReceive() {
    const auto quests = Passes::GetTodayQuests();
    return std::ranges::any_of(quests, [](const Table::tb_Quest* quest) {
        return UserData::SavedQuest::GetQuestState(quest->Id) == RewardStateType::Achieved;
    });
}

// ---- Star adventure and guild ----

std::vector<const Table::tb_StarAdventure*> GetCurrentStarAdventureMissions() {
    constexpr int stepDistance = 100;
    const auto& missions = Table::StarAdventure.MissionsByStepId;
    int step = stepDistance;
    // With steps 100 and 200 reached and 300 not, the walk stops at 300. The bound ends it at the
    // last step when all are reached.
    while (step < Table::StarAdventure.GetLastStepId() &&
           SavedStarAdventure::GetRewardState(step) != RewardStateType::None)
        step += stepDistance;
    const auto current = missions.find(step);
    if (current == missions.end()) {
        // A last id between two hundreds is overshot: for 450 the walk can end at 500, and the
        // missions of 400 are taken if 500 has none.
        const auto before = missions.find(step - stepDistance);
        return before == missions.end() ? Table::StarAdventureTable::RowList() : before->second;
    }
    // Missions of the first group are shown, and those without a group before them.
    std::vector<const Table::tb_StarAdventure*> shown;
    int group = 0;
    for (const auto* mission : current->second) {
        // Groups 0, 2, 2, 3 show three missions; a 0 after the 2 would end the list as well.
        if (group == 0) group = mission->MissionGroupId;
        if (mission->MissionGroupId != group) break;
        shown.push_back(mission);
    }
    return shown;
}

bool HasStarAdventureRedDot() {
    const auto& steps = Table::StarAdventure.Steps;
    const auto stateOf = [](const auto* row) { return SavedStarAdventure::GetRewardState(row->Id); };
    // Steps are measured by the stars already used, missions by those still available.
    if (std::ranges::any_of(steps, [&](const auto* row) { return stateOf(row) == RewardStateType::Achieved; }))
        return true;
    const auto missions = GetCurrentStarAdventureMissions();
    return std::ranges::any_of(missions, [&](const auto* row) {
        return stateOf(row) != RewardStateType::Received && row->Point <= PlayState::GetAvailableStarCount();
    });
}

int GetKeepGoingContributionPoint() {
    const auto* row = Table::GuildContribution.TryGetGuildContributionById(EnumText(GuildDeed::KeepGoing));
    return row ? row->Point : 0;
}

int GetGuildKeepGoingPoint() {
    return UserData::GetGuildId().empty() ? 0 : GetKeepGoingContributionPoint();
}
}
