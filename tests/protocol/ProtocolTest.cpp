/*
 * Checks the protocol layer on single messages: what is written and what is left out, when two
 * messages are equal, how they hash and look as text, and how payloads, times and shared fields
 * are converted. A test fills generated messages through their setters or from bytes, passes them
 * through functions of Protocol and compares with fixed results or with what went in.
 */
#include "protocol/Protocol.h"
#include "protocol/Enums.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PClientSync.pb.h"
#include "protocol/PPacket.pb.h"
#include "protocol/SharedFields.h"
#include <gtest/gtest.h>
#include <limits>

namespace {
using Protocol::Equals;
using Protocol::Hash;

template <class M> M Read(std::string_view bytes) {
    return Protocol::Decode<M>(bytes);
}

TEST(Protocol, ANegativeZeroIsNotWrittenYetDiffersFromZero) {
    PMNumberPair pair;
    pair.set_number2(-0.0f);
    EXPECT_EQ(Protocol::Encode(pair), "");
    EXPECT_FALSE(Equals(pair, PMNumberPair()));
    EXPECT_TRUE(std::signbit(pair.number2()));

    POSyncUserGameData response; // Also deep inside.
    response.add_userprofiles()->set_number23(-0.0f);
    // AA 01 is 170, or 21 * 8 + 2: the profile is there as field 21, but with length 0, as its
    // only value is not written. The 3 is needed because a plain literal would end at the zero
    // byte.
    EXPECT_EQ(Protocol::Encode(response), std::string("\xAA\x01\x00", 3));
}

TEST(Protocol, EqualityTellsAbsentFromEmptyAndIgnoresTheOrderOfUnknownFields) {
    POPacket absent, empty;
    empty.mutable_payload();
    EXPECT_FALSE(Equals(absent, empty));
    EXPECT_EQ(Protocol::Encode(empty).size(), 2);
    EXPECT_FALSE(Equals(absent, PIPacket()));

    // NaN differs from itself under ==, so Equals must treat floats in another way.
    PMNumberPair a, b;
    a.set_number2(std::numeric_limits<float>::quiet_NaN());
    b.set_number2(std::numeric_limits<float>::quiet_NaN());
    EXPECT_TRUE(Equals(a, b));

    const auto first = Read<PMIdCount>("\x18\x01\x20\x02"), second = Read<PMIdCount>("\x20\x02\x18\x01");
    EXPECT_TRUE(Equals(first, second));
    EXPECT_EQ(Hash(first), Hash(second));
    EXPECT_FALSE(Equals(first, PMIdCount()));
}

TEST(Protocol, HashesAreTheServicesOwn) {
    PIPacket packet;
    packet.set_value7(7);
    // The hash starts at 1 and the number is mixed in with an exclusive or, which gives 6.
    EXPECT_EQ(Hash(packet), 1 ^ 7);
    packet.set_value9(-1); // Both halves cancel out.
    EXPECT_EQ(Hash(packet), 1 ^ 7);

    PMNumberPair pair;
    pair.set_number2(1.5f); // 0x3FF8000000000000 as a double.
    EXPECT_EQ(Hash(pair), 1 ^ 0x3FF80000);

    PMWishLampCharacter character;
    // A list is hashed in order, each step being the sum so far * 31 plus the entry: 2, then 65.
    // With 3 before 2 it would be 95.
    character.add_skins(2), character.add_skins(3);
    EXPECT_EQ(Hash(character), 1 ^ (2 * 31 + 3));
}

TEST(Protocol, TextShowsWhatIsSetUnderItsSchemaNames) {
    PMUserDataChange change;
    change.set_changetype(Schema::userDataChangeType(UserDataChangeType::AddZentil));
    // 77 has no name in the schema, so the text shows the number.
    change.set_datagrouptype(Schema::DataGroupType(77));
    change.set_nickname("\"é\"");
    EXPECT_EQ(Protocol::ToText(change),
              R"({"changeType":"userDataChangeType_ADD_ZENTIL","nickname":"\"é\"","dataGroupType":77})");

    POSyncUserGameData response;
    response.add_int64list(5);
    response.mutable_time();
    EXPECT_EQ(Protocol::ToText(response), R"({"time":{},"int64List":["5"]})");

