// A swap: two chips change places, and the outcome is decided at the start: a match, a special chip that goes off, two
// that go off together, or nothing, so that they go back. Meanwhile the rest of the board may fall, and either chip may
// be hit and break on its way.
#include "board/Board.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/special/PrismEffect.h"
#include "core/SoundManager.h"
#include "engine/render/Atlas.h"
#include "rules/stages/IngamePlayStats.h"
#include "tables/IngameObject.h"
#include "tables/IngameSpecialChipMatch.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr std::string_view SwapSound = "swap", RefusedSound = "swap-wrong";

ChipElement ElementOf(const Chip* chip) {
    return chip && chip->record ? chip->record->Element : ChipElement::Invalid;
}
int GetActionId(ChipElement a, ChipElement b) {
    const auto* row = Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(a, b);
    return row ? row->Id : 0;
}

bool IsMoving(const UseRef<Chip>& chip) {
    using enum ChipActionType;
    if (!chip) return false;
    return chip->IsActionRunning(SwapMain) || chip->IsActionRunning(SwapSub) || chip->IsActionRunning(RollbackMain) ||
           chip->IsActionRunning(RollbackSub);
}
}

// The two chips of a swap. `moved` is the one that the player moved, from the cell `from` to the cell `to`.
struct Board::Swap {
    Ref<AreaInfo> from, to;
    UseRef<Chip> moved, other;
    SwapKind kind = SwapKind::Error;

    bool IsMoving() const { return ::IsMoving(moved) || ::IsMoving(other); }
    bool IsInPlace() const { return moved && to->chip == moved.Get() && from->chip == other.Get(); }
};

Sequence Board::StartSwap() {
    isSwapping = true;
    const auto swap = std::make_shared<Swap>(BeginSwap());
    if (swap->kind == SwapKind::Error) {
        EndSwap();
        co_return;
    }
    SoundManager::PlaySound(SwapSound);
    const auto isOver = [swap] { return !swap->IsMoving(); };
    co_await Until(isOver);

    // The fruit next to it may have fallen away in the meantime. Then the swap is undone and costs nothing.
    const bool isPlain = swap->kind == SwapKind::Normal && !IsSpecial(swap->moved) && !IsSpecial(swap->other);
    const bool isRefused = swap->kind == SwapKind::Rollback || (isPlain && swap->IsInPlace() && !MakesMatch(*swap));
    if (!isRefused) {
        GetMatchManager().StopHints(false);
        co_await ResolveSwap(*swap);
        co_return;
    }
    if (swap->IsInPlace()) { // Neither chip broke on the way.
        SoundManager::PlaySound(RefusedSound);
        swap->moved->PlayAnimationSequence(ObjectAnimDefine::OB_quake, {}, swap->moved->GetRestClip());
        PlaceChipOnArea(swap->from, swap->moved);
        PlaceChipOnArea(swap->to, swap->other);
        swap->moved->MoveToCell(swap->from->GetX(), swap->from->GetY(), ChipActionType::RollbackMain, {});
        if (swap->other) swap->other->MoveToCell(swap->to->GetX(), swap->to->GetY(), ChipActionType::RollbackSub, {});
        co_await Until(isOver);
    }
    // Other chips have come to rest next to them in the meantime.
    QueueMatchChecksAround(swap->moved);
    QueueMatchChecksAround(swap->other);
    EndSwap();
    RestartBoardLoop();
}

// Chips that were held up above both cells fall now.
void Board::EndSwap() {
    for (AreaInfo* cell : std::exchange(swapPair, {}).cells)
        if (cell) GravityManager::EnqueueGravityStart(cell, GravityMoveType::All, true);
    isSwapping = false;
}

// ---- What it means ----

Board::Swap Board::BeginSwap() {
    Swap swap{.from = swapPair.cells[0], .to = swapPair.cells[1]};
    if (!swap.from || !swap.to || swap.from->GetCurtain() || swap.to->GetCurtain()) return swap;
    swap.moved = swap.from->chip, swap.other = swap.to->chip;
    if (!swap.moved || swap.moved->isCombinePlay || (swap.other && swap.other->isCombinePlay)) return swap;

    PlaceChipOnArea(swap.to, swap.moved);
    PlaceChipOnArea(swap.from, swap.other);
    swap.kind = JudgeSwap(swap);

    swap.moved->PlaySpecialCreateFx(Directions::GetAngle(Directions::FromTo(swap.from, swap.to)));
    swap.moved->MoveToCell(swap.to->GetX(), swap.to->GetY(), ChipActionType::SwapMain, {});
    if (swap.other) swap.other->MoveToCell(swap.from->GetX(), swap.from->GetY(), ChipActionType::SwapSub, {});
    return swap;
}

bool Board::MakesMatch(const Swap& swap) const {
    for (AreaInfo* cell : {swap.from.Get(), swap.to.Get()}) {
        if (cell->HasCoverLayer()) return false;
        if (IsMatchAble(cell, false) && GetMatchManager().IsSwapMatch(*cell)) return true;
    }
    return false;
}

SwapKind Board::JudgeSwap(const Swap& swap) {
    const bool isSpecial = PrepareSpecialPair(swap, swap.moved, swap.other) ||
                           (swap.other && PrepareSpecialPair(swap, swap.other, swap.moved));
    if (!isSpecial && !MakesMatch(swap)) return SwapKind::Rollback;
    if (!swap.other) return SwapKind::Normal;

    const bool isPair = IsSpecial(swap.moved) && IsSpecial(swap.other);
    const bool hasPrism = ElementOf(swap.moved) == ChipElement::Prism || ElementOf(swap.other) == ChipElement::Prism;
    if (isPair || hasPrism) swap.moved->isCombinePlay = swap.other->isCombinePlay = true;
    return isPair ? SwapKind::SpecialMatch : hasPrism ? SwapKind::PrismAndNormal : SwapKind::Normal;
}

