// Names that the shop shares with its content.
#pragma once
#include <string_view>

namespace ShopText { // Locale keys.
// NoGold takes the amount that is missing. GoldComes is added below it when there is neither an
// event nor a product to point to.
constexpr std::string_view NoGold = "SHOP_NO_GOLD", GoldComes = "SHOP_GOLD_COMES",
                           NoDiamondsTitle = "SHOP_NO_DIAMONDS_TITLE", NoDiamonds = "SHOP_NO_DIAMONDS", Go = "SHOP_GO",
                           MoneyTitle = "SHOP_MONEY_TITLE", Money = "SHOP_MONEY", SoldOutTitle = "SHOP_SOLD_OUT_TITLE",
                           SoldOut = "SHOP_SOLD_OUT", FailedTitle = "SHOP_FAILED_TITLE", Failed = "SHOP_FAILED";
constexpr std::string_view Free = "SHOP_FREE", Cash = "SHOP_CASH", PassPrice = "SHOP_PASS_PRICE", Limit = "SHOP_LIMIT",
                           DailyLimit = "SHOP_DAILY_LIMIT", PeriodLimit = "SHOP_PERIOD_LIMIT", Bought = "SHOP_BOUGHT",
                           Owned = "SHOP_OWNED", Over = "SHOP_OVER", Bonus = "SHOP_BONUS", Tag = "SHOP_TAG_";
// The order of values must match the texts: ConfirmCostumeAlone takes the costume's name and then
// the friend's, Chance a name and then a percentage, Draws the number of picks. The Confirm and
// Thanks keys with a friend or costume in them replace the general ones.
constexpr std::string_view Thanks = "SHOP_THANKS", ThanksFor = "SHOP_THANKS_FOR", Confirm = "SHOP_CONFIRM",
                           ConfirmCostume = "SHOP_CONFIRM_COSTUME", ConfirmCostumeAlone = "SHOP_CONFIRM_COSTUME_ALONE",
                           ConfirmFriend = "SHOP_CONFIRM_FRIEND", ThanksForFriend = "SHOP_THANKS_FRIEND",
                           RewardTitle = "SHOP_REWARD_TITLE", Draws = "SHOP_DRAWS", GuildPresent = "SHOP_GUILD_PRESENT",
                           OddsTitle = "SHOP_ODDS_TITLE", Odds = "SHOP_ODDS", OddsOfChests = "SHOP_ODDS_CHESTS",
                           Chance = "SHOP_CHANCE", RefundTitle = "SHOP_REFUND_TITLE", Refund = "SHOP_REFUND";
}
namespace ShopFx {
// Played on the picture of the thanks, above the popup's own widgets.
constexpr std::string_view Joy = "Kit_Confetti";
}
namespace ShopSound {
// Purchase sounds when the thanks are set up with something to show, not at the click on the
// price.
constexpr std::string_view Music = "shop", Close = "popup-close", Purchase = "purchase";
}
