// Which rewards of the service and its events the player has received already. The block grants nothing itself.
#pragma once
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"

// Keeps the marks of rewards already received in one saved block with a fixed id. A caller asks
// Check… for the state and then calls Set…, whose answer tells a new mark from a repeated one; the
// reset calls name a row or step, a whole event, or nothing where a single mark is meant. Single
// numbers serve rewards with one mark, lists serve events with several. The names in this enum
// pick what GetGuildTimeCheckList looks up and CheckTimeTargetSame compares.
enum class TimeCheckListType { None, HeartReq, GetPassPresent, ShopPassPresent, ShopGuildPresent, PurchaseItems };

namespace UserData {
class SavedServerReward : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::ServerReward;
    static constexpr int FixedId = 1;

    // Zero is the start value of the plain numbers and the lists start empty, so a fresh block
    // holds no mark, no date and no event run.
    int guildAttendDate = 0;
    int guildContributionRewardId = 0;
    std::vector<std::string> getPassPresents, shopPassPresents, shopGuildPresents;
    int guildTowerRankRewardId = 0, guildConquestRankRewardId = 0;
    std::vector<int> guildTowerClearCounts;
    int guildHeartReqDate = 0;
    std::vector<int> guildTowerFloors;
    int guildOccupyRankRewardId = 0;
    std::vector<int> guildOccupyItems;
    std::vector<std::string> purchaseItems;
    int weeklyAttendUniqueId = 0, monthlyAttendUniqueId = 0;
    int gatherUniqueId = 0, gatherScore = 0, gatherStep = 0; // The piggy bank.
    int returnReward = 0;
    // Here and in the play and login pairs below, a mark and its date are two fields; whoever
    // changes one must keep the other in step.
    int preReward = 0, preRewardDate = 0;
    std::vector<IdTime> weeklyAttendRewardsRe, monthlyAttendRewardsRe;
    std::vector<IdTime> gatherPurchase;
    int playReward = 0, playRewardDate = 0;
    int play2Reward = 0, play2RewardDate = 0;
    int loginReward = 0, loginRewardDate = 0;

    SavedServerReward();
    static SavedServerReward& GetSavedServerReward();

    // Check… also returns Received for what can't be claimed. Set… returns whether the mark is new.

    static RewardStateType CheckWeeklyAttendReceived(int eventUniqueId, int tableId);
    // The first call for a row answers true and a second one false, unless a reset comes between,
    // so the answer can decide about the grant without a separate check.
    static bool SetWeeklyAttendReward(int eventUniqueId, int tableId);
    // Takes no event id, unlike the check and the mark above, so the row number alone has to
    // identify the reward.
    static void ReSetWeeklyAttendSingleReward(int tableId);
    static void ResetWeeklyAttendData(const ServerEventDB& event);
    static RewardStateType CheckMonthlyAttendReceived(int eventUniqueId, int tableId);
    static bool SetMonthlyAttendReward(int eventUniqueId, int tableId);
    static void ReSetMonthlyAttendSingleReward(int tableId);
    static void ResetMonthlyAttendData(const ServerEventDB& event);

    static RewardStateType CheckLoginReceived();
    static bool SetLoginReward(int rewardCount);
    static void ResetLoginReward();
    static RewardStateType CheckPlayReceived();
    static bool SetPlayReward(int eventUniqueId);
    static void ResetPlayReward();
    static RewardStateType CheckPlayReceived2();
    static bool SetPlayReward2(int eventUniqueId);
    static void ResetPlayReward2();
    static RewardStateType CheckPreReserveReceived();
    static bool SetPreReserveReward(int eventUniqueId);
    static void ResetPreReserveReward();
    static RewardStateType CheckReturnReceived(int time);
    static bool SetReturnReward(int time);

    static bool GetContributionRewardedFlag(int weeklyId);
    static bool SetGuildContributionReward(int weeklyId);
    static void ResetContributionRewardForCheat();
    static RewardStateType CheckFloorRewardReceived(int eventUniqueId, int floor);
    static bool SetGuildFloorReward(int eventUniqueId, int floor);
    static bool SetGuildTowerClearCountReward(int eventUniqueId, int clearCount);
    static bool SetGuildTowerRankReward(int eventUniqueId);
    static void ResetAllTowerData(const ServerEventDB& event);
    static RewardStateType CheckOccupyItemRewardReceived(int eventUniqueId, int tableId);
    static bool SetGuildOccupyItemReward(int eventUniqueId, int tableId);
    static bool CheckOccupyRankRewardReceived(int eventUniqueId);
    static bool SetGuildOccupyRankReward(int eventUniqueId);
    static void ResetAllOccupyData(const ServerEventDB& event);
    static bool CheckConquestRankRewardReceived(int eventUniqueId);
    static bool SetGuildConquestRankReward(int eventUniqueId);
    static int GetGuildAttendReward();
    static bool SetGuildAttendReward(int time);
    static int GetGuildHeartReqDate();
    static bool SetGuildHeartReqDate(int time);

    static void ResetGatherData(const ServerEventDB& event);
    static int GetGatherStep(int eventUniqueId);
    static int GetGatherScore(int eventUniqueId);
    static int AddGatherScore(int eventUniqueId, int score);
    static RewardStateType CheckPiggyPurchase(int eventUniqueId, int step);
    static bool SetPiggyPurchaseTime(int eventUniqueId, int step);
    static void ResetPiggyPurchaseTime(int step);
    static bool SetGatherStep(int eventUniqueId, int step);
    static void SetPiggyBack(int step, int score);

    RewardStateType CheckClearRewardReceived(int eventUniqueId, int clearCount) const;
    RewardStateType CheckRankRewardReceived(int eventUniqueId) const;
    // Answers a pointer and not a reference, so test it before use: None and HeartReq have no list
    // of texts among the fields.
    const std::vector<std::string>* GetGuildTimeCheckList(TimeCheckListType type) const;
    static bool CheckTimeTargetSame(TimeCheckListType type, std::string_view value1, std::string_view value2);
    static std::string GetTimeCheckTargetKey(int time, const std::string& requesterId);

    // The argument comes as the base class, so the fields of this class can be reached only after
    // a cast.
    void TakeDifference(SavedBlock& serverData) override;

    // Lists the data fields above in the order of their declaration; a new field has to be added
    // here too, or the description won't know it.
    DESCRIBE(SavedServerReward, SavedBlock, guildAttendDate, guildContributionRewardId, getPassPresents,
             shopPassPresents, shopGuildPresents, guildTowerRankRewardId, guildConquestRankRewardId,
             guildTowerClearCounts, guildHeartReqDate, guildTowerFloors, guildOccupyRankRewardId, guildOccupyItems,
             purchaseItems, weeklyAttendUniqueId, monthlyAttendUniqueId, gatherUniqueId, gatherScore, gatherStep,
             returnReward, preReward, preRewardDate, weeklyAttendRewardsRe, monthlyAttendRewardsRe, gatherPurchase,
             playReward, playRewardDate, play2Reward, play2RewardDate, loginReward, loginRewardDate)
};
}

namespace Rewards {
// The incomplete type is enough to declare a function that returns it, but a caller needs the full
// definition of Claim.
struct Claim;
// The rewards of the service and its events: the run of the event, and a row or count of it, as the kind needs them.
Claim ClaimOfService(MorvLogType logType, int run, int row);
}
