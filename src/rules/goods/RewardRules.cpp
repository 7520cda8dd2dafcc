#include "rules/goods/RewardRules.h"
#include "engine/base/Random.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SyncDataServerReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SyncDataStarAdventure.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "userdata/SyncDataBaseData.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"
#include <numeric>

namespace GameUtil {
namespace {
using UserData::SyncDataQuest, UserData::SyncDataServerReward, UserData::SyncDataStarAdventure;

int Add(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) + b, INT32_MIN, INT32_MAX));
}

// ---- Merging ----

using MergeKey = std::pair<int64_t, int64_t>;

std::optional<MergeKey> GetMergeKey(const RewardInfo& line) { // none: a buff that does not exist
    constexpr int64_t ReplacedPiece = 10'000'000'000;
    if (line.isBuffItem()) {
        const auto* buff = Table::Buff.TryGetBuffById(line.id);
        return buff ? std::optional(MergeKey(0, buff->ItemId)) : std::nullopt;
    }
    if (line.isReplacedPiece) return MergeKey(line.id + ReplacedPiece, line.ReplacedId);
    return MergeKey(int64_t(line.type), line.id);
}

RewardInfo CopyOf(const RewardInfo& line) {
    RewardInfo copy{line.type, line.id, line.count, line.choice};
    if (!line.isReplacedPiece) return copy;
    copy.isReplacedPiece = true;
    copy.displayCount = line.displayCount;
    copy.ReplacedId = line.ReplacedId;
    return copy;
}

void MergeInto(RewardInfo& merged, const RewardInfo& line) {
    if (line.isBuffItem()) { // its minutes are a part of its id
        merged.id += Table::Buff.TryGetBuffById(line.id)->Minute;
        return;
    }
    merged.count = Add(merged.count, line.count);
    if (line.isReplacedPiece) merged.displayCount = Add(merged.displayCount, line.displayCount);
}

// ---- Claims ----

// A chain stands at one step: only that one can be claimed, once it is reached.
bool IsQuestClaimable(int questId) {
    const auto* row = Table::Quest.TryGetActiveQuestById(questId);
    const auto* progress = row ? SyncDataQuest::GetSyncDataQuest(*row) : nullptr;
    return progress && progress->questId == questId && progress->state == RewardStateType::Achieved;
}

bool IsTimeAttackWon(int questId) {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    if (!row || row->QuestCategoryType != QuestCategoryType::PassTime) return false;
    const auto* progress = SyncDataQuest::GetSyncDataQuest(*row);
    return progress && IsWithinTimeLimit(progress->time, progress->atime);
}

void LogServerReward(morvLogType logType, const RewardLines& lines, int sub1, int sub2) {
    ClientLogManager::WriteRewardInfoLog(sub2, sub1, FormatItemRewardsText(lines), logType);
}
}

RewardLines MergeRewardList(const RewardLines& lines) {
    RewardLines merged;
    std::map<MergeKey, size_t> places;
    for (const RewardInfo& line : lines) {
        const auto key = GetMergeKey(line);
        if (!key) continue;
        const auto [place, isNew] = places.emplace(*key, merged.size());
        if (isNew)
            merged.push_back(CopyOf(line));
        else
            MergeInto(merged[place->second], line);
    }
    return merged;
}

std::optional<std::vector<RewardTriple>> ExpandPackageReward(DataGroupType type, int id, int count) {
    std::vector<RewardTriple> contents;
    if (!IsPackageItemReward(type, id)) return {{{type, id, count}}};
    const auto* group = Table::ItemPackage.TryGetPackageGroupById(id);
    if (!group) return {};
    for (int rowId : group->RowIds)
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(rowId))
            contents.push_back({row->DataGroupType, row->ItemId, row->ItemCount});
    return contents;
}

std::optional<RewardLines> ExpandPackageRewardLines(DataGroupType type, int id, int count, morvLogType logType) {
    const auto contents = ExpandPackageReward(type, id, count);
    if (!contents) return {};
    RewardLines lines;
    for (const RewardTriple& each : *contents) lines.push_back({each.type, each.id, each.count, 0, logType});
    return lines;
}

// ---- Kinds ----

bool IsCharacterPartReward(DataGroupType type, int id) {
    if (type == DataGroupType::Characterpart) return true;
    if (type != DataGroupType::Item) return false;
    const ItemType item = GetItemType(id);
    return item == ItemType::ChoiceCharacterpart || item == ItemType::GradeChoiceCharacterpart ||
           item == ItemType::RandomCharacterpart || item == ItemType::GradeRandomCharacterpart;
}

bool IsSpecialRewardKind(DataGroupType type, int id) {
    if (type == DataGroupType::Character || type == DataGroupType::Profile) return true;
    if (IsCharacterPartReward(type, id) || IsPackageItemReward(type, id)) return true;
    const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
    return item && item->IsBoxItem;
}

