/*
 * Records for each tutorial whether it was finished, skipped and rewarded. Setters create a
 * missing block and pass the change to UpdateDataToDB, while queries and Reset leave a missing one
 * missing. The reward mark is independent of the finished mark, so a tutorial can be replayed
 * without losing the memory of its reward.
 */
#include "rules/stages/SyncDataTutorial.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataTutorial)
DESCRIBED_BLOCK(SyncDataTest)

SyncDataTutorial::SyncDataTutorial(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataTutorial* SyncDataTutorial::GetSyncDataTutorial(int id) {
    return FindBlock<SyncDataTutorial>(id);
}

std::vector<SyncDataTutorial*> SyncDataTutorial::GetAllTutorialInfo() {
    return GetObjectList<SyncDataTutorial>();
}

SyncDataTutorial& SyncDataTutorial::FindOrCreate(int id) {
    auto* tutorial = GetSyncDataTutorial(id);
    return tutorial ? *tutorial : Create<SyncDataTutorial>(id);
}

// Leaves skip as it is, so a tutorial that was skipped earlier stays marked as skipped.
void SyncDataTutorial::SetClear(int id) {
    SyncDataTutorial& tutorial = FindOrCreate(id);
    tutorial.end = 1;
    tutorial.UpdateDataToDB();
}

// A skipped tutorial also counts as finished, so both marks are set.
void SyncDataTutorial::SetSkipClear(int id) {
    SyncDataTutorial& tutorial = FindOrCreate(id);
    tutorial.skip = tutorial.end = 1;
    tutorial.UpdateDataToDB();
}

void SyncDataTutorial::Reset(int id) {
    auto* tutorial = GetSyncDataTutorial(id);
    if (!tutorial) return;
    // The item mark stays, so CheckItem still reports the reward after a reset.
    tutorial->skip = tutorial->end = 0;
    tutorial->UpdateDataToDB();
}

void SyncDataTutorial::SetItem(int id) {
    SyncDataTutorial& tutorial = FindOrCreate(id);
    tutorial.item = 1;
    tutorial.UpdateDataToDB();
}

// A tutorial without a block has had no reward.
bool SyncDataTutorial::CheckItem(int id) {
    const auto* tutorial = GetSyncDataTutorial(id);
    return tutorial && tutorial->item;
}

// Reports a tutorial that the table does not know, but keeps its block.
void SyncDataTutorial::CheckValidation() {
    if (!Table::Tutorial.TryGetTutorialById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has the unknown tutorial {}", id));
}

// Only the reward mark counts; differences in end or skip do not call KeepLocalState.
void SyncDataTutorial::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    if (item != static_cast<SyncDataTutorial&>(serverData).item) KeepLocalState();
}

SyncDataTest::SyncDataTest(int id, int count, std::string str) : id(id), count(count), str(std::move(str)) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataTest* SyncDataTest::GetSyncDataTest(int id) {
    return FindBlock<SyncDataTest>(id);
}
}
