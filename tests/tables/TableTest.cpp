/*
 * Checks the general table code with a small table of its own, then the constants and texts built
 * upon it. CSV text goes through Load into typed rows, which are found by key and read through
 * getters. The later tests share the global constant and locale tables, so each loads the rows it
 * relies on before asking TableManager. Bad cells, missing keys and repeated loads are covered
 * along with the plain cases.
 */
#include "tables/Table.h"
#include "engine/base/Log.h"
#include "tables/Const.h"
#include "tables/Locale.h"
#include "tables/TableManager.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Optional;

namespace {
enum class Scent { None, Sweet, VeryFresh };
DESCRIBE_ENUM(Scent, None, Sweet, VeryFresh)

struct tb_Bloom {
    std::string Name;
    int Petals = 5;
    int64_t Seeds = 0;
    float Height = 0;
    bool Active = false;
    std::vector<int> Months;
    std::vector<std::string> Colors;
    Scent Type = Scent::None;
    std::vector<Scent> Others;
    // The struct declares no getters itself; GetSeeds and the others used below come from this
    // macro, so a field left out here has none.
    COLUMNS(tb_Bloom, Type, Others, Name, Petals, Seeds, Height, Active, Months, Colors)
};
// The key is given as a member pointer, so the type of Name decides what Find takes.
struct BloomTable : Table::TableOf<&tb_Bloom::Name> {
    using TableOf::Find;
};

std::vector<std::string> NamesOf(const BloomTable& table) {
    std::vector<std::string> names;
    for (const auto& [name, row] : table.GetRows()) names.push_back(name);
    return names;
}
}

