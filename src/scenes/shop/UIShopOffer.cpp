/*
 * Fills the shared parts of an offer card from one product row and starts the purchase when its
 * button is pressed. Show keeps the row and the action, then writes price, limit, tags, button and
 * clock from the row, the purchase record and the sale data. Nothing is cached between calls, so a
 * repeated Show brings the card up to date. The private steps use row_ unchecked and may only run
 * after Show was given a row. Ownership comes first in tag, button and clock alike.
 */
#include "scenes/shop/UIShopOffer.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/ShopPurchases.h"
#include "tables/Pass.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/UITimer.h"
#include "userdata/Records.h"
#include "util/TimeStamp.h"

DESCRIBED(UIShopOffer)

namespace {
using UserData::SavedShopBuyRecord;

// The player has it already and needs no second one.
bool IsOwned(const Table::tb_Shop& row) {
    // Only profiles and characters count as owned. Anything else can be bought again as far as its
    // limit allows.
    const bool isOnlyOne = row.DataGroupType == DataGroupType::Profile || row.DataGroupType == DataGroupType::Character;
    return isOnlyOne && RewardManager::HasReward(row.DataGroupType, row.TargetId, 1);
}

// Tells "over" from "bought" on a card that can't be bought; it doesn't decide whether it can.
bool HasEnded(const Table::tb_Shop& row) {
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row.Id);
    // A window was opened but nothing was bought in it, so the end of that window decides and the
    // sale data is not asked.
    if (record && record->clientCount == 0 && record->endTime != 0)
        return record->GetWindowEnd(row) <= TimeStamp::GetServerNow();
    // Products without a limit type have no sale to end, and an end time of 0 means no end. The
    // very second of the end already counts as over.
    const auto sale = row.LimitType == SellLimitType::None ? std::nullopt : ShopManager::TryGetSaleInfo(row.Id);
    return sale && sale->saleEndTime != 0 && int64_t(sale->saleEndTime) <= TimeStamp::GetServerNow();
}

// The tags have pictures of these names.
std::string_view TagOf(const Table::tb_Shop& row) {
    if (IsOwned(row)) return {};
    // A running bonus event beats the tag of the sale. ShowTags compares with this very word, so
    // both must change together.
    if (Shop::IsBonusEventOpen() && Shop::GetBonusEventGroup() == int(row.ShopCategoryType)) return "Bonus";
    const auto sale = ShopManager::TryGetSaleInfo(row.Id);
    if (!sale || row.ShopCategoryType == ShopCategoryType::Eventshop) return {};
    switch (sale->tagTypeA) {
    case GoodsTagTypeA::Bestvalue: return "Best";
    case GoodsTagTypeA::Free: return "Free";
    case GoodsTagTypeA::Bigsale: return "BigSale";
    case GoodsTagTypeA::Sale: return "Sale";
    case GoodsTagTypeA::Hot: return "Hot";
    case GoodsTagTypeA::New: return "New";
    case GoodsTagTypeA::Value: return "Value";
    default: return {};
    }
}
}

void UIShopOffer::Show(const Table::tb_Shop* row, const Action& bought) {
    row_ = row;
    bought_ = bought;
    // An empty row leaves the widgets as they were, and OnClicked_Buy then does nothing.
    if (!row) return;
    // A pass is named after its entry in the pass table. If its group isn't found there, the
    // product's own title is used.
    const auto* pass =
        row->ShopCategoryType == ShopCategoryType::Pass ? Table::Pass.TryGetPassByGroup(row->Group) : nullptr;
    if (labelName) labelName->SetText(Say(pass ? pass->Title : row->TitleLocale));
    ShowPrice();
    ShowLimit();
    ShowTags();
    ShowButton();
    ShowTime();
}

