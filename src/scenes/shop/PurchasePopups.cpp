/*
 * Asks before a purchase, gives thanks after it, helps when gold is missing and lists the chances
 * of chests and charms. The set-up methods keep the row and the actions and then open the popup;
 * ShowState fills the widgets from what was kept. Question and thanks share UIShopPicture and the
 * helpers below, which tell friends, costumes, passes, chests and plain packages apart, so words
 * and pictures follow the same distinctions. Buttons that lead on take the kept action out, close
 * the popup and call the action last.
 */
#include "scenes/shop/PurchasePopups.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/shop/ShopRules.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/shop/UIShopOffer.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/ShopSuggest.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "ui/UISlotItemTooltip.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"
#include "util/TimeStamp.h"
#include <numeric>

DESCRIBED(UIShopPicture)
DESCRIBED(PopupPurchaseConfirm)
DESCRIBED(PopupPurchaseComplete)
DESCRIBED(PopupNotEnoughGoods)
DESCRIBED(PopupNotifyShop)

namespace {
// An open event isn't enough, its group must be the row's category too: an event for gold adds
// nothing to diamonds.
bool HasBonusNow(const Table::tb_Shop& row) {
    return Shop::IsBonusEventOpen() && Shop::GetBonusEventGroup() == int(row.ShopCategoryType);
}

bool IsFriend(const Table::tb_Shop& row) { // False for the costume of a friend.
    // Friends and costumes share the type Character; the base row is what tells a friend.
    const auto* shown = row.DataGroupType == DataGroupType::Character
                            ? Table::Character.TryGetActiveCharacterById(row.TargetId)
                            : nullptr;
    return shown && shown->IsBase();
}

// The costume of a friend who is still to come is sold all the same.
const Table::tb_Character* FindAbsentFriend(const Table::tb_Shop& row) {
    const auto* costume = row.DataGroupType == DataGroupType::Character
                              ? Table::Character.TryGetActiveCharacterById(row.TargetId)
                              : nullptr;
    // Null also when the friend is already owned. ReferenceId leads from the costume to the friend
    // it belongs to.
    if (!costume || UserData::SavedCharacter::IsOwned(costume->ReferenceId)) return nullptr;
    return Table::Character.TryGetActiveCharacterById(costume->ReferenceId);
}

bool IsProduct(const Table::tb_Shop& row, const RewardInfo& line) { // False for what was in a package.
    // The count is left out on purpose of the comparison, so a product that came with a bonus is
    // still recognised.
    return line.type == row.DataGroupType && line.id == row.TargetId;
}

std::string NameOf(const Table::tb_Shop& row) {
    // A pass is named by its own table, found through the row's group. If no pass is found there,
    // the row's title is used as for other goods.
    const auto* pass =
        row.ShopCategoryType == ShopCategoryType::Pass ? Table::Pass.TryGetPassByGroup(row.Group) : nullptr;
    return SayInOneLine(pass ? pass->Title : row.TitleLocale);
}

// Null when the player gets everything that is in it.
const Table::PackageGroup* FindChest(const Table::tb_Shop& row) {
    // The group is looked up by number alone, so the type is checked as well: a row of another
    // type could carry the same number. A PickCount of 0 means that nothing is drawn and
    // everything is given.
    const auto* group = Table::ItemPackage.TryGetPackageGroupById(row.TargetId);
    return group && group->PickCount > 0 && Rewards::IsPackageItem(row.DataGroupType, row.TargetId) ? group : nullptr;
}

RewardLines ContentsOf(const Table::tb_Shop& row) {
    // Empty for goods that aren't packages, and also when a package can't be expanded.
    // ShowContents then hides its slots.
    if (!Rewards::IsPackageItem(row.DataGroupType, row.TargetId)) return {};
    return Rewards::ExpandPackageLines(row.DataGroupType, row.TargetId, row.TargetCount, MorvLogType::None)
        .value_or(RewardLines());
}

std::string DescribeOffer(const Table::tb_Shop& row) {
    const std::string name = NameOf(row);
    // Must come before the test for Character, which a friend's row passes as well and would be
    // described as a costume.
    if (IsFriend(row)) return Say(ShopText::ConfirmFriend, name);
    if (row.DataGroupType == DataGroupType::Character) {
        const auto* absent = FindAbsentFriend(row);
        return absent ? Say(ShopText::ConfirmCostumeAlone, name, Say(absent->Locale))
                      : Say(ShopText::ConfirmCostume, name);
    }
    if (const auto* chest = FindChest(row))
        return Say(ShopText::Confirm, name) + "\n" + Say(ShopText::Draws, chest->PickCount);
    // The cards of small things have no room to say what they are.
    const bool isExplained = row.ShopCategoryType == ShopCategoryType::Item && !row.InfoLocale.empty();
    return Say(ShopText::Confirm, name) + (isExplained ? "\n" + Say(row.InfoLocale) : "");
}
}

