/*
 * Finds the chips that a prism or the colour booster hits, sends a trail to each, and deals the
 * hits together once the trails are there. The Build methods come first and already change the
 * chips: they note the old record, set damage numbers and may turn chips into special ones. The
 * Play methods take the resulting Hits, run a Flight and dispatch the targets. Meanwhile
 * reservedCells_ tells others which cells are in use, and excludedColours_ keeps two conversions
 * from choosing the same colour.
 */
#include "board/special/PrismEffect.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/IngameClock.h"
#include "board/moves/GravityManager.h"
#include "board/SharedRandom.h"
#include "board/special/SpecialChipManager.h"
#include "board/views/BoardFx.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "engine/scene/Frame.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float RestTime = 0.2f;                     // Seconds that the board still waits after the blow.
constexpr float EmptyTime = 0.5f;                    // Seconds that a prism shines that finds nothing.
constexpr float ShortestTrail = 0.5f;                // In cells.
constexpr std::string_view MarkedClip = "OB_marked"; // The chip trembles until the blow.

ObjectRow RowOf(ChipElement element) {
    return Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
}
// Ice and leaves may keep a chip from a prism.
bool IsBindOpen(const Chip& chip) {
    return !chip.IsBound() || chip.bindRecord->IsChangeDueToPrism;
}
bool IsRegisteredForBreak(const Chip& chip) {
    return Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Break, &chip);
}

// All chips in view without a cover, column by column.
std::vector<Chip*> CollectOpenChips() {
    std::vector<Chip*> chips;
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point) && cell->chip && !cell->HasCoverLayer() && !cell->GetCurtain())
            chips.push_back(cell->chip);
    return chips;
}

std::string_view GetPrismSound(ChipElement element) {
    using enum ChipElement;
    switch (element) {
    case Vertical:
    case Horizontal: return "rocket";
    case BigBomb: return "bomb-big";
    default: return "bomb-small";
    }
}
}

// ---- Colours ----

void PrismEffect::ResetTurn() {
    excludedColours_.clear();
}

PrismEffect::ObjectRow PrismEffect::ChooseTargetColour() const {
    std::vector<std::pair<ChipElement, int>> counts; // Of equal ones the first that is met wins.
    for (const Chip* chip : CollectOpenChips()) {
        if (chip->record->Type != IngameObjectType::Normal || !chip->record->IsChangeDueToPrism || !IsBindOpen(*chip))
            continue;
        const auto found = std::ranges::find(counts, chip->record->Element, &std::pair<ChipElement, int>::first);
        if (found == counts.end())
            counts.emplace_back(chip->record->Element, 1);
        else
            ++found->second;
    }
    // With 9 blue and 7 red chips the choice is blue, but red if another conversion has already
    // taken blue. If no colour is left, the result is null.
    std::erase_if(counts, [&](const auto& count) {
        return std::ranges::find(excludedColours_, count.first) != excludedColours_.end();
    });
    const auto most = std::ranges::max_element(counts, {}, &std::pair<ChipElement, int>::second);
    return most == counts.end() ? nullptr : RowOf(most->first);
}

// Puts the conditions of ChooseTargetColour to a single cell, and also turns down a chip that is
// already registered to break.
bool PrismEffect::IsPrismTargetable(const AreaInfo& cell) {
    const Chip* chip = cell.chip;
    return chip && chip->record->Type == IngameObjectType::Normal && chip->record->IsChangeDueToPrism &&
           !cell.HasCoverLayer() && !cell.GetCurtain() && IsBindOpen(*chip) && !IsRegisteredForBreak(*chip);
}

// ---- The cells at which prisms work ----

bool PrismEffect::IsPrismTargetCell(Point2 cell) const {
    // The list holds weak pointers, so a reservation whose sequence has ended no longer locks and
    // counts for nothing.
    return std::ranges::any_of(reservedCells_, [&](const auto& reserved) {
        const auto cells = reserved.lock();
        return cells && std::ranges::find(*cells, cell) != cells->end();
    });
}

