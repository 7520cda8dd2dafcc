/*
 * Runs the timed actions of a chip: swaps, breaks, hits and falls. Play creates an action on first
 * use, keeps it for later runs and calls Begin; Step then advances the running ones. Finish only
 * sets a bit, so an action can end inside its own Begin or Step, and End later removes it, calls
 * Stop and notifies the callers. The actions hold their own progress and work on shared state of
 * the chip, such as its waypoints, damage entries, life and fall motion.
 */
#include "board/chips/ChipActions.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTweener.h"
#include "board/chips/ChipTypeRule.h"
#include "board/IngameClock.h"
#include "board/ScoreManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/ObjectActionList.h"
#include "engine/scene/Frame.h"
#include "tables/IngameObject.h"
#include "tables/IngameSpecialChipMatch.h"

using enum ChipActionType;

namespace {
// Moves to the other cell of a swap, or back. The chip that is moved by hand passes in front of the other.
class SwapAction : public ChipAction {
public:
    using ChipAction::ChipAction;

    void Begin() override {
        // Without a move point both ends are the same, so the chip stays where it is but the
        // action still runs its full time and finishes.
        from_ = to_ = owner_.GetLocalPosition();
        elapsed_ = 0;
        if (!owner_.movePoints.empty()) {
            to_ = owner_.movePoints.front();
            owner_.movePoints.erase(owner_.movePoints.begin());
        }
        // The larger size marks the chip in front: SwapMain on the way there, RollbackSub on the
        // way back.
        const float size = kind_ == SwapMain || kind_ == RollbackSub ? 1.3f : 0.7f;
        owner_.PlayTween(TweenChannel::Scale, 0, ObjectActionList::fxTimeSwap, false, {1, 1, 1},
                         Vector3{1, 1, 1} * size, ObjectActionList::swapScale);
    }
    void Step() override {
        elapsed_ += Time::Delta();
        // The tolerance ends the swap a touch early, so a rounding error in the summed frame times
        // does not cost one more frame.
        const float part = std::min(1.0f, elapsed_ / ObjectActionList::fxTimeSwap + float(Time::Tolerance));
        const bool isOver = part >= 1;
        owner_.SetLocalPosition(isOver ? to_ : Maths::Lerp(from_, to_, ObjectActionList::outSine.Evaluate(part)));
        if (!isOver) return;
        // Set before OnCellChanged, so that an override already finds the new rest position.
        owner_.restPosition = to_;
        owner_.OnCellChanged();
        Finish();
    }

private:
    Vector3 from_, to_;
    float elapsed_ = 0;
};

// A special chip plays its effect before it goes.
class BreakAction : public ChipAction {
public:
    using ChipAction::ChipAction;

    void Begin() override {
        const bool isPrism = owner_.record->Element == ChipElement::Prism;
        const bool isSetOff =
            ChipTypeRule::IsOneOf(owner_.lastDamageCause, {DamageType::BoosterItem, DamageType::Magic});
        const int effect = owner_.specialActionId;
        // A chip without an effect ends at once. The exception is a prism set off by a booster
        // item or magic, which goes on to the special match even with an id of 0.
        if (effect == Chip::SuppressedAction || (effect == 0 && !(isPrism && isSetOff))) return Finish();
        // The effect may end after the chip is gone, so the reference is tested before Finish
        // touches the action.
        const auto finish = [this, use = UseRef<Chip>(&owner_)] {
            if (use) Finish();
        };
        Board::GetInstance()->ExecuteSpecialMatch(&owner_, {&owner_, finish}, true);
    }
};

// Lets the hits land, each after its delay.
class DamageAction : public ChipAction {
public:
    using ChipAction::ChipAction;

