/*
 * Runs the item buttons on the popup before a stage, where the choice lives in the slot's state
 * and not in the stage. SetupForPopup settles whether the item is of use, ShowState brings the
 * slot's state up to date and draws it, and a click switches between None and Use.
 */
#include "scenes/stage/UIInGameStartItem.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Buffs.h"
#include "scenes/stage/Names.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "ui/BasePopup.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"

DESCRIBED(UIInGameStartItem)

namespace {
constexpr int PointBooster = 14; // It raises the score, which only two kinds of stages keep.
}

void UIInGameStartItem::SetupForPopup(int index, int itemId, bool unlocked, int lockStage, IngameType type) {
    // Passed as not free, because ShowState works that out from the time left on the buff.
    Setup(index, itemId, unlocked, false, lockStage);
    isDisabled_ = itemId == PointBooster && type != IngameType::Normal && type != IngameType::Occupy;
    for (SpriteWidget* sprite : GetObject()->GetAllBelow<SpriteWidget>(true)) sprite->SetDisabledLook(isDisabled_);
}

void UIInGameStartItem::ShowState() {
    const int freeSeconds = isLocked_ ? 0 : RewardManager::GetBuffRemainSec(itemId_);
    isFree_ = freeSeconds > 0;
    if (IngameItemSlot* slot = GetSlot()) {
        using enum IngameItemSlotState;
        // Use with a count of 0 falls back to None, and so does Free once the buff has run out. A
        // running buff replaces Use by Free.
        const bool isUseful = !isLocked_ && !isDisabled_, isChosen = slot->state == Use && slot->GetCount() > 0;
        slot->state = !isUseful ? None : isFree_ ? Free : isChosen ? Use : None;
    }
    SetShown(objBuff, isFree_);
    using enum RemainTimeFormat;
    if (isFree_) labelInfinity->SetText(Texts::FormatRemainTimeClock(freeSeconds, {D, HM, MS, S}));
    SetShown(labelLock, isLocked_);
    if (labelLock) labelLock->SetText(Say(StageText::Number, lockStage_));
    // Comes last, because the base draws from isFree_ and the slot state settled above.
    UIInGameBaseItem::ShowState();
}

// ---- The choice ----

bool UIInGameStartItem::IsChosen() const {
    return GetSlot()->state == IngameItemSlotState::Use;
}

bool UIInGameStartItem::CanBeChosen() const {
    const IngameItemSlot* slot = GetSlot();
    return slot && !isLocked_ && !isDisabled_ && (slot->GetCount() > 0 || slot->state == IngameItemSlotState::Free);
}

void UIInGameStartItem::OnClicked_Item() {
    if (WasHeld()) return;
    SoundManager::PlayButtonSound();
    IngameItemSlot* slot = GetSlot();
    if (!slot) return;
    if (isLocked_) return ShowLockTooltip();
    if (isDisabled_) return PopupScene::ShowToast(Say("START_ITEM_USELESS"));
    // A free item is taken along anyway and can't be switched off.
    if (slot->state == IngameItemSlotState::Free) return;
    if (slot->GetCount() < 1) return BuyMore();
    slot->state = IsChosen() ? IngameItemSlotState::None : IngameItemSlotState::Use;
    ShowState();
    if (IsChosen()) ShowDescription();
}

Camera* UIInGameStartItem::GetCamera() const {
    return GetObject()->GetAbove<BasePopup>()->GetParentCamera();
}
