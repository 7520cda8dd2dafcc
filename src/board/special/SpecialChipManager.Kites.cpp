// The kite chip: its blow, and the kites that it sends out.
#include "board/special/SpecialChipManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/special/FlightTarget.h"
#include "board/special/KiteItemFx.h"
#include "board/special/PushActions.h"
#include "board/StageMissionManager.h"
#include "board/views/BoardFx.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float NextKiteTime = 0.2f; // Seconds that each kite flies longer than the previous one.
constexpr std::string_view LaunchSound = "kite-fly", HitSound = "kite-hit";
}

// Collects the cells whose column and row distances add up to at most `radius`. Radius 1 gives up
// to 5 cells and radius 2 up to 13, the centre included; cells without a slot or out of view are
// left out.
std::vector<AreaInfo*> SpecialChipManager::GetDiamondArea(Point2 center, int radius) {
    std::vector<AreaInfo*> cells;
    for (int dx = -radius; dx <= radius; ++dx)
        for (int dy = std::abs(dx) - radius; dy <= radius - std::abs(dx); ++dy) {
            const Point2 point{center.x + dx, center.y + dy};
            AreaInfo* cell = AreaInfoManager::GetArea(point);
            if (cell && cell->hasSlot && Board::IsInBoard(point)) cells.push_back(cell);
        }
    return cells;
}

// True if the blow leaves nothing there, so that no kite has to fly to it.
bool SpecialChipManager::IsClearedByOneHit(const AreaInfo& cell) const {
    // Counts what lies over the ground and takes a hit of its own: cover layer, binding, slot
    // cover.
    int layers = cell.HasCoverLayer();
    if (const Chip* chip = cell.chip) {
        if (chip->life > 1 || (chip->IsBound() && chip->bindLevel > 1)) return false;
        layers += chip->IsBound();
    }
    // A slot cover is only reached when nothing lies above it, so any layer there means a second
    // hit.
    if (cell.HasSlotCover()) {
        if (layers > 0 || cell.slotCover->life > 1) return false;
        layers = 1;
    }
    // Without paint work here, one layer may remain to be hit. A cover layer over a bound chip
    // makes 2, which is too much.
    if (paintCells_.empty() || cell.HasRug()) return layers < 2;
    // Here the hit should also reach the ground, so no layer and no special chip may be in the
    // way.
    return layers == 0 && (!cell.chip || ChipTypeRule::IsPlainChipType(cell.chip->record->Element));
}

// Fills the blast lists first and picks the flights afterwards, because the search skips the cells
// in blastClearedCells_. In the other order kites would fly to cells that the blow clears by
// itself.
SpecialChipManager::KiteBlast
SpecialChipManager::PrepareKiteBlast(Chip& chip, const Table::tb_IngameSpecialChipMatch& row, bool onBoard) {
    const AreaInfo* center = onBoard ? chip.GetCell() : nullptr;
    carriesPaint =
        onBoard ? center && center->IsPainted() : StageMissionManager::HasMissionFor(ChipElement::BlockBrush);
    // PickTarget reads this from the chip, so it has to be set before the flights are chosen.
    chip.carriesPaint = carriesPaint;
    blastChips_.clear();
    blastClearedCells_.clear();

    KiteBlast blast;
    if (center && !chip.previousRecord) // Chips that a prism made only send kites.
        for (AreaInfo* cell : GetDiamondArea(center->point, row.Range)) {
            if (IsClearedByOneHit(*cell)) blastClearedCells_.emplace_back(cell);
            if (cell->chip && cell->chip->CanTakeMoreDamage()) blastChips_.emplace_back(cell->chip);
            // The centre isn't among the targets, and the others are given by point alone, without
            // a chip.
            if (cell != center) blast.targets.emplace_back(nullptr, 0, carriesPaint, 0, cell->point);
        }
    RemoveChipFromTargets(&chip);
    const bool carriesSpecial = ChipTypeRule::IsLineOrBigBomb(row.GenerateElement);
    // A Count of 3 gives up to three flights, fewer if a search finds nothing. Each pick reserves
    // its target, so the next one takes it into account. A kite with a line or a bomb flies alone,
    // whatever Count says.
    for (int kite = 0; kite < row.Count; ++kite) {
        AreaInfo* target = carriesSpecial ? PickTargetForCarriedSpecial(&chip, row.GenerateElement) : PickTarget(&chip);
        if (target) blast.flights.emplace_back(target);
        if (carriesSpecial) break;
    }
    return blast;
}

