/*
 * Finds no tutorial for any id: GetSyncDataTutorial() gives null, the list is empty, and
 * CheckItem() is false even after SetItem(). Each body, also those of SyncDataTest, runs
 * NOT_BUILT() first.
 */
#include "userdata/SyncDataTutorial.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataTutorial::SyncDataTutorial(int /*id*/) {
    NOT_BUILT();
}
SyncDataTutorial* SyncDataTutorial::GetSyncDataTutorial(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataTutorial*> SyncDataTutorial::GetAllTutorialInfo() {
    NOT_BUILT();
    return {};
}
void SyncDataTutorial::SetClear(int /*id*/) {
    NOT_BUILT();
}
void SyncDataTutorial::SetSkipClear(int /*id*/) {
    NOT_BUILT();
}
void SyncDataTutorial::Reset(int /*id*/) {
    NOT_BUILT();
}
void SyncDataTutorial::SetItem(int /*id*/) {
    NOT_BUILT();
}
bool SyncDataTutorial::CheckItem(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataTutorial::CheckValidation() {
    NOT_BUILT();
}
void SyncDataTutorial::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
SyncDataTutorial& SyncDataTutorial::FindOrCreate(int /*id*/) {
    NOT_BUILT();
    // Needed for the reference result. Ids share this one object, whereas GetSyncDataTutorial()
    // gives null for the same id, so the object can't be found again that way.
    static SyncDataTutorial none;
    return none;
}
SyncDataTest::SyncDataTest(int /*id*/, int /*count*/, std::string /*str*/) {
    NOT_BUILT();
}
SyncDataTest* SyncDataTest::GetSyncDataTest(int /*id*/) {
    NOT_BUILT();
    return {};
}
}
