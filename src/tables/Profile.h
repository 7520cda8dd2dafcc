// Images, frames and backgrounds of the player's profile, and photo albums.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

// None is -1 so that Left, Right and Top count from 0 to 2.
enum class ProfileDecoDirection { None = -1, Left, Right, Top };
DESCRIBE_ENUM(ProfileDecoDirection, None, Left, Right, Top)

namespace Table {
struct tb_Profile {
    int Id = 0;
    std::string Locale;
    ::ProfileType ProfileType = ::ProfileType::None;
    ::GetType GetType = ::GetType::None; // The way to get it.
    // Its meaning depends on GetType, so read that first.
    int TargetTableId = 0;               // The row that says more; for Achieve, the quest.
    std::string LockDesc, Atlas, Icon;
    ProfileDecoDirection DecoDirection = ProfileDecoDirection::Left;
    std::string DecoAtlas, DecoIcon;
    int Order = 0;
    bool ActiveWhenAcquire = false; // Listed only once it is owned.
    bool Active = false;
    COLUMNS(tb_Profile, Id, Locale, ProfileType, GetType, TargetTableId, LockDesc, Atlas, Icon, DecoDirection,
            DecoAtlas, DecoIcon, Order, ActiveWhenAcquire, Active)
};

struct ProfileTable : TableOf<&tb_Profile::Id> {
    // Finds inactive rows too; TryGetActiveProfileById gives null for those.
    const tb_Profile* TryGetProfileById(int id) const { return Find(id); }
    const tb_Profile* TryGetActiveProfileById(int id) const;
    // Hands out the table's own list, not a copy: the next PostLoad empties and refills it, so
    // don't keep iterators across a load.
    const std::vector<const tb_Profile*>& GetActiveProfiles() const { return activeProfiles_; }
    int GetDefaultFrameId() const { return GetFirstDefault(ProfileType::Frame); } // 0: there is none.
    int GetDefaultBackgroundId() const { return GetFirstDefault(ProfileType::Background); }
    void PostLoad() override;

private:
    // Gives the Id of the first active row of this type whose GetType is Default. Where several
    // qualify, the order of the table's rows decides.
    int GetFirstDefault(ProfileType type) const;

    // Points at the rows that the table holds and owns none of them. Empty until PostLoad has run,
    // and until then both getters of defaults return 0.
    std::vector<const tb_Profile*> activeProfiles_;
};
extern ProfileTable Profile;

struct tb_PhotoAlbum {
    int Id = 0;
    std::string FileName, Story, Hint;
    int PieceNumber = 0, PieceGoalCount = 0;
    std::vector<std::string> RewardDropMode; // Capital letters.
    std::vector<int> RewardDropNormalArea, RewardDropNightArea;
    std::vector<int> RewardDropLevelNumber; // Last digits of stages.
    int RewardDropProb = 0, RewardDropWeight = 0;
    COLUMNS(tb_PhotoAlbum, Id, FileName, Story, Hint, PieceNumber, PieceGoalCount, RewardDropMode, RewardDropNormalArea,
            RewardDropNightArea, RewardDropLevelNumber, RewardDropProb, RewardDropWeight)
};

// Adds no index of its own, so finding albums by anything but Id means walking the rows.
struct PhotoAlbumTable : TableOf<&tb_PhotoAlbum::Id> {
    const tb_PhotoAlbum* TryGetPhotoAlbumById(int id) const { return Find(id); }
};
extern PhotoAlbumTable PhotoAlbum;
}
