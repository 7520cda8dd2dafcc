/*
 * Grants, spends and shows rewards against the player state that EconomyTest, aliased here as
 * RewardsTest, prepares. Most tests change an amount through an Add function or Give, then compare
 * the stored balances and the returned lines, which are what the player is shown. A change takes a
 * log key, and NewKey supplies a fresh one unless a test wants to see what a used key does. Time
 * is the variable now: a test moves it by hand and calls the matching refill function before it
 * reads the hearts again. Later tests go on to purchases, boosters and choices that wait, some of
 * them with a failure in the middle.
 */
#include "protocol/PCommon.pb.h"
#include "protocol/PMailRewardItem.pb.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/SavedChoice.h"
#include "rules/plays/StageRules.h"
#include "rules/service/ServiceData.h"
#include "rules/shop/PendingShopRecords.h"
#include "rules/stages/PlayState.h"
#include "tests/rules/EconomyFixture.h"

using namespace RewardManager;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
using RewardsTest = EconomyTest;

// The sequence number stands in for a count: the difference between two readings is the number of
// records logged between them.
int LogCount() {
    return int(UserData::GetLogSeq());
}
}

// ---- Currencies ----

TEST_F(RewardsTest, SpendsWhatWasPaidForFirst) {
    // 30 paid and 100 free. A spend of 50 empties the paid pool first and takes the remaining 20
    // from the free one, which leaves 80.
    Set(30, 100);
    const int logs = LogCount();
    AddGold(-50, System, NewKey());
    EXPECT_EQ(GetPaidGold(), 0);
    EXPECT_EQ(GetFreeGold(), 80);
    EXPECT_EQ(LogCount(), logs + 3) << "one for each pool, and one of the quest that it has reached";
    EXPECT_EQ(Progress(QuestConditionType::GoldUseSum).value, 50);

    Set(30, 100);
    // 20 fits into the 30 paid, so the free pool is not touched.
    AddGold(-20, System, NewKey());
    EXPECT_EQ(GetPaidGold(), 10);
    EXPECT_EQ(GetFreeGold(), 100);
    // Asks for 500 with 110 left: the balance stops at zero and does not go negative.
    AddGold(-500, System, LogKey::None); // The key is used up.
    EXPECT_EQ(GetGold(), 0);
}

