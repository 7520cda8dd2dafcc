/*
 * Keeps the chips that wait for each kind of event apart from those that are playing it, and turns
 * a strike on a cell into damage. ApplyDamage lets the curtain and the covers stop a hit first,
 * then asks whether the chip can be reached, and DamageChip finally calls Chip::TryDamage and
 * lists the chip as waiting for Damage. That entry also marks which hit is the first, so taking it
 * off early makes the next hit count as a first one. SendSplash and ApplyNextSequenceMagic build
 * their own hits and end in ApplyDamage too. Falling chips are passed on by HandOverFallingChip
 * until FinishMove unlists them.
 */
#include "board/chips/ChipEventQueue.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/special/TargetRules.h"
#include "board/StageMissionManager.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"

namespace {
// States are bit flags, so a mask like All selects both lists.
bool Selects(ChipEventState states, ChipEventState one) {
    return int(states) & int(one);
}

// After these a chip takes no further hit until they have landed.
bool IsFinalCause(DamageType cause) {
    return cause == DamageType::Fever || cause == DamageType::Force;
}

// True if the hit also shakes the covers beside the chip. Lines and bombs reach them by themselves.
bool HitsSideCovers(const Chip& chip, DamageType cause) {
    using enum DamageType;
    // A bind of level 1 or more keeps the shake from the neighbours; at level 0 the chip counts as
    // unbound here. Invalid is among the causes, so a hit that names no cause shakes them too.
    return (!chip.HasBind() || chip.bindLevel < 1) &&
           !ChipTypeRule::IsOneOf(chip.record->Element, {ChipElement::Vertical, ChipElement::Horizontal,
                                                         ChipElement::BigBomb, ChipElement::SmallBomb}) &&
           ChipTypeRule::IsOneOf(cause, {Invalid, Match, Fever, Prism, PrismSplash});
}

// A cover takes one hit at a time. Others at the same moment pass through it.
bool TryHitCover(AreaInfo& cell, const Chip* chip, const ChipHit& hit) {
    CoverLayerHandler& covers = GimmickManager::GetCoverLayerHandler();
    // False lets the hit go on to the chip below; true means that the cover has used it up. Only
    // Splash is let through by cause, PrismSplash is not.
    if (hit.cause == DamageType::Splash || !cell.HasCoverLayer() || covers.IsCoverHitQueued(&cell, hit.delay))
        return false;
    // Must follow the test above, which would otherwise find this very entry and let the hit pass.
    covers.QueueCoverHit(&cell, hit.delay);
    // ApplyDamage ends after a cover has taken the hit and never gets to its own side covers, so
    // for a chip without life they are queued here.
    if (hit.cause != DamageType::Magic && chip && chip->life <= 0)
        covers.QueueSideCoverHits(nullptr, &cell, hit.delay, Direction::All);
    return true;
}
}

// ---- Lists ----

void ChipEventQueue::AddChipEvent(ChipEventState state, ChipEventType kind, Chip* chip) {
    if (!chip) return;
    if (Selects(state, ChipEventState::Playing)) playing_.Add(kind, chip);
    if (Selects(state, ChipEventState::Waiting)) waiting_.Add(kind, chip);
}

void ChipEventQueue::RemoveChipEvent(ChipEventState state, ChipEventType kind, Chip* chip) {
    if (Selects(state, ChipEventState::Playing)) playing_.Remove(kind, chip);
    if (Selects(state, ChipEventState::Waiting)) waiting_.Remove(kind, chip);
}

// Adds the chip even if it was not listed under the old state. Removing comes first, so a move
// within the same list puts the chip at its end.
void ChipEventQueue::MoveChipEvent(ChipEventState from, ChipEventState to, ChipEventType kind, Chip* chip) {
    RemoveChipEvent(from, kind, chip);
    AddChipEvent(to, kind, chip);
}

bool ChipEventQueue::ContainsChipEvent(ChipEventState state, ChipEventType kind, const Chip* chip) const {
    return (Selects(state, ChipEventState::Playing) && playing_.Contains(kind, chip)) ||
           (Selects(state, ChipEventState::Waiting) && waiting_.Contains(kind, chip));
}

bool ChipEventQueue::ContainsChip(ChipEventState state, const Chip* chip) const {
    return (Selects(state, ChipEventState::Playing) && playing_.ContainsChip(chip)) ||
           (Selects(state, ChipEventState::Waiting) && waiting_.ContainsChip(chip));
}

// A list that the mask leaves out counts as idle; with All both lists must pass.
bool ChipEventQueue::IsChipIdle(ChipEventState state, const Chip* chip) const {
    return (!Selects(state, ChipEventState::Playing) || playing_.HasOnlyMatchCheck(chip)) &&
           (!Selects(state, ChipEventState::Waiting) || waiting_.HasOnlyMatchCheck(chip));
}

// With All, a chip that both waits and plays counts twice. Counting also drops chips that are
// gone, which is why this isn't const.
int ChipEventQueue::CountChipEvents(ChipEventState state, ChipEventType kind) {
    return (Selects(state, ChipEventState::Playing) ? playing_.GetCount(kind) : 0) +
           (Selects(state, ChipEventState::Waiting) ? waiting_.GetCount(kind) : 0);
}

