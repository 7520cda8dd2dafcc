/*
 * Gives access to the player's single records and keeps their copies in memory in step with the
 * database. RowCache objects add themselves to one list, through which they are loaded, forgotten
 * or read again together. Setters change the record in memory and then save it. When the outermost
 * Transaction() fails, the caches are read anew so that memory matches the file again; when it
 * succeeds, the notices queued by WhenStored() run.
 */
#include "userdata/UserData.h"
#include "engine/device/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "userdata/LogD.h"
#include "userdata/RowCache.h"
#include "userdata/SavedBlock.h"
#include "util/GameIds.h"

namespace UserData {
namespace {
SingleRow<AccountDB> account;
SingleRow<MoneyDB> money;
SingleRow<StageDB> stage;
SingleRow<PlayDB> play;
SingleRow<EtcDB> etc;
SingleRow<WishLampDB> wishLamp;
SingleRow<WishLampServerDB> wishLampServer;
std::vector<std::function<void()>> notices; // They wait for the end of the transaction.

// A function-local static, so the list exists when the first RowCache constructor asks for it;
// globals of different source files are built in no fixed order.
std::vector<RowCache*>& AllCaches() {
    static std::vector<RowCache*> caches;
    return caches;
}

void Notify(const std::function<void()>& notice) {
    Guarded(nullptr, "UserData::WhenStored", notice); // A screen's error is none of the player's state.
}

template <class... Tables> void EmptyTables() {
    (Database().CreateTable<Tables>(), ...); // One that wasn't used yet is no error.
    (DeleteAllRecords<Tables>(), ...);
}
}

RowCache::RowCache() {
    // The pointer stays in the list for good, so a cache has to live as long as these calls are
    // used.
    AllCaches().push_back(this);
}

// What can't be read now is read at its next use.
void RowCache::CallAll(std::string_view what, void (RowCache::*call)()) {
    for (RowCache* cache : AllCaches()) Guarded(nullptr, what, [&] { (cache->*call)(); });
}

void RowCache::LoadAll() {
    CallAll("loading the player's rows", &RowCache::LoadAtStart);
}

void RowCache::ForgetAll() {
    for (RowCache* cache : AllCaches()) cache->Forget();
}

void RowCache::ReadAllAnew() {
    ForgetAll();
    CallAll("reading the player's rows anew", &RowCache::ReadAnew);
}

void RowCache::ReadAllAnewSoon() {
    static bool isPosted = false;
    // The old value comes back, so the first request goes on and those after it return until the
    // posted reading is done.
    if (std::exchange(isPosted, true)) return;
    Frame::Post([] {
        ReadAllAnew();
        isPosted = false; // Only now: what fails while reading would ask for the next reading, for ever.
    });
}

// ---- Set-up ----

LocalDatabase& Database() {
    static LocalDatabase database;
    return database;
}

void OpenDatabase(const std::filesystem::path& folder) {
    // Forget first: rows read from a file opened before must not pass for rows of this one.
    RowCache::ForgetAll();
    Database().Open((folder.empty() ? Application::DataFolder() : folder) / "player.db");
}

void CreateLogTables() {
    Database().CreateTable<LogDB>();
    Database().CreateTable<LogD>();
}

void LoadSavedData() {
    RowCache::LoadAll();
    LoadSavedBlocks();
}

bool ResetAll() {
    const bool isDone = Transaction([] {
        EmptyTables<AccountDB, LogDB, MoneyDB, StageDB, SyncEventDB, SyncDataDB, WishLampDB, EtcDB, ServerEventDB,
                    ReddotDB, ZoneFieldUserDB, LogD, WishLampServerDB>();
    });
    // A failed outermost transaction has already read the caches anew, so only success needs it
    // here.
    if (isDone) RowCache::ReadAllAnew();
    return isDone;
}

bool Transaction(const std::function<void()>& action) {
    // Asked before the transaction begins, as the answer would be true inside it. An inner call
    // returns early and leaves its notices queued, since the outer one can still fail.
    const bool isOutermost = !Database().InTransaction();
    const bool isDone = Database().Transaction(action);
    if (!isOutermost) return isDone;
    // Empties the queue before any notice runs, so one that starts a transaction of its own
    // doesn't run these again. After a failure they are dropped unrun.
    const auto held = std::exchange(notices, {});
    if (isDone)
        std::ranges::for_each(held, Notify);
    else
        RowCache::ReadAllAnew();
    return isDone;
}

void WhenStored(std::function<void()> notice) {
    if (Database().InTransaction())
        notices.push_back(std::move(notice));
    else
        Notify(notice);
}

// ---- Single records ----

AccountDB& GetAccountDB() {
    return account.Get();
}
MoneyDB& GetMoneyDB() {
    return money.Get();
}
StageDB& GetStageDB() {
    return stage.Get();
}
PlayDB& GetPlayDB() {
    return play.Get();
}
EtcDB& GetEtcDB() {
    return etc.Get();
}
WishLampDB& GetWishLampDB() {
    return wishLamp.Get();
}
WishLampServerDB& GetWishLampServerDB() {
    return wishLampServer.Get();
}

std::optional<PlayDB> ReadPlayDB() {
    // Goes past the cached record behind GetPlayDB(), so a change not yet saved isn't in it; the
    // result is a copy.
    const auto rows = QueryTable<PlayDB>();
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

bool IsNightMode() {
    return GetEtcDB().NightMode;
}
void SetNightMode(bool on) {
    GetEtcDB().NightMode = on;
    SaveRecord(GetEtcDB());
}

int GetWishLampZoneId() {
    return GetWishLampDB().ZoneId;
}
void SetWishLampZoneId(int zoneId) {
    GetWishLampDB().ZoneId = zoneId;
    SaveRecord(GetWishLampDB());
}

void ClearRunningEventInfo() {
    SetRunningEventInfo(Texts::DefaultText);
}

int GetPaidGold() {
    return GetMoneyDB().Gold;
}
int GetPaidDiamond() {
    return GetMoneyDB().Diamond;
}
void SetPaidGold(int amount) {
    GetMoneyDB().Gold = amount;
    // Has to come before the save, or the stored row would keep the old counter.
    GetMoneyDB().AddId();
    SaveRecord(GetMoneyDB());
}
void SetPaidDiamond(int amount) {
    GetMoneyDB().Diamond = amount;
    GetMoneyDB().AddId();
    SaveRecord(GetMoneyDB());
}

int GetMainCharacterId() {
    return GetAccountDB().MainCharacter;
}

int GetLastClearedStageId() {
    // With a highest stage of 12 this is 11; with 1 it is 0.
    return GetMaxStageId() - 1;
}

std::string GetDeviceId() {
    return Application::DeviceId();
}
}
