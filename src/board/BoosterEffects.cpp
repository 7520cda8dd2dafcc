/*
 * Checks whether a booster item may be used on a cell, and plays its use from the touch effect to
 * the end of the damage. Play branches on the item's use type: a colour goes through the prism
 * effect, a chip change swaps the object, and the rest becomes a list of damage targets. The
 * helpers only build such lists; the board carries them out, and the coroutines look each frame
 * whether it is done. StrikeSquare sends a list of the same kind for a square of cells, between
 * two short rests.
 */
#include "board/BoosterEffects.h"
#include "board/AreaInfoManager.h"
#include "board/Board.h"
#include "board/Chip.h"
#include "board/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/special/LineEffect.h"
#include "board/special/PrismEffect.h"
#include "board/StageMainBoard.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float HammerTime = 0.4f, StripeTime = 0.6f; // Seconds from the touch to the blow.
constexpr float RestTime = 0.2f, AreaDelay = 0.1f;

// The cell's point goes along with the chip, because the chip may be null: a cell that has only a
// cover can be struck too.
DamageTargets StrikeCell(const AreaInfo& cell) {
    DamageTargets targets;
    targets.emplace_back(cell.chip, 0, false, 0, cell.point);
    return targets;
}

// The row and the column of the cell, with the walls there.
DamageTargets StrikeCross(const AreaInfo& cell) {
    // Both lines share one id, so they count as one blow. Where they cross, a chip with several
    // lives can tell the second hit from a new blow (see ChipAbstract::AcceptHitId).
    const int hitId = Board::GetInstance()->NextDamageNo();
    LineHits upright = VerticalLineEffect.BuildBoosterTargets(cell, hitId);
    LineHits level = HorizontalLineEffect.BuildBoosterTargets(cell, hitId);
    // There may be no row for the line; the walls are then struck with a delay of 0.
    const auto* row = HorizontalLineEffect.GetBoosterRow();
    GimmickManager::GetBarrierHandler().DamageLines(row ? row->DelayDamage : 0, {upright.segments, level.segments});
    AddOtherCells(upright.targets, std::move(level.targets));
    return std::move(upright.targets);
}
}

bool BoosterEffects::CanHit(const Table::tb_ItemIngame& item, const AreaInfo& cell) {
    // A chip change needs a bare chip, neither covered nor bound. For the other use types
    // ChipTypeRule decides.
    const bool isTarget =
        item.UseType == IngameItemUseType::ChangeChip ? cell.chip && !cell.HasCoverLayer() && !cell.chip->IsBound()
        : item.UseType == IngameItemUseType::BreakChipColor ? ChipTypeRule::IsColourItemTargetCell(&cell)
                                                            : ChipTypeRule::IsItemTargetCell(&cell);
    if (!isTarget || !cell.hasSlot || cell.GetCurtain()) return false;
    // With no chip, or with a cover above it, there is no kind to compare with the item, so the
    // cell counts as hit.
    if (!cell.chip || cell.HasCoverLayer()) return true;
    const IngameObjectType kind = cell.chip->record->Type;
    const BoostRelationType relation = kind == IngameObjectType::Normal        ? BoostRelationType::Normal
                                       : kind == IngameObjectType::SpecialChip ? BoostRelationType::SpecialChip
                                                                               : BoostRelationType::ETC;
    // BoostRelation is a set of bits, and the item fits if the bit of the chip's kind is among
    // them. A chip that is switched off can't be hit.
    return cell.chip->GetObject()->IsActiveSelf() && int(item.BoostRelation) & int(relation);
}

// The cell comes as a Ref by value, so the coroutine still holds it after its waits. The booster
// is a plain pointer and must stay valid until the end.
Sequence BoosterEffects::Play(const Table::tb_ItemIngame* booster, Ref<AreaInfo> cell) {
    const Table::tb_ItemIngame& item = *booster;
    Board& board = *Board::GetInstance();
    const bool takesColour = item.UseType == IngameItemUseType::BreakChipColor;
    const Vector3 toolPlace = takesColour ? Board::GetCentre() : cell->centre; // A colour is struck all over the board.
    SceneObject* const layer = StageMainBoard::GetLayerTransform(BoardLayer::FX);
    SoundManager::PlaySound(item.TouchSfx);
    const UseRef<FxInstance> mark =
        FxManager::PlayFx(FxNameDefine::Ingame_Block_Select, {.parent = layer, .position = cell->centre});
    // A looping mark doesn't end by itself; it is stopped once the booster has done its work.
    if (mark) mark->SetLooping(true);
    const UseRef<FxInstance> tool = FxManager::PlayFx(item.TouchFx, {.parent = layer, .position = toolPlace});

    if (takesColour) {
        SoundManager::PlaySound(item.ApplySfx);
        PrismEffect::Hits hits = Board::GetPrismEffect().BuildBoosterTargets(*cell);
        co_await Board::GetPrismEffect().PlayBoosterSequence(cell->chip.Get(), std::move(hits), toolPlace);
    } else if (item.UseType == IngameItemUseType::ChangeChip) {
        co_await IngameClock::Wait(HammerTime);
        SoundManager::PlaySound(item.ApplySfx);
        board.ChangeChipObject(cell->chip,
                               Table::IngameObject.TryGetIngameObjectByElementAndGrade(item.GetObjectElement()));
    } else {
        const bool isHammer = item.UseType == IngameItemUseType::BreakChip;
        co_await IngameClock::Wait(isHammer ? HammerTime : StripeTime);
        SoundManager::PlaySound(item.ApplySfx);
        StageMainBoard::PlayShake();
        board.DispatchDamageTargets(isHammer ? StrikeCell(*cell) : StrikeCross(*cell), DamageType::BoosterItem, false);
        while (!board.IsDamageDispatchDone()) co_await NextFrame();
    }
    FxManager::StopFx(mark);
    // A tool effect that doesn't loop is left to play out.
    if (tool && tool->IsLooping()) FxManager::StopFx(tool);
}

Sequence BoosterEffects::StrikeSquare(Ref<AreaInfo> cell, int radius) {
    Board& board = *Board::GetInstance();
    // The hold is a local of the coroutine, so it lasts through both rests and is let go only
    // after the board loop has been restarted.
    const Hold effect = Board::BeginPlayingEffect("area booster");
    co_await IngameClock::Wait(RestTime);
    DamageTargets targets;
    // A radius of 1 gives 3 by 3 cells. Places without an area are skipped, and so are cells whose
    // chip is switched off; cells without a chip stay in.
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
