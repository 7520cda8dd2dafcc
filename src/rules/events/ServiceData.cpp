/*
 * Brings the service's view of the player into local rows: account, money and stage progress, the
 * wish lamp, and the server events with their saved blocks. Messages are copied into records field
 * by field, corrected where the two differ, and saved. A server event is stored by its key first
 * and gets its timer; then the block that holds the player's score for it is created or brought up
 * to date. Stage clears reach these blocks later, by way of the stored events that are running.
 */
#include "rules/events/ServiceData.h"
#include "engine/base/JsonRecord.h"
#include "protocol/PCommon.pb.h"
#include "protocol/PEventModel.pb.h"
#include "protocol/Protocol.h"
#include "protocol/SharedFields.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/KeyedRecords.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/PlayState.h"
#include "tables/Content.h"
#include "userdata/RowCache.h"
#include "util/LocalPrefs.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

namespace UserData {
namespace {
// One event for each key, so a later run takes the place of the earlier one.
RowMap<&ServerEventDB::Key> serverEvents;

// Far from where adding to them would overflow.
void LimitAmounts(AccountDB& account, MoneyDB& money, StageDB& stage) {
    // Two amounts at this limit add up to 2,000,000,000, which still fits into an int. Negative
    // amounts become 0.
    constexpr int Highest = 1'000'000'000;
    for (int* amount : {&money.Gold,
                        &money.FreeGold,
                        &money.Diamond,
                        &money.FreeDiamond,
                        &money.SkinPart,
                        &money.Heart,
                        &money.NHeart,
                        &stage.MaxStageId,
                        &stage.CurrentStageId,
                        &account.StarCount,
                        &account.UsedStarCount,
                        &account.TowerTicket,
                        &account.PaidTowerTicket,
                        &account.Oheart,
                        &account.PaidOheart,
                        &account.PassCoin,
                        &account.EventCoin,
                        &account.ConquestPoint,
                        &account.WishCount,
                        &account.ContinueClear,
                        &account.MaxContinueClear,
                        &account.NightContinueClear,
                        &account.MaxNightContinueClear,
                        &account.LeagueContinueClear,
                        &account.LeagueClearCount,
                        &account.NightClearCount,
                        &account.PlayCountLeague})
        *amount = std::clamp(*amount, 0, Highest);
}
}

void ApplyUserGameData(const PMUserGameData& data) {
    // The records start out fresh, not as copies of the current rows. What the message does not
    // bring falls back to its default, so a value known only on the device has to be carried over
    // by hand before the rows are replaced.
    AccountDB account;
    MoneyDB money;
    StageDB stage;
    Protocol::CopyFields(data, account);
    Protocol::CopyFields(data, money);
    Protocol::CopyFields(data, stage);
    // The rows hold these two times as ticks, so they need a conversion that the copy of the
    // fields does not make.
    money.HeartRemoveTick = Protocol::ToTicks(data.heartremovetime());
    money.NHeartRemoveTick = Protocol::ToTicks(data.nheartremovetime());
    LimitAmounts(account, money, stage);
    account.MaxLeagueContinueClear = GetAccountDB().MaxLeagueContinueClear; // the service does not know it

    // One transaction for the three rows, as they describe the same moment. What is derived from
    // them is loaded again only if it succeeds.
    const bool isDone = Transaction([&] {
        GetAccountDB() = account;
        GetMoneyDB() = money;
        GetStageDB() = stage;
        SaveRecord(account);
        SaveRecord(money);
        SaveRecord(stage);
    });
    if (!isDone || !RewardManager::IsReady()) return; // before that, readers of the rows will see the change anyway
    RewardManager::LoadCounts();
    PlayState::Init();
}

// ---- Wish lamp ----

std::vector<WishLampCharacterInfo> ReadWishLampCharacters(const PMWishLamp& lamp) {
    std::vector<WishLampCharacterInfo> characters;
    for (const PMWishLampCharacter& message : lamp.characters()) {
        WishLampCharacterInfo& character = characters.emplace_back();
        Protocol::CopyFields(message, character);
        // The skins are a list of their own in each character and are copied apart from the plain
        // fields.
        character.skins.assign(message.skins().begin(), message.skins().end());
    }
    return characters;
}

void WriteWishLampCharacters(const std::vector<WishLampCharacterInfo>& characters, PMWishLamp& lamp) {
    for (const WishLampCharacterInfo& character : characters) {
        PMWishLampCharacter& message = *lamp.add_characters();
        Protocol::CopyFields(character, message);
        message.mutable_skins()->Add(character.skins.begin(), character.skins.end());
    }
}

// The lamp is a single row, so its list of characters is kept there as JSON text.
// GetWishLampServerState reads it back.
std::string BuildWishLampCharactersJson(const PMWishLamp& lamp) {
    return ToJson(WishLampCharacterInfos{ReadWishLampCharacters(lamp)});
}

void SetWishLampServerState(const PMWishLamp& lamp) {
    WishLampServerDB& record = GetWishLampServerDB();
    // The team is kept across the copy: whatever the message holds, it does not change the team in
    // the row.
    const int teamId = record.teamId;
    Protocol::CopyFields(lamp, record);
    record.teamId = teamId;
    record.characters = BuildWishLampCharactersJson(lamp);
    SaveRecord(record);
}

std::unique_ptr<PMWishLamp> GetWishLampServerState() {
    const WishLampServerDB& record = GetWishLampServerDB();
    // If the stored text can't be read, the caller gets null and not a lamp that lacks its
    // characters.
    const auto infos = TryFromJson<WishLampCharacterInfos>(record.characters);
    if (!infos) return nullptr;
    auto lamp = std::make_unique<PMWishLamp>();
    Protocol::CopyFields(record, *lamp);
    WriteWishLampCharacters(infos->list, *lamp);
    return lamp;
}

void ClearWishLampServerState() {
    WishLampServerDB& record = GetWishLampServerDB();
    // The new record is complete before it is assigned, so the old teamId can still be read here.
    // All other fields return to their defaults.
    record = {.teamId = record.teamId};
    SaveRecord(record);
}

// The levels are matched by character id, not by their order in the message. With 11, 12 and 13 in
// the slots, a message that holds only 13 at level 5 gives the levels 0, 0 and 5.
void SetWishLampProgress(const PMWishLamp& lamp) {
    WishLampDB& record = GetWishLampDB();
    record.ProgressZoneId = lamp.zoneid();
    record.ProgressStartTime = lamp.starttime();
    record.ProgressEndTime = lamp.endtime();
    // Cleared first, or a character that is absent from this message would keep the level of an
    // earlier one.
    record.ProgressCharacterLevel0 = record.ProgressCharacterLevel1 = record.ProgressCharacterLevel2 = 0;
    for (const PMWishLampCharacter& character : lamp.characters()) {
        if (character.id() == record.CharacterId0)
            record.ProgressCharacterLevel0 = character.level();
        else if (character.id() == record.CharacterId1)
            record.ProgressCharacterLevel1 = character.level();
        else if (character.id() == record.CharacterId2)
            record.ProgressCharacterLevel2 = character.level();
    }
    SaveRecord(record);
}

// An empty message resets the zone, the times and the three levels, while the characters chosen
// for the slots stay.
void ClearWishLampProgress() {
    SetWishLampProgress({});
}

// Slots count from 0 to 2; for others nothing is changed or saved.
void SetWishLampCharacter(int slot, int characterId) {
    WishLampDB& record = GetWishLampDB();
    int* const slots[] = {&record.CharacterId0, &record.CharacterId1, &record.CharacterId2};
    if (slot < 0 || slot >= std::ssize(slots)) return;
    *slots[slot] = characterId;
    SaveRecord(record);
}

// ---- Server events ----

namespace {
// The timer bears the event's key as its name and runs to the close time, which is a separate
// field from the end time used by IsRunning.
void StartTimer(const ServerEventDB& event) {
    TimerManager::SetTimer(std::to_string(event.Key), event.CloseTime);
}

// The end is excluded here, unlike in GetActiveServerEventDB: with an EndTime of 200, an event at
// 200 is still active but no longer running.
bool IsRunning(const ServerEventDB& event) {
    const int64_t now = TimeStamp::GetServerNow();
    return event.StartTime <= now && now < event.EndTime;
}

// None for a content that the table lacks, so such an event matches none of the types that the
// callers look for.
EventType GetEventType(const ServerEventDB& event) {
    const auto* content = Table::Content.TryGetContentById(event.ContentId);
    return content ? content->EventType : EventType::None;
}

SavedEvent* FindEventBlock(const ServerEventDB& event) {
    // The cast is not checked at run time. It relies on the keys of GetEventBlockKey being used
    // for blocks of events alone.
    return static_cast<SavedEvent*>(GetSavedBlock(GetEventBlockKey(event)));
}

void RenewReddot(reddotType type) {
    RemoveReddot(type, 0);
    AddReddot(type, 0);
}

// These two contents are news to the player once a run, also on a device that has lost its database.
void AnnounceShops(const ServerEventDB& event) {
    const auto content = ServerEventKind(event.ContentId);
    // Any other id counts as a new run. After run 7 was seen, storing run 7 again changes nothing,
    // while run 8 brings the red dot back.
    if (content == ServerEventKind::StepReward && LocalPrefs::GetStepRewardSeenId() != event.UniqueId) {
        RenewReddot(reddotType::Stepreward);
        LocalPrefs::SetStepRewardFlag(false);
        LocalPrefs::SetStepRewardSeenId(event.UniqueId);
    }
    if (content == ServerEventKind::EventShop && LocalPrefs::GetEventShopSeenId() != event.UniqueId) {
        RenewReddot(reddotType::Eventshop);
        LocalPrefs::SetEventShopSeenId(event.UniqueId);
    }
}
}

const std::map<int64_t, ServerEventDB>& GetServerEvents() {
    return serverEvents.All();
}

void LoadServerEvents() {
    serverEvents.Load();
    // Timers are not part of the rows, so they are started anew for all loaded events.
    StartServerEventTimers();
}

const ServerEventDB* GetServerEventDB(int64_t key) {
    return serverEvents.Find(key);
}

const ServerEventDB* GetActiveServerEventDB(int64_t key) {
    const auto* event = GetServerEventDB(key);
    const int64_t now = TimeStamp::GetServerNow();
    return event && event->StartTime <= now && now <= event->EndTime ? event : nullptr;
}

ServerEventDB ServerEventFromMessage(const PMServerEvent& message) {
    ServerEventDB event;
    Protocol::CopyFields(message, event);
    // The id has different names in the message and in the record, so it is set by hand.
    event.UniqueId = message.id();
    return event;
}

const ServerEventDB* StoreServerEvent(const PMServerEvent& message) {
    const ServerEventDB event = ServerEventFromMessage(message);
    const auto* stored = GetServerEventDB(event.Key);
    const bool isFromFuture =
        stored && int64_t(stored->StartTime) > TimeStamp::GetServerNow(); // the clock was ahead once
    // With run 7 stored, run 6 is refused, while 7 and 8 are saved; the same run is let through
    // because its times may have changed. If the stored run has not begun yet, run 6 is accepted
    // too.
    if (stored && event.UniqueId < stored->UniqueId && !isFromFuture) return nullptr;
    serverEvents.Save(event);
    StartTimer(event);
    AnnounceShops(event);
    // Looked up again, since the local event ends with this function.
    return GetServerEventDB(event.Key);
}

void ApplyServerEvent(const PMServerEvent& message) {
    const auto* event = StoreServerEvent(message);
    if (!event || GetEventBlockKey(*event) == 0) return;
    auto* block = FindEventBlock(*event);
    if (!block) return CreateEventBlock(*event);
    // The block still belongs to another run, so it is handed the whole event. For the same run
    // only the two times below are touched, and the player's score stays.
    if (block->id != event->UniqueId) return block->UpdateEventInfo(*event);
    // The service may send the same event many times; without a change there is nothing to write.
    if (block->endTime == event->EndTime && block->closeTime == event->CloseTime) return;
    block->endTime = event->EndTime;
    block->closeTime = event->CloseTime;
    block->UpdateDataToDB();
}

// The pointers lead to the stored events themselves, not to copies, so don't keep them beyond a
// change of the events.
std::vector<const ServerEventDB*> GetRunningPeriodShopEvents() {
    std::vector<const ServerEventDB*> events;
    for (const auto& [key, event] : GetServerEvents())
        if (IsRunning(event) && GetEventType(event) == EventType::PeriodShop) events.push_back(&event);
    return events;
}

void StartServerEventTimers() {
    for (const auto& [key, event] : GetServerEvents()) StartTimer(event);
}

// ---- Their blocks ----

int64_t GetEventBlockKey(const ServerEventDB& event) {
    const syncDataType kind = ServerEvents::GetSyncKindOfContent(event.ContentId);
    // The run is not part of the key: all runs of a content share one block. That is why
    // ApplyServerEvent compares the block's id with the UniqueId.
    return kind == syncDataType::None ? 0 : MakeSyncKey(kind, event.ContentId);
}

namespace {
// Begins like any later run: with a block that has none yet.
template <class Block> void Begin(const ServerEventDB& event) {
    // The first record carries nothing but the content. The run's id and times arrive through
    // UpdateEventInfo, the same way as when ApplyServerEvent meets a new run.
    Create<Block>(ServerEventDB{.ContentId = event.ContentId}).UpdateEventInfo(event);
}
}

void CreateEventBlock(const ServerEventDB& event) {
    Transaction([&] {
        // Chosen by the same kind that GetEventBlockKey puts into the key, so the two must agree
        // on which contents have a block.
        switch (ServerEvents::GetSyncKindOfContent(event.ContentId)) {
        case syncDataType::Rankevent: return Begin<SavedRankEvent>(event);
        case syncDataType::Passevent: return Begin<SavedPassEvent>(event);
        case syncDataType::CompanyPoint: return Begin<SavedGuildEvent>(event);
        default: return;
        }
    });
}

// An event without a block takes no score, and the caller is not told.
void AddEventScore(const ServerEventDB& event, int score, int stage) {
    if (auto* block = FindEventBlock(event)) block->AddScore(score, stage, event);
}

void AddClearEventScores(IngameType type, int stage) {
    for (const auto& [key, event] : GetServerEvents()) {
        if (!IsRunning(event)) continue;
        const EventType eventType = GetEventType(event);
        // A clear in the league adds 1 to running events of all four types below; a clear
        // elsewhere adds 1 only to the rush and race events.
        const bool isOfAllStages = eventType == EventType::RankRushEvent || eventType == EventType::RankRaceEvent;
        const bool isOfLeague = eventType == EventType::AllClearRank || eventType == EventType::AllClearDaily;
        if (isOfAllStages || (isOfLeague && type == IngameType::League)) AddEventScore(event, 1, stage);
    }
}

namespace {
// Who reaches a grade has reached those below it too.
void ReportLeagueGrade(QuestConditionType grade) {
    // Platinum, for example, reports Platinum and Gold, and Gold reports itself alone. The last
    // check takes every grade but None for Gold or better, so a lower grade would need its own
    // case.
    QuestProgressUpdater::Batch batch;
    if (grade == QuestConditionType::LeagueGradeDia) batch.emplace_back(QuestConditionType::LeagueGradeDia, 1);
    if (grade == QuestConditionType::LeagueGradeDia || grade == QuestConditionType::LeagueGradePlatinum)
        batch.emplace_back(QuestConditionType::LeagueGradePlatinum, 1);
    if (grade != QuestConditionType::None) batch.emplace_back(QuestConditionType::LeagueGradeGold, 1);
    if (!batch.empty()) QuestProgressUpdater::ApplyQuestUpdates(batch);
}
}

bool JoinRankEvent(int leagueUniqueId, int64_t key, const std::string& rankKey, int lastTime) {
    const auto* event = GetServerEventDB(key);
    // A block of another kind gives null here, so only rank events can be joined.
    auto* block = event ? dynamic_cast<SavedRankEvent*>(FindEventBlock(*event)) : nullptr;
    if (!block) return false;
    if (key != int(ServerEventKind::AllClearRank)) {
        block->Join(rankKey, lastTime);
        // The block has joined in either case: false here does not mean that the join failed.
        return key == int(ServerEventKind::BlockMaking);
    }
    // The block and the account both record this join, so they are changed in one transaction,
    // whose success is the result.
    return Transaction([&] {
        block->Join(rankKey, lastTime);
        AccountDB& account = GetAccountDB();
        account.LeagueUniqueId = leagueUniqueId;
        account.LeagueJoinTime = TimeStamp::GetServerNow();
        // Joining already counts as a score of 1, in the account as well as in the block.
        account.LeagueScore = 1;
        SaveRecord(account);
        block->score1 = 1;
        block->UpdateDataToDB();
        // Comes last, so that the grade is read from the block after the join and the first score.
        ReportLeagueGrade(block->GetLeagueGradeQuestConditionType());
    });
}
}
