/*
 * Checks the descriptions of classes and enumerations, and the references and callbacks built on
 * objects that can disappear. Fields and methods are found by name through a TypeInfo and used
 * through plain addresses, so the tests look at the real object afterwards. Ref and the callbacks
 * must notice that their target is gone instead of reaching into freed memory.
 */
#include "engine/base/Reflect.h"
#include "engine/base/Delegate.h"
#include <gtest/gtest.h>

namespace {
// Sun and SUN differ only in case, which shows that an exact name goes before one that matches
// regardless of case.
enum class Weather { Sun = 1, Rain = 4, SUN = 7 };
DESCRIBE_ENUM(Weather, Sun, Rain, SUN)

struct Seed {
    int Id = 3;
    std::string Name;
    DESCRIBE_RECORD(Seed, void, Id, Name)
};

class Bed : public Object {
public:
    enum class Shape { Round, Long };
    DESCRIBE_NESTED_ENUM(Shape, Round, Long)

    Ref<class Gardener> gardener;
    std::vector<Seed> Seeds;
    Weather weather = Weather::Rain;
    Shape shape = Shape::Long;
    // watered, sign and neighbour are not described; the tests read them directly to see what the
    // called methods did.
    int watered = 0;
    std::string sign;
    Ref<Object> neighbour;

    void Water() { ++watered; }
    void WaterBy(int amount) { watered += amount; }
    void Label(const std::string& text) { sign = text; }
    void SetNeighbour(Object* other) { neighbour = other; }

    DESCRIBE_HERE(Bed, void, gardener, Seeds, weather, shape, Water, WaterBy, Label, SetNeighbour)
};
class HighBed : public Bed {
    // This is private, yet reachable by reflection because the description stands inside the
    // class.
    int Height = 5;
    DESCRIBE_HERE(HighBed, Bed, Height)
};
}

TEST(Reflect, DescribesFieldsAndCallsMethods) {
    HighBed bed;
    // Asked through Object, so the answer has to come from the object and not from the type of the
    // variable.
    const TypeInfo& type = static_cast<Object&>(bed).GetType();
    EXPECT_EQ(type.name, "HighBed");
    EXPECT_TRUE(type.Is(Bed::StaticType()));
    EXPECT_FALSE(Bed::StaticType().Is(type));
    // The four fields of Bed come first, then Height.
    ASSERT_EQ(type.AllFields().size(), 5u);
    EXPECT_EQ(type.AllFields().back().name, "Height");
    EXPECT_EQ(*static_cast<int*>(type.FindField("Height")->In(&bed)), 5);
    // The name is known even though Gardener is only declared here.
    EXPECT_EQ(type.FindField("gardener")->value->className, "Gardener");
    const ValueInfo& seeds = *type.FindField("Seeds")->value;
    // The list is resized through its address alone, and new elements start with the defaults of
    // Seed, hence the Id of 3 below.
    seeds.listResize(&bed.Seeds, 2);
    EXPECT_EQ(static_cast<Seed*>(seeds.listAt(&bed.Seeds, 1))->Id, 3);
    EXPECT_EQ(&seeds.element->record(), &Seed::StaticType());

    type.FindMethod("Water")->Call(&bed);
    type.FindMethod("WaterBy")->Call(&bed, {.number = 4});
    type.FindMethod("Label")->Call(&bed, {.text = "roses"});
    type.FindMethod("SetNeighbour")->Call(&bed, {.object = &bed});
    EXPECT_EQ(bed.watered, 5);
    EXPECT_EQ(bed.sign, "roses");
    EXPECT_EQ(bed.neighbour, &bed);
    EXPECT_EQ(type.FindMethod("Burn"), nullptr);
    EXPECT_EQ(Reflection::Find("HighBed"), &type);
    // The caller owns what create returns.
    const std::unique_ptr<Object> made(type.create());
    EXPECT_EQ(&made->GetType(), &type);
}

TEST(Reflect, ReadsAndWritesEnumerationNames) {
    EXPECT_EQ(ParseEnum<Weather>("rain"), Weather::Rain);
    EXPECT_EQ(ParseEnum<Weather>("SUN"), Weather::SUN);
    EXPECT_EQ(ParseEnum<Weather>("Sun"), Weather::Sun);
    // A number is accepted even when no name belongs to it, and EnumText writes such a value as
    // its number.
    EXPECT_EQ(ParseEnum<Weather>("9"), Weather(9));
    EXPECT_EQ(ParseEnum<Weather>("snow"), std::nullopt);
    EXPECT_EQ(ParseEnumStrictly<Weather>("rain"), std::nullopt);
    EXPECT_EQ(EnumText(Weather(9)), "9");
    EXPECT_EQ(EnumText(Bed::Shape::Long), "Long");
}

TEST(Ref, TestsAsNoneButKeepsItsIdentityOnceDestroyed) {
    auto bed = std::make_unique<Bed>();
    const Ref<Bed> first = bed.get(), second = bed.get();
    const Ref<Object> base = first;
    EXPECT_TRUE(first);
    bed.reset();
    Bed next; // Takes over the slot.
    EXPECT_EQ(first, nullptr);
    EXPECT_EQ(base.Get(), nullptr);
    // Both refer to the destroyed bed and still equal each other, but not the new bed, although it
    // may have the same address. A comparison by address alone would confuse the two.
    EXPECT_EQ(first, second);
    EXPECT_NE(first, Ref<Bed>(&next));
    EXPECT_EQ(Ref<Bed>(), nullptr);
}

TEST(Delegate, ComparesByObjectAndOperationAndOutlivesItsTarget) {
    auto bed = std::make_unique<Bed>();
    Bed other;
    CallbackList<> list;
    list.Add({bed.get(), &Bed::Water});
    EXPECT_TRUE(list.Contains({bed.get(), &Bed::Water}));
    EXPECT_FALSE(list.Contains({&other, &Bed::Water}));
    int calls = 0;
    // Clearing the list during the call must not cut it short: the next callback still runs, so
    // calls reaches 2.
    list.Add([&] { ++calls, list.Clear(); });
    list.Add([&] { ++calls; });
    list();
    EXPECT_EQ(bed->watered, 1);
    EXPECT_EQ(calls, 2);
    const Action late{bed.get(), &Bed::Water};
    bed.reset();
    // The target is gone, so the call does nothing and the action tests as false.
    late();
    EXPECT_FALSE(late);
}