// The caller must keep the result: it is the only owner of the cells, and the reservation ends
// when it is dropped. Nothing has to be given back by hand, even if a sequence is cut short.
// Expired entries are swept out here, so the list can't grow without end.
std::shared_ptr<const PrismEffect::Cells> PrismEffect::Reserve(const Hits& hits, const Chip* prism) {
    const auto cells = std::make_shared<Cells>();
    if (prism) cells->push_back(prism->cellPoint);
    for (const DamageTarget& target : hits.targets) cells->push_back(target.cell);
    std::erase_if(reservedCells_, [](const auto& reserved) { return reserved.expired(); });
    reservedCells_.push_back(cells);
    return cells;
}

// ---- What is hit ----

namespace {
// The chips round the prism that go off with it.
std::vector<PrismSplashTarget> FindSplashes(const Chip& prism, int range) {
    // Needs a targetRecord, which BuildDamageTargets has made sure of. In a conversion this is the
    // element of the special chip, not the colour that is hit.
    const ChipElement colour = prism.targetRecord->Element;
    std::vector<PrismSplashTarget> splashes;
    for (const AreaInfo* cell : SpecialChipManager::GetDiamondArea(prism.cellPoint, range)) {
        Chip* chip = cell->chip;
        if (chip && chip != &prism && chip->TakesPrismSplash(colour)) splashes.push_back({chip, colour});
    }
    return splashes;
}

bool IsOnLawn(const Chip* chip) {
    const AreaInfo* cell = chip ? chip->GetCell() : nullptr;
    return cell && cell->IsPainted();
}

// A flight is on its way there, the chip is being swapped, or something happens to it already.
bool IsTaken(const Chip& chip) {
    const AreaInfo* cell = chip.GetCell();
    return Board::GetSpecialChipManager().IsCellReserved(cell) || Board::GetSwapPair().Contains(cell) ||
           Board::GetChipEventQueue().ContainsChip(ChipEventState::All, &chip);
}

// The new view comes with the trail.
void TurnInto(Chip& chip, ObjectRow special) {
    // The direction is drawn anew for each chip, so one prism joined with a line chip can leave
    // both kinds on the board, whichever its partner was.
    const bool isLine = special->Element == ChipElement::Vertical || special->Element == ChipElement::Horizontal;
    if (isLine) {
        const bool isUpright = SharedRandom::BoardSource.Range(0, 100) % 2;
        special = RowOf(isUpright ? ChipElement::Vertical : ChipElement::Horizontal);
    }
    chip.record = special;
    chip.specialActionId = 0; // The partner in a swap would do nothing.
    chip.GetCell()->BlockSplashAllSides();
}
}

