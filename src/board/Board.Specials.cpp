// The effects of special chips on the board, alone, in pairs, and for the abilities of friends.
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/special/AreaBombEffect.h"
#include "board/special/LineEffect.h"
#include "board/special/PrismEffect.h"
#include "board/special/PrismPairEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/views/BoardFx.h"
#include "engine/render/Atlas.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/Parsing.h"

namespace {
constexpr float IntroScale = 1.4f;

// A chip that is breaking already isn't hit by its own blow.
void DropSelfTarget(const Chip& chip, DamageTargets& targets) {
    // The chip is left out only if it is listed for breaking and no other chip or damage list is
    // under way. Otherwise its own target stays in the list.
    const Board& board = *Board::GetInstance();
    const auto own = std::ranges::find(targets, &chip, [](const DamageTarget& target) { return target.chip.Get(); });
    if (own != targets.end() && board.busyChips.IsEmpty() && board.IsDamageDispatchDone() &&
        Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Break, &chip))
        targets.erase(own);
}

// One line, or two that cross. The hits of both land together.
void FireLines(Chip& chip, const Table::tb_IngameSpecialChipMatch& row, std::span<const LineEffect* const> lines) {
    // Needs at least one line. The hits of all lines are worked out before any is sent, so the
    // second line sees the board as the first one did.
    std::vector<LineHits> hits;
    const int hitId = chip.GetDamageNo(); // What both lines hit loses one life.
    for (const LineEffect* line : lines) hits.push_back(line->BuildDamageTargets(chip, row, hitId));
    DamageTargets targets = std::move(hits[0].targets);
    for (size_t i = 1; i < hits.size(); ++i) AddOtherCells(targets, std::move(hits[i].targets));
    DropSelfTarget(chip, targets);
    // A line alone forces its hits, a cross doesn't.
    const bool isForced = lines.size() == 1;
    Board::GetInstance()->DispatchDamageTargets(std::move(targets), DamageType::Magic, isForced);
    for (size_t i = 0; i < hits.size(); ++i) {
        // The walls must get the segments first, because the next statement moves them into the
        // routine and leaves nothing here.
        GimmickManager::GetBarrierHandler().DamageLines(row.DelayDamage, {hits[i].segments});
        IngameClock::StartRoutine(
            lines[i]->PlaySequence(&chip, &row, std::move(hits[i].chips), std::move(hits[i].segments)));
    }
}
}

// Carries out the action that specialActionId names. Each branch either calls finished at once or
// hands it to the routine that it starts, so a new branch must do one of the two. With onBoard
// false, the chip stands on no cell.
void Board::ExecuteSpecialMatch(Chip* chip, const Action& finished, bool onBoard) {
    const auto* row = Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchById(chip->specialActionId);
    if (!row) return finished();
    onSpecialFired(*chip);
    const bool isSideways = HasDirection(gravityDirection, Direction::RightLeft);
    // The longest delay wins when several specials go off together: if 0.5 is set and this row
    // asks for 0.3, it stays 0.5. Which column of the row counts depends on whether chips fall
    // sideways.
    combineDropDelay = std::max(combineDropDelay, isSideways ? row->DropDelayLeftRight : row->DropDelayTopBottom);
    PlaySoundDelayed(row->DestroySFx, row->DestroySFx_Delay);

    const Point2 center = chip->cellPoint;
    // Moves the targets away, so whatever is still needed from them has to be read before this is
    // called.
    const auto dispatch = [&](DamageTargets& targets) {
        DropSelfTarget(*chip, targets);
        DispatchDamageTargets(std::move(targets), DamageType::Magic, false);
    };
    BarrierHandler& walls = GimmickManager::GetBarrierHandler();
    switch (row->DamageType) {
    case DamageAreaType::Vertical: FireLines(*chip, *row, {{&VerticalLineEffect}}); return finished();
    case DamageAreaType::Horizontal: FireLines(*chip, *row, {{&HorizontalLineEffect}}); return finished();
    case DamageAreaType::Cross:
        FireLines(*chip, *row, {{&VerticalLineEffect, &HorizontalLineEffect}});
        return finished();
    case DamageAreaType::Square: {
        DamageTargets targets = AreaBombEffect::BuildDamageTargets(*chip, *row, chip->GetDamageNo());
        dispatch(targets);
        walls.DamageArea(center, row->Range, row->DelayDamage);
        IngameClock::StartRoutine(AreaBombEffect::PlaySequence(chip, row, finished));
        return;
    }
    case DamageAreaType::PrismTrail: {
        // These hits aren't dispatched here. They travel with the routine, which gets the targets
        // already without the chip itself.
        PrismEffect::Hits hits = GetPrismEffect().BuildDamageTargets(*chip, *row, onBoard);
        DropSelfTarget(*chip, hits.targets);
        IngameClock::StartRoutine(GetPrismEffect().PlaySequence(chip, row, std::move(hits), finished, onBoard));
        return;
    }
    case DamageAreaType::PrismAllClear: {
        DamageTargets targets = PrismPairEffect::BuildAllClearTargets(*chip, *row);
        // The walls break together with the first target in the list, or at once if there is none.
        // The delay is read before the dispatch empties the list.
        walls.BreakAllWalls(targets.empty() ? 0 : targets.front().delay);
        dispatch(targets);
        IngameClock::StartRoutine(PrismPairEffect::PlayAllClearSequence(chip, row));
        return finished();
    }
    case DamageAreaType::DiamondKite: {
        auto blast = GetSpecialChipManager().PrepareKiteBlast(*chip, *row, onBoard);
        DispatchDamageTargets(std::move(blast.targets), DamageType::Magic, false);
        if (onBoard) walls.DamageAroundCell(center, row->DelayDamage);
        IngameClock::StartRoutine(
            GetSpecialChipManager().RunKiteBlast(chip, row, std::move(blast.flights), finished, onBoard));
        return;
    }
    case DamageAreaType::Dynamite: {
        DamageTargets targets = PrismPairEffect::BuildDynamiteTargets(*chip, *row);
        // Read before the dispatch here too. Unlike the all-clear above, finished is left to the
        // routine.
        walls.BreakAllWalls(targets.empty() ? 0 : targets.front().delay);
        dispatch(targets);
        IngameClock::StartRoutine(PrismPairEffect::PlayDynamiteSequence(chip, finished));
        return;
    }
    default: finished();
    }
}