// Every state other than Playing gives the waiting list. The result is the live list, so adding
// chips of that kind while walking through it can invalidate iterators.
ChipList& ChipEventQueue::GetChipList(ChipEventState state, ChipEventType kind) {
    return (state == ChipEventState::Playing ? playing_ : waiting_).GetChips(kind);
}

// Relies on Change being the last kind; one added behind it would be missed here and has no list
// in ChipEventSet.
void ChipEventQueue::ForgetChip(Chip* chip) {
    for (int kind = 0; kind <= int(ChipEventType::Change); ++kind)
        RemoveChipEvent(ChipEventState::All, ChipEventType(kind), chip);
}

// ---- Steps of a move ----

void ChipEventQueue::QueueMatchCheckAll() {
    const Board& board = *Board::GetInstance();
    const Point4& rect = Board::GetBoardRect();
    for (int x = rect.xMin; x <= rect.xMax; ++x)
        for (int y = rect.yMin; y <= rect.yMax; ++y) {
            const AreaInfo* cell = AreaInfoManager::GetArea(x, y);
            // An empty cell needs no test of its own here, since AddChipEvent ignores null, and a
            // chip that is already waiting keeps its place.
            if (cell && GetSwapBlockReason(cell) == SwapBlockReason::None && board.IsMatchAble(cell, false))
                AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, cell->chip);
        }
}

void ChipEventQueue::QueueBreak(Chip* chip) {
    // Looks in both lists, so a chip whose break is already playing isn't queued for a second one.
    if (!chip || ContainsChipEvent(ChipEventState::All, ChipEventType::Break, chip)) return;
    chip->breakRequested = true;
    AddChipEvent(ChipEventState::Waiting, ChipEventType::Break, chip);
}

void ChipEventQueue::StartMove(Chip* chip) {
    AddChipEvent(ChipEventState::Playing, ChipEventType::Move, chip);
}

void ChipEventQueue::FinishMove(Chip* chip, bool mayMatch) {
    if (!chip) return;
    // Comes before the tests of the cell: a chip that ends up without a cell or slot must leave
    // the list too, or the board would never come to rest.
    RemoveChipEvent(ChipEventState::Playing, ChipEventType::Move, chip);
    const AreaInfo* cell = chip->GetCell();
    if (!cell || !cell->hasSlot) return;
    if (mayMatch && Board::GetInstance()->IsMatchAble(cell, true))
        AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, chip);
    chip->RefreshGridPoint();
    SoundManager::PlaySound(chip->record->MoveEndSfx);
}

// Without a from cell the chip already stands in the to cell and only its drop is started.
bool ChipEventQueue::HandOverFallingChip(AreaInfo* from, AreaInfo* to) {
    Chip* chip = from ? from->chip : to->chip;
    if (!chip) return false;
    if (from) {
        // The old cell is emptied before the new one is filled, so that the chip isn't entered in
        // two cells.
        AreaInfoManager::SetChipAt(from->GetX(), from->GetY(), nullptr);
        Board& board = *Board::GetInstance();
        if (chip->dropWaypoints.empty())
            board.PlaceChipOnArea(to, chip);
        else
            board.SetChipCell(to->GetX(), to->GetY(), chip);
    }
    // A step from inside the board to outside still drops; only the next one, from outside to
    // outside, ends the fall. Without a from cell, the to cell alone decides.
    if (!Board::IsInBoard(to->point) && (!from || !Board::IsInBoard(from->point))) {
        to->SnapChipToCell();
        FinishMove(chip);
        return false;
    }
    chip->DropTo(to->centre);
    return true;
}

// ---- Hits ----

bool ChipEventQueue::ApplyDamage(Chip* chip, const ChipHit& hit) {
    // Without a chip, hit.at must be set, since the chip's own point is read otherwise.
    const Point2 at = hit.at ? *hit.at : chip->cellPoint;
    AreaInfo* cell = AreaInfoManager::GetArea(at.x, at.y);
    // Also false when a cover took the hit, so false doesn't mean that nothing was struck.
    if (!cell || cell->GetCurtain() || TryHitCover(*cell, chip, hit)) return false;
    if (!chip || IsOutOfReach(*chip)) return false;
    // Runs before life and immunity are looked at, so a chip that shrugs off the hit still shakes
    // the covers beside it.
    if (HitsSideCovers(*chip, hit.cause))
        GimmickManager::GetCoverLayerHandler().QueueSideCoverHits(chip, cell, hit.delay, Direction::All);
    const bool isImmune = chip->IsDamageImmune() && hit.cause != DamageType::Match && !hit.isForced;
    return chip->life > 0 && !isImmune && DamageChip(*chip, hit);
}

bool ChipEventQueue::IsOutOfReach(const Chip& chip) const {
    if (ContainsChipEvent(ChipEventState::All, ChipEventType::Break, &chip)) return true;
    // A moving chip that is out of view is spared only under the new rules; under the old ones it
    // can be hit in flight.
    const bool isInFlight =
        chip.viewUnit && !chip.IsInView() && ContainsChipEvent(ChipEventState::All, ChipEventType::Move, &chip);
    return isInFlight && Targets::HasNewRules();
}

