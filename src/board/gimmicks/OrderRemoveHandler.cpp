/*
 * Unlocks numbered chips in turn. Refresh shows a chip as locked or active, first when its scene
 * starts and again when its number comes up. The release of a chip leads to OnGone, which moves
 * currentOrder on once the present number has no chips left.
 */
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/DigitView.h"
#include "board/special/SpecialChipManager.h"
#include "core/SoundManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

using namespace ObjectAnimDefine;

void OrderRemoveHandler::Register(int order, Chip* chip) {
    chips_[order].push_back(chip);
    Board* board = Board::GetInstance();
    chip->onSceneStart = {board, [=, this] { Refresh(chip, order); }};
    chip->AddReleaseCallback({board, [=, this](Chip* gone) { OnGone(gone, order); }});
}

int OrderRemoveHandler::GetOrder(const Chip* chip) const {
    for (const auto& [order, chips] : chips_)
        if (std::find(chips.begin(), chips.end(), chip) != chips.end()) return order;
    // A chip without a number gets the current one, so IsLockedByOrder lets it through.
    return currentOrder;
}

bool OrderRemoveHandler::IsLockedByOrder(const Chip* chip) const {
    return !chips_.empty() && GetOrder(chip) != currentOrder;
}

void OrderRemoveHandler::Refresh(Chip* chip, int order) {
    const bool isActive = order == currentOrder;
    if (auto* digits = chip->viewUnit ? chip->viewUnit->Get<GimmickOrderRemove>() : nullptr)
        digits->SetDigits(order, isActive);
    chip->SetIdleClip(isActive ? OB_idle : OB_off);
    // A locked chip stops here, without sound, effect or a search for targets.
    if (!isActive) return chip->PlayAnimationSequence(OB_off, {}, {});
    if (!std::exchange(orderSoundPlayed_, true)) SoundManager::PlaySound("order");
    chip->PlayAnimationSequence(OB_active, {}, OB_idle);
    const AreaInfo* cell = chip->GetCell();
    // The effect is left out for a chip that is bound or hidden, but its clip and its targets
    // don't depend on that.
    if (!chip->IsBound() && cell && !cell->curtain && !cell->HasCoverLayer())
        FxManager::PlayFx(FxNameDefine::Block_Object_order_remove_Active,
                          {.parent = chip->GetObject()->Parent(), .target = chip->GetObject()});
    Board::GetSpecialChipManager().CollectTargetsForChip(chip);
}

void OrderRemoveHandler::OnGone(Chip* chip, int order) {
    const auto gone = chips_.find(order);
    if (gone == chips_.end()) return;
    std::erase_if(gone->second, [=](const auto& one) { return one == chip; });
    // The next number is lit. Those whose gimmicks went before their turn are passed over.
    for (auto current = chips_.find(currentOrder); current != chips_.end() && current->second.empty();
         current = chips_.find(currentOrder)) {
        // An emptied number keeps its entry until its turn. If 1 has just run out, 2 is empty and
        // 3 still has chips, currentOrder goes over 2 to 3 and stops there. Numbers must follow on
        // without a gap, since one with no entry ends the loop.
        chips_.erase(current);
        ++currentOrder;
        orderSoundPlayed_ = false;
        // Goes over a copy, so that a change to the list during Refresh can't upset the loop.
        if (const auto next = chips_.find(currentOrder); next != chips_.end())
            for (const auto& waiting : std::vector(next->second)) Refresh(waiting, currentOrder);
    }
}