bool IsPackageItemReward(DataGroupType type, int id) {
    return type == DataGroupType::Item && GetItemType(id) == ItemType::Package;
}

bool IsRewardTargetDefined(DataGroupType type, int id) {
    switch (type) {
    case DataGroupType::Character:
    case DataGroupType::Characterpart: return Table::Character.TryGetActiveCharacterById(id);
    case DataGroupType::Item: return Table::Item.TryGetItemById(id);
    case DataGroupType::Profile: return Table::Profile.TryGetActiveProfileById(id);
    default: return false;
    }
}

// ---- Items ----

int GetItemMaxCount(const Table::tb_Item* row) {
    return row && row->MaxCount > 0 ? row->MaxCount : 2'100'000'000;
}
ItemType GetItemType(int itemId) {
    const auto* row = Table::Item.TryGetItemById(itemId);
    return row ? row->Type : ItemType::None;
}
int GetItemCountOrZero(int itemId) {
    return itemId == 0 ? 0 : RewardManager::GetCount(itemId);
}

int SumRewardItemCount(const RewardLines& lines, int itemId) {
    int sum = 0;
    for (const RewardInfo& line : lines)
        if (line.type == DataGroupType::Item && line.id == itemId) sum = Add(sum, line.count);
    return sum;
}
int SumRewardGold(const RewardLines& lines) {
    return SumRewardItemCount(lines, FixedItemId::Gold);
}
int SumRewardDiamond(const RewardLines& lines) {
    return SumRewardItemCount(lines, FixedItemId::Diamond);
}

ShopGoodsType GetGoodsTypeOfItem(int itemId) {
    switch (itemId) {
    case FixedItemId::Gold: return ShopGoodsType::Gold;
    case FixedItemId::Skinpart: return ShopGoodsType::Skinpart;
    case FixedItemId::Diamond: return ShopGoodsType::Diamond;
    case FixedItemId::Qelcoin: return ShopGoodsType::Passcoin;
    case FixedItemId::EventCoin: return ShopGoodsType::Eventcoin;
    default: return ShopGoodsType::None;
    }
}
int GetItemIdOfGoodsType(ShopGoodsType goods) {
    switch (goods) {
    case ShopGoodsType::Diamond: return FixedItemId::Diamond;
    case ShopGoodsType::Gold: return FixedItemId::Gold;
    case ShopGoodsType::Skinpart: return FixedItemId::Skinpart;
    case ShopGoodsType::Passcoin: return FixedItemId::Qelcoin;
    case ShopGoodsType::Eventcoin: return FixedItemId::EventCoin;
    default: return 0;
    }
}
int NormalizeEventCoinId(int itemId) {
    return GetItemType(itemId) == ItemType::Eventcoin ? FixedItemId::EventCoin : itemId;
}
bool IsGoodsItemId(int itemId) {
    return (itemId >= FixedItemId::Gold && itemId <= FixedItemId::Qelcoin) ||
           (itemId >= FixedItemId::FreeGold && itemId <= FixedItemId::Star);
}

int RollCharacterPartGrade(const Table::tb_Item& row) {
    const bool rollsGrade =
        row.Type == ItemType::GradeChoiceCharacterpart || row.Type == ItemType::GradeRandomCharacterpart;
    if (!rollsGrade || row.SpecialInfo.empty()) return 0;
    const auto weights = ParseIntArray(row.SpecialInfo);
    if (weights.size() != Table::Grade.GetRows().Size()) {
        DebugLog::LogError(
            fmt::format("item {} has {} weights for {} grades", row.Id, weights.size(), Table::Grade.GetRows().Size()));
        return 0;
    }
    const float drawn = Random::Range(0.0f, float(std::accumulate(weights.begin(), weights.end(), 0)));
    float sum = 0;
    for (size_t i = 0; i < weights.size(); ++i)
        if ((sum += float(weights[i])) >= drawn) return int(i) + 1;
    return 0;
}
int RollSkinpartGrade(int itemId) {
    const auto* row = itemId == FixedItemId::Skinpart ? Table::Item.TryGetItemById(itemId) : nullptr;
    return row ? RollCharacterPartGrade(*row) : 0;
}

// ---- Claims ----

std::optional<RewardLines> ClaimReward(int id, int key, DataGroupType type, int rewardId, int count,
                                       morvLogType logType, int choice, int sub1, int sub2, rewardTableType tableType) {
    if (IsRewardReceived(logType, id, sub1, sub2)) return {};
    RewardLines lines;
    const auto grant = [&](rewardTableType table, int tableId) {
        const auto context = ClientLogManager::CreateLogContext(logType, table, tableId);
        const RewardLines granted = RewardManager::GiveReward(type, rewardId, count, logType, context.Key, choice);
        lines.insert(lines.end(), granted.begin(), granted.end());
    };
    const bool isStored = UserData::Transaction([&] {
        grant(tableType, tableType == rewardTableType::None ? 0 : key);
        if (logType == morvLogType::PassQuestReward && IsTimeAttackWon(id)) grant(rewardTableType::None, 0);
        MarkRewardReceived(logType, key, id, lines, sub1, sub2);
    });
    return isStored ? std::optional(lines) : std::nullopt;
}

