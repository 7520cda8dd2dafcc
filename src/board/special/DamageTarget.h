// A cell that a special chip is about to hit, and when.
#pragma once
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include "util/Points.h"
#include <utility>
#include <vector>

class Chip;

// The chip that is aimed at can't fall while the mark lives.
class AimMark {
public:
    explicit AimMark(Chip* chip);
    AimMark(AimMark&& other) noexcept : chip_(std::exchange(other.chip_, nullptr)) {}
    AimMark& operator=(AimMark&& other) noexcept {
        std::swap(chip_, other.chip_);
        return *this;
    }
    ~AimMark();
    Chip* Get() const; // Null once the chip has gone.

private:
    UseRef<Chip> chip_;
};

// One hit on one cell. Whichever chip is there when it lands takes it, not the one that it was aimed at.
struct DamageTarget {
    DamageTarget(Chip* chip, float delay, bool paint, int hitId, Point2 cell)
        : chip(chip), delay(delay), paint(paint), hitId(hitId), cell(cell) {}

    AimMark chip; // Null if only the cell is hit.
    float delay;  // Seconds.
    bool paint;   // The hit also spreads the lawn.
    int hitId;    // Chips with several lives lose one for each id.
    Point2 cell;
};
using DamageTargets = std::vector<DamageTarget>;
// Adds the targets of a second blow, except for cells that are hit already.
void AddOtherCells(DamageTargets& targets, DamageTargets added);

// A line that ran over these cells hits the walls between them, too.
struct LineSegment {
    Point2 cell;
    Direction direction;
    int count;
};

// A chip beside a prism that goes off, and the colour of the splash that hits it.
struct PrismSplashTarget {
    UseRef<Chip> chip;
    ChipElement element;
};