    PMUserGameData data;
    *data.mutable_heartremovetime() = Protocol::ToTimestamp(0);
    EXPECT_EQ(Protocol::ToText(data), R"({"heartRemoveTime":"0001-01-01T00:00:00Z"})");

    PIPacket packet;
    packet.mutable_payload()->set_type_url("somewhere/Unknown");
    // The content of an unknown type can only be shown as Base64: abc becomes YWJj.
    packet.mutable_payload()->set_value("abc");
    EXPECT_EQ(Protocol::ToText(packet), R"({"payload":{"@type":"somewhere/Unknown","value":"YWJj"}})");
}

TEST(Protocol, APayloadComesOutOnlyAsWhatWentIn) {
    PIShopBuy request;
    request.set_shopid(7);
    PIPacket packet;
    *packet.mutable_payload() = Protocol::Pack(request);
    const auto received = Read<PIPacket>(Protocol::Encode(packet));
    EXPECT_EQ(Protocol::Unpack<PIShopBuy>(received.payload()).shopid(), 7);
    EXPECT_THROW(Protocol::Unpack<POShopBuy>(received.payload()), Protocol::Error);
    EXPECT_THROW(Protocol::Unpack<PIShopBuy>(Protocol::Any()), Protocol::Error);

    // The type is still the right one, but 08 announces a number that does not follow.
    packet.mutable_payload()->set_value("\x08");
    EXPECT_THROW(Protocol::Unpack<PIShopBuy>(packet.payload()), Protocol::Error);
}

TEST(Protocol, TicksSurviveTheWayThroughATimestamp) {
    // Ticks are steps of 100 nanoseconds from the start of year 1, while a timestamp counts from
    // 1970, which is tick 621'355'968'000'000'000.
    EXPECT_EQ(Protocol::ToTimestamp(0).seconds(), -62'135'596'800);
    EXPECT_EQ(Protocol::ToTimestamp(621'355'968'000'000'001).nanos(), 100);
    for (const int64_t ticks :
         {int64_t(0), int64_t(1), int64_t(638'700'000'012'345'678), int64_t(3'155'378'975'999'999'999)})
        EXPECT_EQ(Protocol::ToTicks(Protocol::ToTimestamp(ticks)), ticks);
    EXPECT_THROW(Protocol::ToTimestamp(-1), Protocol::Error);

    Protocol::Timestamp far;
    far.set_seconds(std::numeric_limits<int64_t>::max());
    EXPECT_THROW(Protocol::ToTicks(far), Protocol::Error);
}

TEST(Protocol, AnAbsentTextIsRefused) {
    PMUserEntry entry;
    entry.set_nickname("a");
    // volatile keeps the compiler from working out that the pointer is null.
    const char* volatile absent = nullptr;
    EXPECT_THROW(entry.set_nickname(static_cast<const char*>(absent)), std::logic_error);
    EXPECT_EQ(entry.nickname(), "a");
}

// Names may differ in style, as str_id finds strId. WorkType is a number here and a text in the
// message, so it is not copied and keeps its 9. The unsigned time takes the bits of -1 as
// 0xFFFFFFFF and gives them back as -1. value1 turns 2 into true, and true comes back as 1.
struct Work {
    int Id = 0;
    int WorkType = 9; // A text in the message.
    unsigned time = 0;
    std::string str_id;
    std::vector<int> Value = {9};
    bool value1 = false;
    DESCRIBE_RECORD(Work, void, Id, WorkType, time, str_id, Value, value1)
};

TEST(SharedFields, AreCopiedBothWaysWhereTheyHoldTheSame) {
    PMServerWork message;
    message.set_id(5), message.set_worktype("none"), message.set_time(-1), message.set_strid("a"),
        message.set_value1(2);
    Work work;
    Protocol::CopyFields(message, work);
    EXPECT_EQ(work.Id, 5);
    EXPECT_EQ(work.WorkType, 9);
    EXPECT_EQ(work.time, 0xFFFFFFFF);
    EXPECT_EQ(work.str_id, "a");
    EXPECT_EQ(work.Value, std::vector{9});
    EXPECT_TRUE(work.value1);

    PMServerWork back;
    Protocol::CopyFields(work, back);
    EXPECT_EQ(Protocol::ToText(back), R"({"id":5,"time":-1,"strId":"a","value1":1})");
}
}