    // Runs again for each Play while hits are still open, and adds the new ones to the count. The
    // entries are swapped out first, so a hit that is added while these land waits for the next
    // call.
    void Begin() override {
        std::vector<PendingDamage> entries;
        entries.swap(owner_.damageEntries);
        // The whole batch is counted before the first hit lands. With two hits without delay the
        // count goes from 2 to 1 to 0, and only the second one finishes the action.
        open_ += int(entries.size());
        for (const PendingDamage& entry : entries) {
            if (entry.delay > 0)
                IngameClock::StartRoutine(LandLater(&owner_, this, entry));
            else
                Land(entry);
        }
        // Ends a run that had no hits at all. If the last hit has landed in the loop, the same bit
        // is just set again.
        if (open_ == 0) Finish();
    }
    // A waiting LandLater that finds the count at zero drops its hit.
    void Forget() override { open_ = 0; }

private:
    static Sequence LandLater(UseRef<Chip> chip, DamageAction* action, PendingDamage entry) {
        // The longer time counts: 0.2 from the record and 0.1 from the entry make a wait of 0.2.
        // Entries without a delay never come here, so the time of the record does not hold them
        // up.
        co_await IngameClock::Wait(std::max(chip->record->DamageDelayTime, entry.delay));
        if (chip && action->open_ > 0) action->Land(entry);
    }

    void Land(const PendingDamage& entry) {
        // The hit counts as landed even if Apply returns early without any effect, or the action
        // would stay open.
        Apply(entry);
        if (--open_ > 0) return;
        owner_.damageInFlight = 0; // Some hits found no life left.
        Finish();
    }
    void Apply(const PendingDamage& entry);
    void ApplyToBind(const PendingDamage& entry);
    void TakeLife(const PendingDamage& entry, int amount);
    void ShowLoss(const PendingDamage& entry);
    void Score(const PendingDamage& entry, int points) const {
        if (entry.cause != DamageType::Match) Board::GetScoreManager().AddBlockScore(owner_.record->Element, points);
    }

    int open_ = 0;
};

void DamageAction::Apply(const PendingDamage& entry) {
    using enum ChipElement;
    using namespace ChipTypeRule;
    Chip& chip = owner_;
    const ChipElement element = chip.record->Element;
    // A hit of 5 on a chip with a life of 2 counts as 2, also for the score and the mission. With
    // no life left it is dropped before it changes anything.
    const int amount = std::min(entry.amount, chip.life);
    if (amount < 1) return;
    Board::GetSpecialChipManager().ReleaseChipReservation(&chip);
    // The bind gets the entry with its full amount, not the one capped by life, and keeps its own
    // account of damageInFlight.
    if (chip.HasBind() && chip.bindLevel > 0) return ApplyToBind(entry);
    chip.damageInFlight = std::max(0, chip.damageInFlight - amount);
    // Magnets, keys and doors only lose their ice. A hit that comes after it has broken is lost.
    const bool isBindOnly = IsOneOf(element, {MagnetS, MagnetN, Merge_Key, Merge_Door});
    if (isBindOnly && entry.cause != DamageType::Force) return;
    const AreaInfo* cell = chip.GetCell();
    // The hit has left damageInFlight but costs the brush no life; ChipBrush deals with the cover
    // in OnDamageFinished.
    if (element == BlockBrush && cell && cell->HasSlotCover()) return;

    // Read now: the next level has another row.
    const int immuneTicks = IngameClock::ToTicks(chip.record->DamageImmuneTime);
    chip.PlayDamageFx();
    // Generators return before the score, the mission report and the immunity below. At zero life
    // OnLifeDepleted takes over, which in ChipContainer sets an immunity of its own and restores
    // the life.
    if (IsGenerator(element)) {
        chip.AddLife(-amount);
        ShowLoss(entry);
        if (chip.life == 0) chip.OnLifeDepleted();
        return;
    }
    if (IsMailBoxOrOyster(element)) { // Letter boxes and oysters count their own life.
        chip.OnDamageApplied(entry);
        if (!StageMissionManager::IsMissionForComplete(element)) Score(entry, amount);
    } else {
        TakeLife(entry, amount);
        Score(entry, amount);
    }
    chip.immuneTicks = immuneTicks;
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::DamageChip, element, &chip, nullptr, amount);
}

