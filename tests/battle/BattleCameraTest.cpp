/*
 * Checks how the battle's view follows the player's hero and how it points to a hero outside the
 * view. The tests place heroes directly and then run an update or a whole step, and compare the
 * positions of the map and the indicator with values worked out from the sizes of screen and map.
 */
#include "support/game/BattleTest.h"

namespace game {
namespace {

class BattleCameraTest : public BattleTest {
protected:
    // Puts the player's hero at a point of the map.
    void standAt(Vec2 point) {
        hero(0)->getRoot()->setPosition(point);
        // No time passes in this update, so the view catches up while nothing else moves on.
        layer->update(0);
    }
    Size map() const { return layer->getMap()->getContentSize(); }
};

TEST_F(BattleCameraTest, FollowsTheUnitAndStaysOnTheMap) {
    start();
    const Size screen = director()->getVisibleSize();
    const Vec2 origin = director()->getVisibleOrigin();
    // The middle of the map must lie in the middle of the view. For a map 1000 wide and a screen
    // of 400 the map moves to -300, which puts its point 500 at 200.
    standAt({map().width / 2, map().height / 2});
    EXPECT_EQ(layer->getMap()->getPosition(),
              (origin + Vec2{screen.width - map().width, screen.height - map().height} / 2));
    standAt({5, 5});
    EXPECT_EQ(layer->getMap()->getPosition(), origin);
    // At the far corner the map stops where its edge meets that of the view, at -600 in the same
    // example, so nothing beyond the map shows.
    standAt({map().width, map().height});
    EXPECT_EQ(layer->getMap()->getPosition(),
              (origin + Vec2{screen.width - map().width, screen.height - map().height}));
    EXPECT_EQ(layer->getIndicatorLayer()->getPosition(), layer->getMap()->getPosition());
}

// Units move after the battle's own update.
TEST_F(BattleCameraTest, DrawsNoFrameFromWhereTheUnitWas) {
    start();
    standAt({map().width / 2, map().height / 2});
    const Vec2 before = layer->getMap()->getPosition();
    // The posted move changes the hero's place within the step, so the map's position is only
    // right if it is taken again before drawing.
    director()->post([] { hero(0)->getRoot()->setPosition({5, 5}); });
    director()->setDrawing(true);
    step();
    director()->setDrawing(false);
    // Makes sure that the map moved at all, before its exact place is checked.
    EXPECT_NE(layer->getMap()->getPosition(), before);
    EXPECT_EQ(layer->getMap()->getPosition(), director()->getVisibleOrigin());
}

TEST_F(BattleCameraTest, PointsToWhoIsOutsideFromTheEdgeOfTheView) {
    start({.players = std::vector<BattleSetup::Player>(2)});
    const Size screen = director()->getVisibleSize();
    const Vec2 centre{map().width / 2, map().height / 2};
    standAt(centre);
    const auto lookFor = [&](Vec2 way) {
        hero(1)->getRoot()->setPosition(centre + way);
        layer->update(0);
        return hero(1)->isIndicatorShown();
    };
    // Exactly on the edge still counts as inside; one unit further out brings up the indicator.
    EXPECT_FALSE(lookFor({screen.width / 2, 0}));
    EXPECT_TRUE(lookFor({screen.width / 2 + 1, 0}));

    struct Case {
        Vec2 way;
        Vec2 expected;  // from the centre of the view
    };
    const float right = screen.width / 2 - 8.5f;
    const float top = screen.height / 2 - 8.5f - 55;  // below and above the panels
    const float bottom = -screen.height / 2 + 8.5f + 42;
    // Straight ways keep the other coordinate at 0. The slanting one must end in the corner, with
    // both coordinates at their limits.
    for (const Case& one : {Case{{500, 0}, {right, 0}},
                            {{-500, 0}, {-right, 0}},
                            {{0, 500}, {0, top}},
                            {{0, -500}, {0, bottom}},
                            {{600, 400}, {right, top}}}) {
        lookFor(one.way);
        // The first hero stands at `centre`, which is also the middle of the view, so the
        // difference can be compared with the expected offsets.
        const Vec2 found = hero(1)->getIndicator()->getPosition() - centre;
        EXPECT_NEAR(found.x, one.expected.x, 0.01f);
        EXPECT_NEAR(found.y, one.expected.y, 0.01f);
    }
}

}  // namespace
}  // namespace game
