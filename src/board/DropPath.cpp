#include "board/DropPath.h"
#include "board/ChipAbstract.h"

using Directions::AlongDirection;

void DropPath::Feed(const AreaInfo& target, const AreaInfo* below) {
    ChipAbstract* chip = target.chip;
    const bool isFirst = fedChips_.empty();
    std::erase_if(fedChips_, [&](const auto& fed) { return !fed || HasLeft(fed->GetLocalPosition()); });
    const ChipAbstract* last = fedChips_.empty() ? nullptr : fedChips_.back().Get();
    if (!last && isFirst && below) last = below->chip;

    chip->SnapToPosition(Upstream(!isMid_ && last ? AlignBehind(last->GetLocalPosition()) : position_));
    if (isMid_ || isFirst) chip->SetDropDelay(FeedInterval * float(fedChips_.size()));
    fedChips_.push_back(chip);
}

// Inside a column all start at one place, and wait for those that are still near it.
bool DropPath::HasLeft(Vector3 position) const {
    if (isMid_) return Distance(position, position_) > BoardSpace::CellSize;
    return AlongDirection(position, direction_) >= AlongDirection(position_, direction_);
}

// Outside the entry: one cell behind the position. Inside: at the entry.
Vector3 DropPath::AlignBehind(Vector3 position) const {
    const float ahead = AlongDirection(position, direction_) - AlongDirection(position_, direction_);
    return ahead > 0 ? position_ : Upstream(position_ + Directions::GetDirectionVector(direction_) * ahead);
}
