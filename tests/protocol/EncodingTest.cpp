/*
 * Pins the bytes in which messages travel. A row of EXAMPLES gives a message as JSON and as bytes:
 * Make builds the empty message by name, the JSON fills it, and Protocol::Encode must yield what
 * Bytes makes of the row; a second message is then decoded from those bytes and must equal the
 * first. Two smaller tables start from bytes alone: unusual but allowed forms, which must come out
 * in the usual one, and damaged bytes, which must raise Protocol::Error.
 */
#include "protocol/Protocol.h"
#include <google/protobuf/descriptor.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/json_util.h>
#include <gtest/gtest.h>

namespace {
using google::protobuf::DescriptorPool;
using google::protobuf::MessageFactory;
using Protocol::Message;

// The tables leave out the package: a name is sought in the service's package first, then in Model
// below it. A name that neither knows throws, so a misspelt row fails rather than being passed
// over. The caller owns the empty message it gets.
std::unique_ptr<Message> Make(const std::string& name) {
    const std::string package = "Morv.Zentil.Proto.Service.";
    const auto* pool = DescriptorPool::generated_pool();
    const auto* type = pool->FindMessageTypeByName(package + name);
    if (!type) type = pool->FindMessageTypeByName(package + "Model." + name);
    if (!type) throw std::runtime_error("no schema has a message " + name);
    // The prototype belongs to the factory and must not be changed; New() gives an empty message
    // of the same generated class, which the unique_ptr takes over.
    return std::unique_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(type)->New());
}

// "08 -1" → the byte 8 and the ten bytes of a negative number
std::string Bytes(std::string_view text) {
    std::string bytes;
    std::istringstream words{std::string(text)};
    // Seven bits go into each byte of a number, and the high bit says that more follow. So -1, as
    // 64 set bits, takes nine times FF for 63 of them and a last 01. A negative 32-bit number is
    // widened to 64 bits first and looks the same. Other words are single hex bytes: AC 02 is 300,
    // as 0x2C is 44 and 2 * 128 is 256.
    for (std::string word; words >> word;)
        bytes += word == "-1" ? std::string(9, '\xFF') + '\x01' : std::string(1, char(std::stoi(word, nullptr, 16)));
    return bytes;
}

// The content is read by protobuf's JSON parser, which takes bare keys and single quotes. Enum
// values may stand there as names or numbers, and 64-bit numbers as text.
struct Example {
    // How to read the bytes: a field starts with its number * 8 plus its kind, 0 for whole
    // numbers, 2 for anything with a length, 5 for a float. In PMWishLampCharacter 22 is 4 * 8 +
    // 2, then come the length 4 and the packed 1, 2 and 300. From field 16 on this start takes two
    // bytes: 80 01 is 128, so field 16. Fields are written by rising number, whatever their order
    // in the content. An empty message that is set still takes its start and the length 0.
    const char *message, *content, *bytes;
};