void UIShopOffer::ShowPrice() {
    const bool isCash = row_->ShopGoodsType == ShopGoodsType::Cash;
    const bool isPass = row_->ShopCategoryType == ShopCategoryType::Pass;
    buttonBuy->normalSprite = fmt::format("Ui/ButtonM_{}", buyHue);
    buttonBuy->pressedSprite = buttonBuy->normalSprite + "_Pressed";
    buttonBuy->OnShown();
    // Only a price in goods is shown as a number here. Free products, cash and passes get words
    // below.
    if (row_->Price != 0 && !isCash && !isPass) return ShowPrice(*row_, *labelPrice, *spriteCurrency);
    // Written as an affordable price first, so that a reused card doesn't keep the look of one
    // that was out of reach. The 0 is then replaced by the words.
    Prices::Show(*labelPrice, 0, true);
    // A price of 0 is tested first, so a free pass says that it is free.
    labelPrice->SetText(Say(row_->Price == 0 ? ShopText::Free : isPass ? ShopText::PassPrice : ShopText::Cash));
    if (IsInPopup()) labelPrice->SetEdge(Label::Edge{Color::FromRgb(0x9d4413), 0.17f});
    // A pass with a price in goods still shows its currency beside the words; free and cash
    // products show none.
    const bool hasCurrency = row_->Price != 0 && !isCash;
    spriteCurrency->GetObject()->SetActive(hasCurrency);
    if (hasCurrency) Icons::ShowCurrency(row_->ShopGoodsType, spriteCurrency);
}

void UIShopOffer::ShowPrice(const Table::tb_Shop& row, Label& price, SpriteWidget& currency) {
    // Having exactly the price is enough: 100 held for a price of 100 is affordable.
    Prices::Show(price, row.Price, RewardManager::GetGoodsCount(row.ShopGoodsType) >= row.Price);
    // The card may have shown a free product before, which hid the currency.
    currency.GetObject()->SetActive(true);
    Icons::ShowCurrency(row.ShopGoodsType, &currency);
}

void UIShopOffer::ShowLimit() {
    if (!labelLimit) return;
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row_->Id);
    const int bought = record ? record->clientCount : 0;
    const auto* event = // Popups also say for how many days it is sold.
        IsInPopup() && row_->LimitType == SellLimitType::Period ? Shop::GetPeriodEvent(row_->Id) : nullptr;
    std::string text;
    // A daily product gets a fixed text without counts, even if it has a limit count. Without
    // either limit the text stays empty and the label is hidden.
    if (row_->LimitType == SellLimitType::Daily)
        text = Say(ShopText::DailyLimit);
    else if (row_->LimitCount > 0)
        text = event ? Say(ShopText::PeriodLimit, int(event->EndTime - event->StartTime) / TimeStamp::SecondsPerDay,
                           bought, row_->LimitCount)
                     : Say(ShopText::Limit, bought, row_->LimitCount);
    labelLimit->SetText(text);
    labelLimit->GetObject()->SetActive(!text.empty());
}

void UIShopOffer::ShowTag(const Table::tb_Shop& row, SpriteWidget& sprite, Label& words) {
    const std::string_view tag = TagOf(row);
    sprite.GetObject()->SetActive(!tag.empty());
    if (tag.empty()) return;
    sprite.SetSpriteName(fmt::format("Marks/Tag_{}", tag));
    // The tag serves twice: as it stands in the picture's name, and in capitals in the text key,
    // so "BigSale" looks for a key ending in BIGSALE.
    words.SetText(Say(std::string(ShopText::Tag) + Text::ToUpper(tag)));
    if (tag == "Value") Shop::SetValueRateText(row, &words);
    constexpr int edges = 58; // Room for the sign and the end of the pennant.
    // Measured last, because the value rate above can replace the words. Words 80 wide make a tag
    // of 138.
    sprite.SetWidth(int(words.PrintedSize().x) + edges);
}

