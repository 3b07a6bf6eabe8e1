/*
 * Checks the toolkit's smaller controls by touching them at computed points of the screen and
 * reading their state and callbacks. The drop-down has a fixture with a large button beneath it,
 * whose clicks reveal touches that slip through. The other widgets are built inside their tests,
 * placed with showAt where a position matters, and given time with run or step where they are
 * animated.
 */
#include <gmock/gmock.h>

#include "engine/render/Sprite.h"
#include "lib/Shake.h"
#include "support/game/GameTest.h"
#include "toolkit/CountBubble.h"
#include "toolkit/DropDown.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/RVKClippingLayer.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RVKControlSlider.h"
#include "toolkit/TabBar.h"
#include "toolkit/UnlockSlider.h"

namespace game {
namespace {

using testing::ElementsAre;

class WidgetTest : public GameTest {
protected:
    template <class T>
    T* showAt(T* node, Vec2 position) {
        node->setPosition(position);
        return show(node);
    }
};

// --- Drop-down ---

class DropDownTest : public WidgetTest {
protected:
    void SetUp() override {
        WidgetTest::SetUp();
        below = showAt(makeButton({.size = {400, 300}, .onClick = [this] { ++clicksBelow; }}), {240, 160});
        dropDown = showAt(
            DropDown::create({.entries = {{.name = "all", .tag = 1},
                                          {.name = "weapons", .tag = 2},
                                          {.name = "others", .tag = 3, .subEntries = {{.name = "potions", .tag = 31}}}},
                              .onChoose = [this](const DropDownEntry& entry) { chosen.push_back(entry.tag); },
                              .onPress = [this](bool isOpen) { presses.push_back(isOpen); },
                              .size = {100, 30},
                              .entrySize = {90, 20}}),
            {100, 200});
    }
    // Entry 0 is right below the button.
    void tapEntry(int index) {
        // Entries are 20 high and stand 22 apart, so their middles lie at 185, 163 and 141.
        tap(Vec2{150, 185 - 22 * static_cast<float>(index)});
        run(0.4f);
    }
    void tapButton() {
        tap(Vec2{150, 215});
        run(0.4f);
    }

