// The time of the board. Everything that changes the game waits in whole frames, and runs its sequences on the board.
//
//     co_await IngameClock::Wait(0.3f);
#pragma once
#include "engine/scene/Sequence.h"

namespace IngameClock {
// A frame of the board. A little less than a real one, or whole frames would be rounded down.
constexpr float FrameSeconds = 0.016666f;

float GetUnit();              // FrameSeconds, times the factor of the play.
void ScaleUnit(float factor); // Above 1, everything on the board goes faster, until the play ends.

int ToTicks(float seconds);         // Rounded down. 0 for NaN and infinity.
int ToTicksMinusOne(float seconds); // Never below 0.
inline Frames Wait(float seconds) {
    return Frames(ToTicks(seconds));
}

SequenceRef StartRoutine(Sequence sequence); // Ends with the play.
void StopRoutine(const SequenceRef& sequence);
}