void UIShopOffer::ShowTags() {
    // A card with spriteTag needs labelTag as well, since both are passed on as references.
    if (spriteTag) ShowTag(*row_, *spriteTag, *labelTag);
    if (objLimited) objLimited->SetActive(row_->TagTypeB == GoodsTagTypeB::Limited && !IsOwned(*row_));
    if (objDiscount) objDiscount->SetActive(row_->DiscountRate > 0);
    if (labelDiscount && row_->DiscountRate > 0) Shop::SetDiscountRateText(*row_, labelDiscount);

    const bool hasEvent = TagOf(*row_) == "Bonus";
    // The event's bonus takes the place of the usual one and isn't added to it. For an owned
    // product TagOf is empty, so the usual amount is shown.
    const int bonus = hasEvent ? row_->GetEventBonusCount() : row_->BonusAmount;
    if (objBonus) objBonus->SetActive(bonus > 0);
    if (labelBonus && bonus > 0) labelBonus->SetText(Say(ShopText::Bonus, bonus));
}

void UIShopOffer::ShowButton() {
    const bool isOwned = IsOwned(*row_);
    const bool canBuy = !isOwned && SavedShopBuyRecord::CanBuy(*row_);
    // The button and the sold sign always exclude each other. On the sign, owned goes before over,
    // and over before bought.
    buttonBuy->GetObject()->SetActive(canBuy);
    objSold->SetActive(!canBuy);
    if (!canBuy)
        labelSold->SetText(Say(isOwned ? ShopText::Owned : HasEnded(*row_) ? ShopText::Over : ShopText::Bought));
}

// ---- Until when ----

int64_t UIShopOffer::GetEnd() const {
    if (IsOwned(*row_)) return 0;
    // The order matters: a daily limit ends with the day, a period or a pass with its sale, and
    // only then do the cool-down and the player's own window count.
    if (row_->LimitType == SellLimitType::Daily) return TimeStamp::GetTomorrowStart();
    if (row_->LimitType == SellLimitType::Period || row_->ShopCategoryType == ShopCategoryType::Pass) {
        const auto sale = ShopManager::TryGetSaleInfo(row_->Id);
        return sale ? sale->saleEndTime : 0;
    }
    if (Shop::IsGoodsInCoolTime(*row_, TimeStamp::GetServerNow())) return Shop::GetCoolTimeEnd(*row_);
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row_->Id);
    return record && record->endTime > 0 ? record->GetWindowEnd(*row_) : 0;
}

void UIShopOffer::ShowTime() {
    if (!timer) return;
    const int64_t end = GetEnd();
    const int now = TimeStamp::GetServerNow();
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row_->Id);
    const bool wasOpen = record && (row_->Alltime || record->GetWindowEnd(*row_) < now);
    // The window and the cool-down are both past, so the offer can open anew and an old end would
    // mislead. With a window that ended at 500, a cool-down until 550 and now at 600, the clock is
    // hidden.
    const bool canComeBack = end <= now && wasOpen && Shop::GetCoolTimeEnd(*row_) < now; // Until then it says "Over".
    // In a popup that counts down to the same moment the clock would be a double, so it is hidden
    // there.
    timer->GetObject()->SetActive(end != 0 && end != shownEnd && !canComeBack);
    timer->StartTimer(unsigned(end));
}

// ---- The button ----

void UIShopOffer::OnClicked_Buy() {
    if (!row_) return;
    SoundManager::PlayButtonSound();
    // A pass isn't bought from the card: its own popups take over and receive the action. They get
    // the group of the saved pass, not that of the row, and without a saved pass nothing opens.
    if (row_->DataGroupType == DataGroupType::Pass) {
        if (!Passes::GetSaved()) return;
        const int group = Passes::GetSavedGroup();
        return Passes::IsEndedUnrewarded() ? PassPopups::OpenUnavailable(group, bought_)
                                           : PassPopups::OpenSalesPitch(group, bought_);
    }
    if (!SavedShopBuyRecord::CanBuy(*row_)) { // Sold out since the card was filled.
        PopupScene::OpenNotify(ShopText::SoldOut, ShopText::SoldOutTitle);
        return;
    }
    ShopPurchases::BuyProduct(row_, bought_);
}