// The service's messages, byte for byte. All numbers and kinds of fields are its own, none may move.
const Example EXAMPLES[] = {
    // Models
    {"PMUserGameData", "{}", ""},
    {"PMUserGameData", "{starCount: 1, clearedStageId: -1, zentilScore: 1}", "80 01 01 A8 02 -1 C8 04 01"},
    {"PMUserGameData", "{logSeq: '4294967296'}", "80 02 80 80 80 80 10"},
    {"PMUserGameData", "{nHeartRemoveTime: '1970-01-01T00:00:01.000000100Z'}", "E2 02 04 08 01 10 64"},
    {"PMServerSyncData", "{timedCount11: {}, timedCount12: {}, accountNo: 'a'}", "5A 00 62 00 82 01 01 61"},
    {"PMUserDataChange", "{changeType: 'userDataChangeType_NICKNAME'}", "10 04"},
    {"PMClientControl", "{type: 'clientControlType_QUIT'}", "08 01"},
    {"PMWishLamp", "{rewarded: true, direct: true}", "30 01 40 01"},
    {"PMWishLampCharacter", "{skins: [1, 2, 300]}", "22 04 01 02 AC 02"},
    {"PMUserProfile", "{medalDate: 2, leagueUniqueId: 1, number23: 0.5}", "78 01 98 01 02 BD 01 00 00 00 3F"},
    {"PMReward", "{type: 'dataGroupType_ITEM', id: 7, count: 3}", "08 02 10 07 18 03"},
    {"PMNumberPair", "{number2: 1.5}", "15 00 00 C0 3F"},
    {"PMServerWorkRequest", "{workType: 'serverWorkType_WISH_CLEAR'}", "10 03"},
    {"PMServerEvent", "{key: 401}", "30 91 03"},
    {"PMEventRef", "{type: 1001}", "08 E9 07"},
    {"PMSyncData", "{key: -1}", "18 -1"},
    {"PMUserMatrix", "{key: 1, clears: 1, ingameType: 4, number73: 1}", "08 01 B8 01 01 B8 04 04 C8 04 01"},
    {"PMClanMatrix", "{number6: -1}", "30 -1"},
    {"PMClientlog", "{logId: 3003, clientTime: '0', targetCode: -1, targetNum1: 5}",
     "10 BB 17 82 01 01 30 E8 02 -1 80 03 05"},
    {"PMMailRewardItem", "{id: 2, count: 5}", "08 02 10 05"},
    {"PMMailReward", "{items: [{id: 2, count: 5}, {}]}", "2A 04 08 02 10 05 2A 00"},
    {"PMMail", "{reward: {}, texts10: [''], texts11: ['']}", "3A 00 52 00 5A 00"},
    {"PMMessageDataChangeItem", "{dataGroupType: 2, value: '7', amount: 3}", "10 02 1A 01 37 20 03"},
    {"PMMessageDataChange", "{id: 5}", "08 05"},
    {"PMNotification", "{id: 7, startTime: 100, endTime: 200, popup: true}", "08 07 18 64 20 C8 01 28 01"},
    {"PMAccountEntry", "{numbers10: [1, 2, 300], numbers11: [0]}", "52 04 01 02 AC 02 5A 01 00"},
    {"PMRecordEntry", "{valueD: -1}", "08 -1"},
    {"PMRecordRef", "{key: 1}", "08 01"},
    {"PMRecordPair", "{id: 3, time: 7}", "08 03 10 07"},
    {"PMRecordDetail", "{eventUniqueId: 5, entries: [{id: 1}], time: 6}", "40 05 4A 02 08 01 50 06"},
    {"PMUserCard", "{nickname: 'a'}", "42 01 61"},
    {"PMPurchaseOrder", "{orderId: 'abc', items: [{}]}", "0A 03 61 62 63 5A 00"},
    {"PMGuildInfo", "{intList8: [1, 300], text16: 'a'}", "42 03 01 AC 02 82 01 01 61"},
    {"PMGuildMember", "{pointRecord: {}, flag16: true, localeStamp: {}}", "72 00 80 01 01 8A 01 00"},
    {"PMGuildChat", "{chatType: 999, time: -1}", "20 E7 07 30 -1"},
    {"PMGuildEventInfo", "{id: '1099511627776'}", "08 80 80 80 80 80 20"},
    // Envelopes
    {"PIPacket", "{value7: -1, passUniqueId: 1}", "38 -1 40 01"},
    {"POPacket", "{text4: 'a', value10: 1}", "22 01 61 50 01"},
    // Synchronising and buying
    {"PISyncUserGameData", "{itemRecords: [{}], skins: [1]}", "22 00 62 01 01"},
    {"POSyncUserGameData", "{numberList: [1, 300], itemRecords: [1], value14: -1, actionType: 1, guildBattleInfo: {}}",
     "12 03 01 AC 02 22 01 01 70 -1 88 01 01 D2 02 00"},
    {"PISyncIngame", "{ingameType: 'ingameType_LEAGUE'}", "30 05"},
    {"POSyncIngame", "{syncDataValues: [1], numberList: [1], textList: ['']}", "0A 01 01 4A 01 01 52 00"},
    {"PITimeCheck", "{timeCheckType: 'timeCheckType_RECEIVE_HEART', param: -1}", "08 03 10 -1"},
    {"PIAddServerWork", "{serverWorks: [{workType: 3}, {}]}", "12 02 10 03 12 00"},
    {"POGetServerState", "{numberList: [1], stateFlag: true, stateValue6: 1}", "42 01 01 48 01 58 01"},
    {"POGetUserProgress", "{userProgress: {}}", "12 00"},
    {"PIShopBuy", "{shopId: 1001, dataGroup: 2, targetId: 5, targetCount: 10, shopGoodsType: 3, price: 500}",
     "08 E9 07 10 02 18 05 20 0A 28 03 30 F4 03"},
    {"PILoadUserGameData", "{syncFlag: true}", "08 01"},
    {"POLoadUserGameData", "{userGameData: {}, uidItems: [{}], serverEvent: [{}], syncFlag: true}",
     "0A 00 12 00 1A 00 20 01"},
    {"PISyncItemRecords", "{uids: [1, 300, -1], timestamp: '1970-01-01T00:00:00Z'}", "1A 0D 01 AC 02 -1 2A 00"},
    {"POSyncItemRecords", "{itemRecords: [1], serverEvent: [{}]}", "0A 01 01 32 00"},
    {"POUploadSyncData", "{syncDataValues: [5]}", "0A 01 05"},
    // Account
    {"PILogin", "{accountId: 'a', value5: -1}", "22 01 61 28 -1"},
    {"POGetServerInfo", "{serverTime: '1970-01-01T00:00:00Z'}", "2A 00"},
    {"PITextExchange", "{clientValue: 300}", "18 AC 02"},
    {"POTextExchange", "{time: {}}", "22 00"},
    {"POSubmitUserText", "{flag1: true}", "08 01"},
    {"PISendTexts", "{text1: 'é'}", "0A 02 C3 A9"},
    {"PISendTextList", "{texts1: ['', '']}", "0A 00 0A 00"},
    {"PISendAccountId", "{accountId: 'abc'}", "0A 03 61 62 63"},
    {"PIGetEntries", "{id: 7, flag2: true}", "08 07 10 01"},
    {"POGetEntries", "{entries: [{}]}", "1A 00"},
    {"PICheat", "{cheatType: 'CHEAT_CHANGE_STAGE', arguments: ['a', '']}", "08 03 12 01 61 12 00"},
    {"PICharacterTimeReward", "{startTime: 300}", "10 AC 02"},
    {"POCharacterTimeStart", "{itemCount: -1}", "38 -1"},
    {"POCharacterTimeReward", "{reward: true}", "10 01"},
    // Messages, mails, notices, purchases, rewards
    {"PIGetMessage", "{values1: [1, -1]}", "0A 0B 01 -1"},
    {"PIGetNotification", "{value1: 1}", "08 01"},
    {"POGetNotification", "{notifications: [{}]}", "0A 00"},
    {"POGetMailRange", "{mails: [{id: 'a'}, {id: 'b'}]}", "0A 03 0A 01 61 0A 03 0A 01 62"},
    {"PIConfirmPurchaseOrders", "{ids: ['a', 'b']}", "0A 01 61 0A 01 62"},
    {"POGetPurchaseOrders", "{item: {}}", "0A 00"},
    {"PIStartIngame", "{ingameType: 'ingameType_TOWER'}", "08 02"},
    {"POStartIngame", "{playValue: 300}", "08 AC 02"},
    {"PIClaimServerCheckReward", "{type: 20, value7: -1}", "08 14 38 -1"},
    {"POClaimServerCheckReward", "{contentId: 2, value3: 1, text5: 'a', rewards: [{}]}", "22 00 2A 01 61 30 01 38 02"},
    // Events, other users, ranking, wish lamp
    {"PIEventUsersByType", "{type: 'eventType_GUILD_TOWER', id: 1}", "08 65 10 01"},
    {"POEventItem", "{list: [1, 2]}", "1A 02 01 02"},
    {"PISearchUser", "{targetUser: ['', 'a'], searchPurpose: 9, zoneId: 3}", "0A 00 0A 01 61 10 09 18 03"},
    {"POGetProfileDetail", "{profileDetail: {}}", "0A 00"},
    {"PIGetRankEventList", "{intList1: [1, 300]}", "0A 03 01 AC 02"},
    {"PIAddRankScore", "{rankEvent: {}, score: 5}", "0A 00 20 05"},
    {"POAddGuildRankScore", "{guildId: 'a', rankList: [{}], rankEventData: {}}", "0A 00 12 00 1A 01 61"},
    {"POGetRankList", "{rankEventType: 1008}", "10 F0 07"},
    {"POGetLeagueResult", "{nextGrade: 103}", "18 67"},
    {"PIStartWishLamp", "{zoneId: 3, characters: [{}], teamId: 1, userBrief: {}}", "08 03 1A 00 20 01 2A 00"},
    {"POGetWishLampReward", "{wishRewards: [{}], bonusRewards: [{}]}", "12 00 1A 00"},
    // Guild
    {"PICreateGuild", "{name: 'a', summary: {}, maxStage: -1, serverWorks: [{}], userBrief: {}}",
     "0A 01 61 12 00 18 -1 22 00 2A 00"},
    {"POGetGuild", "{type: 'searchPurposeType_GUILD', numberList: [1, 300]}", "10 04 1A 03 01 AC 02"},
    {"PISearchGuild", "{type: 'guildSearchType_NAME', searchText: 'abc'}", "08 01 12 03 61 62 63"},
    {"POJoinGuild", "{flag1: true, guildInfo: {}, guilds3: [{}], id: 'a', value5: 1, serverWorks: [{}]}",
     "08 01 12 00 1A 00 22 01 61 28 01 32 00"},
    {"PIGuildFlagCall", "{userBrief: {}}", "1A 00"},
    {"PISetMemberGrade", "{grade: 'guildMemberGrade_elder', flag3: true}", "10 01 18 01"},
    {"PISendGuildHeart", "{character: -1}", "18 -1"},
    {"POSendGuildHeart", "{text1: 'a', userList: {}, serverWorks: [{}]}", "0A 01 61 12 00 1A 00"},
    {"POGuildAttend", "{value1: 300}", "08 AC 02"},
    {"PIGetGuildEventResult", "{eventType: 'eventType_GUILD_TOWER'}", "10 65"},
    {"POGetGuildEventResult", "{rewardState: 'rewardGetStateType_WAITING', playState: {}}", "38 02 42 00"},
    {"PIGetMember", "{type: 'searchPurposeType_TOWER'}", "10 07"},
    {"PIAttackOccupy", "{occupyResult: 1}", "48 01"},
    {"POAttackOccupy", "{occupyResult: 'occupyResultType_LOW_SCORE'}", "08 04"},
    {"POPlayGuildEvent", "{eventType: 1, resultValue: 2, rank: 3, eventParam2: 4}", "18 01 20 02 28 03 30 04"},
    {"PIOccupyUseItem", "{valueList: [1, 2]}", "5A 02 01 02"},
    {"POOccupyUseItem", "{valueList: [1, 2]}", "22 02 01 02"},
    {"POGetGuildBattleInfo", "{battleGuilds: [{}], battleMembers: [{}]}", "1A 00 22 00"},
    {"POGetGuildBattleScores", "{battleScores: [{}]}", "12 00"},
    {"POGetGuildEventReward", "{claimValue2: 1, claimValue: 2, rewardLine: {}}", "20 01 28 02 3A 00"},
    {"POSetGuildEventRecord", "{tableId: 1, recordValue: 2, endTime: 3}", "08 01 10 02 18 03"},
};

