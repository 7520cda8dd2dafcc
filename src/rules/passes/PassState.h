// The season pass: which one runs, what the player has of it, its quests of the day, and its settlement. The player's
// side of it is one block; its coins are items.
#pragma once
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

struct ServerEventDB;
namespace Table {
struct tb_Quest;
}
namespace UserData {
class SavedPassEvent;
}

enum class RemainRewardType {
    None,
    LeagueDaily_NOUSE,
    LeagueRank_NOUSE,
    PassQuestDaily,
    PassQuestWeekly,
    PassQuestMonthly,
    Pass,
    OccupyLog
};

namespace ServerData {
// ---- Running pass ----

const ServerEventDB* GetRunningServerEvent(int kind);
const ServerEventDB* GetCurrentPassEvent();
int GetCurrentPassUniqueId();
int GetCurrentPassGroup();
UserData::SavedPassEvent* GetSavedPass(); // the pass may have ended
int GetSavedPassGroup();
UserData::SavedPassEvent* GetRunningSavedPass();
int GetRunningSavedPassGroup();
bool IsRunningPassUniqueId(int uniqueId);
bool IsCurrentPassPurchased();
bool IsHeldPassPurchased(); // whether the pass of GetSavedPass is bought
bool IsCurrentPassJoined();
void SetCurrentPassJoined();
bool IsPassEndedUnrewarded();
bool HasCoinsFromOtherPass();
bool IsQelPass();
bool IsStaleBattlePassBlock();
bool IsPassTimeAtLeast(int time);
int GetPassCoinGoldValue(int coins);
int GetGoldAtPassEnd(); // the gold that the remaining medals are worth

// ---- What a bought pass gives ----

int GetMaxHeart(int passUniqueId);
int GetCurrentMaxHeart(); // 0 until the tables are loaded
int GetPassTrialCharacterId();
bool IsPassTrialCharacter(int characterId);

// ---- Its rewards ----

bool IsPassRewardReceived(int rewardId, bool isPaid);
bool HasEnoughPassPoints(morvLogType logType, int rewardId);
int GetRepeatPassPoints();  // medals beyond the last step
int GetRepeatRewardCount(); // how often these medals pay the repeated reward
RewardLines ClaimPassRewards(int passId, int group);
bool MarkPassRewardReceived(int rewardId, bool isPaid, const RewardLines& granted);
void ApplyPassStepReward(bool isFree, int step, bool isGranted);

// ---- Its end, and the next one ----

RewardLines SettleEndedPass(); // gives all that was earned, and starts the pass that has waited
void LeaveOldPass();           // call it once the old pass is settled
void BeginPass();              // gives back what a clock that was ahead has settled
void ResetPassLocalState();
void ResetPassTrial();
bool CutOldPassBlock(const ServerEventDB& newEvent); // true: the old pass is still held

// ---- Its quests ----

const ServerEventDB* GetPassEventForQuests(); // null: play counts for no pass, so that an unsettled one stays as it is
std::vector<const Table::tb_Quest*> GetTodayPassQuests();
const Table::tb_Quest* GetPassQuestBySlot(int day, int slot, int excludedId = 0);
const Table::tb_Quest* DrawTimeAttackQuest(int excludedId);
void RefreshTimeAttackQuest(int excludedId);
void ReplaceTimeAttackQuest();

// ---- Rewards that wait to be taken ----

void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, morvLogType logType);
bool HasRemainReward(RemainRewardType remainType);
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType remainType);
void ResetRemainRewards(RemainRewardType remainType);
}
