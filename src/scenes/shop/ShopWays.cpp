/*
 * Leads the player into the shop and, once it closes, back to what the visit was for. OpenShop
 * stores the reason in entry and hands OnShopClosed to the scene history; OnShopClosed takes the
 * reason out again and reopens a popup, calls a screen or repeats the purchase.
 * OpenNotEnoughGoodsPopup comes before that path and offers the visit when goods are lacking. Door
 * gives callers of the ShopDoor interface the same entrance.
 */
#include "scenes/shop/ShopWays.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "engine/scene/Async.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "rules/events/PassState.h"
#include "rules/plays/StageRules.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/profile/PopupProfile.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/PurchasePopups.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/StageScene.h"
#include "tables/Shop.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"

namespace {
// Why the shop was opened, for one visit only. None means that nothing has to be reopened.
ShopEntryType entry = ShopEntryType::None;

bool IsInLobby() {
    return SceneLoadingManager::GetMainSceneType() == SceneType::Lobby;
}
// Does nothing if the scene has no controller. The method is found by its name, so renaming it on
// the screen breaks the call without a compile error.
void CallScreen(SceneType scene, std::string_view method) {
    if (SceneController* screen = SceneLoadingManager::GetController(scene)) screen->CallMethod(method);
}

void OpenStageStart() {
    PopupStageStart::OpenFor(IngameState::CurrentType);
}
template <class Pocket> void OpenPocket(PopupId id) {
    // Pockets are reopened in the lobby or a stage only. In a stage the start popup is opened
    // first, so that the pocket comes after it.
    if (!IsInLobby() && !Stages::IsInIngameScene()) return;
    if (Stages::IsInIngameScene()) OpenStageStart();
    if (auto* popup = PopupScene::Open<Pocket>(id, {}, true)) popup->Setup(HeartPocket::wasFromStageStart);
}

// Gold was bought without a visit to the shop: once its thanks are read, what it was for is asked for again.
Async BuyAgainAfterThanks(ShopEntryType wantedAt) {
    // Goes on at once if no thanks are open. The reason is passed by value, because this coroutine
    // outlives the call that started it.
    co_await WaitUntilAsync([] { return !PopupScene::IsActive(PopupId::PurchaseComplete); });
    ShopPurchases::BuyAgain(wantedAt);
}

void OpenMedals() {
    if (!Passes::IsHeldPurchased() || Passes::IsEndedUnrewarded()) return; // The pass has ended in the meantime.
    // A battle pass screen that is loaded but not shown is brought back first, so that the loop
    // below can find it.
    if (!Passes::IsQel() && SceneLoadingManager::IsSceneLoaded(SceneType::BattlePass) &&
        !SceneLoadingManager::IsSceneShown(SceneType::BattlePass))
        SceneEscapeEventManager::Open(SceneType::BattlePass);
    for (const SceneType screen : {SceneType::QelPass, SceneType::BattlePass}) // They count the new medals.
        if (SceneLoadingManager::IsSceneShown(screen)) return CallScreen(screen, "OnClicked_Get");
    // Reached only if neither pass screen is shown.
    PassPopups::OpenTickets();
}

void OnShopClosed() {
    using enum ShopEntryType;
    // Cleared before anything is reopened: if one of the ways back opens the shop again, its new
    // reason must not be wiped afterwards.
    const ShopEntryType from = std::exchange(entry, None);
    switch (from) {
    case SummonCharacter: return CallScreen(SceneType::Character, "OnSummonCharacterFromShop");
    case HeartPocket: return OpenPocket<PopupHeartPocket>(PopupId::HeartPocket);
    case NightHeartPocket: return OpenPocket<PopupNightHeartPocket>(PopupId::NightHeartPocket);
    case BattlePassTicketPocket:
        // Outside the lobby this pocket is treated like the other tickets: just the start popup,
        // and only in a stage.
        if (IsInLobby()) return OpenMedals();
        [[fallthrough]];
    case TowerTicketPocket:
    case OccupyTicketPocket:
        if (Stages::IsInIngameScene()) OpenStageStart();
        return;
    // Start items are chosen in the start popup, so it has to be there before BuyAgain asks for
    // the item. The two cases below go straight to BuyAgain.
    case StartItem: OpenStageStart(); [[fallthrough]];
    case Character:
    case IngameItem: return ShopPurchases::BuyAgain(from);
    case TurnAdd:
        if (auto* stage = StageScene::GetInstance()) stage->OfferTurns();
        return;
    case WishLampComplete:
        if (auto* popup = PopupScene::Open(PopupId::WishLampProceeding)) popup->CallMethod("OnClicked_OpenTooltip");
        return;
    case NickName:
        if (auto* popup = PopupScene::Open<PopupProfile>(PopupId::Profile)) {
            popup->ShowProfile(PlayerCards::BuildOwn());
            popup->CallMethod("OnClicked_ChangeNickname");
        }
        return;
    default: return; // The history shows the screen again.
    }
}

int FindStart(ShopTab tab, int focusTarget) {
    // The result is the second scene value of the shop: 0 for no wish, -1 for a product that isn't
    // on the tab, otherwise its index. A target that is third in the list gives 2.
    if (focusTarget == 0 || tab == ShopTab::Item) return 0;
    const auto products = ShopManager::GetProducts(tab);
    const auto found = std::ranges::find(products, focusTarget, &Table::tb_Shop::TargetId);
    return found == products.end() ? -1 : int(found - products.begin());
}
}

