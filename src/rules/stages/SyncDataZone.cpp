/*
 * Keeps the player's saved state of a zone, which is a run of stages from StartStage to LastStage.
 * The static methods go from a stage or zone id to the row in Table::Zone and from there to the
 * saved block. Setters change a field and then call UpdateDataToDB, and a new setter must do the
 * same to be stored. Stars exist twice: as a running sum in the block, and in the blocks of the
 * stages, from which GetZoneStarCount adds them up anew.
 */
#include "rules/stages/SyncDataZone.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/SyncDataStage.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataZone)

SyncDataZone::SyncDataZone(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataZone* SyncDataZone::GetSyncDataZone(int id) {
    return FindBlock<SyncDataZone>(id);
}

SyncDataZone* SyncDataZone::GetSyncDataZoneByStage(int stage) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    return zone ? GetSyncDataZone(zone->Id) : nullptr;
}

std::vector<SyncDataZone*> SyncDataZone::GetAllZoneInfo() {
    return GetObjectList<SyncDataZone>();
}

bool SyncDataZone::CheckCreateNewZone(int stage) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    const auto* next = Table::Zone.TryGetZoneByStage(stage + 1);
    // True for the last stage of a zone that has a successor, even if the next block exists
    // already. In a zone of stages 11 to 20, stage 20 makes the zone of stage 21, while stage 19
    // gives false.
    if (!zone || !next || stage != zone->LastStage) return false;
    if (!GetSyncDataZone(next->Id)) Create<SyncDataZone>(next->Id);
    return true;
}

int SyncDataZone::GetZoneStarCount(int id) {
    const auto* zone = Table::Zone.TryGetZoneById(id);
    if (!zone) return 0;
    int stars = 0;
    for (int stage = zone->StartStage; stage <= zone->LastStage; ++stage)
        if (const auto* block = SyncDataStage::GetSyncDataStage(stage)) stars += block->starCount;
    return stars;
}

void SyncDataZone::AddZoneStarCount(int stage, int addStarCount) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    if (!zone) return;
    auto* block = GetSyncDataZone(zone->Id);
    if (!block) block = &Create<SyncDataZone>(zone->Id);
    block->starCount += addStarCount;
    block->UpdateDataToDB();
    // This check reads the stage blocks, so the caller must have stored the stage's new stars
    // before, or the last star is missed. Without the test for added stars, each later call for a
    // full zone would count for the quest again.
    if (addStarCount > 0 && GetZoneStarCount(zone->Id) == zone->GetMaxStarCount())
        QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::FullClearZone, 1}});
}

bool SyncDataZone::NeedGetZoneClearReward() const {
    const auto* zone = Table::Zone.TryGetZoneById(id);
    const auto* lastStage = zone ? SyncDataStage::GetSyncDataStage(zone->LastStage) : nullptr;
    // One star on the last stage is enough; the stages before it are not looked at.
    return lastStage && lastStage->starCount > 0 && clearRewarded != RewardStateType::Received;
}

void SyncDataZone::ForcedUpdateToClearRewardedState() {
    if (NeedGetZoneClearReward()) SetClearRewarded(RewardStateType::Received);
}

void SyncDataZone::SetClearRewarded(RewardStateType state) {
    clearRewarded = state;
    UpdateDataToDB();
}

void SyncDataZone::ResetReward() {
    // With None the reward is open again as soon as NeedGetZoneClearReward finds a star on the
    // last stage.
    SetClearRewarded(RewardStateType::None);
}

void SyncDataZone::SetProbeRewardTime(int startTime) {
    probeRewardTime = startTime;
    UpdateDataToDB();
}

bool SyncDataZone::CheckProbeRewardDuplication(int startTime) const {
    return startTime != probeRewardTime;
}

const SimpleStageInfo* SyncDataZone::GetStageRecord(int stage) const {
    const auto found = std::ranges::find(listStage, stage, &SimpleStageInfo::id);
    return found == listStage.end() ? nullptr : &*found;
}

void SyncDataZone::UpdateEnterState() {
    enter = true;
    UpdateDataToDB();
}

void SyncDataZone::CheckValidation() {
    if (!Table::Zone.TryGetZoneById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has the unknown zone {}", id));
}

void SyncDataZone::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    // Only the reward state is compared, so a difference in stars alone does not keep the local
    // block.
    if (clearRewarded != static_cast<SyncDataZone&>(serverData).clearRewarded) KeepLocalState();
}
}
