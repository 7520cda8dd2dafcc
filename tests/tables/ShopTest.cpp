/*
 * Checks how the shop table reads its cells and answers questions about triggers, categories and
 * chains. Each test hands CSV text to Load, which fills the one global table, and then queries it.
 * Lists of rows are compared by their Ids, so that order and repeats count as well as membership.
 */
#include "tables/Shop.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pointee;

namespace {
std::vector<int> IdsOf(const Table::ShopTable::RowList& rows) {
    std::vector<int> ids;
    for (const auto* row : rows) ids.push_back(row->Id);
    return ids;
}
// The reference is to the global table, so a later call changes what an earlier reference shows.
// PostLoad has to come after Load, as it works on the rows just read.
const Table::ShopTable& Load(std::string_view csv) {
    Table::Shop.Load(csv);
    Table::Shop.PostLoad();
    return Table::Shop;
}
}

TEST(ShopTable, ReadsTriggersAndMainProducts) {
    // Row 5 stands before row 4, which tells lists in the file's order from lists sorted by Id.
    const auto& shop =
        Load("Id,UnlockTrigger,SubTrigger,MainProduct\n"
             "1,\"[StageLevel,120][BuyPrevGoods,305],[Nation,[kr,JP]]\","
             "\"[StageLevelUnder,40][Continue,Tower,3]\",\"[dataGroupType_CHARACTER,100][dataGroupType_ITEM,4]\"\n"
             "2,[Nonsense],,[dataGroupType_ITEM]\n3,a],,\n5,\"[StageLevel,30][StageLevel,40]\",,\n"
             "4,\"[NextGoods,500][StageLevel,9]\",,\n");
    const Table::tb_Shop& row = *shop.TryGetShopById(1);
    ASSERT_EQ(row.UnlockTriggers.size(), 3u);
    EXPECT_EQ(row.UnlockTriggers[0].Value, 120);
    EXPECT_TRUE(row.UnlockTriggers[2].HasNation("KR"));
    // Codes are stored in capitals but looked up exactly: the cell's kr is found as KR and not as
    // kr.
    EXPECT_FALSE(row.UnlockTriggers[2].HasNation("kr"));
    EXPECT_EQ(row.SubTriggers.at(1).Mode, ShopContinueMode::Tower);
    EXPECT_EQ(row.SubTriggers.at(1).Value, 3);
    EXPECT_EQ(row.MainProducts.at(0).DataGroupType, DataGroupType::Character);
    EXPECT_EQ(row.MainProducts.at(1).Id, 4);
    // An unknown trigger name still makes an entry, of type None, while a main product without an
    // Id makes none. Row 3's text lacks the opening bracket and yields no trigger.
    EXPECT_EQ(shop.TryGetShopById(2)->UnlockTriggers.at(0).Type, ShopUnlockTriggerType::None);
    EXPECT_THAT(shop.TryGetShopById(2)->MainProducts, IsEmpty());
    EXPECT_THAT(shop.TryGetShopById(3)->UnlockTriggers, IsEmpty());

    EXPECT_EQ(shop.TryGetShopById(4)->UnlockTriggers.at(0).Value, 0) << "the chain says which product comes before";

    using enum ShopUnlockTriggerType;
    EXPECT_THAT(IdsOf(shop.GetStageLevelProducts()), ElementsAre(1, 4, 5, 5)); // Once for each condition.
    // This list keeps the file's order, 5 before 4, unlike the one above.
    EXPECT_THAT(IdsOf(shop.GetProductsByUnlockTriggerType(StageLevel)), ElementsAre(1, 5, 5, 4));
    // The lookup runs backwards: from the product bought first to those that require it.
    EXPECT_THAT(shop.GetBuyPrevGoodsIdsByShopId(305), ElementsAre(1));
    EXPECT_THAT(shop.GetBuyPrevGoodsIdsByShopId(1), IsEmpty());
    EXPECT_THAT(IdsOf(shop.GetContinueProductsByMode(ShopContinueMode::Tower)), ElementsAre(1));
    EXPECT_THAT(IdsOf(shop.GetProductsByUnlockTriggerType(NextGoods)), ElementsAre(4));
}

TEST(ShopTable, ListsCategoriesInTheirOrder) {
    const auto& shop = Load("Id,ShopCategoryType,Order,Group,LimitType\n"
                            "9,shopCategoryType_GOLD,1,0,\n8,Gold,3,0,sellLimitType_DAILY\n7,Gold,2,0,Daily\n"
                            "20,Heart,0,0,\n10,Heart,0,0,\n5,Pass,0,7,\n3,Pass,0,7,\n"
                            "31,Towerticket,3,0,\n32,Towerticket,1,0,\n33,Towerticket,2,0,\n");
    EXPECT_THAT(IdsOf(shop.GetGoldProducts()), ElementsAre(9, 7, 8));
    EXPECT_THAT(IdsOf(shop.GetDailyLimitProducts()), ElementsAre(7, 8));
    // Both Heart rows have Order 0: the first in the file wins, not the lowest Id.
    EXPECT_EQ(shop.GetHeartProduct()->Id, 20);
    EXPECT_EQ(shop.GetNightHeartProduct(), nullptr);
    EXPECT_EQ(shop.TryGetPassShopByGroup(7)->Id, 3);
    EXPECT_EQ(shop.TryGetPassShopByGroup(8), nullptr);
    EXPECT_EQ(shop.GetTowerTicketProductByOrder(0), nullptr);
    EXPECT_EQ(shop.GetTowerTicketProductByOrder(2)->Id, 33);
    // An order beyond the last gives the row with the highest one, here 3, while 0 gives nothing.
    EXPECT_EQ(shop.GetTowerTicketProductByOrder(9)->Id, 31);
    EXPECT_EQ(shop.TryGetShopById(3)->GetTab(), 1);
    EXPECT_EQ(shop.TryGetShopById(20)->GetTab(), 0);
}

TEST(ShopTable, FollowsChainsAndSurvivesBrokenOnes) {
    const auto& shop = Load("Id,NextShopId\n2,3\n1,2\n3,0\n4,0\n5,6\n6,5\n7,99\n");
    EXPECT_THAT(shop.TryGetChainIdsByShopId(1), Pointee(ElementsAre(1, 2, 3)));
    // Row 2 comes first in the file, and 3 stays in the chain begun there although the one from 1
    // reaches it too.
    EXPECT_THAT(shop.TryGetChainIdsByShopId(3), Pointee(ElementsAre(2, 3)));
    EXPECT_EQ(shop.TryGetChainIdsByShopId(4), nullptr);
    // 5 and 6 point at each other; the chain stops before it would repeat 5.
    EXPECT_THAT(shop.TryGetChainIdsByShopId(6), Pointee(ElementsAre(5, 6)));
    // 99 has no row, so the chain ends at 7.
    EXPECT_THAT(shop.TryGetChainIdsByShopId(7), Pointee(ElementsAre(7)));
    EXPECT_EQ(shop.GetNextGoodsSourceId(3), 2);
    EXPECT_EQ(shop.GetNextGoodsSourceId(1), 0);
}
