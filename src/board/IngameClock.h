// The clock of the board: what changes the game waits on it, counted in frames, and hosts its sequences here.
//
//     co_await IngameClock::Wait(0.3f);
#pragma once
#include "util/MonoSingleton.h"

class IngameClock : public MonoSingleton<IngameClock> {
public:
    inline static float unit = 0, baseUnit = 0; // seconds of one step

    static int ToTicks(float seconds);         // rounded down. What is no number, or without end, is no wait
    static int ToTicksMinusOne(float seconds); // never below 0
    static Frames Wait(float seconds) { return Frames(ToTicks(seconds)); }
    static void ScaleUnit(float a);

    static SequenceRef StartRoutine(Sequence sequence) { return GetInstance().StartSequence(std::move(sequence)); }
    static void StopRoutine(const SequenceRef& sequence) { StopSequence(sequence); }

    void Init() override;
    DESCRIBE(IngameClock, MonoSingleton<IngameClock>)
};
