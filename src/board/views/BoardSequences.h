// How the board comes into view, row by row, and the waves that run over it with the gravity.
#pragma once
#include "board/cells/AreaInfo.h"
#include <map>

class EmptySlot;

class BoardIntroSequence {
public:
    void RegisterBorderSlot(EmptySlot* border);    // The first border of a place stays.
    EmptySlot* FindBorderSlot(Point2 place) const; // Null without a border there.
    void HideBoard() const;
    Sequence Run(Action completed) const;

private:
    std::map<int64_t, Ref<EmptySlot>> borders_; // By cell; some are outside the grid.
};

class BoardWaveEffect {
public:
    // Starts on the side where chips enter, and ends the waves under way.
    static void StartWave(AreaWaveReason reason, bool nudgesChips = false);
    static void AddWave(AreaWaveReason reason, bool nudgesChips = false); // Those under way go on.
    void StartPeriodic(); // Starts a wave from time to time, while the board is calm.
    void StopPeriodic();

private:
    static Sequence Periodic();
    SequenceRef periodic_;
};
