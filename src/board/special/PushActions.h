// How a blow pushes, turns and squeezes the chips around it: the actions of one bundle of ObjectActionList.
#pragma once
#include "engine/base/Math.h"
#include "util/Points.h"
#include <optional>
#include <span>
#include <string_view>

class AreaInfo;
class Chip;
struct ObjectActionGroup;

struct ChipPush {
    Vector3 direction;          // Of length 1, or 0.
    std::optional<float> delay; // Seconds. Without a delay, the one of the actions counts.
    bool fromRest = true;       // Other motions of the chip end first.
    float turn = 1;             // With -1 the chip turns the other way round.
};

bool CanBePushed(const Chip& chip);
void PlayPushActions(const ObjectActionGroup& bundle, Chip& chip, const ChipPush& push);
// Pushes all plain chips on these cells away from the centre.
void PushAway(std::string_view bundle, Point2 center, std::span<AreaInfo* const> cells);
