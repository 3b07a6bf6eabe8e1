/*
 * Gives tests the means to set up heroes on the server and to fight and leave a battle by tapping.
 * Units are reached through taps on the map, either on the unit or on a cell on the way to it. The
 * methods that ask about the battle need one to be running, as they use its data unchecked.
 */
#include "road/Fighter.h"
#include "core/Texts.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "battle/model/CellPlaces.h"
#include "battle/rules/Path.h"
#include "battle/rules/Reach.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/Monster.h"
#include "lobby/RoomScreen.h"

namespace game {
namespace {

// Where the panels leave the map free.
bool isInSight(Vec2 point) {
    // That is x from 60 to 420 and y from 60 to 250, so a unit at 430, 100 is not tapped directly.
    return Rect(60, 60, 360, 190).contains(point);
}

}  // namespace

// The number is 900 plus the length of the account's name: "garam" gives 905. Players who meet
// therefore need names of different lengths. Skills are a whole JSON object, whereas cleared
// dungeons and items are put between brackets that are already here.
void Fighter::addHero(const Hero& hero) const {
    gamer.post("/test/account", R"({"id": ")" + hero.account + R"(", "recommender": 0, "characters": [
        {"no": )" + std::to_string(900 + hero.account.size()) +
                                    R"(, "slotNo": 1, "name": ")" + hero.name + R"(", "job": )" +
                                    std::to_string(hero.job) + R"(, "level": )" + std::to_string(hero.level) +
                                    R"(, "exp": 0, "fatigue": 50, "skillPoint": 1,
         "skills": )" + hero.skills +
                                    R"(, "talents": {}, "clearedDungeons": [)" + hero.cleared + "], \"items\": [" +
                                    hero.items + "]}]}");
}

// The account is registered before its hero is put into it.
void Fighter::addFriend(const Hero& hero) const {
    gamer.post("/join/register.xq", "ji=" + hero.account + "&jp=secret99&em=" + hero.account + "@example.com");
    addHero(hero);
}

RefPtr<Unit> Fighter::findBoss() {
    return battleData()->getMonster(battleData()->getBossNo());
}

RefPtr<Unit> Fighter::findNearest() {
    // The namespace is needed, as the plain name would mean this method. The grid's width serves
    // as the greatest distance.
    return game::findNearest(BattleGrid::WIDTH, me(), battleData()->getEnemiesOf(me()->getId()));
}

Vec2 Fighter::findWayPoint(const Unit* goal) const {
    std::vector<Cell> way = findStraightPath(battleData()->getGrid(), me()->getCell(), goal->getCell(), 1);
    // Turned round to begin at the goal: if the last cell is out of sight and the one before it
    // isn't, that one is taken. With none in sight, the point below is used instead.
    std::reverse(way.begin(), way.end());
    for (const Cell cell : way) {
        const Node* map = gamer.find<BattleLayer>()->getMap();
        const Vec2 point = map->convertToStageSpace(positionOf(cell));
        if (isInSight(point)) return point;
    }
    return {240, 160};
}

void Fighter::tapTowards(const Unit* unit) {
    const Node* board = unit->getFootBoard();
    const Vec2 place = board->convertToStageSpace({board->getWidth() / 2, board->getHeight() / 2});
    gamer.tap(isInSight(place) ? place : findWayPoint(unit));
}

void Fighter::leaveResults() {
    ASSERT_TRUE(gamer.waitForTextKey("0469"));
    gamer.run(3);
    gamer.tap(Vec2{310, 150});
    ASSERT_TRUE(gamer.waitForTextKey("0368"));
    gamer.run(3);
    gamer.saveScreenshot("battle rewards");
    leaveRecord();
}

void Fighter::leaveRecord() {
    gamer.tapTextKey("0368");
    ASSERT_TRUE(gamer.waitForTextKey("0333"));
    gamer.saveScreenshot("battle record");
    gamer.pressBackKey();
    gamer.tapTextKey("0001");
}

// Meant to be asked again and again: each call closes at most one badge and then tells whether the
// room is there.
bool Fighter::returnsToRoom() {
    if (gamer.findText(text("0004"))) gamer.tapTextKey("0004");
    return gamer.find<RoomScreen>() != nullptr;
}

bool Fighter::fell(const RefPtr<Unit>& enemy) {
    return gamer.waitFor([&] {
        // Taps again only while the hero has another target or none, so a fight under way isn't
        // disturbed. The caller's reference keeps the enemy alive in memory until its death is
        // seen.
        if (me()->getTarget() != enemy.get()) tapTowards(enemy.get());
        return enemy->isDead();
    });
}

}  // namespace game
