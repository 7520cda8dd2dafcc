/*
 * Guards the format of the players' files: the JSON text of saved blocks and the columns of the
 * database tables. Rows are written straight into the database, the player is restarted so that
 * they are read, and the result is compared with what was put in. A failure here means that a
 * changed member or column would lose or alter what existing players have. Damaged and unknown
 * rows are covered too: they must stay stored and must not keep other blocks from loading.
 */
#include "rules/goods/SavedItem.h"
#include "tests/rules/Fixture.h"

namespace {
// The layout of the players' files: the members of each kind of block, after Key, ClientSeq and ServerSeq.
struct StoredBlock {
    // The number of the SyncDataType. It becomes part of the row's key, so it can't be changed for
    // players who already have such rows.
    int kind;
    // Compared as text, so order and spelling count, including odd names such as "goalCcount".
    // Values differ, like 1, 2, 3 in kind 1, so that two swapped members are noticed.
    const char* members;
};
// clang-format off
const StoredBlock StoredBlocks[] = {
    {0, R"("id":1,"count":2,"str":"t3")"},
    {1, R"("id":1,"count":2,"etc":3)"},
    {2, R"("id":1,"itemId":2,"itemCount":3,"remainItemCount":4,"where":5)"},
    {3, R"("id":1,"level":2,"skins":[3,4],"skin":4,"skinFlags":[5,6],"partCount":6,"createdTime":7)"},
    {4, R"("id":1,"eventId":2,"startTime":3,"endTime":4,"eventGroup":5,"closeTime":6,"redisKey":"t7","score1":8,"score2":9,"rank":10,"lastTime":11,"step":12,"joinTime":13,"playTime":14,"grade":15,"rewards":[16,17],"rewardRecords":[{"id":17,"time":9}],"records":["a","b"])"},
    {5, R"("id":1,"starCount":2,"score":3,"repeat":4,"nightClear":5,"nightReward":6,"nightRepeat":7,"clearTime":8,"nclearTime":9,"tryCount":10,"nightTryCount":11,"oid":"t12","noid":"t13")"},
    {7, R"("id":1,"eventId":2,"startTime":3,"endTime":4,"eventGroup":5,"closeTime":6,"score":7,"shopId":8,"join":9,"rewarded":10,"rewards":[11,12],"rewardRecords":[{"id":12,"time":9}],"records":["a","b"],"goldenMedals":14,"settledRuns":[{"id":15,"medals":16,"waitingMedals":17,"boughtUntil":18,"rewards":[19],"rewardRecords":[{"id":20,"time":9}]}])"},
    {8, R"("firstKeepGoingStage":1,"firstHeartBuyStage":2,"guildExperience":3,"nameCount":4,"towerRepeat":5,"leagueRepeat":6,"checks":[{"dataType":1,"id":7,"getType":4,"value":9}],"rewardRecords":[{"id":8,"time":9}],"shopBonusRecords":[{"key":"a","shopId":1,"bonusCount":2,"isEnd":true,"eventId":3,"time":4}],"appsflyerToken":"t10","shopjson":"t11")"},
    {9, R"("id":1,"start":2,"end":3)"},
    {10, R"("id":1,"eventId":2,"startTime":3,"endTime":4,"eventGroup":5,"closeTime":6,"totalScore":7,"subId":8,"score":9,"lastSubId":10,"heartScore":11,"disableEventId":12)"},
    {11, R"("id":1,"probeRewardTime":2,"clearRewarded":3,"listStage":[{"id":1,"star":2,"score":3}],"starCount":5,"enter":true)"},
    {12, R"("guildAttendDate":1,"guildContributionRewardId":2,"getPassPresents":["a","b"],"shopPassPresents":["a","b"],"shopGuildPresents":["a","b"],"guildTowerRankRewardId":6,"guildConquestRankRewardId":7,"guildTowerClearCounts":[8,9],"guildHeartReqDate":9,"guildTowerFloors":[10,11],"guildOccupyRankRewardId":11,"guildOccupyItems":[12,13],"purchaseItems":["a","b"],"weeklyAttendUniqueId":14,"monthlyAttendUniqueId":15,"gatherUniqueId":16,"gatherScore":17,"gatherStep":18,"returnReward":19,"preReward":20,"preRewardDate":21,"weeklyAttendRewardsRe":[{"id":22,"time":9}],"monthlyAttendRewardsRe":[{"id":23,"time":9}],"gatherPurchase":[{"id":24,"time":9}],"playReward":25,"playRewardDate":26,"play2Reward":27,"play2RewardDate":28,"loginReward":29,"loginRewardDate":30)"},
    {15, R"("id":1,"questId":2,"value":3,"state":4,"eventUniqueId":5,"clearTimes":[{"id":6,"time":9}],"time":7,"atime":8)"},
    {16, R"("id":1,"rewards":[2,3],"clearTimes":[3,4])"},
    {17, R"("id":1,"accountId":"t2","name":"t3","received":4,"AddTime":5,"character":6)"},
    {18, R"("profiles":"1:2","frames":"10001","backs":"","times":[{"id":1,"time":9}])"},
    {19, R"("id":1,"popup":2,"confirm":3,"clientCount":4,"serverCount":5,"eventUniqueId":6,"tab":7,"time":8,"endTime":9,"startTime":10)"},
    {20, R"("id":1,"workType":2,"eventUniqueId":3,"targetId":4,"state":5,"time":6,"strId":"t7","strValue":"t8","value1":9)"},
    {21, R"("id":1,"listReward":[{"type":1,"id":2,"count":3,"log":4,"eventid":5}])"},
    {22, R"("id":1,"item":2,"end":3,"skip":4)"},
    {23, R"("id":1,"count":2,"goalCcount":3,"completedTime":4)"},
};
// clang-format on

class StoredBlocksTest : public PlayerTest {
protected:
    // Puts a block into the database as the game would have stored it, with key and sequences both
    // in the row and at the head of its text. The defaults 7 and 5 differ so that mixing up the
    // two sequences shows. The doubled braces are fmt's way to write a single one.
    static void Store(int64_t key, const std::string& members, int clientSeq = 7, int serverSeq = 5) {
        const auto text =
            fmt::format("{{\"Key\":{},\"ClientSeq\":{},\"ServerSeq\":{},{}}}", key, clientSeq, serverSeq, members);
        UserData::InsertRecord(SyncDataDB{key, clientSeq, serverSeq, text});
    }
};
}

