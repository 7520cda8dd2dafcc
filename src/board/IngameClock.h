// The time of the board. Everything that changes the game waits in whole frames, and runs its sequences on the board.
//
//     co_await IngameClock::Wait(0.3f);
#pragma once
#include "engine/scene/Sequence.h"

namespace IngameClock {
float GetUnit();              // Seconds of one frame of the board. Each play takes them from the table.
void ScaleUnit(float factor); // Above 1, everything on the board goes faster, until the play ends.

int ToTicks(float seconds);         // Rounded down. 0 for NaN and infinity.
int ToTicksMinusOne(float seconds); // Never below 0.
inline Frames Wait(float seconds) {
    return Frames(ToTicks(seconds));
}

SequenceRef StartRoutine(Sequence sequence); // Ends with the play.
void StopRoutine(const SequenceRef& sequence);
}
