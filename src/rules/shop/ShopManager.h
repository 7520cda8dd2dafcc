// The products on sale. The lists are always up to date: after any change they are built anew when they are asked for.
#pragma once
#include "protocol/Enums.h"
#include "rules/shop/ShopPackageDisplay.h"
#include "rules/shop/ShopSale.h"
#include "util/MonoSingleton.h"

struct PlayResultEvent;

enum class ShopTab { Package, Skin, Diamond, Gold, Item, Max };

class ShopManager : public MonoSingleton<ShopManager> {
public:
    using Products = std::vector<const Table::tb_Shop*>;

    static int GetOpenStage(); // The shop opens when the player has reached this stage.
    static bool IsShopUnlocked();

    // ---- What is on sale ----
    static Products GetProducts(ShopTab tab);
    static std::optional<ShopSaleInfo> TryGetSaleInfo(int productId); // Nullopt: not on sale.
    static const ShopPackageDisplay& GetDisplayModel(const Table::tb_Shop& row);
    static Products GetProductsForCharacter(int characterId); // Products that bring this friend or costume.
    static std::vector<int> GetPopupGroupIds();               // Groups of products that are offered together.
    static Products GetPopupGroupProducts(int groupId);
    static bool HasNewProductsInTab(ShopTab tab); // A free product counts as new until it is taken.
    static bool HasNewProducts();
    static ShopTab GetFirstTab(); // For ways in that name none: where something free waits, else gold.

    void Init() override;
    void OnMainSceneLeft(SceneType next) override;

private:
    void Listen();
    static void OnPlayResult(PlayResultEvent& result);
    DESCRIBE(ShopManager, MonoSingleton<ShopManager>)
};