TEST(Table, ReadsTypedColumnsAndKeepsTheFirstRowOfAKey) {
    BloomTable table;
    // The text mixes both kinds of line ends, has a quoted cell with a comma, doubled quotes and a
    // line break, and ends in a row of just one cell. The column Nonsense matches no field and is
    // passed over.
    table.Load("Name,Seeds,Height,Active,Months,Colors,Nonsense\r\n"
               "rose,5000000000,1.5,1,\"3~5,9\",\"red,white\",x\r\n"
               "\"aster, \"\"tall\"\"\nand blue\",many,tall,true,,,\n"
               "\n"
               "rose,1,1,0,,,\n"
               "Rose");
    // The second rose is dropped, while Rose is another key because case counts. The blank line
    // makes no row, and unreadable numbers don't cost aster its row.
    EXPECT_THAT(NamesOf(table), ElementsAre("rose", "aster, \"tall\"\nand blue", "Rose"));
    const tb_Bloom& rose = *table.Find("rose");
    // The value doesn't fit into 32 bits.
    EXPECT_EQ(rose.GetSeeds(), 5'000'000'000);
    EXPECT_EQ(rose.GetHeight(), 1.5f);
    EXPECT_TRUE(rose.GetActive());
    // A tilde spans a range with both its ends: 3~5 gives 3, 4, 5.
    EXPECT_THAT(rose.GetMonths(), ElementsAre(3, 4, 5, 9));
    EXPECT_THAT(rose.GetColors(), ElementsAre("red", "white"));
    // The header has no Petals column, so the field keeps its initial value.
    EXPECT_EQ(rose.GetPetals(), 5);
    EXPECT_EQ(table.Find(""), nullptr);
    EXPECT_EQ(table.Find("ROSE"), nullptr);
}

TEST(Table, TellsWhereABadCellIs) {
    std::vector<std::string> lines;
    // The sink holds a reference to the local list, so the former one must be back before the test
    // returns.
    const auto before = Log::Redirect([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
    BloomTable table;
    table.Load("Name,Petals,Months,Type\nrose,12O,\"1,x\",Foul\naster,7,,\n");
    Log::Redirect(before);
    // Faults come in the order of the header, not of COLUMNS, where Type is first. For a list only
    // the bad entry is quoted. The empty cells of aster are no fault.
    EXPECT_THAT(lines, ElementsAre("tb_Bloom: row rose, Petals: expected a number, found \"12O\"",
                                   "tb_Bloom: row rose, Months: expected a number, found \"x\"",
                                   "tb_Bloom: row rose, Type: expected a member of Scent, found \"Foul\""));
    EXPECT_EQ(table.Find("aster")->GetPetals(), 7);
}

TEST(Table, ReadsEnumerationsByTheirOwnNamesAndThoseOfTheService) {
    BloomTable table;
    table.Load("Name,Type,Others\na,sweet,\"Sweet,veryfresh\"\nb,scent_VERY_FRESH,\nc,,\nd,scent_FOUL,");
    EXPECT_EQ(table.Find("a")->GetType(), Scent::Sweet);
    // The prefix up to the underscore, the other underscores and the case are all ignored:
    // scent_VERY_FRESH is VeryFresh.
    EXPECT_EQ(table.Find("b")->GetType(), Scent::VeryFresh);
    EXPECT_EQ(table.Find("c")->GetType(), Scent::None);
    // An unknown member leaves None, just as an empty cell does.
    EXPECT_EQ(table.Find("d")->GetType(), Scent::None);
    EXPECT_THAT(table.Find("a")->GetOthers(), ElementsAre(Scent::Sweet, Scent::VeryFresh));
}

TEST(Table, RowsOutliveLoadingTheSameTextAgain) {
    BloomTable table;
    table.Load("Name\nrose");
    const tb_Bloom* rose = table.Find("rose");
    table.Load("Name\nrose");
    EXPECT_EQ(table.Find("rose"), rose);
    table.Load("");
    EXPECT_THAT(NamesOf(table), ElementsAre());
    // The row is no longer listed, yet pointers to it stay readable, and loading the same text
    // brings back the very same row.
    EXPECT_EQ(rose->Name, "rose");
    table.Load("Name\nrose");
    EXPECT_EQ(table.Find("rose"), rose);
    table.Load("Name\naster");
    EXPECT_THAT(NamesOf(table), ElementsAre("aster"));
}

TEST(ConstTable, ReadsListsOfTextsAndForgetsChanges) {
    constexpr std::string_view csv = "ID,Value,Type\nlives,12,int\nwords,\"a,,b\",list\nblank,,text";
    auto& table = Table::Const;
    table.Load(csv);
    // Empty entries inside a list are kept, but an empty cell is no list at all.
    EXPECT_THAT(table.GetStringArray("words"), Optional(ElementsAre("a", "", "b")));
    EXPECT_EQ(table.GetStringArray("blank"), std::nullopt);
    EXPECT_EQ(table.GetStringArray("none"), std::nullopt);

    for (const char* value : {"3", "4"}) table.SetValue("lives", value);
    // A key without a row is not added, so the lookup below still finds nothing.
    table.SetValue("none", "5");
    EXPECT_EQ(TableManager::GetConstInt("lives"), 4);
    EXPECT_EQ(TableManager::GetConstString("none"), "");
    // The text is the same as before, but loading it must still undo SetValue.
    table.Load(csv);
    EXPECT_EQ(TableManager::GetConstInt("lives"), 12);
}

TEST(TableManager, AnswersConstantsAndTheirDefaults) {
    Table::Const.Load("ID,Value,Type\nlives,12,int\nrate,0.5,float\nword,abc,text\nlist,\"1,2\",list");
    EXPECT_EQ(TableManager::GetConstInt("lives"), 12);
    // The default is for missing keys only: a text that is no number gives 0. GetConstFloat
    // differs and returns its default for both.
    EXPECT_EQ(TableManager::GetConstInt("word", 5), 0);
    EXPECT_EQ(TableManager::GetConstInt("none", 5), 5);
    EXPECT_EQ(TableManager::GetConstFloat("rate"), 0.5f);
    EXPECT_EQ(TableManager::GetConstFloat("none", 2), 2);
    EXPECT_EQ(TableManager::GetConstFloat("word", 2), 2);
    EXPECT_EQ(TableManager::GetConstString("none"), "");
    EXPECT_THAT(TableManager::GetConstIntArray("list"), Optional(ElementsAre(1, 2)));
    EXPECT_EQ(TableManager::GetConstIntArray("none"), std::nullopt);
}

TEST(TableManager, FallsBackToTheOtherLanguageThenToTheKey) {
    Table::Locale.Load("AliasID,Value\nyes,Ja\nno,");
    Table::FallbackLocale.Load("AliasID,Value\nyes,Yes\nno,No\nblank,");
    EXPECT_EQ(TableManager::GetLocaleText("yes"), "Ja");
    // The key exists in the first table but its text is empty, which counts as missing.
    EXPECT_EQ(TableManager::GetLocaleText("no"), "No");
    // A key known with an empty text gives that empty text; only an unknown key is returned
    // itself.
    EXPECT_EQ(TableManager::GetLocaleText("blank"), "");
    EXPECT_EQ(TableManager::GetLocaleText("maybe"), "maybe");
    EXPECT_EQ(TableManager::GetLocaleText(""), "");
}
