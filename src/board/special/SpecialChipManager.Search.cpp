// Chooses where kites and rockets fly to.
#include "board/special/SpecialChipManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/SharedRandom.h"
#include "board/special/AreaBombEffect.h"
#include "board/special/TargetRules.h"
#include "board/StageMissionManager.h"
#include "engine/base/Random.h"
#include "tables/IngameObject.h"
#include "util/Values.h"

namespace {
enum Fit { No, IfNothingElse, Yes };

// Picks a random target from the list, and removes those that no longer exist.
template <class Handle, class Rate> auto FindIn(std::vector<Handle>& list, Rate rate) -> decltype(list[0].Get()) {
    // Gone entries are dropped first, so `rate` is never given a null.
    std::erase_if(list, [](const Handle& entry) { return !entry; });
    // This reorders the caller's list itself, and PickWeakestGenerator relies on the new order.
    Values::ShuffleList(list);
    decltype(list[0].Get()) second = nullptr;
    // The first Yes wins at once. The first IfNothingElse is only remembered: for No,
    // IfNothingElse, Yes the third entry is returned, and without that Yes the second.
    for (const Handle& entry : list) {
        const Fit fit = rate(*entry);
        if (fit == Yes) return entry;
        if (fit == IfNothingElse && !second) second = entry;
    }
    return second;
}
AreaInfo* PickAny(const std::vector<AreaInfo*>& cells) {
    // The empty list is handled first, so that Range isn't asked for a number out of none.
    return cells.empty() ? nullptr : cells[size_t(Random::Range(0, int(cells.size())))];
}
// Bottles burst by themselves: only the fog or ice on them can be hit.
bool CanBeHit(const Chip& chip) {
    const AreaInfo* cell = chip.GetCell();
    return (cell && cell->HasCoverLayer()) || ChipEventQueue::CanTakeDamageFrom(&chip, DamageType::Magic);
}
}

// ---- One search ----

AreaInfo* SpecialChipManager::PickTarget(const Chip* kite) {
    using Manager = SpecialChipManager;
    // The order of this list is the priority, and the first hit ends the search. Finders reserve
    // what they return through Take, so calling one just to look would leave a reservation behind.
    for (const auto find :
         {&Manager::FindCoverLayerTarget, &Manager::FindMagnetTarget, &Manager::FindBoundMergeTarget,
          &Manager::FindMergeKeyPathTarget, &Manager::FindBoundChipTarget, &Manager::FindMissionChipTarget,
          &Manager::FindHiddenPictureTarget, &Manager::FindCoverBlockTarget})
        if (AreaInfo* target = (this->*find)()) return target;
    // Without a kite, as after PickKiteRetarget, the lawn isn't searched here.
    if (kite && kite->carriesPaint)
        if (AreaInfo* target = FindPaintTarget()) return target;
    return PickFallbackTarget(kite);
}

AreaInfo* SpecialChipManager::PickRocketTarget(const Chip* source) {
    // Keeps the source from being chosen as its own target.
    RemoveChipFromTargets(source);
    return PickTarget(source);
}

AreaInfo* SpecialChipManager::PickKiteRetarget(const Chip* kite, ChipElement carried) {
    // Only under the new rules does a carried line or bomb look for its best place again.
    // Otherwise a kite that turns away searches like a plain one, without a source chip.
    if (Targets::HasNewRules() && carried != ChipElement::Invalid) return PickTargetForCarriedSpecial(kite, carried);
    return PickTarget(nullptr);
}

// The reservation belongs to the choice itself, so that the next search already sees it. A search
// without result passes null through here and gets null back.
AreaInfo* SpecialChipManager::Take(AreaInfo* cell) {
    ReserveCell(cell);
    return cell;
}

// A chip on several cells may be hit on any of them.
AreaInfo* SpecialChipManager::Take(Chip* chip) {
    if (!chip) return nullptr;
    // Redirected before the reservation, so that it counts for the piece that is really hit.
    if (ChipTypeRule::IsOneOf(chip->record->Element, {ChipElement::Knot_P, ChipElement::Knot_Y}))
        chip = RedirectKnotTarget(chip);
    ReserveChip(chip);
    std::vector<AreaInfo*> cells;
    // A chip on four cells is found four times, and one of these cells is drawn at random.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip == chip) cells.push_back(cell.get());
    return PickAny(cells);
}

