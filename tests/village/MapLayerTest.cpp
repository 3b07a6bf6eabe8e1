/*
 * Drives the village map as a player would, with taps, drags and pinches in simulated time, and
 * checks which buildings it reports and what it shows. The fixture fills the shared player with
 * one structure for each number, opens the map on demand and collects the numbers passed to its
 * callback. Time moves on through run, so a test must let the approach and the animations finish
 * before it looks at their results. Player and game data outlive a test, so the lists set here are
 * emptied again.
 */
#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "village/MapLayer.h"

#include <vector>

#include "model/Character.h"
#include "model/Guild.h"
#include "model/StructureNo.h"
#include "support/game/FindBuilding.h"
#include "support/game/GameTest.h"
#include "toolkit/CountBubble.h"
#include "toolkit/MapScrollView.h"

namespace game {
namespace {

// Holds the map and what it reported. The map is null until a test opens it, and the helpers that
// look for buildings need it to be on the scene.
class MapLayerTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        show(EmptyScreen::create(ScreenRole::Village));
        std::vector<RefPtr<Structure>> list;
        for (int no = STRUCTURE_CHARACTER; no <= STRUCTURE_FRING; ++no) {
            list.emplace_back(Structure::create());
            list.back()->setNo(no);
            list.back()->setGrade(1);
            // The arena alone is closed, for the test of what a tap on a closed building does.
            list.back()->setEnabled(no != STRUCTURE_ARENA);
        }
        player().setStructureList(list);
    }
    void TearDown() override {
        GameTest::TearDown();
        // The player is shared by the tests, so lists left here would reach the next one.
        player().setStructureList({});
        player().setGuildPeopleList({});
    }

    void openMap() {
        map = show(MapLayer::create([this](int no) { selected.push_back(no); }));
        // Long enough for the approach to end. Taps before that are ignored.
        run(1.5f);
    }
    // Takes the number as an index, which holds only while the list is complete and its numbers
    // start at 0.
    static Structure* structure(int no) { return player().getStructureList()[no]; }
    // Asked anew before each touch, since scrolling and zooming move the buildings on the screen.
    static Vec2 placeOf(int no) { return centreOf(findBuilding(no)); }
    float zoom() const { return map->findChild<MapScrollView>()->getZoom(); }
    // A bubble is a sibling of its building, not a child, and is found by the tag 900 plus the
    // building's number.
    static CountBubble* bubbleOf(int no) { return findBuilding(no)->getParent()->findChild<CountBubble>(900 + no); }

    MapLayer* map = nullptr;
    std::vector<int> selected;
};

// Taps count only after the approach and while touch is enabled. The closed arena does not reach
// the callback but brings up a message instead.
TEST_F(MapLayerTest, OpensTheBuildingsThatAreTapped) {
    map = show(MapLayer::create([this](int no) { selected.push_back(no); }));
    run(0.2f);
    tap(placeOf(STRUCTURE_SHOP));
    EXPECT_TRUE(selected.empty()) << "still approaching";

    run(1.5f);
    for (const int no : {STRUCTURE_SHOP, STRUCTURE_DUNGEON, STRUCTURE_ARENA}) tap(placeOf(no));
    EXPECT_EQ(selected, (std::vector<int>{STRUCTURE_SHOP, STRUCTURE_DUNGEON}));
    EXPECT_NE(findText(scene(), text("0177")), nullptr);

    map->setAllTouchEnabled(false);
    tap(placeOf(STRUCTURE_SHOP));
    EXPECT_EQ(selected.size(), 2U);
}

// No time passes between touching and letting go, so the shrinking starts before the growing has
// shown a single frame.
TEST_F(MapLayerTest, ABuildingShrinksBackHoweverShortTheTap) {
    openMap();
    const float size = findBuilding(STRUCTURE_SHOP)->getScale();
    finger().touchBegan(0, placeOf(STRUCTURE_SHOP));
    finger().touchEnded(0, placeOf(STRUCTURE_SHOP));
    run(0.5f);
    EXPECT_FLOAT_EQ(findBuilding(STRUCTURE_SHOP)->getScale(), size);
}