bool ChipEventQueue::DamageChip(Chip& chip, const ChipHit& hit) {
    // Only the waiting list counts: while earlier damage is playing, a new hit is a first one
    // again.
    const bool isFirst = !ContainsChipEvent(ChipEventState::Waiting, ChipEventType::Damage, &chip);
    if (!isFirst && !TakesFurtherHit(chip, hit.cause)) return false;
    if (!CanTakeDamageFrom(&chip, hit.cause)) return false;
    // Stays recorded even if TryDamage then refuses the hit.
    if (isFirst) chip.lastDamageCause = hit.cause;
    const bool isHurt =
        chip.TryDamage({.delay = hit.delay, .cause = hit.cause, .sourceElement = hit.source, .hitId = hit.hitId});
    // The result tells whether this was the first hit, not whether it hurt. A further hit gives
    // false even if it did damage; a first one that did none gives true, but leaves the chip
    // unlisted.
    if (!isFirst || !isHurt) return isFirst;
    AddChipEvent(ChipEventState::Waiting, ChipEventType::Damage, &chip);
    if (hit.cause == DamageType::BoosterItem && StageMissionManager::HasOpenBrushPaintMission())
        if (AreaInfo* own = chip.GetCell()) own->TryPaintSlot(PaintBy::Hit);
    return true;
}

// The order of the tests matters. After Fever, a Match is refused; after Match, a Fever passes,
// yet lastDamageCause stays Match, because only a first hit or the last branch here writes it.
bool ChipEventQueue::TakesFurtherHit(Chip& chip, DamageType cause) {
    if (IsFinalCause(chip.lastDamageCause)) return false;
    if (IsFinalCause(cause)) return true;
    if (chip.lastDamageCause == DamageType::Magic) return chip.isDamage || chip.IsBound();
    if (chip.lastDamageCause != DamageType::Invalid) return true;
    // The first hit had no cause, so this one supplies it for the hits that follow.
    if (chip.isDamage) chip.lastDamageCause = cause;
    return chip.isDamage;
}

bool ChipEventQueue::CanTakeDamageFrom(const Chip* chip, DamageType cause) {
    const auto& row = *chip->record;
    if (IsFinalCause(cause)) return true;
    // On a bound chip the bind's row decides about a match, not the chip's own.
    if (cause == DamageType::Match && row.IsMatchAble) return !chip->IsBound() || chip->bindRecord->IsMatchAble;
    if (chip->isDamage || chip->IsBound()) return true;
    if (cause == DamageType::BoosterItem && chip->IsBrokenByBoosterItem()) return true;
    if (row.Type != IngameObjectType::BrushChip) return false;
    const AreaInfo* cell = chip->GetCell(); // A sprinkler hands its hits on to the cover below it.
    return cell && cell->HasSlotCover();
}

void ChipEventQueue::SendSplash(AreaInfo* cell, DamageType cause, ChipElement sourceElement, int hitId) {
    if (!cell || !Board::IsInBoard(cell->point)) return;
    if (GimmickManager::GetCoverLayerHandler().IsCoverLayerCell(cell)) return;
    Chip* chip = cell->chip;
    if (!chip || ContainsChipEvent(ChipEventState::All, ChipEventType::Move, chip) ||
        ContainsChipEvent(ChipEventState::All, ChipEventType::Break, chip))
        return;
    const bool isHit = ContainsChipEvent(ChipEventState::Playing, ChipEventType::Damage, chip);
    // A chip whose damage is playing takes a splash only under the new rules, and only with life
    // left.
    if (isHit && (!Targets::HasNewRules() || chip->life < 1)) return;

    if (chip->IsBound()) {
        if (!chip->BindAcceptsSplashFrom(sourceElement)) return;
        // A bind gets the default id instead of that of the blow.
        hitId = 0;
    } else {
        if (!chip->AcceptsSplashFrom(sourceElement)) return;
        if (cause != DamageType::Prism) chip->SetBreakDelay(0);
    }
    // The kind of splash matters later: PrismSplash also shakes side covers in HitsSideCovers,
    // Splash does not.
    ApplyDamage(chip, {.cause = cause == DamageType::Prism ? DamageType::PrismSplash : DamageType::Splash,
                       .source = sourceElement,
                       .hitId = hitId,
                       .delay = GameManager::splashDamageDelay,
                       .at = cell->point});
}

void ChipEventQueue::ApplyNextSequenceMagic() {
    ChipList& chips = GetChipList(ChipEventState::Waiting, ChipEventType::SequenceDamageMagic);
    if (chips.empty()) return;
    Chip* chip = chips.front();
    // Taken off before the hit, which may change the lists. The chip has had its turn even if the
    // hit is refused.
    chips.erase(chips.begin());
    ApplyDamage(chip, {.cause = DamageType::Magic, .hitId = chip->GetDamageNo()});
}
