/*
 * Decides whether a booster may be used on a cell and plays its strike as a routine that spans
 * several frames. CanHit only reads the cell, and Play does not ask it again, so the check belongs
 * before the call. Play either hands the colour booster over to the prism effect, swaps the chip,
 * or builds damage targets and waits until the board has dealt with them. StrikeSquare is a
 * separate entry that also restarts the board loop when it is finished, which Play leaves to
 * others.
 */
#include "board/moves/BoosterEffects.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/special/LineEffect.h"
#include "board/special/PrismEffect.h"
#include "board/views/BoardFx.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float HammerTime = 0.4f, StripeTime = 0.6f; // Seconds from the touch to the blow.
constexpr float RestTime = 0.2f, AreaDelay = 0.1f;

// The chip may be null, since CanHit also accepts cells without one; the point then still tells
// which cell is struck.
DamageTargets StrikeCell(const AreaInfo& cell) {
    DamageTargets targets;
    targets.emplace_back(cell.chip, 0, false, 0, cell.point);
    return targets;
}

// The row and the column of the cell, with the walls there.
DamageTargets StrikeCross(const AreaInfo& cell) {
    // Taken once and given to both lines, so that the two halves of the cross carry the same
    // number.
    const int hitId = Board::GetInstance()->NextDamageNo();
    LineHits upright = VerticalLineEffect.BuildBoosterTargets(cell, hitId);
    LineHits level = HorizontalLineEffect.BuildBoosterTargets(cell, hitId);
    const auto* row = HorizontalLineEffect.GetBoosterRow();
    // The walls are struck through the barrier handler and are not among the returned targets.
    // Building the list therefore has an effect of its own and must happen just once per blow.
    // Without a row the delay is 0.
    GimmickManager::GetBarrierHandler().DamageLines(row ? row->DelayDamage : 0, {upright.segments, level.segments});
    AddOtherCells(upright.targets, std::move(level.targets));
    return std::move(upright.targets);
}

// The mark loops until somebody stops it, so the caller has to keep the reference and pass it to
// StopFx.
FxRef MarkTarget(Vector3 place) {
    const FxRef mark = FxManager::PlayFx(FxNameDefine::Ingame_Block_Select, FxOnBoard(place));
    if (mark) mark->SetLooping(true);
    return mark;
}

// Runs on after StrikeColour has ended, which is why it takes the tool by value. The effect is
// held for both rests, 0.4 seconds in all, and the tool vanishes halfway.
Sequence PutAway(FxRef tool) {
    const Hold effect = Board::BeginPlayingEffect("colour booster");
    co_await IngameClock::Wait(RestTime);
    FxManager::StopFx(tool);
    co_await IngameClock::Wait(RestTime);
}

// The tool turns over the board while all fruits of the colour are marked and struck.
Sequence StrikeColour(const Table::tb_ItemIngame* booster, Ref<AreaInfo> cell) {
    const FxRef tool = FxManager::PlayFx(booster->TouchFx, FxOnBoard(Board::GetCentre()));
    PrismEffect::Hits hits = Board::GetPrismEffect().BuildBoosterTargets(*cell);
    std::vector<FxRef> marks;
    // The marks have to be set before the hits are moved into the sequence below.
    for (const DamageTarget& target : hits.targets)
        marks.push_back(MarkTarget(BoardSpace::CellToPosition(target.cell)));
    co_await Board::GetPrismEffect().PlayBoosterSequence(cell->chip.Get(), std::move(hits), Board::GetCentre());
    for (const FxRef& mark : marks) FxManager::StopFx(mark);
    StageMainBoard::PlayShake();
    // Started and not awaited, so the booster counts as played while the tool is still on its way
    // out.
    IngameClock::StartRoutine(PutAway(tool));
}
}

