// Products that are not always on sale: a trigger opens their window, which closes after some hours, cools down and may
// open again. Also the offers that fit what the player lacks.
#pragma once
#include "protocol/Enums.h"
#include <map>
#include <optional>
#include <string>
#include <vector>

class Label;
enum class GoodsType;
enum class ShopContinueMode : int;
enum class ShopUnlockTriggerType : int;
enum class ShopSuggestBannerType : int;
namespace Table {
struct tb_Shop;
struct tb_ShopSuggest;
}

namespace Shop {
bool IsGoodsInCoolTime(const Table::tb_Shop& row, int now);
int64_t GetCoolTimeEnd(const Table::tb_Shop& row); // 0: it was never bought.
bool AreUnlockTriggersMet(const Table::tb_Shop& row);
bool AreSubTriggersMet(const Table::tb_Shop& row);
bool CanStartGoodsWindow(const Table::tb_Shop& row, int now);
bool IsGoodsOnSale(const Table::tb_Shop& row, int time);

// Open the windows of the products that may start now.
void StartGoodsWindow(const Table::tb_Shop& row, int now);
void StartGoodsWindowById(int productId, int now);
void StartStageLevelGoodsWindows(int now);
void StartContinueGoodsWindows(ShopContinueMode mode, int now);
void StartBuyPrevGoodsWindows(int boughtProductId, int now);
void StartUnlockTypeGoodsWindows(ShopUnlockTriggerType type, int now);

std::optional<ShopContinueMode> ToContinueMode(IngameType mode); // Nullopt: the mode has no offers.
std::vector<const Table::tb_Shop*> GetContinueModeGoods(ShopContinueMode mode);
int GetContinueCount(ShopContinueMode mode);

GoodsType GetMoneyOf(const Table::tb_Shop& row); // The money that pays for it.
const Table::tb_Shop* FindContinueOfferGoods(IngameType mode);
const Table::tb_Shop* FindGoodsForCharacter(int characterId);
const Table::tb_Shop* GetTowerTicketGoods();
const Table::tb_ShopSuggest* FindSuggest(ShopSuggestBannerType type, const std::map<std::string, std::string>& values);
// Finds offers for diamonds and gold only.
const Table::tb_ShopSuggest* FindNotEnoughGoodsSuggest(ShopGoodsType goods, int amount);

void SetValueRateText(const Table::tb_Shop& row, Label* label);
void SetDiscountRateText(const Table::tb_Shop& row, Label* label);
}
