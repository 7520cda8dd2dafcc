/*
 * Keeps the rows that are found by a key (red dots, event log, friends, zones) in maps shared by
 * the functions here. The other functions work on state held elsewhere: saved choices, quests, and
 * two stored texts, one with the accounts that sent hearts and one with the note of the running
 * stage. Start and win share that one note, so saving a win replaces the start's text with one
 * that includes it, and clearing removes both.
 */
#include "rules/KeyedRecords.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedChoice.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestManager.h"
#include "rules/stages/PlayState.h"
#include "tables/Character.h"
#include "userdata/RowCache.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"
#include <algorithm>
#include <fmt/format.h>

namespace UserData {
namespace {
constexpr int64_t KindFactor = 10'000'000'000; // A red dot's key is its type times this, plus its id.

RowMap<&ReddotDB::Key> reddots;
RowMap<&SyncEventDB::EventNo> syncEvents;
RowMap<&FriendDB::StageId> friends;
RowMap<&ZoneNpcDB::Id> zoneNpcs;
RowMap<&ZoneFieldUserDB::Id> zoneFields;

int64_t ReddotKey(ReddotType type, int id) {
    // Type 3 with id 25 gives 30'000'000'025. An int stays well below the factor, so two types
    // can't share a key. The cast comes first, because the product would overflow an int.
    return int64_t(type) * KindFactor + id;
}

template <class Info> void LogSyncEvent(SyncEventType type, const Info& info) {
    AddSyncEventRow(PlayState::NextEventNum(), int(type), ToJson(info), TimeStamp::GetServerNow());
}

bool IsChoiceOfParts(int itemId) {
    const ItemType type = Items::GetType(itemId);
    return type == ItemType::ChoiceCharacterpart || type == ItemType::GradeChoiceCharacterpart ||
           type == ItemType::GradeRandomCharacterpart;
}
}

// ---- Red dots ----

const std::map<int64_t, ReddotDB>& GetReddots() {
    return reddots.All();
}

const ReddotDB* GetReddot(ReddotType type, int id) {
    return reddots.Find(ReddotKey(type, id));
}

bool HasReddot(ReddotType type, int id) {
    return GetReddot(type, id) != nullptr;
}

bool HasReddotOfType(ReddotType type) {
    return std::ranges::any_of(reddots.All(), [&](const auto& entry) { return entry.second.type == int(type); });
}

void AddReddot(ReddotType type, int id) {
    // The result can be ignored: a row already under this key has the same type and id.
    reddots.Add({ReddotKey(type, id), int(type), id});
}

void RemoveReddot(ReddotType type, int id) {
    reddots.Remove(ReddotKey(type, id));
}

// ---- Event log ----

std::vector<SyncEventDB> GetSyncEventRows() {
    std::vector<SyncEventDB> rows;
    for (const auto& [number, row] : syncEvents.All()) rows.push_back(row);
    return rows;
}

const SyncEventDB* GetSyncEventRow(int eventNumber) {
    return syncEvents.Find(eventNumber);
}

std::optional<std::string> GetSyncEventInfo(int eventNumber) {
    const SyncEventDB* row = GetSyncEventRow(eventNumber);
    // No value means no such row; a row without info gives an empty text.
    return row ? std::optional(row->Info) : std::nullopt;
}

void AddSyncEventRow(int eventNumber, int type, const std::string& info, int64_t time) {
    // The row that came first stays. The caller isn't told, so this line in the log is the only
    // trace of the lost one.
    if (!syncEvents.Add({eventNumber, type, info, time}))
        Log::Error("event log: number {} is taken, {} is dropped", eventNumber, info);
}

void LogChangeResults(const std::vector<int>& indexs, const std::vector<bool>& results) {
    LogSyncEvent(SyncEventType::SolveChangeUserdata, SyncEventChangeData{indexs, results});
}

void LogMessageConfirm(int messageId, int64_t confirmTime) {
    LogSyncEvent(SyncEventType::MessageConfirm, SyncEventMessageConfirmData{messageId, confirmTime});
}

// ---- Choices ----

std::vector<SavedChoice*> GetPendingChoices() {
    // A copy of the list, so erasing from it takes nothing from the saved choices themselves.
    auto choices = SavedChoice::GetAllChoiceInfo();
    std::erase_if(choices, [](const SavedChoice* choice) {
        return choice->IsInDelState() || choice->itemCount < 1 || choice->remainItemCount < 1 ||
               !IsChoiceOfParts(choice->itemId);
    });
    return choices;
}

// Gives the whole itemCount of the choice to one character. No value means an unknown choice or
// character, or a transaction that wasn't stored.
std::optional<RewardLines> ReceiveChoiceReward(int choiceId, int characterId, MorvLogType logType) {
    SavedChoice* choice = SavedChoice::GetSavedChoice(choiceId);
    if (!choice || !Table::Character.TryGetCharacterById(characterId)) return {}; // The choice still waits.
    RewardLines granted;
    // Grant and mark belong in one transaction, so that a choice isn't paid out and still open.
    // The lines are filled inside but handed out only once stored.
    const bool isStored = Transaction([&] {
        const LogCounterSet context = ClientLogManager::CreateLogContext(logType);
        granted = RewardManager::GiveReward(DataGroupType::Characterpart, characterId, choice->itemCount, logType,
                                            context.key, choiceId);
        choice->SetRewarded(characterId, choice->itemCount);
    });
    return isStored ? std::optional(granted) : std::nullopt;
}

// ---- Accounts that sent hearts ----

bool AddHeartHelper(const std::string& accountId) {
    const auto helpers = GetHeartHelpers();
    // Compares whole ids, so 12 isn't taken for present because of 123.
    if (std::ranges::count(helpers, accountId) > 0) return false;
    // With a:b stored, c makes it a:b:c. An id must not contain a colon, or GetHeartHelpers would
    // split it in two.
    SetHeartHelper(helpers.empty() ? accountId : GetHeartHelper() + ":" + accountId);
    return true;
}

std::vector<std::string> GetHeartHelpers() {
    // AddHeartHelper relies on an empty list here to store the first id without a leading colon.
    if (GetHeartHelper().empty()) return {};
    return Text::Split(GetHeartHelper(), ":");
}

// ---- Note of the running stage ----

void SaveIngameStartNote(int stage, int time, IngameType type) {
    SetIngameStartLog(ToJson(IngameStartInfo{stage, time, int(type)}));
}

void SaveIngameWinNote(const std::string& playKey, const WonPlay& play) {
    // Without a readable start note nothing is saved, as the win note is built around it.
    if (const auto start = GetIngameStartNote()) SetIngameStartLog(ToJson(IngameWinInfo{*start, playKey, play}));
}

std::optional<IngameStartInfo> GetIngameStartNote() {
    return TryFromJson<IngameStartInfo>(GetIngameStartLog());
}

std::optional<IngameWinInfo> GetIngameWinNote() {
    const auto note = TryFromJson<IngameWinInfo>(GetIngameStartLog());
    // The play key marks a win: a note without one counts as no win, just like a text that can't
    // be read.
    return note && !note->playKey.empty() ? note : std::nullopt;
}

bool HasIngameStartNote() {
    // Asks only whether there is a text; GetIngameStartNote also needs it to be readable.
    return !GetIngameStartLog().empty();
}

void ClearIngameStartNote() {
    SetIngameStartLog(Texts::DefaultText);
}

void ClearStaleIngameStartNote() {
    if (GetIngameStartNote()) ClearIngameStartNote();
}

// ---- Friends and zones ----

const std::map<int, FriendDB>& GetFriendRows() {
    return friends.All();
}

const FriendDB* GetFriendRow(int stageId) {
    return friends.Find(stageId);
}

const ZoneNpcDB* GetZoneNpcRow(int64_t id) {
    return zoneNpcs.Find(id);
}

const ZoneFieldUserDB* GetZoneFieldRow(int64_t id) {
    return zoneFields.Find(id);
}

void SetZoneFieldInfo(int64_t id, const std::string& info) {
    zoneFields.Save({id, info});
}

bool HasQuestRewardToReceive(QuestTitleType title) {
    // None stands for all titles together. Below, each entry other than 0 is asked by a second
    // call that ends in this line, so the recursion is one level deep.
    if (title != QuestTitleType::None) return QuestManager::GetAchievedCount(title) > 0;
    const auto titles = EnumTableOf(title).Entries();
    return std::ranges::any_of(titles, [](const EnumEntry& entry) {
        return entry.value != 0 && HasQuestRewardToReceive(QuestTitleType(entry.value));
    });
}
}