// ---- Pictures ----

void UIShopPicture::ShowOnly(const SceneObject* part) {
    // Also clears the count, so nothing of the previous product remains. Callers therefore switch
    // the part on first and write the count or show the second picture afterwards.
    for (SceneObject* each :
         {sprite->GetObject(), spriteMore->GetObject(), character->GetObject(), profile->GetObject()})
        each->SetActive(each == part);
    labelCount->SetText("");
}

void UIShopPicture::Show(const Table::tb_Shop& row) {
    const auto* skin = row.DataGroupType == DataGroupType::Character
                           ? Table::Character.TryGetActiveCharacterById(row.TargetId)
                           : nullptr;
    if (skin) {
        ShowOnly(character->GetObject());
        return character->SetCharacterWithoutPreview(*skin);
    }
    if (row.DataGroupType == DataGroupType::Profile) {
        ShowOnly(profile->GetObject());
        return profile->SetProfileItem(row.TargetId, {});
    }
    ShowOnly(sprite->GetObject());
    Icons::Show(sprite, row.ConfirmImgAtlas, row.ConfirmImg);
    // Packages and passes get no number: the slots tell what is in a package, and a pass has no
    // amount.
    if (Rewards::IsPackageItem(row.DataGroupType, row.TargetId) || row.DataGroupType == DataGroupType::Pass) return;
    // The bonus is added to the number shown: 500 with a bonus of 100 reads as 600, and the second
    // picture appears beside the first. Without an event for this category the bonus is 0 and the
    // second picture stays hidden.
    const int bonus = HasBonusNow(row) ? row.GetEventBonusCount() : 0;
    spriteMore->GetObject()->SetActive(bonus > 0);
    Icons::Show(spriteMore, row.ConfirmImgAtlas, row.ConfirmImg);
    labelCount->SetText(
        ShopPackageDisplay::DisplayRewardInfo{row.DataGroupType, row.TargetId, row.TargetCount + bonus}.GetCountText());
}

void UIShopPicture::ShowLine(const Table::tb_Shop& row, const RewardInfo& line) {
    ShowOnly(sprite->GetObject());
    // The product itself has a picture of its own in the shop row. A gift out of a package has
    // none there and uses its reward icon.
    if (IsProduct(row, line))
        Icons::Show(sprite, row.ConfirmImgAtlas, row.ConfirmImg);
    else
        Icons::ShowReward(line.type, line.id, sprite);
    // A character isn't counted; ShowOnly has already emptied the label.
    if (line.type != DataGroupType::Character)
        labelCount->SetText(ShopPackageDisplay::DisplayRewardInfo{line.type, line.id, line.count}.GetCountText());
}

void UIShopPicture::ShowContents(const RewardLines& lines, Camera* camera) {
    // The picture sits at 44 when it is alone and at 84 when there are slots to show.
    GetObject()->SetLocalPosition({0, lines.empty() ? 44.f : 84.f, 0});
    // Runs over the slots and not the lines: with six slots, two lines hide the last four, and of
    // eight lines the first six are shown.
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < lines.size());
        if (i < lines.size())
            slots[i]->SetItemWithTooltip(lines[i].type, lines[i].id, lines[i].count, TooltipArrow::DownLeft, camera);
    }
    // Must follow the loop, as the layout depends on which slots are active.
    gridSlots->RepositionNow();
}

// ---- The question ----

void PopupPurchaseConfirm::SetupProduct(const Table::tb_Shop* row, const Action& confirm) {
    row_ = row;
    confirm_ = confirm;
    if (!row) return OnClose();
    // Remembered from the moment of asking, so OnClicked_Buy can tell whether a promised bonus has
    // ended since.
    hasBonus_ = HasBonusNow(*row);
    PlayOpenTween();
}

void PopupPurchaseConfirm::ShowState() {
    // The sale may have ended by the time the question is shown. Closing goes through
    // OnClicked_Close so that a pending costume is dropped too.
    if (!Shop::IsGoodsOnSale(*row_, TimeStamp::GetServerNow())) {
        OnClicked_Close();
        PopupScene::OpenNotice(NoticeId::ProductNotOnSale);
        return;
    }
    picture->Show(*row_);
    picture->ShowContents(ContentsOf(*row_), GetParentCamera());
    labelPurchaseDesc->SetText(DescribeOffer(*row_));
    UIShopOffer::ShowPrice(*row_, *labelPrice, *spritePriceIcon);
    objBonusBanner->SetActive(HasBonusNow(*row_));
}

