/*
 * Moves a scroll view and a table with simulated fingers and compares where the content ends up
 * and what the delegate hears. Each fixture is the delegate of the view it tests: one counts
 * scroll and zoom calls, the other supplies rows and logs touches and highlights as text.
 * Coasting, bouncing back and animated moves need frames, so a test makes a gesture, runs some
 * time and then looks. An offset is the place of the content's lower left corner within the view,
 * so it grows more negative towards the right and the top.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/control/Button.h"
#include "engine/control/TableView.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ScrollTest : public EngineTest, protected ScrollViewDelegate {
protected:
    // A view of 100 by 100 over content of 300 by 400 lets the offset run from -200 to 0 across
    // and from -300 to 0 in height.
    void SetUp() override {
        EngineTest::SetUp();
        view = ScrollView::create({100, 100});
        view->setContainerSize({300, 400});
        view->setDelegate(this);
        scene()->addChild(view);
    }

    void scrollViewDidScroll(ScrollView*) override { ++scrolls; }
    void scrollViewDidZoom(ScrollView*) override { ++zooms; }

    ScrollView* view = nullptr;
    int scrolls = 0;
    int zooms = 0;
};

TEST_F(ScrollTest, FollowsTheFingerBeyondTheDeadZone) {
    drag({50, 50}, {45, 50}, 2);
    EXPECT_EQ(scrolls, 0);
    EXPECT_FALSE(view->isTouchMoved());
    // The 5 points spent in the dead zone are lost: the offset counts from the finger's last
    // place, so 30 - 45 = -15 and 40 - 50 = -10.
    finger().touchMoved(0, {30, 40});
    EXPECT_EQ(view->getContentOffset(), (Vec2{-15, -10}));
    // The direction may change during a drag. The next move goes 10 left and 10 down, and the
    // sideways part is dropped.
    view->setDirection(ScrollDirection::Vertical);
    finger().touchMoved(0, {20, 30});
    EXPECT_EQ(view->getContentOffset(), (Vec2{-15, -20}));
    EXPECT_EQ(scrolls, 2);

    // Resting before it leaves, the finger throws nothing.
    run(0.5f);
    lift({20, 30});
    run(0.5f);
    EXPECT_EQ(view->getContentOffset(), (Vec2{-15, -20}));
}

TEST_F(ScrollTest, CoastsToAHaltAndReturnsFromBeyondItsLimits) {
    swipe({90, 50}, {75, 50}, 3);  // 5 a frame, the first of them in the dead zone
    // Long enough for the 63 frames of coasting: 5 * 0.95^62 is about 0.208 and still moves the
    // content, 5 * 0.95^63 is about 0.198 and ends it. They add up to about 96, on top of the 10
    // that was dragged.
    run(2);
    // 5 + 4.75 + 4.51 ... until a frame moves no more than 0.2
    EXPECT_NEAR(view->getContentOffset().x, -10 - 5 * (1 - std::pow(0.95f, 63.0f)) / 0.05f, 0.1f);
    const int scrollsSoFar = scrolls;
    run(1);
    EXPECT_EQ(scrolls, scrollsSoFar);

    view->setContentOffset({-100, 0});
    swipe({50, 10}, {50, 90}, 4);
    EXPECT_GT(view->getContentOffset().y, 0) << "it bounces";
    run(1);
    EXPECT_EQ(view->getContentOffset(), (Vec2{-100, 0}));
    // Also when a tap stops it on its way back.
    swipe({50, 10}, {50, 90}, 4);
    // The finger halts the way back, so lifting it has to start the return again, or the content
    // would stay beyond its limit.
    tap({50, 50});
    run(1);
    EXPECT_EQ(view->getContentOffset(), (Vec2{-100, 0}));

    view->setBounceable(false);
    swipe({50, 10}, {50, 90}, 4);
    EXPECT_EQ(view->getContentOffset().y, 0);
    // Clamped to the view's size less the content's: 100 - 300 = -200 and 100 - 400 = -300.
    view->setContentOffset({-999, -999});
    EXPECT_EQ(view->getContentOffset(), (Vec2{-200, -300}));
}

TEST_F(ScrollTest, MovesAnimatedUntilAFingerHoldsIt) {
    view->setContentOffset({-100, -100}, true);
    run(0.15f);
    EXPECT_EQ(view->getContentOffset(), (Vec2{-100, -100}));
    view->setContentOffset({0, 0}, true);
    run(0.1f);
    // A finger ends the animated move. Where it stops is left open; what counts is that no later
    // frame changes it.
    finger().touchBegan(0, {50, 50});
    const Vec2 held = view->getContentOffset();
    run(0.5f);
    EXPECT_EQ(view->getContentOffset(), held);
    finger().touchEnded(0, {50, 50});
}

TEST_F(ScrollTest, TwoFingersZoomAroundThePointBetweenThem) {
    view->setZoomLimits(0.5f, 2);
    view->setContentOffset({-100, -100});
    finger().touchBegan(1, {40, 50});
    finger().touchBegan(2, {60, 50});
    // A point in the container's own coordinates keeps its numbers under zoom and scroll, so
    // turning it back into a stage point later shows how far it has wandered.
    const Vec2 kept = view->getContainer()->convertToNodeSpace({50, 50});
    finger().touchMoved(1, {35, 50});
    finger().touchMoved(2, {65, 50});
    // The zoom follows the distance of the fingers: from 20 to 25 gives 1.25, then 30 gives 1.5.
    // Each finger's move is a zoom of its own.
    EXPECT_FLOAT_EQ(view->getZoom(), 1.5f);
    EXPECT_EQ(zooms, 2);
    const Vec2 now = view->getContainer()->convertToStageSpace(kept);
    EXPECT_NEAR(now.x, 50, 2.6f);  // the fingers moved one after the other
    EXPECT_NEAR(now.y, 50, 0.01f);
    // A distance of 165 would mean a zoom of 8.25, so the upper limit applies.
    finger().touchMoved(2, {200, 50});
    EXPECT_EQ(view->getZoom(), 2);

    // The content goes along with them.
    const Vec2 offset = view->getContentOffset();
    finger().touchMoved(1, {35, 40});
    finger().touchMoved(2, {200, 40});
    EXPECT_NEAR(view->getContentOffset().y, offset.y - 10, 1);
    finger().touchEnded(1, {0, 0});
    finger().touchEnded(2, {0, 0});
}

// Twenty rows, 20 high, of which five are in view; each has a button at its left.
class TableTest : public EngineTest, protected TableViewDelegate {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Creating the table already asks for the rows in view, so built is filled before a test
        // begins.
        table = TableView::create(this, {200, 100});
        scene()->addChild(table);
    }

    int numberOfCellsInTableView(TableView*) override { return count; }
    Size tableCellSizeForIndex(TableView* asked, int) override {
        return asked->getDirection() == ScrollDirection::Horizontal ? Size{20, 50} : Size{200, 20};
    }
    TableViewCell* tableCellAtIndex(TableView*, int index) override {
        built.push_back(index);
        Button* button = Button::create({}, {20, 20});
        // Placed by its centre, the button fills the leftmost 20 points of a row, so taps at x =
        // 10 hit it and those at x = 100 hit the bare row.
        button->setPosition(10, 10);
        button->onClick([this] { events.emplace_back("click"); });
        button->setHandler(ControlEvent::TouchCancel, [this] { events.emplace_back("button cancelled"); });
        TableViewCell* cell = TableViewCell::create();
        cell->addChild(button);
        return cell;
    }
    void tableCellTouched(TableView*, TableViewCell* cell, Vec2 point) override {
        events.push_back("touched " + std::to_string(cell->getIndex()) + " at " +
                         std::to_string(static_cast<int>(point.x)) + ',' + std::to_string(static_cast<int>(point.y)));
        if (whenTouched) whenTouched();
    }
    void tableCellHighlight(TableView*, TableViewCell* cell) override {
        events.push_back("highlight " + std::to_string(cell->getIndex()));
    }
    void tableCellUnhighlight(TableView*, TableViewCell* cell) override {
        events.push_back("unhighlight " + std::to_string(cell->getIndex()));
    }

    TableView* makeFromTop() {
        return TableView::create(this, {200, 100}, ScrollDirection::Vertical, TableFill::TopDown);
    }
    std::vector<int> rowsInView() const {
        std::vector<int> rows;
        for (const auto& cell : table->getVisibleCells()) rows.push_back(cell->getIndex());
        return rows;
    }

    // Keeps the table alive when a callback takes it off the scene.
    RefPtr<TableView> table;
    int count = 20;
    std::vector<int> built;
    std::vector<std::string> events;
    std::function<void()> whenTouched;
};

TEST_F(TableTest, BuildsOnlyTheRowsInView) {
    EXPECT_THAT(built, ElementsAre(15, 16, 17, 18, 19)) << "row 0 is the lowest and the top is shown";
    EXPECT_EQ(table->getContentOffset(), (Vec2{0, -300}));

    built.clear();
    table->setContentOffset({0, 0});
    // Heights 0 to 100 are in view. Row 5 begins exactly at 100, and touching the edge isn't
    // enough to be built.
    EXPECT_THAT(built, ElementsAre(0, 1, 2, 3, 4));
    EXPECT_THAT(rowsInView(), ElementsAre(0, 1, 2, 3, 4));
    table->setContentOffset({0, -30});
    EXPECT_THAT(rowsInView(), ElementsAre(1, 2, 3, 4, 5, 6));
    // This shrinks the table, not what it shows: heights 30 to 60 remain, which rows 1 and 2
    // cover.
    table->setContentSize({200, 30});
    EXPECT_THAT(rowsInView(), ElementsAre(1, 2));

    built.clear();
    const TableView* fromTop = makeFromTop();
    EXPECT_THAT(built, ElementsAre(0, 1, 2, 3, 4));
    EXPECT_EQ(fromTop->getCellRect(0), Rect(0, 380, 200, 20));
}

TEST_F(TableTest, TheRowUnderTheFingerIsTouchedWhicheverWayTheyLie) {
    TableView* fromTop = makeFromTop();
    scene()->addChild(fromTop);
    fromTop->setContentOffset({0, -250});
    // Heights 250 to 350 are in view, so the tap lands at 345. Counted from the top, (400 - 345) /
    // 20 gives row 2, which begins at 340, and the point reported is relative to the row.
    tap({100, 95});
    EXPECT_EQ(events.back(), "touched 2 at 100,5");

    for (const TableFill order : {TableFill::BottomUp, TableFill::TopDown}) {
        // 20 columns of 20 points, of which five are in view.
        TableView* strip = TableView::create(this, {100, 50}, ScrollDirection::Horizontal, order);
        strip->setPosition(300, 0);
        scene()->addChild(strip);
        EXPECT_EQ(strip->getContentOffset(), Vec2());
        // The filling order changes nothing sideways: column 0 is at the left in both rounds, and
        // 30 points into the strip is 10 into column 1.
        tap({330, 25});
        EXPECT_EQ(events.back(), "touched 1 at 10,25");
        swipe({380, 25}, {330, 25}, 2);
        run(3);
        const float x = strip->getContentOffset().x;
        EXPECT_LT(x, -50);
        EXPECT_EQ(strip->getVisibleCells().front()->getIndex(), static_cast<int>(-x / 20));
        strip->reloadData(true);
        EXPECT_EQ(strip->getContentOffset(), (Vec2{x, 0}));
        strip->removeFromParent();
    }
}

TEST_F(TableTest, ReloadsWithOrWithoutKeepingItsPlace) {
    table->setContentOffset({0, -40});
    table->reloadData(true);
    EXPECT_EQ(table->getContentOffset(), (Vec2{0, -40}));
    table->reloadData();
    EXPECT_EQ(table->getContentOffset(), (Vec2{0, -300}));
    count = 2;
    // Two rows are only 40 high, so the old place can't be kept: 100 - 40 = 60 puts them at the
    // upper edge.
    table->reloadData(true);
    EXPECT_EQ(table->getContentOffset(), (Vec2{0, 60})) << "a short list hangs at the top";
    EXPECT_THAT(rowsInView(), ElementsAre(0, 1));
    count = 0;
    table->reloadData();
    EXPECT_THAT(rowsInView(), IsEmpty());
    tap({100, 50});
    EXPECT_THAT(events, IsEmpty());
}

TEST_F(TableTest, ATapTouchesTheRowUnlessAButtonTakesIt) {
    tap({100, 95});
    EXPECT_THAT(events, ElementsAre("highlight 19", "unhighlight 19", "touched 19 at 100,15"));
    events.clear();
    tap({10, 90});
    EXPECT_THAT(events, ElementsAre("click"));
    events.clear();
    swipe({100, 90}, {100, 40});
    EXPECT_THAT(events, ElementsAre("highlight 19", "unhighlight 19"));
}

TEST_F(TableTest, ADragThatStartsOnAButtonScrollsAndCancelsIt) {
    // The button gets the touch first and loses it once the drag becomes a scroll, so no row is
    // highlighted.
    swipe({10, 10}, {10, 60});
    EXPECT_THAT(events, ElementsAre("button cancelled"));
    EXPECT_GT(table->getContentOffset().y, -300);
    run(3);
    EXPECT_LE(table->getContentOffset().y, 0);
}

TEST_F(TableTest, ButtonsScrolledOutOfViewAreNotTouched) {
    table->setPosition(0, 100);
    // Row 5 now covers stage heights 190 to 210 and row 0 those from 90 to 110, while the table
    // shows 100 to 200. The first two taps hit the parts of the buttons that are cut off, the last
    // one a part still in view.
    table->setContentOffset({0, -10});
    tap({10, 203});  // the upper half of the highest row in view lies above the table
    tap({10, 97});
    EXPECT_THAT(events, IsEmpty());
    tap({10, 198});
    EXPECT_THAT(events, ElementsAre("click"));
}

TEST_F(TableTest, ARowMayReloadOrRemoveTheTable) {
    // The handler runs inside the table's own call, and the reload replaces the rows under it.
    // Each tap must still give its highlight, unhighlight and touch, which makes 6.
    whenTouched = [this] { table->reloadData(); };
    tap({100, 50});
    whenTouched = [this] { table->removeFromParent(); };
    tap({100, 50});
    EXPECT_EQ(events.size(), 6u);
}

TEST_F(TableTest, AListInARowScrollsItsOwnWay) {
    ScrollView* strip = ScrollView::create({100, 20});
    strip->setContainerSize({500, 20});
    strip->setDirection(ScrollDirection::Horizontal);
    strip->setPosition(50, 0);
    table->getVisibleCells().back()->addChild(strip);

    // The larger part of the move decides: 40 across and 5 down scrolls the strip, while 3 across
    // and 40 down later scrolls the table, though it starts on the strip too.
    drag({100, 90}, {60, 85});
    EXPECT_LT(strip->getContentOffset().x, -20);
    EXPECT_EQ(table->getContentOffset().y, -300);
    lift({60, 85});
    run(1);
    const float x = strip->getContentOffset().x;
    drag({100, 90}, {97, 50});
    EXPECT_EQ(strip->getContentOffset().x, x);
    EXPECT_NE(table->getContentOffset().y, -300);
    lift({97, 50});
}

}  // namespace
}  // namespace engine
