/*
 * Drives the item buttons of a stage: a shared base that draws lock, count and free mark, and the
 * booster on the HUD. Setup stores the item id, by which GetSlot looks up the slot on every call,
 * and ShowState redraws from that slot. A press goes through OnPress, which may turn it into a
 * description, so the click handler asks WasHeld first. A booster click then leads to a lock
 * tooltip, a purchase or a choice, and the choice itself is kept by the stage.
 */
#include "scenes/stage/UIInGameItem.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"

DESCRIBED(UIInGameBaseItem)
DESCRIBED(UIInGameBoosterItem)

namespace {
constexpr float HoldSeconds = 0.4f;
}

// ---- Any item ----

IngameItemSlot* UIInGameBaseItem::GetSlot() const {
    return Boosters::GetSlot(itemId_);
}

// Draws only lock, mode mark and icon; counts and the choice wait for ShowState. The id is stored
// first because GetSlot depends on it.
void UIInGameBaseItem::Setup(int index, int itemId, bool unlocked, bool free, int lockStage) {
    itemId_ = itemId;
    isLocked_ = !unlocked;
    isFree_ = free;
    lockStage_ = lockStage;
    objLocked->SetActive(isLocked_);
    ShowModeMark(objDifficulty);
    spriteIcon->GetObject()->SetActive(unlocked);
    Icons::ShowItem(itemId, spriteIcon);
    if (IngameItemSlot* slot = GetSlot()) slot->hudIndex = index;
}

void UIInGameBaseItem::ShowState() {
    const IngameItemSlot* slot = GetSlot();
    // IsChosen is asked last, because the overrides read the slot without a null check.
    const bool isChosen = slot && !isLocked_ && IsChosen();
    // With a count of 3 the number shows, with 0 the add sign; a locked, free or chosen item shows
    // neither.
    const bool isCounted = slot && !isLocked_ && !isFree_ && !isChosen;
    const bool hasAny = slot && slot->GetCount() > 0;
    objSelected->SetActive(isChosen);
    objFree->SetActive(isFree_);
    objCount->SetActive(isCounted && hasAny);
    objAdd->SetActive(isCounted && !hasAny);
    if (hasAny) labelCount->SetText(slot->GetCountText());
}

Camera* UIInGameBaseItem::GetCamera() const {
    return Camera::Main();
}

void UIInGameBaseItem::ShowLockTooltip() const {
    if (lockStage_ > 0) ShowTooltip(Say(LocaleKey::ItemLocked, lockStage_));
}

void UIInGameBaseItem::ShowDescription() const {
    if (const IngameItemSlot* slot = GetSlot()) ShowTooltip(Say(slot->itemRow->LocaleDesc, slot->ingameRow->Parameter));
}

void UIInGameBaseItem::ShowTooltip(std::string_view text) const {
    UIBaseTooltip::ShowText(transTooltip, GetCamera(), tooltipArrow, text, isTooltipSlim);
}

// Both a new press and the release end a running wait, so a press shorter than HoldSeconds
// explains nothing. The release leaves isHeld_ alone, for the click handler to take with WasHeld.
void UIInGameBaseItem::OnPress(bool isDown) {
    StopSequence(hold_);
    if (!isDown) return;
    isHeld_ = false;
    if (isLocked_ || Lessons::isPlaying) return;
    StartSequence(hold_, DescribeWhenHeld());
}
Sequence UIInGameBaseItem::DescribeWhenHeld() {
    co_await Seconds(HoldSeconds);
    isHeld_ = true;
    ShowDescription();
}

void UIInGameBaseItem::BuyMore() {
    if (const IngameItemSlot* slot = GetSlot())
        ShopPurchases::BuyProduct(Table::Shop.TryGetShopById(slot->ingameRow->ShopID),
                                  {this, &UIInGameBaseItem::OnBought});
}
void UIInGameBaseItem::OnBought() {
    IngamePlayStats::CountItemPurchase(itemId_);
    TweenScale::Begin(GetObject(), 0.35f, Vector3{1, 1, 1} * 1.25f, {1, 1, 1})->method = Easing::EaseOut;
}

// ---- Boosters on the HUD ----

