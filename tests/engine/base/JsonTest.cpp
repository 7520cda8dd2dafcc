/*
 * Tests the JSON parser alone first, then the conversion between JSON and described records. The
 * records below bring together enumerations, numbers, lists, nested and recursive records, a base
 * class and an object reference, and ToJson and FromJson follow their descriptions. Failures reach
 * the tests as a JsonError, or as an empty answer from the Try functions, which can also log. A
 * test that counts or reads log lines swaps the sink and must put the old one back.
 */
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {
// Clay is 5 although it is second, so a written 5 proves that the value is used and not the
// position.
enum class Soil { Sand, Clay = 5 };
DESCRIBE_ENUM(Soil, Sand, Clay)

struct Plant {
    std::string name = "seed";
    int height = 1;
    DESCRIBE_RECORD(Plant, void, name, height)
};
struct Plot {
    int64_t Key = 7;
    DESCRIBE_RECORD(Plot, void, Key)
};
struct Garden : Plot {
    bool isOpen = true;
    Soil soil = Soil::Clay;
    float width = 0.1f;
    double area = 2;
    uint32_t color = 9;
    Vector3 place{1, 2, 3};
    Color light;
    std::vector<Plant> plants;
    // std::vector<bool> packs its bits and has no addressable bool elements, so it cannot be
    // handled like the other lists.
    std::vector<bool> days;
    std::vector<std::vector<int>> beds;
    Plant tree;
    int visitors = 3; // Not described: run-time only.
    int readings = 0;
    // FromJson calls this on the record it has filled. readings is not described, so the 1 found
    // after the round trip can only come from here.
    void AfterReading() { ++readings; }
    DESCRIBE_RECORD(Garden, Plot, isOpen, soil, width, area, color, place, light, plants, days, beds, tree)
};
struct Tree {
    std::vector<Tree> branches;
    DESCRIBE_RECORD(Tree, void, branches)
};

struct Link : Object {
    Ref<Object> target;
    int number = 0;
    DESCRIBE_RECORD(Link, void, target, number)
};

// Answers the message of the JsonError that reading text as a T throws, or "none" if the reading
// succeeds. Other exceptions pass through and fail the test.
template <class T> std::string ErrorOf(std::string_view text) {
    try {
        FromJson<T>(text);
    } catch (const JsonError& error) {
        return error.what();
    }
    return "none";
}
}

TEST(Json, AnswersValuesAndDefaults) {
    const Json json = Json::Parse(R"({"a": [1, 2.5, "x\n\u00e9", true, null], "b": {"c": 9223372036854775807}})");
    EXPECT_EQ(json["a"][0].AsInt(), 1);
    EXPECT_EQ(json["a"][0].AsFloat(), 1);
    EXPECT_EQ(json["a"][1].AsFloat(), 2.5f);
    // 2.5 is not whole, so the fallback 4 is answered instead of a truncated 2. The same happens
    // below to a number too large for 32 bits.
    EXPECT_EQ(json["a"][1].AsInt(4), 4);
    EXPECT_EQ(json["a"][2].AsText(), "x\n\u00e9");
    EXPECT_TRUE(json["a"][3].AsBool());
    EXPECT_TRUE(json["a"][4].IsNull());
    EXPECT_EQ(json["b"]["c"].AsLong(), INT64_MAX);
    EXPECT_EQ(json["b"]["c"].AsInt(6), 6);
    // A missing element answers a value that can be indexed again, so a chain of lookups needs no
    // check at each step.
    EXPECT_FALSE(json["a"][9]["x"]["y"]);
    EXPECT_EQ(json["a"].Items().size(), 5u);
    EXPECT_EQ(json["b"].Members().at(0).name, "c");
    EXPECT_EQ(Json()["a"].AsText("none"), "none");
}

TEST(Json, ReportsBrokenTextsAndSurvivesThem) {
    // The brackets balance, but 2000 levels are refused for their depth. The Tree test further
    // down reads 1000 levels.
    const std::string deep = std::string(2000, '[') + std::string(2000, ']');
    const std::vector<std::string> broken{"",
                                          "{",
                                          "[1,",
                                          "{\"a\":1",
                                          "\"abc",
                                          "nul",
                                          "[1]]",
                                          "1e999",
                                          "[1,]",
                                          "{a:1}",
                                          "[123456789012345678901234567890]",
                                          "\"\xff\"",
                                          deep,
                                          deep.substr(0, 1500)};
    for (const std::string& text : broken) {
        std::string log;
        const auto before = Log::Redirect([&](Log::Level, std::string_view line) { log = line; });
        EXPECT_FALSE(Json::TryParse(text, "a file")) << text;
        Log::Redirect(before);
        EXPECT_THAT(log, HasSubstr("a file: expected JSON"));
    }
    const std::string valid = ToJson(Garden());
    // Each proper prefix has to raise a JsonError. The loop stops before the full length, because
    // the whole text is valid.
    for (size_t length = 0; length < valid.size(); ++length)
        EXPECT_NE(ErrorOf<Garden>(std::string_view(valid).substr(0, length)), "none");
}

