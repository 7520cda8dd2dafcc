// The hub of the player's state: every part of the game reads and changes it here, and each change is stored at once.
// Records load on first use. The blocks of progress have headers of their own (see SavedBlock.h).
#pragma once
#include "engine/base/ForEach.h"
#include "userdata/LocalDatabase.h"
#include "userdata/Records.h"

namespace UserData {
// ---- Set-up, in this order at start ----

void OpenDatabase(const std::filesystem::path& folder = {}); // The app's own folder if empty.
void CreateLogTables();
void LoadSavedData(); // All rows and blocks, once the tables are loaded.
bool ResetAll();      // A new player: deletes all rows, and forgets what was read, in one transaction.

// ---- Rows of any table ----

LocalDatabase& Database();
template <class R> std::vector<R> QueryTable() {
    return Database().QueryTable<R>();
}
template <class R> int CountRows() {
    return Database().CountRows<R>();
}
template <class R> bool InsertRecord(const R& record) {
    return Database().InsertRow(record);
}
template <class R> bool UpdateRecord(const R& record) {
    return Database().UpdateRow(record);
}
template <class R> bool SaveRecord(const R& record) { // Updates its row, or inserts it where that was lost.
    return Database().SaveRow(record);
}
template <class R> bool DeleteRecord(const R& record) {
    return Database().Delete(record);
}
template <class R> bool DeleteRecordList(const std::vector<R>& records) {
    return Database().DeleteList(records);
}
template <class R> bool DeleteAllRecords() {
    return Database().DeleteAll<R>();
}

// For changes that belong together, such as granting a reward and marking it as received: all are stored, or none.
// False if none were: then all records, blocks and counters have been read again.
bool Transaction(const std::function<void()>& action);

// Calls this once the change before it is stored: at once, or when the outermost transaction has ended. If that fails,
// it is never called.
void WhenStored(std::function<void()> notice);

// ---- Single records ----

AccountDB& GetAccountDB();
MoneyDB& GetMoneyDB();
StageDB& GetStageDB();
PlayDB& GetPlayDB();
EtcDB& GetEtcDB();
WishLampDB& GetWishLampDB();
WishLampServerDB& GetWishLampServerDB();
std::optional<PlayDB> ReadPlayDB(); // As the file has it now. Empty if it has none.

template <class T> T ValueOf(const T& column) {
    return column;
}
inline std::string ValueOf(const std::optional<std::string>& column) { // A new record has no such text yet.
    return column.value_or("");
}

// GetHeart, SetHeart and their like, one pair a column. A setter stores the record at once; those of counted columns
// advance its change counter first.
#define READ_COLUMN(Record, Column)                                                                                    \
    inline auto Get##Column() {                                                                                        \
        return ValueOf(Get##Record().Column);                                                                          \
    }
#define COLUMN(Record, Column)                                                                                         \
    READ_COLUMN(Record, Column)                                                                                        \
    inline void Set##Column(decltype(Record::Column) value) {                                                          \
        Get##Record().Column = std::move(value);                                                                       \
        SaveRecord(Get##Record());                                                                                     \
    }
#define COUNTED_COLUMN(Record, Column)                                                                                 \
    READ_COLUMN(Record, Column)                                                                                        \
    inline void Set##Column(decltype(Record::Column) value) {                                                          \
        Get##Record().Column = std::move(value);                                                                       \
        Get##Record().AddId();                                                                                         \
        SaveRecord(Get##Record());                                                                                     \
    }

FOR_EACH(COUNTED_COLUMN, AccountDB, AccountId, Nickname)
FOR_EACH(COLUMN, AccountDB, EventNum, ChangeDataNum, Version, StarCount, HeartHelper, ProfileId, FrameId, UsedStarCount,
         TowerTicket, TowerUpdateTime, PassUniqueId, PassCoin, PassTime, WishCount, Oheart, OheartUpdateTime, LogSeq,
         LeagueUniqueId, LeagueJoinTime, LeagueScore, DailyQuestLastTime, WeeklyQuestId, ContinueClear,
         MaxContinueClear, PassCoinBase, ContinueFailure, NightClearCount, LeagueContinueClear, LeagueClearCount,
         MaxLeagueContinueClear, TowerTicketBuyTime, TowerTicketBuyCount, ContinueFailureNight, ContinueFailureTower,
         ContinueFailureOccupy, ContinueFailureLeague, PaidTowerTicket, PaidOheart, SyncNo, EventCoin, ConquestPoint,
         NightContinueClear, MaxNightContinueClear, BackId, PlayCountLeague, TimeAttackQuestId, TimeAttackQuestCount,
         ZentilScore)
FOR_EACH(READ_COLUMN, AccountDB, CreateDate, GuildId, GuildName, GuildEmblem, Nation, ZqAccount, InappPurchaseCount,
         InappPurchaseTime, Latency)
FOR_EACH(COUNTED_COLUMN, MoneyDB, SkinPart, Heart, HeartRemoveTick, NHeart, NHeartRemoveTick, FreeDiamond, FreeGold)
FOR_EACH(COUNTED_COLUMN, StageDB, CurrentStageId, MaxStageId)
FOR_EACH(COLUMN, EtcDB, AccountNo, CollectionRedDot, FinalFreeGold, FinalPaidGold, FinalFreeDia, FinalPaidDia,
         IngameStartLog, LeagueCharacterSkinId, NightCharacterSkinId, NormalCharacterSkinId, OccupyCharacterSkinId,
         NotificationCheckData, PassTrialCharacterReddot, Locale, RunningEventInfo)
FOR_EACH(READ_COLUMN, EtcDB, RestrictionShop, TowerCharacterSkinId)
#undef COUNTED_COLUMN
#undef COLUMN
#undef READ_COLUMN

// The part that was bought. Together with the part that was won: RewardManager::GetGold, GetDiamond.
int GetPaidGold();
int GetPaidDiamond();
void SetPaidGold(int amount);
void SetPaidDiamond(int amount);

bool IsNightMode();
void SetNightMode(bool on);
int GetWishLampZoneId();
void SetWishLampZoneId(int zoneId);
void ClearRunningEventInfo();

int GetMainCharacterId();
int GetLastClearedStageId();
std::string GetDeviceId();
}
