#include "board/DropPath.h"
#include "board/ChipAbstract.h"

using GameUtil::AlongDirection;

void DropPath::Feed(const AreaInfo& target, const AreaInfo* below) {
    ChipAbstract* chip = target.chip;
    const ChipAbstract* last = fedChips_.empty() ? nullptr : fedChips_.back().Get();
    const float reach = GameUtil::CellSize;
    const bool isGone = !last || (isMid_ ? Distance(last->GetLocalPosition(), position_) > reach
                                         : HasPassedEntry(last->GetLocalPosition()));
    const bool isFirst = fedChips_.empty();
    if (isGone) Clear();

    Vector3 place = position_;
    if (!isMid_ && isFirst && below) place = AlignBehind(below->chip->GetLocalPosition());
    if (!isMid_ && !isGone) place = AlignBehind(last->GetLocalPosition());
    chip->SnapToPosition(Upstream(place));
    if (isMid_ || isFirst) chip->SetDropDelay(isMid_ ? FeedInterval * float(fedChips_.size()) : 0);
    fedChips_.push_back(chip);
}

bool DropPath::HasPassedEntry(Vector3 position) const {
    return AlongDirection(position, direction_) >= AlongDirection(position_, direction_);
}

// Outside the entry: one cell behind the position. Inside: at the entry.
Vector3 DropPath::AlignBehind(Vector3 position) const {
    const float ahead = AlongDirection(position, direction_) - AlongDirection(position_, direction_);
    return ahead > 0 ? position_ : Upstream(position_ + GameUtil::GetDirectionVector(direction_) * ahead);
}
