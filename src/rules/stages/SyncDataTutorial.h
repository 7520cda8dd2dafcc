// Whether a tutorial is finished, and whether its reward was granted.
#pragma once
#include "userdata/SyncDataBase.h"

namespace UserData {
class SyncDataTutorial : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::Tutorial;

    int id = 0;
    int item = 0; // 1: the reward was granted
    int end = 0;
    int skip = 0;

    SyncDataTutorial() = default;
    explicit SyncDataTutorial(int id);

    static SyncDataTutorial* GetSyncDataTutorial(int id);
    static std::vector<SyncDataTutorial*> GetAllTutorialInfo();
    static void SetClear(int id);
    static void SetSkipClear(int id);
    static void Reset(int id); // to be played again, without a second reward
    static void SetItem(int id);
    static bool CheckItem(int id);

    void CheckValidation() override;
    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataTutorial, SyncDataBase, id, item, end, skip)

private:
    static SyncDataTutorial& FindOrCreate(int id);
};

// Kind 0, which nothing in the game makes.
class SyncDataTest : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::None;

    int id = 0, count = 0;
    std::string str;

    SyncDataTest() = default;
    SyncDataTest(int id, int count, std::string str);
    static SyncDataTest* GetSyncDataTest(int id);
    void TestFunc() override { ++count; }

    DESCRIBE(SyncDataTest, SyncDataBase, id, count, str)
};
}
