// For each kind of event, the chips that wait for it or play it, in the order in which they were added.
#pragma once
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <array>
#include <vector>

class Chip;
using ChipList = std::vector<UseRef<Chip>>;

class ChipEventSet {
public:
    void Add(ChipEventType kind, Chip* chip);    // Does nothing if it is listed already.
    bool Remove(ChipEventType kind, Chip* chip); // False if it was not listed.
    bool Contains(ChipEventType kind, const Chip* chip) const;
    bool ContainsChip(const Chip* chip) const;
    bool HasOnlyMatchCheck(const Chip* chip) const;
    bool HasAnyChip();
    int GetCount(ChipEventType kind) { return int(GetChips(kind).size()); }
    ChipList& GetChips(ChipEventType kind); // Chips that are gone are left out.

private:
    std::array<ChipList, size_t(ChipEventType::Change) + 1> events_;
};
