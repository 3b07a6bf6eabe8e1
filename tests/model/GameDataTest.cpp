/*
 * Checks the lookups of GameData by number, by chapter and by level. They share one global object,
 * so the test empties the effects and dungeons it has set, and its first check needs a list of
 * effects that is still empty.
 */
#include <gtest/gtest.h>

#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/GameData.h"

namespace game {
namespace {

// Turns a JSON array into records, one for each element and in the same order, so an index below
// is a position in the text.
template <class T>
std::vector<RefPtr<T>> parse(const char* json) {
    return readRecords<T>(JsonDocument::parse(json));
}

TEST(GameData, FindsTheFirstOfANumber) {
    EXPECT_EQ(gameData().findEffect(1), nullptr) << "before there is a list";
    // Number 3 occurs twice and the first one must be found. The list has six entries, so 5 is
    // found and 20 is refused.
    gameData().setEffects(parse<Effect>(R"([{"effect_no":5},{"effect_no":20},{"effect_no":3},{"effect_no":0},)"
                                        R"({"effect_no":3},{"effect_no":-2}])"));
    const auto& effects = gameData().getEffects();
    EXPECT_EQ(gameData().findEffect(3), effects[2]);
    EXPECT_EQ(gameData().findEffect(5), effects[0]);
    EXPECT_EQ(gameData().findEffect(-2), effects[5]);
    // Of effects and terrains, the highest number is the length of the list.
    for (const int refused : {0, 20, 4}) EXPECT_EQ(gameData().findEffect(refused), nullptr) << refused;
    gameData().setEffects({});

    auto dungeons = parse<Dungeon>(R"([{"d_no":1},{"d_no":70,"d_chapter":2,"d_difficulty":"HARD"},)"
                                   R"({"d_no":71,"d_chapter":2,"d_difficulty":"NORMAL"},)"
                                   R"({"d_no":72,"d_chapter":2,"d_difficulty":"HARD"}])");
    // A null entry must be skipped by both searches. Number 70 is found in a list of four, so
    // dungeons have no such limit.
    dungeons[0] = nullptr;
    gameData().setDungeons(dungeons);
    EXPECT_EQ(gameData().findDungeon(70), dungeons[1]);
    EXPECT_EQ(gameData().findDungeon(1), nullptr);
    EXPECT_EQ(gameData().getDungeonsInChapter("HARD", 2), (std::vector{dungeons[1], dungeons[3]}));
    EXPECT_TRUE(gameData().getDungeonsInChapter("hard", 2).empty());
    gameData().setDungeons({});

    gameData().setFringExpList({1, 2}, 5);
    // The list for 6 is not kept, and asking for 6 or 0 gives an empty list.
    gameData().setFringExpList({3}, 6);
    EXPECT_EQ(gameData().getFringExpList(5).size(), 2u);
    EXPECT_TRUE(gameData().getFringExpList(6).empty());
    EXPECT_TRUE(gameData().getFringExpList(0).empty());
}

}  // namespace
}  // namespace game
