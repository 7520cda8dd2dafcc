// Chips that match, and the special chip that they make.
#pragma once
#include "board/chips/ChipEventSet.h"
#include "util/ChipElement.h"
#include <string>

struct MatchGroupInfo {
    ChipList chips;                                   // Each chip once.
    std::vector<int> positionCodes;                   // Their cells, sorted, to recognise the same match.
    ChipElement pattern = ChipElement::Invalid;       // The shape, named by a special chip. Invalid: three in a row.
    ChipElement resultElement = ChipElement::Invalid; // The chip that it makes. A row of four clears a column.
    UseRef<Chip> hostChip;                            // This chip becomes the special one.
    UseRef<Chip> originChip;                          // The check of this chip found the match.
    std::string resultNameId;                         // The name of the special chip's row.

    void Reset() { *this = {}; }
    void AddChip(Chip* chip);
    bool Contains(const Chip* chip) const;
    bool ContainsAll(const ChipList& others) const;
    bool ContainsAny(const ChipList& others) const;
    void BuildKey();
    void StampResultElement() const;
    bool ApplySpecialRecord(); // False if no special chip comes of it.
    Chip* GetTopLeftChip() const;
};