Sequence SpecialChipManager::RunKiteBlast(UseRef<Chip> chip, const Table::tb_IngameSpecialChipMatch* row,
                                          std::vector<Ref<AreaInfo>> flights, Action onFinished, bool onBoard) {
    // Covers the time until the kites start. Each kite takes its own hold before this one ends, so
    // there is no gap between blow and flight.
    const Hold hold = kites.Take("kite chip");
    // Read before the first wait, since the chip may be gone later.
    AreaInfo* const origin = onBoard ? chip->GetCell() : nullptr;
    const Point2 center = chip->cellPoint;
    std::vector<AreaInfo*> inner, outer; // A blow without a cell pushes nothing.
    if (origin) {
        FxManager::PlayFx(row->StartFx, FxOnBoard(origin->centre));
        if (row->StartFxDelay > 0) co_await IngameClock::Wait(row->StartFxDelay);
        FxManager::PlayFx(FxNameDefine::Block_Special_Small_Bomb_Burst, FxOnBoard(origin->centre));
        inner = GetDiamondArea(center, row->SplashRange1);
        outer = GetDiamondArea(center, row->SplashRange2);
        // Both areas contain the centre. With ranges 1 and 2 on open ground, 13 - 5 = 8 cells stay
        // in the outer ring, so no chip is pushed twice.
        std::erase_if(outer, [&](AreaInfo* cell) { return std::ranges::find(inner, cell) != inner.end(); });
    }
    // These waits also run for a blow without a cell, so its kites start with the same delays.
    if (row->DelaySplashTime1 > 0) co_await IngameClock::Wait(row->DelaySplashTime1);
    PushAway(row->SplashActionBundle, center, inner);
    if (row->DelaySplashTime2 > 0) co_await IngameClock::Wait(row->DelaySplashTime2);
    PushAway(row->SplashActionBundle, center, outer);
    if (row->DelayAfterFX > 0) co_await IngameClock::Wait(row->DelayAfterFX);
    if (!flights.empty()) SoundManager::PlaySound(LaunchSound);
    // With an FxFlyMoveTime of 0.6, three kites fly for 0.6, 0.8 and 1.0 seconds. They start
    // together and land one by one. A target that has vanished still takes up its step.
    float flightTime = row->FxFlyMoveTime;
    for (AreaInfo* target : flights) {
        if (target) LaunchKite(origin, *target, *row, flightTime);
        flightTime += NextKiteTime;
    }
    // Comes when the kites have started, not when they have landed.
    onFinished();
}

// ---- One kite in the air ----

namespace {
// Shared by the two callbacks of the flying view, which keep it alive. `row` is a reference, so
// the table row must outlive the flight.
struct KiteFlight {
    Hold hold; // Given back with the flight, however that ends.
    const Table::tb_IngameSpecialChipMatch& row;
    Ref<AreaInfo> origin; // Null if it came from no chip of the board.
    bool paint;
    FlightTarget target;
    UseRef<FxInstance> marker, view;

