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
    Vector3 direction;          // of length 1, or none
    std::optional<float> delay; // seconds; none: as the actions say
    bool fromRest = true;       // first takes back what moves the chip already
    float turn = 1;             // -1: turns it the other way round
};

bool CanBePushed(const Chip& chip);
void PlayPushActions(const ObjectActionGroup& bundle, Chip& chip, const ChipPush& push);
// All plain chips on these cells, away from the centre.
void PushAway(std::string_view bundle, Point2 center, std::span<AreaInfo* const> cells);
