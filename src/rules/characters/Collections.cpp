/*
 * Keeps two kinds of collecting: groups of things to own, which pay a reward once complete, and
 * photo albums, which are filled piece by piece from stages. A group's progress isn't stored but
 * counted anew from what the player owns, and only the claimed reward is saved. Album pieces are
 * picked by mode, zone and stage and then added as items. The red dots combine both kinds with
 * what the player has already looked at, which for the albums is kept in local preferences.
 */
#include "rules/characters/Collections.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/Summon.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Collection.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/Values.h"

namespace {
template <class T> bool Holds(const std::vector<T>& list, const T& value) {
    return std::ranges::find(list, value) != list.end();
}

// The table holds the modes in capitals, so the name is raised before it is compared. Normal and
// Night must also list the zone, each in its own column. League needs no zone, and other modes
// give nothing even if the table names them.
bool DropsIn(const Table::tb_PhotoAlbum& album, IngameType mode, int zoneId) {
    if (!Holds(album.RewardDropMode, Text::ToUpper(EnumText(mode)))) return false;
    switch (mode) {
    case IngameType::Normal: return Holds(album.RewardDropNormalArea, zoneId);
    case IngameType::Night: return Holds(album.RewardDropNightArea, zoneId);
    default: return mode == IngameType::League;
    }
}
}

// An album without a saved block has no pieces yet.
int PhotoAlbumEntry::GetCollectedCount() const {
    return block ? block->count : 0;
}

namespace Collections {
int CountOwnedTargets(int groupId) {
    const auto* group = Table::Collection.TryGetCollectionGroupById(groupId);
    if (!group) return 0;
    return int(std::ranges::count_if(group->Members, [](const Table::tb_Collection* row) {
        return RewardManager::HasReward(row->TargetDataGroupType, row->TargetId, 1);
    }));
}

// An unknown group is never complete, although its count of 0 might suggest it.
bool IsGroupComplete(int groupId) {
    const auto* group = Table::Collection.TryGetCollectionGroupById(groupId);
    return group && CountOwnedTargets(groupId) == int(group->Members.size());
}

int CountCompleteGroups() {
    const auto& groups = Table::Collection.GetGroupIds();
    return int(std::ranges::count_if(groups, IsGroupComplete));
}

bool IsOpen() {
    return UserData::GetMaxStageId() >= TableManager::GetConstInt(ConstKey::CollectionOpenStage);
}

bool HasNewReward() {
    return std::ranges::any_of(Table::Collection.GetGroupIds(), [](int groupId) {
        // The group's id is also the id of its head row, which carries the reward.
        const auto* head = Table::Collection.TryGetCollectionById(groupId);
        return head && Rewards::ClaimOf(*head).isOpen();
    });
}

// The dot stays off until collections are open, whatever waits inside.
bool HasRedDot() {
    return IsOpen() && (UserData::GetCollectionRedDot() == 0 || HasNewReward()); // 0: never looked at.
}
}

namespace Rewards {
// Describes the claim without carrying it out. The conditions run when isOpen is called, so they
// see the state of that moment. Both functions hold copies of the id and don't depend on the row.
// Only a head row can be open, so another member's id yields no reward.
Claim ClaimOf(const Table::tb_Collection& head) {
    const auto isOpen = [id = head.Id, isHead = head.IsHead()] {
        return isHead && Collections::IsGroupComplete(id) && !UserData::SavedBaseData::CheckCollectionRewarded(id);
    };
    const auto mark = [id = head.Id](const RewardLines&) { UserData::SavedBaseData::SetCollectionRewarded(id); };
    return {.logType = MorvLogType::CollectionReward,
            .isOpen = isOpen,
            .mark = mark,
            .table = RewardTableType::Collection,
            .tableId = head.Id};
}
}