    void AimAt(AreaInfo& cell);
    AreaInfo* CheckTarget(); // The cell that it turns to, or null.
    void OnArrive();
    void FireCarriedChip();
};

void KiteFlight::AimAt(AreaInfo& cell) {
    target.Set(cell);
    target.wasCovered = cell.HasCoverLayer();
    // Also runs on a change of target, so the old marker has to go before the new one appears.
    FxManager::StopFx(marker);
    marker = FxManager::PlayFx(FxNameDefine::Block_Special_FX_target, FxOnBoard(cell.centre));
    FxManager::PlayFx("Target_Close", FxOnBoard(cell.centre));
}

AreaInfo* KiteFlight::CheckTarget() {
    // With the game decided or all missions done, the kite keeps its course.
    if (Board::GetInstance()->IsDecided() || StageMissionManager::AreAllMissionsComplete()) return nullptr;
    if (target.IsWorthHitting(row.GenerateElement, paint)) return nullptr;
    // Given back before the search, which counts what other flights have claimed. If nothing is
    // found, the aim stays on the old cell.
    target.GiveBack();
    AreaInfo* next =
        Board::GetSpecialChipManager().PickKiteRetarget(origin ? origin->chip : nullptr, row.GenerateElement);
    if (next) AimAt(*next);
    return next;
}

void KiteFlight::OnArrive() {
    FxManager::StopFx(marker);
    FxManager::StopFx(view);
    Board::GetSpecialChipManager().ReleaseCellReservation(target.cell);
    Board& board = *Board::GetInstance();
    // Effects and reservation are cleared above this line, so that they don't remain when the
    // board is over and no damage follows.
    if (board.IsOver()) return;
    SoundManager::PlaySound(HitSound);
    FxManager::PlayFx(FxNameDefine::Block_Special_Small_Bomb_Hit, FxOnBoard(target.cell->centre));
    // A kite that carries something leaves the damage to that chip; a plain one hits the cell
    // once.
    if (row.GenerateElement != ChipElement::Invalid)
        FireCarriedChip();
    else
        board.ApplyDamageTarget({target.cell->chip, 0, paint, 0, target.cell->point}, DamageType::Magic, false);
    board.OnSpecialEffectFinished(target.cell);
}

// The carried chip occupies no cell, so that the chip below is hit as well.
void KiteFlight::FireCarriedChip() {
    const auto* object = Table::IngameObject.TryGetIngameObjectByElementAndGrade(row.GenerateElement);
    const auto* action =
        Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(row.GenerateElement, ChipElement::Invalid);
    // Without a matching action row no chip is made, and the kite ends without a blow.
    Chip* chip = action ? Board::GetGenerateChipManager().CreateChipInArea(*target.cell, object, false) : nullptr;
    if (!chip) return;
    // Break comes last: action, paint, life and the event have to be set before it runs.
    chip->specialActionId = action->Id;
    chip->carriesPaint = paint;
    chip->life = 0;
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Playing, ChipEventType::Break, chip);
    chip->Break(&Board::ReleaseChip);
}
}

void SpecialChipManager::LaunchKite(AreaInfo* origin, AreaInfo& target, const Table::tb_IngameSpecialChipMatch& row,
                                    float flightTime) {
    if (origin)
        Board::GetStageMissionManager().ReportMissionEvent(MissionType::PlayGimmick, ChipElement::SmallBomb,
                                                           origin->chip, nullptr);
    // Paint is read from the cell at launch, not at landing. Without a cell the mission decides.
    const bool paint = origin ? origin->IsPainted() : StageMissionManager::HasMissionFor(ChipElement::BlockBrush);
    const auto flight = std::make_shared<KiteFlight>(KiteFlight{kites.Take("kite"), row, origin, paint});
    flight->AimAt(target);
    flight->view = FxManager::PlayFx(row.FxFly, FxOnBoard(origin ? origin->centre : AreaInfoManager::GetGridCentre()));
    // The result may hide the board while a blow still sends out its kites.
    if (!flight->view || !flight->view->GetObject()->IsActive()) return flight->OnArrive();
    flight->view->SetLooping(true);
    auto* kite = flight->view->GetObject()->GetOrAdd<KiteItemFx>();
    // The component may already exist on the effect object, so the time is set for each flight.
    kite->flightTime = flightTime;
    kite->FlyTo(
        target, [flight] { return flight->CheckTarget(); }, [flight] { flight->OnArrive(); });
}
