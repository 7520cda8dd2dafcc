/*
 * Counts the pieces of each photo album in a block of its own, keyed by the album id. The static
 * methods look up the table row and the block, then hand the goal to the instance methods. There
 * AddPiece limits the sum and passes it to SetPiece, which stores the count, sets the completion
 * time and saves. Only AddPiece reports a completion to quests and logs.
 */
#include "rules/characters/SyncDataPhotoAlbum.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestProgress.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataPhotoAlbum)

SyncDataPhotoAlbum::SyncDataPhotoAlbum(int id, int goalCount) : id(id), goalCcount(goalCount) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataPhotoAlbum* SyncDataPhotoAlbum::GetSyncDataPhotoAlbum(int id) {
    return FindBlock<SyncDataPhotoAlbum>(id);
}

std::vector<SyncDataPhotoAlbum*> SyncDataPhotoAlbum::GetAllPhotoAlbumInfo() {
    return GetObjectList<SyncDataPhotoAlbum>();
}

bool SyncDataPhotoAlbum::IsCompleted(int id) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    // The block has to exist as well, since a missing one counts as 0 pieces and would pass a goal
    // of 0.
    return row && GetSyncDataPhotoAlbum(id) && GetPieceCount(id) >= row->PieceGoalCount;
}

int SyncDataPhotoAlbum::GetPieceCount(int id) {
    const auto* album = GetSyncDataPhotoAlbum(id);
    return album ? album->count : 0;
}

int SyncDataPhotoAlbum::AddPiece(int id, int count, morvLogType /*logType*/) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    if (!row) return 0;
    auto* album = GetSyncDataPhotoAlbum(id);
    if (!album) {
        // Only a gain creates the block; taking pieces from an album that has none leaves no empty
        // block behind.
        if (count > 0) Create<SyncDataPhotoAlbum>(id, row->PieceGoalCount).AddPiece(count, row->PieceGoalCount);
        return count;
    }
    const int before = album->count;
    album->AddPiece(count, row->PieceGoalCount);
    // The difference shows what the limit let through: 8 pieces plus 5 with a goal of 10 end at
    // 10, so 2 is returned.
    return album->count - before;
}

// Creates a missing block even for a count of 0. The result is negative when the count falls, such
// as -4 for 7 to 3.
int SyncDataPhotoAlbum::SetPiece(int id, int count, morvLogType /*logType*/) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    if (!row) return 0;
    auto* album = GetSyncDataPhotoAlbum(id);
    if (!album) album = &Create<SyncDataPhotoAlbum>(id, row->PieceGoalCount);
    const int before = album->count;
    album->SetPiece(count, row->PieceGoalCount);
    return album->count - before;
}

void SyncDataPhotoAlbum::AddPiece(int addCount, int maxCount) {
    // A full album ignores further gains, which keeps the completion below from being reported
    // again. Losses still go through.
    if (addCount > 0 && count >= maxCount) return;
    // The sum is made in 64 bits because a large addCount could overflow an int before the limit
    // applies.
    SetPiece(int(std::clamp<int64_t>(int64_t(count) + addCount, 0, maxCount)), maxCount);
    if (addCount <= 0 || count < maxCount) return;
    QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::GetPhotoAlbum, 1}});
    ClientLogManager::WritePhotoCompleteLog(id);
}

void SyncDataPhotoAlbum::SetPiece(int newCount, int maxCount) {
    // std::clamp requires that maxCount isn't below 0.
    count = std::clamp(newCount, 0, maxCount);
    // Falling below the goal clears the time, and setting a full album to full again renews it.
    completedTime = count == maxCount ? TimeStamp::GetServerNow() : 0;
    UpdateDataToDB();
}

void SyncDataPhotoAlbum::CheckValidation() {
    if (!Table::PhotoAlbum.TryGetPhotoAlbumById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has pieces of the unknown album {}", id));
    else if (count > goalCcount)
        TableManager::AddTableVerificationResult(fmt::format("the player has {} pieces of the album {}", count, id));
}

void SyncDataPhotoAlbum::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    // Only the count decides; a differing completion time alone is ignored.
    if (count != static_cast<SyncDataPhotoAlbum&>(serverData).count) KeepLocalState();
}
}
