// The player's small keyed records: red dots, the event log, choices waiting for the player, heart helpers, the note of
// the running stage, and the rows of friends and zones.
#pragma once
#include "protocol/Enums.h"
#include "rules/stages/StageClear.h"
#include "userdata/Records.h"
#include "userdata/RewardInfo.h"
#include "userdata/SmallRecords.h"
#include <map>

namespace UserData {
class SavedChoice;

// ---- Red dots ----

const std::map<int64_t, ReddotDB>& GetReddots();
const ReddotDB* GetReddot(ReddotType type, int id);
bool HasReddot(ReddotType type, int id);
bool HasReddotOfType(ReddotType type);
void AddReddot(ReddotType type, int id);
void RemoveReddot(ReddotType type, int id);

// ---- Event log ----

struct SyncEventChangeData {
    std::vector<int> indexs;
    std::vector<bool> indexResults;
    DESCRIBE_RECORD(SyncEventChangeData, void, indexs, indexResults)
};
struct SyncEventMessageConfirmData {
    int messageId = 0;
    int64_t confirmTime = 0;
    DESCRIBE_RECORD(SyncEventMessageConfirmData, void, messageId, confirmTime)
};

std::vector<SyncEventDB> GetSyncEventRows();
const SyncEventDB* GetSyncEventRow(int eventNumber);
std::optional<std::string> GetSyncEventInfo(int eventNumber);
void AddSyncEventRow(int eventNumber, int type, const std::string& info, int64_t time);
void LogChangeResults(const std::vector<int>& indexs, const std::vector<bool>& results);
void LogMessageConfirm(int messageId, int64_t confirmTime);

// ---- Choices: parts for a character that the player still has to pick ----

std::vector<SavedChoice*> GetPendingChoices();
std::optional<RewardLines> ReceiveChoiceReward(int choiceId, int characterId, MorvLogType logType);

// ---- Accounts that sent hearts ----

bool AddHeartHelper(const std::string& accountId); // False if it is one already.
std::vector<std::string> GetHeartHelpers();

// ---- Note of the stage being played, so that an interrupted one can be reported ----

// The note of a stage that is won, until its result is stored.
struct IngameWinInfo : IngameStartInfo {
    std::string playKey;
    WonPlay play;
    DESCRIBE_RECORD(IngameWinInfo, IngameStartInfo, playKey, play)
};

void SaveIngameStartNote(int stage, int time, IngameType type);
void SaveIngameWinNote(const std::string& playKey, const WonPlay& play); // In place of the start's.
std::optional<IngameStartInfo> GetIngameStartNote();
std::optional<IngameWinInfo> GetIngameWinNote(); // None if the stage isn't won.
bool HasIngameStartNote();
void ClearIngameStartNote();
void ClearStaleIngameStartNote();

// ---- Friends and zones ----

const std::map<int, FriendDB>& GetFriendRows();
const FriendDB* GetFriendRow(int stageId);
const ZoneNpcDB* GetZoneNpcRow(int64_t id);
const ZoneFieldUserDB* GetZoneFieldRow(int64_t id);
void SetZoneFieldInfo(int64_t id, const std::string& info);

bool HasQuestRewardToReceive(QuestTitleType title); // With None, of any title.
}
