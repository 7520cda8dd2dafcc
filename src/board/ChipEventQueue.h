// What every chip of the board waits for or is busy with, and the one way by which a hit reaches a chip.
//
// The board loop takes the waiting chips from the front of their lists, and lists them as playing while their event
// runs. The board has come to rest once nothing is listed but special events.
#pragma once
#include "board/ChipEventSet.h"
#include "util/ChipElement.h"
#include "util/Points.h"

class AreaInfo;

struct ChipHit {
    DamageType cause = DamageType::Invalid;
    ChipElement source = ChipElement::Invalid; // what strikes
    int hitId = 0;                             // the same for all that one blow hits
    int sourceId = 0;                          // who struck
    float delay = 0;                           // seconds
    bool isForced = false;                     // also reaches chips that are immune for a moment
    std::optional<Point2> at;                  // the cell that is struck, if it isn't the chip's own
};

class ChipEventQueue {
public:
    void AddChipEvent(ChipEventState state, ChipEventType kind, Chip* chip);
    void RemoveChipEvent(ChipEventState state, ChipEventType kind, Chip* chip);
    void MoveChipEvent(ChipEventState from, ChipEventState to, ChipEventType kind, Chip* chip);
    bool ContainsChipEvent(ChipEventState state, ChipEventType kind, const Chip* chip) const;
    bool ContainsChip(ChipEventState state, const Chip* chip) const;
    bool IsChipIdle(ChipEventState state, const Chip* chip) const; // at most waits for a match check
    int CountChipEvents(ChipEventState state, ChipEventType kind);
    ChipList& GetChipList(ChipEventState state, ChipEventType kind); // live, of Waiting or of Playing
    bool HasAnyEvent() const;
    void ForgetChip(Chip* chip); // it goes back to its pool
    void Clear();

    void QueueMatchCheckAll(); // each chip that could be in a match
    void QueueBreak(Chip* chip);
    void FinishMove(Chip* chip, bool keepPlaying, bool skipMatchCheck);
    // A falling chip passes from one cell to the next; either may lie outside the board. False: it has arrived.
    bool HandOverFallingChip(AreaInfo* from, AreaInfo* to);

    // ---- Hits ----
    // Without a chip, the struck cell's covers may still take it. True: it is the chip's first hit of this pass.
    bool ApplyDamage(Chip* chip, const ChipHit& hit);
    // What a chip that breaks does to the one beside it.
    void SendSplash(AreaInfo* cell, DamageType cause, ChipElement sourceElement, int hitId, int sourceId);
    void ApplyNextSequenceMagic(); // hits the first of those who wait their turn
    static bool CanTakeDamageFrom(const Chip* chip, DamageType cause);

private:
    static bool TakesFurtherHit(Chip& chip, DamageType cause); // of a chip that waits for its damage already

    ChipEventSet playing_, waiting_;
};