void PopupPurchaseConfirm::OnClicked_Buy() {
    SoundManager::PlayButtonSound();
    // Moved into a local before closing: the call at the end doesn't depend on the popup's
    // members, and a second click finds no action to repeat.
    const Action confirm = std::exchange(confirm_, {});
    // A player who was shown a bonus must not pay after it has ended, so a notice replaces the
    // purchase. A bonus that begins while the question is open stops nothing.
    const bool hasBonusEnded = hasBonus_ && !Shop::IsBonusEventOpen();
    OnClose();
    if (hasBonusEnded)
        PopupScene::OpenNotice(NoticeId::PurchaseImpossible);
    else
        confirm();
}

void PopupPurchaseConfirm::OnClicked_Close() {
    // In the character scene a costume may be waiting for this answer. Declining forgets it, while
    // OnClicked_Buy leaves it in place for the purchase.
    if (SceneLoadingManager::IsSceneShown(SceneType::Character)) ShopPurchases::ClearPendingSkinProduct();
    OnClose();
}

void PopupPurchaseConfirm::OnBackKey() {
    // The back key closes through BasePopup and not through OnClicked_Close, so the pending
    // costume has to be dropped here as well.
    if (SceneLoadingManager::IsSceneShown(SceneType::Character)) ShopPurchases::ClearPendingSkinProduct();
    BasePopup::OnBackKey();
}

// ---- The thanks ----

void PopupPurchaseComplete::Setup(const Table::tb_Shop* row, const RewardLines& lines) {
    row_ = row;
    lines_ = lines;
    // With no row or nothing received it closes before the sound and the confetti. ShowState
    // relies on this when it takes the first line.
    if (!row || lines.empty()) return OnClose();
    SoundManager::PlaySound(ShopSound::Purchase);
    PlayOpenTween();
    FxManager::PlayFx(ShopFx::Joy, {.parent = picture->GetObject(), .layer = SortingLayer::UIFx});
}

void PopupPurchaseComplete::ShowState() {
    const RewardInfo& first = lines_.front();
    // One line is shown as the thing itself: a chest that gave one gift shows and names that gift.
    // A package that gave three keeps its own picture and name, with the three in the slots.
    const bool isAlone = lines_.size() == 1;
    isAlone ? picture->ShowLine(*row_, first) : picture->Show(*row_);
    picture->ShowContents(isAlone ? RewardLines() : lines_, GetParentCamera());
    const std::string name = isAlone && !IsProduct(*row_, first)
                                 ? SayInOneLine(RewardTexts::GetNameKey(first.type, first.id))
                                 : NameOf(*row_);
    labelPurchaseDesc->SetText(Say(IsFriend(*row_) ? ShopText::ThanksForFriend : ShopText::ThanksFor, name));
}

void PopupPurchaseComplete::OnClicked_Confirm() {
    SoundManager::PlayButtonSound();
    OnClose();
}

// ---- What is missing ----

void PopupNotEnoughGoods::Setup(int price, const Action& goToShop, const Action& bought) {
    price_ = price;
    goToShop_ = goToShop;
    bought_ = bought;
    PlayOpenTween();
}

void PopupNotEnoughGoods::ShowState() {
    // At a price of 20'000 and 17'500 in gold, 2'500 are missing. The gold is read anew here, so
    // the popup closes if the player has enough by now.
    const int missing = price_ - RewardManager::GetGold();
    if (missing <= 0) return OnClose();
    const bool hasEvent = Shop::IsBonusEventOpen() && Shop::GetBonusEventGroup() == int(ShopCategoryType::Gold);
    // During an event for gold the event's banner takes the place of a suggestion, so the two are
    // never shown together.
    const auto* suggest = hasEvent ? nullptr : Shop::FindNotEnoughGoodsSuggest(ShopGoodsType::Gold, missing);
    suggested_ = suggest ? Table::Shop.TryGetShopById(suggest->ShopId) : nullptr;
    // A suggestion has to have sale information and pass the purchase check. Failing either, it is
    // dropped and the popup falls back to the plain message.
    if (suggested_ && !ShopManager::TryGetSaleInfo(suggested_->Id)) suggested_ = nullptr;
    if (suggested_ && !Shop::CanBuyProduct(*suggested_, PurchaseCheck::Buy)) suggested_ = nullptr;
    const bool isAlone = !hasEvent && !suggested_;
    labelDesc->SetText(Say(ShopText::NoGold, missing) + (isAlone ? "\n" + Say(ShopText::GoldComes) : ""));
    labelDesc->GetObject()->SetLocalPosition({0, isAlone ? 20.f : 112.f, 0});
    objHotdeal->SetActive(hasEvent);
    objBanner->SetActive(suggested_ != nullptr);
    // From here on suggest can't be null either, since suggested_ is found through it.
    if (!suggested_) return;
    Icons::Show(spriteBanner, suggested_->ThumbnailAtlas, suggested_->Thumbnail);
    labelBannerTitle->SetText(Say(suggest->TitleLocale, UserData::GetNickname()));
    labelBannerDesc->SetText(Say(suggest->DescLocale));
    UIShopOffer::ShowPrice(*suggested_, *labelBannerPrice, *spriteBannerCurrency);
}

