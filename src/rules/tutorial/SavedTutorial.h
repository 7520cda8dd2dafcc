// Whether a lesson is finished, and whether its reward was granted.
#pragma once
#include "userdata/SavedBlock.h"

namespace Table {
struct tb_Tutorial;
}
namespace Rewards {
struct Claim; // See rules/goods/RewardRules.h.
Claim ClaimOf(const Table::tb_Tutorial& tutorial);
}

namespace UserData {
class SavedTutorial : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Tutorial;

    int id = 0;
    int item = 0; // 1: the reward was granted.
    int end = 0;
    int skip = 0;

    SavedTutorial() = default;
    explicit SavedTutorial(int id);

    static SavedTutorial* GetSavedTutorial(int id);
    static std::vector<SavedTutorial*> GetAllTutorialInfo();
    static void SetClear(int id);
    static void SetSkipClear(int id);
    static void Reset(int id); // The lesson may come again, without a second reward.
    static void SetItem(int id);
    static bool CheckItem(int id);

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedTutorial, SavedBlock, id, item, end, skip)

private:
    static SavedTutorial& FindOrCreate(int id);
};

// Kind 0, which nothing in the game makes.
class SavedTest : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::None;

    int id = 0, count = 0;
    std::string str;

    SavedTest() = default;
    SavedTest(int id, int count, std::string str);
    static SavedTest* GetSavedTest(int id);

    DESCRIBE(SavedTest, SavedBlock, id, count, str)
};
}
