// The actions of a chip that take time: it swaps, swaps back, falls, takes its hits, breaks. Each kind runs once at a
// time, and all run side by side.
#pragma once
#include "board/Directions.h"
#include "engine/base/Delegate.h"
#include <array>
#include <memory>
#include <vector>

class Chip;

using ChipCallback = Delegate<void(Chip*)>;

class ChipAction {
public:
    ChipAction(Chip& owner, ChipActionType kind) : owner_(owner), kind_(kind) {}
    virtual ~ChipAction() = default;
    virtual void Begin() {}
    virtual void Step() {}   // Called once a frame.
    virtual void Stop() {}   // Called at the end, also at an early one.
    virtual void Forget() {} // The chip goes back to its pool.

protected:
    void Finish(); // Begin may call it, too.

    Chip& owner_;
    const ChipActionType kind_;
};

class ChipActionController {
public:
    explicit ChipActionController(Chip& owner) : owner_(owner) {}

    // Calls back when the action has ended or was stopped. If it is running already, it continues and calls back at
    // once. Only Damage takes in the new hits, and notifies all callers at its end.
    void Play(ChipActionType kind, const ChipCallback& finished);
    void RequestStop(ChipActionType kind); // The action ends with the next step.
    void Step();
    void Clear(); // Forgets all actions without calling back.

    bool IsPlaying() const { return playing_ != 0; }
    bool IsActionPlaying(ChipActionType kind) const { return playing_ & Bit(kind); }
    bool IsFreeToMove() const; // True if the chip neither breaks nor swaps.

private:
    friend class ChipAction;
    struct Entry {
        std::unique_ptr<ChipAction> action;
        std::vector<ChipCallback> finished;
    };
    static constexpr unsigned Bit(ChipActionType kind) { return 1u << int(kind); }
    std::unique_ptr<ChipAction> CreateAction(ChipActionType kind);
    void End(unsigned kinds);

    Chip& owner_;
    std::array<Entry, size_t(ChipActionType::Max)> entries_;
    std::vector<ChipActionType> order_;                   // Those that run, in the order of their start.
    unsigned playing_ = 0, finishing_ = 0, stopping_ = 0; // One bit for each kind of action.
};