void UIInGameBoosterItem::Setup(int index, int itemId, bool unlocked, bool free, int lockStage) {
    // A stopped Arrive doesn't reach its own reset, so isArriving_ is cleared here; otherwise
    // redraws and clicks would stay blocked.
    StopAllSequences();
    isArriving_ = false;
    UIInGameBaseItem::Setup(index, itemId, unlocked, free, lockStage);
    IngameItemSlot* slot = GetSlot();
    // Drops a choice left over from before. The slot of a locked item keeps its state.
    if (slot && !isLocked_) slot->state = free ? IngameItemSlotState::Free : IngameItemSlotState::None;
}

void UIInGameBoosterItem::ShowState() {
    // Held back while a bought item flies in, or the new count would show before it lands.
    if (!isArriving_) UIInGameBaseItem::ShowState();
}

// Needs a slot: ShowState and OnClicked_Item check for one before they ask.
bool UIInGameBoosterItem::IsChosen() const {
    const StageScene* stage = StageScene::GetInstance();
    return stage && stage->IsCellAwaited() && stage->GetCurrentItem() == GetSlot()->ingameRow;
}

void UIInGameBoosterItem::OnBought() {
    IngamePlayStats::CountItemPurchase(itemId_);
    StartSequence(Arrive());
}

Sequence UIInGameBoosterItem::Arrive() {
    isArriving_ = true;
    objAdd->SetActive(false);
    objCount->SetActive(false);
    const auto* product = Table::Shop.TryGetShopById(GetSlot()->ingameRow->ShopID);
    co_await StageSceneUI::GetInstance()->FlyNumber(fmt::format("+{}", product->TargetCount), GetObject(), itemId_);
    // Cleared before the ShowState below, which would otherwise draw nothing.
    isArriving_ = false;
    FxManager::PlayFx("Item_Ingame_Buy", {.parent = GetObject(), .layer = SortingLayer::UIFx});
    ShowState();
}

void UIInGameBoosterItem::OnClicked_Item() {
    if (WasHeld()) return;
    StageScene* stage = StageScene::GetInstance();
    IngameItemSlot* slot = GetSlot();
    // The board still moves.
    if (!stage || !slot || isArriving_ || !stage->IsPlayable() || !stage->CanShowHint()) return;
    // Read before the pending input is cancelled, so that it tells the state at the moment of the
    // click. A click on the chosen booster thus ends after the cancel and doesn't choose it again.
    const bool wasChosen = IsChosen();
    stage->CancelPendingInput();
    if (isLocked_) {
        SoundManager::PlayButtonSound();
        if (IngameState::CurrentType == IngameType::Normal) ShowLockTooltip();
        return;
    }
    // A free booster passes even with a count of 0.
    if (slot->GetCount() < 1 && slot->state != IngameItemSlotState::Free) {
        SoundManager::PlayButtonSound();
        if (Lessons::isPlaying) Lessons::Get().SkipTutorial(true);
        BuyMore();
        return;
    }
    if (wasChosen) return;
    stage->SelectBooster(slot);
    ShowState();
    PlaySelectFx();
    // Comes after PlaySelectFx, whose Unmark clears the tooltip.
    if (!Lessons::isPlaying) ShowDescription();
}

void UIInGameBoosterItem::PlaySelectFx() {
    const IngameItemSlot* slot = GetSlot();
    if (!slot || slot->ingameRow->StartFx.empty()) return;
    SoundManager::PlaySound(StageSound::ChooseBooster);
    // Ends the effect and the looping sound of an earlier choice; called any later, it would stop
    // the new ones.
    Unmark();
    SoundManager::PlaySound(StageSound::BoosterWaits);
    selectFx_ = FxManager::PlayFx(slot->ingameRow->StartFx, {.parent = GetObject(), .layer = SortingLayer::UIFx});
    if (selectFx_) selectFx_->SetLooping(true);
}
void UIInGameBoosterItem::Unmark() {
    PopupScene::ClearTooltip();
    // The exchange empties selectFx_, so a second call doesn't stop the same effect again.
    FxManager::StopFx(std::exchange(selectFx_, {}));
    SoundManager::StopLoopSound(StageSound::BoosterWaits);
}
