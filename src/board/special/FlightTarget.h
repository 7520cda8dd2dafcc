// Where a kite or a rocket is heading. What stood there when it was chosen may change on the way.
#pragma once
#include "engine/base/Ref.h"

class AreaInfo;
class Chip;
enum class ChipElement : int;

struct FlightTarget {
    Ref<AreaInfo> cell;
    UseRef<Chip> chip;
    bool wasCovered = false; // Set for kites: they turn away once the fog that they were sent to has gone.

    void Set(AreaInfo& target);
    void GiveBack() const; // Gives its reservations back.

    // Must be true for each target that a search picks until something changes there, or the flight would turn for
    // ever. carried: the special chip that it brings, or Invalid.
    bool IsWorthHitting(ChipElement carried, bool paint) const;
};