// The prism's targetRecord is either a colour, whose chips are hit as they are, or a special chip.
// In that case the most frequent free colour is looked up, and its unbound chips become that
// special chip right here, before anything is shown. If there is no record or no colour, the Hits
// hold no chips, and PlaySequence handles that.
PrismEffect::Hits PrismEffect::BuildDamageTargets(Chip& prism, const Table::tb_IngameSpecialChipMatch& row,
                                                  bool onBoard) {
    Board& board = *Board::GetInstance();
    if (!prism.targetRecord) board.AssignPrismColour(&prism);
    const ObjectRow wanted = prism.targetRecord;
    Hits hits;
    if (!wanted) return hits;
    if (onBoard) hits.splashes = FindSplashes(prism, row.Range);

    const bool isConversion = ChipTypeRule::IsSpecialChip(wanted->Element);
    const ObjectRow colour = isConversion ? ChooseTargetColour() : wanted;
    if (!colour) return hits;
    // Taken at once, so that another prism built before this one's blow picks a different colour.
    // PlaySequence gives the colour back.
    if (isConversion) ExcludeColour(colour->Element);

    const bool paint = (onBoard && IsOnLawn(&prism)) || IsOnLawn(prism.partnerChip);
    const int shared = board.NextDamageNo();
    for (Chip* chip : CollectOpenChips()) {
        const bool isOfColour = chip->record->Type == colour->Type && chip->record->Element == colour->Element;
        if (!isOfColour || !IsBindOpen(*chip) || IsTaken(*chip)) continue;
        // Must come before TurnInto overwrites the record. PlaySequence reads the colour from it,
        // Arrive tells by it whether the chip was converted, and a chip without it gets no trail.
        chip->previousRecord = chip->record;
        hits.chips.emplace_back(chip);
        // Bound chips and those hit for big bombs share one id; the others each get their own.
        // With two bound and three free red chips, a red prism uses one id for the bound pair and
        // three more for the rest.
        const bool sharesHit = chip->IsBound() || wanted->Element == ChipElement::BigBomb;
        if (!chip->IsBound()) { // Ice and leaves take the hit for the chip, which stays as it is.
            if (isConversion) TurnInto(*chip, wanted);
            chip->damageNo = sharesHit ? shared : 0;
        }
        const int hitId = sharesHit ? shared : board.NextDamageNo();
        // The delay is 0 because the targets are dispatched only after the trails have arrived.
        hits.targets.emplace_back(chip, 0, paint, hitId, chip->GetCell()->point);
    }
    return hits;
}

// A tap on a special chip takes the special chips on the board, a tap on another chip those of its
// element. Nothing is converted. Unlike a prism, the booster passes over a chip only for a break
// that is already registered, not for a flight on its way there.
PrismEffect::Hits PrismEffect::BuildBoosterTargets(const AreaInfo& cell) {
    Board& board = *Board::GetInstance();
    Hits hits;
    const Chip* tapped = cell.chip;
    if (!tapped) return hits;
    const ChipElement kind = tapped->record->Element;
    const int shared = board.NextDamageNo();
    for (Chip* chip : CollectOpenChips()) {
        const ChipElement element = chip->record->Element;
        const bool isWanted =
            ChipTypeRule::IsSpecialChip(kind) ? ChipTypeRule::IsSpecialChip(element) : element == kind;
        if (!isWanted || !IsBindOpen(*chip) || IsRegisteredForBreak(*chip)) continue;
        chip->previousRecord = chip->record;
        hits.chips.emplace_back(chip);
        // An unbound chip starts from 0 and gets an id of its own below. Bound ones keep their
        // number and share one id.
        if (!chip->IsBound()) chip->damageNo = 0;
        const int hitId = chip->IsBound() ? shared : board.NextDamageNo();
        hits.targets.emplace_back(chip, 0, cell.HasRug(), hitId, chip->cellPoint);
    }
    return hits;
}

// ---- The trails ----

// The trails leave one after the other. The marks on the chips that they have reached end with the flight.
struct PrismEffect::Flight {
    std::vector<UseRef<Chip>> chips;
    Vector3 start;
    std::string_view fxName;
    float step, time; // Seconds from trail to trail, and seconds of each flight.
    bool leavesMarks;
    std::vector<UseRef<FxInstance>> marks;

    // Marks loop, so they would play on if a sequence ended early. The destructor stops them with
    // the last owner of the flight.
    ~Flight() { StopMarks(); }
    // Asked when a trail leaves and again when it arrives, as the chip may break or be hidden in
    // between. A chip that fails is passed over, but keeps its place in the timing.
    static bool IsTrailTarget(const Chip* chip) {
        return chip && chip->life > 0 && chip->previousRecord && chip->GetObject()->IsActiveSelf();
    }
    void Leave(const Chip* chip) const;
    void Arrive(Chip* chip);
    void StopMarks() {
        // The list is emptied first, so a second call, such as the destructor's, finds nothing to
        // stop.
        for (const auto& mark : std::exchange(marks, {})) FxManager::StopFx(mark);
    }
};

