// Where a kite or a rocket is heading. What stood there when it was chosen may change on the way.
#pragma once
#include "engine/base/Ref.h"

class AreaInfo;
class Chip;
struct Vector3;
enum class ChipElement : int;

struct FlightTarget {
    Ref<AreaInfo> cell;
    UseRef<Chip> chip;
    bool wasCovered = false;
    bool isChipAlone = false; // Only the chip counts, not its cell: the flight follows the chip when it falls.

    void Set(AreaInfo& target, bool paint);
    void Follow();
    Vector3 GetPlace() const; // In the board's own space.
    void GiveBack() const;    // Gives its reservations back.

    // Must be true for each target that a search picks until something changes there, or the flight would turn for
    // ever. carried: the special chip that it brings, or Invalid.
    bool IsWorthHitting(ChipElement carried, bool paint) const;
};
