// The game's own tables, played: what is for sale can be bought and pays for itself in no circle, and what quests ask
// for can be done.
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/goods/Items.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassRewards.h"
#include "rules/passes/PassSettlement.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "rules/service/LocalSchedule.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "rules/shop/ShopSale.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/StartChecks.h"
#include "tables/AllTables.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "tests/rules/Fixture.h"
#include <random>

using namespace UserData;
using namespace std::chrono_literals;

namespace {
// Gives the tests the built tables instead of small ones, with a player who is far enough to use
// them, and the helpers that claim, play quests and buy. The helpers report by EXPECT what gives
// nothing, so a test need only ask whether its list of wanted ids ends up empty.
class RealTablesTest : public PlayerTest {
protected:
    // All tables are read before the first PostLoad, so that one may look into another. The
    // indices come next, as they are made from the rows, then the restart and the start checks, so
    // that the player begins with these tables. 180 stars are three for each of 60 stages.
    RealTablesTest() {
        for (const auto& [name, table, stays] : Table::AllTables())
            table.Load(Files::Read(fmt::format("build/content/Table/{}.csv", name)).Text());
        for (const auto& [name, table, stays] : Table::AllTables()) table.PostLoad();
        QuestManager::BuildIndices();
        Restart();
        StartChecks::Run();
        SetMaxStageId(61);
        SetStarCount(180);
    }
    // The tables are global and outlive the test. Loading an empty text removes their rows, and
    // the second PostLoad renews what was derived from them, so later tests don't meet this
    // content.
    ~RealTablesTest() override {
        for (const auto& [name, table, stays] : Table::AllTables()) table.Load("");
        for (const auto& [name, table, stays] : Table::AllTables()) table.PostLoad();
    }

    // A negative count takes goods away. Item 0 and count 0 are passed over, as callers work the
    // two out and may arrive at nothing to add.
    static void Add(int item, int count) {
        const LogKey key = ClientLogManager::NewKey(MorvLogType::Cheat);
        if (item != 0 && count != 0) RewardManager::AddItem(item, count, MorvLogType::Cheat, key);
    }

