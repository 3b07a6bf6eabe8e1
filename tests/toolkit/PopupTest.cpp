/*
 * Checks the windows that open over a screen: the number pad, the guides and the alerts. The tests
 * open them through their own show or create functions and work them with pressed keys or taps at
 * fixed points of the screen. Results come back through callbacks, the player's settings or the
 * requests recorded in sent, so those are compared and not the drawing.
 */
#include "core/Texts.h"
#include "model/Player.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

// --- The number pad ---

constexpr int MAX = QuantityInputPopup::KEY_MAX;
constexpr int CLEAN = QuantityInputPopup::KEY_CLEAN;
constexpr int CANCEL = QuantityInputPopup::KEY_CANCEL;
constexpr int OK = QuantityInputPopup::KEY_OK;

Item* makeItem(int count, int64_t price = 0, Currency currency = Currency::Gold) {
    Item* item = Item::create();
    item->setCount(count);
    item->setPrice(price);
    item->setPriceType(currency);
    return item;
}

class NumberPadTest : public GameTest {
protected:
    // What the player's keys give; -1 while the pad is open.
    int64_t enter(QuantityOptions options, std::initializer_list<int> keys) {
        // The callback writes into this local, so a pad that is still open has to be removed
        // before the method returns. Special keys are plain ints like the digits, which lets one
        // list mix both.
        int64_t result = -1;
        options.onClose = [&](int64_t value) { result = value; };
        QuantityInputPopup* pad = show(QuantityInputPopup::create(std::move(options)));
        for (int key : keys) pad->pressKey(key);
        if (result < 0) pad->removeFromParent();
        step();
        return result;
    }
};

