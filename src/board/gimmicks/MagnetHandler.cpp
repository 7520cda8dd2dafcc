/*
 * Pulls together magnets of opposite poles that stand in one line of existing slots. Register
 * files a chip under its pole, and PullAll awaits one Pull after the other, so the next search
 * meets the board as the last pull left it. Pull only shifts the chips' local positions and works
 * through the cells between them from both ends, while HitCell deals out the hits.
 */
#include "board/gimmicks/MagnetHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
// A magnet that fails here stays in its list and is looked at again in the next search, so it can
// pair up once its ice, cover or pending move is gone.
bool IsFree(const Chip* magnet) {
    if (!magnet || magnet->IsBoundByIce() || !Board::IsChipInBoard(magnet)) return false;
    const AreaInfo* cell = magnet->GetCell();
    return cell && !cell->HasCoverLayer() && !cell->curtain &&
           !Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Move, magnet);
}

// Tests a and the slots up to b, but not b itself: from (2,4) to (5,4) these are x = 2, 3 and 4.
// Both points must lie in one row or column, or the steps would miss b and the loop would run on.
bool HasGapBetween(Point2 a, Point2 b) {
    const Direction way = Directions::FromTo(a, b);
    for (; !(a == b); a = Directions::Offset(a, way))
        if (!AreaInfoManager::HasSlotAt(a.x, a.y)) return true;
    return false;
}

// An action that isn't in the list counts as 0.15 seconds.
float DurationOf(std::string_view action) {
    const ObjectAction* found = ObjectActionList::GetAction(ActionName::Magnet, action);
    return found ? found->Duration : 0.15f;
}

// One magnet of a pair, on its way to the middle.
struct Puller {
    UseRef<Chip> magnet;
    UseRef<FxInstance> trail;
    Vector3 start;

    // The start is read once, before anything moves, since later positions are worked out from it
    // and not from the place reached so far.
    Puller(Chip* magnet, Direction way) : magnet(magnet), start(magnet->GetLocalPosition()) {
        trail = FxManager::PlayFx(
            FxNameDefine::Block_Object_Magnet_Lay,
            {.parent = magnet->GetObject(), .target = magnet->GetObject(), .angle = Directions::GetAngle(way)});
    }
    // The chip or its trail may be gone in the middle of a pull, so each is tested by itself. The
    // trail is scaled in cells: a distance of three cell sizes gives 3.
    void MoveTo(Vector3 place, float distance) const {
        if (magnet) magnet->SetLocalPosition(place);
        auto* scale = trail ? trail->Get<FxChangeScaleComp>() : nullptr;
        if (scale) scale->SetScale({distance / BoardSpace::CellSize, 1, 1});
    }
};
}

void MagnetHandler::Register(Chip* chip) {
    Magnets& magnets = chip->record->Element == ChipElement::MagnetN ? magnetsN_ : magnetsS_;
    magnets.push_back(chip);
    // The callback refers to the list itself, so the handler must stay in place while chips can
    // still be released. For a magnet that PullAll has already taken out, it finds nothing.
    chip->AddReleaseCallback({Board::GetInstance(), [&magnets](Chip* gone) {
                                  std::erase_if(magnets, [=](const auto& magnet) { return magnet == gone; });
                              }});
}

// Without a cause the chip is spared, since it is one of the two magnets.
void MagnetHandler::HitCell(AreaInfo* cell, DamageType cause, int damageNo, Direction side) {
    if (!cell || cell->curtain) return;
    // A cover layer takes its damage but doesn't shield what is below: the same hit goes on to the
    // slot cover and the chip.
    if (cell->HasCoverLayer()) GimmickManager::GetCoverLayerHandler().Damage(cell);
    const auto [x, y] = cell->point;
    if (side != Direction::Invalid) GimmickManager::GetBarrierHandler().Damage(x, y, side, DamageType::Magic);
    // With no cause the chip counts as absent, so a slot cover under the magnet is hit as if the
    // cell were empty, and the function ends before the bind and the damage.
    const UseRef<Chip> chip = cause == DamageType::Invalid ? nullptr : cell->chip;
    if (cell->HasSlotCover() && (!chip || ChipTypeRule::PassesHitToSlotCover(chip->record->Element)))
        GimmickManager::GetCoverBlockHandler().Damage(cell, cell->slotCover->life, true);
    if (!chip) return;
    if (chip->IsBound()) chip->BreakBind();
    Board::GetChipEventQueue().ApplyDamage(
        chip, {.cause = cause, .source = ChipElement::MagnetN, .hitId = damageNo, .at = Point2{x, y}});
}

MagnetHandler::Pair MagnetHandler::FindPair() const {
    Pair nearest;
    int least = INT_MAX;
    for (const auto& n : magnetsN_)
        for (const auto& s : magnetsS_) {
            if (!IsFree(n) || !IsFree(s)) continue;
            const Point2 a = n->cellPoint, b = s->cellPoint;
            const int distance = std::abs(a.x - b.x) + std::abs(a.y - b.y);
            // The line test must come before HasGapBetween, which relies on it. At equal distance
            // the pair found first stays, so the order of registration decides. With N at (1,1),
            // an S at (3,1) is 2 away and wins over one at (1,4), which is 3 away.
            if ((a.x != b.x && a.y != b.y) || distance >= least || HasGapBetween(a, b)) continue;
            nearest = {n, s};
            least = distance;
        }
    return nearest;
}

