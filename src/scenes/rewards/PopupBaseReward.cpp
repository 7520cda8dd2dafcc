/*
 * Turns a finished zone or a single item into reward lines and hands them to the inherited popup
 * together with the id of the box. The zone is kept aside, since ShowState puts it into the title
 * later.
 */
#include "scenes/rewards/PopupBaseReward.h"
#include "scenes/rewards/Names.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Say.h"

DESCRIBED(PopupBaseReward)

void PopupBaseReward::SetupWithRewards(RewardKind kind, int boxItemId, const RewardLines& rewards,
                                       std::string_view zone) {
    // Kinds other than ZoneClear store an empty zone, so ShowState leaves their title as Setup
    // made it.
    zone_ = kind == RewardKind::ZoneClear ? zone : std::string_view();
    Setup(ResultText::Title, rewards, boxItemId, true);
}

void PopupBaseReward::ShowState() {
    if (!zone_.empty()) SetTitle(Say(ResultText::ZoneTitle, Say(zone_)));
}

void PopupBaseReward::SetupWithItem(RewardKind kind, int itemId, int count, std::string_view zone) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    const bool isPackage = item && item->Type == ItemType::Package;
    const auto* package = isPackage ? Table::ItemPackage.TryGetPackageGroupById(itemId) : nullptr;
    RewardLines lines;
    // A package is not listed itself but replaced by its rows; if its group is not found, the list
    // stays empty.
    if (!isPackage) lines.push_back({DataGroupType::Item, itemId, count});
    for (const int id : package ? package->PickRowIds() : std::vector<int>())
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(id))
            lines.push_back({row->DataGroupType, row->ItemId, row->ItemCount});
    SetupWithRewards(kind, itemId, lines, zone);
}
