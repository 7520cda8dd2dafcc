/*
 * Shows how many hearts are left, when the next one comes and what a refill costs, for day and
 * night alike. The shared base reads all its numbers through GetHearts, where each derived popup
 * hands over a constant table of functions. ShowState redraws count and purchase from those
 * numbers, and a click checks the same refusal again before the product goes to the shop. The day
 * popup adds a list of hearts sent by others, which are taken by id. Closing can lead back to the
 * start of a stage.
 */
#include "scenes/lobby/HeartPockets.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedChoice.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/Names.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/stage/PopupStageStart.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/Texts.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UIProfile.h"
#include "userdata/UserData.h"

DESCRIBED(HeartPocket)
DESCRIBED(PopupHeartPocketHelperUnit)
DESCRIBED(PopupHeartPocket)
DESCRIBED(PopupNightHeartPocket)

const HeartPocket::Hearts& PopupHeartPocket::GetHearts() const {
    using namespace RewardManager;
    // Looked up at each call, so the table below holds addresses and constants alone and can be
    // constexpr.
    constexpr auto product = [] { return Table::Shop.GetHeartProduct(); };
    static constexpr Hearts day{false,       FixedItemId::Heart,           GetHeart,
                                GetMaxHeart, GetHeartRefillRemainingTicks, product};
    return day;
}
const HeartPocket::Hearts& PopupNightHeartPocket::GetHearts() const {
    using namespace RewardManager;
    // The night's maximum is a constant; the lambda gives it the function shape that the table
    // asks for.
    constexpr auto maximum = [] { return MaxNHeart; };
    constexpr auto product = [] { return Table::Shop.GetNightHeartProduct(); };
    static constexpr Hearts night{true,    FixedItemId::NHeart,           GetNHeart,
                                  maximum, GetNHeartRefillRemainingTicks, product};
    return night;
}

void HeartPocket::LocalizeTexts() {
    Texts::LocalizeLabel(labelTitle);
}

void HeartPocket::Setup(bool isFromStageStart) {
    // The member serves this popup's closing; the static copy outlives the popup.
    isFromStageStart_ = wasFromStageStart = isFromStageStart;
    PlayOpenTween();
}

void HeartPocket::ShowState() {
    RefreshCount();
    RefreshPurchase();
}

// ---- Texts ----

int HeartPocket::GetEndlessSeconds() const {
    // An expired buff may count below zero. Clamping makes "above 0" and "equal to 0" the two
    // possible cases for the callers.
    return std::max(RewardManager::GetBuffRemainSec(GetHearts().buff), 0);
}

void HeartPocket::RefreshCount() {
    // Read once, so that the count, the timer and the description agree within one redraw.
    const int endless = GetEndlessSeconds();
    objInfinityHeart->SetActive(endless > 0);
    labelHeartCount->GetObject()->SetActive(endless == 0);
    labelHeartCount->SetText(std::to_string(GetHearts().count()));
    const bool hasTimer = endless > 0 || !IsFull();
    objTimer->SetActive(hasTimer);
    constexpr float overTimer = 72, alone = 40;
    labelHeartDesc->GetObject()->SetLocalPosition({76, hasTimer ? overTimer : alone, 0});
    Texts::SetLocaleText(labelHeartDesc, endless > 0 ? HeartText::Endless
                                         : IsFull()  ? HeartText::Full
                                                     : HeartText::Next);
    // The buff is already in seconds, the refill is in ticks: 905,000,000 ticks give 90 seconds,
    // the rest is dropped.
    constexpr int64_t ticksPerSecond = 10'000'000;
    using enum RemainTimeFormat;
    labelTimer->SetText(Texts::FormatRemainTimeClock(endless > 0 ? endless : GetHearts().refillTicks() / ticksPerSecond,
                                                     {D, HM, MS, S}));
}

// ---- The refill ----

bool HeartPocket::IsRefillRefused() const { // A refill would waste the hearts that are left.
    return GetEndlessSeconds() > 0 || GetHearts().count() > 0;
}

