/*
 * Keeps the player's progress on each zone and derives part of it from the stage blocks. Finishing
 * the last stage of a zone opens the block of the next one, and stars gained on a stage are added
 * to its zone. Whether a zone is full or its reward is due is read from the SavedStage blocks, so
 * a stage's record has to be stored before the zone is updated or asked.
 */
#include "rules/stages/SavedZone.h"
#include "rules/log/QuestEvents.h"
#include "rules/stages/SavedStage.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"

namespace UserData {
DESCRIBED_BLOCK(SavedZone)

SavedZone::SavedZone(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedZone* SavedZone::GetSavedZone(int id) {
    return FindBlock<SavedZone>(id);
}

// Null has two causes: no zone contains the stage, or the player has no block for that zone yet.
SavedZone* SavedZone::GetSavedZoneByStage(int stage) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    return zone ? GetSavedZone(zone->Id) : nullptr;
}

std::vector<SavedZone*> SavedZone::GetAllZoneInfo() {
    return GetObjectList<SavedZone>();
}

// If one zone ends at stage 20 and the next begins at 21, only stage 20 passes. The result is also
// true when the next zone's block already exists, so it does not tell whether one was created.
bool SavedZone::CheckCreateNewZone(int stage) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    const auto* next = Table::Zone.TryGetZoneByStage(stage + 1);
    if (!zone || !next || stage != zone->LastStage) return false;
    if (!GetSavedZone(next->Id)) Create<SavedZone>(next->Id);
    return true;
}

// Sums the stage blocks instead of reading the zone's own starCount; stages without a block add
// nothing.
int SavedZone::GetZoneStarCount(int id) {
    const auto* zone = Table::Zone.TryGetZoneById(id);
    if (!zone) return 0;
    int stars = 0;
    for (int stage = zone->StartStage; stage <= zone->LastStage; ++stage)
        if (const auto* block = SavedStage::GetSavedStage(stage)) stars += block->starCount;
    return stars;
}

void SavedZone::AddZoneStarCount(int stage, int addStarCount) {
    const auto* zone = Table::Zone.TryGetZoneByStage(stage);
    if (!zone) return;
    auto* block = GetSavedZone(zone->Id);
    if (!block) block = &Create<SavedZone>(zone->Id);
    block->starCount += addStarCount;
    block->UpdateDataToDB();
    // A replay without new stars must not report the full zone again, hence the test for a gain.
    // The sum comes from the stage blocks, so they must already hold the new stars.
    if (addStarCount > 0 && GetZoneStarCount(zone->Id) == zone->GetMaxStarCount())
        QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::FullClearZone, 1}});
}

// One star on the zone's last stage is enough; the other stages are not looked at. An unknown zone
// has no reward.
bool SavedZone::HasUnclaimedReward() const {
    const auto* zone = Table::Zone.TryGetZoneById(id);
    const auto* lastStage = zone ? SavedStage::GetSavedStage(zone->LastStage) : nullptr;
    return lastStage && lastStage->starCount > 0 && clearRewarded != RewardStateType::Received;
}

// Only marks the reward as received; nothing is granted here.
void SavedZone::ForcedUpdateToClearRewardedState() {
    if (HasUnclaimedReward()) SetClearRewarded(RewardStateType::Received);
}

void SavedZone::SetClearRewarded(RewardStateType state) {
    clearRewarded = state;
    UpdateDataToDB();
}

// If the last stage has a star, HasUnclaimedReward is true again after this.
void SavedZone::ResetReward() {
    SetClearRewarded(RewardStateType::None);
}

void SavedZone::SetProbeRewardTime(int startTime) {
    probeRewardTime = startTime;
    UpdateDataToDB();
}

bool SavedZone::CheckProbeRewardDuplication(int startTime) const {
    return startTime != probeRewardTime;
}

// The pointer leads into listStage, so it must not be kept across changes to that list.
const SimpleStageInfo* SavedZone::GetStageRecord(int stage) const {
    const auto found = std::ranges::find(listStage, stage, &SimpleStageInfo::id);
    return found == listStage.end() ? nullptr : &*found;
}

void SavedZone::UpdateEnterState() {
    enter = true;
    UpdateDataToDB();
}

// An unknown zone is only reported; the block itself stays unchanged.
void SavedZone::CheckValidation() {
    if (!Table::Zone.TryGetZoneById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has the unknown zone {}", id));
}

// Only the reward state is compared; a different star count or enter flag does not matter here.
void SavedZone::TakeDifference(SavedBlock& serverData) {
    if (clearRewarded != static_cast<SavedZone&>(serverData).clearRewarded) KeepLocalState();
}
}
