/*
 * Runs NOT_BUILT() in each function; the count is 0 and both sorted lists are empty, whatever
 * order is asked for.
 */
#include "userdata/CharacterLists.h"
#include "engine/base/Log.h"

namespace RewardManager {
void RebuildCharacterLists() {
    NOT_BUILT();
}
int GetOwnedCharacterCount() {
    NOT_BUILT();
    return {};
}
const std::vector<int>& GetOwnedSorted(CharacterSortType /*order*/) {
    NOT_BUILT();
    static std::vector<int> none;
    return none;
}
const std::vector<int>& GetNotOwnedSorted(CharacterSortType /*order*/) {
    NOT_BUILT();
    static std::vector<int> none;
    return none;
}
}
