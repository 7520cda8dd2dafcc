/*
 * Checks when a shop row can be bought, how long its sale window runs, and what a purchase takes
 * and gives. A test loads a small Shop table as text, moves the fixture's `now`, and then asks
 * Shop and SavedShopBuyRecord about a row. Tables and period events are static state shared by the
 * tests, so the constructor sets them up anew, and a test has to load its rows before it looks
 * them up. Some tests only write a buy record, while others go through the real grant with its
 * payment, restart or kill.
 */
#include "rules/shop/ShopSale.h"
#include "protocol/PPurchaseModel.pb.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/events/ServerEvents.h"
#include "rules/log/ClientLogManager.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopRules.h"
#include "tests/rules/Fixture.h"
#include "util/ServerEventKind.h"

namespace {
using namespace std::chrono_literals;
using UserData::SavedShopBuyRecord;

class ShopSaleTest : public PlayerTest {
protected:
    ShopSaleTest() {
        // A MaxCount of 0 sets no cap, so gold and diamonds can grow freely. The test that needs a
        // full purse loads an Item table of its own.
        Load(Table::Item, "Id,Type,MaxCount\n1,Gold,0\n4,Diamond,0\n7,TowerTicket,10\n");
        // An event left by an earlier test would cut the windows of a product with the same id.
        Shop::PeriodEvents.clear();
        Shop::SaleInfosStarted = false;
        UserData::SetMaxStageId(50);
    }
    // Each gives 300 gold for 10 diamonds; the columns say the rest.
    static void Sell(const std::string& columns, const std::map<int, std::string>& products) {
        // The order of the values must match that of `columns`: {1, "Daily,true"} becomes
        // "1,Item,1,300,Diamond,10,true,Daily,true".
        std::string rows;
        for (const auto& [id, values] : products) rows += fmt::format("{},Item,1,300,Diamond,10,true,{}\n", id, values);
        Load(Table::Shop,
             "Id,DataGroupType,TargetId,TargetCount,ShopGoodsType,Price,IsActive," + columns + "\n" + rows);
    }
    // The id must be in the loaded table, as the result is dereferenced unchecked.
    static const Table::tb_Shop& Row(int id) { return *Table::Shop.TryGetShopById(id); }
    void Give(int item, int count) { RewardManager::AddItem(item, count, MorvLogType::None, LogKey::None); }
    // Writes the buy record only: no diamonds are taken and no gold is given. The record carries
    // the product's current event id, which is how purchases of one run are told from those of the
    // next.
    static void Buy(const Table::tb_Shop& row) {
        SavedShopBuyRecord::AddShopBuyRecord(row.Id, Shop::GetProductEventId(row), 0);
    }
    // Starts a run at the present `now`, replacing the product's earlier one. With product 3 and
    // 5h the key is 7003 and the end lies 18,000 seconds after the start.
    void RunPeriodEvent(int product, int uniqueId, std::chrono::seconds length) {
        ServerEventDB event{.Key = 7000 + product, .ContentId = int(ServerEventKind::PeriodShop), .UniqueId = uniqueId};
        event.StartTime = uint32_t(TimeStamp::GetServerNow());
        event.EndTime = uint32_t(event.StartTime + length.count());
        event.Group = product;
        Shop::PeriodEvents[product] = event;
    }
};
}

TEST_F(ShopSaleTest, DailyProductComesBackAtMidnight) {
    // The fixture's day begins at midnight, so this is 23:59 and the single minute added below is
    // enough to reach the next day.
    now += 23h + 59min;
    Sell("LimitType,Alltime", {{1, "Daily,true"}});
    const auto& row = Row(1);
    EXPECT_TRUE(SavedShopBuyRecord::CanBuy(row));
    Buy(row);
    EXPECT_FALSE(SavedShopBuyRecord::CanBuy(row));
    now += 1min;
    EXPECT_TRUE(SavedShopBuyRecord::CanBuy(row));
}

