/*
 * Checks the records that the rules write to the client log, the contexts that explain a change of
 * goods, and the counters and play records kept during a stage. A test calls a writer and then
 * reads the newest finished record, by its fields or as the text of its columns. A context is
 * created first, its key goes along with the change, and the writer can take the context out
 * again. Log, counters and stage state are global, so tests set and read them without an object.
 */
#include "rules/characters/CharacterLog.h"
#include "rules/goods/GoodsLog.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/LogKeys.h"
#include "rules/passes/PassLog.h"
#include "rules/plays/PlayNote.h"
#include "rules/plays/StageLog.h"
#include "rules/quests/QuestLog.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StagePlayRecords.h"
#include "tables/GuildContribution.h"
#include "tests/rules/Fixture.h"
#include "util/ChipElement.h"

using namespace ClientLogManager;

namespace {
class ClientLogTest : public PlayerTest {
protected:
    ClientLogTest() { Initialize(); }

    // There must be at least one finished record, as back() on an empty list is undefined. The
    // next write changes which record this gives, so tests copy seq before they write again.
    static const LogD& Last() { return GetFinishedRecords().back(); }
    // Read before and after a step, this shows that nothing was written, even where Last() would
    // still give an older record.
    static int64_t RecordsWritten() { return UserData::GetLogSeq(); }
    // The columns that the writer has set, without those that all records have.
    static std::string LastColumns() {
        const std::string text = ToText(Last());
        // The cut starts behind this marker and drops one closing character at the end. For a text
        // of 100 characters whose marker ends at 60, 100 - 60 - 1 = 39 are kept. The marker must
        // be in the text: npos plus its size would wrap to a small offset.
        const std::string common = fmt::format("client_time {}, ", Last().client_time);
        return text.substr(text.find(common) + common.size(), text.size() - text.find(common) - common.size() - 1);
    }
};
}

TEST_F(ClientLogTest, NumbersItsRecordsOnOverARestart) {
    WritePhotoCompleteLog(701);
    const int64_t first = Last().seq;
    Restart();
    WritePhotoCompleteLog(702);
    EXPECT_EQ(Last().seq, first + 1);
    EXPECT_EQ(Last().log_name, "CompletePhoto");
    EXPECT_EQ(Last().log_id, 1022);
    EXPECT_EQ(Last().actor_code, 10);
    EXPECT_EQ(Last().client_time, TimeStamp::GetServerNow());
}

TEST_F(ClientLogTest, TellsNothingOfWhatWasUndone) {
    WritePhotoCompleteLog(701);
    const int64_t first = Last().seq;
    // The exception ends inside Transaction, as the test carries on after it. Both the record for
    // 702 and its number are given back, so 703 gets first + 1 and leaves no gap.
    UserData::Transaction([] {
        WritePhotoCompleteLog(702);
        throw std::runtime_error("the album is gone");
    });
    EXPECT_EQ(Last().seq, first);
    WritePhotoCompleteLog(703);
    EXPECT_EQ(Last().seq, first + 1);
}

