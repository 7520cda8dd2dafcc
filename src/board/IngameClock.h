// The clock of the board. Everything that changes the game waits on it, in whole frames, and runs its sequences here.
//
//     co_await IngameClock::Wait(0.3f);
#pragma once
#include "util/MonoSingleton.h"

class IngameClock : public MonoSingleton<IngameClock> {
public:
    inline static float unit = 0;                                      // Seconds of one step.
    static void ScaleUnit(float factor) { unit = baseUnit_ * factor; } // Of the one in the table.

    static int ToTicks(float seconds);         // Rounded down. 0 for NaN and infinity.
    static int ToTicksMinusOne(float seconds); // Never below 0.
    static Frames Wait(float seconds) { return Frames(ToTicks(seconds)); }

    static SequenceRef StartRoutine(Sequence sequence) { return GetInstance().StartSequence(std::move(sequence)); }
    static void StopRoutine(const SequenceRef& sequence) { StopSequence(sequence); }

    void Init() override;

private:
    inline static float baseUnit_ = 0;
    DESCRIBE(IngameClock, MonoSingleton<IngameClock>)
};