// A knot unties from the weakest of its pieces.
Chip* SpecialChipManager::RedirectKnotTarget(Chip* knot) const {
    Chip* weakest = nullptr;
    for (Chip* piece : GimmickManager::GetGroupGimmickHandler().GetChipsOfGroup(knot)) {
        // A piece with as many flights as life is already dealt with. Of lives 3, 1 and 2, with
        // one flight on the second, the third is taken. If all are dealt with, the knot itself
        // remains the target.
        if (!piece || reservedChips_.Count(piece) >= piece->life) continue;
        if (!weakest || piece->life < weakest->life) weakest = piece;
    }
    return weakest ? weakest : knot;
}

bool SpecialChipManager::IsFree(const Chip* chip) const {
    // Stricter than GetFlightLimit: a single flight is enough to make a chip not free, whatever
    // its life.
    return reservedChips_.Count(chip) == 0 && !IsRocketAvoidedCell(chip->GetCell());
}
bool SpecialChipManager::IsCleared(const AreaInfo* cell) const {
    return std::ranges::find(blastClearedCells_, cell, &Ref<AreaInfo>::Get) != blastClearedCells_.end();
}
bool SpecialChipManager::IsOpen(const Chip& chip) const {
    // Leaves out chips that can't be hit now, are already aimed at, or stand where the current
    // blow clears the cell anyway.
    return chip.GetObject()->IsActiveSelf() && CanBeHit(chip) && IsFree(&chip) && !IsCleared(chip.GetCell());
}

// ---- The lists ----

AreaInfo* SpecialChipManager::FindCoverLayerTargetOf(ChipElement element) {
    return Take(FindIn(coverLayerCells_, [&](const AreaInfo& cell) {
        // Both the cell and its chip must be free, since a flight may have reserved either of
        // them.
        if (!cell.HasCoverLayer() || !cell.hasSlot || !cell.chip || !IsFree(&cell) || !IsFree(cell.chip.Get()))
            return No;
        return element == ChipElement::All || cell.chip->record->Element == element ? Yes : No;
    }));
}

AreaInfo* SpecialChipManager::FindBoundIn(Chips& chips) {
    return Take(FindIn(chips, [&](const Chip& chip) { return chip.IsBound() && IsOpen(chip) ? Yes : No; }));
}

AreaInfo* SpecialChipManager::FindMissionChipTarget() {
    const auto isDone = [](ChipElement element) {
        return std::ranges::any_of(StageMissionManager::GetMissions(), [&](const MissionInfo& mission) {
            // An element without a mission isn't done, so its chips stay possible targets.
            return mission.element == element && mission.IsComplete();
        });
    };
    Chip* found = FindIn(missionChips_, [&](const Chip& chip) {
        if (!IsOpen(chip) || chip.record->Grade == 0 || chip.breakRequested || isDone(chip.record->Element)) return No;
        return GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(&chip) ? No : Yes;
    });
    // The switch to a weaker generator comes before Take, so that the reservation goes to the
    // final choice. The null test is needed because PickWeakestGenerator reads the chip at once.
    return Take(found && Targets::HasNewRules() ? PickWeakestGenerator(found) : found);
}

Chip* SpecialChipManager::PickWeakestGenerator(Chip* chip) const {
    if (!ChipTypeRule::IsGenerator(chip->record->Element)) return chip;
    // Any generator counts, not only one of the same element. From a life of 3, others with 2, 2
    // and 1 lead to the one with 1; among equals the earlier one stays.
    for (Chip* other : missionChips_) // The search has shuffled them.
        if (other && ChipTypeRule::IsGenerator(other->record->Element) && IsFree(other) && other->life < chip->life)
            chip = other;
    return chip;
}

// Above a covered slot or beside the lawn, plain chips are hit rather than special ones.
AreaInfo* SpecialChipManager::FindSlotTarget(Cells& cells, bool (*isOfKind)(const AreaInfo&), bool mayBeEmpty) {
    return Take(FindIn(cells, [&](const AreaInfo& cell) {
        if (!isOfKind(cell) || !cell.hasSlot || !IsFree(&cell)) return No;
        // Only the paint search accepts empty cells; the two cover searches need a chip above the
        // slot.
        if (!cell.chip) return mayBeEmpty ? Yes : No;
        if (!IsFree(cell.chip.Get()) || !ChipTypeRule::IsTargetableChip(*cell.chip)) return No;
        // Special chips are the second choice: they are taken only if no plain target is found in
        // the whole list.
        return ChipTypeRule::IsSpecialChip(cell.chip->record->Element) ? IfNothingElse : Yes;
    }));
}
AreaInfo* SpecialChipManager::FindHiddenPictureTarget() {
    return FindSlotTarget(
        hiddenPictureCells_, [](const AreaInfo& cell) { return cell.HasHiddenCoverTile(); }, false);
}
AreaInfo* SpecialChipManager::FindCoverBlockTarget() {
    return FindSlotTarget(
        coverBlockCells_, [](const AreaInfo& cell) { return cell.HasCoverBlock(); }, false);
}
AreaInfo* SpecialChipManager::FindPaintTarget() {
    return FindSlotTarget(
        paintCells_, [](const AreaInfo& cell) { return !cell.HasRug(); }, true);
}

