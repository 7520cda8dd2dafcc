// What a special chip is about to hit, and when.
#pragma once
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include "util/Points.h"
#include <utility>
#include <vector>

class Chip;

// Keeps the chip that is aimed at from falling, for as long as the mark lives.
class AimMark {
public:
    explicit AimMark(Chip* chip);
    AimMark(AimMark&& other) noexcept : chip_(std::exchange(other.chip_, nullptr)) {}
    AimMark& operator=(AimMark&& other) noexcept {
        std::swap(chip_, other.chip_);
        return *this;
    }
    ~AimMark();
    Chip* Get() const; // none: the chip has gone

private:
    UseRef<Chip> chip_;
};

// One hit of one cell. Whoever stands there when it comes takes it, whomever it was aimed at.
struct DamageTarget {
    DamageTarget(Chip* chip, float delay, bool paint, int hitId, int sourceId, Point2 cell)
        : chip(chip), delay(delay), paint(paint), hitId(hitId), sourceId(sourceId), cell(cell) {}

    AimMark chip; // none: the cell alone
    float delay;  // seconds
    bool paint;   // also lays the carpet
    int hitId;    // what has several lives loses one for each
    int sourceId; // 0: no chip
    Point2 cell;
};
using DamageTargets = std::vector<DamageTarget>;
void AddOtherCells(DamageTargets& targets, DamageTargets added); // of a second blow, but for cells that are hit already

// The cells over which a line ran from a cell on, for the walls between them.
struct LineSegment {
    Point2 cell;
    Direction direction;
    int count;
};

// A chip beside a prism that goes off, and whose splash it gets.
struct PrismSplashTarget {
    UseRef<Chip> chip;
    ChipElement element;
};
