/*
 * Tells buff items from other rewards and joins lists of reward lines.
 */
#include "userdata/RewardInfo.h"
#include "tables/Item.h"

bool RewardInfo::IsBuffItem() const {
    // The item table is asked only for lines of type Item; other types, and ids that it does not
    // find, end up as false.
    const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
    return item && item->Type == ItemType::Buff;
}

void Append(RewardLines& lines, const RewardLines& more) {
    // The two lists must be different objects, since a vector may not insert a range of its own
    // elements.
    lines.insert(lines.end(), more.begin(), more.end());
}
