// Contents that the game service can open for a time, and its places in the event hub.
#pragma once
#include "engine/base/Reflect.h"

// The numbers are the service's.
enum class ServerEventKind {
    // ToKind also returns it for a hub type that has no row in its table, such as None. Check for
    // it before using the result as a content.
    All = 0,
    Pass = 1,
    UserRank = 101,
    StarRank = 102,
    NightRank = 103,
    UserLeagueRank = 104,
    ZentilRank = 105,
    GuildRank = 201,
    GuildLevelRank = 202,
    OccupyRank = 203,
    GuildTower = 310,
    GuildOccupy = 311,
    GuildConquest = 312,
    AllClearRank = 401, // The league.
    AllClearDaily = 402,
    GuildContribution = 703,
    AttendW = 1000,
    AttendM = 1001,
    GatherDia = 1002, // The piggy bank.
    Coffee = 1003,
    PreReserve = 1004,
    Experiment = 1005,
    PrivateConClear = 1006,
    GetSkin = 1007,
    BlockMaking = 1008,
    // Three contents have nearly the same name: PlayReward1 is 1009, PlayReward2 is 1010 and
    // PlayReward is 1013. They have separate places in the hub.
    PlayReward1 = 1009,
    PlayReward2 = 1010,
    EventShop = 1011,
    ExperimentNight = 1012,
    PlayReward = 1013,
    StepReward = 1014,
    MaintenanceReward = 1015,
    RunningRank = 1016,
    DessertCafe = 1017,
    Dice = 1018,
    Waffle = 1019,
    PeriodShop = 2001,
    BonusShop = 2002
};
// Lists the names only; the numbers stay in the enum. A content added above has to be added here
// as well.
DESCRIBE_ENUM(ServerEventKind, All, Pass, UserRank, StarRank, NightRank, UserLeagueRank, ZentilRank, GuildRank,
              GuildLevelRank, OccupyRank, GuildTower, GuildOccupy, GuildConquest, AllClearRank, AllClearDaily,
              GuildContribution, AttendW, AttendM, GatherDia, Coffee, PreReserve, Experiment, PrivateConClear, GetSkin,
              BlockMaking, PlayReward1, PlayReward2, EventShop, ExperimentNight, PlayReward, StepReward,
              MaintenanceReward, RunningRank, DessertCafe, Dice, Waffle, PeriodShop, BonusShop)

enum class EventHubType {
    // ToHubType returns it for a content without a place in the hub, for example Dice or
    // PeriodShop. Unlike the contents, these entries are numbered by position, so one inserted in
    // the middle moves those after it.
    None,
    MonthlyAttendance,
    WeeklyAttendance,
    Coffee,
    PreReserve,
    Experiment,
    ExperimentNight,
    GetSkin,
    BlockMaking,
    PlayReward_1,
    MarketReward,
    PlayReward,
    MaintenanceReward
};
DESCRIBE_ENUM(EventHubType, None, MonthlyAttendance, WeeklyAttendance, Coffee, PreReserve, Experiment, ExperimentNight,
              GetSkin, BlockMaking, PlayReward_1, MarketReward, PlayReward, MaintenanceReward)

namespace ServerEvents {
ServerEventKind ToKind(EventHubType type);
EventHubType ToHubType(ServerEventKind content);
}