bool IsRewardReceived(morvLogType logType, int id, int sub1, int sub2) {
    using Server = SyncDataServerReward;
    constexpr auto Received = RewardStateType::Received;
    switch (logType) {
    case morvLogType::AchieveReward:
    case morvLogType::PassQuestReward: return !IsQuestClaimable(id);
    case morvLogType::StarAdventureReward:
        return SyncDataStarAdventure::CheckAbleReceiveReward(id) != RewardStateType::Achieved;
    case morvLogType::CollectionReward: return UserData::SyncDataBaseData::CheckCollectionRewarded(id);

    case morvLogType::GuildContributionReward: return Server::GetContributionRewardedFlag(id);
    case morvLogType::IngameClearTowerBonus: return Server::CheckFloorRewardReceived(sub1, sub2) == Received;
    case morvLogType::GuildOccupyItemFoothold: return Server::CheckOccupyItemRewardReceived(sub1, sub2) == Received;
    case morvLogType::WeeklyAttendReward: return Server::CheckWeeklyAttendReceived(sub1, sub2) == Received;
    case morvLogType::MonthlyAttendReward:
    case morvLogType::MonthlyAttendBonusReward: return Server::CheckMonthlyAttendReceived(sub1, sub2) == Received;
    // The number is the mark: without one the reward could be claimed for ever.
    case morvLogType::PrereserveReward: return sub1 < 1 || Server::CheckPreReserveReceived() == Received;
    case morvLogType::PlayReward1: return sub1 < 1 || Server::CheckPlayReceived() == Received;
    case morvLogType::PlayReward2: return sub1 < 1 || Server::CheckPlayReceived2() == Received;
    case morvLogType::AccountLoginReward: return sub2 < 1 || Server::CheckLoginReceived() == Received;

    case morvLogType::PassFreeReward:
        return !ServerData::HasEnoughPassPoints(logType, sub2) || ServerData::IsPassRewardReceived(sub2, false);
    case morvLogType::PassPaidReward:
        return !ServerData::IsHeldPassPurchased() || !ServerData::HasEnoughPassPoints(logType, sub2) ||
               ServerData::IsPassRewardReceived(sub2, true);
    case morvLogType::PassRepeatReward: return ServerData::GetRepeatRewardCount() == 0;
    default: return false;
    }
}

void MarkRewardReceived(morvLogType logType, int key, int id, const RewardLines& lines, int sub1, int sub2) {
    using Server = SyncDataServerReward;
    switch (logType) {
    case morvLogType::AchieveReward:
    case morvLogType::PassQuestReward: SyncDataQuest::ReceiveQuestReward(id, lines); break;
    case morvLogType::StarAdventureReward:
        SyncDataStarAdventure::SetRewarded(key, logType, ClientLogManager::CreateLogContext(logType).Key);
        break;
    case morvLogType::CollectionReward: UserData::SyncDataBaseData::SetCollectionRewarded(id); break;

    case morvLogType::GuildContributionReward: Server::SetGuildContributionReward(id); break;
    case morvLogType::IngameClearTowerBonus: Server::SetGuildFloorReward(sub1, sub2); break;
    case morvLogType::GuildOccupyItemFoothold: Server::SetGuildOccupyItemReward(sub1, sub2); break;
    case morvLogType::WeeklyAttendReward: Server::SetWeeklyAttendReward(sub1, sub2); break;
    case morvLogType::MonthlyAttendReward:
    case morvLogType::MonthlyAttendBonusReward: Server::SetMonthlyAttendReward(sub1, sub2); break;
    case morvLogType::PrereserveReward:
        if (Server::SetPreReserveReward(sub1)) LogServerReward(logType, lines, sub1, sub2);
        break;
    case morvLogType::PlayReward1:
        if (Server::SetPlayReward(sub1)) LogServerReward(logType, lines, sub1, sub2);
        break;
    case morvLogType::PlayReward2:
        if (Server::SetPlayReward2(sub1)) LogServerReward(logType, lines, sub1, sub2);
        break;
    case morvLogType::AccountLoginReward: Server::SetLoginReward(sub2); break;

    case morvLogType::PassFreeReward: ServerData::MarkPassRewardReceived(sub2, false, lines); break;
    case morvLogType::PassPaidReward: ServerData::MarkPassRewardReceived(sub2, true, lines); break;
    case morvLogType::PassRepeatReward: ServerData::MarkPassRewardReceived(0, true, lines); break;
    default: break;
    }
}
}