void DamageAction::ApplyToBind(const PendingDamage& entry) {
    const int rest = owner_.DamageBind(entry.amount);
    // Only what the bind took leaves the count. With an amount of 3 and a rest of 1 it falls by 2,
    // and the 1 stays in it until Land clears the count after the last hit.
    owner_.damageInFlight = std::max(0, owner_.damageInFlight - (entry.amount - rest));
    owner_.immuneTicks = IngameClock::ToTicks(owner_.record->DamageImmuneTime);
}

// A chip that lives on shows its new level, and so do groups and candles even at zero life. A big
// block at zero only reports the hit, without a new record or view.
void DamageAction::TakeLife(const PendingDamage& entry, int amount) {
    Chip& chip = owner_;
    const ChipElement element = chip.record->Element;
    chip.AddLife(-amount);
    if (chip.life > 0 || ChipTypeRule::IsGroup(element) || element == ChipElement::Candle) {
        ShowLoss(entry);
        chip.onDamaged();
    } else if (chip.record->Type == IngameObjectType::BigBlock) {
        chip.OnDamageApplied(entry);
    } else if (chip.record->Type == IngameObjectType::SpecialChip && chip.specialActionId == 0) {
        // BreakAction reads this id and ends at once on 0. So a special chip about to go gets the
        // effect for its element alone, with Invalid as the partner, unless an id was set before.
        const auto* effect =
            Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(element, ChipElement::Invalid);
        if (effect) chip.specialActionId = effect->Id;
    }
}

// The order matters: the hit clip starts on the old view, then the record follows the new life,
// and the view is built from that record.
void DamageAction::ShowLoss(const PendingDamage& entry) {
    owner_.OnDamageApplied(entry);
    owner_.RefreshRecord();
    owner_.RefreshView();
}

// Falls along the waypoints, faster and faster. More of them may come on the way.
class DropAction : public ChipAction {
public:
    using ChipAction::ChipAction;

    void Begin() override {
        // The action object is reused, so this also clears the landing mark left by the fall
        // before.
        Measure();
        segments_.clear();
        length_ = travelled_ = 0;
        owner_.NotifyMoved(true);
        // The longer of the two delays counts, so the shared one of the board never shortens a
        // wait the chip already has.
        owner_.dropDelayTicks =
            std::max(owner_.dropDelayTicks, IngameClock::ToTicks(Board::GetInstance()->combineDropDelay));
        if (owner_.dropWaypoints.empty()) Finish();
    }
    void Step() override;
    // Comes after a landing as well as after a requested stop, and answers the NotifyMoved(true)
    // of Begin in both cases.
    void Stop() override {
        segments_.clear();
        owner_.fallMotion.SlowDown();
        owner_.NotifyMoved(false);
    }

private:
    struct Segment {
        Vector3 from, to;
        float length;
    };
    static constexpr float LandingPart = 0.98f; // Part of the last stretch after which it counts as landed.

