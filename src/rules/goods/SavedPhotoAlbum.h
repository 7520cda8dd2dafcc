// The pieces that the player has of one photo album.
#pragma once
#include "userdata/SavedBlock.h"

namespace UserData {
class SavedPhotoAlbum : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::PhotoAlbum;

    int id = 0;
    int count = 0;
    int goalCcount = 0; // The goal when the first piece was found.
    int completedTime = 0;

    SavedPhotoAlbum() = default;
    SavedPhotoAlbum(int id, int goalCount);

    static SavedPhotoAlbum* GetSavedPhotoAlbum(int id);
    static std::vector<SavedPhotoAlbum*> GetAllPhotoAlbumInfo();
    static bool IsCompleted(int id);
    static int GetPieceCount(int id);
    static int AddPiece(int id, int count, MorvLogType logType); // Returns by how much the count changed.
    static int SetPiece(int id, int count, MorvLogType logType);

    void AddPiece(int count, int maxCount);
    void SetPiece(int count, int maxCount);

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedPhotoAlbum, SavedBlock, id, count, goalCcount, completedTime)
};
}
