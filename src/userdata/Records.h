// The rows of the player's local database: one table a class, one column a described member, in this order.
// The first is the primary key.
#pragma once
#include "engine/base/Reflect.h"

struct AccountDB {
    int FixedIndex = 0; // Never changes: the table holds the one row.
    int64_t Id = 0;     // Counts some of the changes.
    std::string AccountId, Language, Nickname;
    int CreateDate = 0;
    int EventNum = 1;
    int MainCharacter = 0;
    int ChangeDataNum = 0; // The last data change of the service that was taken.
    int Version = 0;       // The layout of the local data.
    int StarCount = 0;
    std::string HeartHelper;
    int ProfileId = 0, FrameId = 0;
    int UsedStarCount = 0;
    int TowerTicket = 3, TowerUpdateTime = 0;
    std::string GuildId;
    int PassUniqueId = 0, PassCoin = 0, PassTime = 0; // The bought pass.
    int WishCount = 0;
    int Oheart = 5, OheartUpdateTime = 0; // Hearts for occupy play.
    std::string GuildName;
    int GuildEmblem = 0;
    int64_t LogSeq = 0;
    int LeagueUniqueId = 0, LeagueJoinTime = 0, LeagueScore = 0;
    int DailyQuestLastTime = 0, WeeklyQuestId = 0; // The last resets of the pass quests.
    int ContinueClear = 0, MaxContinueClear = 0;
    int PassCoinBase = 0;
    int ContinueFailure = 0;
    int NightClearCount = 0;
    int LeagueContinueClear = 0, LeagueClearCount = 0, MaxLeagueContinueClear = 0;
    int TowerTicketBuyTime = 0, TowerTicketBuyCount = 0;
    int ContinueFailureNight = 0, ContinueFailureTower = 0, ContinueFailureOccupy = 0, ContinueFailureLeague = 0;
    std::string Nation, ZqAccount;
    int InappPurchaseCount = 0;
    int PaidTowerTicket = 0, PaidOheart = 0;
    int SyncNo = 0;
    int EventCoin = 0, ConquestPoint = 0;
    int Latency = 0;
    int NightContinueClear = 0, MaxNightContinueClear = 0;
    int BackId = 0;
    int InappPurchaseTime = 0;
    int PlayCountLeague = 0;
    int TimeAttackQuestId = 0, TimeAttackQuestCount = 0;
    int ZentilScore = 0; // The sum over all friends.

    void AddId() { Id = Id < 100'000'000 ? Id + 1 : 0; }

    DESCRIBE_RECORD(AccountDB, void, FixedIndex, Id, AccountId, Language, Nickname, CreateDate, EventNum, MainCharacter,
                    ChangeDataNum, Version, StarCount, HeartHelper, ProfileId, FrameId, UsedStarCount, TowerTicket,
                    TowerUpdateTime, GuildId, PassUniqueId, PassCoin, PassTime, WishCount, Oheart, OheartUpdateTime,
                    GuildName, GuildEmblem, LogSeq, LeagueUniqueId, LeagueJoinTime, LeagueScore, DailyQuestLastTime,
                    WeeklyQuestId, ContinueClear, MaxContinueClear, PassCoinBase, ContinueFailure, NightClearCount,
                    LeagueContinueClear, LeagueClearCount, MaxLeagueContinueClear, TowerTicketBuyTime,
                    TowerTicketBuyCount, ContinueFailureNight, ContinueFailureTower, ContinueFailureOccupy,
                    ContinueFailureLeague, Nation, ZqAccount, InappPurchaseCount, PaidTowerTicket, PaidOheart, SyncNo,
                    EventCoin, ConquestPoint, Latency, NightContinueClear, MaxNightContinueClear, BackId,
                    InappPurchaseTime, PlayCountLeague, TimeAttackQuestId, TimeAttackQuestCount, ZentilScore)
};

struct MoneyDB {
    int FixedIndex = 0;        // Never changes: the table holds the one row.
    int64_t Id = 0;            // Counts the changes.
    int Gold = 0, Diamond = 0; // Bought with money.
    int SkinPart = 0;
    int Heart = 5;
    int64_t HeartRemoveTick = 0; // The start of the running refill; 0: full.
    int NHeart = 5;
    int64_t NHeartRemoveTick = 0;
    int FreeDiamond = 0, FreeGold = 0;

    void AddId() { Id = Id < 10'000 ? Id + 1 : 0; }

    DESCRIBE_RECORD(MoneyDB, void, FixedIndex, Id, Gold, Diamond, SkinPart, Heart, HeartRemoveTick, NHeart,
                    NHeartRemoveTick, FreeDiamond, FreeGold)
};

// Purchases that were paid elsewhere and have been delivered.
struct DeliveredPurchaseDB {
    std::string OrderId;
    int Time = 0;
    DESCRIBE_RECORD(DeliveredPurchaseDB, void, OrderId, Time)
};

struct StageDB {
    int FixedIndex = 0; // Never changes: the table holds the one row.
    int64_t Id = 0;     // Counts the changes.
    int LogNum = 1;
    int CurrentStageId = 1, MaxStageId = 1;

    void AddId() { Id = Id < 10'000 ? Id + 1 : 0; }

    DESCRIBE_RECORD(StageDB, void, FixedIndex, Id, LogNum, CurrentStageId, MaxStageId)
};

// The stage play being entered.
struct PlayDB {
    int Id = 1; // Never changes: the table holds the one row.
    int StageId = 0;
    int StartTurn = 0, StartHeart = 0, StartDia = 0;
    int StageScore = 0, StageGold = 0, StageDia = 0, StageResult = 0, StageOID = 0;

