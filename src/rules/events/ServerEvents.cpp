/*
 * Keeps the announced server events, one a key, and leads from them to the player's blocks. Store
 * takes in a message, refuses older runs, sets the timer for the close and announces shops; Load
 * brings back the saved events and their timers. Scores and joins go the other way: an event's
 * content gives the key of its block, and the block does the counting. Store doesn't start the run
 * in that block.
 */
#include "rules/events/ServerEvents.h"
#include "protocol/PCommon.pb.h"
#include "protocol/PEventModel.pb.h"
#include "protocol/Protocol.h"
#include "protocol/SharedFields.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/log/QuestEvents.h"
#include "tables/Content.h"
#include "userdata/Reddots.h"
#include "userdata/RowCache.h"
#include "util/LocalPrefs.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

namespace ServerEvents {
using namespace UserData;

namespace {
RowMap<&ServerEventDB::Key> serverEvents;

void StartTimer(const ServerEventDB& event) {
    // The name comes from the key, not the run, so the next run of a content sets the timer of the
    // same name. It is set to the close, which can differ from the end.
    TimerManager::SetTimer(std::to_string(event.Key), event.CloseTime);
}

bool IsRunning(const ServerEventDB& event) {
    const int64_t now = TimeStamp::GetServerNow();
    // The end is excluded: a run from 100 to 200 is on at 199 and over at 200.
    return event.StartTime <= now && now < event.EndTime;
}

EventType GetEventType(const ServerEventDB& event) {
    const auto* content = Table::Content.TryGetContentById(event.ContentId);
    return content ? content->EventType : EventType::None;
}

void RenewReddot(ReddotType type) {
    RemoveReddot(type, 0);
    AddReddot(type, 0);
}

// These two contents are news to the player once a run, also on a device that has lost its database.
void AnnounceShops(const ServerEventDB& event) {
    const auto content = ServerEventKind(event.ContentId);
    const int run = event.UniqueId;
    if (content == ServerEventKind::StepReward && LocalPrefs::GetStepRewardSeenId() != run) {
        RenewReddot(ReddotType::Stepreward);
        // The run is noted as seen once the data is stored; until then the same message would
        // renew the reddot. The lambda copies the id, as the event may be gone when it runs.
        WhenStored([run] {
            LocalPrefs::SetStepRewardFlag(false);
            LocalPrefs::SetStepRewardSeenId(run);
        });
    }
    if (content == ServerEventKind::EventShop && LocalPrefs::GetEventShopSeenId() != run) {
        RenewReddot(ReddotType::Eventshop);
        WhenStored([run] { LocalPrefs::SetEventShopSeenId(run); });
    }
}
}

const std::map<int64_t, ServerEventDB>& GetAll() {
    return serverEvents.All();
}

void Load() {
    serverEvents.Load();
    StartTimers();
}

const ServerEventDB* Get(int64_t key) {
    return serverEvents.Find(key);
}

const ServerEventDB* GetRunning(int64_t key) {
    const auto* event = Get(key);
    return event && IsRunning(*event) ? event : nullptr;
}

const ServerEventDB* GetActive(int64_t key) {
    const auto* event = Get(key);
    const int64_t now = TimeStamp::GetServerNow();
    // Here the end is included: at 200 a run from 100 to 200 is still active, though GetRunning
    // gives null.
    return event && event->StartTime <= now && now <= event->EndTime ? event : nullptr;
}

ServerEventDB FromMessage(const PMServerEvent& message) {
    ServerEventDB event;
    Protocol::CopyFields(message, event);
    // The message names this field differently, so it is set by hand after the copying.
    event.UniqueId = message.id();
    return event;
}

const ServerEventDB* Store(const PMServerEvent& message) {
    const ServerEventDB event = FromMessage(message);
    const auto* stored = Get(event.Key);
    // The clock was ahead once.
    const bool isFromFuture = stored && int64_t(stored->StartTime) > TimeStamp::GetServerNow();
    // With run 12 stored, run 11 is refused, unless 12 starts after the present time; then 11
    // replaces it. The same id passes, so that changed dates of a run get through.
    if (stored && event.UniqueId < stored->UniqueId && !isFromFuture) return nullptr;
    serverEvents.Save(event);
    StartTimer(event);
    AnnounceShops(event);
    // Looked up again, so that the caller gets the stored entry and not the local copy.
    return Get(event.Key);
}

std::vector<const ServerEventDB*> GetRunningPeriodShops() {
    std::vector<const ServerEventDB*> events;
    for (const auto& [key, event] : GetAll())
        if (IsRunning(event) && GetEventType(event) == EventType::PeriodShop) events.push_back(&event);
    return events;
}

void StartTimers() {
    for (const auto& [key, event] : GetAll()) StartTimer(event);
}

// ---- Their blocks ----

int64_t GetBlockKey(const ServerEventDB& event) {
    const SyncDataType kind = GetSyncKindOfContent(event.ContentId);
    // 0 stands for a content that has no block.
    return kind == SyncDataType::None ? 0 : MakeSyncKey(kind, event.ContentId);
}

SavedEvent* FindEventBlock(const ServerEventDB& event) {
    // The cast is unchecked: the sync kinds given for contents must be those of classes derived
    // from SavedEvent.
    return static_cast<SavedEvent*>(GetSavedBlock(GetBlockKey(event)));
}

void AddScore(const ServerEventDB& event, int score, int stage) {
    if (auto* block = FindEventBlock(event)) block->AddScore(score, stage, event);
}

void AddClearScores(IngameType type, int stage) {
    for (const auto& [key, event] : GetAll()) {
        if (!IsRunning(event)) continue;
        const EventType eventType = GetEventType(event);
        const bool isOfAllStages = eventType == EventType::RankRushEvent || eventType == EventType::RankRaceEvent;
        const bool isOfLeague = eventType == EventType::AllClearRank || eventType == EventType::AllClearDaily;
        // A clear is worth one point. The rush and race rankings count it in whatever mode it was
        // made, the two league types just in League.
        if (isOfAllStages || (isOfLeague && type == IngameType::League)) AddScore(event, 1, stage);
    }
}

namespace {
// A player who reaches a grade has reached those below it too.
void ReportLeagueGrade(QuestConditionType grade) {
    // Diamond reports three conditions, platinum two and gold one; None leaves the batch empty and
    // reports nothing.
    QuestProgressUpdater::Batch batch;
    if (grade == QuestConditionType::LeagueGradeDia) batch.emplace_back(QuestConditionType::LeagueGradeDia, 1);
    if (grade == QuestConditionType::LeagueGradeDia || grade == QuestConditionType::LeagueGradePlatinum)
        batch.emplace_back(QuestConditionType::LeagueGradePlatinum, 1);
    if (grade != QuestConditionType::None) batch.emplace_back(QuestConditionType::LeagueGradeGold, 1);
    if (!batch.empty()) QuestProgressUpdater::ApplyQuestUpdates(batch);
}
}

bool JoinRank(int leagueUniqueId, int64_t key, const std::string& rankKey, int lastTime) {
    const auto* event = Get(key);
    // The key may belong to a pass or guild content, whose block isn't a ranking; the dynamic cast
    // then gives null.
    auto* block = event ? dynamic_cast<SavedRankEvent*>(FindEventBlock(*event)) : nullptr;
    if (!block) return false;
    if (key != int(ServerEventKind::AllClearRank)) {
        block->Join(rankKey, lastTime);
        // The result is true for BlockMaking alone, so false doesn't mean that the join failed.
        return key == int(ServerEventKind::BlockMaking);
    }
    // Block and account change in one transaction, so that they agree about the league joined.
    return Transaction([&] {
        block->Join(rankKey, lastTime);
        AccountDB& account = GetAccountDB();
        account.LeagueUniqueId = leagueUniqueId;
        account.LeagueJoinTime = TimeStamp::GetServerNow();
        account.LeagueScore = 1;
        SaveRecord(account);
        // A joined league starts at 1, in line with the account. CanReceiveReward asks for at
        // least 1, so joining is enough for a reward at the end.
        block->score1 = 1;
        block->UpdateDataToDB();
        // The grade is read from the key that Join has just stored, so this can't come before it.
        ReportLeagueGrade(block->GetLeagueGradeQuestConditionType());
    });
}
}