// ---- Hits ----

namespace {
// Hits the targets in the order of their delays. Each lets go of its chip as soon as it is hit.
Sequence ApplyTargets(DamageTargets targets, DamageType cause, bool force, Hold /*list*/) {
    // A positive delay is at least one tick, however short, so it never falls together with the
    // hits that have no delay.
    const auto tickOf = [](const DamageTarget& target) {
        return target.delay > 0 ? std::max(1, IngameClock::ToTicks(target.delay)) : 0;
    };
    // Stable, so that targets of the same tick are hit in the order in which they were built.
    std::ranges::stable_sort(targets, {}, tickOf);
    int tick = 0;
    for (DamageTarget& next : targets) {
        // Only the difference to the previous target is waited for: ticks 0, 3, 3 and 5 give waits
        // of 0, 3, 0 and 2 frames.
        if (const int wait = tickOf(next) - tick; wait > 0) {
            co_await Frames(wait);
            tick += wait;
        }
        const DamageTarget target = std::move(next);
        Board::GetInstance()->ApplyDamageTarget(target, cause, force);
    }
}
}

// The hold is a parameter of the routine and so lives until the last target is hit. An empty list
// takes no hold and starts nothing.
void Board::DispatchDamageTargets(std::vector<DamageTarget> targets, DamageType cause, bool force) {
    if (!targets.empty())
        IngameClock::StartRoutine(ApplyTargets(std::move(targets), cause, force, damageLists.Take(EnumText(cause))));
}

// The hold is empty, so these hits aren't entered in damageLists.
void Board::DispatchPrismTargets(std::vector<DamageTarget> targets) {
    IngameClock::StartRoutine(ApplyTargets(std::move(targets), DamageType::Prism, false, {}));
}

// The target is a cell, and whatever stands there when the blow lands is hit. A chip that can
// still take damage keeps it from the covers. Without such a chip, the cover above and the one
// below are both hit.
void Board::ApplyDamageTarget(const DamageTarget& target, DamageType cause, bool force) {
    AreaInfo* cell = AreaInfoManager::GetArea(target.cell);
    if (!cell) return;
    Chip* chip = cell->chip;
    if (chip && chip->CanTakeMoreDamage()) {
        GetChipEventQueue().ApplyDamage(chip,
                                        {.cause = cause, .hitId = target.hitId, .isForced = force, .at = cell->point});
    } else if (cell->hasSlot) {
        if (cell->HasCoverLayer()) {
            GimmickManager::GetCoverLayerHandler().QueueCoverHit(cell, 0);
            // Magic strikes only the cover of this cell, any other cause reaches those at its
            // sides too.
            if (cause != DamageType::Magic)
                GimmickManager::GetCoverLayerHandler().QueueSideCoverHits(nullptr, cell, 0, Direction::All);
        }
        if (cell->HasSlotCover()) GimmickManager::GetCoverBlockHandler().QueueHit(cell, true);
    }
    // Paint doesn't depend on what was hit, but it comes after the hits, as TryPaintSlot looks at
    // what still lies above.
    if (target.paint && cell->hasSlot) cell->TryPaintSlot(PaintBy::Hit);
}

