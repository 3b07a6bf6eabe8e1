/*
 * Drives two scrolling tables with taps and swipes: ListView, which builds its rows from a vector
 * of the test, and RVKTableView, which reports touches to its owner. ListTest records which rows
 * are built, which are touched and how often more are asked for. TouchTableTest is itself the
 * owner and writes down the events in the order in which they arrive. The list reads the vector
 * directly, so a test can change the entries behind its back and then see what happens before and
 * after a reload.
 */
#include <gmock/gmock.h>

#include <numeric>

#include "support/game/GameTest.h"
#include "toolkit/ListView.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RVKTableView.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr Size VIEW{200, 129};  // three rows
// Heights count from the bottom. A row is 129 / 3 = 43 high, so row 0 spans 86 to 129 and row 1
// spans 43 to 86. An x of 100 keeps clear of the button, which ends at 40.
constexpr Vec2 FIRST_ROW{100, 110};
constexpr Vec2 SECOND_ROW{100, 65};

class ListTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        setCount(20);
    }
    // The list gets the address of numbers and not a copy. lastFirst is read here, so a test has
    // to set it before this call.
    ListView* showList() {
        return show(ListView::create(VIEW, &numbers,
                                     {.makeRow = [this](int number, RowPlace place) { return makeRow(number, place); },
                                      .onTouchRow = [this](int number) { touched.push_back(number); },
                                      .askForMore = [this] { ++requests; },
                                      .lastFirst = lastFirst,
                                      .emptyText = "nothing"}));
    }
    // Noting the number here tells which rows the list has really built, whether or not they are
    // visible.
    Node* makeRow(int number, RowPlace place) {
        shown.push_back(number);
        Node* row = makeListRow(place);
        RVKControlButton* button = makeButton({.size = {40, 30}, .onClick = [this] { ++clicks; }});
        button->setPosition(20, row->getHeight() / 2);
        row->addChild(button);
        return row;
    }
    // This is the index of the topmost row on the screen, not the number written in it; the two
    // differ once entries are erased.
    static int firstRow(const ListView* list) { return list->getVisibleCells().front()->getIndex(); }
    // The row inside the cell is what shrinks; the cell keeps its size.
    static float scaleOf(const ListView* list, int index) {
        return list->cellAtIndex(index)->getChildren().front()->getScale();
    }

    void setCount(int count) {
        numbers.resize(static_cast<size_t>(count));
        std::iota(numbers.begin(), numbers.end(), 0);
    }
    // Offset zero puts the last row at the lower edge. The top of the list is the minimum offset,
    // with 20 rows 129 - 860 = -731.
    static void scrollToEnd(ListView* list) { list->setContentOffset({}); }

    std::vector<int> numbers = std::vector<int>(20);
    bool lastFirst = false;
    int clicks = 0;
    int requests = 0;
    std::vector<int> shown;
    std::vector<int> touched;
};

TEST_F(ListTest, ReadsFromTheTopAndTouchesTheRowUnderTheFinger) {
    const ListView* list = showList();
    EXPECT_EQ(firstRow(list), 0);
    tap(FIRST_ROW);
    tap(SECOND_ROW);
    EXPECT_THAT(touched, ElementsAre(0, 1));
}

// The row goes to 98 percent within 0.2 seconds, its neighbour stays, and letting go brings it
// back.
TEST_F(ListTest, ATouchedRowShrinksUntilItIsLetGo) {
    const ListView* list = showList();
    finger().touchBegan(0, SECOND_ROW);
    run(0.2f);
    EXPECT_FLOAT_EQ(scaleOf(list, 1), 0.98f);
    EXPECT_FLOAT_EQ(scaleOf(list, 0), 1);
    finger().touchEnded(0, SECOND_ROW);
    run(0.2f);
    EXPECT_FLOAT_EQ(scaleOf(list, 1), 1);
}

TEST_F(ListTest, AButtonInARowClicksButADragOnItScrolls) {
    const ListView* list = showList();
    const Vec2 button{20, SECOND_ROW.y};
    tap(button);
    EXPECT_EQ(clicks, 1);
    // The pause outlasts the button's guard of 300 milliseconds, so a click made by the drag would
    // be counted and noticed.
    run(0.5f);
    swipe(button, button + Vec2{0, 60});
    run(1);
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(touched, IsEmpty());
    // The finger went up by 60, more than one row of 43, so row 0 has left the screen.
    EXPECT_GT(firstRow(list), 0);
}

TEST_F(ListTest, FurtherRowsLeaveThePlaceAsItIs) {
    ListView* list = showList();
    // Five rows down from the top: -731 + 5 * 43 = -516, which puts row 5 first.
    list->setContentOffset(list->getMinimumOffset() + Vec2{0, 5 * LIST_ROW_HEIGHT});
    ASSERT_EQ(firstRow(list), 5);
    setCount(40);
    // With true the distance from the top stays the same although 20 rows are added below; without
    // it the list goes back to row 0.
    list->reloadData(true);
    EXPECT_EQ(firstRow(list), 5);
    list->reloadData();
    EXPECT_EQ(firstRow(list), 0);
}

TEST_F(ListTest, SaysThatItIsEmpty) {
    ListView* list = showList();
    const auto* label = list->findChild<Label>();
    EXPECT_FALSE(label->isVisible());
    numbers.clear();
    list->reloadData();
    EXPECT_TRUE(label->isVisible());
    EXPECT_EQ(label->getText(), "nothing");
}

