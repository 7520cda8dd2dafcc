/*
 * Answers questions about collections and photo albums with fixed values: each function calls
 * NOT_BUILT() and touches no other state. The braces in the return statements take their meaning
 * from the return type: 0 for a count or an id, false for a question, an empty list for the drop
 * candidates and std::nullopt for the claimed rewards. A caller of ClaimCollectionReward must
 * therefore test the optional before reading its list. The functions don't call each other, so
 * their order is free.
 */
#include "util/Collections.h"
#include "engine/base/Log.h"

namespace GameUtil {
int CountOwnedCollectionTargets(int /*groupId*/) {
    NOT_BUILT();
    return {};
}
bool IsCollectionGroupComplete(int /*groupId*/) {
    NOT_BUILT();
    return {};
}
int CountCompleteCollectionGroups() {
    NOT_BUILT();
    return {};
}
bool IsCollectionOpen() {
    NOT_BUILT();
    return {};
}
bool HasNewCollectionReward() {
    NOT_BUILT();
    return {};
}
bool HasCollectionRedDot() {
    NOT_BUILT();
    return {};
}
std::optional<std::vector<RewardInfo>> ClaimCollectionReward(int /*collectionId*/) {
    NOT_BUILT();
    return {};
}
void LogCollectionProgress(DataGroupType /*type*/, int /*targetId*/) {
    NOT_BUILT();
}
std::vector<const Table::tb_PhotoAlbum*> GetPhotoAlbumDropCandidates(IngameType /*mode*/, int /*zoneId*/,
                                                                     int /*stageId*/) {
    NOT_BUILT();
    return {};
}
int PickPhotoAlbumForStage(IngameType /*mode*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
int GrantPhotoAlbumPiece(IngameType /*mode*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
bool RollPercentChance(float /*percent*/) {
    NOT_BUILT();
    return {};
}
bool IsPhotoAlbumCompletionSeen(int /*albumId*/) {
    NOT_BUILT();
    return {};
}
void SavePhotoAlbumState() {
    NOT_BUILT();
}
bool HasPhotoAlbumRedDot() {
    NOT_BUILT();
    return {};
}
bool HasCharacterRedDot() {
    NOT_BUILT();
    return {};
}
}
