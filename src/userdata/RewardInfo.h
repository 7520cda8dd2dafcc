// A line of a reward: an amount of one thing.
#pragma once
#include "protocol/Enums.h"
#include <vector>

struct RewardInfo {
    DataGroupType type = DataGroupType::None;
    int id = 0;
    int count = 0;
    int choice = 0;
    MorvLogType logType = MorvLogType::None;

    int displayCount = count; // The count that is shown.
    int ReplacedId = 0;       // Gold in place of the surplus parts of this character.
    bool isReplacedPiece = false;

    bool IsBuffItem() const;
    bool operator==(const RewardInfo&) const = default;
};
using RewardLines = std::vector<RewardInfo>;
void Append(RewardLines& lines, const RewardLines& more);
