/*
 * Checks the value type and its map: the order of keys, the conversions between numbers, truth
 * values and texts, and the hold a value has on an object.
 */
#include "engine/base/Value.h"

#include <gmock/gmock.h>

#include <limits>

namespace engine {
namespace {

using ::testing::ElementsAre;

TEST(ValueMap, KeepsTheOrderInWhichKeysCame) {
    // The key b comes twice: it keeps its first place and takes the last value. Setting an
    // existing key leaves it in place, while removing and setting c again puts it at the end.
    ValueMap map{{"b", 1}, {"a", 2}, {"c", 3}, {"b", 4}};
    map.set("a", "new");
    map.remove("c");
    map.set("c", 5);
    std::vector<std::string> seen;
    for (const auto& [key, value] : map) seen.push_back(key + '=' + value.asText());
    EXPECT_THAT(seen, ElementsAre("b=4", "a=new", "c=5"));
    EXPECT_TRUE(map["missing"].isNull());
    // Reading the missing key above didn't create it, so there is nothing to remove.
    EXPECT_FALSE(map.remove("missing"));
}

TEST(Value, NumbersAndTextsTurnIntoEachOtherAndAnythingElseGivesTheDefault) {
    struct Case {
        Value value;
        int32_t asInt;  // with -7 as the default
        double asDouble;
        bool asBool;  // with true as the default
        std::string asText;
    };
    // Fractions are cut off and numbers too large for an int stop at its limit. 0.1 is 0 as an int
    // but still true. A text must be a number as a whole, apart from spaces around it, and one
    // beyond the range of a double gives the default.
    const Case cases[] = {
        {{}, -7, -7, true, ""},
        {true, 1, 1, true, "true"},
        {0, 0, 0, false, "0"},
        {2.5f, 2, 2.5, true, "2.5"},
        {0.1, 0, 0.1, true, "0.1"},
        {1e12, std::numeric_limits<int32_t>::max(), 1e12, true, "1e+12"},
        {std::numeric_limits<double>::quiet_NaN(), -7, -7, true, "nan"},
        {" 42 ", 42, 42, true, " 42 "},
        {"+1.5", 1, 1.5, true, "+1.5"},
        {"12 coins", -7, -7, true, "12 coins"},
        {"false", -7, -7, false, "false"},
        {"1e999", -7, -7, true, "1e999"},
        {ValueList{1, 2}, -7, -7, true, ""},
        {ValueMap{{"a", 1}}, -7, -7, true, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.asText);
        EXPECT_EQ(c.value.asInt(-7), c.asInt);
        EXPECT_DOUBLE_EQ(c.value.asDouble(-7), c.asDouble);
        EXPECT_EQ(c.value.asBool(true), c.asBool);
        EXPECT_EQ(c.value.asText(), c.asText);
    }
    // The kind of number counts in a comparison, not just its value.
    EXPECT_NE(Value(1.0f), Value(1.0));

    const Value debt(int64_t{-3'000'000'000});
    EXPECT_EQ(debt.asInt64(), -3'000'000'000);
    EXPECT_EQ(debt.asInt(), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(debt.asText(), "-3000000000");
    EXPECT_EQ(Value(1e300).asInt64(), std::numeric_limits<int64_t>::max());
}

TEST(Value, KeepsItsObject) {
    struct Thing : Ref {};
    auto* thing = new Thing();
    const Value value(thing);
    // The value has taken a reference of its own, so the object outlives this release with a count
    // of 1.
    thing->release();
    EXPECT_EQ(value.object<Thing>(), thing);
    EXPECT_EQ(thing->getReferenceCount(), 1);
    EXPECT_EQ(Value(3).object<Thing>(), nullptr);
}

}  // namespace
}  // namespace engine
