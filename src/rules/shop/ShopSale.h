// Which products are on sale and in what state, and what a purchase delivers.
#pragma once
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include "userdata/Records.h"
#include "userdata/RewardInfo.h"
#include <map>
#include <optional>
#include <vector>

namespace Table {
struct tb_Shop;
}

struct ShopSaleInfo {
    int shopId = 0;
    int eventUniqueId = 0; // The event that sells it; 0: none.
    GoodsTagTypeA tagTypeA = GoodsTagTypeA::None;
    GoodsTagTypeB tagTypeB = GoodsTagTypeB::None;
    uint32_t saleEndTime = 0; // 0: no end.
    int boughtCount = 0, limitCount = 0;
    int discountRate = 0;
};

enum class PurchaseCheck { List, Buy };

namespace Shop {
inline std::map<int, ServerEventDB> PeriodEvents; // Keyed by product id.
inline bool SaleInfosStarted = false;

void RebuildPeriodEvents();
const ServerEventDB* GetPeriodEvent(int productId);
int GetPeriodEventUniqueId(int productId);
int GetProductEventId(const Table::tb_Shop& row);
uint32_t GetSaleEndTime(const Table::tb_Shop& row, uint32_t eventEnd);
GoodsTagTypeA GetSaleTagA(const Table::tb_Shop& row);

std::vector<ShopSaleInfo> BuildSaleInfos();
ShopSaleInfo BuildSaleInfo(const ServerEventDB* event, const Table::tb_Shop& row);
// Whether a product can be had is asked in three steps: SavedShopBuyRecord::IsAvailable says whether it is offered,
// CanBuy whether it is also neither sold out nor useless, and this whether the player can pay for it, too.
bool CanBuyProduct(const Table::tb_Shop& row, PurchaseCheck mode); // List: the price doesn't matter.
bool IsSkinProductUseful(const Table::tb_Shop& row);               // Costumes are for friends who are there.
bool CanShowProductBadge(const Table::tb_Shop& row, PurchaseCheck mode);

RewardLines GrantPurchasedProduct(const Table::tb_Shop& row);
std::optional<RewardLines> DeliverPurchaseOrder(const PMPurchaseOrder& order,
                                                std::vector<std::string>& deliveredOrders);

bool IsBonusActive(ShopCategoryType category);
bool IsBonusActiveForProduct(int productId);
bool IsBonusEventOpen();
int GetBonusEventGroup();
}
