/*
 * Sends new things from a chip to the board: rockets that hit a cell, and conversions that turn a
 * plain chip into something else. LaunchFromChip chooses between the two. A conversion looks for a
 * target, flies as a routine that checks its target in each frame, and ends in ConvertChip.
 * busyChips_ keeps two conversions from choosing the same chip. A conversion without a target is
 * booked by Defer for a cell, or queued, until TakeDeferredAt hands it out or FlushDeferred tries
 * again.
 */
#include "board/special/ChipLaunchManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/SharedRandom.h"
#include "board/special/DamageTarget.h"
#include "board/special/FlightTarget.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/BoardFx.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Random.h"
#include "engine/render/Atlas.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float RocketSpread = 0.2f;  // Seconds by which rockets of one moment may differ.
constexpr float RocketAimPart = 0.4f; // After this part of its flight a rocket turns to its target.
constexpr std::string_view SpecialChipCreateSound = "special-born";

FxPlace At(const AreaInfo* cell) {
    return FxOnBoard(cell ? cell->centre : Vector3());
}

// The picture of the new thing flies with the trail.
FxInstance* PlayTrail(const Chip& source, ChipLaunchManager::ObjectRow row, SceneObject* start = nullptr) {
    SoundManager::PlaySound(source.record->GenerateStartSfx);
    FxPlace place = At(source.GetCell());
    place.target = start;
    place.sprites.push_back(FindSprite(row->MissionIcon));
    return FxManager::PlayFx(source.record->TrailFx, place);
}

// A rocket first draws a loop beside its cell: round a cell up to four steps away, where there is room for it.
BezierMover* StartRocket(SceneObject* rocket, Point2 from, float duration, const Curve& curve) {
    struct Loop {
        Direction main, side;
        Point2 cell;
    };
    const auto isUsable = [](Point2 cell) { return AreaInfoManager::GetArea(cell) && Board::IsInBoard(cell); };
    std::vector<Loop> loops;
    for (int steps = 4; steps > 0; --steps)
        for (const Direction main : FourSides) {
            // Both the far cell and the cell two steps to the side must be on the board, since the
            // curve swings out that way.
            const Point2 cell = Directions::Offset(from, main, steps);
            const auto [one, other] = Directions::GetPerpendicular(main);
            for (const Direction side : {one, other})
                if (isUsable(cell) && isUsable(Directions::Offset(from, side, 2))) loops.push_back({main, side, cell});
        }
    const Vector3 start = BoardSpace::CellToPosition(from);
    // Without room the curve has no length, and the rocket stays at its start until FlyRocket
    // moves posEnd.
    if (loops.empty()) return BezierMover::BeginWithControlPoints(rocket, duration, start, start, start, curve);
    const Loop& loop = loops[size_t(Random::Range(0, int(loops.size())))];
    const Vector3 end = BoardSpace::CellToPosition(loop.cell);
    const float turn = loop.side == Directions::GetClockwise(loop.main).second ? -1.0f : 1.0f;
    // The angles are relative to the way from start to end: 105 to 165 degrees pulls the curve
    // backwards at first, and turn mirrors it to the chosen side.
    const auto bend = [&](int low, int high) {
        return Quaternion::FromAxis({0, 0, 1}, turn * float(Random::Range(low, high))) * (end - start);
    };
    return BezierMover::BeginWithControlPoints(rocket, duration, start + bend(105, 165), end + bend(15, 75), end,
                                               curve);
}
}

void ChipLaunchManager::LaunchFromChip(Chip& source, ChipElement element, SceneObject* start) {
    const ObjectRow row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    if (!row) return;
    element == ChipElement::FireworkRocket ? LaunchRocket(source, row) : LaunchConversion(source, row, start);
}

// ---- New objects ----