// A key falls towards its door, so whatever is below it is in the way.
AreaInfo* SpecialChipManager::FindMergeKeyPathTarget() {
    const Direction gravity = Board::GetGravityDirection();
    Chip* wanted = nullptr;
    // The search runs over the keys, but the target is the chip below one. So the result of FindIn
    // is ignored and `wanted` is set just before Yes; it stays null if no key fits.
    FindIn(mergeKeys_, [&](const Chip& key) {
        const Point2 next = Directions::Offset(key.cellPoint, gravity);
        // Past the last door there is nothing to clear. With gravity to the left and xMin 3, a key
        // at x = 3 has next.x = 2 and is left out.
        const bool isPastDoors = gravity == Direction::Left    ? next.x < doors_.xMin
                                 : gravity == Direction::Right ? next.x > doors_.xMax
                                 : gravity == Direction::Top   ? next.y < doors_.yMin
                                                               : next.y > doors_.yMax;
        const AreaInfo* cell = AreaInfoManager::GetArea(next);
        if (!key.GetObject()->IsActiveSelf() || isPastDoors || !Board::IsInBoard(next) || !cell || !cell->hasSlot)
            return No;
        if (cell->GetCurtain() || !cell->chip || !IsFree(cell->chip.Get())) return No;
        // A bound chip may be hit whatever its kind, because the binding takes the hit.
        if (!cell->chip->IsBound() && !ChipTypeRule::IsTargetableChip(*cell->chip)) return No;
        wanted = cell->chip;
        return Yes;
    });
    return Take(wanted);
}

// ---- Magnets ----

AreaInfo* SpecialChipManager::FindMagnetTarget() {
    // In the order of the board's own chance, like the pulls themselves.
    std::erase_if(iceBoundMagnets_, [](const auto& magnet) { return !magnet || !magnet->IsBoundByIce(); });
    // Magnets in ice come before the paths between magnets, since a bound upper magnet blocks its
    // path below.
    for (Chip* magnet : SharedRandom::ShuffleList(iceBoundMagnets_))
        if (IsFree(magnet)) return Take(magnet);
    for (Chip* north : magnetsN_)
        for (Chip* south : magnetsS_)
            if (north && south)
                if (AreaInfo* target = FindMagnetPathTarget(*north, *south)) return target;
    return nullptr;
}

// The first chip between two magnets, in the direction of gravity. The upper magnet must be free.
AreaInfo* SpecialChipManager::FindMagnetPathTarget(const Chip& north, const Chip& south) {
    const Direction gravity = Board::GetGravityDirection();
    const Point2 down = Directions::Offset({0, 0}, gravity);
    // Distance along gravity, so that one comparison serves all four directions. With `down` (0,
    // 1), magnets at y = 2 and y = 5 have depths 2 and 5. With (-1, 0), those at x = 6 and x = 2
    // have -6 and -2, so the one at x = 6 is the upper.
    const auto depth = [&](const Chip& chip) { return chip.GetCellX() * down.x + chip.GetCellY() * down.y; };
    const bool isNorthUpper = depth(north) < depth(south);
    const Chip& upper = isNorthUpper ? north : south;
    if (upper.IsBound()) return nullptr;
    Point2 point = upper.cellPoint;
    // For depths 2 and 5 this looks at three cells, the last at the depth of the lower magnet. At
    // equal depth there are no steps and the result is null.
    for (int steps = depth(isNorthUpper ? south : north) - depth(upper); steps > 0; --steps) {
        point = Directions::Offset(point, gravity);
        const AreaInfo* cell = AreaInfoManager::GetArea(point);
        // Walls and curtains end the path: what lies behind them isn't considered.
        if (!cell || cell->isWall || cell->isWall2 || cell->GetCurtain()) return nullptr;
        Chip* chip = cell->chip;
        if (!chip) continue;
        // A chip that no kite can hit blocks the path too. One that is merely reserved is passed
        // over, and the next below it may be taken.
        if (!ChipTypeRule::IsTargetableChip(*chip)) return nullptr;
        if (chip->record->Type != IngameObjectType::Magnet && IsFree(chip)) return Take(chip);
    }
    return nullptr;
}