TEST_F(ShopSaleTest, AClockSetBackBeforeTheBonusBringsNoDailyProductBack) {
    Sell("ShopCategoryType,LimitType,Alltime,IsActiveInShop", {{1, "Diamond,Daily,true,true"}});
    now += 12h;
    // The bonus runs from noon to noon of the next day, and the purchase below is made at 13:00.
    const uint32_t start = uint32_t(TimeStamp::GetServerNow()), end = start + 86'400;
    constexpr int kind = int(ServerEventKind::BonusShop), diamonds = int(ShopCategoryType::Diamond);
    // The event's group is the Diamond category, which ties the bonus to row 1.
    UserData::SaveRecord(ServerEventDB{kind, kind, 71, start, end, diamonds, end});
    ServerEvents::Load();
    now += 1h;
    Buy(Row(1));
    // The clock goes from 13:00 to 11:00, before the bonus began, and back to 13:00. Neither step
    // may pass for a new day or a new bonus. The reset runs after each check, so the check below
    // the loop covers what the last reset did.
    for (const auto jump : {-2h, 2h}) {
        now += jump;
        EXPECT_FALSE(SavedShopBuyRecord::CanBuy(Row(1)));
        SavedShopBuyRecord::ProcessCheckReset(Row(1));
    }
    EXPECT_FALSE(SavedShopBuyRecord::CanBuy(Row(1)));

    EXPECT_NE(Shop::GetSaleTagA(Row(1)), GoodsTagTypeA::New) << "the bonus is news, but not the product";
    // It is now 13:00 of the next day: the bonus ended an hour ago, and midnight has brought the
    // daily product back.
    now += 24h;
    SavedShopBuyRecord::ProcessCheckReset(Row(1));
    EXPECT_TRUE(SavedShopBuyRecord::CanBuy(Row(1)));
    EXPECT_NE(Shop::GetSaleTagA(Row(1)), GoodsTagTypeA::New) << "nor is it once the bonus is over";
}

TEST_F(ShopSaleTest, SpecialProductComesBackWithItsNextRun) {
    Sell("ShopCategoryType,LimitCount", {{2, "Special,3"}});
    const auto& row = Row(2);
    RunPeriodEvent(2, 71, 48h);
    // Three purchases use up the LimitCount of 3, but they carry run 71 and so don't count against
    // run 72.
    for (int i = 0; i < 3; ++i) Buy(row);
    EXPECT_FALSE(SavedShopBuyRecord::IsAvailable(row));
    RunPeriodEvent(2, 72, 48h);
    Shop::BuildSaleInfos();
    EXPECT_TRUE(SavedShopBuyRecord::IsAvailable(row));
}

TEST_F(ShopSaleTest, WindowEndsWithItsHoursOrItsEventAndRestartsOnlyAfterItsCoolTime) {
    Sell("CloseHours,CoolTime,IsActiveCooltime", {{3, "24,30,true"}, {4, "24,0,false"}});
    const auto &row = Row(3), &single = Row(4);
    const int start = TimeStamp::GetServerNow();
    RunPeriodEvent(3, 71, 5h);
    for (const auto* product : {&row, &single}) Shop::StartGoodsWindow(*product, start);
    // The event ends after 5 hours, sooner than the 24 CloseHours, so it cuts the window. Product
    // 4 has no event and keeps its full 24 hours.
    EXPECT_EQ(SavedShopBuyRecord::GetSavedShopBuyRecord(3)->endTime, start + 5 * 3600);
    EXPECT_EQ(SavedShopBuyRecord::GetSavedShopBuyRecord(4)->endTime, start + 24 * 3600);
    EXPECT_FALSE(Shop::CanStartGoodsWindow(row, start));
    // The 30 hours of cool time count from the start of the window, not from its end: at 29 hours
    // it is too early, at 31 it is allowed, although 5 + 30 would be 35.
    now += 29h;
    EXPECT_FALSE(Shop::CanStartGoodsWindow(row, TimeStamp::GetServerNow()));
    now += 2h;
    EXPECT_TRUE(Shop::CanStartGoodsWindow(row, TimeStamp::GetServerNow()));
    EXPECT_FALSE(Shop::CanStartGoodsWindow(single, TimeStamp::GetServerNow())); // Never again.
}

TEST_F(ShopSaleTest, AnEventThatIsOverCutsNoWindow) {
    Sell("CloseHours", {{3, "24"}});
    RunPeriodEvent(3, 71, 5h);
    // The event ended an hour ago but is still in PeriodEvents. Taking its end as the limit would
    // close the window before it opened.
    now += 6h;
    const int start = TimeStamp::GetServerNow();
    Shop::StartGoodsWindow(Row(3), start);
    EXPECT_EQ(SavedShopBuyRecord::GetSavedShopBuyRecord(3)->endTime, start + 24 * 3600);
}

