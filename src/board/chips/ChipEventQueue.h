// Everything that the chips of the board wait for or are busy with, and the one way by which a hit reaches a chip.
//
// The board loop takes the waiting chips from the front of their lists, and lists them as playing while their event
// runs. The board has come to rest once nothing is listed but special events.
#pragma once
#include "board/chips/ChipEventSet.h"
#include "util/ChipElement.h"
#include "util/Points.h"

class AreaInfo;

struct ChipHit {
    DamageType cause = DamageType::Invalid;
    ChipElement source = ChipElement::Invalid; // The kind of chip that strikes.
    int hitId = 0;                             // All hits of one blow share it.
    float delay = 0;                           // Seconds.
    bool isForced = false;                     // Also reaches chips that are immune for a moment.
    std::optional<Point2> at;                  // The cell that is struck, if it isn't the chip's own.
};

class ChipEventQueue {
public:
    void AddChipEvent(ChipEventState state, ChipEventType kind, Chip* chip);
    void RemoveChipEvent(ChipEventState state, ChipEventType kind, Chip* chip);
    void MoveChipEvent(ChipEventState from, ChipEventState to, ChipEventType kind, Chip* chip);
    bool ContainsChipEvent(ChipEventState state, ChipEventType kind, const Chip* chip) const;
    bool ContainsChip(ChipEventState state, const Chip* chip) const;
    bool IsChipIdle(ChipEventState state, const Chip* chip) const; // True if it waits for nothing but a match check.
    int CountChipEvents(ChipEventState state, ChipEventType kind);
    bool HasAnyEvent() { return playing_.HasAnyChip() || waiting_.HasAnyChip(); }
    ChipList& GetChipList(ChipEventState state, ChipEventType kind); // Waiting or Playing, not both.
    void ForgetChip(Chip* chip);

    void QueueMatchCheckAll(); // Queues each chip that could be in a match.
    void QueueBreak(Chip* chip);
    void StartMove(Chip* chip);
    void FinishMove(Chip* chip, bool mayMatch = true);
    // A falling chip passes from one cell to the next; either may lie outside the board. False once it has arrived.
    bool HandOverFallingChip(AreaInfo* from, AreaInfo* to);

    // ---- Hits ----
    // True for the chip's first hit of this pass. Without a chip, the covers of the struck cell may take the hit.
    bool ApplyDamage(Chip* chip, const ChipHit& hit);
    // A chip that breaks also hits the chips beside it.
    void SendSplash(AreaInfo* cell, DamageType cause, ChipElement sourceElement, int hitId);
    void ApplyNextSequenceMagic(); // Hits the first chip that waits for its turn.
    static bool CanTakeDamageFrom(const Chip* chip, DamageType cause);

private:
    bool IsOutOfReach(const Chip& chip) const; // It breaks already, or moves unseen.
    bool DamageChip(Chip& chip, const ChipHit& hit);
    static bool TakesFurtherHit(Chip& chip, DamageType cause); // For a chip that already waits for its damage.

    ChipEventSet playing_, waiting_;
};
