/*
 * Guards the numbers and names by which fields and enum values are known. One test lists them from
 * the schemas that src/protocol holds, joins the lines and compares a hash of the whole with a
 * fixed sum; the others turn member names and schema names into numbers and back. The directory is
 * given relative to the working directory, so the tests must be started from the one that contains
 * src.
 */
#include "protocol/Enums.h"
#include "engine/base/Reflect.h"
#include "engine/base/Text.h"
#include <filesystem>
#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>
#include <set>

namespace {
// Each field and each value of the service's schemas with its number, as "PMReward.count 3 int32" or "None 0".
std::set<std::string> ListNumbers() {
    // A set sorts the lines, so neither the order of files in the directory nor that of fields in
    // a schema affects the sum.
    std::set<std::string> numbers;
    for (const auto& entry : std::filesystem::directory_iterator("src/protocol")) {
        const auto [name, isSchema] = [&] {
            const std::string file = entry.path().filename();
            const size_t end = file.find(".proto");
            return std::pair(file.substr(0, end) + ".proto", end != file.npos);
        }();
        if (!isSchema) continue;
        // This pool knows the schemas built into the program, so a schema file that was not built
        // in throws below.
        const auto* schema = google::protobuf::DescriptorPool::generated_pool()->FindFileByName(name);
        if (!schema) throw std::runtime_error("the game lacks " + name);
        for (int i = 0; i < schema->message_type_count(); ++i)
            for (int j = 0; j < schema->message_type(i)->field_count(); ++j) {
                const auto& field = *schema->message_type(i)->field(j);
                numbers.insert(fmt::format("{} {} {}{}", field.full_name(), field.number(), field.type_name(),
                                           field.is_repeated() ? " list" : ""));
            }
        for (int i = 0; i < schema->enum_type_count(); ++i)
            for (int j = 0; j < schema->enum_type(i)->value_count(); ++j) {
                const auto& value = *schema->enum_type(i)->value(j);
                numbers.insert(fmt::format("{} {}", value.full_name(), value.number()));
            }
    }
    return numbers;
}

// Games that players have installed, their files and the service all go by these numbers.
TEST(Enums, NoFieldAndNoValueChangesItsNumber) {
    EXPECT_EQ(Text::Hash(fmt::format("{}", fmt::join(ListNumbers(), "\n"))), 3'579'363'615)
        << "a field or value in src/protocol has another number or type than before. If it is only new, write the new "
           "sum here";
}

TEST(Enums, AreReadAndWrittenByMemberName) {
    // The lenient reading ignores upper and lower case; the strict one refuses the same text.
    EXPECT_EQ(ParseEnum<ItemType>("choicecharacterpart"), ItemType::ChoiceCharacterpart);
    EXPECT_EQ(ParseEnumStrictly<ItemType>("choicecharacterpart"), std::nullopt);
    EXPECT_EQ(EnumText(LogId(1003)), "EnterWorld");
    // A number without a member is written as digits.
    EXPECT_EQ(EnumText(LogId(7)), "7");
    EXPECT_EQ(EnumText(ErrorCode(3100009)), "DispersedClan");
    EXPECT_EQ(EnumText(ErrorCode(310009)), "310009");
}

TEST(Enums, HaveASchemaNameThatTheirMemberNameDoesNotTell) {
    const auto find = [](auto type, std::string_view name) { return SchemaNamesOf(type).Find(name); };
    EXPECT_EQ(find(ItemType{}, "itemType_CHOICE_CHARACTERPART"), 13);
    EXPECT_EQ(find(ItemType{}, "itemType_choice_characterpart"), std::nullopt);
    EXPECT_EQ(find(GuildMemberGrade{}, "guildMemberGrade_elder"), 1);
    EXPECT_EQ(find(DayPeriodType{}, "dayPeriodType_4DAYS"), 5);
    EXPECT_EQ(find(ErrorCode{}, "ZQ_RESPONSE_FAILED"), 20001);
    EXPECT_EQ(SchemaNamesOf(LogId{}).NameOf(2504), "logId_UIShopPurchase");
    // The schema says UIShopPurchase, the member UishopPurchase: the one cannot be worked out from
    // the other.
    EXPECT_EQ(EnumText(LogId(2504)), "UishopPurchase");
}

}
