// How the board comes into view, row by row, and the waves that run over it with the gravity.
#pragma once
#include "board/AreaInfo.h"
#include <map>

class EmptySlot;

class BoardIntroSequence {
public:
    void RegisterBorderSlot(EmptySlot* border); // the first one of a place stays
    void ClearBorderSlots() { borders_.clear(); }
    EmptySlot* FindBorderSlot(Point2 place) const;
    void HideBoard() const; // while the stage is made ready
    Sequence Run(Action completed) const;

private:
    std::map<int64_t, Ref<EmptySlot>> borders_; // by cell; they also stand round the grid
};

class BoardWaveEffect {
public:
    // From the side where chips come in. stopRunning: those that still run end.
    static void StartWave(AreaWaveReason reason, bool bumpChips, bool stopRunning);
    void StartPeriodic(); // from time to time, while the board is calm
    void StopPeriodic();

private:
    static Sequence Periodic();
    SequenceRef periodic_;
};
