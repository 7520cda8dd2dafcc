/*
 * Sends keys into the doors beside them, one pair at a time. MergeAll searches anew after each
 * pair, so what has broken or come free in the meantime is taken into account. The mission event
 * doesn't come from MergeAll but hangs on the start of the door's break, which starts Report.
 */
#include "board/gimmicks/MergeDoorHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/StageMissionManager.h"
#include "engine/animation/Tween.h"
#include "tables/IngameObject.h"
#include "util/Definitions.h"

void MergeDoorHandler::RegisterDoor(AreaInfo* cell) {
    doors_.push_back(cell);
    // Makes the choice of door independent of the order of registration: one at (1,5) comes before
    // one at (2,0).
    std::ranges::sort(doors_, {}, [](const auto& door) { return std::pair(door->point.x, door->point.y); });
    // Holds the cell and not the chip, as the report is made after the chip has begun to break.
    cell->chip->onBreakStart = {Board::GetInstance(), [door = Ref(cell)] { IngameClock::StartRoutine(Report(door)); }};
}

// A door counts once it is open.
Sequence MergeDoorHandler::Report(Ref<AreaInfo> door) {
    // The token is held over both the wait and the report.
    const Hold token = GimmickManager::AcquireBusyToken("door");
    co_await IngameClock::Wait(0.6f);
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::Merge, ChipElement::Merge_Door, nullptr, door);
}

MergeDoorHandler::Merge MergeDoorHandler::FindMerge() const {
    const auto holds = [](const AreaInfo* cell, ChipElement element) { // True for a free chip that isn't breaking yet.
        return cell && !cell->coverLayer && !cell->curtain && cell->chip && !cell->chip->HasBind() &&
               cell->chip->record->Element == element &&
               Board::GetChipEventQueue().IsChipIdle(ChipEventState::All, cell->chip);
    };
    // The first fit wins. A key between two doors goes to the one that is earlier in the list, and
    // a door between two keys takes them in the order of the sides: left, top, bottom, right.
    for (const Ref<AreaInfo>& door : doors_) {
        if (!holds(door, ChipElement::Merge_Door)) continue;
        for (const Direction side : {Direction::Left, Direction::Top, Direction::Bottom, Direction::Right}) {
            // May be null at the edge, which holds() turns down.
            const AreaInfo* next = door->GetSideArea(side);
            if (holds(next, ChipElement::Merge_Key) &&
                !GimmickManager::GetBarrierHandler().HasWall(door->point.x, door->point.y, side))
                return {door, next->chip};
        }
    }
    return {};
}

Sequence MergeDoorHandler::MergeAll() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto hit = [&](Chip* chip) {
        if (chip)
            events.ApplyDamage(chip, {.cause = DamageType::Force,
                                      .source = chip->record->Element,
                                      .hitId = Board::GetInstance()->NextDamageNo()});
    };
    for (Merge merge = FindMerge(); merge.key; merge = FindMerge()) {
        // Each turn drops one door, so a door takes one key at most and the loop comes to an end.
        std::erase(doors_, Ref<AreaInfo>(merge.door));
        // The plain pointers of the merge are only good until the first wait. These references can
        // be tested after the flight, which hit() does.
        const UseRef<Chip> key = merge.key, door = merge.door->chip;
        // The length of the clip sets the flight and the wait alike. If it is 0, there is neither,
        // and both chips are hit at once.
        const float seconds = merge.key->GetClipLength(ObjectAnimDefine::OB_move);
        key->ShiftSortingOrder(35);
        key->PlayAnimationSequence(ObjectAnimDefine::OB_move, {}, {});
        if (seconds > 0) {
            auto* flight = Tween::Prepare<TweenPosition>(key->GetObject(), seconds);
            flight->from = key->GetLocalPosition();
            flight->to = door->GetLocalPosition();
            if (key->viewUnit) flight->curve = key->viewUnit->fxAnimCurve;
            flight->usesGameTime = true;
            flight->Launch();
        }
        for (int ticks = IngameClock::ToTicks(seconds); ticks > 0; --ticks) {
            Board::GetInstance()->PlayPendingBreaks(); // Doors that were opened before continue to break.
            co_await NextFrame();
        }
        // Key and door get a damage number each, since hit() draws a new one per call.
        hit(key);
        hit(door);
        // Played before the next search, so that FindMerge sees the board after these hits.
        Board::GetInstance()->PlayPendingDamage();
    }
    co_await GimmickManager::FinishHits();
}
