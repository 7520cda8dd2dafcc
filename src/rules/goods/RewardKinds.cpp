/*
 * Keeps one list for each sort of kind, filled by the constructors during program start and
 * searched by type, where the first entry wins.
 */
#include "rules/goods/RewardKinds.h"

namespace {
template <class Kind> std::vector<const Kind*>& All() {
    // Built on first use, because static kinds in other sources register in no fixed order before
    // main.
    static std::vector<const Kind*> kinds;
    return kinds;
}
template <class Kind, class Type> const Kind* FindKind(Type type) {
    const auto found = std::ranges::find(All<Kind>(), type, &Kind::type);
    return found == All<Kind>().end() ? nullptr : *found;
}
}

RewardKind::RewardKind(DataGroupType type, Give give, Has has) : type(type), give(give), has(has) {
    All<RewardKind>().push_back(this);
}
const RewardKind* RewardKind::Find(DataGroupType type) {
    return FindKind<RewardKind>(type);
}

ItemKind::ItemKind(ItemType type, Give give, Change change) : type(type), give(give), change(change) {
    All<ItemKind>().push_back(this);
}
const ItemKind* ItemKind::Find(ItemType type) {
    return FindKind<ItemKind>(type);
}