// True if the chip goes off because of the swap. Its partner then does nothing by itself.
bool Board::PrepareSpecialPair(const Swap& swap, Chip* chip, Chip* partner) {
    if (!IsSpecial(chip)) return false;
    const bool isPrism = ElementOf(chip) == ChipElement::Prism;
    if (partner) {
        if (ElementOf(partner) == ChipElement::Prism && !isPrism) return false;
        if (isPrism && (!IsMatchAble(swap.from, false) || !IsMatchAble(swap.to, false))) return false;
    }
    chip->specialActionId =
        GetActionId(ElementOf(chip), IsSpecial(partner) ? ElementOf(partner) : ChipElement::Invalid);
    if (IsSpecial(partner)) partner->specialActionId = Chip::SuppressedAction;
    if (isPrism && partner) {
        chip->partnerChip = partner;
        chip->targetRecord = partner->record;
        GetPrismEffect().ExcludeColour(ElementOf(partner));
    }
    return true;
}

// ---- An accepted one ----

Sequence Board::ResolveSwap(Swap swap) {
    // A partner that broke on the way leaves the other one free.
    if (!swap.moved || !swap.other)
        for (const auto& chip : {swap.moved, swap.other})
            if (chip) chip->isCombinePlay = false;

    PaintSwappedCells(swap);
    for (AreaInfo* cell : {swap.from.Get(), swap.to.Get()})
        if (!cell->chip) GravityManager::EnqueueGravityStart(cell, GravityMoveType::All, true);

    ChipEventQueue& queue = GetChipEventQueue();
    for (const auto& chip : {swap.moved, swap.other}) {
        if (!chip) continue;
        const bool mayMatch = swap.kind != SwapKind::PrismAndNormal || ElementOf(chip) == ChipElement::Prism;
        queue.FinishMove(chip, mayMatch);
        if (mayMatch) queue.AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, chip);
    }
    onMoveCommitted();

    const bool isCombination = swap.kind == SwapKind::SpecialMatch && swap.moved && swap.other;
    if (isCombination) {
        PlayCombineEffect(*swap.moved, *swap.other);
        co_await NextFrame();
    }
    EndSwap();
    StopBoardLoop();
    isLoopDelayed_ = isCombination;
    GetBoardShuffler().ResetShuffleCount();
    RestartBoardLoop();
}

// The lawn grows around the new cell of a sprinkler, and a special chip takes it along from the other cell.
void Board::PaintSwappedCells(const Swap& swap) {
    std::vector<AreaInfo*> specials;
    bool isPainted = false;
    for (AreaInfo* cell : {swap.from.Get(), swap.to.Get()}) {
        if (!cell->chip) continue;
        cell->chip->PaintAround(cell);
        isPainted |= cell->slot && cell->slot->IsPainted();
        if (IsSpecial(cell->chip)) specials.push_back(cell);
    }
    if (isPainted)
        for (AreaInfo* cell : specials) cell->TryPaintSlot(PaintBy::Brush); // Before it goes off.
}

void Board::PlayCombineEffect(Chip& moved, Chip& other) {
    const auto* row =
        Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(ElementOf(&other), ElementOf(&moved));
    if (row && !row->CombineSFx.empty()) PlaySoundDelayed(row->CombineSFx, row->CombineSfx_Delay);
    moved.OnVisibilityChanged(false);
    other.OnVisibilityChanged(false);
    ++IngamePlayStats::CombinationCount;

    // The effect appears in the cell of the chip that stays, which is the prism if there is one.
    const bool isOtherCentre = ElementOf(&other) == ChipElement::Prism && ElementOf(&moved) != ChipElement::Prism;
    const Chip &centre = isOtherCentre ? other : moved, &joining = isOtherCentre ? moved : other;
    const auto nameOf = [](Direction side) -> std::string_view { // The names say on which side the centre is.
        switch (side) {
        case Direction::Right: return FxNameDefine::Block_Special_Combine_Left;
        case Direction::Left: return FxNameDefine::Block_Special_Combine_Right;
        case Direction::Bottom: return FxNameDefine::Block_Special_Combine_Up;
        case Direction::Top: return FxNameDefine::Block_Special_Combine_Down;
        default: return {};
        }
    };
    const auto spriteOf = [](const Chip& chip) {
        return FindSprite(fmt::format("Chips/{}", EnumText(ElementOf(&chip))));
    };
    FxManager::PlayFx(nameOf(Directions::FromTo(&centre, &joining)),
                      {.parent = centre.GetObject()->Parent(),
                       .position = centre.GetLocalPosition(),
                       .sprites = {spriteOf(centre), spriteOf(joining)}});
}

// ---- A refused one ----

void Board::QueueMatchChecksAround(const Chip* chip) {
    AreaInfo* cell = chip && chip->record && chip->record->Type == IngameObjectType::Normal ? chip->GetCell() : nullptr;
    if (!cell) return;
    const auto queueIfSame = [&](AreaInfo* place) {
        if (place && place->chip && ElementOf(place->chip) == ElementOf(chip))
            GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, place->chip);
    };
    queueIfSame(cell);
    for (const Direction side : FourSides) queueIfSame(cell->GetSideArea(side));
}