Sequence MagnetHandler::PullAll() {
    while (!Board::GetInstance()->IsOver()) {
        const Pair pair = FindPair();
        if (!pair.magnetN) break;
        // Both leave the lists before the pull, so no search can return them again, even if the
        // pull ends early.
        std::erase(magnetsN_, pair.magnetN);
        std::erase(magnetsS_, pair.magnetS);
        co_await Pull(pair);
    }
}

Sequence MagnetHandler::Pull(Pair pair) {
    const Ref<AreaInfo> cellN = pair.magnetN->GetCell(), cellS = pair.magnetS->GetCell();
    const Direction wayN = Directions::FromTo(cellN, cellS), wayS = Directions::GetOpposite(wayN);
    const Puller pullerN(pair.magnetN, wayN), pullerS(pair.magnetS, wayS);
    const Vector3 middle = (pullerN.start + pullerS.start) / 2;
    const float way = Distance(pullerN.start, pullerS.start);
    SoundManager::PlaySound("magnet-hit");

    std::deque<AreaInfo*> between; // The first is beside the northern magnet.
    for (AreaInfo* cell = cellN->GetSideArea(wayN); cell && cell != cellS; cell = cell->GetSideArea(wayN))
        between.push_back(cell);
    // The hits between the magnets share this number; those on the magnets' own cells pass 0.
    const int damageNo = Board::GetInstance()->NextDamageNo();
    const int cells = int(between.size()) + 1;
    // Each magnet covers half the way. With three cells between them, cells is 4, and the pull
    // lasts two cell durations.
    const int ticks = IngameClock::ToTicks(float(cells) * 0.5f * DurationOf(ActionName::CellDuration));
    const ObjectAction* curve = ObjectActionList::GetAction(ActionName::Magnet, ActionName::PullCurve);

    const auto moveBy = [&](float part) {
        pullerN.MoveTo(Maths::Lerp(pullerN.start, middle, part), way * (1 - part));
        pullerS.MoveTo(Maths::Lerp(pullerS.start, middle, part), way * (1 - part));
    };
    // Stretches the trails over the full distance before the start delay.
    moveBy(0);
    co_await IngameClock::Wait(DurationOf(ActionName::StartDelay));
    // Clears cover layers, slot covers and the walls on the inner sides of the magnets' own cells
    // before they set off.
    HitCell(cellN, DamageType::Invalid, 0, wayN);
    HitCell(cellS, DamageType::Invalid, 0, wayS);
    int hitPairs = 0;
    // The last tick is included, so that time ends at exactly 1. With no ticks there is still one
    // pass, at time 1.
    for (int tick = 0; tick <= ticks && !Board::GetInstance()->IsOver(); ++tick) {
        const float time = ticks > 0 ? float(tick) / float(ticks) : 1;
        const float part =
            Maths::Clamp01(curve && !curve->AnimCurve.keys.empty() ? curve->AnimCurve.Evaluate(time) : time);
        moveBy(part);
        // Each magnet hits the cell before it; both come as far, and the one in the middle is hit last.
        const int reached = int(part * float(cells) / 2 + 0.01f) + 1;
        // With three cells between (cells = 4), part 0 gives reached = 1 and hits both outer ones;
        // part 0.5 gives 2 and hits the middle one. The 0.01 makes up for rounding just below a
        // whole number. Since hitPairs is kept over the ticks, a jump in the curve hits several
        // pairs at once, and a step back hits none again.
        for (; hitPairs < reached && !between.empty(); ++hitPairs) {
            HitCell(between.front(), DamageType::Merge, damageNo, wayN);
            between.pop_front();
            // With an odd number of cells the front has just taken the last one, and back() must
            // not be called on an empty deque.
            if (between.empty()) break;
            HitCell(between.back(), DamageType::Merge, damageNo, wayS);
            between.pop_back();
        }
        Board::GetInstance()->PlayPendingDamage();
        Board::GetInstance()->PlayPendingBreaks();
        co_await NextFrame();
    }
    FxManager::StopFx(pullerN.trail);
    FxManager::StopFx(pullerS.trail);
    // The trails are stopped before this exit, so they don't outlast a pull that is broken off.
    // Without both magnets no merge is reported.
    if (Board::GetInstance()->IsOver() || !pair.magnetN || !pair.magnetS) co_return;
    FxManager::PlayFx(FxNameDefine::Block_Object_Magnet_Hit,
                      {.parent = pair.magnetN->GetObject()->Parent(), .target = pair.magnetN->GetObject()});
    SoundManager::PlaySound("magnet-break");
    // Now there is a cause, so the chips in both cells are damaged too. The invalid side leaves
    // the walls alone.
    HitCell(cellN, DamageType::Force, 0, Direction::Invalid);
    HitCell(cellS, DamageType::Force, 0, Direction::Invalid);
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::Merge, ChipElement::MagnetN, pair.magnetN, nullptr);
    co_await GimmickManager::FinishHits();
}