namespace Collections {
std::optional<RewardLines> ClaimReward(int collectionId) {
    const auto* row = Table::Collection.TryGetCollectionById(collectionId);
    if (!row) return std::nullopt;
    auto lines =
        Rewards::ClaimReward(Rewards::ClaimOf(*row), {row->RewardDataGroupType, row->RewardID, row->RewardCount});
    // A claim that was refused returns no lines and so leaves no trace in the log.
    if (lines)
        ClientLogManager::WriteCollectionRewardLog(collectionId, int(row->CollectionType),
                                                   RewardTexts::FormatAll(*lines));
    return lines;
}

// Writes a line for each group row that has this target. The counts are of the present state, so
// call it after the thing was given: with 3 of 5 owned the line says incomplete, and with 5 of 5
// complete.
void LogProgress(DataGroupType type, int targetId) {
    for (const int groupId : Table::Collection.GetGroupIds()) {
        const auto* group = Table::Collection.TryGetCollectionGroupById(groupId);
        if (!group) continue;
        for (const auto* row : group->Members) {
            if (row->TargetDataGroupType != type || row->TargetId != targetId) continue;
            const int owned = CountOwnedTargets(groupId), total = int(group->Members.size());
            ClientLogManager::WriteCollectionCollectedLog(owned == total, groupId, int(row->CollectionType),
                                                          Texts::FormatIdPair(owned, total), targetId);
        }
    }
}

// ---- Photo albums ----

std::optional<PhotoAlbumSummary> GetPhotoAlbumSummary() {
    // An empty table gives no summary at all, which callers treat differently from one with zero
    // albums done.
    if (Table::PhotoAlbum.GetRows().IsEmpty()) return {};
    PhotoAlbumSummary summary;
    for (const auto& [id, row] : Table::PhotoAlbum.GetRows()) {
        summary.entries.push_back({id, UserData::SavedPhotoAlbum::GetSavedPhotoAlbum(id), &row});
        // An album without a file stays in the list, but counts neither in the total nor among the
        // completed.
        if (row.FileName.empty()) continue;
        ++summary.albumCount;
        summary.completedCount += UserData::SavedPhotoAlbum::IsCompleted(id);
    }
    return summary;
}

// A stage matches by its last digit, so an album that lists 7 drops in stages 7, 17 and 127 if
// mode and zone fit too.
std::vector<const Table::tb_PhotoAlbum*> GetPhotoAlbumDropCandidates(IngameType mode, int zoneId, int stageId) {
    std::vector<const Table::tb_PhotoAlbum*> candidates;
    for (const auto& [id, album] : Table::PhotoAlbum.GetRows())
        if (DropsIn(album, mode, zoneId) && Holds(album.RewardDropLevelNumber, Values::LastDigit(stageId)))
            candidates.push_back(&album);
    return candidates;
}

// The weight ranks the albums and isn't a chance. Of the weights 10, 40 and 40 the first 40 is
// taken, and only its own chance is then rolled. Albums that are complete or have no file are
// removed before, so the next in rank moves up. 0 means no piece.
int PickPhotoAlbumForStage(IngameType mode, int stageId) {
    // The zone is ignored for League, so 0 merely fills the place.
    const int zoneId = mode == IngameType::League ? 0 : Table::Zone.GetZoneIdByStage(stageId);
    auto candidates = GetPhotoAlbumDropCandidates(mode, zoneId, stageId);
    std::erase_if(candidates, [](const Table::tb_PhotoAlbum* album) {
        return album->FileName.empty() || UserData::SavedPhotoAlbum::IsCompleted(album->Id);
    });
    const auto heaviest = std::ranges::max_element(candidates, {}, &Table::tb_PhotoAlbum::RewardDropWeight);
    if (heaviest == candidates.end()) return 0;
    // No other album is tried.
    return Values::RollPercentChance(float((*heaviest)->RewardDropProb)) ? (*heaviest)->Id : 0;
}

// A piece is stored as one item under the album's own id. The return value is that id, or 0 when
// the stage gives nothing.
int GrantPhotoAlbumPiece(IngameType mode, int stageId) {
    const int album = PickPhotoAlbumForStage(mode, stageId);
    if (album < 1) return album;
    Log::Debug("{} stage {} gives a piece of photo album {}", EnumText(mode), stageId, album);
    constexpr auto logType = MorvLogType::PhotoAlbumPiece;
    RewardManager::AddItem(album, 1, logType, ClientLogManager::NewKey(logType));
    return album;
}

// Without a stored list nothing counts as seen.
bool IsPhotoAlbumCompletionSeen(int albumId) {
    const auto seen = LocalPrefs::GetCompletedPhotoAlbums();
    return seen && Holds(seen->listCompleteAlbum, albumId);
}

void SavePhotoAlbumState() {
    // Set before the summary is asked for, so the check is noted even when the table is empty.
    LocalPrefs::SetPhotoAlbumChecked(true);
    const auto summary = GetPhotoAlbumSummary();
    if (!summary) return;
    std::vector<int> updated, completed;
    for (const PhotoAlbumEntry& entry : summary->entries) {
        // A goal of 0 would be met with no pieces at all and report the album as completed.
        if (entry.row->PieceGoalCount == 0 || entry.row->FileName.empty()) continue;
        updated.push_back(entry.albumId);
        if (entry.GetCollectedCount() >= entry.row->PieceGoalCount) completed.push_back(entry.albumId);
    }
    LocalPrefs::SavePhotoAlbumNews(updated, completed);
}

// The order decides the answer: with the check off the dot shows at once, and an empty table then
// hides it. After that it shows if no news was saved, if the list of updates is empty, or if a
// completed album hasn't been seen.
bool HasPhotoAlbumRedDot() {
    if (!LocalPrefs::IsPhotoAlbumNewsCheckOn()) return true;
    if (!GetPhotoAlbumSummary()) return false;
    const auto news = LocalPrefs::GetPhotoAlbumNews();
    return !news || news->listUpdateAlbum.empty() ||
           !std::ranges::all_of(news->listCompleteAlbum, IsPhotoAlbumCompletionSeen);
}

// Joins four separate reasons, and the later ones are only asked if the earlier ones gave no dot.
bool HasCharacterRedDot() {
    return UserData::SavedCharacter::CheckCharacterReddot() || HasRedDot() || HasPhotoAlbumRedDot() ||
           Characters::HasSummonable();
}
}