// The limit holds for each axis by itself. A way of 19, -19 is about 27 points long and still
// opens the building, while 20 along one axis is a drag. Just the first of the three therefore
// reports.
TEST_F(MapLayerTest, ADragOfTwentyPointsOpensNothing) {
    openMap();
    for (const Vec2 way : {Vec2{19, -19}, {20, 0}, {0, -20}}) {
        const Vec2 start = placeOf(STRUCTURE_AUCTION);
        swipe(start, start + way, 2);
        run(1);
    }
    EXPECT_EQ(selected, (std::vector<int>{STRUCTURE_AUCTION}));
}

// The distance between the fingers grows from 100 to 130, so the zoom must grow by 1.3. The finger
// on the shop never moves, yet lifting it must not count as a tap.
TEST_F(MapLayerTest, TwoFingersZoomAndOpenNothing) {
    openMap();
    const float before = zoom();
    const Vec2 shop = placeOf(STRUCTURE_SHOP);
    finger().touchBegan(0, shop);
    finger().touchBegan(1, shop - Vec2{100, 0});
    finger().touchMoved(1, shop - Vec2{130, 0});
    finger().touchEnded(1, shop - Vec2{130, 0});
    finger().touchEnded(0, shop);
    EXPECT_NEAR(zoom(), before * 1.3f, 0.01f);
    EXPECT_TRUE(selected.empty());
}

TEST_F(MapLayerTest, TwoQuickTapsOnTheGroundZoomOutAndIn) {
    openMap();
    const float smallest = map->findChild<MapScrollView>()->getMinScale();
    constexpr Vec2 GROUND{420, 60};
    const auto tapTwice = [&](float pause, Vec2 second) {
        tap(GROUND);
        run(pause);
        tap(second);
        // Lets the zoom finish and keeps the last tap from pairing with the first one of the next
        // call.
        run(0.5f);
    };
    const float start = zoom();
    // A pause of 0.25 seconds is too long for a double tap and 30 points are too far, while 0.05
    // seconds and 29 points are accepted.
    tapTwice(0.25f, GROUND);
    tapTwice(0.05f, GROUND - Vec2{30, 0});
    EXPECT_EQ(zoom(), start) << "too late, and too far away";
    tapTwice(0.05f, GROUND - Vec2{29, 0});
    EXPECT_FLOAT_EQ(zoom(), smallest);
    // Nothing beyond the island shows.
    const MapScrollView* view = map->findChild<MapScrollView>();
    EXPECT_GE(view->getContentOffset().x, view->getMinimumOffset().x);
    EXPECT_LE(view->getContentOffset().y, 0);
    EXPECT_TRUE(selected.empty());
}

// A second count must change the bubble that is there rather than make another, hence the
// comparison of pointers. A count of 0 removes the bubble and stops the work, so the old pointer
// must not be used after that.
TEST_F(MapLayerTest, BubblesCountAndSetBuildingsToWork) {
    openMap();
    map->updateNews(STRUCTURE_POST, 3);
    const CountBubble* bubble = bubbleOf(STRUCTURE_POST);
    ASSERT_NE(bubble, nullptr);
    EXPECT_TRUE(findBuilding(STRUCTURE_POST)->isWorking());
    map->updateNews(STRUCTURE_POST, 5);
    EXPECT_EQ(bubbleOf(STRUCTURE_POST), bubble);
    EXPECT_EQ(bubble->getCount(), 5);
    map->updateNews(STRUCTURE_POST, 0);
    EXPECT_EQ(bubbleOf(STRUCTURE_POST), nullptr);
    EXPECT_FALSE(findBuilding(STRUCTURE_POST)->isWorking());
}

// Starting twice must not stack a second action. The expected counts show three kinds: the gamble
// building does not move, the auction keeps moving after its work has ended, and the other two
// stop.
TEST_F(MapLayerTest, BuildingsMoveWhileThereIsWork) {
    struct Case {
        int no, working, ended;
    } cases[] = {{STRUCTURE_GAMBLE, 0, 0}, {STRUCTURE_POST, 1, 0}, {STRUCTURE_AUCTION, 1, 1}, {STRUCTURE_FRING, 1, 0}};
    for (const Case& c : cases) {
        Building* building = show(Building::create(structure(c.no)));
        building->startWork();
        building->startWork();
        EXPECT_EQ(building->getRunningActionsCount(), c.working) << c.no;
        building->endWork();
        EXPECT_EQ(building->getRunningActionsCount(), c.ended) << c.no;
    }
}