TEST_F(StoredBlocksTest, AreWrittenAsTheyWereRead) {
    // Every block gets the id 1. The kind alone keeps their keys apart.
    for (const auto& [kind, members] : StoredBlocks) Store(UserData::MakeSyncKey(SyncDataType(kind), 1), members);
    Restart();
    const auto rows = UserData::QueryTable<SyncDataDB>();
    // At least as many, because the player may have blocks besides these, and those must pass the
    // comparison too. Without this check, lost rows would go unnoticed, as the loop only sees
    // those that are left.
    EXPECT_GE(rows.size(), std::size(StoredBlocks));
    for (const SyncDataDB& row : rows) {
        auto* block = UserData::GetSavedBlock(row.Key);
        ASSERT_TRUE(block) << row.Info;
        // The block is written anew from its members, so a member that wasn't read, or is written
        // in another place, makes the texts differ.
        EXPECT_EQ(block->GetJson(), row.Info);
    }
}

TEST_F(StoredBlocksTest, TakeKeyAndSequencesFromTheirRow) {
    // The text disagrees with its row on purpose: Key 5 and ClientSeq 5 against 10'000'000'001 and
    // 7, and no ServerSeq at all. The row has to win. The member "gone" is one the block doesn't
    // know, and it must not stop the reading.
    UserData::InsertRecord(SyncDataDB{10'000'000'001, 7, 3, R"({"Key":5,"ClientSeq":5,"count":2,"gone":[1]})"});
    Restart();
    const auto* block = UserData::GetSavedBlock(10'000'000'001);
    ASSERT_TRUE(block);
    EXPECT_EQ(block->Key, 10'000'000'001);
    EXPECT_EQ(block->ClientSeq, 7);
    EXPECT_EQ(block->ServerSeq, 3);
}

TEST_F(StoredBlocksTest, OneDamagedRowLeavesTheOthersAlone) {
    // Keys of one kind follow each other by id, so adding 1 gives the key of item 2.
    const int64_t damagedKey = UserData::MakeSyncKey(SyncDataType::Item, 1), key = damagedKey + 1;
    const int64_t unknownKey = UserData::MakeSyncKey(SyncDataType::DailyshopNouse, 1);
    // The text breaks off inside a member name, so it can't be parsed.
    UserData::InsertRecord(SyncDataDB{damagedKey, 1, 0, R"({"id":1,"cou)"});
    // This text is valid JSON, but no block is made for its kind.
    UserData::InsertRecord(SyncDataDB{unknownKey, 1, 0, "{}"});
    Store(key, R"("id":2,"count":4,"etc":0)");
    Restart();
    EXPECT_FALSE(UserData::GetSavedBlock(damagedKey));
    EXPECT_FALSE(UserData::GetSavedBlock(unknownKey));
    ASSERT_TRUE(UserData::GetSavedBlock(key));
    // A row that can't be read is skipped, not deleted: the damaged, the unknown and the good one
    // make 3.
    EXPECT_EQ(UserData::CountRows<SyncDataDB>(), 3) << "all rows stay";

    // The damaged text is kept when its place is needed.
    UserData::Create<UserData::SavedItem>(1, 9, 99);
    Restart();
    EXPECT_EQ(UserData::SavedItem::GetItemCount(1), 9);
    // The new item 1 has the same key as the damaged row and takes its place. The old text must
    // not be overwritten without a trace, so it is expected in LogDB under that key, unchanged.
    const auto kept = UserData::QueryTable<LogDB>();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].Id, damagedKey);
    EXPECT_EQ(kept[0].Data, R"({"id":1,"cou)");
}

namespace {
// A row of an older file, with 1 in each column, is read and written back.
template <class R> void ExpectColumnsKept(std::string_view columns) {
    // The helper runs for many record types, so a failure has to name its table.
    SCOPED_TRACE(R::StaticType().name);
    SqlConnection& file = UserData::Database().GetConnection();
    // One value for each column, counted by the commas: "OrderId, Time" has one comma and gets two
    // ones.
    const std::vector<int> ones(size_t(std::ranges::count(columns, ',')) + 1, 1);
    // Builds the table from the given list alone, not from R, so it looks like one that was made
    // before R had its present fields.
    file.Execute(fmt::format("DROP TABLE IF EXISTS {0}; CREATE TABLE {0} ({1}); INSERT INTO {0} VALUES ({2})",
                             R::StaticType().name, columns, fmt::join(ones, ", ")));
    // The table already exists, possibly with fewer columns than R has. This call has to make it
    // usable for R and leave the row in it.
    UserData::Database().CreateTable<R>();
    const auto rows = UserData::QueryTable<R>();
    ASSERT_EQ(rows.size(), 1u);
    // The row is deleted and inserted again from the record. Otherwise the check below would read
    // the values of the raw INSERT and pass even if R had lost a column.
    Records::DeleteAll<R>(file);
    Records::Insert(file, rows[0]);
    // Asks for the older column names, so one that R no longer fills comes back as something other
    // than "1".
    auto kept = file.Prepare(fmt::format("SELECT {} FROM {}", columns, R::StaticType().name));
    ASSERT_TRUE(kept.Next());
    for (int i = 0; i < kept.ColumnCount(); ++i) EXPECT_EQ(kept.Text(i), "1") << kept.ColumnName(i);
}
}

// The column lists are written out by hand and not taken from the records, because they stand for
// files that players already have. A renamed or removed field fails here, while a new one doesn't
// need to be added. The helper drops the player's own tables, so nothing else may be asked of the
// player in this test.
TEST_F(StoredBlocksTest, ColumnsOfOlderFilesKeepWhatThePlayerHas) {
    ExpectColumnsKept<AccountDB>(
        "FixedIndex, Id, AccountId, Language, Nickname, CreateDate, EventNum, MainCharacter, ChangeDataNum, Version, "
        "StarCount, HeartHelper, ProfileId, FrameId, UsedStarCount, TowerTicket, TowerUpdateTime, GuildId, "
        "PassUniqueId, PassCoin, PassTime, WishCount, Oheart, OheartUpdateTime, GuildName, GuildEmblem, LogSeq, "
        "LeagueUniqueId, LeagueJoinTime, LeagueScore, DailyQuestLastTime, WeeklyQuestId, ContinueClear, "
        "MaxContinueClear, PassCoinBase, ContinueFailure, NightClearCount, LeagueContinueClear, LeagueClearCount, "
        "MaxLeagueContinueClear, TowerTicketBuyTime, TowerTicketBuyCount, ContinueFailureNight, ContinueFailureTower, "
        "ContinueFailureOccupy, ContinueFailureLeague, Nation, ZqAccount, InappPurchaseCount, PaidTowerTicket, "
        "PaidOheart, SyncNo, EventCoin, ConquestPoint, Latency, NightContinueClear, MaxNightContinueClear, BackId, "
        "InappPurchaseTime, PlayCountLeague, TimeAttackQuestId, TimeAttackQuestCount, ZentilScore");
    ExpectColumnsKept<MoneyDB>("FixedIndex, Id, Gold, Diamond, SkinPart, Heart, HeartRemoveTick, NHeart, "
                               "NHeartRemoveTick, FreeDiamond, FreeGold");
    ExpectColumnsKept<StageDB>("FixedIndex, Id, LogNum, CurrentStageId, MaxStageId");
    ExpectColumnsKept<EtcDB>(
        "Id, IngameStartLog, TowerCharacterSkinId, Locale, NightCharacterSkinId, NightMode, LeagueCharacterSkinId, "
        "OccupyCharacterSkinId, AccountNo, CollectionRedDot, PassTrialCharacterReddot, NotificationCheckData, "
        "RunningEventInfo, NormalCharacterSkinId, FinalFreeGold, FinalPaidGold, FinalFreeDia, FinalPaidDia");
    ExpectColumnsKept<WishLampDB>("Id, ZoneId, CharacterId0, CharacterId1, CharacterId2");
    ExpectColumnsKept<WishLampServerDB>(
        "teamId, zoneId, startTime, endTime, characters, areaStarCount, rewarded, direct, wishNo");
    // This is the table that holds the blocks tested above. Here only its columns matter, so an
    // Info of 1 will do and is never parsed.
    ExpectColumnsKept<SyncDataDB>("Key, ClientSeq, ServerSeq, Info");
    ExpectColumnsKept<ReddotDB>("Key, type, id");
    ExpectColumnsKept<DeliveredPurchaseDB>("OrderId, Time");
}
