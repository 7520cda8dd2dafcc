/*
 * Runs whole loads of tables and texts against a temporary folder, with most files missing, some
 * damaged, or a clear in between. The fixture turns the content folder and the log to itself and
 * gives both back at the end. Loads only finish while frames run, so a test starts one, calls
 * Finish, and only then asks the tables. The score test at the end needs none of this and loads
 * its table from a text.
 */
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/scene/Frame.h"
#include "tables/IngameScore.h"
#include "tables/ItemPackage.h"
#include "tables/PiggyBank.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "util/AssetManager.h"
#include <gmock/gmock.h>

namespace {
// A folder of content with a few of the tables.
class LoadingTest : public testing::Test {
protected:
    // The folder is set and filled before any load can start, and Clear drops what earlier tests
    // left in the shared tables.
    LoadingTest() {
        Content::SetFolder(folder_);
        Write("Table/Const", "ID,Value\nlives,5");
        Write("Table/Zone", "Id,Open,StartStage,LastStage\n10001,1,1,20");
        Write("Table/ItemPackage", "Id,PackageId\n1,50\n2,50");
        Write("Table/PiggyBank", "Id,GroupId,Step\n1,7,1");
        Write("Locale/en", "AliasID,Value\nHELLO,Hello\nBYE,Bye");
        Write("Locale/fr", "AliasID,Value\nHELLO,Bonjour");
        TableManager::Clear();
        before_ = Log::Redirect([](auto...) {}); // Most tables are missing.
    }
    // Loads still under way are finished first, while their folder exists and the log is still
    // muted. Only then is everything put back and the folder deleted.
    ~LoadingTest() override {
        Finish();
        Log::Redirect(before_);
        Content::SetFolder(contentBefore_);
        std::filesystem::remove_all(folder_);
    }
    void Write(const std::string& address, std::string_view csv) { Files::Replace(folder_ / (address + ".csv"), csv); }
    // The limit of 1,000 frames turns a load that never ends into a failure instead of a hang.
    // ASSERT_EQ returns from here only, so the calling test goes on after a failure.
    static void Finish() {
        for (int frame = 0; frame < 1'000 && TableManager::BundleLoadCount > 0; ++frame) Frame::Run(false);
        ASSERT_EQ(TableManager::BundleLoadCount, 0);
    }

private:
    const std::filesystem::path folder_ = std::filesystem::path(testing::TempDir()) / "loading-test";
    // Read while the members are initialised, before the constructor's body sets the new folder.
    const std::filesystem::path contentBefore_ = Content::Folder();
    Log::Sink before_;
};
}

TEST_F(LoadingTest, BuildsWhatIsThereAndCountsWhatIsMissing) {
    TableManager::LoadAllTables();
    // Counted before the first frame, so missing files are in it too: far fewer than 72 are
    // written. Finish then shows that a missing one is also counted down.
    EXPECT_EQ(TableManager::BundleLoadCount, 72);
    Finish();
    EXPECT_EQ(TableManager::GetConstInt("lives"), 5);
    EXPECT_EQ(Table::Zone.GetZoneIdByStage(5), 10001);
    EXPECT_EQ(Table::ItemPackage.TryGetPackageGroupById(50)->RowIds.size(), 2u);
    EXPECT_EQ(Table::Quest.TryGetQuestById(1), nullptr);
    EXPECT_EQ(TableManager::GetLocaleText("HELLO"), "Hello");
}

TEST_F(LoadingTest, ADamagedTableHoldsUpNobody) {
    Write("Table/Const", "ID,Value\n\"lives,5\nA,");
    // The length is needed because the text begins with a null byte; without it the string would
    // be empty.
    Write("Table/Zone", std::string("\0\xFF,,,\"", 6));
    TableManager::LoadAllTables();
    Finish();
    EXPECT_EQ(Table::Zone.GetLastOpenZone(), nullptr);
    EXPECT_EQ(Table::ItemPackage.TryGetPackageGroupById(50)->RowIds.size(), 2u);
}

TEST_F(LoadingTest, LeavesNothingOfWhatWasClearedOnTheWay) {
    TableManager::LoadAllTables();
    Finish();
    // Kept across the clear and the reload, but only compared, never read in between.
    const auto* zone = Table::Zone.TryGetZoneById(10001);
    TableManager::LoadAllTables();
    // Comes while the second load is on its way. What arrives afterwards must not fill the Zone
    // again, and texts fall back to their keys. The row of PiggyBank is still there, though.
    TableManager::Clear();
    AssetManager::Clear(true);
    Finish();
    EXPECT_EQ(Table::Zone.TryGetZoneById(10001), nullptr);
    EXPECT_EQ(TableManager::GetLocaleText("HELLO"), "HELLO");
    EXPECT_NE(Table::PiggyBank.TryGetPiggyBankByGroupAndStep(7, 1), nullptr);

    TableManager::LoadAllTables();
    Finish();
    EXPECT_EQ(Table::Zone.TryGetZoneById(10001), zone); // Whoever held it, still holds the right one.
}

TEST_F(LoadingTest, ChangesTheLanguage) {
    TableManager::LoadAllTables();
    Finish();
    std::vector<bool> answers;
    const auto answer = [&](bool isThere) { answers.push_back(isThere); };
    // French is laid over English: BYE has no French line and stays English. The callback tells
    // whether the language was found, once for each load.
    TableManager::LoadLocaleTable("fr", answer);
    Finish();
    EXPECT_EQ(TableManager::GetLocaleText("HELLO"), "Bonjour");
    EXPECT_EQ(TableManager::GetLocaleText("BYE"), "Bye");
    EXPECT_EQ(Text::Format("{0:N0}", 1590), "1\u00A0590") << "long numbers as the French write them";

    TableManager::LoadLocaleTable("tr", answer);
    Finish();
    EXPECT_EQ(TableManager::GetLocaleText("HELLO"), "Bonjour"); // There are no Turkish texts.
    EXPECT_THAT(answers, testing::ElementsAre(true, false));
    // Takes effect at once, with no frames to run.
    TableManager::ResetLocaleTable();
    EXPECT_EQ(TableManager::GetLocaleText("HELLO"), "Hello");
}

TEST(IngameScore, AddsBonusesByCountsAndCombos) {
    // Four blocks of columns in one text, parted by empty lines. A step fills the counts from one
    // above the previous row's count up to its own, so normal blocks get 0 up to 3, 10 from 4 to 6
    // and 25 from 7 on. Counts beyond the last step keep its value. In the gimmick block the third
    // step starts at 4, after the second's 3, and so overwrites part of the first.
    Table::IngameScore.Load("ScoreType,Score\nNormalBlock,60\nLastBonus,100\nGimmickBlock,2000000000\nCombo,5\n\n"
                            "Id,NormalBlockCount,Constant\n1,3,0\n2,6,10\n3,10,25\n\n"
                            "Id,GimmickBlockCount,Constant\n1,5,10\n2,3,20\n3,8,-95\n\n"
                            "Id,ComboCount,Constant\n1,2,0\n2,5,20\n\n"
                            "Id,MoveCount,Constant\n1,9,50\n");
    const auto& table = Table::IngameScore;
    EXPECT_EQ(table.GetNormalBlockConstant(-1), 0);
    EXPECT_EQ(table.GetNormalBlockConstant(4), 10);
    EXPECT_EQ(table.GetNormalBlockConstant(99), 25);
    EXPECT_EQ(table.GetGimmickConstant(3), 10);  // The second step lies below the first and fills nothing,
    EXPECT_EQ(table.GetGimmickConstant(4), -95); // But the third begins after it.

    // Constants are percentages and multiply: 60 by 1.1 for six blocks and by 1.2 for the combo of
    // 5 is 79.2, cut to 79. The last bonus takes the 50 of the moves but not the combo, or it
    // would be 180.
    EXPECT_EQ(TableManager::CalculateScore(ScoreKind::NormalBlock, 6, 5), 79);
    EXPECT_EQ(TableManager::CalculateScore(ScoreKind::LastBonus, 1, 5), 150);
    // A constant of -95 leaves a twentieth of 2,000,000,000. Multiplying by 5 before dividing by
    // 100 would not fit in 32 bits.
    EXPECT_EQ(TableManager::CalculateScore(ScoreKind::GimmickBlock, 4, 0), 100'000'000);
    EXPECT_EQ(TableManager::CalculateScore(ScoreKind::Combo, 1, 1), 0);
    EXPECT_EQ(TableManager::CalculateScore(ScoreKind::SpecialNormalBlock, 1, 1), 0);
}