// ---- When no list has anything ----

AreaInfo* SpecialChipManager::PickFallbackTarget(const Chip* kite) {
    // Goes from the most useful to the least: open missions, condition elements, gimmicks of any
    // kind, and with Invalid at last any colour or special chip. Null means that not even such a
    // chip was found.
    for (const MissionInfo& mission : StageMissionManager::GetMissions())
        if (!mission.IsComplete())
            if (AreaInfo* target = ScanForMissionElement(kite, mission.element)) return target;
    for (const ChipElement element : Targets::GetConditionElements())
        if (AreaInfo* target = ScanForMissionElement(kite, element)) return target;
    if (AreaInfo* target = ScanForMissionElement(kite, ChipElement::AniGimmick)) return target;
    return ScanForMissionElement(kite, ChipElement::Invalid);
}

// The search begins anywhere, so that the same cells aren't always hit first.
AreaInfo* SpecialChipManager::ScanForMissionElement(const Chip* kite, ChipElement element) {
    if (element == ChipElement::Merge_Door) return nullptr;
    const int width = AreaInfoManager::Width(), height = AreaInfoManager::Height();
    // The indices wrap round, so each cell is still visited once. With a width of 9 and startX 7
    // the columns come as 7, 8, 0 and so on up to 6.
    const int startX = SharedRandom::BoardSource.Range(0, width), startY = SharedRandom::BoardSource.Range(0, height);
    for (int i = 0; i < width; ++i)
        for (int k = 0; k < height; ++k) {
            AreaInfo* cell = AreaInfoManager::GetArea((startX + i) % width, (startY + k) % height);
            if (!cell || cell->GetCurtain() || (kite && cell->chip == kite)) continue;
            if (AreaInfo* target = TakeIfWanted(element, *cell, kite)) return target;
        }
    return nullptr;
}

namespace {
// A kite from a cell with lawn takes some along.
bool IsLawnWanted(const AreaInfo& cell, const Chip* kite) {
    using enum ChipElement;
    // Without a source, as after a change of target, each cell without lawn is wanted.
    if (!kite) return !cell.HasRug();
    if (kite->record->Element == Firework || kite->record->Element == FireworkRocket) return false;
    const AreaInfo* origin = AreaInfoManager::GetArea(kite->cellPoint);
    // With lawn at its origin, the kite wants cells that still lack it. Without, it has none to
    // bring, and the last line refuses only a small bomb on a bare cell.
    if (origin && origin->HasRug()) return !cell.HasRug();
    return cell.HasRug() || !cell.chip || cell.chip->record->Element != SmallBomb;
}

bool IsGroundWanted(ChipElement element, const AreaInfo& cell, const Chip* kite, int flights) {
    using enum ChipElement;
    const Chip* chip = cell.chip;
    const bool isReachable = !chip || ChipTypeRule::IsTargetableChip(*chip);
    // Flights already on their way count as hits. A cover with life 2 needs another kite while one
    // is flying, but not while two are.
    const bool needsSlotHit = cell.HasSlotCover() && flights < cell.slotCover->life;
    const bool needsLayerHit = cell.HasCoverLayer() && flights < cell.coverLayer->life;
    switch (element) {
    case CoverBlock: return cell.HasCoverBlock() && isReachable && needsSlotHit;
    case HiddenPicture:
        return cell.HasHiddenCoverTile() && !(Targets::HasNewRules() && cell.hiddenPictureId < 1) && isReachable &&
               needsSlotHit;
    case Fog:
    case DarkCloud: return needsLayerHit;
    case BlockBrush: return isReachable && (!chip || flights < chip->GetTotalLife()) && IsLawnWanted(cell, kite);
    default: // Each cover that is there has to need a hit.
        // With slot cover life 2, layer life 1 and no flights, both need a hit and the cell is
        // wanted. With one flight the layer no longer does, and the cell is refused. A cell
        // without any cover is refused too.
        return (needsSlotHit || needsLayerHit) && needsSlotHit == cell.HasSlotCover() &&
               needsLayerHit == cell.HasCoverLayer();
    }
}

bool IsChipWanted(ChipElement element, const Chip& chip, const AreaInfo& cell) {
    using enum ChipElement;
    const ChipElement kind = chip.record->Element;
    switch (element) {
    case Invalid: return ChipTypeRule::IsColourOrSpecialChip(kind);
    case TotalBomb: return ChipTypeRule::IsSpecialChip(kind);
    case BlockPierrot:
    case BoxPierrot: return kind == BlockPierrot || kind == BoxPierrot;
    case OrderRemove:
        // A chip locked by its order can still be hit if something lies on it, because the hit
        // goes to the binding or the layer.
        return kind == OrderRemove && chip.record->Grade != 0 &&
               (chip.IsBound() || cell.HasCoverLayer() ||
                !GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(&chip));
    case AniGimmick:
        // Compares the order of the enum: only elements declared after TotalBomb count here.
        // Moving entries in ChipElement would change the targets.
        return cell.hasSlot && chip.record->Grade != 0 &&
               (chip.IsBound() || (kind > TotalBomb && ChipTypeRule::IsTargetableChip(chip)));
    default: {
        const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
        // For an element without a table row any chip with a grade other than 0 will do.
        return chip.record->Grade != 0 && (!row || row->HasMissionElement(kind));
    }
    }
}
}

