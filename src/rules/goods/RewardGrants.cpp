/*
 * Grants rewards and returns the lines of what was given. GiveReward runs a grant as one
 * transaction: RewardKind serves the kinds it knows, and GrantItem sends plain amounts to AddItem
 * and buffs to GrantBuff. A package leads to GrantPackageRows, which calls GiveReward again for
 * each of its rows, so packages can hold packages. The lines of all levels end up in one list.
 */
#include "rules/goods/RewardGrants.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardKinds.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "userdata/UserData.h"

namespace RewardManager {
namespace {
class PackageDepth { // A package that holds itself must not hang the game.
public:
    PackageDepth() { ++depth_; }
    ~PackageDepth() { --depth_; }
    // Five packages inside one another are still granted; the sixth level gives nothing.
    bool IsTooDeep() const { return depth_ > 5; }

private:
    // Shared by all objects, since each nested call of GrantPackageRows makes its own.
    inline static int depth_ = 0;
};

void GrantPackage(int packageId, MorvLogType logType, LogKey key, RewardLines& granted) {
    if (const auto* group = Table::ItemPackage.TryGetPackageGroupById(packageId))
        Append(granted, GrantPackageRows(group->PickRowIds(), logType, key));
}

void GrantItem(const Table::tb_Item& item, int count, MorvLogType logType, LogKey key, RewardLines& granted) {
    using enum ItemType;
    switch (item.Type) {
    case Gold:
    case Heart:
    case Starter:
    case Ingame:
    case ChoiceCharacterpart:
    case Diamond:
    case Skinpart:
    case Passcoin:
    case TowerTicket:
    case Oheart:
    case GradeChoiceCharacterpart:
    case OccupyDefence:
    case OccupyBomb:
    case OccupyRandomget:
    case OccupyArrow:
    case Nheart:
    case Eventcoin:
    case Dice:
    case DicePoint:
    case DessertIngredient:
        // If AddItem refuses, there is no line. Otherwise the line carries the count asked for,
        // even if a limit let less through.
        if (AddItem(item.Id, count, logType, key)) granted.push_back({DataGroupType::Item, item.Id, count, 0, logType});
        break;
    case Package: GrantPackage(item.Id, logType, key, granted); break;
    case Buff: GrantBuff(item.Id, count, logType, &granted, key); break;
    default: // The others are given by their themes, or used as they are got.
        // A type without a kind gives nothing and leaves no line.
        if (const auto* kind = ItemKind::Find(item.Type)) kind->give(item, count, logType, granted);
    }
}
}

RewardLines GiveReward(DataGroupType type, int id, int count, MorvLogType logType, LogKey key, int /*choice*/) {
    RewardLines granted;
    // The rows of a package run inside the transaction of the package itself.
    const bool isStored = UserData::Transaction([&] {
        if (const auto* kind = RewardKind::Find(type)) kind->give(id, count, logType, key, granted);
        const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
        if (item) GrantItem(*item, count, logType, key, granted);
    });
    // The list was filled before it was known whether the change could be stored, so on failure it
    // must not be returned.
    if (!isStored) return {};
    // Once set, the flag stays set; a later grant that gives nothing doesn't clear it.
    PendingRewards::WasAnyGranted |= !granted.empty();
    return granted;
}

RewardLines GrantPackageRows(const std::vector<int>& rowIds, MorvLogType logType, LogKey key) {
    const PackageDepth depth;
    if (depth.IsTooDeep()) {
        Log::Error("the package entries {} lead back to their own package", fmt::join(rowIds, ", "));
        return {};
    }
    // The key may be used up already: logs never decide about goods.
    const auto context = ClientLogManager::TakeLogContext(key).value_or(LogCounterSet{LogKey::None, logType});
    RewardLines granted;
    // Each row gets the cause under a key of its own, because the first log line would use up a
    // shared one. Ids without a row are skipped.
    for (int id : rowIds)
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(id))
            Append(granted, GiveReward(row->DataGroupType, row->ItemId, row->ItemCount, logType,
                                       ClientLogManager::CopyLogContext(context).key));
    return granted;
}

// A type without a kind counts as not owned.
bool HasReward(DataGroupType type, int id, int count) {
    if (type == DataGroupType::Item) return HasItem(id, count);
    if (const auto* kind = RewardKind::Find(type)) return kind->has(id, count);
    Log::Error("nobody owns rewards of the group {}", EnumText(type));
    return false;
}

bool IsPackageReward(const PMReward& reward) {
    return Rewards::IsPackageItem(DataGroupType(reward.type()), reward.id());
}
}
