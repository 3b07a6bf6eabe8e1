/*
 * Checks scrolling by pages and the zoom of maps. The paging tests share a view of 480 x 320 over
 * five pages side by side and record each page reported by onPage. Fingers are simulated, and run
 * gives the views time to come to rest before offsets and page numbers are read.
 */
#include "support/game/GameTest.h"
#include "toolkit/MapScrollView.h"
#include "toolkit/PagingScrollView.h"

namespace game {
namespace {

Node* makeContent(Size size) {
    Node* content = Node::create();
    content->setContentSize(size);
    return content;
}

class PagingTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        pages = show(PagingScrollView::create({480, 320}, makeContent({5 * 480, 320})));
        pages->setDirection(ScrollDirection::Horizontal);
        pages->setPageSize({480, 320});
        pages->onPage([this] { reached.push_back(pages->getPageX()); });
    }

    PagingScrollView* pages = nullptr;
    std::vector<int> reached;
};

TEST_F(PagingTest, TurnsOnePageAtATimeAndStopsAtTheEnds) {
    const auto turn = [this](bool forward) {
        pages->moveContainer(forward);
        run(0.3f);
        return pages->getPageX();
    };
    EXPECT_EQ(turn(false), 0);
    EXPECT_EQ(turn(true), 1);
    EXPECT_EQ(turn(true), 2);
    EXPECT_EQ(turn(false), 1);
    // From page 1 three turns lead to page 4, the last; the other three do nothing and are not
    // reported. The same holds for the turn back from page 0 above.
    for (int i = 0; i < 6; ++i) turn(true);
    EXPECT_EQ(pages->getPageX(), 4);
    EXPECT_EQ(reached, (std::vector<int>{1, 2, 1, 2, 3, 4}));
}

TEST_F(PagingTest, ADragComesToRestOnTheNearestPage) {
    // The finger moves 220 to the left, less than half a page of 480, so the view goes back. The
    // 300 of the second drag are more than half and turn the page. The rest before lifting keeps
    // speed out of it.
    drag({400, 160}, {180, 160}, 20);
    run(0.2f);  // the finger rests
    lift({180, 160});
    run(1);
    EXPECT_FLOAT_EQ(pages->getContentOffset().x, 0);

    drag({400, 160}, {100, 160}, 20);
    run(0.2f);
    lift({100, 160});
    run(1);
    EXPECT_FLOAT_EQ(pages->getContentOffset().x, -480);
}

TEST_F(GameTest, PagesMayLieAboveEachOther) {
    PagingScrollView* pages = show(PagingScrollView::create({480, 320}, makeContent({480, 3 * 320})));
    pages->setDirection(ScrollDirection::Vertical);
    pages->setPageSize({480, 320});
    drag({240, 300}, {240, 100}, 20);
    run(0.2f);
    lift({240, 100});
    run(1);
    EXPECT_EQ(pages->getPageY(), 1);
    EXPECT_EQ(pages->getPageX(), 0);
}

TEST_F(PagingTest, TellsOfEveryFingerThatLeavesIt) {
    int lifts = 0;
    pages->onLift([&] { ++lifts; });
    tap(Vec2{240, 160});
    swipe({300, 160}, {280, 160}, 20);
    EXPECT_EQ(lifts, 2);
}

TEST_F(PagingTest, WithoutAPageSizeScrollsFreely) {
    pages->setPageSize({});
    pages->setContentOffset({-700, 0});
    // The swipe alone leads to -740 and the view may glide on from there. With pages it would come
    // to rest at -480 or -960, both outside the range expected.
    swipe({240, 160}, {200, 160}, 20);
    run(2);
    EXPECT_LT(pages->getContentOffset().x, -720);
    EXPECT_GT(pages->getContentOffset().x, -960);
    EXPECT_EQ(pages->getPageX(), 0);
}

TEST_F(GameTest, AMapZoomsWithinItsLimitsAndStaysUnderTheFinger) {
    MapScrollView* map = show(MapScrollView::create({480, 320}, makeContent({1920, 1280})));
    // 480 / 1920 and 320 / 1280 are both 0.25, the scale at which the map just fills the view.
    EXPECT_FLOAT_EQ(map->getMinScale(), 0.25f);
    map->setZoomScale(0.01f);
    EXPECT_FLOAT_EQ(map->getZoom(), 0.25f);
    map->setZoomScale(2);
    EXPECT_FLOAT_EQ(map->getZoom(), 1.3f);

    // Its owner hands the touches on.
    const Vec2 point{100, 80};
    const RefPtr<Touch> touch = new Touch(0, point);
    // A new Touch starts with one reference and RefPtr adds its own; giving up the first leaves
    // RefPtr as sole owner.
    touch->release();
    ASSERT_TRUE(map->onTouchBegan(touch));
    map->onTouchEnded(touch);
    const Vec2 place = map->getContainer()->convertToNodeSpace(point);
    map->setZoomScale(0.8f, true);
    run(0.3f);
    EXPECT_FLOAT_EQ(map->getZoom(), 0.8f);
    EXPECT_NEAR(map->getContainer()->convertToNodeSpace(point).distance(place), 0, 0.1f);

    // In a corner the point gives way rather than show what lies beyond the map.
    map->setContentOffset({0, 0});
    // Keeping the point at x = 100 in place would move the offset to 100 - 125 * 0.25 = 68.75 and
    // bare the left edge. At 0.25 the map fits exactly, so 0 is the one offset possible.
    map->setZoomScale(0.25f);
    EXPECT_FLOAT_EQ(map->getContentOffset().x, 0);
    EXPECT_FLOAT_EQ(map->getContentOffset().y, 0);

    // A map without a size, and one smaller than the view.
    EXPECT_FLOAT_EQ(MapScrollView::create({480, 320}, makeContent({}))->getMinScale(), 1);
    // The larger of 480 / 240 and 320 / 240 wins, so that the map covers the view both ways, even
    // though 2 is above the usual limit of 1.3.
    const MapScrollView* small = MapScrollView::create({480, 320}, makeContent({240, 240}));
    EXPECT_FLOAT_EQ(small->getZoom(), 2);
}

}  // namespace
}  // namespace game