namespace ShopWays {
void OpenShop(ShopTab tab, ShopEntryType from, int focusTarget) {
    if (!ShopManager::IsShopUnlocked()) return;
    // Closed here and opened again by OnShopClosed, so the two places belong together.
    if (from == ShopEntryType::WishLampComplete) PopupScene::ClosePopup(PopupId::WishLampProceeding);
    SceneEscapeEventManager::Open(SceneType::Shop, SceneParam{int(tab), FindStart(tab, focusTarget)}, &OnShopClosed);
    entry = from; // Opening a screen clears it, so it is set afterwards.
}

void OpenNotEnoughGoodsPopup(ShopTab tab, ShopEntryType from, int price, int focusTarget) {
    // With the shop locked there is nowhere to go, so the player is only told what is missing.
    if (!ShopManager::IsShopUnlocked())
        return ShopPurchases::TellMissing(tab == ShopTab::Diamond ? FixedItemId::Diamond : FixedItemId::Gold, price);
    // Captures by value, since the button is pressed after this function has returned.
    const Action goToShop = [=] {
        // With the shop already on screen only the tab changes. OpenShop isn't called, so entry
        // keeps the reason of the visit that is under way.
        if (!SceneLoadingManager::IsSceneShown(SceneType::Shop)) return OpenShop(tab, from, focusTarget);
        PopupScene::CloseAllPopups(); // The offer of a pass would cover the shelves.
        CallScreen(SceneType::Shop, tab == ShopTab::Diamond ? "SelectDiamondTab" : "SelectGoldTab");
    };
    if (tab == ShopTab::Diamond) {
        if (SceneLoadingManager::IsSceneShown(SceneType::Shop))
            PopupScene::OpenNotify(ShopText::NoDiamonds, ShopText::NoDiamondsTitle, goToShop);
        else
            PopupScene::OpenNotifyTwoButtons(ShopText::Go, PopupText::Cancel, ShopText::NoDiamonds,
                                             ShopText::NoDiamondsTitle, goToShop);
        return;
    }
    // Gold can be bought right in this popup, which then repeats the wish without a visit. If the
    // popup doesn't open, the player is taken to the shop directly.
    if (auto* popup = PopupScene::Open<PopupNotEnoughGoods>(PopupId::NotEnoughGoods, {}, true))
        popup->Setup(price, goToShop, [from] { BuyAgainAfterThanks(from); });
    else
        goToShop();
}
}

namespace {
class Door final : ShopDoor {
public:
    // Creating shopDoor at program start sets the pointer. Nothing else here mentions the object,
    // yet without it the interface would have no shop behind it.
    Door() { door = this; }
    void OpenShop(ShopTab tab, ShopEntryType from, int focusTarget) override {
        ShopWays::OpenShop(tab, from, focusTarget);
    }
    // Makes OnShopClosed end in its default case, with nothing reopened.
    void ResetEntryType() override { entry = ShopEntryType::None; }
} shopDoor;
}