void PrismEffect::Flight::Leave(const Chip* chip) const {
    if (!IsTrailTarget(chip)) return;
    const Vector3 way = chip->GetLocalPosition() - start; // The effect is one cell long and points up.
    FxPlace place = FxOnBoard(start);
    // The angle is measured from straight up. For a chip 3 cells to the right, atan2(x, 0) is 90
    // degrees, so the effect turns by -90 and is stretched to 3. A chip nearer than ShortestTrail
    // still gets that length.
    place.angle = -std::atan2(way.x, way.y) * Maths::RadiansToDegrees;
    if (FxInstance* trail = FxManager::PlayFx(fxName, place))
        trail->SetScale({1, std::max(way.Length() / BoardSpace::CellSize, ShortestTrail), 1});
    SoundManager::PlaySoundUnlimited("prism-trail");
}

void PrismEffect::Flight::Arrive(Chip* chip) {
    if (!IsTrailTarget(chip)) return;
    // TurnInto has already set the new record; here the view follows, and the chip is counted as
    // made. A special chip that was merely hit has the same record as before and isn't counted.
    if (chip->record->Type == IngameObjectType::SpecialChip && chip->record != chip->previousRecord) {
        chip->SetRecord(chip->record, true);
        Board::GetInstance()->CountSpecialMake(chip->record->Element, chip->record->ObjectNameID);
    }
    chip->PlayAnimationSequence(MarkedClip, {}, {});
    if (!leavesMarks || chip->record->TrailEndFx.empty()) return;
    FxInstance* mark = FxManager::PlayFx(chip->record->TrailEndFx, FxOnBoard(chip->GetLocalPosition()));
    if (!mark) return;
    mark->SetLooping(true);
    marks.push_back(mark);
}

// The chips are marked as their trails are seen to arrive: in the bonus, where time runs faster, sooner.
Sequence PrismEffect::FlyTrails(std::shared_ptr<Flight> flight) {
    // Both indexes run through the same list, and arrived can't overtake left. With a step of 0.1
    // and a time of 0.4, the third chip's trail leaves at 0.2 and arrives at 0.6 seconds. Several
    // trails can be due in one frame, hence the inner loops. A time scale of 2 adds 2 ticks a
    // frame and halves the wait.
    size_t left = 0, arrived = 0;
    for (float tick = 0; arrived < flight->chips.size(); tick += Time::Scale()) {
        const auto isDue = [&](float seconds) { return float(IngameClock::ToTicks(seconds)) <= tick; };
        while (left < flight->chips.size() && isDue(flight->step * float(left))) flight->Leave(flight->chips[left++]);
        while (arrived < left && isDue(flight->step * float(arrived) + flight->time))
            flight->Arrive(flight->chips[arrived++]);
        co_await NextFrame();
    }
}

