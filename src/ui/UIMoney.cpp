/*
 * Keeps a bar of currency slots, and the effects for goods that fly into it. ResetForScene hides
 * everything, ShowCurrency then brings back what is asked for, and ShowState refreshes the texts
 * of the slots that are active. SlotOf and TextOf tie a kind of goods to its widgets and its
 * number, so the rest can loop over Counted. Hearts and stars have components of their own, which
 * the bar only shows, hides or passes calls on to.
 */
#include "ui/UIMoney.h"
#include "core/ShopDoor.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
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
// A new kind with a slot needs an entry here as well as a case in SlotOf and in TextOf, or it
// won't be hidden and refreshed with the others.
constexpr GoodsType Counted[] = {GoodsType::Gold,     GoodsType::Diamond,     GoodsType::SummonTicket,
                                 GoodsType::PassCoin, GoodsType::TowerTicket, GoodsType::OccupyHeart};
}

// ---- The slots ----

SceneObject* UIMoney::Slot::Object() const {
    // Null also for an empty Slot, by which callers tell goods without a slot.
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
    awaitedGold_ = 0;
    for (GoodsType goods : Counted) SetShown(SlotOf(goods).Object(), false);
    SetShown(uiHeart, false);
    SetShown(uiStarAdventure, false);
    if (!grid) return;
    Tween* pulse = grid->Get<TweenScale>();
    // Read before the tween is switched off below, since afterwards it would no longer tell a
    // running pulse.
    const bool isPulsing = pulse && pulse->IsEnabled();
    if (pulse) {
        pulse->ResetToStart();
        pulse->SetEnabled(false);
    }
    grid->GetObject()->SetLocalScale({1, 1, 1});
    // The handler is taken out before it runs, so that one set during the call isn't lost and the
    // old one can't run twice.
    if (isPulsing) std::exchange(pulse->onFinished, {})(); // Other code waits for its end.
}

bool UIMoney::ShowSlot(GoodsType goods, bool withPlus) {
    const Slot slot = SlotOf(goods);
    // The first request decides about the plus: a later one for a shown slot changes nothing until
    // ResetForScene hides it.
    if (slot.Object()->IsActiveSelf()) return false;
    slot.Object()->SetActive(true);
    if (goods == GoodsType::Gold)
        SetShown(slot.plus, withPlus);
    else if (slot.plus) // The button keeps its place.
        slot.plus->SetLocalScale({withPlus ? 1.0f : 0.0f, 1, 1});
    // Filled here because ShowState passes over slots while they are hidden.
    slot.value->SetText(TextOf(goods));
    return true;
}

void UIMoney::ShowCurrency(GoodsType goods, bool withPlus) {
    if (SlotOf(goods).Object()) {
        if (!ShowSlot(goods, withPlus)) return;
    } else if (goods == GoodsType::Star && uiStarAdventure) {
        // A shown star display stays even if a later request comes without plus, while the hearts
        // below follow each request.
        if (uiStarAdventure->GetObject()->IsActiveSelf()) return;
        uiStarAdventure->GetObject()->SetActive(withPlus);
    } else if (goods == GoodsType::Heart || goods == GoodsType::NHeart)
        SetShown(uiHeart, withPlus);
    if (grid) grid->RepositionNow();
}

// ---- The values ----

void UIMoney::ShowState() {
    for (GoodsType goods : Counted)
        if (const Slot slot = SlotOf(goods); slot.Object() && slot.Object()->IsActiveSelf())
            slot.value->SetText(TextOf(goods));
}

std::string UIMoney::TextOf(GoodsType goods) const {
    const auto ofMaximum = [](int count, std::string_view maximum) {
        return fmt::format("{}/{}", count, TableManager::GetConstInt(maximum));
    };
    using namespace RewardManager;
    switch (goods) {
    case GoodsType::Gold: return RewardTexts::FormatGoodsCount(ItemType::Gold, GetGold() - awaitedGold_);
    case GoodsType::Diamond: return RewardTexts::FormatGoodsCount(ItemType::Diamond, GetDiamond());
    case GoodsType::SummonTicket: return RewardTexts::FormatGoodsCount(ItemType::Skinpart, GetSkinPartCount());
    case GoodsType::PassCoin: return RewardTexts::FormatGoodsCount(ItemType::Passcoin, GetPassCoin());
    case GoodsType::TowerTicket: return ofMaximum(GetTowerTicketTotal(), ConstKey::TowerTicketRefillMax);
    case GoodsType::OccupyHeart: return ofMaximum(GetOheartTotal(), ConstKey::OccupyHeartRefillMax);
    default: return {};
    }
}

void UIMoney::ShowGoldCount(int amount) {
    // With 500 gold and an amount of 300, 200 is awaited, and TextOf shows 500 - 200 = 300. Gold
    // gained meanwhile still counts: at 550 it shows 350.
    awaitedGold_ = RewardManager::GetGold() - amount;
    ShowNow();
}

void UIMoney::RefreshGold() {
    awaitedGold_ = 0;
    ShowNow();
}

// ---- Gains ----

void UIMoney::PlayBarPulse(const Action& onEnd) {
    Tween* pulse = grid ? grid->Get<TweenScale>() : nullptr;
    // Without a tween the end is reported at once, so the caller isn't left waiting for a pulse
    // that can't play.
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
void UIMoney::AwaitStars(int count) {
    if (uiStarAdventure) uiStarAdventure->AwaitStars(count);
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
    // In a scene that EntryFrom gives no entry for, the button only makes its sound once the shop
    // is unlocked.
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
