/*
 * Invites the player to the shop tab that the bonus event favours, with a friend's figure who says
 * a random line. Setup picks the line and spawns the figure before the popup opens, ShowState
 * fills in the picture, the words and the timer, and CleanUp gives the figure back. IsForGold
 * decides both the picture and the tab, so the two agree; a group other than gold leads to
 * diamonds.
 */
#include "scenes/shop/PopupShopBonusJoin.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/ServerEventManager.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/UITimer.h"

DESCRIBED(PopupShopBonusJoin)

namespace {
bool IsForGold() {
    return Shop::GetBonusEventGroup() == int(ShopCategoryType::Gold);
}
}

void PopupShopBonusJoin::Setup() {
    const auto calls = Text::Split(TableManager::GetConstString(ConstKey::ShopBonusCalls), ",");
    // Picked in Setup and kept, so ShowState doesn't change the words. For three calls the index
    // has to be 0, 1 or 2, so the upper bound must be exclusive.
    call_ = calls.empty() ? "" : calls[size_t(Random::Range(0, int(calls.size())))];
    SpawnCharacter();
    PlayOpenTween();
}

void PopupShopBonusJoin::ShowState() {
    spriteGoodsIcon->SetSpriteName(IsForGold() ? "Items/Gold_4" : "Items/Diamond_4");
    labelBubble->SetText(Say(call_));
    const auto event = ServerEventManager::GetServerEventByKind(ServerEventKind::BonusShop);
    // Without a running event the timer is hidden, and the popup doesn't close by itself.
    uiTimer->GetObject()->SetActive(event.has_value());
    if (event) uiTimer->StartTimer(event->CloseTime, {this, &BasePopup::OnDefaultClose});
}

void PopupShopBonusJoin::SpawnCharacter() {
    const auto* row = Table::Character.TryGetActiveCharacterById(TableManager::GetConstInt(ConstKey::ShopBonusFriend));
    figure_ = row ? Figures::Spawn(row->ChrPrefabs, transCharacterPos, {.facesFront = false}) : nullptr;
    // With no active friend or no figure the popup opens all the same, just without a host.
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->PlayImmediately(CharacterAniState::Front_Special);
}

void PopupShopBonusJoin::OnBackKey() {
    // The back key is ignored until the opening has finished.
    if (!IsOpenTweenPlaying()) BasePopup::OnBackKey();
}

void PopupShopBonusJoin::CleanUp() {
    Figures::Return(figure_);
}

void PopupShopBonusJoin::OnClicked_Join() {
    const ShopTab tab = IsForGold() ? ShopTab::Gold : ShopTab::Diamond;
    // Closed first, so the shop doesn't open beneath the invitation.
    OnClose();
    ShopWays::OpenShop(tab, ShopEntryType::Lobby, 0);
}
