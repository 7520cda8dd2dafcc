// Gifts that the player has not used yet: charms for a friend still to be picked, and hearts from others.
#pragma once
#include "userdata/RewardInfo.h"
#include "userdata/SavedBlock.h"
#include <optional>

namespace UserData {
class SavedChoice : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Choice;

    int id = 0; // An event number.
    int itemId = 0;
    int itemCount = 0, remainItemCount = 0;
    int where = 0; // The MorvLogType of the grant.

    SavedChoice() = default;
    SavedChoice(int itemId, int itemCount, MorvLogType where);

    static SavedChoice* GetSavedChoice(int id);
    static std::vector<SavedChoice*> GetAllChoiceInfo();

    void SetRewarded(int characterId, int giveItemCount);

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedChoice, SavedBlock, id, itemId, itemCount, remainItemCount, where)
};

std::vector<SavedChoice*> GetPendingChoices(); // Charms for a friend that the player still has to pick.
std::optional<RewardLines> ReceiveChoiceReward(int choiceId, int characterId, MorvLogType logType);

class SavedHeartPocket : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::HeartPocket;

    int id = 0;                  // An event number.
    std::string accountId, name; // The sender's.
    int received = 0;
    int AddTime = 0;
    int character = 0; // The sender's.

    SavedHeartPocket() = default;
    SavedHeartPocket(std::string accountId, std::string name);

    static SavedHeartPocket* GetSavedHeartPocket(int id);
    static std::vector<SavedHeartPocket*> GetAllHeartPocket();
    static void ReceiveHeartFromPocket(int id);
    static void ReceiveAutoHeartFromPocket(const std::vector<int>& ids); // Stops when the hearts are full.
    static void RemoveHeartFromPocket(int id);
    static bool CheckHeartPocketReddot();

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedHeartPocket, SavedBlock, id, accountId, name, received, AddTime, character)
};

// ---- Accounts that sent hearts ----

bool AddHeartHelper(const std::string& accountId); // False if it is one already.
std::vector<std::string> GetHeartHelpers();
}
