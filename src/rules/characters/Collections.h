// Collections of friends and costumes, photo albums whose pieces drop from stages, and the red dots of both.
#pragma once
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

namespace Table {
struct tb_Collection;
struct tb_PhotoAlbum;
}
namespace UserData {
class SavedPhotoAlbum;
}

struct PhotoAlbumEntry {
    int albumId = 0;
    UserData::SavedPhotoAlbum* block = nullptr;
    const Table::tb_PhotoAlbum* row = nullptr;

    int GetCollectedCount() const;
};
struct PhotoAlbumSummary {
    std::vector<PhotoAlbumEntry> entries;
    int albumCount = 0, completedCount = 0; // Albums without a picture don't count.
};

namespace Collections {
int CountOwnedTargets(int groupId);
bool IsGroupComplete(int groupId);
int CountCompleteGroups();
bool IsOpen();
bool HasNewReward();
bool HasRedDot();
std::optional<RewardLines> ClaimReward(int collectionId);
void LogProgress(DataGroupType type, int targetId);

std::optional<PhotoAlbumSummary> GetPhotoAlbumSummary();
std::vector<const Table::tb_PhotoAlbum*> GetPhotoAlbumDropCandidates(IngameType mode, int zoneId, int stageId);
int PickPhotoAlbumForStage(IngameType mode, int stageId);
int GrantPhotoAlbumPiece(IngameType mode, int stageId); // Returns the album; 0: there was no piece.
bool IsPhotoAlbumCompletionSeen(int albumId);
void SavePhotoAlbumState(); // The red dot tells what was completed by now.
bool HasPhotoAlbumRedDot();
bool HasCharacterRedDot();
}

namespace Rewards {
struct Claim;
Claim ClaimOf(const Table::tb_Collection& head); // The claim opens once the whole collection is owned.
}