    DropDown* dropDown = nullptr;
    Node* below = nullptr;
    int clicksBelow = 0;
    std::vector<int> chosen;
    std::vector<bool> presses;
};

TEST_F(DropDownTest, UnfoldsAndReportsTheChoice) {
    // The first entry is chosen from the start but never reported: the list below holds just the
    // 2.
    EXPECT_EQ(dropDown->getChosen().tag, 1);
    tapButton();
    ASSERT_TRUE(dropDown->isOpen());
    tapEntry(1);
    EXPECT_FALSE(dropDown->isOpen());
    EXPECT_EQ(dropDown->getChosen().name, "weapons");
    EXPECT_THAT(chosen, ElementsAre(2));
    EXPECT_EQ(clicksBelow, 0);
}

TEST_F(DropDownTest, ItsButtonFoldsTheListUpAgain) {
    tapButton();
    tapButton();
    EXPECT_FALSE(dropDown->isOpen());
    EXPECT_THAT(presses, ElementsAre(true, false));
}

TEST_F(DropDownTest, ATouchBesideItOnlyClosesIt) {
    tapButton();
    // The point lies beside the list but on the large button. The first tap is used up by closing
    // the list, and only the second gets through.
    tap(Vec2{350, 100});
    EXPECT_FALSE(dropDown->isOpen());
    EXPECT_EQ(clicksBelow, 0);
    tap(Vec2{350, 100});
    EXPECT_EQ(clicksBelow, 1);
    EXPECT_THAT(chosen, testing::IsEmpty());
}

TEST_F(DropDownTest, AnEntryWithOthersBesideItIsNoChoice) {
    tapButton();
    tapEntry(2);
    EXPECT_TRUE(dropDown->isOpen());
    EXPECT_THAT(chosen, testing::IsEmpty());
    // The sub-entries open in a second column, level with the entry they belong to.
    tap(Vec2{250, 141});
    EXPECT_THAT(chosen, ElementsAre(31));
}

TEST_F(DropDownTest, EntriesThatWouldHangOutOfTheScreenStandAtItsTop) {
    dropDown->setPosition(100, 70);
    // Everything has moved down by 130, so the third entry is at 141 - 130 = 11. Its sub-entry
    // does not stand beside it at that height but near the top, at 305.
    tap(Vec2{150, 85});
    run(0.4f);
    tap(Vec2{150, 11});
    tap(Vec2{250, 305});
    EXPECT_THAT(chosen, ElementsAre(31));
}

// --- Sliders ---

TEST_F(WidgetTest, ThePadlockOpensOnlyWhenItIsDrawnToTheEnd) {
    int unlocks = 0;
    UnlockSlider* slider = showAt(UnlockSlider::create([&] { ++unlocks; }), {240, 160});
    const Vec2 start = centreOf(slider->getThumb());
    const float width = slider->getWidth();

    tap(start + Vec2{width / 2, 0});
    EXPECT_FLOAT_EQ(slider->getValue(), 0);
    // The finger stays down here. At 0.9 of the width the lock is open, back at 0.8 it is shut
    // again, and what counts is the state at the moment of lifting: shut, the thumb returns to 0
    // and nothing is called.
    drag(start, start + Vec2{width * 0.9f, 0});
    EXPECT_FALSE(slider->isLocked());
    finger().touchMoved(0, start + Vec2{width * 0.8f, 0});
    EXPECT_TRUE(slider->isLocked());
    lift(start + Vec2{width * 0.8f, 0});
    EXPECT_FLOAT_EQ(slider->getValue(), 0);
    EXPECT_EQ(unlocks, 0);

    swipe(start, start + Vec2{width * 0.9f, 0});
    EXPECT_FLOAT_EQ(slider->getValue(), 100);
    EXPECT_EQ(unlocks, 1);
}

TEST_F(WidgetTest, APercentageFollowsTheFinger) {
    std::vector<float> values;
    RVKControlSlider* slider =
        showAt(RVKControlSlider::create(
                   {.minimum = 20, .value = 5, .onChange = [&](float value) { values.push_back(value); }}),
               {240, 160});
    // A start value of 5 is raised to the minimum of 20.
    EXPECT_FLOAT_EQ(slider->getValue(), 20);
    const auto* bubble = slider->getThumb()->getChildren().front().get();
    EXPECT_EQ(bubble->findChild<Label>()->getText(), "20.0%");
    // A tap on the middle gives the value halfway between 20 and 100, which is 60.
    tap(slider);
    EXPECT_THAT(values, ElementsAre(60));
    EXPECT_EQ(bubble->findChild<Label>()->getText(), "60.0%");
}

// --- Small ones ---

TEST_F(WidgetTest, AGaugeFillsInProportionAndSurvivesOddValues) {
    // A full bar is 100 wide here, so 30 of 100 gives 30. 1 of 1000 would be 0.1 but is drawn 4
    // wide to stay visible. 150 of 100 is cut to full, while a maximum of 0 or a negative value
    // shows no bar. The pair of INT64_MAX would overflow if the value were multiplied by the width
    // as an integer.
    struct {
        int64_t value, maximum;
        float width;  // of the bar; 0 for none
    } const cases[] = {{30, 100, 30},
                       {1, 1000, 4},
                       {0, 100, 0},
                       {150, 100, 100},
                       {5, 0, 0},
                       {-5, 100, 0},
                       {INT64_MAX, INT64_MAX, 100}};
    GaugeLayer* gauge = show(GaugeLayer::create({.size = {101, 10}}));
    const Node* bar = gauge->getChildren()[1];
    for (const auto& [value, maximum, width] : cases) {
        gauge->setValue(value, maximum);
        EXPECT_EQ(bar->isVisible(), width > 0) << value;
        if (width > 0) {
            EXPECT_FLOAT_EQ(bar->getWidth(), width) << value;
        }
        EXPECT_LE(gauge->getValue(), gauge->getMaximum()) << value;
    }
}

TEST_F(WidgetTest, ACountBubbleShortensLargeCountsAndHidesAtZero) {
    CountBubble* bubble = show(CountBubble::create());
    EXPECT_FALSE(bubble->isVisible());
    // 999 is the last count written out. NEW and ATTENTION are reserved counts with a sign of
    // their own, and another negative number such as -5 is written as it is.
    const std::pair<int, const char*> cases[] = {
        {3, "3"}, {999, "999"}, {1000, "999+"}, {CountBubble::NEW, "N"}, {-5, "-5"}, {CountBubble::ATTENTION, "!"}};
    for (const auto& [count, text] : cases) {
        bubble->setCount(count);
        EXPECT_TRUE(bubble->isVisible());
        EXPECT_EQ(bubble->findChild<Label>()->getText(), text);
    }
}

TEST_F(WidgetTest, ATabIsChosenOnce) {
    std::vector<int> chosen;
    TabBar* tabs =
        show(TabBar::create({.labels = {"a", "b", "c"}, .onChoose = [&](int index) { chosen.push_back(index); }}));
    // Tab 0 is already chosen and tab 1 is tapped twice in a row; neither repeat is reported.
    for (int index : {0, 1, 1, 2}) {
        tap(tabs->getTab(index));
        run(0.4f);
    }
    EXPECT_THAT(chosen, ElementsAre(1, 2));
    EXPECT_EQ(tabs->getChosen(), 2);
}

TEST_F(WidgetTest, NothingIsTouchedOutsideAClippingLayersRectangle) {
    int clicks = 0;
    RVKClippingLayer* layer = showAt(RVKClippingLayer::create({0, 0, 0, 0}, {0, 0, 100, 100}), {50, 50});
    RVKControlButton* button = makeButton({.size = {200, 40}, .onClick = [&] { ++clicks; }});
    button->setPosition(100, 50);
    layer->addChild(button);
    // The layer shows x from 50 to 150, while the button reaches from 50 to 250. So x = 200 is on
    // the button but cut off, and x = 100 is on the visible part.
    tap(Vec2{200, 100});
    EXPECT_EQ(clicks, 0);
    tap(Vec2{100, 100});
    EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetTest, AShakenNodeReturnsToItsPlace) {
    Node* node = showAt(Node::create(), {100, 100});
    // The second strength is 0, so the height must not change at any step. The loop stops while
    // the shake is still going on, and the run after it goes past the end, where the node has to
    // be back exactly.
    node->runAction(Shake::createWithStrength(1, 10, 0));
    float widest = 0;
    for (int i = 0; i < 30; ++i) {
        step();
        widest = std::max(widest, std::abs(node->getPositionX() - 100));
        EXPECT_EQ(node->getPositionY(), 100);
    }
    EXPECT_GT(widest, 1);
    EXPECT_LE(widest, 5.01f);  // half of the strength at half of the time
    run(0.6f);
    EXPECT_EQ(node->getPosition(), Vec2(100, 100));
}

}  // namespace
}  // namespace game
