// The reward of a table's row.
#pragma once
#include "protocol/Enums.h"

namespace Rewards {
struct RewardTriple {
    DataGroupType type = DataGroupType::None;
    int id = 0, count = 0;
    bool operator==(const RewardTriple&) const = default;
};
}