TEST(Encoding, WritesAndReadsEachMessageAsTheServiceDoes) {
    for (const Example& example : EXAMPLES) {
        // Every failure up to the end of this turn of the loop names the row.
        SCOPED_TRACE(std::string(example.message) + " " + example.content);
        const auto message = Make(example.message);
        const auto status = google::protobuf::util::JsonStringToMessage(example.content, message.get());
        // ASSERT leaves the whole test: with a message that was not filled, the comparisons below
        // would mean nothing.
        ASSERT_TRUE(status.ok()) << status;
        EXPECT_EQ(Protocol::Encode(*message), Bytes(example.bytes));

        // Read from the row's bytes and not from Encode's output, so that mistakes which cancel
        // out between writing and reading still show.
        const auto read = Make(example.message);
        Protocol::Decode(Bytes(example.bytes), *read);
        EXPECT_TRUE(Protocol::Equals(*read, *message));
        // Equal messages must have equal hashes, whichever way they were filled.
        EXPECT_EQ(Protocol::Hash(*read), Protocol::Hash(*message));
    }
}

// Whatever form the bytes come in, they are written back in one: known fields by number, lists
// packed, unknown fields after them. As the result is judged by its bytes, an unknown field lost
// in reading would be noticed.
TEST(Encoding, ReadsFieldsInAnyOrderAndFormAndKeepsUnknownOnes) {
    // In the first row 50 is field 10 as a single number and 52 the same field packed, so 1, 2 and
    // 300 end in one list of four bytes. 81 80 80 80 10 is 4294967297, whose low 32 bits are 1. 10
    // 02 sets a flag: any number but 0 is true, and true is written as 1. A field whose kind does
    // not fit, such as the text 22 in place of the number 20, counts as unknown and moves to the
    // end.
    const struct {
        const char *message, *read, *written;
    } examples[] = {
        {"PMAccountEntry", "50 01 50 02 52 02 AC 02", "52 04 01 02 AC 02"}, // Single and packed numbers.
        {"PMGuildInfo", "40 01 40 AC 02", "42 03 01 AC 02"},
        {"PMUserProfile", "98 01 02 78 01", "78 01 98 01 02"},
        {"POGetWishLampReward", "1A 00 12 00", "12 00 1A 00"},
        {"PIPacket", "12 01 61 12 01 62", "12 01 62"},                     // The last text counts.
        {"PMGuildMember", "72 02 08 01 72 02 10 02", "72 04 08 01 10 02"}, // Messages are merged.
        {"PMIdCount", "08 81 80 80 80 10", "08 01"},                       // Cut to 32 bits.
        {"PIGetEntries", "10 02", "10 01"},
        {"PIPacket", "22 01 61 20 05", "20 05 22 01 61"}, // A text in place of the version.
        {"POPacket", "12 01 61 50 01", "50 01 12 01 61"},
        {"POSyncUserGameData", "98 01 05 D2 02 00", "D2 02 00 98 01 05"},
        {"PIGetServerState", "08 01 12 01 61", "08 01 12 01 61"},
    };
    for (const auto& example : examples) {
        SCOPED_TRACE(std::string(example.message) + " " + example.read);
        const auto message = Make(example.message);
        Protocol::Decode(Bytes(example.read), *message);
        EXPECT_EQ(Protocol::Encode(*message), Bytes(example.written));
    }
}