TEST_F(ShopSaleTest, MoneyIsNotAskedOfThePlayersGoods) {
    // The price is in Cash, which isn't among the player's items, so the check must pass although
    // nothing was given to pay with.
    Load(Table::Shop,
         "Id,DataGroupType,TargetId,TargetCount,ShopGoodsType,Price,IsActive\n10,Item,4,100,Cash,3,true\n");
    EXPECT_TRUE(Shop::CanBuyProduct(Row(10), PurchaseCheck::Buy));
}

TEST_F(ShopSaleTest, BuildingTheListKeepsAWindowOfItsOwn) {
    Sell("ShopCategoryType,CloseHours", {{5, "Special,24"}});
    const auto& row = Row(5);
    RunPeriodEvent(5, 71, 120h);
    Shop::StartGoodsWindow(row, TimeStamp::GetServerNow());
    // The window ends after 24 hours and the event after 120. Building the list must show the
    // window's end and not stretch it to that of the event.
    const int end = SavedShopBuyRecord::GetSavedShopBuyRecord(5)->endTime;
    const auto infos = Shop::BuildSaleInfos();
    ASSERT_EQ(infos.size(), 1u);
    EXPECT_EQ(int(infos[0].saleEndTime), end);
    EXPECT_EQ(infos[0].eventUniqueId, 71);
}

TEST_F(ShopSaleTest, ChainIsSoldOneAfterTheOther) {
    // NextShopId links 6 to 7 and 7 to 8, and 0 ends the chain. The trigger is quoted because its
    // comma would otherwise split the column.
    Sell("NextShopId,UnlockTrigger", {{6, "7,"}, {7, "8,"}, {8, "0,\"[StageLevel,999]\""}});
    const auto& last = Row(8);
    EXPECT_FALSE(SavedShopBuyRecord::IsAvailable(last));
    Buy(Row(7));
    EXPECT_TRUE(SavedShopBuyRecord::IsAvailable(last)); // Without its own trigger.
}

TEST_F(ShopSaleTest, PurchaseIsPaidAndGivenOrNeither) {
    Sell("LimitCount", {{9, "2"}});
    const auto& row = Row(9);
    Give(FixedItemId::Diamond, 15);
    const int gold = RewardManager::GetGold(), diamonds = RewardManager::GetDiamond();
    EXPECT_TRUE(Shop::CanBuyProduct(row, PurchaseCheck::Buy));
    EXPECT_EQ(Shop::GrantPurchasedProduct(row).size(), 1u);
    EXPECT_EQ(RewardManager::GetGold(), gold + 300);
    EXPECT_EQ(RewardManager::GetDiamond(), diamonds - 10);
    EXPECT_EQ(ClientLogManager::GetFinishedRecords().back().new_num2, diamonds - 10) << "the log tells what is left";
    EXPECT_EQ(SavedShopBuyRecord::GetSavedShopBuyRecord(9)->clientCount, 1);
    // After a restart the amounts come from what was stored, so payment and count must both have
    // been written by then.
    Restart();
    EXPECT_EQ(RewardManager::GetDiamond(), diamonds - 10);
    EXPECT_EQ(SavedShopBuyRecord::GetSavedShopBuyRecord(9)->serverCount, 1);
}

TEST_F(ShopSaleTest, KilledPurchaseIsWholeOrNotThere) {
    Sell("LimitCount", {{11, "2"}});
    const auto& row = Row(11);
    Give(FixedItemId::Diamond, 10);
    const int gold = RewardManager::GetGold(), diamonds = RewardManager::GetDiamond();
    // The first function is cut off at its commits, and the second looks at what is left each
    // time.
    KillAtEveryCommit([&] { Shop::GrantPurchasedProduct(row); },
                      [&] {
                          // The gold decides which outcome to expect, and diamonds and count must
                          // agree with it. A purchase that never happened may have no record at
                          // all, hence the null check below.
                          const bool isGiven = RewardManager::GetGold() == gold + 300;
                          const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(11);
                          EXPECT_EQ(RewardManager::GetGold(), isGiven ? gold + 300 : gold);
                          EXPECT_EQ(RewardManager::GetDiamond(), isGiven ? diamonds - 10 : diamonds);
                          EXPECT_EQ(record ? record->clientCount : 0, isGiven ? 1 : 0);
                      });
}

