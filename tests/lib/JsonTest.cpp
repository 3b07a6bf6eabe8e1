/*
 * Tests two ways of handling JSON. The first turns the engine's Values into the text that goes
 * over the wire and reads such text back, leaving out kinds it does not carry. The second parses
 * text into a JsonDocument, which owns the data, and looks into it through JsonView, which answers
 * with defaults where something is absent or does not fit. The later tests pin down how long data
 * lives: views must not outlast their document, while moved and copied documents stand alone.
 */
#include <gtest/gtest.h>

#include <type_traits>

#include "lib/JsonValues.h"

namespace game {
namespace {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;

TEST(JsonValues, WritesTheWireForm) {
    // Keys come out sorted, whatever order they were given in. Each level is indented by three
    // spaces, and a line feed ends the text.
    EXPECT_EQ(mapToJson({{"userNo", 12}, {"sKey", "getAuctionList"}, {"mKey", "auction"}}),
              "{\n   \"mKey\" : \"auction\",\n   \"sKey\" : \"getAuctionList\",\n   \"userNo\" : 12\n}\n");

    // The text is what stands after the key. A short list of plain elements stays on one line, but
    // a filled list inside it spreads the outer one over several. Empty maps are written as null,
    // and so is a list whose elements were all dropped, as with true and 1.5f.
    struct Case {
        Value value;
        const char* text;
    } cases[] = {
        {"가\"\\\n\x01", R"("가\"\\\n\u0001")"},
        {0.1, "0.1"},
        {2.0, "2.0"},
        {int64_t{3'000'000'000}, "3000000000"},
        {ValueList{1, "x", 2.5}, "[ 1, \"x\", 2.5 ]"},
        {ValueList{ValueList{1}, 2}, "[\n      [ 1 ],\n      2\n   ]"},
        {ValueList{ValueMap{}, 2}, "[ null, 2 ]"},
        {ValueList{true, 1.5f}, "null"},
        {ValueMap{}, "null"},
        {ValueMap{{"b", 1}}, "{\n      \"b\" : 1\n   }"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(mapToJson({{"a", c.value}}), std::string("{\n   \"a\" : ") + c.text + "\n}\n");

    // What the wire does not know goes with its key.
    EXPECT_EQ(mapToJson({{"a", true}, {"b", 1.0f}, {"c", Value()}}), "null\n");
    // An empty list is written as null, not as a pair of brackets.
    EXPECT_EQ(listToJson({}), "null\n");
    // 25 plain elements no longer stand on one line.
    EXPECT_NE(listToJson(ValueList(25, Value(1))).find("[\n   1,\n"), std::string::npos);
}

TEST(JsonValues, ReadsWhatTheGameKnows) {
    // 2147483648 is one more than an int can hold, so it becomes an int64_t. The list loses null
    // and true and keeps the other three elements in order.
    const Value value = parseValue(R"({"z":2147483648,"b":[1,null,"x",true,{"k":1.0}],"a":-5,"e":{},"deep":{"l":[]}})");
    EXPECT_EQ(value.map(), (ValueMap{{"a", -5},
                                     {"b", ValueList{1, "x", ValueMap{{"k", 1.0}}}},
                                     {"deep", ValueMap{{"l", ValueList{}}}},
                                     {"e", ValueMap{}},
                                     {"z", int64_t{2147483648}}}));
    // Only a map or a list counts at the top. Plain values and broken texts both give a null
    // Value.
    for (const char* text : {"", "\"text\"", "3", "null", "{\"a\":", "[1,"})
        EXPECT_TRUE(parseValue(text).isNull()) << text;
}

TEST(JsonView, GivesDefaultsInsteadOfExceptions) {
    const JsonDocument document = JsonDocument::parse(
        R"({"n":"12","t":5,"big":99999999999,"huge":1e300,"no":null,"list":[1,2],"real":"1.5","word":"x","in":"{\"a\":3}"})");
    // Numbers written as text are read as numbers, and numbers can be read as text.
    EXPECT_EQ(document["n"].asInt(), 12);
    EXPECT_EQ(document["t"].asText(), "5");
    // 99999999999 does not fit an int, so the default comes back instead of a cut number. The same
    // goes for 1e300 and int64_t.
    EXPECT_EQ(document["big"].asInt(7), 7);
    EXPECT_EQ(document["big"].asInt64(), 99999999999);
    EXPECT_EQ(document["huge"].asInt64(7), 7);
    EXPECT_EQ(document["real"].asDouble(), 1.5);
    EXPECT_EQ(document["real"].asInt(), 1);
    EXPECT_EQ(document["word"].asInt(7), 7);
    EXPECT_EQ(document["list"].asText("none"), "none");
    // A member asked of a list gives an empty view, which can be asked further, so a long path
    // needs no checks on the way.
    EXPECT_EQ(document["list"]["member"][3].asInt(7), 7);
    EXPECT_EQ(document["list"][-1].asInt(7), 7);
    // A member that is null counts as absent.
    EXPECT_FALSE(document["no"]);
    // The member is a text that itself holds JSON, and parseText makes a document from it.
    EXPECT_EQ(document["in"].parseText()["a"].asInt(), 3);

    int sum = 0;
    for (const JsonView element : document["list"]) sum += element.asInt();
    EXPECT_EQ(sum, 3);

    // Deep nesting has to end in a failed parse and not in an exhausted stack.
    EXPECT_FALSE(JsonDocument::parse(std::string(100000, '[')));
    EXPECT_FALSE(JsonDocument::parse("not json"));
}

TEST(JsonView, ReadsEveryKindOfJson) {
    // A case with nullptr only has to parse. The parser is lenient: it skips a byte order mark and
    // comments, allows a comma before a closing bracket and ignores what follows a complete value.
    // 18446744073709551616 is 2 to the power of 64, too large for 64 bits, yet its digits survive
    // as text.
    const std::pair<const char*, const char*> texts[] = {
        {R"("a\"\\\/\n\u00e9\ud83d\ude00")", "a\"\\/\n\u00e9\U0001F600"},
        {R"("\ud83d!")", "\uFFFD!"},  // half a character
        {"\xEF\xBB\xBF \n\"x\"", "x"},
        {"-12", "-12"},
        {"-2.5e1", "-25"},
        {"18446744073709551616", "18446744073709551616"},
        {"true", "true"},
        {R"({"b":1,"a":2,"b":3} and more)", nullptr},
        {"[1,2,]", nullptr},
        {"[ ]", nullptr},
        {"// notes of\n/* the * server **/ 5 // and more", "5"},
        {R"({"a" /**/ : [1 /* , 2 */]})", nullptr},
    };
    for (const auto& [json, text] : texts) {
        const JsonDocument document = JsonDocument::parse(json);
        ASSERT_TRUE(document) << json;
        if (!text) continue;
        EXPECT_EQ(document.asText(), text) << json;
    }
    // A document that is just null counts as failed too, and so does one made only of comments. A
    // comma too many is forgiven, but one left out between elements is not.
    for (const char* broken :
         {"",        " ",   "{", "[1",    "[1 2]", "{\"a\"}", "{\"a\":}", "{a:1}", "\"x",  "\"\\", "\"\\u12\"",
          "\"\\x\"", "tru", "-", "1.2.3", "]",     "null",    "/",        "/ 5",   "/* 5", "// 5", "[1 /* 2]"})
        EXPECT_FALSE(JsonDocument::parse(broken)) << broken;
}

TEST(JsonView, StandsOnADocumentThatStays) {
    // Gives a temporary document at each call, so whatever is taken from it must bring its own
    // hold on the data.
    const auto reply = [] {
        return JsonDocument::parse(R"({"page":{"list":[1,2,[3,"a text that needs its memory"]]}})");
    };
    // Neither a view nor a message may be left with what has gone.
    static_assert(!std::is_constructible_v<JsonView, JsonDocument>);
    static_assert(!std::is_assignable_v<JsonView&, JsonDocument>);
    static_assert(std::is_constructible_v<JsonView, const JsonDocument&>);

    std::string texts;
    // The loop runs after the expression that made the reply has ended. The elements give 1, then
    // 2, then | with the text from inside the nested list, since asText gives its default for a
    // list.
    for (const JsonView entry : reply()["page"]["list"]) texts += entry.asText("|") + entry[1].asText();
    EXPECT_EQ(texts, "12|a text that needs its memory");
    JsonDocument part = reply()["page"]["list"][2];
    const JsonDocument moved = std::move(part);
    // Refilling the document that was moved from must not disturb the one that took its data.
    part = reply();
    EXPECT_EQ(moved[0].asInt(), 3);
    EXPECT_EQ(part["page"]["list"].size(), 3);
}

TEST(JsonView, MembersAreInOrderAndTheLastOfAKeyCounts) {
    JsonDocument copy;
    {
        const JsonDocument document = JsonDocument::parse(R"({"x":{"b":1,"a":[2,{"c":"d"}],"b":3},"t":"[7]"})");
        // The copy is read after the block has destroyed its source, so it cannot lean on it.
        copy = JsonDocument::copy(document["x"]);
        // Copying a member that is a text parses the text: "[7]" becomes a list.
        EXPECT_EQ(JsonDocument::copy(document["t"])[0].asInt(), 7);
    }
    EXPECT_EQ(copy["b"].asInt(), 3);
    EXPECT_EQ(copy["a"][1]["c"].asText(), "d");
    std::string keys;
    // The key b stands twice in the source, but the walk meets it once, after a, and its value is
    // the later 3.
    for (auto member = copy.begin(); member != copy.end(); ++member) keys += member.key();
    EXPECT_EQ(keys, "ab");
}

}  // namespace
}  // namespace game
