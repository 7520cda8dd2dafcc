// Chips that match, and the special chip that they make.
#pragma once
#include "board/ChipEventSet.h"
#include "util/ChipElement.h"
#include <string>

struct MatchGroupInfo {
    ChipList chips;                                   // each once
    std::vector<int> positionCodes;                   // of their cells, sorted: equal ones are the same match
    ChipElement pattern = ChipElement::Invalid;       // the shape, named by a special chip. Invalid: a plain three
    ChipElement resultElement = ChipElement::Invalid; // what it makes: of a row of four, a chip that clears the column
    UseRef<Chip> hostChip;                            // becomes the special chip
    UseRef<Chip> originChip;                          // whose check found the match
    std::string resultNameId;                         // of the special chip's row

    void Reset() { *this = {}; }
    void AddChip(Chip* chip);
    bool Contains(const Chip* chip) const;
    bool ContainsAll(const ChipList& others) const;
    bool ContainsAny(const ChipList& others) const;
    void BuildKey();
    void StampResultElement() const;
    bool ApplySpecialRecord(); // false: it makes none
    Chip* GetTopLeftChip() const;
};