// Two upgrades overlap, the second coming 4 seconds after the first. When both are over, the same
// node must be fully visible at its old depth, and whatever was added beside it for the
// celebration must be gone.
TEST_F(MapLayerTest, AnUpgradedBuildingStandsWhereItStood) {
    openMap();
    const Building* shop = findBuilding(STRUCTURE_SHOP);
    const int depth = shop->getZOrder();
    const int nodes = shop->getParent()->getChildrenCount();
    const auto raise = [this] {
        // The grade is raised first, since the map is told just the number of the building.
        structure(STRUCTURE_SHOP)->setGrade(structure(STRUCTURE_SHOP)->getGrade() + 1);
        map->upgradeBuilding(STRUCTURE_SHOP);
    };
    raise();
    run(4);
    // Another one, while the first is still celebrated.
    raise();
    run(8);
    EXPECT_EQ(shop->getOpacity(), 255);
    EXPECT_EQ(shop->getZOrder(), depth);
    EXPECT_EQ(shop->getParent()->getChildrenCount(), nodes);
}

// The news ends in the middle of the upgrade, so removing the bubble and changing the building
// overlap. The bubble hangs beside the mailbox and does not count among its children, which leaves
// one addition.
TEST_F(MapLayerTest, KeepsAMailboxWhoseLettersAreReadWhileItGrows) {
    openMap();
    const Building* mailbox = findBuilding(STRUCTURE_POST);
    const int things = mailbox->getChildrenCount();
    map->updateNews(STRUCTURE_POST, 3);
    structure(STRUCTURE_POST)->setGrade(2);
    map->upgradeBuilding(STRUCTURE_POST);
    run(1);
    map->updateNews(STRUCTURE_POST, 0);
    run(8);
    EXPECT_EQ(mailbox->getOpacity(), 255);
    EXPECT_EQ(mailbox->getChildrenCount(), things + 1) << "flowers show its new grade";
}

// The character is set before the map opens, so the notice shows at once: its first line, with two
// dots for the rest. Later changes need the refresh calls.
TEST_F(MapLayerTest, ShowsThePlayersGuildAsItIs) {
    const RefPtr<Character> me = Character::create();
    const RefPtr<Guild> guild = Guild::create();
    guild->setNo(3);
    guild->setNotice("Dragon hunt\non Saturday");
    me->setGuild(guild);
    player().setCharacter(me);
    openMap();
    EXPECT_NE(findText(map, "Dragon hunt.."), nullptr);
    // Two of the three entries have the flag set, and just these are counted.
    player().setGuildPeopleList({{me, 0, true}, {me, 0, true}, {me, 0, false}});
    map->refreshGuildPeopleCount();
    EXPECT_NE(findText(map, "2"), nullptr);

    // Number 0 means no guild, so the notice goes although its text is still set.
    guild->setNo(0);
    map->refreshGuildNotice();
    EXPECT_EQ(findText(map, "Dragon hunt"), nullptr);
}

// The server's lists may be shorter than the map expects, or name buildings that it does not know.
TEST_F(MapLayerTest, LivesWithShortLists) {
    player().setStructureList({structure(STRUCTURE_CHARACTER), structure(STRUCTURE_SHOP)});
    // The first of the two remaining entries gets a number without a building. The calls below
    // then ask for the guild building, which the list lacks.
    structure(0)->setNo(99);
    gameData().setHotTimes({{"sun", "GOLD", "More\nGold"}});
    openMap();
    map->updateNews(STRUCTURE_GUILD, 2);
    map->upgradeBuilding(STRUCTURE_GUILD);
    map->refreshGuildNotice();
    // Index 6 lies beyond the single hot time and must show nothing. Index 0 shows its text, with
    // the line break turned into a blank.
    map->updateHotTime(true, 6);
    EXPECT_EQ(findText(map, "More Gold"), nullptr);
    map->updateHotTime(false, 0);
    map->updateHotTime(true, 0);
    EXPECT_NE(findText(map, "More Gold"), nullptr);
    // The game data is shared and TearDown does not reset this list.
    gameData().setHotTimes({});
}

}  // namespace
}  // namespace game