TEST_F(ClientLogTest, FindsTakesAndCopiesContexts) {
    const LogCounterSet context = CreateLogContext(MorvLogType::ShopBuyPay, RewardTableType::Shop, 501);
    EXPECT_GE(int(context.key), 10'000);
    EXPECT_EQ(FindLogContext(context.key)->tableId, 501);

    const LogCounterSet copy = CopyLogContext(context), typeOnly = CopyLogContextType(context);
    EXPECT_NE(copy.key, context.key);
    EXPECT_EQ(copy.tableId, 501);
    EXPECT_EQ(typeOnly.logType, MorvLogType::ShopBuyPay);
    EXPECT_EQ(typeOnly.tableType, RewardTableType::None);

    // Asking with the wrong log type still hands the context over and removes it, so the following
    // Find and Take come back empty.
    EXPECT_EQ(TakeCheckedLogContext(context.key, MorvLogType::Admin)->tableId, 501) << "of another type: logged only";
    EXPECT_FALSE(FindLogContext(context.key));
    EXPECT_FALSE(TakeLogContext(context.key));
}

TEST_F(ClientLogTest, KeepsTheStatisticsOfTheStage) {
    Initialize(); // A second time, as after a return to the title.
    AnalyticsEvents::AddCount("hammer", 1);
    AnalyticsEvents::AddCount("hammer", 2);
    AnalyticsEvents::SetValue(StageLogKeys::StageClear, "True");
    AnalyticsEvents::SetValue("note", "Abc");
    EXPECT_EQ(GetCounter("hammer"), 3);
    EXPECT_EQ(GetCounter("nothing"), 0);
    EXPECT_EQ(GetStatText(StageLogKeys::StageClear), "true");

    AddCounter("NormalBlockRed", 7);
    Clear();
    EXPECT_EQ(GetCounter("hammer"), 0);
    EXPECT_EQ(GetCounter("NormalBlockRed"), 0);
    // After Clear this key reads "False" with a capital, while the value set above reads in lower
    // case. The key "note" has no such default and becomes empty.
    EXPECT_EQ(GetStatText(StageLogKeys::StageClear), "False");
    EXPECT_EQ(GetStatText("note"), "");
}

TEST_F(ClientLogTest, TellsWhyGoodsChanged) {
    Load(Table::Item, "Id,Type\n1,itemType_GOLD\n22,itemType_INGAME\n70,itemType_EVENTCOIN\n");
    RewardManager::Initialize();
    const auto give = [](int itemId, int amount) {
        const auto context = CreateLogContext(MorvLogType::Admin, RewardTableType::Quest, 501);
        RewardManager::AddItem(itemId, amount, MorvLogType::Admin, context.key);
        return FindLogContext(context.key).has_value();
    };
    EXPECT_FALSE(give(22, 3)) << "a context serves once";
    // The player had none of item 22, so the change of 3 and the new amount of 3 agree. The
    // context adds its table id 501 as data_num7.
    EXPECT_EQ(LastColumns(), "entity_code 20, entity_id 22, entity_num1 4, use_num1 3, new_num1 3, data_num5 1001, "
                             "data_num6 6, data_num7 501, data_str1 0, target_code 30, target_account_id 0");
    give(22, -1);
    EXPECT_EQ(Last().log_name, "ItemDecrease");
    EXPECT_EQ(Last().new_num1, 2);
    give(70, 5);
    EXPECT_EQ(Last().log_name, "MoneyIncrease");
    EXPECT_EQ(Last().entity_id, 96) << "all event coins are logged as one";
}

TEST_F(ClientLogTest, RecordsTheCourseOfOnePlay) {
    using enum IngamePlayStateType;
    for (const auto state : {Init, Booster, Init, UseTurn}) Stages::EnqueuePlayRecord(state);
    ASSERT_EQ(Stages::PlayRecords.size(), 2u);
    EXPECT_EQ(Stages::PlayRecords[1].state, UseTurn);

    // ClosePlayRecord takes the result from this global, so it is set first and put back to None
    // afterwards. The saved play keeps Success regardless.
    IngameState::Outcome.result = StageResult::Success;
    Stages::ClosePlayRecord();
    IngameState::Outcome.result = StageResult::None;
    EXPECT_TRUE(Stages::PlayRecords.empty());
    EXPECT_EQ(UserData::GetPlayDB().StageResult, int(StageResult::Success));
}

TEST_F(ClientLogTest, NamesWhatWasUsedAndMade) {
    IngamePlayStats::ItemUses = {{23, 0}, {22, 3}, {11, 2}, {14, 1}};
    IngamePlayStats::SpecialChipsMade = {
        {ChipElement::Prism, 1}, {ChipElement::Horizontal, 4}, {ChipElement::Vertical, 0}};
    // Item 23 is left out for its count of 0, 22 keeps its 3, but 11 is written as 1 although its
    // count is 2. The ids come out in ascending order, whatever the order above.
    EXPECT_EQ(IngamePlayStats::GetUsedItemsLogText(), "11:1,14:1,22:3");
    EXPECT_EQ(IngamePlayStats::GetSpecialChipsLogText(), "12:4,16:1");
    IngamePlayStats::Reset();
    EXPECT_EQ(IngamePlayStats::GetUsedItemsLogText(), "");
}

TEST_F(ClientLogTest, KeepsSilentAboutNothing) {
    Load(Table::Shop, "Id,Price\n501,0\n");
    const int64_t written = RecordsWritten();
    const auto clear = CreateLogContext(MorvLogType::IngameClear);
    WriteGoodsChangeLog(FixedItemId::Gold, 0, MorvLogType::IngameClear, clear.key);
    EXPECT_TRUE(FindLogContext(clear.key));
    const auto purchase = CreateLogContext(MorvLogType::ShopBuyPay, RewardTableType::Shop, 501);
    // As with the clear above, a change of 0 writes no record. The difference lies in the context:
    // the clear keeps its own, while the purchase uses it up.
    WriteGoodsChangeLog(FixedItemId::Gold, 0, MorvLogType::ShopBuyPay, purchase.key);
    EXPECT_FALSE(FindLogContext(purchase.key));
    EXPECT_EQ(RecordsWritten(), written);
}

TEST_F(ClientLogTest, WritesTheEndOfDayAndNightStagesOnly) {
    StageEnd end;
    end.stageId = 5;
    end.isCleared = true;
    end.newStars = 2;
    end.clearStreak = 4;
    end.course = {.remainingTurns = 7, .usedTurns = 13, .score = 4'200, .playSeconds = 61};
    EXPECT_FALSE(WriteStageEnd(end)) << "no stage was begun";

    IngameState::CurrentType = IngameType::Normal;
    // A stage end needs this note of the start. The write removes it again, so each case below
    // saves a new one.
    UserData::SaveIngameStartNote(5, TimeStamp::GetServerNow(), IngameType::Normal);
    ASSERT_TRUE(WriteStageEnd(end));
    EXPECT_EQ(Last().log_id, 3002);
    EXPECT_EQ(Last().entity_num1, 7);
    EXPECT_EQ(Last().old_num1, 13);
    EXPECT_EQ(Last().old_str3, "4200");
    EXPECT_EQ(Last().data_num3, 61);
    EXPECT_EQ(Last().data_num7, 100);
    EXPECT_EQ(Last().target_name, "4");
    EXPECT_FALSE(UserData::HasIngameStartNote());

    const int64_t written = RecordsWritten();
    IngameState::CurrentType = IngameType::Tower;
    UserData::SaveIngameStartNote(5, TimeStamp::GetServerNow(), IngameType::Tower);
    AddCounter(StageLogKeys::BuyTurn, 2);
    // True says that the end was handled, not that a record was written: the tower adds none, yet
    // the counters of the play are cleared, BuyTurn from 2 to 0.
    EXPECT_TRUE(WriteStageEnd(end));
    EXPECT_EQ(RecordsWritten(), written);
    EXPECT_EQ(GetCounter(StageLogKeys::BuyTurn), 0);

    IngameState::CurrentType = IngameType::Night;
    UserData::SaveIngameStartNote(1'000'005, TimeStamp::GetServerNow(), IngameType::Night);
    WriteUnfinishedStageClose();
    EXPECT_EQ(Last().log_name, "NightStageEnd");
    EXPECT_EQ(Last().entity_id, 1'000'005);
    EXPECT_EQ(Last().old_num2, 2) << "no first clear";
    EXPECT_EQ(Last().old_str3, "0");
}

TEST_F(ClientLogTest, FillsTheColumnsOfEachKindOfRecord) {
    WriteCharacterChoiceLog(100'100, 3, 100'200, 2, 5);
    EXPECT_EQ(LastColumns(),
              "entity_code 25, entity_id 100200, entity_grade 2, entity_lv 5, old_num1 100100, old_num2 3");
    const auto context = CreateLogContext(MorvLogType::AchieveReward, RewardTableType::Quest, 10'100);
    WriteCharacterExpChangeLog(100'100, 1, 2, "5/20", 10, "15/20", context.key, MorvLogType::AchieveReward, true);
    EXPECT_EQ(LastColumns(),
              "entity_code 25, entity_id 100100, entity_grade 1, entity_lv 2, old_str3 5/20, use_num1 10, "
              "new_str3 15/20, data_num4 10100, data_num5 55, data_num6 6, data_num7 1");
    WriteStarAdventureLog(100, true, 30, 30, 12, "", "1:500");
    EXPECT_EQ(LastColumns(), "entity_id 100, entity_grade 2, entity_lv 30, new_num1 30, new_num2 12, data_str3 1:500");
    // With false the third number, 10, lands in use_num2; with true, as above, that column is
    // absent and entity_lv is filled instead. An empty text leaves its column out.
    WriteStarAdventureLog(101, false, 10, 30, 12, "100100:5", "");
    EXPECT_EQ(LastColumns(),
              "entity_id 101, entity_grade 1, use_num2 10, new_num1 30, new_num2 12, data_str1 100100:5");
    WriteCrystalEndLog(CrystalEndKind::CompletedInstantly, {10'001, 2, 25, 90, "100100:100200", 3}, 4, 50, 150);
    EXPECT_EQ(LastColumns(),
              "entity_id 10001, entity_grade 2, use_num2 50, new_num2 150, new_str3 25, data_num1 4, data_num2 90, "
              "data_str1 100100:100200, target_code 3");
    // The Point of this row, 8, comes back as data_num5 of the turn record, so the table is loaded
    // before the write.
    Load(Table::GuildContribution, "Id,Point\nKeepGoing,8\n");
    UserData::GetAccountDB().GuildId = "meadow";
    WriteIngameTurnLog(5, 900, FixedItemId::Gold, "21:1");
    EXPECT_EQ(LastColumns(), "entity_code 30, entity_grade 1, use_num1 5, use_num2 900, data_num1 1, data_num5 8, "
                             "data_str2 21:1");
    WriteSetProfileLog({1, 10'001, 20'001, "Wren"}, {2, 10'001, 20'001, "Finch"});
    EXPECT_EQ(LastColumns(), "old_num1 1, old_num2 10001, old_str3 Wren, new_num1 2, new_num2 10001, new_str3 Finch, "
                             "data_num1 20001, data_num2 20001");
}
