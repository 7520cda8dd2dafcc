#include "ui/UIMoney.h"
#include "core/GameManager.h"
#include "core/ShopDoor.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/shop/ShopManager.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/UIHeartInfo.h"
#include "ui/UIStarAdventureInfo.h"
#include "util/PopupId.h"

DESCRIBED(UIMoney)

namespace {
constexpr GoodsType Counted[] = {GoodsType::Gold,     GoodsType::Diamond,     GoodsType::SummonTicket,
                                 GoodsType::PassCoin, GoodsType::TowerTicket, GoodsType::OccupyHeart};

std::string TextOf(GoodsType goods) {
    const auto ofMaximum = [](int count, std::string_view maximum) {
        return fmt::format("{}/{}", count, TableManager::GetConstInt(maximum));
    };
    using namespace RewardManager;
    switch (goods) {
    case GoodsType::Gold: return RewardTexts::FormatGoodsCount(ItemType::Gold, GetGold());
    case GoodsType::Diamond: return RewardTexts::FormatGoodsCount(ItemType::Diamond, GetDiamond());
    case GoodsType::SummonTicket: return RewardTexts::FormatGoodsCount(ItemType::Skinpart, GetSkinPartCount());
    case GoodsType::PassCoin: return RewardTexts::FormatGoodsCount(ItemType::Passcoin, GetPassCoin());
    case GoodsType::TowerTicket: return ofMaximum(GetTowerTicketTotal(), ConstKey::TowerTicketRefillMax);
    case GoodsType::OccupyHeart: return ofMaximum(GetOheartTotal(), ConstKey::OccupyHeartRefillMax);
    default: return {};
    }
}
}

// ---- The slots ----

SceneObject* UIMoney::Slot::Object() const {
    return value ? value->GetObject()->Parent() : nullptr;
}

UIMoney::Slot UIMoney::SlotOf(GoodsType goods) const {
    switch (goods) {
    case GoodsType::Gold: return {labelGold, objGoldAdd};
    case GoodsType::Diamond: return {labelDiamond, objDiamondAdd};
    case GoodsType::SummonTicket: return {labelSummonTicket, objSummonTicketAdd};
    case GoodsType::PassCoin: return {labelPassCoin, objPassCoin};
    case GoodsType::TowerTicket: return {labelTowerTicket, objTowerTicket};
    case GoodsType::OccupyHeart: return {labelOccupyHeart, objOccupyHeart};
    default: return {};
    }
}

void UIMoney::ResetForScene(SceneType scene) {
    scene_ = scene;
    shown_.clear();
    for (GoodsType goods : Counted) SetShown(SlotOf(goods).Object(), false);
    SetShown(uiHeart, false);
    SetShown(uiStarAdventure, false);
    if (!grid) return;
    Tween* pulse = grid->Get<TweenScale>();
    const bool isPulsing = pulse && pulse->IsEnabled();
    if (pulse) {
        pulse->ResetToStart();
        pulse->SetEnabled(false);
    }
    grid->GetObject()->SetLocalScale({1, 1, 1});
    if (isPulsing) std::exchange(pulse->onFinished, {})(); // Other code waits for its end.
}

bool UIMoney::ShowSlot(GoodsType goods, bool withPlus) {
    const Slot slot = SlotOf(goods);
    if (slot.Object()->IsActiveSelf()) return false;
    slot.Object()->SetActive(true);
    if (goods == GoodsType::Gold)
        SetShown(slot.plus, withPlus);
    else if (slot.plus) // The button keeps its place.
        slot.plus->SetLocalScale({withPlus ? 1.0f : 0.0f, 1, 1});
    RefreshValue(goods);
    return true;
}

void UIMoney::ShowCurrency(GoodsType goods, bool withPlus) {
    if (SlotOf(goods).Object()) {
        if (!ShowSlot(goods, withPlus)) return;
    } else if (goods == GoodsType::Star && uiStarAdventure) {
        if (uiStarAdventure->GetObject()->IsActiveSelf()) return;
        uiStarAdventure->GetObject()->SetActive(withPlus);
        uiStarAdventure->Refresh();
    } else if ((goods == GoodsType::Heart || goods == GoodsType::NHeart) && uiHeart) {
        uiHeart->GetObject()->SetActive(withPlus);
        uiHeart->Refresh();
        uiHeart->RefreshHelpCount();
    }
    if (grid) grid->RepositionNow();
    if (std::find(shown_.begin(), shown_.end(), goods) == shown_.end()) shown_.push_back(goods);
}