AreaInfo* SpecialChipManager::TakeIfWanted(ChipElement element, AreaInfo& cell, const Chip* kite) {
    using enum ChipElement;
    if (IsRocketAvoidedCell(&cell)) return nullptr; // A flight would turn away from it again and again.
    Chip* chip = cell.chip;
    if (chip && chip->isCombinePlay) return nullptr; // The kite's own partner is about to go.
    const ChipElement kind = chip ? chip->record->Element : Invalid;
    // These take further flights while their mission is open, without regard to the flight limit
    // below. Once it is closed, one flight is enough.
    if (chip && ChipTypeRule::IsMailBoxOrOyster(kind) && !IsFree(chip))
        return StageMissionManager::HasOpenMissionFor(kind) ? Take(chip) : nullptr;

    const int flights = reservedChips_.Count(chip);
    const auto takeCell = [&] {
        // Ground is judged by the flights reserved for the cell, chips by those for the chip; the
        // two counts are kept apart.
        const bool isWanted = cell.hasSlot && IsGroundWanted(element, cell, kite, reservedCells_.Count(&cell));
        return isWanted ? Take(&cell) : nullptr;
    };
    switch (element) {
    case MagnetS:
    case MagnetN:
    case BindIce:
    // One flight for each level: a binding of level 2 accepts a second kite, but not a third.
    case BindLeaf: return chip && chip->IsBound() && flights < chip->bindLevel ? Take(chip) : nullptr;
    case CoverBlock:
    case Fog:
    case DarkCloud:
    case HiddenPicture:
    case BlockBrush: return takeCell();
    case AniGimmick:
        if (!chip) return takeCell();
        // While a lid is on, a single flight at a time is allowed, even if the limit would permit
        // more.
        if (chip->HasLid() && flights > 0) return nullptr;
        [[fallthrough]];
    default: {
        const bool hasRoom = chip && CanBeHit(*chip) && flights < GetFlightLimit(*chip);
        return hasRoom && IsChipWanted(element, *chip, cell) ? Take(chip) : nullptr;
    }
    }
}

// ---- Kites that carry a line or a bomb: to where it does the most ----

AreaInfo* SpecialChipManager::PickTargetForCarriedSpecial(const Chip* kite, ChipElement carried) {
    if (StageMissionManager::HasOpenTargetMission(ChipElement::MagnetN))
        if (AreaInfo* target = FindMagnetTarget()) return target;
    if (Targets::HasNewRules() && StageMissionManager::HasOpenTargetMission(ChipElement::Merge_Door)) {
        // Frees the key first, then the door, then bound chips of this kind, and only then clears
        // the way below a key.
        AreaInfo* target = FindCoverLayerTargetOf(ChipElement::Merge_Key);
        if (!target) target = FindCoverLayerTargetOf(ChipElement::Merge_Door);
        if (!target) target = FindBoundMergeTarget();
        if (!target) target = FindMergeKeyPathTarget();
        if (target) return target;
    }
    // Only Vertical is scored by columns; anything else that isn't a big bomb is scored by rows.
    AreaInfo* best =
        carried == ChipElement::BigBomb ? PickBestBombCentre() : PickBestLine(carried == ChipElement::Vertical);
    // The fallback needs a source chip. Without one, a missing result simply becomes null.
    return best || !kite ? Take(best) : PickFallbackTarget(kite);
}

