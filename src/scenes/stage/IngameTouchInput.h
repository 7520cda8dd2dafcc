// Makes moves of touches on the board: a swipe of a chip to its neighbour, a tap, and a tap on a chip and then on its
// neighbour. Whether a move is allowed is up to the stage.
#pragma once
#include "engine/device/Input.h"
#include "engine/scene/Component.h"
#include "util/Elements.h"

class Chip;
class Slot;

struct TouchRecord {
    int fingerId = 0; // For a mouse, the number of its button.
    Vector2 position; // Pixels.
    TouchPhase phase = TouchPhase::Began;
    double stationaryStart = 0; // Real time.
    bool canLongPress = true;   // Clear it once a long press is answered; the next movement sets it again.

    bool IsHeldFor(double seconds) const; // True if it has rested for this long.
};

// Tracks fingers from their first touch, or the mouse if there are none.
class TouchTracker {
public:
    void Refresh();
    const std::vector<TouchRecord>& GetRecords() const { return records_; }
    TouchRecord* Find(int fingerId); // Null if it doesn't touch.

private:
    void Add(const std::vector<TouchRecord>& before, TouchRecord touch);
    std::vector<TouchRecord> records_;
};

class IngameTouchInput : public Component {
public:
    int dragThreshold = 0;    // A finger that moves further than this, in units of the board, swipes.
    double lastTouchTime = 0; // Game time of the last frame with a finger on the screen.

    void LoadDragThreshold();
    void ResetTouch();                                // Cancels everything that waits for another touch.
    static Direction GetSwipeDirection(Vector2 drag); // A diagonal counts as up or down.

    void OnEachFrame() override;

private:
    struct Press {
        Ref<Slot> slot; // Without a slot there is no press.
        Vector2 pixel;
        int fingerId = 0;
    };
    struct EarlySwipe { // A swipe made while another swap still moves.
        UseRef<Chip> chip;
        Direction direction = Direction::Invalid;
        double until = 0; // Game time.
    };
    static Slot* FindSlotAt(Vector2 pixel);
    void Begin(const TouchRecord& touch);
    void Follow(const TouchRecord& touch);
    void Swipe(Vector2 drag);
    void PlayEarlySwipe();
    void Release(const TouchRecord& touch);
    void Slip();

    TouchTracker touches_;
    Press press_, lastTap_; // The last tap may be the first half of a move.
    EarlySwipe early_;
    DESCRIBE(IngameTouchInput, Component, dragThreshold)
};