TEST_F(RewardsTest, AmountsStopAtTheirMaximum) {
    // The plain sum would be 2,199,999,999, which is above the maximum of 2,100,000,000 and also
    // above what an int32 can hold, so the limit has to be applied without overflowing on the way.
    Set(0, 2'099'999'999);
    AddGold(100'000'000, System, NewKey());
    EXPECT_EQ(GetFreeGold(), 2'100'000'000);
    // Each pool is within its own maximum, but together they come to 4,100,000,000, so the total
    // stops at the largest int32.
    UserData::SetPaidGold(2'000'000'000);
    EXPECT_EQ(GetGold(), INT32_MAX) << "both together";

    // A maximum of zero counts as no maximum. Used as a real limit it would cut the 4 and 7 hearts
    // set below down to nothing.
    LoadConstants("MaxHeart,0\nMaxPaidOccupyHeart,0\n");
    UserData::SetHeart(4);
    UserData::SetPaidOheart(7);
    AddHeart(1, System, NewKey());
    AddOheart(1, System, NewKey());
    EXPECT_EQ(GetHeart(), 5) << "a missing constant takes nothing away";
    EXPECT_EQ(GetPaidOheart(), 8);
}

TEST_F(RewardsTest, KeepsThePoolsOfDiamondsAndTicketsApart) {
    // The log type picks the pool: the same item 4 lands in the paid pool after a purchase, and in
    // the one counted as item 97 for System.
    AddItem(4, 10, MorvLogType::InappPurchase, NewKey());
    AddItem(4, 5, System, NewKey());
    EXPECT_EQ(GetPaidDiamond(), 10);
    EXPECT_EQ(GetCount(97), 5);
    EXPECT_FALSE(AddItem(98, 5, System, NewKey())) << "only the service names a pool";
    // 10 paid, 5 under item 97 and 5 under item 98 make the total of 20; the refused call before
    // this has added nothing.
    EXPECT_TRUE(AddItem(98, 5, MorvLogType::Admin, NewKey()));
    EXPECT_EQ(GetDiamond(), 20);

    UserData::SetTowerTicket(0);
    // DayChange fills the daily pool with 1 and System the paid one with 5. Spending 2 afterwards
    // takes the single daily ticket, and the one that is short is not drawn from the paid pool.
    AddTowerTicket(1, MorvLogType::DayChange, NewKey());
    AddTowerTicket(5, System, NewKey());
    EXPECT_EQ(UserData::GetTowerUpdateTime(), TimeStamp::GetServerNow());
    AddTowerTicket(-2, System, NewKey());
    EXPECT_EQ(GetTowerTicket(), 0);
    EXPECT_EQ(GetPaidTowerTicket(), 5) << "a spend stays in its pool";
}

TEST_F(RewardsTest, AnswersFalseForWhatIsRefused) {
    EXPECT_FALSE(AddItem(12'345, 1, System, NewKey()));
    EXPECT_THAT(Give(31, 5), IsEmpty()) << "its season is not known";
    EXPECT_EQ(GetCount(31), 0);
    // No expectation follows: it is enough that the call returns without throwing.
    SpendShopGoods(ShopGoodsType::Cash, 5, System, NewKey());
    EXPECT_EQ(Give(2, 1).size(), 1u) << "a heart for a full player is shown all the same";
}

// ---- Hearts ----

TEST_F(RewardsTest, HeartsComeBackWithTime) {
    // With IngameStart as the cause the amount is not taken literally: -3 still leaves 4 of 5
    // hearts. The next call, with System, does take all 4.
    AddHeart(-3, MorvLogType::IngameStart, NewKey());
    EXPECT_EQ(GetHeart(), 4) << "a play costs one";
    AddHeart(-4, System, NewKey());
    // A heart takes 30 minutes, so 75 minutes bring two and leave 15 minutes of the third interval
    // to wait. A tick is 100 nanoseconds, hence 600'000'000 to the minute.
    now += 75min;
    ApplyHeartRefill();
    EXPECT_EQ(GetHeart(), 2);
    EXPECT_EQ(GetHeartRefillRemainingTicks(), 15 * 600'000'000LL) << "half an interval counts on";

    now += 15min;
    ApplyHeartRefill();
    EXPECT_EQ(GetHeart(), 2) << "not before the interval is over";
    // 90 minutes have now passed since the second heart. Two more arrive, for the marks at 30 and
    // 60 minutes; the one due at exactly 90 needs a moment longer, just as above.
    now += 60min;
    ApplyHeartRefill();
    EXPECT_EQ(GetHeart(), 4);
    // A day holds 48 intervals, but the refill stops at 5 and clears its start time, so that a
    // full player has no interval running.
    now += 24h;
    ApplyHeartRefill();
    EXPECT_EQ(GetHeart(), 5);
    EXPECT_EQ(GetHeartRefillStart(), 0);
}

TEST_F(RewardsTest, RefillsBearAMissingConstantAndAClockSetBack) {
    AddNHeart(-5, System, NewKey());
    // An interval of zero minutes must neither be divided by nor fill the hearts at once: after a
    // whole day there are still none.
    LoadConstants("NightHeartRefillMinutes,0\n");
    now += 24h;
    ApplyNHeartRefill();
    EXPECT_EQ(GetNHeart(), 0);

    LoadConstants("");
    // The start of the refill now lies a year in the future. The wait is cut to one interval of 60
    // minutes, and counting goes on from the new time, so that 61 minutes later one heart is
    // there.
    now -= 24h * 365;
    EXPECT_EQ(GetNHeartRefillRemainingTicks(), 60 * 600'000'000LL) << "an hour, not a year";
    now += 61min;
    ApplyNHeartRefill();
    EXPECT_EQ(GetNHeart(), 1);
}

TEST_F(RewardsTest, HeartsOfFriendsAreTakenAsFarAsThereIsRoom) {
    std::vector<int> ids;
    for (const char* friendName : {"a", "b", "c"})
        ids.push_back(UserData::Create<UserData::SavedHeartPocket>(friendName, friendName).id);
    // With 3 of 5 hearts there is room for two, so two of the three pockets are emptied and the
    // third is kept for later.
    UserData::SetHeart(3);
    UserData::SavedHeartPocket::ReceiveAutoHeartFromPocket(ids);
    EXPECT_EQ(GetHeart(), 5);
    EXPECT_EQ(UserData::SavedHeartPocket::GetAllHeartPocket().size(), 1u);
}

// ---- Grants ----

TEST_F(RewardsTest, PartsBeyondTheTopLevelBecomeGold) {
    auto& character = *UserData::SavedCharacter::GetSavedCharacterWithDefaultData(100'100);
    const auto give = [] { return GiveReward(DataGroupType::Characterpart, 100'100, 30, System, NewKey()); };
    EXPECT_THAT(give(), ElementsAre(Line(DataGroupType::Characterpart, 100'100, 30)));

    // At level 5 the character has no more use for parts, and the same grant turns into gold at
    // 100 for each part: 30 parts give 3'000.
    character.level = 5;
    const auto lines = give();
    ASSERT_EQ(lines.size(), 1u);
    // The line carries both amounts: count is the gold that was added, displayCount the parts that
    // it replaces.
    EXPECT_EQ(lines[0].count, 3'000);
    EXPECT_EQ(lines[0].displayCount, 30);
    EXPECT_EQ(lines[0].ReplacedId, 100'100);
    EXPECT_TRUE(lines[0].isReplacedPiece);
    EXPECT_EQ(GetFreeGold(), 3'000);
    // The two replaced lines join into one with 30 + 30 parts to show, while the ordinary item
    // line stays by itself.
    const auto merged = Rewards::MergeLines({lines[0], lines[0], ItemLine(1, 5)});
    ASSERT_EQ(merged.size(), 2u);
    EXPECT_EQ(merged[0].displayCount, 60) << "the charms, not their gold";
}

TEST_F(RewardsTest, EndlessTimesAddUpToThoseThatCanBeShown) {
    // Two items of the same buff, worth 30 and 60 minutes. Three halves make 90 minutes, for which
    // there is no item, so they are shown as one of 60 and one of 30.
    Load(Table::Item, "Id,Type\n20000030,Buff\n20000060,Buff\n");
    Load(Table::Buff, "Id,ItemId,Minute\n20000030,2,30\n20000060,2,60\n");
    const RewardInfo half = ItemLine(20'000'030, 1, MorvLogType::None),
                     hour = ItemLine(20'000'060, 1, MorvLogType::None);
    EXPECT_THAT(Rewards::MergeLines({half, half, half}), ElementsAre(hour, half));
}

TEST_F(RewardsTest, APackageGivesAllThatItHolds) {
    const LogKey key = NewKey();
    AddGold(1, System, key); // Uses the key up.
    EXPECT_FALSE(PendingRewards::WasAnyGranted);
    // The used key does not hold the package back. The flag was still false after the gold above
    // and is set by this grant.
    EXPECT_THAT(GiveReward(DataGroupType::Item, Package, 1, System, key),
                ElementsAre(ItemLine(1, 100), ItemLine(21, 2), Line(DataGroupType::Character, 100'100, 1)));
    EXPECT_TRUE(PendingRewards::WasAnyGranted);
    EXPECT_THAT(Give(Package, 1), ElementsAre(ItemLine(1, 100), ItemLine(21, 2))) << "the character is owned";
    EXPECT_EQ(GetCount(21), 4);
    // A package that leads back to itself gives nothing, where following its contents would never
    // end.
    EXPECT_THAT(Give(301, 1), IsEmpty()) << "it holds itself";
    // AddItem opens a package as well: item 21 goes from 4 to 6.
    AddItem(Package, 1, System, NewKey());
    EXPECT_EQ(GetCount(21), 6);
    EXPECT_EQ(ClientLogManager::GetFinishedRecords().back().data_num5, int(System)) << "the cause of the package";
    // Expanding only lists the contents. It ignores what is owned, so the character is among the
    // three lines again, and a count of 5 adds no further lines.
    EXPECT_EQ(Rewards::ExpandPackage(DataGroupType::Item, Package, 5)->size(), 3u);
}

TEST_F(RewardsTest, EndlessHeartsHoldByDayAndByNightAndEnd) {
    // Two items of 30 minutes give 3'600 seconds, and the one grant starts the buff of the day
    // heart, item 2, as well as that of the night heart, item 5.
    EXPECT_THAT(Give(90'000'030, 2), ElementsAre(ItemLine(90'000'030, 2)));
    for (const auto& [mode, heart] : {std::pair(IngameType::Normal, 2), std::pair(IngameType::Night, 5)}) {
        EXPECT_EQ(GetBuffRemainSec(heart), 3'600);
        EXPECT_EQ(Stages::GetPlayTicketCount(mode), Stages::UnlimitedCount);
    }
    now += 1h;
    // At exactly the end the day check still says yes and the night check no. The ticket count
    // does not follow the day check here: both modes are back to counting hearts.
    EXPECT_TRUE(IsHeartBuffActive()) << "for one second more";
    EXPECT_FALSE(IsNHeartBuffActive());
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Normal), GetHeart());
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Night), GetNHeart());
}

TEST_F(RewardsTest, GivesOnlyWhatMayBeGiven) {
    EXPECT_TRUE(GiveCharacter(100'200, System));
    EXPECT_FALSE(GiveCharacter(100'200, System)) << "twice";
    EXPECT_FALSE(GiveCharacter(100'101, MorvLogType::Init)) << "no start character";
    EXPECT_TRUE(GiveCharacter(100'101, System));
    EXPECT_TRUE(HasReward(DataGroupType::Character, 100'101, 1));
    EXPECT_FALSE(HasReward(DataGroupType::Character, 100'100, 1)) << "a skin alone makes no character";
    EXPECT_TRUE(GiveProfile(2, System));
    EXPECT_FALSE(GiveProfile(2, System));
    EXPECT_TRUE(HasReward(DataGroupType::Profile, 2, 1));

    // Only 100'200 is listed, since the skin 100'101 was given without its character 100'100.
    EXPECT_THAT(Characters::GetOwnedIds(), ElementsAre(100'200));
    GiveCharacter(100'100, System);
    EXPECT_THAT(Characters::GetOwnedSorted(CharacterSortType::GradeHigh), ElementsAre(100'200, 100'100));
    // Level 3 moves 100'100 to the front, although it comes second by grade.
    UserData::SavedCharacter::GetSavedCharacter(100'100)->level = 3;
    EXPECT_THAT(Characters::GetOwnedSorted(CharacterSortType::LevelHigh), ElementsAre(100'100, 100'200));
}

TEST_F(RewardsTest, ABonusGoesToTheCharacterOfItsReward) {
    GiveCharacter(100'100, System);
    GiveCharacter(100'200, System);
    const auto reward = [](int id, MorvLogType logType) {
        PMReward reward;
        reward.set_type(Schema::DataGroupType(DataGroupType::Item));
        reward.set_id(id);
        reward.set_count(3);
        reward.set_logtype(int(logType));
        return reward;
    };
    constexpr auto bonus = MorvLogType::WishRewardCharacterBonus;
    // Five rewards go in and four lines come out, because the unknown item 12'345 is dropped. Item
    // 14 names no character, so one is picked during the conversion, and the bonus at the end must
    // name the same one as the first line. Ten rounds make a match by luck unlikely.
    for (int i = 0; i < 10; ++i) {
        const auto lines = ConvertServerRewards(
            {reward(14, System), reward(1, System), reward(12'345, System), reward(14, System), reward(14, bonus)});
        ASSERT_EQ(lines.size(), 4u);
        EXPECT_EQ(lines[0].type, DataGroupType::Characterpart);
        EXPECT_EQ(lines[3].id, lines[0].id);
    }
    EXPECT_TRUE(IsPackageReward(reward(Package, System)));
    EXPECT_EQ(DataGroupReward(reward(1, System)).count, 3);
}

TEST_F(RewardsTest, ChoicesWaitForThePlayer) {
    // The line is shown at once, but the parts are not given yet: a pending choice is stored until
    // the player names a character.
    EXPECT_THAT(Give(24, 10), ElementsAre(ItemLine(24, 10)));
    ASSERT_EQ(UserData::GetPendingChoices().size(), 1u);
    const int id = UserData::GetPendingChoices()[0]->id;
    EXPECT_FALSE(UserData::ReceiveChoiceReward(id, 999'900, System)) << "there is no such character";
    EXPECT_EQ(UserData::GetPendingChoices().size(), 1u);
    // Stops the program at each commit in turn. In every state found afterwards, the 10 parts are
    // there exactly when the choice is gone, so it can be neither lost nor used twice. The
    // character may not exist before the grant, hence the null check.
    KillAtEveryCommit([&] { UserData::ReceiveChoiceReward(id, 100'100, System); },
                      [] {
                          const auto* character = UserData::SavedCharacter::GetSavedCharacter(100'100);
                          EXPECT_EQ((character ? character->partCount : 0) == 10,
                                    UserData::GetPendingChoices().empty());
                      });
}

// ---- Boosters ----

TEST_F(RewardsTest, ABoosterIsSpentOnce) {
    Give(21, 3);
    auto* slot = Boosters::GetIngameSlotByPosition(0);
    ASSERT_TRUE(slot);
    EXPECT_EQ(slot->GetCount(), 3);
    slot->SetCount(1); // It lags behind.
    slot->state = IngameItemSlotState::Use;
    // The stored count decides, not the slot's own: 3 becomes 2, and the slot is brought up to
    // date. Counting down from the slot's 1 would have shown none left.
    slot->ConsumeBooster();
    EXPECT_EQ(GetCount(21), 2);
    EXPECT_EQ(slot->GetCount(), 2);
    EXPECT_EQ(slot->state, IngameItemSlotState::None);

    // A free use leaves the stored count alone.
    slot->state = IngameItemSlotState::Free;
    slot->ConsumeBooster();
    EXPECT_EQ(GetCount(21), 2);
    // 2 + 148 make 150, which the text shortens.
    AddItem(21, 148, System, NewKey());
    EXPECT_EQ(slot->GetCountText(), "99+");

    auto* start = Boosters::GetStartSlotByPosition(0);
    // Both slots are set to Use, yet only the start slot is listed as active.
    start->state = slot->state = IngameItemSlotState::Use;
    EXPECT_THAT(Boosters::GetActiveSlots(), ElementsAre(start));
    start->ConsumeBooster();
    EXPECT_EQ(start->state, IngameItemSlotState::Use) << "none left to use";
    EXPECT_EQ(Boosters::BuildItemList().size(), 2u);

    // The slot pointer is used again after this, so clearing has to reset the slots in place and
    // must not replace them.
    PlayState::Clear();
    EXPECT_EQ(slot->GetCount(), 0);
    EXPECT_THAT(Boosters::GetActiveSlots(), IsEmpty());
}

TEST_F(RewardsTest, NothingRemainsOfAnUndoneGrant) {
    // The exception makes Transaction undo the grant and return false. The booster slot keeps a
    // count of its own in memory, so it has to be taken back along with the stored data.
    EXPECT_FALSE(UserData::Transaction([] {
        Give(Package, 1);
        throw std::runtime_error("the shop has closed");
    }));
    EXPECT_EQ(GetGold(), 0);
    EXPECT_EQ(Boosters::GetSlot(21)->GetCount(), 0);
}

TEST_F(RewardsTest, PurchasesArriveOneByOne) {
    // Two purchases are open for shop 7. Each call uses up one, so the shop stays pending after
    // the first and not after the second; a third finds nothing and does no harm.
    UserData::SavedBaseData::SetShopJson(
        R"({"ListShopPandingRecords":[{"ShopId":7,"GoodsKey":"k","PaddingCount":2,"IsEnd":false}]})");
    Shop::ConsumePendingRecord(7);
    EXPECT_TRUE(Shop::IsPurchasePending(7));
    Shop::ConsumePendingRecord(7);
    EXPECT_FALSE(Shop::IsPurchasePending(7));
    Shop::ConsumePendingRecord(7);
    // Text that cannot be parsed counts as no pending purchase and must not throw.
    UserData::SavedBaseData::SetShopJson("{damaged");
    EXPECT_FALSE(Shop::IsPurchasePending(7));
}

TEST_F(RewardsTest, WhatAPurchaseBroughtWaitsToBeShown) {
    PendingRewards::RegisterPurchaseRewards("order", 7, {ItemLine(1, 5)});
    // A second report of the same order, this time empty, must not wipe out the rewards already
    // registered.
    PendingRewards::RegisterPurchaseRewards("order", 7, {});
    ASSERT_TRUE(PendingRewards::GetPurchaseRewards("order", 7));
    EXPECT_THAT(*PendingRewards::GetPurchaseRewards("order", 7), ElementsAre(ItemLine(1, 5)));
    PendingRewards::RemovePurchaseRewards("order", 7);
    EXPECT_FALSE(PendingRewards::GetPurchaseRewards("order", 7));
}

TEST_F(RewardsTest, HeartBuffMakesPlaysFree) {
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::League), RewardManager::GetHeart());
    // Normal and League both draw on the day hearts, so this one buff frees both. Night has hearts
    // of its own and still counts them.
    UserData::SavedBuff::AddBuff(FixedItemId::Heart, 30);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Normal), Stages::UnlimitedCount);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::League), Stages::UnlimitedCount);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Night), RewardManager::GetNHeart());
    EXPECT_EQ(Stages::ToBaseId(1'000'012), 12);
    EXPECT_EQ(Stages::ToBaseId(999'999), 999'999);
}