void HeartPocket::RefreshPurchase() {
    const Table::tb_Shop* product = GetHearts().product();
    spritePurchaseButton->GetObject()->SetActive(product);
    if (!product) return;
    labelHeartPurchase->SetText(Say(HeartText::Refill, GetHearts().maximum()));
    const bool isRefused = IsRefillRefused();
    // Too little money changes just the look of the price. The click does not test it and leaves
    // that case to BuyProduct.
    const bool canPay = RewardManager::GetGoodsCount(product->ShopGoodsType) >= product->Price;
    Icons::ShowCurrency(product->ShopGoodsType, spritePriceIcon);
    Prices::Show(*labelHeartPurchaseCost, product->Price, canPay);
    spritePurchaseButton->SetDisabledLook(isRefused);
    for (Label* label : {labelHeartPurchase.Get(), labelHeartPurchaseCost.Get()}) Prices::ShowReady(*label, !isRefused);
}

void HeartPocket::OnClicked_HeartPurchase() {
    SoundManager::PlayButtonSound();
    // Asked again rather than kept from the last redraw, and null when there is nothing to sell.
    const Table::tb_Shop* product = GetHearts().product();
    if (!product) return;
    if (IsRefillRefused())
        PopupScene::ShowToast(Say(HeartText::Refused));
    else
        ShopPurchases::BuyProduct(product, {this, &HeartPocket::OnPurchased});
}

void HeartPocket::OnPurchased() {
    if (!GetHearts().isNight) UserData::SavedBaseData::SetFirstHeartBuyStage(UserData::GetMaxStageId());
}

void HeartPocket::CloseStep(bool callBack) {
    BasePopup::CloseStep(callBack);
    // Back to the stage only if the player came from there, has a heart to play with, and the
    // start popup is not open already.
    if (!isFromStageStart_ || GetHearts().count() < 1 || PopupScene::IsActive(PopupId::StageStart)) return;
    PopupStageStart::OpenFor(GetHearts().isNight ? IngameType::Night : IngameState::CurrentType);
}

// ---- Hearts from others ----

void PopupHeartPocket::OnCreated() {
    helpers->Init(0, 0, {this, &PopupHeartPocket::FillGift});
}

void PopupHeartPocket::ShowState() {
    HeartPocket::ShowState();
    const size_t count = UserData::SavedHeartPocket::GetAllHeartPocket().size();
    gifts->SetActive(count > 0);
    helpers->SetCount(int(count));
}

void PopupHeartPocket::FillGift(ReuseScrollItem* cell, int index) {
    // The index refers to the list as it is now, so the count given in ShowState must match it.
    const auto* heart = UserData::SavedHeartPocket::GetAllHeartPocket()[size_t(index)];
    if (auto* row = cell->Get<PopupHeartPocketHelperUnit>()) row->Show(*heart);
}

void PopupHeartPocket::OnClicked_HeartRequest() {
    SoundManager::PlayButtonSound();
    // Cleared before closing, or CloseStep would open the stage start for a player who still has a
    // heart.
    isFromStageStart_ = false;
    OnClose();
}

void PopupHeartPocketHelperUnit::Show(const UserData::SavedHeartPocket& heart) {
    // The row keeps the id alone, so it does not depend on how long the heart's record lives.
    id_ = heart.id;
    labelHelper->SetText(heart.name);
    profile->SetProfileValues(0, 0, heart.accountId, -1, {});
    profile->SetClickable(false);
}

void PopupHeartPocketHelperUnit::OnClicked_ReceiveHeart() {
    SoundManager::PlayButtonSound();
    // Endless hearts are tested first, so they give their own message even at a full count. Unlike
    // a refill, a gift is welcome while some hearts are left.
    if (RewardManager::GetBuffRemainSec(FixedItemId::Heart) > 0)
        PopupScene::ShowToast(Say(HeartText::Refused));
    else if (RewardManager::IsHeartFull())
        PopupScene::ShowToast(Say(HeartText::Full));
    else
        UserData::SavedHeartPocket::ReceiveHeartFromPocket(id_);
}