TEST(JsonRecord, WritesFieldsInOrderWithTheBaseClassFirst) {
    Garden garden;
    garden.plants = {{"rose \"red\"\n", 2}, {"bad \xff", 3}};
    garden.days = {true, false};
    garden.beds = {{1, 2}, {}};
    EXPECT_EQ(ToJson(garden),
              R"({"Key":7,"isOpen":true,"soil":5,"width":0.1,"area":2,"color":9,"place":[1,2,3],"light":[1,1,1,1],)"
              R"("plants":[{"name":"rose \"red\"\u000a","height":2},{"name":"bad )"
              "\ufffd"
              R"(","height":3}],"days":[true,false],"beds":[[1,2],[]],"tree":{"name":"seed","height":1}})");

    garden.Key = INT64_MIN;
    // A third has no short decimal form, so the equality below holds only if enough digits are
    // written to restore the same float.
    garden.width = 1 / 3.0f;
    garden.soil = Soil(77); // Without a name.
    const Garden read = FromJson<Garden>(ToJson(garden));
    EXPECT_EQ(read.Key, INT64_MIN);
    EXPECT_EQ(read.width, garden.width);
    EXPECT_EQ(read.soil, Soil(77));
    EXPECT_EQ(read.plants[0].name, garden.plants[0].name);
    EXPECT_EQ(read.days, garden.days);
    EXPECT_EQ(read.beds, garden.beds);
    EXPECT_EQ(read.readings, 1);
}

TEST(JsonRecord, StartsFromTheValuesOfANewOne) {
    // "Width" counts as unknown because case matters, so width keeps its 0.1. The plant gives only
    // a height and keeps the name "seed". An enumeration is also accepted by name, and a null
    // raises no error.
    const Garden garden = FromJson<Garden>(
        R"({"plants":[{"height":4}],"unknown":{"deep":[1]},"Width":8,"soil":"Sand","light":"#000000","tree":null})");
    EXPECT_EQ(garden.Key, 7);
    EXPECT_EQ(garden.width, 0.1f);
    EXPECT_EQ(garden.soil, Soil::Sand);
    EXPECT_EQ(garden.light, Color::Black);
    EXPECT_EQ(garden.plants.at(0).name, "seed");
    EXPECT_EQ(garden.plants.at(0).height, 4);
}

TEST(JsonRecord, NamesTheFieldOfAWrongValue) {
    // Each record on the way out puts its own type and field before the message, so the outermost
    // comes first.
    EXPECT_EQ(ErrorOf<Garden>(R"({"plants":[{"height":"tall"}]})"),
              "Garden.plants: Plant.height: expected a whole number, found \"tall\"");
    EXPECT_THAT(ErrorOf<Garden>(R"({"tree":{"height":3000000000}})"), HasSubstr("32 bits"));
    for (const char* wrong : {"[]", "3", R"({"Key":1.5})", R"({"isOpen":1})", R"({"plants":{}})", R"({"plants":[3]})",
                              R"({"place":[1,2]})", R"({"soil":"Mud"})", R"({"light":"red"})", R"({"days":[1]})",
                              R"({"color":-1})", R"({"Key":9223372036854775808})"})
        EXPECT_THAT(ErrorOf<Garden>(wrong), HasSubstr("expected")) << wrong;

    int lines = 0;
    const auto before = Log::Redirect([&](Log::Level, std::string_view) { ++lines; });
    EXPECT_FALSE(TryFromJson<Garden>("{"));
    EXPECT_FALSE(TryFromJson<Garden>(""));
    Log::Redirect(before);
    // Two texts fail but only one line is logged, so an empty answer does not always come with a
    // message.
    EXPECT_EQ(lines, 1);

    std::string deep;
    // Each round opens an object and a list, so 500 rounds make 1000 levels to read and write.
    for (int i = 0; i < 500; ++i) deep += R"({"branches":[)";
    for (int i = 0; i < 500; ++i) deep += "]}";
    EXPECT_EQ(ToJson(FromJson<Tree>(deep)), deep);
}

TEST(JsonRecord, LeavesWhatOnlyALayerKnowsToThatLayer) {
    Link link;
    // The unset target is left out of the text altogether.
    EXPECT_EQ(ToJson(link), R"({"number":0})");
    const Json json = Json::Parse(R"({"target":"self","number":4})");
    EXPECT_THROW(ReadRecord(json, Link::StaticType(), &link), JsonError);
    // The callback receives what ReadRecord cannot read by itself: the JSON value, the description
    // of the field's type and the field's address. It has to cast that address to the exact type
    // of the field, here Ref<Object>.
    ReadRecord(json, Link::StaticType(), &link, [&](const Json& value, const ValueInfo& info, void* to) {
        EXPECT_EQ(info.className, "Object");
        if (value.AsText() == "self") *static_cast<Ref<Object>*>(to) = &link;
    });
    EXPECT_EQ(link.target, &link);
    EXPECT_EQ(link.number, 4);
}
