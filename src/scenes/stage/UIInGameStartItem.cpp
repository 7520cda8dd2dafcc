#include "scenes/stage/UIInGameStartItem.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Buffs.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageNames.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "ui/BasePopup.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "util/TimerManager.h"

DESCRIBED(UIInGameStartItem)

namespace {
constexpr int PointBooster = 14; // It raises the score, which only two kinds of stages keep.
}

void UIInGameStartItem::SetupForPopup(int index, int itemId, bool unlocked, int lockStage, IngameType type) {
    type_ = type;
    Setup(index, itemId, unlocked, false, lockStage);
}

void UIInGameStartItem::Setup(int index, int itemId, bool unlocked, bool free, int lockStage) {
    ListenToBuff(false);
    UIInGameBaseItem::Setup(index, itemId, unlocked, free, lockStage);
    isDisabled_ = itemId == PointBooster && type_ != IngameType::Normal && type_ != IngameType::Occupy;
    for (SpriteWidget* sprite : GetObject()->GetAllBelow<SpriteWidget>(true)) sprite->SetDisabledLook(isDisabled_);
    SetShown(objBuff, false);
    SetShown(labelLock, isLocked_);
    if (labelLock) labelLock->SetText(Say(StageText::Number, lockStage));
    if (IngameItemSlot* slot = GetSlot()) slot->state = IngameItemSlotState::None;
    ShowStock();
}

void UIInGameStartItem::ShowStock() {
    IngameItemSlot* slot = GetSlot();
    if (!slot || isLocked_) return;
    if (!RewardManager::GetBuffTimer(itemId_)) return RefreshCount();
    for (const auto& part : {objCount, objSelected, objAdd}) part->SetActive(false);
    SetShown(objBuff, true);
    slot->state = isDisabled_ ? IngameItemSlotState::None : IngameItemSlotState::Free;
    ListenToBuff(true);
}

void UIInGameStartItem::RefreshCount() {
    const IngameItemSlot* slot = GetSlot();
    if (slot && slot->state == IngameItemSlotState::Free) return;
    UIInGameBaseItem::RefreshCount();
    SetShown(objBuff, false);
    if (slot && slot->state == IngameItemSlotState::Use) objCount->SetActive(false);
}

// ---- Free for a time ----

void UIInGameStartItem::ListenToBuff(bool on) {
    if (TimerManager::HasNoInstance() && !on) return;
    if (auto* timer = RewardManager::GetBuffTimer(itemId_))
        on ? timer->RegisterTickCallback({this, &UIInGameStartItem::OnBuffTick})
           : timer->UnregisterTickCallback({this, &UIInGameStartItem::OnBuffTick});
}

void UIInGameStartItem::OnBuffTick(int64_t seconds) {
    if (seconds > 0)
        return labelInfinity->SetText(Texts::FormatRemainTimeClock(
            seconds, {RemainTimeFormat::D, RemainTimeFormat::HM, RemainTimeFormat::MS, RemainTimeFormat::S}));
    GetSlot()->state = IngameItemSlotState::None;
    RefreshCount();
}

// ---- The choice ----

bool UIInGameStartItem::CanBeChosen() const {
    const IngameItemSlot* slot = GetSlot();
    return slot && !isLocked_ && !isDisabled_ && (slot->GetCount() > 0 || slot->state == IngameItemSlotState::Free);
}

void UIInGameStartItem::OnClicked_Item() {
    if (WasHeld()) return;
    SoundManager::PlayButtonSound();
    const IngameItemSlot* slot = GetSlot();
    if (!slot) return;
    if (isLocked_) return ShowLockTooltip();
    if (isDisabled_) return PopupScene::ShowToast(Say("START_ITEM_USELESS"));
    if (slot->state == IngameItemSlotState::Free) return;
    if (slot->GetCount() < 1) return BuyMore();
    Choose(slot->state != IngameItemSlotState::Use);
}

void UIInGameStartItem::Choose(bool isChosen) {
    IngameItemSlot& slot = *GetSlot();
    slot.state = isChosen ? IngameItemSlotState::Use : IngameItemSlotState::None;
    objSelected->SetActive(isChosen);
    RefreshCount();
    if (isChosen) ShowDescription();
}

Camera* UIInGameStartItem::GetCamera() const {
    return GetObject()->GetAbove<BasePopup>()->GetParentCamera();
}
