// Notifications of the device.
#pragma once
#include "tables/Table.h"

// Max is the default of a row, so one that names no category lands in neither the normal nor the
// guild list.
enum class PushCategory : int { Normal, Guild, Max };
DESCRIBE_ENUM(PushCategory, Normal, Guild, Max)
enum class PushNotificationType : int {
    None = 0,
    HeartFull = 1,
    NHeartFull = 2,
    WishLampEnd = 3,
    GuildHeartRequest = 1000,
    GuildTowerTicketFull = 1001,
    GuildOccupyTicketFull = 1002,
    ReturnReward_72 = 2000,
    ReturnReward_168 = 2001,
    ReturnReward_360 = 2002,
    RankSumTimeOccupy = 3000,
    GuildOccupyUnderAttack = 3001
};
DESCRIBE_ENUM(PushNotificationType, None, HeartFull, NHeartFull, WishLampEnd, GuildHeartRequest, GuildTowerTicketFull,
              GuildOccupyTicketFull, ReturnReward_72, ReturnReward_168, ReturnReward_360, RankSumTimeOccupy,
              GuildOccupyUnderAttack)

namespace Table {
struct tb_Push {
    int Id = 0;
    int PushType = 0; // Only those of 0 are listed.
    ::PushCategory PushCategory = ::PushCategory::Max;
    PushNotificationType NotificationType = PushNotificationType::None;
    std::string PushTitleLocale, PushDescLocale;
    bool IsAd = false, IsActive = false;
    COLUMNS(tb_Push, Id, PushType, PushCategory, NotificationType, PushTitleLocale, PushDescLocale, IsAd, IsActive)
};

struct PushTable : TableOf<&tb_Push::Id> {
    // Holds inactive rows too, unlike the two lists below, so whoever walks it must check
    // IsActive.
    RowList Pushes;
    RowList NormalPushes, GuildPushes; // Active ones.

    // Searches the whole table, so it also finds the rows that PostLoad leaves out of the lists.
    const tb_Push* TryGetPushById(int id) const { return Find(id); }
    const RowList& GetPushes() const { return Pushes; }
    // The first match in the order of Pushes wins. Null for None, and when the matching rows are
    // inactive or have a PushType other than 0.
    const tb_Push* TryGetPushByNotificationType(PushNotificationType type) const; // An active one.
    void PostLoad() override;
};
extern PushTable Push;
}