namespace {
// Where nothing counts, any cell does.
AreaInfo* PickBest(std::vector<AreaInfo*> best) {
    if (best.empty())
        for (const auto& cell : AreaInfoManager::AllCells())
            if (cell->hasSlot && !cell->GetCurtain()) best.push_back(cell.get());
    return PickAny(best);
}
bool CanBeScored(const AreaInfo& cell) {
    if (!cell.hasSlot || cell.GetCurtain() || !cell.chip || cell.chip->record->Grade == 0) return false;
    if (cell.chip->isCombinePlay) return false; // The kite's own partner is about to go.
    return !Targets::HasNewRules() || !SpecialChipManager::IsRocketAvoidedCell(&cell);
}
// Keeps only the cells with the highest score.
struct Scores {
    // The initial value is the lowest score that counts. Lines start at 1, so one without relevant
    // cells adds nothing; bombs start at 0, so even centres without any gain stay in the choice.
    int highest;
    std::vector<AreaInfo*> cells;
    void Add(int score, std::span<AreaInfo* const> added) {
        // Clearing has to come before the insertion. Lines with scores 3, 5 and 5 leave the ten
        // cells of the last two, and the draw is made among all of these.
        if (score > highest) highest = score, cells.clear();
        if (score == highest) cells.insert(cells.end(), added.begin(), added.end());
    }
};
}

AreaInfo* SpecialChipManager::PickBestLine(bool isColumn) const {
    Scores best{1};
    const int width = AreaInfoManager::Width(), height = AreaInfoManager::Height();
    for (int line = 0; line < (isColumn ? width : height); ++line) {
        std::vector<AreaInfo*> relevant;
        for (int step = 0; step < (isColumn ? height : width); ++step) {
            AreaInfo* cell = isColumn ? AreaInfoManager::GetArea(line, step) : AreaInfoManager::GetArea(step, line);
            // Only the relevant cells are kept, so the line is fired from a cell that itself needs
            // the hit. The same list gives the score by its length.
            if (cell && CanBeScored(*cell) && GetMissionRelevance(cell, true)) relevant.push_back(cell);
        }
        best.Add(int(relevant.size()), relevant);
    }
    return PickBest(best.cells);
}

AreaInfo* SpecialChipManager::PickBestBombCentre() const {
    constexpr int reach = 2;
    const int width = AreaInfoManager::Width(), height = AreaInfoManager::Height();
    std::vector<int> relevance; // Calculated once for each cell, because many areas share it.
    // Each cell has to add an entry, even a 0 behind a curtain, because the lookup below goes by
    // position. It expects AllCells column by column: with a height of 9, cell (2, 3) is entry 2 *
    // 9 + 3 = 21.
    for (const auto& cell : AreaInfoManager::AllCells())
        relevance.push_back(cell->GetCurtain() ? 0 : GetMissionRelevance(cell.get(), true));
    const auto relevanceOf = [&](int x, int y) { return relevance[size_t(x * height + y)]; };
    const auto scoreOf = [&](Point2 center) {
        int score = 0;
        // Cut off at the edges, as the lookup has no check of its own. For a centre at x = 0 only
        // columns 0 to 2 are read.
        for (int x = std::max(center.x - reach, 0); x <= std::min(center.x + reach, width - 1); ++x)
            for (int y = std::max(center.y - reach, 0); y <= std::min(center.y + reach, height - 1); ++y)
                if (AreaBombEffect::IsInArea(center, {x, y}, reach)) score += relevanceOf(x, y);
        return score;
    };
    Scores best{0};
    // CanBeScored limits the centres only. Neighbours that fail it still add their relevance to
    // the score.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (AreaInfo* center = cell.get(); CanBeScored(*center)) best.Add(scoreOf(center->point), {&center, 1});
    std::vector<AreaInfo*> wanted;
    // Among equal scores, centres that are relevant themselves are preferred. If there are none,
    // all the best ones stay in the draw.
    for (AreaInfo* center : best.cells)
        if (relevanceOf(center->GetX(), center->GetY())) wanted.push_back(center);
    return PickBest(wanted.empty() ? best.cells : wanted);
}