TEST_F(ShopSaleTest, OrderWithoutGoodsStaysOpen) {
    Sell("LimitCount", {{12, "0"}});
    std::vector<std::string> delivered;
    PMPurchaseOrder order;
    order.set_orderid("A1");
    // An order without items is not delivered and its id is not added to the list, which holds
    // "A1" just once after the second call.
    EXPECT_FALSE(Shop::DeliverPurchaseOrder(order, delivered));
    order.add_items()->set_productid("12");
    EXPECT_TRUE(Shop::DeliverPurchaseOrder(order, delivered));
    EXPECT_EQ(delivered, std::vector<std::string>{"A1"});

    // The answer was lost, and the order comes again.
    const int gold = RewardManager::GetGold();
    Restart();
    // The repeated order is answered as delivered, with an empty list of goods, so the gold stays
    // as it was.
    EXPECT_TRUE(Shop::DeliverPurchaseOrder(order, delivered)->empty());
    EXPECT_EQ(RewardManager::GetGold(), gold);
}

TEST_F(ShopSaleTest, NothingIsSoldThatCantBeBought) {
    Load(Table::Item, "Id,Type,MaxCount\n1,Gold,300\n4,Diamond,0\n");
    Sell("LimitCount", {{13, "1"}, {14, "0"}});
    Give(FixedItemId::Diamond, 25);
    // This purchase fills the gold up to its MaxCount of 300 and uses up the LimitCount of row 13.
    // Row 14 has no limit of its own, so only the full purse can stop it.
    EXPECT_EQ(Shop::GrantPurchasedProduct(Row(13)).size(), 1u);
    const int gold = RewardManager::GetGold();
    EXPECT_TRUE(Shop::GrantPurchasedProduct(Row(13)).empty()) << "sold out";
    EXPECT_TRUE(Shop::GrantPurchasedProduct(Row(14)).empty()) << "nobody can own more";
    // 25 - 10 = 15, still enough for another purchase, so the refusals above don't come from a
    // lack of diamonds.
    EXPECT_EQ(RewardManager::GetDiamond(), 15);
    EXPECT_EQ(RewardManager::GetGold(), gold);
}

TEST_F(ShopSaleTest, ABonusIsGivenOnce) {
    Sell("LimitCount", {{15, "0"}});
    Give(FixedItemId::Diamond, 20);
    UserData::SavedBaseData::SaveShopBonusRecord(15, 30, false, 9, 0);
    // The first purchase gives 300 and the bonus of 30, the second only 300, which makes 630. The
    // 20 diamonds pay for exactly these two.
    for (const int gold : {300 + 30, 300 + 30 + 300}) {
        Shop::GrantPurchasedProduct(Row(15));
        EXPECT_EQ(RewardManager::GetGold(), gold);
    }
}

TEST_F(ShopSaleTest, AWindowOfAClockThatWasAheadIsOver) {
    Sell("CloseHours,CoolTime,IsActiveCooltime", {{14, "6,72,true"}});
    now += 24h * 365;
    Shop::StartGoodsWindow(Row(14), TimeStamp::GetServerNow());
    EXPECT_TRUE(SavedShopBuyRecord::IsAvailable(Row(14)));
    // The window now starts a year ahead. Comparing only its end with the clock would keep it open
    // for a year and six hours, so a start in the future has to count as over.
    now -= 24h * 365;
    EXPECT_FALSE(SavedShopBuyRecord::IsAvailable(Row(14)));
    EXPECT_TRUE(Shop::CanStartGoodsWindow(Row(14), TimeStamp::GetServerNow())) << "and its cool time too";
}

TEST_F(ShopSaleTest, TicketsGetDearerWithinADay) {
    Load(Table::Shop, "Id,ShopCategoryType,DataGroupType,TargetId,TargetCount,Order,IsActive\n"
                      "20,Towerticket,Item,7,1,1,true\n21,Towerticket,Item,7,1,2,true\n");
    const auto* first = Shop::GetTowerTicketGoods();
    ASSERT_TRUE(first);
    Buy(*first);
    // Both rows sell the same ticket and differ in Order. A purchase moves the offer on to the
    // next row, and a day later it starts again with the first.
    EXPECT_NE(Shop::GetTowerTicketGoods(), first);
    now += 24h;
    EXPECT_EQ(Shop::GetTowerTicketGoods(), first);
}
