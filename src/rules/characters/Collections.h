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
int CountOwnedCollectionTargets(int groupId);
bool IsCollectionGroupComplete(int groupId);
int CountCompleteCollectionGroups();
bool IsCollectionOpen();
bool HasNewCollectionReward();
bool HasCollectionRedDot();
std::optional<std::vector<RewardInfo>> ClaimCollectionReward(int collectionId);
void LogCollectionProgress(DataGroupType type, int targetId);

std::vector<const Table::tb_PhotoAlbum*> GetPhotoAlbumDropCandidates(IngameType mode, int zoneId, int stageId);
int PickPhotoAlbumForStage(IngameType mode, int stageId);
int GrantPhotoAlbumPiece(IngameType mode, int stageId); // the album, 0: none
bool IsPhotoAlbumCompletionSeen(int albumId);
void SavePhotoAlbumState();
bool HasPhotoAlbumRedDot();
bool HasCharacterRedDot();
}

namespace Rewards {
struct Claim;
Claim ClaimOf(const Table::tb_Collection& head); // open once all of the collection is owned
}

namespace Values {
bool RollPercentChance(float percent);
constexpr int LastDigit(int number) {
    return number < 0 ? -(number % 10) : number % 10; // never negative
}
}