    // New waypoints during a landing cancel its bump and allow another landing. The height is
    // rounded up, so 2.4 cells count as 3, and it is taken to restPosition, which must already be
    // the end of the fall.
    void Measure() {
        if (isLanding_) owner_.StopBump();
        isLanding_ = false;
        const Vector3 way = owner_.restPosition - owner_.GetLocalPosition();
        cellsToFall_ = Maths::Ceil(std::abs(Directions::GetDistanceAlong(way, Board::GetGravityDirection())) /
                                   BoardSpace::CellSize);
    }
    void TakeWaypoints() {
        if (owner_.dropWaypoints.empty()) return;
        for (const Vector3 to : owner_.dropWaypoints) {
            const Vector3 from = segments_.empty() ? owner_.GetLocalPosition() : segments_.back().to;
            // Two cells at a cellDuration of 4 make a length of 8. New stretches start where the
            // last one ends, so the fall goes on without a jump or a restart.
            const float length = Distance(from, to) / BoardSpace::CellSize * owner_.fallMotion.cellDuration;
            segments_.push_back({from, to, length});
            length_ += length;
        }
        owner_.dropWaypoints.clear();
        Measure();
    }
    // Needs at least one segment. With lengths of 4 and 8, a travelled value of 6 passes the first
    // and lies 2 into the second, so part is 0.25. A stretch without length counts as done, which
    // avoids a division by zero.
    Vector3 PlaceAt(float travelled, float& part) const {
        for (const Segment& segment : segments_) {
            if (travelled <= segment.length) {
                part = segment.length > 0 ? travelled / segment.length : 1;
                return Maths::Lerp(segment.from, segment.to, part);
            }
            travelled -= segment.length;
        }
        part = 1;
        return segments_.back().to;
    }
    void Land() {
        // Step may call this several times in one fall; only the first call plays the landing,
        // until Measure clears the mark.
        if (std::exchange(isLanding_, true)) return;
        owner_.PlayLanding(cellsToFall_);
    }

    std::vector<Segment> segments_;
    float length_ = 0, travelled_ = 0; // Measured by time, not by distance.
    int cellsToFall_ = 0;
    bool isLanding_ = false;
};

void DropAction::Step() {
    if (owner_.dropDelayTicks > 0) return void(--owner_.dropDelayTicks);
    // The first chip whose wait is over clears the shared delay. Chips that began before keep the
    // copy they took in Begin.
    Board::GetInstance()->combineDropDelay = 0;
    TakeWaypoints();
    if (segments_.empty()) return Finish();

    FallMotionSettings& motion = owner_.fallMotion;
    if (travelled_ < length_) {
        motion.Advance(IngameClock::GetUnit() * Time::Scale());
        float part = 0;
        const float before = travelled_;
        // Capped at the end of the known way; if more waypoints come before the next step, length_
        // grows and the fall continues from here.
        travelled_ = std::min(before + motion.speed, length_);
        Vector3 place = PlaceAt(travelled_, part);
        // Chips that fall together keep together.
        const Point2 cell = BoardSpace::PositionToCell(place);
        const Chip* there = AreaInfoManager::GetChipAt(cell.x, cell.y);
        const ChipList* shown = Board::GetInstance()->GetDisplayChips(cell);
        // The chip takes over the longest fall time among the chips shown in the cell it reaches,
        // so it can only catch up, not slow down. The step is then done again from the old value,
        // so that the way is not added twice.
        if (there && there->record->IsMoveAble && there->GetActionController().IsPlaying() && shown) {
            float elapsed = motion.elapsed;
            for (const auto& chip : *shown)
                if (chip) elapsed = std::max(elapsed, chip->fallMotion.elapsed);
            if (elapsed > motion.elapsed) {
                motion.SetElapsed(elapsed);
                travelled_ = std::min(before + motion.speed, length_);
                place = PlaceAt(travelled_, part);
            }
        }
        if (part >= LandingPart) Land();
        place.z = owner_.GetLocalPosition().z;
        owner_.SetLocalPosition(place);
    }
    if (travelled_ < length_) return;
    // The chip ends exactly on its rest position, whatever rounding the stretches have left.
    owner_.SetLocalPosition(owner_.restPosition);
    Land();
    const Point2 below = Directions::Offset(owner_.cellPoint, Board::GetGravityDirection());
    if (Chip* chip = AreaInfoManager::GetChipAt(below.x, below.y)) chip->PlayBump();
    motion.Reset();
    Finish();
}
}

void ChipAction::Finish() {
    owner_.GetActionController().finishing_ |= ChipActionController::Bit(kind_);
}