// ---- The values ----

void UIMoney::RefreshValue(GoodsType goods) {
    const Slot slot = SlotOf(goods);
    if (slot.Object() && slot.Object()->IsActiveSelf()) slot.value->SetText(TextOf(goods));
}

void UIMoney::RefreshShownCurrencies() {
    for (GoodsType goods : shown_) RefreshValue(goods);
}

void UIMoney::ShowGoldCount(int amount) {
    const Slot gold = SlotOf(GoodsType::Gold);
    if (gold.Object() && gold.Object()->IsActiveSelf()) gold.value->SetText(Text::Format("{0:N0}", amount));
}

void UIMoney::ListenToChanges(bool listen) {
    const auto follow = [&](CallbackList<>& changes, void (UIMoney::*refresh)()) {
        listen ? changes.Add({this, refresh}) : changes.Remove({this, refresh});
    };
    follow(RewardManager::GoldChanged, &UIMoney::Refresh<GoodsType::Gold>);
    follow(RewardManager::DiamondChanged, &UIMoney::Refresh<GoodsType::Diamond>);
    follow(RewardManager::SkinPartChanged, &UIMoney::Refresh<GoodsType::SummonTicket>);
    follow(RewardManager::PassCoinChanged, &UIMoney::Refresh<GoodsType::PassCoin>);
    follow(RewardManager::OheartChanged, &UIMoney::Refresh<GoodsType::OccupyHeart>);
    follow(RewardManager::TowerTicketChanged, &UIMoney::Refresh<GoodsType::TowerTicket>);
}

void UIMoney::OnShown() {
    ListenToChanges(true);
    GameManager::RegisterLanguageChanged({this, &UIMoney::RefreshShownCurrencies});
}

void UIMoney::OnHidden() {
    ListenToChanges(false);
    GameManager::UnregisterLanguageChanged({this, &UIMoney::RefreshShownCurrencies});
}

// ---- Gains ----

void UIMoney::PlayBarPulse(const Action& onEnd) {
    Tween* pulse = grid ? grid->Get<TweenScale>() : nullptr;
    if (!pulse) return onEnd();
    pulse->ResetToStart();
    pulse->onFinished.Set({this, [this, onEnd] {
                               grid->GetObject()->SetLocalScale({1, 1, 1});
                               onEnd();
                           }});
    pulse->PlayForward();
}

SceneObject* UIMoney::GetStarTarget() const {
    return uiStarAdventure ? uiStarAdventure->GetStarTarget() : nullptr;
}
SpriteWidget* UIMoney::GetStarSprite() const {
    return uiStarAdventure ? uiStarAdventure->GetStarSprite() : nullptr;
}
void UIMoney::OnStarArrived() {
    if (uiStarAdventure) uiStarAdventure->AddOneStar();
}

// ---- The buttons ----

namespace {
ShopEntryType EntryFrom(SceneType scene) { // Tells the shop where to return.
    if (PopupScene::IsActive(PopupId::NightHeartPocket)) return ShopEntryType::NightHeartPocket;
    if (PopupScene::IsActive(PopupId::HeartPocket)) return ShopEntryType::HeartPocket;
    switch (scene) {
    case SceneType::Lobby: return ShopEntryType::Lobby;
    case SceneType::Character: return ShopEntryType::Character;
    default: return ShopEntryType::None;
    }
}
}

void UIMoney::OnClicked_GoldAdd() {
    SoundManager::PlayButtonSound();
    constexpr int product = 1;
    if (!ShopManager::IsShopUnlocked())
        PopupScene::ShowToast(Say(LocaleKey::ShopLocked, ShopManager::GetOpenStage()));
    else if (const ShopEntryType entry = EntryFrom(scene_); entry != ShopEntryType::None)
        ShopDoor::Get().OpenShop(ShopTab::Gold, entry, product);
}

void UIMoney::OnClicked_SummonTicketAdd() {
    SoundManager::PlayButtonSound();
}
void UIMoney::OnClicked_PassCoinAdd() {
    SoundManager::PlayButtonSound();
}
