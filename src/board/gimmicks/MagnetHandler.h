// Magnets of both poles in one row or column pull together, the nearest pair first.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/scene/Sequence.h"

class MagnetHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);
    bool CanPull() const { return FindPair().magnetN; }
    Sequence PullAll(); // Goes on until there is no pair.

private:
    using Magnets = std::vector<UseRef<Chip>>;
    struct Pair {
        UseRef<Chip> magnetN, magnetS; // Null if there is no pair.
    };
    Pair FindPair() const;
    Sequence Pull(Pair pair);
    static void HitCell(AreaInfo* cell, DamageType cause, int damageNo, Direction side);

    Magnets magnetsN_, magnetsS_;
};
