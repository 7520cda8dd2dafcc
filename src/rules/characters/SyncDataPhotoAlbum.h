// The pieces that the player has of one photo album.
#pragma once
#include "userdata/SyncDataBase.h"

namespace UserData {
// Static methods take an album id and find the block themselves; the instance ones change this
// block and rely on the caller for the goal.
class SyncDataPhotoAlbum : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::PhotoAlbum;

    int id = 0;
    int count = 0;
    // Copied from the table at creation and used by CheckValidation; IsCompleted and the adding
    // methods take the goal from the table.
    int goalCcount = 0; // when the first piece was got
    // Server time at which the count was set to the goal; 0 while it is below.
    int completedTime = 0;

    SyncDataPhotoAlbum() = default;
    SyncDataPhotoAlbum(int id, int goalCount);

    static SyncDataPhotoAlbum* GetSyncDataPhotoAlbum(int id);
    static std::vector<SyncDataPhotoAlbum*> GetAllPhotoAlbumInfo();
    static bool IsCompleted(int id);
    static int GetPieceCount(int id);
    static int AddPiece(int id, int count, morvLogType logType); // the change
    static int SetPiece(int id, int count, morvLogType logType);

    void AddPiece(int count, int maxCount);
    void SetPiece(int count, int maxCount);

    void CheckValidation() override;
    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataPhotoAlbum, SyncDataBase, id, count, goalCcount, completedTime)
};
}