void ChipLaunchManager::LaunchConversion(const Chip& source, ObjectRow row, SceneObject* start) {
    Chip* target = FindRandomTarget(row);
    if (!target && row->Type == IngameObjectType::Normal) return; // A new colour without a target is given up.
    if (!target) return Defer(row);
    // Without a trail there is no flight: the chip changes at once.
    if (source.record->TrailFx.empty()) {
        FxManager::PlayFx(row->FeverChangeFx, At(target->GetCell()));
        return ConvertChip(*target, row);
    }
    IngameClock::StartRoutine(FlyConversion(source.record, row, target, PlayTrail(source, row, start)));
}

Sequence ChipLaunchManager::FlyConversion(ObjectRow source, ObjectRow row, UseRef<Chip> target,
                                          UseRef<FxInstance> trail) {
    // Held until the routine ends, on either way out.
    const Hold effect = Board::BeginPlayingEffect(source->ObjectNameID);
    // The mark makes FindRandomTarget pass this chip over for other launches while the trail is
    // flying.
    MarkBusy(target);
    const ObjectAction* action = ObjectActionList::GetSelfNamedAction(ActionName::Launch);
    const float duration = action ? action->Duration : 0;
    Ref<BezierMover> mover;
    if (trail) {
        SceneObject* object = trail->GetObject();
        const Vector3 end = target->GetLocalPosition();
        mover = row->Element == ChipElement::Duck
                    ? BezierMover::BeginFigure(object, BezierFigure::FigureN, duration, end)
                    : BezierMover::BeginRandom(object, duration, end, action ? action->AnimCurve : Curve());
    }
    for (int ticks = IngameClock::ToTicks(duration); ticks > 0; --ticks) {
        co_await NextFrame();
        // mayFall is true here, so a falling chip stays the target; only a lost or unfit one is
        // replaced. If none is found, target stays null and the search goes on in the next frame.
        if (!target || !CanConvert(*target, row, true)) {
            ReleaseBusy(target);
            target = FindRandomTarget(row);
            MarkBusy(target);
        }
        if (target && mover) mover->posEnd = target->GetLocalPosition(); // The target may fall.
    }
    FxManager::StopFx(trail);
    ReleaseBusy(target);
    // On landing the chip must rest in its cell, so one that is still falling is given up for
    // another.
    if (!target || !CanConvert(*target, row, false)) target = FindRandomTarget(row);
    if (!target) {
        Defer(row);
        co_return;
    }
    // Both ways to a target end in CanConvert with mayFall false, which demands a cell, so cell is
    // not null.
    const AreaInfo* cell = target->GetCell();
    if (cell->HasCoverLayer()) FxManager::PlayFx(cell->coverLayer->row->DamageFx, At(cell));
    FxManager::PlayFx(row->FeverChangeFx, At(cell));
    SoundManager::PlaySound(source->GenerateEndSfx);
    ConvertChip(*target, row);
    ReleaseBusy(target); // Other launches may change it again.
}

// True for a plain chip of another colour that nothing else is about to change.
bool ChipLaunchManager::CanConvert(const Chip& chip, ObjectRow row, bool mayFall) {
    if (!chip.GetObject()->IsActiveSelf() || chip.record->Type != IngameObjectType::Normal) return false;
    if (chip.record->Element == row->Element || chip.HasBind() || chip.life < 1 || chip.breakRequested) return false;
    const ChipEventQueue& events = Board::GetChipEventQueue();
    // A moving chip passes before the tests below, which it would fail: its move is itself an
    // event.
    if (mayFall && events.ContainsChipEvent(ChipEventState::All, ChipEventType::Move, &chip)) return true;
    const AreaInfo* cell = chip.GetCell();
    return cell && cell->chip == &chip && !Board::GetSwapPair().Contains(cell) &&
           !chip.GetActionController().IsPlaying() && !events.ContainsChip(ChipEventState::All, &chip);
}

