// The player turns the gravity of the board. While something moves, the request waits until the board rests.
#pragma once
#include "util/Elements.h"

class GravityTurn {
public:
    bool Request(Direction direction); // True if it waits.
    bool Apply();                      // True if gravity has changed.
    void Forget() { wanted_ = Direction::Invalid; }

private:
    void Change();
    Direction wanted_ = Direction::Invalid; // Invalid without a request.
};
