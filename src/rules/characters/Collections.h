// Collections of characters, photo albums whose pieces drop from stages, and the red dots of both.
#pragma once
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

namespace Table {
struct tb_Collection;
struct tb_PhotoAlbum;
}

namespace Collections {
int CountOwnedTargets(int groupId);
bool IsGroupComplete(int groupId);
int CountCompleteGroups();
bool IsOpen();
bool HasNewReward();
bool HasRedDot();
std::optional<RewardLines> ClaimReward(int collectionId);
void LogProgress(DataGroupType type, int targetId);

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
