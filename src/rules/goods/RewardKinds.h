// Rewards that belong to higher themes: friends and their charms, profiles, passes. Each theme says at program start
// how its kind is given, and whether the player has it:
//
//     static const RewardKind profiles(DataGroupType::Profile, …, HasProfile);
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/RewardInfo.h"
#include <optional>

namespace Table {
struct tb_Item;
}

struct RewardKind {
    // Adds what the player got to the lines.
    using Give = void (*)(int id, int count, MorvLogType logType, LogKey key, RewardLines& granted);
    using Has = bool (*)(int id, int count);
    RewardKind(DataGroupType type, Give give, Has has);
    static const RewardKind* Find(DataGroupType type);

    DataGroupType type;
    Give give;
    Has has;
};

// The same for items.
struct ItemKind {
    using Give = void (*)(const Table::tb_Item& item, int count, MorvLogType logType, RewardLines& granted);
    // A step of RewardManager::ApplyItem: returns by how much the amount changed. Nullopt: the change is refused.
    using Change = std::optional<int> (*)(const Table::tb_Item& item, int amount, MorvLogType logType, LogKey key);
    ItemKind(ItemType type, Give give, Change change);
    static const ItemKind* Find(ItemType type);

    ItemType type;
    Give give;
    Change change;
};
