/*
 * Counts the pieces of photo albums, one saved block for an album. The static methods look up the
 * goal in the table, find or create the block and pass the goal on; the methods of the block limit
 * the count, stamp the time of completion and save. Reaching the goal through AddPiece also moves
 * the quests forward and writes a log.
 */
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/goods/GoodsLog.h"
#include "rules/log/QuestEvents.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedPhotoAlbum)

SavedPhotoAlbum::SavedPhotoAlbum(int id, int goalCount) : id(id), goalCcount(goalCount) {
    Key = MakeSyncKey(Kind, id);
}

SavedPhotoAlbum* SavedPhotoAlbum::GetSavedPhotoAlbum(int id) {
    return FindBlock<SavedPhotoAlbum>(id);
}

std::vector<SavedPhotoAlbum*> SavedPhotoAlbum::GetAllPhotoAlbumInfo() {
    return GetObjectList<SavedPhotoAlbum>();
}

bool SavedPhotoAlbum::IsCompleted(int id) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    // The goal is the table's present one, not the one saved in the block. The test for a block
    // keeps an album without pieces from being complete, even with a goal of 0.
    return row && GetSavedPhotoAlbum(id) && GetPieceCount(id) >= row->PieceGoalCount;
}

int SavedPhotoAlbum::GetPieceCount(int id) {
    const auto* album = GetSavedPhotoAlbum(id);
    return album ? album->count : 0;
}

int SavedPhotoAlbum::AddPiece(int id, int count, MorvLogType /*logType*/) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    if (!row) return 0;
    auto* album = GetSavedPhotoAlbum(id);
    if (!album) {
        // The first pieces take the same way as later ones, so an album filled in one go is
        // reported too.
        if (count > 0) Create<SavedPhotoAlbum>(id, row->PieceGoalCount).AddPiece(count, row->PieceGoalCount);
        return count;
    }
    const int before = album->count;
    album->AddPiece(count, row->PieceGoalCount);
    return album->count - before;
}

int SavedPhotoAlbum::SetPiece(int id, int count, MorvLogType /*logType*/) {
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(id);
    if (!row) return 0;
    auto* album = GetSavedPhotoAlbum(id);
    if (!album) album = &Create<SavedPhotoAlbum>(id, row->PieceGoalCount);
    const int before = album->count;
    album->SetPiece(count, row->PieceGoalCount);
    return album->count - before;
}

void SavedPhotoAlbum::AddPiece(int addCount, int maxCount) {
    // A full album takes no more pieces, which keeps the quest and the log below from being
    // reported again.
    if (addCount > 0 && count >= maxCount) return;
    // With a goal of 9, 7 pieces and 5 more give 9, and the rest is lost.
    SetPiece(int(std::clamp<int64_t>(int64_t(count) + addCount, 0, maxCount)), maxCount);
    // Only a gain that reaches the goal goes on. Taking pieces away ends here.
    if (addCount <= 0 || count < maxCount) return;
    QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::GetPhotoAlbum, 1}});
    ClientLogManager::WritePhotoCompleteLog(id);
}

void SavedPhotoAlbum::SetPiece(int newCount, int maxCount) {
    count = std::clamp(newCount, 0, maxCount);
    // Falling below the goal clears the time. Setting a full album to full again renews it.
    completedTime = count == maxCount ? TimeStamp::GetServerNow() : 0;
    UpdateDataToDB();
}

void SavedPhotoAlbum::CheckValidation() {
    if (!Table::PhotoAlbum.TryGetPhotoAlbumById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has pieces of the unknown album {}", id));
    else if (count > goalCcount)
        TableManager::AddTableVerificationResult(fmt::format("the player has {} pieces of the album {}", count, id));
}

void SavedPhotoAlbum::TakeDifference(SavedBlock& serverData) {
    if (count != static_cast<SavedPhotoAlbum&>(serverData).count) KeepLocalState();
}
}
