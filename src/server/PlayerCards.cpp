/*
 * Functions for the photo album, getting characters, the profile and the price of a nickname; each
 * runs NOT_BUILT(), and those with a result return an empty initializer.
 */
#include "server/PlayerCards.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"

int PhotoAlbumEntry::GetCollectedCount() const {
    NOT_BUILT();
    return {};
}
namespace ServerData {
std::vector<Table::SummonQuest> GetCharacterGetStates(int /*group*/) {
    NOT_BUILT();
    return {};
}
bool CanGetCharacter(int /*group*/) {
    NOT_BUILT();
    return {};
}
void SummonCharacter(int /*group*/) {
    NOT_BUILT();
}
PMUserProfileDetail BuildLocalProfileDetail() {
    NOT_BUILT();
    return {};
}
std::optional<PhotoAlbumSummary> GetPhotoAlbumSummary() {
    NOT_BUILT();
    // No summary, as opposed to a summary filled with zeros; the optional has to be tested before
    // use.
    return {};
}
int GetNicknameChangePrice() {
    NOT_BUILT();
    return {};
}
void PayNicknameChange() {
    NOT_BUILT();
}
}