Chip* ChipLaunchManager::FindRandomTarget(ObjectRow row) const {
    const Point4 rect = Board::GetBoardRect();
    const int width = rect.xMax - rect.xMin + 1, height = rect.yMax - rect.yMin + 1;
    // The search starts at a random cell and wraps round: with a width of 7 and startX 5 the
    // columns come as 5, 6, 0, 1 and so on, counted from xMin. Each cell is tried once, so null
    // means that no chip fits.
    const int startX = SharedRandom::BoardSource.Range(0, width), startY = SharedRandom::BoardSource.Range(0, height);
    for (int i = 0; i < width; ++i)
        for (int k = 0; k < height; ++k) {
            const AreaInfo* cell =
                AreaInfoManager::GetArea(rect.xMin + (startX + i) % width, rect.yMin + (startY + k) % height);
            Chip* chip = cell && cell->hasSlot && !cell->GetCurtain() ? cell->chip.Get() : nullptr;
            if (!chip || IsBusy(chip) || !CanConvert(*chip, row, false)) continue;
            // A cell booked by Defer is left alone, because its new object is still to come
            // through TakeDeferredAt.
            if (!IsWaitedFor(cell->point) && !Board::GetSpecialChipManager().IsChipReserved(chip)) return chip;
        }
    return nullptr;
}

void ChipLaunchManager::ConvertChip(Chip& chip, ObjectRow row) {
    if (row->Type == IngameObjectType::SpecialChip) SoundManager::PlaySound(SpecialChipCreateSound);
    // This has to come before ChangeChipObject, because the mission is told the colour that
    // disappears.
    if (chip.record->Type == IngameObjectType::Normal)
        Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, chip.record->Element, &chip,
                                                           chip.GetCell());
    // The mark outlasts this call; until ReleaseBusy, FindRandomTarget passes the chip over.
    MarkBusy(&chip);
    Board& board = *Board::GetInstance();
    board.ChangeChipObject(&chip, row);
    chip.specialActionId = 0; // The partner in a swap would do nothing.
    GimmickManager::RegisterGeneratedChip(&chip);
    // A new colour may complete a match with its neighbours, so it asks for a check; other objects
    // don't.
    if (row->Type != IngameObjectType::Normal) return;
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, &chip);
    board.MarkForRescan();
}

// ---- Launches that found no chip ----

void ChipLaunchManager::OnBoardRectChanged() {
    const Point4 rect = Board::GetBoardRect();
    std::vector<Point2> cells;
    for (int x = rect.xMin; x <= rect.xMax; ++x)
        for (int y = rect.yMin; y <= rect.yMax; ++y) cells.push_back({x, y});
    cellOrder_ = SharedRandom::ShuffleList(cells);
    nextCell_ = 0;
}

void ChipLaunchManager::Defer(ObjectRow row) {
    // An order that is used up, or still empty, is drawn up anew. A cell can hold one booking
    // only: a second object for it goes to deferredQueue_.
    if (nextCell_ >= cellOrder_.size()) OnBoardRectChanged();
    const Point2 cell = cellOrder_[nextCell_++];
    if (IsWaitedFor(cell))
        deferredQueue_.push_back(row);
    else
        deferredByCell_.emplace_back(cell, row);
}

bool ChipLaunchManager::IsWaitedFor(Point2 cell) const {
    return std::ranges::count(deferredByCell_, cell, &std::pair<Point2, ObjectRow>::first) > 0;
}

ChipLaunchManager::ObjectRow ChipLaunchManager::TakeDeferredAt(Point2 cell) {
    const auto found = std::ranges::find(deferredByCell_, cell, &std::pair<Point2, ObjectRow>::first);
    if (found == deferredByCell_.end()) return nullptr;
    // Copied before erase, which makes found invalid.
    const ObjectRow row = found->second;
    deferredByCell_.erase(found);
    return row;
}

void ChipLaunchManager::FlushDeferred() {
    if (deferredByCell_.empty() && deferredQueue_.empty()) return;
    // The bookings are moved first: FindRandomTarget skips booked cells and would otherwise leave
    // out the very cells that were waited for.
    for (const auto& [cell, row] : std::exchange(deferredByCell_, {})) deferredQueue_.push_back(row);
    // exchange empties the member and the loop walks the old list, so a row can be pushed back
    // inside the loop and waits for the next call.
    for (const ObjectRow row : std::exchange(deferredQueue_, {})) {
        Chip* target = FindRandomTarget(row);
        if (!target) {
            deferredQueue_.push_back(row);
            continue;
        }
        FxManager::PlayFx(row->FeverChangeFx, At(target->GetCell()));
        ConvertChip(*target, row);
    }
}

