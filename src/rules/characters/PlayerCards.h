// Summoning characters, the player's own profile card, the overview of photo albums, and the price of a new nickname.
#pragma once
#include "protocol/Messages.h"
#include "tables/SummonQuest.h"
#include <optional>
#include <string>
#include <vector>

namespace Table {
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

namespace Characters {
std::vector<Table::SummonQuest> GetSummonQuests(int group);
bool CanSummon(int group);
void Summon(int group);
}

namespace PlayerCards {
PMUserProfileDetail BuildOwn();
std::optional<PhotoAlbumSummary> GetPhotoAlbumSummary();

int GetNicknameChangePrice(); // The first change is free.
void PayNicknameChange();
}
