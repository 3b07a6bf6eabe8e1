/*
 * Plays the tutorial battle through taps and passing time: the opening, the talk, the guide to
 * attacking, the fight and its end. The helpers build on each other, reachFight() going through
 * reachBoss() and both layers, so a test can start at the stage it is about. What happened is read
 * from the layers on screen, the hero's cell, and the reports and requests sent.
 */
#include <algorithm>

#include "battle/hud/GuideLayer.h"
#include "battle/hud/TalkLayer.h"
#include "battle/model/BattleEntry.h"
#include "constants/RelayTypes.h"
#include "network/BattleRequests.h"
#include "support/game/BattleTest.h"

namespace game {
namespace {

// Where the opening leaves the hero, three cells from the start at {50, 36}.
constexpr Cell MEETING_PLACE{53, 36};

class TutorialTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        start({.players = {{.cell = {50, 36}}}, .monsters = {{.cell = {57, 36}, .size = 3}}, .isTutorial = true});
    }

    void touch(Vec2 point) {
        tap(point);
        // Leaves enough time between touches for the talk, which ignores one that follows too
        // soon.
        run(0.6f);
    }
    void touchBoss() { touch(centreOf(monster()->getFootBoard())); }

    // Listens or reads to the end.
    template <class T>
    void finish() {
        ASSERT_TRUE(layer->findChild<T>());
        // Gives up after 20 touches, so a layer that never closes fails the test instead of
        // hanging it. An ASSERT in a helper returns from the helper only; the calling test goes
        // on.
        for (int i = 0; i < 20 && layer->findChild<T>(); ++i) touch({});
        ASSERT_FALSE(layer->findChild<T>());
    }

    void reachBoss() {
        run(3);
        touch({});
        run(4);
    }
    void reachFight() {
        reachBoss();
        finish<TalkLayer>();
        run(1);
        touchBoss();
        run(10);
        finish<GuideLayer>();
        // Forgets what was sent while learning, so later checks see only what the fight itself
        // sends.
        sent.clear();
    }

    int countSwings() const {
        // Attack reports with another st are left out, so one swing isn't counted again for its
        // later reports.
        const auto attacks = reports(TYPE_NORMAL_ATTACK);
        return static_cast<int>(std::ranges::count_if(attacks, [](const auto& one) { return one["st"].asInt() == 0; }));
    }
    // Keeps one entry for each request, so comparing with a single -1 also proves that the end was
    // told just once.
    std::vector<int> toldResults() const {
        std::vector<int> results;
        for (const JsonDocument& request : requests(KEY_DUNGEON_CLEAR))
            results.push_back(request["clearType"].asInt(7));
        return results;
    }
};

TEST_F(TutorialTest, TheOpeningCanBeSkippedButNotByMistake) {
    run(2);
    touch({});
    run(4);
    EXPECT_NE(hero(0)->getCell(), MEETING_PLACE);
    touch({});
    run(4);
    EXPECT_EQ(hero(0)->getCell(), MEETING_PLACE);
    EXPECT_TRUE(layer->findChild<TalkLayer>());
}

TEST_F(TutorialTest, ThePlayerLearnsToAttackBeforeTheMonstersMove) {
    reachBoss();
    finish<TalkLayer>();
    touch({1, 1});
    run(2);
    // A touch far from the boss must not dismiss the guide.
    EXPECT_TRUE(layer->findChild<GuideLayer>());
    touchBoss();
    run(10);
    EXPECT_EQ(countSwings(), 2);
    // Regeneration reports serve as the sign that the fight is running: none while the guide is
    // up, some once it is finished.
    EXPECT_TRUE(reports(TYPE_REGENERATION).empty());

    finish<GuideLayer>();
    run(2);
    EXPECT_FALSE(reports(TYPE_REGENERATION).empty());
}

TEST_F(TutorialTest, ItEndsWithTheFallOfTheHero) {
    reachFight();
    hero(0)->updateHp(0);
    layer->getHeroActions().die(hero(0));
    run(3);
    finish<TalkLayer>();
    // The result waits for the last words, and is sent only some time after they are read.
    EXPECT_TRUE(toldResults().empty());
    run(20);
    EXPECT_EQ(toldResults(), std::vector{-1});
    touch({});
    EXPECT_EQ(toldResults(), std::vector{-1});
}

TEST_F(TutorialTest, ItEndsWithTheBossToo) {
    reachFight();
    layer->getMonsterActions().die(monster());
    run(5);
    EXPECT_EQ(toldResults(), std::vector{-1});
}

TEST_F(TutorialTest, WhoComesBackGoesOnWhereTheyWere) {
    reachFight();
    step();
    const auto comeBack = [this](int hp) {
        // The entry is set before start(), so the battle begins as one already running: no talk
        // and no guide for a living hero.
        battleEntry() = ENTRY_INTO_RUNNING;
        start({.players = {{.cell = MEETING_PLACE, .hp = hp}},
               .monsters = {{.cell = {57, 36}, .size = 3}},
               .isTutorial = true});
        run(1.5f);
    };
    comeBack(100);
    EXPECT_FALSE(layer->findChild<TalkLayer>() || layer->findChild<GuideLayer>());
    EXPECT_FALSE(reports(TYPE_REGENERATION).empty()) << "the fight goes on";
    comeBack(0);
    EXPECT_TRUE(layer->findChild<TalkLayer>()) << "the last words";
}

}  // namespace
}  // namespace game