void Board::OnSpecialEffectFinished(AreaInfo* cell) {
    if (IsOver()) return;
    GravityManager::EnqueueGravityStart(cell, GravityMoveType::All, true);
    RestartBoardLoop();
}

// The colour is excluded as soon as it is chosen, so that prisms that choose one after another
// don't all take the same. Without a choice, targetRecord is null and nothing is excluded.
void Board::AssignPrismColour(Chip* chip) {
    chip->targetRecord = GetPrismEffect().ChooseTargetColour();
    if (chip->targetRecord) GetPrismEffect().ExcludeColour(chip->targetRecord->Element);
}

bool Board::HasPrismTarget() {
    return std::ranges::any_of(AreaInfoManager::AllCells(), [](const auto& cell) {
        return IsInBoard(cell->point) && PrismEffect::IsPrismTargetable(*cell);
    });
}

bool Board::FireAlone(Chip& chip) {
    return GetChipEventQueue().ApplyDamage(
        &chip, {.cause = DamageType::Match, .source = chip.record->Element, .hitId = NextDamageNo()});
}

bool Board::FireByTap(Chip& chip) {
    // The order matters: FireAlone already hits the chip, so it may be asked only after
    // IsMatchAble agrees. If either refuses, no move is committed.
    if (!IsMatchAble(chip.GetCell(), true) || !FireAlone(chip)) return false;
    isComboReset_ = false;
    ++comboCount_; // A tap alone is neither the smallest nor the largest combo of a play.
    onMoveCommitted();
    // A running loop would merely be told to begin again, so it is stopped to get a new one. That
    // one reads isLoopDelayed_ at its start, and the mark is cleared in between so that a tap
    // doesn't wait like a combination.
    StopBoardLoop();
    isLoopDelayed_ = false;
    GetBoardShuffler().ResetShuffleCount();
    RestartBoardLoop();
    return true;
}

// ---- For friends ----

namespace {
ObjectRow RowOf(ChipElement element) {
    return Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
}

// Shows the two chips that join. Returns the seconds that it takes.
float PlaySpecialMatchIntro(const Table::tb_IngameSpecialChipMatch& row) {
    // An element without a row is shown without its picture. If no effect can be played, the
    // result is 0 and the blow follows without the wait.
    FxPlace place = FxOnBoard(AreaInfoManager::GetGridCentre());
    for (const ChipElement element : {row.Element1, row.Element2})
        if (const ObjectRow shown = RowOf(element)) place.sprites.push_back(FindSprite(shown->MissionIcon));
    FxInstance* fx = FxManager::PlayFx(FxNameDefine::Block_Special_Combine_Left, place);
    if (!fx) return 0;
    fx->SetScale({IntroScale, IntroScale, IntroScale});
    return fx->Lifetime();
}
}

// Each blow comes from an unseen chip in the middle of the board, which occupies no cell.
Sequence Board::RunSpecialMatchList(std::vector<std::string> ids, Action done) {
    for (const std::string& id : ids) {
        // An id that is no number becomes 0. Ids without a row are skipped, and the rest still
        // run.
        const auto* row = Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchById(Parsing::ParseIntOrZero(id));
        if (!row) continue;
        PlaySoundDelayed(row->CombineSFx, row->CombineSfx_Delay);
        co_await Seconds(PlaySpecialMatchIntro(*row));
        // With xMin 0 and xMax 8 the column is 4.
        const Point2 middle{(boardRect.xMin + boardRect.xMax) / 2, (boardRect.yMin + boardRect.yMax) / 2};
        const UseRef<Chip> chip = GetGenerateChipManager().CreateChip(middle.x, middle.y, RowOf(row->Element1), false);
        if (!chip) continue;
        chip->SetVisible(false);
        chip->specialActionId = row->Id;
        const bool isPrismFirst = row->Element1 == ChipElement::Prism;
        // True if exactly one of the two is a prism, which then aims at the element of its
        // partner. Two prisms, or none, leave the target unset.
        if (isPrismFirst != (row->Element2 == ChipElement::Prism))
            chip->targetRecord = RowOf(isPrismFirst ? row->Element2 : row->Element1);
        // The loop doesn't wait for finished: the next intro begins right after this call, and
        // done follows the last call, not the end of its effect. The callback keeps its own
        // reference to the chip and gives it back to the pool.
        ExecuteSpecialMatch(
            chip,
            [chip] {
                if (chip) ReleaseChip(chip);
            },
            false);
    }
    done();
}
