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
    bool isChipAlone = false; // nothing of the cell is wanted: the chip is followed when it falls

    void Set(AreaInfo& target, bool paint);
    void Follow();
    Vector3 GetPlace() const; // on the board
    void GiveBack() const;    // its reservations

    // Whatever a search picks holds as long as nothing changes, or the flight would turn for ever. carried: the special
    // chip that it brings, or Invalid.
    bool IsWorthHitting(ChipElement carried, bool paint) const;
};