std::unique_ptr<ChipAction> ChipActionController::CreateAction(ChipActionType kind) {
    switch (kind) {
    case Break: return std::make_unique<BreakAction>(owner_, kind);
    case Damage: return std::make_unique<DamageAction>(owner_, kind);
    case Drop: return std::make_unique<DropAction>(owner_, kind);
    // The four kinds of swap and rollback share one class, which uses the kind only to choose the
    // scale.
    default: return std::make_unique<SwapAction>(owner_, kind);
    }
}

void ChipActionController::Play(ChipActionType kind, const ChipCallback& finished) {
    const unsigned bit = Bit(kind);
    // The old run is ended with its callbacks before a new one begins. Damage is left out, since
    // new hits extend the run and the callers wait for its real end.
    if (finishing_ & bit && kind != Damage) { // The action is over and only needs to be removed.
        finishing_ &= ~bit;
        End(bit);
    }
    const bool isPlaying = playing_ & bit, wasStopped = stopping_ & bit;
    stopping_ &= ~bit;
    // The pending stop was lifted above, so the action goes on. A running fall needs no new Begin,
    // because its Step collects added waypoints.
    if (isPlaying && (wasStopped || kind != Damage)) return finished(&owner_);
    Entry& entry = entries_[size_t(kind)];
    if (!entry.action) entry.action = CreateAction(kind);
    if (finished) entry.finished.push_back(finished);
    if (!isPlaying) order_.push_back(kind);
    playing_ |= bit; // Set first, since the action may end at once.
    // Takes back the end of a Damage run that was not removed yet. It must come before Begin,
    // which may set the bit again.
    finishing_ &= ~bit;
    entry.action->Begin();
}

void ChipActionController::RequestStop(ChipActionType kind) {
    // Only running kinds are marked, so a request for an idle one cannot stop a later start.
    stopping_ |= playing_ & Bit(kind);
}

bool ChipActionController::IsFreeToMove() const {
    constexpr unsigned holding = Bit(Break) | Bit(RollbackMain) | Bit(RollbackSub) | Bit(SwapMain) | Bit(SwapSub);
    return !(playing_ & holding);
}

void ChipActionController::Step() {
    if (order_.empty()) return;
    // Stops come first, so a stopped action gets no further step.
    if (stopping_) End(std::exchange(stopping_, 0));
    // The size is read anew in each round: an action started on the way gets its first step in the
    // same pass, and Clear ends the loop.
    for (size_t i = 0; i < order_.size(); ++i) { // An action may start others, and its chip may go.
        const ChipActionType kind = order_[i];
        if (!(finishing_ & Bit(kind))) entries_[size_t(kind)].action->Step();
    }
    // The bits are cleared before End runs, so an action that finishes during the callbacks is
    // left for the next step.
    if (finishing_) End(std::exchange(finishing_, 0));
}

void ChipActionController::End(unsigned kinds) {
    for (;;) { // Callbacks may start and end other actions.
        const auto next = std::ranges::find_if(order_, [&](auto kind) { return kinds & playing_ & Bit(kind); });
        if (next == order_.end()) return;
        const ChipActionType kind = *next;
        // Each kind is ended once per call. If a callback starts the same kind again, that new run
        // is not touched here, and for this the state is cleared before the callbacks.
        kinds &= ~Bit(kind);
        order_.erase(next);
        playing_ &= ~Bit(kind);
        stopping_ &= ~Bit(kind);
        Entry& entry = entries_[size_t(kind)];
        entry.action->Stop();
        // The list is taken out first, so callers added by a callback belong to the new run.
        for (const ChipCallback& finished : std::exchange(entry.finished, {})) finished(&owner_);
    }
}

// Stop is not called either. The action objects stay for the next use, so Forget has to drop what
// they still wait for.
void ChipActionController::Clear() {
    for (const ChipActionType kind : order_) {
        Entry& entry = entries_[size_t(kind)];
        entry.finished.clear();
        entry.action->Forget();
    }
    order_.clear();
    playing_ = finishing_ = stopping_ = 0;
}
