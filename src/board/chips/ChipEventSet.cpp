/*
 * Holds one ordered list of chip references per event kind, without duplicates. Entries whose chip
 * is gone stay until GetChips, or a count made through it, clears them out; Contains merely skips
 * them and so can be const.
 */
#include "board/chips/ChipEventSet.h"
#include "board/chips/Chip.h"

ChipList& ChipEventSet::GetChips(ChipEventType kind) {
    ChipList& chips = events_[size_t(kind)];
    std::erase_if(chips, [](const auto& chip) { return !chip; });
    return chips;
}

void ChipEventSet::Add(ChipEventType kind, Chip* chip) {
    if (chip && !Contains(kind, chip)) events_[size_t(kind)].push_back(chip);
}

bool ChipEventSet::Remove(ChipEventType kind, Chip* chip) {
    return std::erase(events_[size_t(kind)], chip) > 0;
}

bool ChipEventSet::Contains(ChipEventType kind, const Chip* chip) const {
    return chip && std::ranges::any_of(events_[size_t(kind)],
                                       [&](const auto& listed) { return listed.Id() == chip->Id() && listed; });
}

bool ChipEventSet::ContainsChip(const Chip* chip) const {
    return Contains(ChipEventType::MatchCheck, chip) || !HasOnlyMatchCheck(chip);
}

bool ChipEventSet::HasOnlyMatchCheck(const Chip* chip) const {
    // Starts at 1 because kind 0 is MatchCheck, which must stay the first value. A chip that is on
    // no list passes as well.
    for (size_t kind = 1; kind < events_.size(); ++kind)
        if (Contains(ChipEventType(kind), chip)) return false;
    return true;
}

bool ChipEventSet::HasAnyChip() {
    for (size_t kind = 0; kind < events_.size(); ++kind)
        if (GetCount(ChipEventType(kind)) > 0) return true;
    return false;
}
