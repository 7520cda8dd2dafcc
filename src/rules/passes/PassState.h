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

enum class PassSide;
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

namespace Passes {
// ---- Running pass ----

const ServerEventDB* GetCurrentEvent();
int GetCurrentUniqueId();
int GetCurrentGroup();
UserData::SavedPassEvent* GetSaved(); // The pass may have ended.
int GetSavedGroup();
UserData::SavedPassEvent* GetRunningSaved();
int GetRunningSavedGroup();
bool IsRunningUniqueId(int uniqueId);
bool IsCurrentPurchased();
bool IsHeldPurchased();       // Whether the pass of GetSaved is bought.
bool IsBoughtUntil(int time); // Whether the pass that was bought last runs that long.
bool IsCurrentJoined();
void SetCurrentJoined();
bool IsEndedUnrewarded();
bool HasCoinsFromOther();
bool IsQel();
bool IsStaleBlock();
int GetCoinGoldValue(int coins);
int GetGoldAtEnd(); // The gold that the remaining medals are worth.

// ---- What a bought pass gives ----

int GetMaxHeart(int passUniqueId);
int GetCurrentMaxHeart(); // 0 until the tables are loaded.
int GetTrialCharacterId();
bool IsTrialCharacter(int characterId);

// ---- Its purchase ----

bool ApplyPurchase(); // False if no pass is running or the player has it already.
bool ApplyPurchaseWithReward();
void EndPurchased();
bool HasCurrent();

// ---- Its rewards ----

bool IsRewardReceived(int rewardId, PassSide side);
bool HasEnoughPoints(MorvLogType logType, int rewardId);
int GetRepeatPoints();      // Medals beyond the last step.
int GetRepeatRewardCount(); // How often these medals pay the repeated reward.
RewardLines ClaimRewards(int passId, int group);
bool MarkRewardReceived(int rewardId, PassSide side, const RewardLines& granted);
void GiveStepReward(int step, PassSide side);
void TakeBackStepReward(int step, PassSide side);

// ---- Its end, and the next one ----

RewardLines ClaimAllQuests(); // Those of past periods, too.
RewardLines SettleEnded();    // Grants everything that was earned, and starts the pass that was waiting.
void LeaveOld();              // Call it once the old pass is settled.
void Begin();                 // Starts new quests, and restores what was settled too early by a fast clock.
void ResetLocalState();
void ResetTrial();
bool CutOldBlock(const ServerEventDB& newEvent); // True if the old pass is still held.

// ---- Its quests ----

const ServerEventDB* GetEventForQuests(); // Null if play counts for no pass, so that an unsettled one stays as it is.
std::vector<const Table::tb_Quest*> GetTodayQuests();
const Table::tb_Quest* GetQuestBySlot(int day, int slot, int excludedId = 0);
const Table::tb_Quest* DrawTimeAttackQuest(int excludedId);
void RefreshTimeAttackQuest(int excludedId);
void ReplaceTimeAttackQuest();

// ---- Rewards that wait to be taken ----

void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, MorvLogType logType);
bool HasRemainReward(RemainRewardType remainType);
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType remainType);
void ResetRemainRewards(RemainRewardType remainType);
}
