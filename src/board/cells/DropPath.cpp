#include "board/cells/DropPath.h"
#include "board/chips/Chip.h"

using Directions::GetDistanceAlong;

void DropPath::Feed(const AreaInfo& target, const AreaInfo* below) {
    Chip* chip = target.chip;
    const bool isFirst = fedChips_.empty();
    std::erase_if(fedChips_, [&](const auto& fed) { return !fed || HasLeft(fed->GetLocalPosition()); });
    const Chip* last = fedChips_.empty() ? nullptr : fedChips_.back().Get();
    if (!last && isFirst && below) last = below->chip;

    chip->SnapToPosition(Upstream(!isMid_ && last ? AlignBehind(last->GetLocalPosition()) : position_));
    if (isMid_ || isFirst) chip->SetDropDelay(FeedInterval * float(fedChips_.size()));
    fedChips_.push_back(chip);
}

// True once a chip is out of the way of the next one.
bool DropPath::HasLeft(Vector3 position) const {
    if (isMid_) return Distance(position, position_) > BoardSpace::CellSize;
    return GetDistanceAlong(position, direction_) >= GetDistanceAlong(position_, direction_);
}

// Behind a chip that is still outside the entry, or else at the entry.
Vector3 DropPath::AlignBehind(Vector3 position) const {
    const float ahead = GetDistanceAlong(position, direction_) - GetDistanceAlong(position_, direction_);
    return ahead > 0 ? position_ : Upstream(position_ + Directions::ToVector(direction_) * ahead);
}