// The screen may clear its entries long before the answer brings new ones.
TEST_F(ListTest, NeverAsksForRowsThatAreGone) {
    ListView* list = showList();
    // The list still believes in 20 rows while the vector has 4. Scrolling to the old end would
    // ask for entries 17 to 19, which no longer exist.
    setCount(4);
    shown.clear();
    scrollToEnd(list);
    EXPECT_THAT(shown, IsEmpty());
    // The list notices the new count by itself within this time and builds the last three of the
    // four rows.
    run(0.1f);
    EXPECT_THAT(shown, ElementsAre(1, 2, 3));

    // The row under the finger is not what stands there now.
    numbers.erase(numbers.begin());
    tap(FIRST_ROW);
    EXPECT_THAT(touched, IsEmpty());
    run(0.5f);
    tap(FIRST_ROW);
    EXPECT_THAT(touched, ElementsAre(1));
}

// The order is turned around for display and for touches alike: the second row from the top is
// entry 18 of 0 to 19.
TEST_F(ListTest, ShowsTheLastEntryOnTop) {
    lastFirst = true;
    showList();
    EXPECT_THAT(shown, ElementsAre(19, 18, 17));
    tap(SECOND_ROW);
    EXPECT_THAT(touched, ElementsAre(18));
}

TEST_F(ListTest, AsksOnceForEachFurtherPageAndAgainWithoutAnAnswer) {
    ListView* list = showList();
    list->showPage(true, true);
    EXPECT_EQ(requests, 0);
    // The second time round the end is reached again while the answer is still due, and a mere
    // reload doesn't count as one.
    for (int i = 0; i < 2; ++i) {
        scrollToEnd(list);
        EXPECT_EQ(requests, 1);
        list->reloadData();
    }
    // After 16 seconds without a page the list gives up waiting, and reaching the end asks again.
    run(16);
    scrollToEnd(list);
    EXPECT_EQ(requests, 2);

    setCount(40);
    list->showPage(false, true);
    // Rows 17 to 19 stood there before. The new page moves the list on by one row, so 18 and 19
    // stay in view and 20, the first new one, appears below them.
    EXPECT_EQ(firstRow(list), 18);
    scrollToEnd(list);
    EXPECT_EQ(requests, 3);
    // The second argument says whether more is to come. With false the end can be reached without
    // a further request.
    list->showPage(false, false);
    scrollToEnd(list);
    EXPECT_EQ(requests, 3);
    EXPECT_EQ(list->getVisibleCells().back()->getIndex(), 39);
}

// --- The table that shows every touch to its owner ---

class TouchTableTest : public GameTest, protected RVKTableViewDelegate {
protected:
    void SetUp() override {
        GameTest::SetUp();
        table = show(RVKTableView::create(this, VIEW));
    }

    int numberOfCellsInTableView(TableView*) override { return 20; }
    Size tableCellSizeForIndex(TableView*, int) override { return {VIEW.width, LIST_ROW_HEIGHT}; }
    TableViewCell* tableCellAtIndex(TableView*, int) override { return TableViewCell::create(); }
    void tableCellTouched(TableView*, TableViewCell* cell, Vec2) override { note("tap", cell); }
    void tableOnTouchBegan(Touch*, TableViewCell* cell) override { note("began", cell); }
    void tableOnTouchMoved(Touch*) override {}
    // The row is looked up again for the place where the finger has gone, which need not be the
    // row where the touch began.
    void tableOnTouchEnded(Touch* touch) override { note("ended over", table->findTouchedCell(touch)); }
    void tableOnTouchCancelled(Touch*) override { events.push_back("cancelled"); }
    bool isDragging() override { return dragging; }

    void note(const std::string& event, const TableViewCell* cell) {
        events.push_back(event + " " + (cell ? std::to_string(cell->getIndex()) : "none"));
    }

    RVKTableView* table = nullptr;
    std::vector<std::string> events;
    bool dragging = false;
};

TEST_F(TouchTableTest, ReportsTheTapBeforeTheEndAndFindsTheRowUnderADraggedThing) {
    // 10 points below the upper edge of row 1: what is dragged hangs over row 0.
    tap(Vec2{50, VIEW.height - LIST_ROW_HEIGHT - 10});
    EXPECT_THAT(events, ElementsAre("began 1", "tap 1", "ended over 0"));
}

TEST_F(TouchTableTest, StandsStillWhileItsOwnerDrags) {
    const Vec2 before = table->getContentOffset();
    dragging = true;
    swipe(SECOND_ROW, SECOND_ROW + Vec2{0, 60});
    run(1);
    EXPECT_EQ(table->getContentOffset(), before);
    // The same swipe moves the table as soon as the owner no longer drags, so it was the flag that
    // held it still.
    dragging = false;
    swipe(SECOND_ROW, SECOND_ROW + Vec2{0, 60});
    run(1);
    EXPECT_NE(table->getContentOffset(), before);
}

TEST_F(TouchTableTest, ASecondFingerDropsNothing) {
    finger().touchBegan(0, SECOND_ROW);
    dragging = true;
    // The second finger goes through a whole touch of its own and leaves no event, so it can't end
    // the drag of the first.
    finger().touchBegan(1, FIRST_ROW);
    finger().touchMoved(1, SECOND_ROW);
    finger().touchEnded(1, SECOND_ROW);
    EXPECT_THAT(events, ElementsAre("began 1"));
    finger().touchEnded(0, SECOND_ROW);
    // No tap is told here, as the owner was dragging. At a height of 65, the end falls on row 1
    // itself and not on the one above.
    EXPECT_THAT(events, ElementsAre("began 1", "ended over 1"));
}

// A cancelled touch gives neither a tap nor an end, so the owner hears of it through this event
// alone.
TEST_F(TouchTableTest, TellsWhenTheTouchIsTakenAway) {
    finger().touchBegan(0, FIRST_ROW);
    finger().touchCancelled(0);
    EXPECT_THAT(events, ElementsAre("began 0", "cancelled"));
}

}  // namespace
}  // namespace game