bool ChipLaunchManager::IsBusy(const Chip* chip) const {
    return std::ranges::find(busyChips_, chip, &UseRef<Chip>::Get) != busyChips_.end();
}
void ChipLaunchManager::MarkBusy(const Chip* chip) {
    // A chip is listed once, however often it is marked, so a single release frees it for all.
    if (chip && !IsBusy(chip)) busyChips_.emplace_back(chip);
}
void ChipLaunchManager::ReleaseBusy(const Chip* chip) {
    std::erase_if(busyChips_, [&](const auto& busy) { return busy == chip; });
}

// ---- Rockets ----

void ChipLaunchManager::LaunchRocket(const Chip& source, ObjectRow row) {
    AreaInfo* from = source.GetCell();
    if (!from || !from->hasSlot || source.record->TrailFx.empty()) return;
    if (AreaInfo* target = Board::GetSpecialChipManager().PickRocketTarget(&source))
        IngameClock::StartRoutine(FlyRocket(source.record, &source, from, target, PlayTrail(source, row)));
}

Sequence ChipLaunchManager::FlyRocket(ObjectRow source, UseRef<Chip> sender, Ref<AreaInfo> from, Ref<AreaInfo> aim,
                                      UseRef<FxInstance> trail) {
    const Hold effect = Board::BeginPlayingEffect("rocket");
    FlightTarget target;
    target.Set(*aim);
    MarkBusy(target.chip);
    const ObjectAction* action = ObjectActionList::GetAction(ActionName::Launch, ActionName::RocketFlight);
    const float duration = (action ? action->Duration : 0) + Random::Range(0.0f, RocketSpread);
    Ref<BezierMover> mover;
    if (trail) {
        mover = StartRocket(trail->GetObject(), from->point, duration, action ? action->AnimCurve : Curve());
        mover->IsRotate = true;
    }
    Board& board = *Board::GetInstance();
    // With 50 ticks, for instance, about the first 20 belong to the loop; until then the target is
    // neither checked nor followed.
    const int ticks = IngameClock::ToTicks(duration), aimTick = IngameClock::ToTicks(duration * RocketAimPart);
    for (int tick = 0; tick < ticks; ++tick) {
        co_await NextFrame();
        if (tick < aimTick) continue;
        // Once the stage is decided or the missions are complete, the rocket keeps its target
        // instead of looking for a better one.
        const bool isOver = board.IsDecided() || StageMissionManager::AreAllMissionsComplete();
        if (!isOver && !target.IsWorthHitting(ChipElement::Invalid, false)) {
            // The old target is given back and released before the search, so that its claims
            // don't affect the new choice. If no other is found, target.cell remains the aim.
            target.GiveBack();
            ReleaseBusy(target.chip);
            if (AreaInfo* next = Board::GetSpecialChipManager().PickRocketTarget(sender)) target.Set(*next);
            MarkBusy(target.chip);
        }
        if (mover) mover->posEnd = target.cell->centre;
    }
    FxManager::StopFx(trail);
    ReleaseBusy(target.chip);
    // The reservation goes before the early exit below, or the cell would stay reserved after a
    // rocket that hits nothing.
    Board::GetSpecialChipManager().ReleaseCellReservation(target.cell);
    if (board.IsOver() || SpecialChipManager::IsRocketAvoidedCell(target.cell)) co_return;
    SoundManager::PlaySound(source->GenerateEndSfx);
    FxManager::PlayFx(FxNameDefine::Block_Object_firework_rocket_Hit, At(target.cell));
    // The chip is read only now, so the hit goes to whatever stands in the cell on landing, not to
    // the chip that was aimed at.
    board.ApplyDamageTarget({target.cell->chip, 0, false, 0, target.cell->point}, DamageType::Magic, false);
    board.OnSpecialEffectFinished(target.cell);
}
