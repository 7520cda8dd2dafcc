// Where a kite or a rocket is heading. What stood there when it was chosen may change on the way.
#pragma once
#include "engine/base/Ref.h"

class AreaInfo;
class ChipAbstract;
enum class ChipElement : int;

struct FlightTarget {
    Ref<AreaInfo> cell;
    UseRef<ChipAbstract> chip;
    bool wasCovered = false;

    void Set(AreaInfo& target);
    void GiveBack() const; // its reservations

    // Whatever a search picks holds as long as nothing changes, or the flight would turn for ever. carried: the special
    // chip that it brings, or Invalid.
    bool IsWorthHitting(ChipElement carried, bool paint) const;
};