    DESCRIBE_RECORD(PlayDB, void, Id, StageId, StartTurn, StartHeart, StartDia, StageScore, StageGold, StageDia,
                    StageResult, StageOID)
};

// Settings and marks of this device.
struct EtcDB {
    int Id = 0; // Never changes: the table holds the one row.
    std::optional<std::string> IngameStartLog;
    int TowerCharacterSkinId = 0;
    std::optional<std::string> Locale; // The language code last applied.
    int NightCharacterSkinId = 0;
    bool NightMode = false;
    int LeagueCharacterSkinId = 0, OccupyCharacterSkinId = 0;
    int GuildRedDot = 0;
    std::optional<std::string> AccountNo;
    bool PushLocalNormal = true, PushLocalGuild = true;
    int RestrictionLeague = 0, RestrictionTower = 0;
    int ValidationStartTime = 0, ValidationEndTime = 0, ValidationAlert = 0;
    std::optional<std::string> LocalPushJsonData;
    bool RestrictionShop = false;
    int CollectionRedDot = 0, PassTrialCharacterReddot = 0;
    bool EntryRejection = false;
    std::string NotificationCheckData;
    std::string RunningEventInfo;
    int NormalCharacterSkinId = 0;
    int FinalFreeGold = 0, FinalPaidGold = 0, FinalFreeDia = 0, FinalPaidDia = 0;

    DESCRIBE_RECORD(EtcDB, void, Id, IngameStartLog, TowerCharacterSkinId, Locale, NightCharacterSkinId, NightMode,
                    LeagueCharacterSkinId, OccupyCharacterSkinId, GuildRedDot, AccountNo, PushLocalNormal,
                    PushLocalGuild, RestrictionLeague, RestrictionTower, ValidationStartTime, ValidationEndTime,
                    ValidationAlert, LocalPushJsonData, RestrictionShop, CollectionRedDot, PassTrialCharacterReddot,
                    EntryRejection, NotificationCheckData, RunningEventInfo, NormalCharacterSkinId, FinalFreeGold,
                    FinalPaidGold, FinalFreeDia, FinalPaidDia)
};

// The wish lamp in progress.
struct WishLampDB {
    int Id = 0; // Never changes: the table holds the one row.
    int ZoneId = 0;
    int CharacterId0 = 0, CharacterId1 = 0, CharacterId2 = 0;
    int ProgressZoneId = 0;
    int ProgressCharacterLevel0 = 0, ProgressCharacterLevel1 = 0, ProgressCharacterLevel2 = 0;
    int ProgressStartTime = 0, ProgressEndTime = 0;

    DESCRIBE_RECORD(WishLampDB, void, Id, ZoneId, CharacterId0, CharacterId1, CharacterId2, ProgressZoneId,
                    ProgressCharacterLevel0, ProgressCharacterLevel1, ProgressCharacterLevel2, ProgressStartTime,
                    ProgressEndTime)
};

// The wish lamp as the service knows it.
struct WishLampServerDB {
    int teamId = 1; // Never changes: the table holds the one row.
    int zoneId = 0;
    int startTime = 0, endTime = 0;
    std::string characters; // A WishLampCharacterInfos as JSON.
    int areaStarCount = 0;
    bool rewarded = false, direct = false;
    int wishNo = 0;

    DESCRIBE_RECORD(WishLampServerDB, void, teamId, zoneId, startTime, endTime, characters, areaStarCount, rewarded,
                    direct, wishNo)
};

// A synchronised block.
struct SyncDataDB {
    int64_t Key = 0;
    int ClientSeq = 0, ServerSeq = 0;
    std::string Info; // The block as JSON.

    DESCRIBE_RECORD(SyncDataDB, void, Key, ClientSeq, ServerSeq, Info)
};

// An entry of the event log.
struct SyncEventDB {
    int EventNo = 0;
    int Type = 0;
    std::string Info;
    int64_t Time = 0;

    DESCRIBE_RECORD(SyncEventDB, void, EventNo, Type, Info, Time)
};

struct ReddotDB {
    int64_t Key = 0;
    int type = 0, id = 0;

    DESCRIBE_RECORD(ReddotDB, void, Key, type, id)
};

struct ServerEventDB {
    int64_t Key = 0;
    int ContentId = 0, UniqueId = 0;
    uint32_t StartTime = 0, EndTime = 0;
    int Group = 0;
    uint32_t CloseTime = 0, QuestFinishTime = 0, ShopFinishTime = 0;

    DESCRIBE_RECORD(ServerEventDB, void, Key, ContentId, UniqueId, StartTime, EndTime, Group, CloseTime,
                    QuestFinishTime, ShopFinishTime)
};

struct ZoneFieldUserDB {
    int64_t Id = 0;
    std::string Info;

    DESCRIBE_RECORD(ZoneFieldUserDB, void, Id, Info)
};

struct ZoneNpcDB {
    int64_t Id = 0;
    std::string Info;

    DESCRIBE_RECORD(ZoneNpcDB, void, Id, Info)
};

struct FriendDB {
    int StageId = 0;
    int CharacterId = 0;

    DESCRIBE_RECORD(FriendDB, void, StageId, CharacterId)
};

// The name of a table, as the file itself lists them.
struct Datatbl_name {
    std::string tbl_name;
    DESCRIBE_RECORD(Datatbl_name, void, tbl_name)
};

struct LogDB {
    int64_t Id = 0;
    std::optional<std::string> index, Data;

    DESCRIBE_RECORD(LogDB, void, Id, index, Data)
};