void PopupNotEnoughGoods::OnClicked_Okay() {
    SoundManager::PlayButtonSound();
    // Kept in a local so that the shop opens after this popup has closed.
    const Action goToShop = std::exchange(goToShop_, {});
    OnClose();
    goToShop();
}

void PopupNotEnoughGoods::OnClicked_Cancel() {
    SoundManager::PlayButtonSound();
    OnClose();
}

void PopupNotEnoughGoods::OnClicked_Purchase() { // Cancelling returns here.
    SoundManager::PlayButtonSound();
    // The popup stays open during the purchase. Once the purchase calls back, it closes first and
    // then tells whoever was short of gold, so the interrupted action can go on.
    ShopPurchases::BuyProduct(suggested_, {this, [this] {
                                               const Action bought = std::exchange(bought_, {});
                                               OnClose();
                                               bought();
                                           }});
}

// ---- Chances ----

namespace {
std::string DescribeChances(const Table::PackageGroup& chest) {
    // Rates are weights and needn't add up to 100: 1, 1 and 2 become 25, 25 and 50 percent. RowIds
    // and Rates belong together by index.
    const float all = std::accumulate(chest.Rates.begin(), chest.Rates.end(), 0.0f);
    std::vector<std::string> chances;
    for (size_t i = 0; i < chest.RowIds.size(); ++i) {
        const auto* gift = Table::ItemPackage.TryGetItemPackageById(chest.RowIds[i]);
        chances.push_back(Say(ShopText::Chance, Say(RewardTexts::GetNameKey(gift->DataGroupType, gift->ItemId)),
                              Maths::Round(100 * chest.Rates[i] / all)));
    }
    // The space before the dot doesn't break, so a new line starts with a name and not with the
    // dot.
    return fmt::to_string(fmt::join(chances, "\u00a0· "));
}

// A surprise charm of one grade may be that of any of its friends.
std::string DescribeCharm(const Table::tb_Item& charm) {
    // Reckoned in millionths and cut, not rounded: six friends get 166'666 each, which reads as
    // 16.6666, so the sum never exceeds 100.
    constexpr int whole = 1'000'000, onePercent = 10'000;
    const auto weights = Parsing::ParseIntArray(charm.SpecialInfo);
    // The place of the first weight above zero gives the grade, counted from 1: "0,0,5" means
    // grade 3. Later weights play no part.
    const auto grade = std::ranges::find_if(weights, [](int weight) { return weight > 0; }) - weights.begin() + 1;
    const auto friends = Table::Character.GetBaseCharacterIdsByGrade(int(grade));
    std::vector<std::string> chances;
    // The division happens inside the loop, so a grade without friends gives an empty text and no
    // division by zero.
    for (const int id : friends)
        chances.push_back(Say(ShopText::Chance, Say(Table::Character.TryGetActiveCharacterById(id)->Locale),
                              Text::Format("{0:0.####}", double(whole / int(friends.size())) / onePercent)));
    return fmt::to_string(fmt::join(chances, "\u00a0· "));
}
}

void PopupNotifyShop::Show() {
    std::string text = Say(ShopText::Odds) + "\n\n" + Say(ShopText::OddsOfChests);
    // Rows that aren't active in the shop are passed over, and so are packages that give all they
    // hold, as FindChest returns null for them.
    for (const auto& [id, row] : Table::Shop.GetRows())
        if (const auto* chest = row.IsActiveInShop ? FindChest(row) : nullptr)
            text += "\n\n" + Say(row.TitleLocale) + "\n" + DescribeChances(*chest);
    // Charms are taken from the item table whether or not the shop sells them.
    for (const auto& [id, item] : Table::Item.GetRows())
        if (item.Type == ItemType::GradeRandomCharacterpart)
            text += "\n\n" + Say(item.Locale) + "\n" + DescribeCharm(item);
    SetupText(ShopText::OddsTitle, text);
}