TEST(Encoding, RefusesDamagedBytes) {
    // 0B opens and 0C closes a group with the field number 1. All thousand are closed again, so
    // the bytes are well formed and their depth alone is the reason to refuse them.
    const std::string nested(1000, '\x0B'), closed(1000, '\x0C'); // Groups of an unknown field.
    // 12 05 61 announces five bytes and brings one. FF FF FF FF 07 is the length 2147483647. 80
    // says that another byte follows, and none does. A number may take ten bytes at most, and
    // field numbers start at 1.
    const std::pair<const char*, std::string> damages[] = {
        {"text cut off", Bytes("12 05 61")},
        {"length past the end", Bytes("0A FF FF FF FF 07")},
        {"negative length", Bytes("12 -1")},
        {"number cut off", Bytes("20 80")},
        {"number of eleven bytes", Bytes("20 FF FF FF FF FF FF FF FF FF FF 01")},
        {"field 0", Bytes("00 01")},
        {"nested too deep", nested + closed},
    };
    for (const auto& [damage, bytes] : damages) {
        // A buffer of its own, so that the address sanitizer sees each read past its end.
        const std::vector<char> buffer(bytes.begin(), bytes.end());
        // The temporary from Make lives until the end of the full expression, so the reference
        // stays good throughout Decode. Each case starts with an empty message, free from what the
        // one before had read.
        EXPECT_THROW(Protocol::Decode(std::string_view(buffer.data(), buffer.size()), *Make("PIPacket")),
                     Protocol::Error)
            << damage;
    }
}
}
