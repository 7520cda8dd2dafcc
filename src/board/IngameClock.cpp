/*
 * Converts seconds into frames of the board and runs routines on it; ScaleUnit and StartRoutine
 * need a board that exists.
 */
#include "board/IngameClock.h"
#include "board/Board.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

namespace {
float ReadUnit() {
    return TableManager::GetConstFloat(ConstKey::BoardFrame);
}
}

float IngameClock::GetUnit() {
    const Board* board = Board::GetInstance();
    return board ? board->frameSeconds : ReadUnit();
}

void IngameClock::ScaleUnit(float factor) {
    // Starts from the table's value, so repeated factors don't multiply. Factor 2 doubles the
    // unit, which halves the frames of a wait.
    MustHold(Board::GetInstance())->frameSeconds = ReadUnit() * factor;
}

int IngameClock::ToTicks(float seconds) {
    const float ticks = seconds / GetUnit();
    // A unit of 0 ends here as well.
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
