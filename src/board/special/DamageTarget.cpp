/*
 * Counts on each chip the marks that aim at it, up when one is made and down when it dies, and
 * joins two blows without hitting a cell of the first again.
 */
#include "board/special/DamageTarget.h"
#include "board/chips/Chip.h"

AimMark::AimMark(Chip* chip) : chip_(chip) {
    if (chip) ++chip->damageTargeted;
}
AimMark::~AimMark() {
    if (Chip* chip = Get()) --chip->damageTargeted;
}
Chip* AimMark::Get() const {
    return chip_;
}

void AddOtherCells(DamageTargets& targets, DamageTargets added) {
    std::erase_if(added, [&](const DamageTarget& target) {
        return std::ranges::find(targets, target.cell, &DamageTarget::cell) != targets.end();
    });
    std::ranges::move(added, std::back_inserter(targets));
}
