/*
 * Lets the player type a new name, checks it and stores it together with its payment. Each change
 * of the text passes through OnChange_Name, which holds it to the length limits and redraws;
 * ShowState then enables the buttons by the cleaned text. OnClicked_Change cleans and checks once
 * more, then tests forbidden words and gold. If gold is missing, the name waits in the static
 * wanted_ until SetupFor puts it back into the field.
 */
#include "scenes/profile/PopupNicknameChange.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/base/Regex.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/ShopManager.h"
#include "scenes/profile/Names.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Words.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/RefundRule.h"
#include "userdata/UserData.h"

DESCRIBED(PopupNicknameChange)

namespace {
// Both limits apply, since scripts differ in size: a Hangul syllable is 1 UTF-16 unit but 3 bytes
// in UTF-8, and most emoji are 2 units and 4 bytes.
bool IsTooLong(std::string_view name) {
    return Text::Utf16Length(name) > TableManager::GetConstInt(ConstKey::NicknameMaxLength) ||
           int(name.size()) > TableManager::GetConstInt(ConstKey::NicknameMaxBytes);
}
}

bool PopupNicknameChange::IsPaid() {
    return UserData::SavedBaseData::GetNameCount() > 0;
}

std::string PopupNicknameChange::Clean(std::string_view name) {
    const std::string pattern = TableManager::GetConstString(ConstKey::NicknameFirstPattern);
    // The table's pattern may contain {letters}, which becomes the Unicode classes for letters,
    // marks and numbers. What the pattern matches is removed. Trimming comes last because a
    // removal can bare a space: if "!" is unwanted, "! Fern" first becomes " Fern", then "Fern".
    const Regex unwanted(Text::Replace(pattern, "{letters}", "\\p{L}\\p{M}\\p{N}"));
    return std::string(Text::Trim(unwanted.ReplaceAll(name, "")));
}

bool PopupNicknameChange::IsValidNickname(std::string_view name) {
    static const Regex visible("[^\\s\\p{M}]"); // Marks need a letter to be seen.
    return visible.IsFoundIn(name) && !IsTooLong(name) &&
           Text::Utf16Length(name) >= TableManager::GetConstInt(ConstKey::NicknameMinLength) &&
           int(name.size()) >= TableManager::GetConstInt(ConstKey::NicknameMinBytes) && name != UserData::GetNickname();
}

void PopupNicknameChange::LocalizeTexts() {
    for (const auto& label : arrayLabelLocale) Texts::LocalizeLabel(label);
}

void PopupNicknameChange::SetupFor(int) {
    activeMoneys = IsPaid() ? std::vector{GoodsType::Gold} : std::vector<GoodsType>();
    PopupScene::RefreshMoneyBar();
    // The exchange empties wanted_, so a kept name is filled in only once.
    inputNickname->SetValue(std::exchange(wanted_, {}));
    inputNickname->SetFocus(true);
    PlayOpenTween();
}

void PopupNicknameChange::CloseStep(bool callBack) {
    // wanted_ is static and outlives the popup. Without this, a name given up by closing would be
    // in the field at the next opening.
    wanted_.clear();
    BasePopup::CloseStep(callBack);
}

void PopupNicknameChange::CleanUp() {
    accepted_.clear();
    wasTooLong_ = false;
    PopupScene::ReleaseToast();
}

void PopupNicknameChange::ShowState() {
    const bool isPaid = IsPaid();
    SetShown(buttonPaid, isPaid);
    SetShown(buttonFree, !isPaid);
    refundRule->SetVisible(isPaid);
    labelLimit->SetText(Say(ProfileText::NameLimit, TableManager::GetConstInt(ConstKey::NicknameMaxLength)));
    SetShown(labelLimit, wasTooLong_);
    // The hint about the limit takes the place of the text about the free change.
    SetShown(labelFreeDesc, !wasTooLong_ && !isPaid);
    // Judged after cleaning, as in OnClicked_Change, so that an enabled button and the check
    // behind it agree.
    const bool isValid = IsValidNickname(Clean(inputNickname->Value()));
    buttonFree->SetEnabled(isValid);
    buttonPaid->SetEnabled(isValid);
    const int price = TableManager::GetConstInt(ConstKey::NicknamePrice);
    Prices::Show(*labelPrices, price, RewardManager::HasEnoughItem(ItemType::Gold, price));
    Prices::ShowReady(*labelPrices, isValid);
}

void PopupNicknameChange::OnChange_Name() {
    const bool isTooLong = IsTooLong(inputNickname->Value());
    if (isTooLong)
        inputNickname->SetValue(accepted_); // Which comes here, too.
    else
        accepted_ = inputNickname->Value();
    // Must follow SetValue. The nested call that it causes sees a text of fitting length and sets
    // the flag to false; the outer call then sets it to true, and the limit is shown.
    wasTooLong_ = isTooLong;
    ShowNow();
}

void PopupNicknameChange::OnSubmit_Name() {
    inputNickname->SetValue(Clean(inputNickname->Value()));
    inputNickname->SetFocus(false);
}

void PopupNicknameChange::OnClicked_Change() {
    SoundManager::PlayButtonSound();
    const std::string name = Clean(inputNickname->Value());
    if (!IsValidNickname(name)) return;
    if (!Table::ForbiddenWordPart.IsAllowed(name)) {
        inputNickname->SetValue("");
        return PopupScene::ShowToast(Say(ProfileText::NameRefused));
    }
    const int price = PlayerCards::GetNicknameChangePrice();
    if (price > 0 && !RewardManager::HasEnoughItem(ItemType::Gold, price)) {
        // Kept before the shop popup opens, so that SetupFor can offer the name again.
        wanted_ = name;
        return ShopWays::OpenNotEnoughGoodsPopup(ShopTab::Gold, ShopEntryType::NickName, price, 0);
    }
    // Name and payment go into one transaction, so neither is meant to be stored alone. If it
    // fails, the popup stays open with the name still typed.
    const bool isStored = UserData::Transaction([&] {
        UserData::SetNickname(name);
        PlayerCards::PayNicknameChange();
    });
    if (isStored) OnClose();
}
