// Opens the shop and remembers from where.
#pragma once
#include "rules/shop/ShopSale.h"
#include "util/MonoSingleton.h"

enum class ShopTab { Package, Skin, Diamond, Gold, Item, Max };
enum class ShopEntryType {
    None,
    Lobby,
    Character,
    Guild,
    HeartPocket,
    NightHeartPocket,
    TowerTicketPocket,
    OccupyTicketPocket,
    BattlePassTicketPocket,
    StartItem,
    IngameItem,
    TurnAdd,
    WishLampComplete,
    NickName,
    EventShop,
    Train,
    DiceEvent,
    SummonCharacter
};

class ShopManager : public MonoSingleton<ShopManager> {
public:
    static int GetOpenStage(); // that the player must have reached
    static bool IsShopUnlocked();
    static void OpenShop(ShopTab tab, ShopEntryType from, int focusTarget);
    static void ResetEntryType();
    // What the player lacks, and a way to the shop that leads back.
    static void OpenNotEnoughGoodsPopup(ShopTab tab, ShopEntryType from, int price, int focusTarget);
    static bool HasNewProducts();
    static std::vector<int> GetPopupGroupIds(); // of products that are offered together
    static std::vector<const Table::tb_Shop*> GetPopupGroupProducts(int groupId);
    static std::optional<ShopSaleInfo> TryGetSaleInfo(int productId);                   // none: not on sale
    static std::vector<const Table::tb_Shop*> GetProductsForCharacter(int characterId); // that give it
    DESCRIBE(ShopManager, MonoSingleton<ShopManager>)
};
