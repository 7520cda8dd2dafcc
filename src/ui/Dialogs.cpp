/*
 * Fills and runs the small dialogs: paying a cost, showing a reward, leaving the game, waiting,
 * and explaining permissions. Three of them get their content through Setup, which ends by playing
 * the opening tween; the other two need none and play it from Open. The cost and reward dialogs
 * keep the caller's callback in confirm_ and empty it when the player confirms, so one Setup leads
 * to at most one call.
 */
#include "ui/Dialogs.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardManager.h"
#include "tables/BuiltInLocale.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Icons.h"
#include "ui/Prices.h"
#include "userdata/RewardInfo.h"
#include "util/AssetManager.h"
#include "util/LocalPrefs.h"

DESCRIBED(PopupNotifyCost)
DESCRIBED(PopupNotifyReward)
DESCRIBED(PopupGameExit)
DESCRIBED(PopupConnecting)
DESCRIBED(PopupAuthority)

// ---- Costs ----

void PopupNotifyCost::Setup(int cost, std::string_view messageKey, int itemId, std::string_view titleKey,
                            const Action& confirm, const std::vector<FormatValue>& args) {
    // Only stored here; ShowState writes the amount and its colouring into the label.
    cost_ = cost;
    confirm_ = confirm;
    Texts::SetLocaleText(labelTitle, titleKey);
    labelMsg->SetText(Text::FormatList(TableManager::GetLocaleText(messageKey), args));
    // The Item table is asked first, so an id found there shows that item's icon. Only an id
    // without a row is read as a GoodsType.
    if (const Table::tb_Item* item = Table::Item.TryGetItemById(itemId)) {
        // If the atlas can't be loaded, the sprite keeps its present one and only the name
        // changes.
        if (const auto atlas = AssetManager::LoadAtlas(item->Atlas)) spriteMoney->SetAtlas(atlas);
        spriteMoney->SetSpriteName(item->Icon);
    } else
        spriteMoney->SetSpriteName(AssetPathUtil::GetCurrencyIconName(GoodsType(itemId)));
    PlayOpenTween();
}

void PopupNotifyCost::ShowState() {
    Prices::Show(*labelCost, cost_, RewardManager::GetGold() >= cost_);
}

void PopupNotifyCost::LocalizeTexts() {
    Texts::LocalizeLabel(labelCancel);
}

void PopupNotifyCost::OnClicked_Confirm() {
    std::exchange(confirm_, {})(); // Cleared first: a second tap must not pay again.
    OnClose();
}

// ---- Rewards ----

void PopupNotifyReward::Setup(const RewardInfo& reward, std::string_view descriptionKey, std::string_view titleKey,
                              const Action& confirm) {
    confirm_ = confirm;
    Icons::ShowReward(reward.type, reward.id, spriteRewardIcon);
    labelRewardCount->SetText(fmt::format("×{}", reward.count));
    Texts::SetLocaleText(labelTitle, titleKey);
    Texts::SetLocaleText(labelDesc, descriptionKey);
    PlayOpenTween();
}

void PopupNotifyReward::LocalizeTexts() {
    Texts::LocalizeLabel(labelConfirm);
}

void PopupNotifyReward::OnClicked_Confirm() {
    // Moved into a local because the dialog closes before the callback runs, and CleanUp empties
    // confirm_. A second tap finds the member already empty.
    const Action confirm = std::exchange(confirm_, {});
    SoundManager::PlayButtonSound();
    OnClose();
    confirm();
}

// ---- Leaving the game ----

void PopupGameExit::LocalizeTexts() {
    for (Label* label : {labelHeader, labelBody, labelOkay, labelCancel}) Texts::LocalizeLabel(label);
}

void PopupGameExit::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    // There is no Setup to start the tween, so Open does it, after the base class has opened the
    // popup.
    PlayOpenTween();
}

void PopupGameExit::OnClicked_Close() {
    SoundManager::PlayButtonSound();
    OnClose();
}

void PopupGameExit::OnClicked_Exit() {
    Log::Debug("the player leaves the game");
    Application::Quit();
}

// ---- Waiting ----

void PopupConnecting::LocalizeTexts() {
    Texts::LocalizeLabel(labelWait);
}

void PopupConnecting::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    // The animation is optional; without it the dialog still opens and shows its text.
    if (thisAnimation) thisAnimation->Play();
    PlayOpenTween();
}

// ---- Permissions: in Korean, whatever the player's language ----

void PopupAuthority::Setup() {
    // Takes the text from the built-in locale with a fixed language instead of going through
    // Texts. A label that is not there is skipped.
    const auto show = [](Label* label, std::string_view key) {
        if (label) label->SetText(Table::GetBuiltInLocale().GetTextByLanguage(key, LanguageType::Korean));
    };
    // This class does not override LocalizeTexts, so its labels are filled here.
    show(labelPermissionTitle, BuiltInKey::PermissionTitle);
    show(labelPermissionDesc0, BuiltInKey::PermissionAbout);
    show(labelPermissionDesc1, BuiltInKey::PermissionNotices);
    show(labelPermissionDesc2, BuiltInKey::PermissionChange);
    show(labelPermissionConfirm, BuiltInKey::Okay);
    PlayOpenTween();
}

void PopupAuthority::OnClicked_ConfirmPermission() {
    // Stored before closing, so that whatever runs on closing already finds the answer.
    LocalPrefs::SetPermissionConfirmed(true);
    OnClose();
}
