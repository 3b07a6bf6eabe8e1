/*
 * Feeds GameDocument::apply with server documents and checks what gameData() holds afterwards. One
 * test sends the test server's document through disturb, which swaps random values, and checks
 * after each round that lookups still agree with the lists. The other applies two small documents
 * in a row and looks at what is left of the first. Both work on the shared gameData(), so what one
 * document leaves there is the starting point for the next.
 */
#include "model/GameData.h"
#include "title/GameDocument.h"

#include "engine/base/Log.h"
#include "lib/JsonValues.h"
#include "model/Dungeon.h"
#include "model/Job.h"
#include "model/Skill.h"
#include "support/game/GameTest.h"
#include "support/game/ServerData.h"

namespace game {
namespace {

class GameDocumentTest : public GameTest {
protected:
};

// A server that has gone mad: here and there, a value is another one.
std::string disturb(const JsonView& json) {
    static constexpr const char* ODD_VALUES[] = {"null",
                                                 "-1",
                                                 "0",
                                                 "2147483648",
                                                 "-9223372036854775808",
                                                 "1e300",
                                                 "0.5",
                                                 "true",
                                                 "\"\"",
                                                 "[]",
                                                 "{}",
                                                 "[[1]]",
                                                 "\"|\"",
                                                 "\"|9999999999|-1|\"",
                                                 "\"x\"",
                                                 "[{}]",
                                                 "\"[{}]\"",
                                                 "\"{\\\"a\\\":[\"",
                                                 "\"%s%n%99999d\"",
                                                 "-2147483648"};
    // One value in 200 on average gives way to an odd one, together with whatever it contains. The
    // draw is repeated at each level of the recursion, so a whole list can vanish, or one number
    // deep inside it.
    if (randomInt(0, 199) == 0) return ODD_VALUES[randomInt(0, static_cast<int>(std::size(ODD_VALUES)) - 1)];
    if (json.isText()) {
        // A text may hold JSON of its own. If it parses to an object or a list, the inside is
        // disturbed and quoted again; a text such as "7" parses to neither and stays as it is.
        const JsonDocument inner = json.parseText();
        const bool isJson = inner.isObject() || inner.isArray();
        return quoteJson(isJson ? disturb(inner) : json.asText());
    }
    if (!json.isObject() && !json.isArray()) return json.asText("null");
    std::string text;
    for (auto member = json.begin(); member != json.end(); ++member) {
        // The comma depends on what has been written so far, so each member has to yield some
        // text; a plain value without one is written as null.
        if (!text.empty()) text += ',';
        if (json.isObject()) text += quoteJson(member.key()) + ":";
        text += disturb(*member);
    }
    return json.isObject() ? "{" + text + "}" : "[" + text + "]";
}

TEST_F(GameDocumentTest, SurvivesADisturbedServer) {
    const JsonDocument document = JsonDocument::parse(getGameDocument());
    // Without this list the count at the end would compare nothing of use.
    ASSERT_TRUE(document["skillList"].isArray());
    setLogLevel(LogLevel::Error);
    for (int i = 0; i < 40; ++i) {
        GameDocument::apply(JsonDocument::parse(disturb(document)));
        // A skill left in the list but missing from the lookup would crash here, and one filed
        // under a wrong number would fail the comparison.
        for (const auto& skill : gameData().getSkills())
            EXPECT_EQ(gameData().findSkill(skill->getNo())->getNo(), skill->getNo());
        for (const auto& dungeon : gameData().getDungeons())
            EXPECT_FALSE(gameData().getDungeonsInChapter(dungeon->getDifficulty(), dungeon->getChapter()).empty());
        // No frame runs between the rounds, so the objects that 40 documents leave in the pool are
        // let go by hand.
        drainAutoreleasePool();
    }
    setLogLevel(LogLevel::Info);

    // The sound document comes last: after 40 disturbed ones it must still bring in its skills in
    // full number, and it leaves the shared data in order.
    GameDocument::apply(document);
    EXPECT_EQ(static_cast<int>(gameData().getSkills().size()), document["skillList"].size());
}

TEST_F(GameDocumentTest, KeepsWhatANewOneLeavesOut) {
    const auto apply = [](const char* json) { GameDocument::apply(JsonDocument::parse(json)); };
    apply(R"({"guildSkillList": [{"gs_no": 1}, {"gs_no": 2}], "hotTime": [{"key": "sun"}], "fring2List": [10, 20],
              "characterExpList": [7, 9000000000], "gameConfig": {"maxEnchantDuration": 30, "invenSlotCnt": 5}})");
    // The second document empties two lists, omits two others and sends a shorter gameConfig.
    // Lists that are empty or absent keep their old entries, while gameConfig is replaced as a
    // whole.
    apply(R"({"guildSkillList": [], "hotTime": [], "gameConfig": {"maxEnchantDuration": 31}})");
    // The guild's screen fills from the bottom.
    ASSERT_EQ(gameData().getGuildSkills().size(), 2u);
    EXPECT_EQ(gameData().getGuildSkills()[0].no, 2);
    EXPECT_EQ(gameData().getHotTimes().size(), 1u);
    EXPECT_EQ(gameData().getFringExpList(2).size(), 2u);
    // 9000000000 does not fit into 32 bits, so the entry has to be read and kept as a 64-bit
    // number.
    EXPECT_EQ(gameData().getCharacterExpList()[1], 9'000'000'000);
    EXPECT_EQ(gameData().getGameConfig().maxEnchantDurability, 31);
    // The first document said 5. The second has a gameConfig without this key, so the count falls
    // back to 0 and the 5 is not kept.
    EXPECT_EQ(gameData().getGameConfig().invenSlotCount, 0);
}

}  // namespace
}  // namespace game
