#include "protocol/Enums.h"
#include "engine/base/Reflect.h"
#include <gtest/gtest.h>

namespace {

TEST(Enums, AreReadAndWrittenByMemberName) {
    EXPECT_EQ(ParseEnum<ItemType>("choicecharacterpart"), ItemType::ChoiceCharacterpart);
    EXPECT_EQ(ParseEnumStrictly<ItemType>("choicecharacterpart"), std::nullopt);
    EXPECT_EQ(EnumText(logId(1003)), "EnterWorld");
    EXPECT_EQ(EnumText(logId(7)), "7");
    EXPECT_EQ(EnumText(ErrorCode(3100009)), "DispersedClan");
    EXPECT_EQ(EnumText(ErrorCode(310009)), "310009");
}

TEST(Enums, HaveASchemaNameThatTheirMemberNameDoesNotTell) {
    const auto find = [](auto type, std::string_view name) { return SchemaNamesOf(type).Find(name); };
    EXPECT_EQ(find(ItemType{}, "itemType_CHOICE_CHARACTERPART"), 13);
    EXPECT_EQ(find(ItemType{}, "itemType_choice_characterpart"), std::nullopt);
    EXPECT_EQ(find(guildMemberGrade{}, "guildMemberGrade_elder"), 1);
    EXPECT_EQ(find(dayPeriodType{}, "dayPeriodType_4DAYS"), 5);
    EXPECT_EQ(find(ErrorCode{}, "ZQ_RESPONSE_FAILED"), 20001);
    EXPECT_EQ(SchemaNamesOf(logId{}).NameOf(2504), "logId_UIShopPurchase");
    EXPECT_EQ(EnumText(logId(2504)), "UishopPurchase");
}

}
