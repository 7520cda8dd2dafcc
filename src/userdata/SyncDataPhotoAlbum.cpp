/*
 * Answers photo album calls with nothing: each body runs NOT_BUILT(), and those with a result then
 * return null, an empty vector, false or 0, whatever the arguments.
 */
#include "userdata/SyncDataPhotoAlbum.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataPhotoAlbum::SyncDataPhotoAlbum(int /*id*/, int /*goalCount*/) {
    NOT_BUILT();
}
SyncDataPhotoAlbum* SyncDataPhotoAlbum::GetSyncDataPhotoAlbum(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataPhotoAlbum*> SyncDataPhotoAlbum::GetAllPhotoAlbumInfo() {
    NOT_BUILT();
    return {};
}
bool SyncDataPhotoAlbum::isCompleted(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataPhotoAlbum::GetPieceCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataPhotoAlbum::AddPiece(int /*id*/, int /*count*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
int SyncDataPhotoAlbum::SetPiece(int /*id*/, int /*count*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
// Two ints mean count and maxCount here; with a log type behind them the same places mean id and
// count, so leaving that argument out can change the meaning and still compile.
void SyncDataPhotoAlbum::AddPiece(int /*count*/, int /*maxCount*/) {
    NOT_BUILT();
}
void SyncDataPhotoAlbum::SetPiece(int /*count*/, int /*maxCount*/) {
    NOT_BUILT();
}
void SyncDataPhotoAlbum::CheckValidation() {
    NOT_BUILT();
}
void SyncDataPhotoAlbum::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