bool BoosterEffects::CanHit(const Table::tb_ItemIngame& item, const AreaInfo& cell) {
    // Changing a chip needs one that lies open and unbound; the other uses leave the choice to the
    // rules for item targets.
    const bool isTarget =
        item.UseType == IngameItemUseType::ChangeChip ? cell.chip && !cell.HasCoverLayer() && !cell.chip->IsBound()
        : item.UseType == IngameItemUseType::BreakChipColor ? ChipTypeRule::IsColourItemTargetCell(&cell)
                                                            : ChipTypeRule::IsItemTargetCell(&cell);
    if (!isTarget || !cell.hasSlot || cell.GetCurtain()) return false;
    // With no chip, or with a cover above it, the blow is not aimed at a chip, so BoostRelation is
    // not asked.
    if (!cell.chip || cell.HasCoverLayer()) return true;
    // Whatever is neither a normal nor a special chip counts as ETC: a Block is refused by an item
    // for Normal and accepted by one for ETC or All.
    const IngameObjectType kind = cell.chip->record->Type;
    const BoostRelationType relation = kind == IngameObjectType::Normal        ? BoostRelationType::Normal
                                       : kind == IngameObjectType::SpecialChip ? BoostRelationType::SpecialChip
                                                                               : BoostRelationType::ETC;
    return cell.chip->GetObject()->IsActiveSelf() &&
           (item.BoostRelation == BoostRelationType::All || item.BoostRelation == relation);
}

// The record is held by pointer across the waits, so it must outlive the routine.
Sequence BoosterEffects::Play(const Table::tb_ItemIngame* booster, Ref<AreaInfo> cell) {
    const Table::tb_ItemIngame& item = *booster;
    SoundManager::PlaySound(item.TouchSfx);
    if (item.UseType == IngameItemUseType::BreakChipColor) {
        co_await StrikeColour(booster, cell);
        co_return;
    }
    Board& board = *Board::GetInstance();
    const bool isStripe = item.UseType == IngameItemUseType::BreakChipStripe;
    const auto showTool = [&] { FxManager::PlayFx(item.TouchFx, FxOnBoard(cell->centre)); };
    const FxRef mark = MarkTarget(cell->centre);
    if (!isStripe) showTool(); // It swings back first.
    // The hammer is seen for 0.4 seconds before its blow. The stripe shows just the mark for 0.6
    // seconds, and its tool appears together with the blow.
    co_await IngameClock::Wait(isStripe ? StripeTime : HammerTime);
    SoundManager::PlaySound(item.ApplySfx);
    FxManager::StopFx(mark);
    // A swap deals no damage, so it ends here without a shake or a wait for the dispatch.
    if (item.UseType == IngameItemUseType::ChangeChip) {
        board.ChangeChipObject(cell->chip,
                               Table::IngameObject.TryGetIngameObjectByElementAndGrade(item.GetObjectElement()));
        co_return;
    }
    StageMainBoard::PlayShake();
    if (isStripe) showTool();
    board.DispatchDamageTargets(isStripe ? StrikeCross(*cell) : StrikeCell(*cell), DamageType::BoosterItem, false);
    while (!board.IsDamageDispatchDone()) co_await NextFrame();
}

// Radius 1 strikes up to 3 x 3 cells, radius 0 only the cell itself. Places without an area are
// skipped, and so are cells whose chip is inactive; cells without a chip stay in as targets.
Sequence BoosterEffects::StrikeSquare(Ref<AreaInfo> cell, int radius) {
    Board& board = *Board::GetInstance();
    const Hold effect = Board::BeginPlayingEffect("area booster");
    co_await IngameClock::Wait(RestTime);
    // Collected after the rest, so the list shows the board as it is at the moment of the blow.
    DamageTargets targets;
    for (int x = cell->GetX() - radius; x <= cell->GetX() + radius; ++x)
        for (int y = cell->GetY() - radius; y <= cell->GetY() + radius; ++y)
            if (const AreaInfo* hit = AreaInfoManager::GetArea(x, y);
                hit && (!hit->chip || hit->chip->GetObject()->IsActiveSelf()))
                targets.emplace_back(hit->chip, AreaDelay, false, 0, hit->point);
    board.DispatchDamageTargets(std::move(targets), DamageType::BoosterItem, false);
    while (!board.IsDamageDispatchDone()) co_await NextFrame();
    co_await IngameClock::Wait(RestTime);
    board.RestartBoardLoop();
}
