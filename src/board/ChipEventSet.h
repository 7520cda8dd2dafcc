// Which chips an event is due for, or running on: a list for each kind of event, in the order of their entry.
#pragma once
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <algorithm>
#include <array>
#include <vector>

class ChipAbstract;
using ChipList = std::vector<UseRef<ChipAbstract>>;

class ChipEventSet {
public:
    void Add(ChipEventType kind, ChipAbstract* chip);    // at most once
    bool Remove(ChipEventType kind, ChipAbstract* chip); // false: it was not listed
    bool Contains(ChipEventType kind, const ChipAbstract* chip) const;
    bool ContainsChip(const ChipAbstract* chip) const;
    bool HasOnlyMatchCheck(const ChipAbstract* chip) const; // listed under nothing else
    bool HasAnyChip() const;
    int GetCount(ChipEventType kind) { return int(GetChips(kind).size()); }
    ChipList& GetChips(ChipEventType kind); // without those that are gone
    void Clear();

private:
    std::array<ChipList, size_t(ChipEventType::Change) + 1> events_;
};
