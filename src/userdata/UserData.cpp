#include "userdata/UserData.h"
#include "engine/device/Application.h"
#include "engine/scene/Guard.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SyncDataCharacter.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/RewardManager.h"
#include "rules/KeyedRecords.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/LogD.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/PlayState.h"
#include "userdata/RowCache.h"
#include "userdata/SyncDataBaseData.h"
#include "util/GameUtil.h"

namespace UserData {
namespace {
SingleRow<AccountDB> account;
SingleRow<MoneyDB> money;
SingleRow<StageDB> stage;
SingleRow<PlayDB> play;
SingleRow<EtcDB> etc;
SingleRow<WishLampDB> wishLamp;
SingleRow<WishLampServerDB> wishLampServer;
std::vector<std::function<void()>> notices; // of changes that are not stored yet

std::vector<RowCache*>& AllCaches() {
    static std::vector<RowCache*> caches;
    return caches;
}

void ForgetAll() {
    RowCache::ForgetAll();
    ClearPendingChoices();
}

void Notify(const std::function<void()>& notice) {
    Guarded(nullptr, "UserData::WhenStored", notice); // a screen's error is none of the player's state
}

void ReadAllAnew() {
    ForgetAll();
    if (!RewardManager::IsReady()) return;
    RewardManager::LoadCounts();
    RewardManager::CreateBoosterSlots();
    PlayState::ReadAnew();
}

template <class... Tables> void EmptyTables() {
    (Database().CreateTable<Tables>(), ...); // one that nobody has used yet is no error
    (DeleteAllRecords<Tables>(), ...);
}
}

RowCache::RowCache() {
    AllCaches().push_back(this);
}

void RowCache::ForgetAll() {
    for (RowCache* cache : AllCaches()) cache->Forget();
}

// ---- Set-up ----

LocalDatabase& Database() {
    static LocalDatabase database;
    return database;
}

void OpenDatabase(const std::filesystem::path& folder) {
    ForgetAll();
    Database().Open((folder.empty() ? Application::DataFolder() : folder) / "player.db");
}

void CreateLogTables() {
    Database().CreateTable<LogDB>();
    Database().CreateTable<LogD>();
}

void LoadSyncData() {
    LoadSyncEventRows();
    LoadSyncBlocks();
}

bool ResetAll() {
    const bool isDone = Transaction([] {
        EmptyTables<AccountDB, LogDB, MoneyDB, StageDB, SyncEventDB, SyncDataDB, WishLampDB, EtcDB, ServerEventDB,
                    ReddotDB, ZoneFieldUserDB, LogD, WishLampServerDB>();
    });
    if (!isDone) return false;
    ReadAllAnew();
    RewardManager::ResetBoosterSlotStates();
    return true;
}

bool Transaction(const std::function<void()>& action) {
    const bool isOutermost = !Database().InTransaction();
    const bool isDone = Database().Transaction(action);
    if (!isOutermost) return isDone;
    const auto held = std::exchange(notices, {});
    if (isDone)
        std::ranges::for_each(held, Notify);
    else
        ReadAllAnew();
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
    SetRunningEventInfo(GameUtil::DefaultText);
}

int GetMainCharacterId() {
    return GetAccountDB().MainCharacter;
}

void SetMainCharacter(int characterId) {
    const auto* chosen = SyncDataCharacter::GetSyncDataCharacter(characterId);
    if (!chosen) return;
    const int previousId = GetMainCharacterId();
    GetAccountDB().MainCharacter = characterId;
    SaveRecord(GetAccountDB());

    const auto* previous = SyncDataCharacter::GetSyncDataCharacter(previousId);
    if (previousId == characterId || !previous || previous == chosen) return; // a skin has the block of its character
    ClientLogManager::WriteCharacterChoiceLog(previousId, previous->level, characterId,
                                              GameUtil::GetBaseCharacterGrade(characterId), chosen->level);
}

void ResetMainCharacter() {
    GetAccountDB().MainCharacter = GameUtil::DefaultCharacterId;
    SaveRecord(GetAccountDB());
}

int GetMaxStageIdMinusOne() {
    return GetMaxStageId() - 1;
}

std::string GetDeviceId() {
    return Application::DeviceId();
}

// ---- Values of the base data block ----

int GetGuildExperience() {
    return SyncDataBaseData::GetSyncDataBaseData().guildExperience;
}
void SetGuildExperience(int value) {
    SyncDataBaseData::SetGuildExperience(value);
}

std::string GetShopJson() {
    return SyncDataBaseData::GetShopJson();
}
void SetShopJson(const std::string& json) {
    SyncDataBaseData::SetShopJson(json);
}

int GetFirstKeepgoingStage() {
    return SyncDataBaseData::GetSyncDataBaseData().firstKeepGoingStage;
}
void SetFirstKeepgoingStage(int stage) {
    if (GetFirstKeepgoingStage() != 0) return;
    SyncDataBaseData::SetFirstKeepgoingStage(stage);
    IngamePlayStats::SetFirstKeepgoingFlag();
}

int GetFirstHeartBuyStage() {
    return SyncDataBaseData::GetSyncDataBaseData().firstHeartBuyStage;
}
void SetFirstHeartBuyStage(int stage) {
    if (GetFirstHeartBuyStage() == 0) SyncDataBaseData::SetFirstHeartBuyStage(stage);
}
}
