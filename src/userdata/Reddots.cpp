/*
 * Keeps the red dots in a cached table, where type and id are packed into one key. Lookups,
 * additions and removals all build that key the same way.
 */
#include "userdata/Reddots.h"
#include "userdata/RowCache.h"

namespace UserData {
namespace {
constexpr int64_t KindFactor = 10'000'000'000; // A red dot's key is its type times this, plus its id.

RowMap<&ReddotDB::Key> reddots;

int64_t ReddotKey(ReddotType type, int id) {
    // The cast comes first so that the product is made in 64 bits: type 2 with id 35 gives
    // 20,000,000,035. A non-negative int id stays below the factor, so two types cannot share a
    // key.
    return int64_t(type) * KindFactor + id;
}
}

const std::map<int64_t, ReddotDB>& GetReddots() {
    return reddots.All();
}

const ReddotDB* GetReddot(ReddotType type, int id) {
    return reddots.Find(ReddotKey(type, id));
}

bool HasReddot(ReddotType type, int id) {
    return GetReddot(type, id) != nullptr;
}

bool HasReddotOfType(ReddotType type) {
    // Goes by the stored type and looks through the rows until one matches, so no id is needed.
    return std::ranges::any_of(reddots.All(), [&](const auto& entry) { return entry.second.type == int(type); });
}

void AddReddot(ReddotType type, int id) {
    // A dot that is already there stays as it is, because Add turns down a taken key.
    reddots.Add({ReddotKey(type, id), int(type), id});
}

void RemoveReddot(ReddotType type, int id) {
    reddots.Remove(ReddotKey(type, id));
}
}
