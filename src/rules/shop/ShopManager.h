// The products of the day. The lists are built at their first use and forgotten with the player's rows; a purchase
// builds them again while its button is still on the stack, so code that shows products keeps a copy of the list.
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
    static constexpr std::string_view KeyShopFormat = "Shop{}";           // Names the countdown of a product.
    static constexpr std::string_view KeyShopPopupFormat = "ShopPopup{}"; // Names the countdown of a group of products.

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
    static void RebuildGoodsLists();
    static void Refresh(); // Rebuilds the lists and calls productsChanged.
    inline static CallbackList<> productsChanged;

    void Init() override;
    void OnMainSceneLeft(SceneType next) override;

private:
    void Listen();
    static void OnPlayResult(PlayResultEvent& result);
    static void OnDayTick(int64_t remaining);
    DESCRIBE(ShopManager, MonoSingleton<ShopManager>)
};