TEST_F(NumberPadTest, TakesNumbersUpToTheMaximum) {
    const QuantityOptions count{.pad = NumberPad::Count, .item = makeItem(12)};
    EXPECT_EQ(enter(count, {1, 2, OK}), 12);
    // 13 would exceed the maximum of 12, so the 3 is ignored and the 1 stays.
    EXPECT_EQ(enter(count, {1, 3, OK}), 1);
    EXPECT_EQ(enter(count, {0, 0, 5, OK}), 5);
    EXPECT_EQ(enter(count, {MAX, OK}), 12);
    EXPECT_EQ(enter(count, {1, CLEAN, OK}), 0);
    // Cancelling reports 0 and not the number typed so far.
    EXPECT_EQ(enter(count, {1, CANCEL}), 0);
    EXPECT_EQ(enter(count, {1}), -1);

    const QuantityOptions price{.pad = NumberPad::Price, .value = 7, .maximum = 1'000'000'000'000};
    EXPECT_EQ(enter(price, {OK}), 7);
    // Twelve nines are just below the maximum of 10^12; one more digit would pass it and is
    // dropped.
    EXPECT_EQ(enter(price, {CLEAN, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, OK}), 999'999'999'999);
}

TEST_F(NumberPadTest, KnowsTheMaximumOfEachPad) {
    player().setGold(1000);
    player().setDiamond(10);
    const auto maximum = [](NumberPad pad, Item* item) {
        return QuantityInputPopup::create({.pad = pad, .item = item, .maximum = 500})->getMaximum();
    };
    // The purse limits gold and diamonds: 1000 / 300 gives 3 and 10 / 2 gives 5. Seals and free
    // items have no such limit, which leaves 94, and that with the item's count of 5 makes 99. A
    // count of 150 is beyond this and gives 0, not a negative number. The option of 500 matters to
    // the price pad alone among these.
    EXPECT_EQ(maximum(NumberPad::Buy, makeItem(5, 300)), 3);
    EXPECT_EQ(maximum(NumberPad::Buy, makeItem(5, 2, Currency::Diamond)), 5);
    EXPECT_EQ(maximum(NumberPad::Buy, makeItem(5, 2, Currency::Seal)), 94);
    EXPECT_EQ(maximum(NumberPad::Buy, makeItem(5, 0)), 94);
    EXPECT_EQ(maximum(NumberPad::Buy, makeItem(150, 1)), 0);
    EXPECT_EQ(maximum(NumberPad::Level, nullptr), 30);
    EXPECT_EQ(maximum(NumberPad::Price, nullptr), 500);
}

TEST_F(NumberPadTest, ItsKeysTakeQuickClicksAndCoverWhatLiesBelow) {
    int clicksBelow = 0;
    RVKControlButton* below = makeButton({.size = {480, 320}, .onClick = [&] { ++clicksBelow; }});
    below->setPosition(240, 160);
    show(below);
    QuantityInputPopup* pad = show(QuantityInputPopup::create({.pad = NumberPad::Price, .maximum = 999}));
    run(1);
    const Vec2 five{240, 40 + 59 + 2 * 36.5f};
    // Two taps with no time between them must give two digits. The third tap misses the keys but
    // still must not reach the button that fills the screen below.
    tap(five);
    tap(five);
    tap(Vec2{20, 20});
    EXPECT_EQ(pad->getValue(), 55);
    EXPECT_EQ(clicksBelow, 0);
}

// --- The guides ---

class GuideTest : public EmptyScreenTest {
protected:
    Node* guide() const { return root->findChild(DescriptionLayer::TAG); }
    void tapAnywhere() { tap(Vec2{10, 10}); }
};

TEST_F(GuideTest, TypesItsPagesAndLeavesAfterTheLast) {
    const int pages = texts().getListSize("storageGuide");
    ASSERT_GE(pages, 2);
    ASSERT_TRUE(DescriptionLayer::show(GUIDE_STORAGE, 1));
    // If this tap counted, the loop would be one tap ahead and the guide would be gone before the
    // last page had its second tap.
    tapAnywhere();  // too early: the character is still coming in
    run(0.8f);
    for (int page = 0; page < pages; ++page) {
        ASSERT_TRUE(guide()) << page;
        tapAnywhere();  // the whole page at once
        ASSERT_TRUE(guide()) << page;
        tapAnywhere();
    }
    EXPECT_FALSE(guide());
}

TEST_F(GuideTest, StaysAwayOnceThePlayerSaysSo) {
    ASSERT_TRUE(DescriptionLayer::show(GUIDE_SHOP, 1));
    run(2);
    // The tap sets the player's choice for this kind of guide but leaves the open one standing,
    // hence the removal by hand below.
    tap(Vec2{413, 174});
    EXPECT_TRUE(Settings::getInstance()->getBool("shopGuide"));
    ASSERT_TRUE(guide());
    guide()->removeFromParent();
    EXPECT_FALSE(DescriptionLayer::show(GUIDE_SHOP, 1));
    EXPECT_TRUE(DescriptionLayer::show(GUIDE_GUILD, 1));
    EXPECT_FALSE(DescriptionLayer::show(12345, 1));  // no such guide
}

TEST_F(GuideTest, EveryPlaceHasItsPages) {
    // Relies on these kinds having consecutive values. A kind outside the range must be added to
    // the list below to be covered.
    for (int kind = GUIDE_TEMPORARY_SHOP; kind <= GUIDE_DUNGEON_LOBBY; ++kind)
        EXPECT_TRUE(DescriptionLayer::create(kind)) << kind;
    for (const int kind : {GUIDE_BATTLE, GUIDE_ROOM, GUIDE_CHANNEL, GUIDE_VILLAGE})
        EXPECT_TRUE(DescriptionLayer::create(kind)) << kind;
}

TEST_F(GuideTest, TheVillagesGuideAsksForTheAttendanceBoardWhenItLeaves) {
    ASSERT_TRUE(DescriptionLayer::show(GUIDE_VILLAGE, 1));
    // Drops what opening the guide may have sent, so that the one request counted is that of its
    // removal.
    sent.clear();
    guide()->removeFromParent();
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(lastKey(), "getBingoInfo");
}

// --- Questions ---

class QuestionTest : public GuideTest {};

TEST_F(QuestionTest, TheAnswerReachesOnlyAScreenThatIsStillThere) {
    int answers = 0;
    const auto ask = [&](Node* asker) { return askPlayer(asker, "?", [&] { ++answers; }); };
    const auto press = [&](Alert* alert, const char* back) {
        run(1);
        // "no" is the button left of the middle, at x = 198, and "yes" the right one, at x = 282.
        tap(Vec2{240 + (std::string(back) == "no" ? -42.0f : 42.0f), 125});
        EXPECT_FALSE(alert->isRunning()) << back;
    };
    Screen* asker = EmptyScreen::create();
    root->addChild(asker);
    // Held by a RefPtr because press still asks the alert whether it is running after the tap has
    // closed it.
    RefPtr<Alert> alert = ask(asker);
    press(alert, "no");
    EXPECT_EQ(answers, 0);
    alert = ask(asker);
    press(alert, "yes");
    EXPECT_EQ(answers, 1);
    alert = ask(asker);
    asker->removeFromParent();
    press(alert, "yes");
    EXPECT_EQ(answers, 1);
}

// --- The root layer ---

TEST_F(GuideTest, APopupOpensOverThatWhichOpenedIt) {
    const Alert* alert = showMessage("reward");
    const Alert* details = openPopup(Alert::create({.message = "details"}));
    EXPECT_GE(details->getZOrder(), alert->getZOrder());
    EXPECT_FALSE(openPopup<Alert>(nullptr));
    // The new scene has no screen in it that could take a popup, so the alert is refused with
    // null.
    showScene(Scene::create());
    EXPECT_FALSE(openPopup(Alert::create({.message = "too late"})));
}

}  // namespace
}  // namespace game
