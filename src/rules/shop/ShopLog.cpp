/*
 * Writes one log line for a purchase, with the columns that all purchases share added by a local
 * helper. Purchases during a stage get the stage's columns, all others the shop's. An unknown
 * product writes nothing.
 */
#include "rules/shop/ShopLog.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/LogColumns.h"
#include "rules/stages/IngameState.h"
#include "tables/Shop.h"
#include "util/GameIds.h"

namespace ClientLogManager {
using namespace Columns;

void WriteShopPurchaseLog(int shopId, int logDetail, const RewardLines& rewards, bool flag) {
    const auto* product = Table::Shop.TryGetShopById(shopId);
    if (!product) return;
    const bool isCash = product->ShopGoodsType == ShopGoodsType::Cash;
    const int priceItem = RewardManager::GetItemIdOfGoods(product->ShopGoodsType);
    // Cash has no balance in the game, so 0 is logged for it.
    const int balance = isCash ? 0 : RewardManager::GetCount(priceItem); // The price is paid by now.
    // Puts the caller's columns before the shared ones, so both kinds of line describe price and
    // rewards alike.
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., entity_id = shopId, use_num1 = 1, use_num2 = product->Price, new_num2 = balance,
              data_num1 = priceItem, data_num2 = product->ShopCategoryType, data_num3 = ToLogFlag(flag),
              data_str4 = RewardTexts::FormatAll(rewards));
    };

    if (product->ShopCategoryType == ShopCategoryType::Ingame) {
        write(LogId::InGamePurchase, target_code = Entity::Stage, target_account_id = Stages::GetPlayingId(),
              target_name = Stages::GetPlayKey());
        // The detail code that was passed in isn't used for these purchases.
        return;
    }
    const bool isOfPass = product->ShopCategoryType == ShopCategoryType::Passshop;
    // For cash a fixed code replaces the caller's detail.
    write(LogId::UishopPurchase, log_detail_code = isCash ? int(MorvLogType::InappPurchase) : logDetail,
          data_str1 = isOfPass ? Passes::GetEndDateText() : Texts::DefaultText);
}
}
