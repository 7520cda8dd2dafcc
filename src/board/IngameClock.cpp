#include "board/IngameClock.h"
#include "board/Board.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

namespace {
float unit = 0, baseUnit = 0;
}

void IngameClock::ReadUnit() {
    unit = baseUnit = TableManager::GetConstFloat(ConstKey::BoardUnit);
}

void IngameClock::ScaleUnit(float factor) {
    unit = baseUnit * factor;
}

float IngameClock::GetUnit() {
    return unit;
}

int IngameClock::ToTicks(float seconds) {
    const float ticks = seconds / unit;
    return std::isfinite(ticks) ? Maths::Floor(ticks) : 0;
}

int IngameClock::ToTicksMinusOne(float seconds) {
    return std::max(0, ToTicks(seconds) - 1);
}

SequenceRef IngameClock::StartRoutine(Sequence sequence) {
    return MustHold(Board::GetInstance())->StartSequence(std::move(sequence));
}

void IngameClock::StopRoutine(const SequenceRef& sequence) {
    Component::StopSequence(sequence);
}