Sequence PrismEffect::PlaySequence(UseRef<Chip> prism, MatchRow row, Hits hits, Action onFinished, bool onBoard) {
    Board& board = *Board::GetInstance();
    const ObjectRow kind = prism->targetRecord;
    if (Chip* partner = prism->partnerChip; partner && kind && kind->Type == IngameObjectType::SpecialChip) {
        if (hits.chips.empty()) { // The partner goes off as if there were no prism.
            partner->isCombinePlay = false;
            partner->specialActionId = 0;
            partner->OnVisibilityChanged(true);
            board.FireAlone(*partner);
        } else { // The partner has gone into the prism.
            // The cell is fetched before the release, because gravity is started there afterwards.
            AreaInfo* cell = partner->GetCell();
            Board::ReleaseChip(partner);
            GravityManager::EnqueueGravityStart(cell, GravityMoveType::All);
        }
    }
    // The prism may be gone after the waits, so its position is copied. Off the board, the trails
    // start from the centre of the grid.
    const Vector3 start = onBoard ? prism->GetLocalPosition() : AreaInfoManager::GetGridCentre();
    const UseRef<FxInstance> source = FxManager::PlayFx(FxNameDefine::Block_Special_Prism_Remove, FxOnBoard(start));
    // Nothing is hit, yet onFinished still has to run, or the caller would go on waiting for this
    // prism.
    if (hits.chips.empty()) {
        co_await Seconds(EmptyTime);
        FxManager::StopFx(source);
        onFinished();
        co_return;
    }
    // This and the effect hold are kept only for their lifetime: both last to the end of the
    // sequence, the rest time included. FlightTarget turns flights away from these cells
    // meanwhile.
    const auto reserved = Reserve(hits, onBoard ? prism.Get() : nullptr);
    const Hold effect = Board::BeginPlayingEffect("prism");
    Hold busy = board.busyChips.Take("prism");
    // Read before the flight, after which the first chip may no longer exist.
    const ChipElement colour = hits.chips.front()->previousRecord->Element;
    if (onBoard) prism->OnVisibilityChanged(false);

    const auto flight = std::make_shared<Flight>(Flight{hits.chips, start, FxNameDefine::Block_Special_Prism_Trail,
                                                        row->PrismTargetChangeTime, row->PrismTrailMoveTime, true});
    co_await FlyTrails(flight);
    co_await IngameClock::Wait(row->PrismTargetChangeTime + row->DelayAfterFX);

    FxManager::StopFx(source);
    board.DispatchDamageTargets(std::move(hits.targets), DamageType::Prism, false);
    // The dispatch above may have removed some of these chips, so each is looked up again.
    for (const PrismSplashTarget& splash : hits.splashes)
        if (Chip* chip = splash.chip)
            Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Splash, .source = splash.element});
    // Stopped by hand, since the flight itself lives on through the rest time.
    flight->StopMarks();
    FxManager::PlayFx(FxNameDefine::Block_Special_Prism_Burst, FxOnBoard(start));
    SoundManager::PlaySound(GetPrismSound(kind->Element));
    StageMainBoard::PlayShake();
    // Hidden since before the trails left; it may have gone meanwhile.
    if (onBoard && prism) prism->OnVisibilityChanged(true);
    // Its chips have been hit, so the next conversion may choose this colour again. For a plain
    // colour prism there is usually no entry to remove.
    const auto taken = std::ranges::find(excludedColours_, colour);
    if (taken != excludedColours_.end()) excludedColours_.erase(taken);
    // Called while busy is still held, so that no gap opens between the blow and what follows from
    // it.
    onFinished();
    busy.Release();
    co_await IngameClock::Wait(RestTime);
}

Sequence PrismEffect::PlayBoosterSequence(UseRef<Chip> tapped, Hits hits, Vector3 start) {
    const auto* row =
        Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(ChipElement::Prism, ChipElement::Invalid);
    if (!tapped || !row || hits.chips.empty()) co_return;
    Board& board = *Board::GetInstance();
    // Needed for the sound after the flight, when the tapped chip may have been lost.
    const ChipElement kind = tapped->record->Element;
    const auto reserved = Reserve(hits, nullptr);
    const Hold effect = Board::BeginPlayingEffect("colour booster");
    Hold busy = board.busyChips.Take("colour booster");
    const auto flight = std::make_shared<Flight>(Flight{hits.chips, start, FxNameDefine::Item_Ingame_Rainbow_Move,
                                                        row->PrismTargetChangeTime, row->PrismTrailMoveTime, false});
    co_await FlyTrails(flight);
    co_await IngameClock::Wait(row->PrismTargetChangeTime + row->DelayAfterFX);

    // Placed by cell, not by chip, as a chip may have gone. This has to run before the targets are
    // moved away below.
    for (const DamageTarget& target : hits.targets)
        FxManager::PlayFx(FxNameDefine::Item_Ingame_Rainbow_Hit, FxOnBoard(BoardSpace::CellToPosition(target.cell)));
    board.DispatchPrismTargets(std::move(hits.targets));
    SoundManager::PlaySound(GetPrismSound(kind));
    StageMainBoard::PlayShake();
    busy.Release();
    co_await IngameClock::Wait(RestTime);
}