    // A closed claim is an ordinary answer and returns false. An open one that pays no lines is a
    // fault of the tables: it fails the test but still returns true, so the caller doesn't try it
    // forever.
    static bool Take(const Rewards::Claim& claim, const Rewards::RewardTriple& reward) {
        if (!claim.isOpen()) return false;
        const auto lines = Rewards::ClaimReward(claim, reward);
        EXPECT_TRUE(lines && !lines->empty()) << claim.tableId << " gives nothing";
        return true;
    }
    static bool Claim(const Table::tb_StarAdventure& row) {
        return Take(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
    }
    // The id must be a row of PassReward, since the result of the lookup is followed unchecked.
    static bool ClaimStep(int id, PassSide side) {
        const auto& row = *Table::PassReward.TryGetPassRewardById(id);
        return Take(Rewards::ClaimOf(row, side), row.GetReward(side));
    }
    // Plays until the quest is done.
    static bool DoAndClaim(const Table::tb_Quest& row) {
        // One update of the whole goal is enough, wherever the quest stood before. A quest that
        // repeats can therefore be played and claimed again with the same call.
        QuestProgressUpdater::ApplyQuestUpdates({{row.QuestConditionType, row.ConnectId, row.QuestGoalCount}});
        const bool isDone = Take(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
        EXPECT_TRUE(isDone) << "quest " << row.Id;
        return isDone;
    }

    // A Qel pass has its own quests for each day. The other kind offers all quests of its group at
    // once, so those already received are left out here. The pointers lead into the Quest table
    // and last until it is loaded again.
    static std::vector<const Table::tb_Quest*> GetOpenPassQuests() {
        if (Passes::IsQel()) return Passes::GetTodayQuests();
        std::vector<const Table::tb_Quest*> open;
        for (const auto* quest : *Table::Quest.TryGetQuestsByGroup(Passes::GetCurrentGroup()))
            if (UserData::SavedQuest::GetQuestState(quest->Id) != RewardStateType::Received) open.push_back(quest);
        return open;
    }

    // Buys the product if it is on sale now.
    bool TryBuy(const Table::tb_Shop& row) {
        // A million of the currency, so that a refusal below never comes from the price but from
        // the product's own conditions.
        Add(Items::GetIdOfGoodsType(row.ShopGoodsType), 1'000'000);
        // Must come before the question whether it can be bought, as an offer with a time window
        // would otherwise count as closed.
        Shop::StartGoodsWindow(row, TimeStamp::GetServerNow());
        if (!Shop::CanBuyProduct(row, PurchaseCheck::Buy)) return false;
        const auto lines = Shop::GrantPurchasedProduct(row);
        EXPECT_FALSE(lines.empty()) << "product " << row.Id << " gives nothing";
        // Adds up what the product returns in the currency it was paid with. A price of 100 that
        // brings back 120 would let the player go round in circles without end; bringing back 100
        // is just allowed. Products without a price are left out, since there is nothing to win
        // back.
        int64_t back = 0;
        for (const RewardInfo& line : lines)
            if (line.type == DataGroupType::Item && row.Price > 0 &&
                line.id == Items::GetIdOfGoodsType(row.ShopGoodsType))
                back += line.count;
        EXPECT_LE(back, row.Price) << "product " << row.Id << " pays for itself";
        return true;
    }
};

// Goals that end with what the game has.
int HighestCount(const Table::tb_Quest& quest) {
    using enum QuestConditionType;
    // Gives an upper bound for a goal: what the loaded tables hold at most, such as the last open
    // stage or the number of zones.
    const int stages = Table::Zone.GetLastOpenStage(), zones = int(std::ranges::distance(Table::Zone.GetRows()));
    const auto looks = [](ProfileType type) {
        return int(std::ranges::count_if(Table::Profile.GetRows(),
                                         [&](const auto& entry) { return entry.second.ProfileType == type; }));
    };
    switch (quest.QuestConditionType) {
    case StageClearNormal:
    case Normal3StarClear:
    case StageClearNight:
    case ContinueClearNormal: return stages;
    // A stage gives up to three stars, so 60 open stages would allow a goal of 180 but not 181.
    case GetStar: return 3 * stages;
    case ZoneClear:
    case FullClearZone:
    case NightclearZone: return zones;
    case GetProfileImage: return looks(ProfileType::Image);
    case GetProfileFrame: return looks(ProfileType::Frame);
    // ConnectId is the grade here and must be a number, or std::stoi throws and the test fails.
    case GetGradeCharacter: return int(Table::Character.GetBaseCharacterIdsByGrade(std::stoi(quest.ConnectId)).size());
    case StageClearLeague:
    case ContinueClearLeague:
    case LeagueGradeGold:
    case LeagueGradePlatinum:
    case LeagueGradeDia:
    case GuildJoin:
    case GuildTowerClear:
    case GuildClearOccupy:
    case GuildAttend: return 0; // Nobody can do these yet.
    // Sums and the like can be played on without end, so no goal is too high for them.
    default: return INT_MAX;
    }
}
}

TEST_F(RealTablesTest, WhatTheShopShowsCanBeBoughtAndNeverPaysForItself) {
    // Holds the ids still to be bought. Each product leaves the set with its first purchase, and
    // what remains after the last day was never on sale to this player.
    std::set<int> wanted;
    for (const auto& [id, row] : Table::Shop.GetRows())
        if (row.IsActive && row.IsActiveInShop) wanted.insert(id);
    for (int day = 0; day < 28 * 3 && !wanted.empty(); ++day, now += 24h) { // All three passes come once.
        // Events depend on the day, so the schedule is fed anew after each step of the clock, and
        // the shop's period events are rebuilt from it before anything is bought.
        LocalSchedule::Feed(FromJson<LocalSchedule::Entries>(Files::Read("content/Table/ServerEvents.json").Text()));
        Shop::RebuildPeriodEvents();
        // An ended pass is held until it is settled; without this the next one would not take its
        // place and could not be sold.
        if (Passes::IsEndedUnrewarded()) Passes::SettleEnded();
        // Some offers come when these run out.
        for (const int item : {11, 12, 13, 14, 21, 22, 23}) Add(item, -SavedItem::GetItemCount(item));
        // Goes through the whole rest each day, because one purchase may open the way for another,
        // and what is refused today may be offered later.
        std::erase_if(wanted, [&](int id) { return TryBuy(*Table::Shop.TryGetShopById(id)); });
    }
    EXPECT_THAT(wanted, testing::IsEmpty()) << "nobody can ever buy these";
}

TEST_F(RealTablesTest, FriendsAndCostumesLookInTheShopAsTheyAre) {
    for (const auto& [id, product] : Table::Shop.GetRows()) {
        // For characters TargetId is an id of the Character table and must exist there, as its row
        // is followed unchecked.
        if (product.DataGroupType != DataGroupType::Character) continue;
        EXPECT_EQ(product.Thumbnail, Table::Character.TryGetCharacterById(product.TargetId)->Icon) << id;
    }
}

TEST_F(RealTablesTest, ASurpriseCharmIsOfTheGradeOnItsBox) {
    int boxes = 0;
    for (const auto& [id, box] : Table::Item.GetRows()) {
        if (box.Type != ItemType::GradeRandomCharacterpart) continue;
        // Draws a character as opening the box would. Its grade must be the one in the icon's
        // name, so the picture doesn't promise another grade than the player receives.
        const auto* chosen = Table::Character.TryGetCharacterById(SavedCharacter::GetGradeRandomCharacterId(box));
        ASSERT_TRUE(chosen) << "box " << id;
        EXPECT_EQ(fmt::format("PartBox_Random_{}", chosen->Grade), box.Icon);
        ++boxes;
    }
    // Without this count the test would also pass if the loop met no such box at all.
    EXPECT_EQ(boxes, 5);
}

TEST_F(RealTablesTest, WhatQuestsAskForCanBeDone) {
    // A zone quest with a goal of 13 fails if the table has 12 zones, and a quest that nobody can
    // do yet fails with a goal of 1.
    for (const auto& [id, quest] : Table::Quest.GetRows())
        EXPECT_LE(quest.QuestGoalCount, HighestCount(quest)) << "quest " << id;
}

TEST_F(RealTablesTest, EveryAchievementAndEveryStarIsRewarded) {
    // Claiming moves a chain to its next step, so the current quest is asked for in every round,
    // and a chain of three steps is played three times. Titles without chains return null and are
    // passed over.
    for (const EnumEntry& title : EnumTableOf(QuestTitleType{}).Entries())
        if (const auto* chains = QuestManager::GetChainKeys(QuestTitleType(title.value)))
            for (const int chain : *chains)
                for (int left = QuestManager::GetChainLength(chain); left > 0; --left)
                    DoAndClaim(*Table::Quest.TryGetQuestById(QuestManager::GetCurrentQuestId(chain)));

    std::set<int> wanted;
    for (const auto* row : Table::StarAdventure.ActiveRows) wanted.insert(row->Id);
    // A claimed mission can open a step, so one round isn't enough. The rounds go on as long as
    // the last one made the set smaller; `before` starts one too high to let the first round run.
    for (size_t before = wanted.size() + 1; wanted.size() < before;) {
        before = wanted.size();
        std::erase_if(wanted, [](int id) { return Claim(*Table::StarAdventure.TryGetStarAdventureById(id)); });
    }
    EXPECT_THAT(wanted, testing::IsEmpty()) << "all stars of the game don't suffice for these";
}

TEST_F(RealTablesTest, ThreePassesGiveAllThatTheyPromise) {
    constexpr int stagesADay = 15; // Each brings fruit enough for the quest that repeats.
    std::set<int> quests, freeSteps, paidSteps;
    // Achievements don't depend on a pass and have a test of their own, so only the quests of
    // passes are collected.
    for (const auto* row : Table::Quest.ActiveQuests)
        if (row->QuestCategoryType != QuestCategoryType::Achieve) quests.insert(row->Id);
    // The two sides of a step are followed apart, and a side without a reward isn't expected to be
    // claimed.
    for (const auto& [id, row] : Table::PassReward.GetRows()) {
        if (row.FreeRewardCount > 0) freeSteps.insert(id);
        if (row.PayRewardCount > 0) paidSteps.insert(id);
    }
    now = std::chrono::sys_days(std::chrono::year(2026) / 3 / 25); // The first day of one.
    // 84 days are three seasons of 28, so each kind of pass gets its turn.
    for (int day = 0; day < 28 * 3; ++day, now += 24h) {
        LocalSchedule::Feed(FromJson<LocalSchedule::Entries>(Files::Read("content/Table/ServerEvents.json").Text()));
        if (Passes::IsEndedUnrewarded()) Passes::SettleEnded();
        // All pass products are tried each day; TryBuy refuses those not on sale. Buying comes
        // before playing, so that the day's coins and steps already count for a buyer.
        for (const auto& [id, row] : Table::Shop.GetRows())
            if (row.DataGroupType == DataGroupType::Pass) TryBuy(row);
        // Brings the quests of the new day and week before they are asked for; otherwise
        // yesterday's would still stand there as received.
        QuestProgressUpdater::RefreshCategories();
        for (const auto* quest : GetOpenPassQuests())
            for (int times = quest->QuestCategoryType == QuestCategoryType::PassBase ? stagesADay : 1; times > 0;
                 --times)
                if (DoAndClaim(*quest)) quests.erase(quest->Id);
        std::erase_if(freeSteps, [](int id) { return ClaimStep(id, PassSide::Free); });
        // The first came with the pass.
        std::erase_if(paidSteps, [](int id) {
            // A paid step that came with the purchase can't be claimed any more, so having been
            // received counts as well.
            return ClaimStep(id, PassSide::Paid) || Passes::IsRewardReceived(id, PassSide::Paid);
        });
    }
    EXPECT_THAT(quests, testing::IsEmpty());
    EXPECT_THAT(freeSteps, testing::IsEmpty());
    EXPECT_THAT(paidSteps, testing::IsEmpty());
}

TEST_F(RealTablesTest, TheFirstGiftOfASeasonWaitsUntilPassesAreOpen) {
    // The flag stays set once a gift was granted, so it is cleared before each run. 13 weeks are
    // 91 days, enough for the three seasons of 28 days to go by.
    const auto pass = [this](bool isSettled) { // Whether the seasons of three months leave a gift.
        PendingRewards::WasAnyGranted = false;
        for (int week = 0; week < 13; ++week) {
            now += 7 * 24h;
            if (isSettled) Passes::SettleEnded();
            LocalSchedule::Feed();
        }
        return PendingRewards::WasAnyGranted;
    };
    // Played once with ended passes left unsettled and once with each settled, as neither may
    // bring the gift forward or hold it back. The stage goes back to 9 for the second round; stage
    // 10 is the first at which a gift may come.
    for (const bool isSettled : {false, true}) {
        SetMaxStageId(9);
        EXPECT_FALSE(pass(isSettled)) << isSettled;
        SetMaxStageId(10);
        EXPECT_TRUE(pass(isSettled)) << isSettled;
    }
}

TEST_F(RealTablesTest, EachQuestOfTheWeekCountsForTheSeason) {
    using enum QuestConditionType;
    now = std::chrono::sys_days(std::chrono::year(2025) / 2 / 26); // The first day of a fair.
    LocalSchedule::Feed(FromJson<LocalSchedule::Entries>(Files::Read("content/Table/ServerEvents.json").Text()));
    const auto progressOf = [](QuestCategoryType category, QuestConditionType condition) {
        // The group is that of the pass now running, so the schedule has to be fed before this is
        // called.
        return SavedQuest::GetSavedQuest(Passes::GetCurrentGroup(), category, condition, "");
    };
    // The same play is repeated on each day, enough of every kind for whatever that day's quests
    // ask. `now` moves on after the updates, so all seven days are played within the first week.
    for (int day = 0; day < 7; ++day, now += 24h)
        QuestProgressUpdater::ApplyQuestUpdates({{PassSpecialBlock, 12},
                                                 {PassNormalBlock, "Red", 100},
                                                 {PassNormalBlock, "Green", 100},
                                                 {PassUseHeart, 1}});
    // Finished daily quests count for the weekly one, and the weekly one when achieved counts for
    // the monthly one. Nothing is claimed here, so the counting must not wait for claims.
    EXPECT_EQ(progressOf(QuestCategoryType::PassWeekly, PassDailyClear)->state, RewardStateType::Achieved);
    EXPECT_EQ(progressOf(QuestCategoryType::PassMonthly, PassWeeklyClear)->value, 1);
}

TEST_F(RealTablesTest, TheShopGrowsWithThePlayer) {
    const auto count = [](ShopTab tab) { return int(ShopManager::GetProducts(tab).size()); };
    SetMaxStageId(12);
    // Taken at stage 12 as the measure for the comparison at stage 20 below.
    const int packages = count(ShopTab::Package);
    EXPECT_GE(packages, 6);
    EXPECT_GT(count(ShopTab::Skin), 30);
    EXPECT_EQ(count(ShopTab::Gold), 6);
    EXPECT_EQ(count(ShopTab::Diamond), 6);

    SetMaxStageId(20);
    // The clock stands still here, so new packages can come only from the higher stage and the
    // windows started for it.
    Shop::StartStageLevelGoodsWindows(TimeStamp::GetServerNow());
    EXPECT_GT(count(ShopTab::Package), packages);

    // A basket that was bought gives its place to the next.
    Add(Items::GetIdOfGoodsType(ShopGoodsType::Diamond), 100);
    // Grants the product directly, without asking whether it can be bought; the diamonds added
    // before are there to pay its price.
    ASSERT_FALSE(Shop::GrantPurchasedProduct(*Table::Shop.TryGetShopById(910)).empty());
    const auto baskets = ShopManager::GetProducts(ShopTab::Package);
    // A product that isn't listed gets the size of the list as its place. The first check below
    // therefore proves that 911 is shown, and the second holds whether 910 has moved behind it or
    // is gone.
    const auto place = [&](int id) { return std::ranges::find(baskets, id, &Table::tb_Shop::Id) - baskets.begin(); };
    EXPECT_LT(place(911), std::ssize(baskets));
    EXPECT_LT(place(911), place(910)) << "what is bought comes last";
}

namespace {
// Compares what is held in memory with the rows of the database. As JSON whole records can be
// compared, so a field added later is covered without a change here. The number of rows must equal
// that of the stored keys, which finds a block that was not written as well as a row that was left
// behind.
void ExpectAllStored(std::string_view deed) {
    EXPECT_EQ(ToJson(GetAccountDB()), ToJson(QueryTable<AccountDB>().at(0))) << deed;
    EXPECT_EQ(ToJson(GetMoneyDB()), ToJson(QueryTable<MoneyDB>().at(0))) << deed;
    const auto rows = QueryTable<SyncDataDB>();
    EXPECT_EQ(rows.size(), GetStoredKeys().size()) << deed;
    for (const SyncDataDB& row : rows) EXPECT_EQ(GetSavedBlock(row.Key)->GetJson(), row.Info) << deed;
}
}

TEST_F(RealTablesTest, TheFileHoldsWhateverThePlayerDoes) {
    // The fixed seed gives the same deeds in the same order on every run, so a failure can be
    // played again.
    std::minstd_rand random(7);
    // Gives 0 to count - 1, so count must be above zero.
    const auto below = [&](int count) { return int(random() % unsigned(count)); };
    // Picks some row of a table that isn't empty. It returns a reference into the table, which
    // stays good as no deed loads tables.
    const auto any = [&](const auto& table) -> const auto& {
        return std::next(table.GetRows().begin(), below(int(table.GetRows().Size())))->second;
    };
    const std::pair<std::string_view, std::function<void()>> deeds[] = {
        {"goods", [&] { Add(any(Table::Item).Id, below(150) - 50); }},
        {"quests",
         [&] {
             const auto& row = any(Table::Quest);
             QuestProgressUpdater::ApplyQuestUpdates({{row.QuestConditionType, row.ConnectId, row.QuestGoalCount}});
             // The quest may belong to a pass that isn't running, or to a later step of its chain.
             // Then the claim is closed, and only the progress is tested.
             if (const auto claim = Rewards::ClaimOf(row); claim.isOpen())
                 Rewards::ClaimReward(claim, {row.DataGroupType, row.RewardId, row.RewardCount});
         }},
        {"a stage",
         [&] {
             // Stages 1 to 100 with 0 to 3 stars, so many are played again with a worse result.
             // The zone gets the number that the record returns, not the stars that were drawn.
             const int stage = below(100) + 1, stars = SavedStage::UpdateStageRecord(stage, below(9'000), below(4), "");
             SavedZone::AddZoneStarCount(stage, stars);
             SavedStage::AddRepeatCount(stage);
         }},
        {"a friend",
         [&] {
             const int id = any(Table::Character).Id;
             RewardManager::GiveCharacter(id, MorvLogType::Cheat);
             SetMainCharacter(id);
         }},
        {"hours",
         [&] {
             // Between 4 hours back and 35 hours on, so the clock is also set back at times, and
             // days, weeks and seasons turn in between.
             now += std::chrono::hours(below(40) - 4);
             LocalSchedule::Feed();
         }},
        {"a pass that is bought", [] { Passes::ApplyPurchaseWithReward(); }},
        {"a pass that has ended", [] { Passes::SettleEnded(); }},
        {"something undone", [&] {
             // The exception comes after goods and a character were given, and both must vanish
             // from memory as from the file. Transaction has to keep the exception to itself,
             // since the loop below calls the deed without a try.
             Transaction([&] {
                 Add(any(Table::Item).Id, 5);
                 RewardManager::GiveCharacter(any(Table::Character).Id, MorvLogType::Cheat);
                 throw std::runtime_error("undone");
             });
         }}};
    // Stops at the first difference, so the deed named in the message is the one that caused it
    // and not one that merely followed.
    for (int i = 0; i < 300 && !HasFailure(); ++i) {
        const auto& [name, act] = deeds[below(std::size(deeds))];
        act();
        ExpectAllStored(name);
    }
}
