/*
 * Checks the alerts and the popups related to them: which functions a button, a touch or a key
 * sets off, in which order, and when the popup leaves the stage. Most tests open an alert over an
 * Owner screen, let it grow for a second, act on it and compare the words its functions have put
 * into heard. The back key tests start with an empty backKeyStack, since what was put there last
 * answers the key. The last two tests turn to the button itself and its guard against double
 * clicks.
 */
#include "core/BackKeyStack.h"
#include "core/Texts.h"
#include "toolkit/Alert.h"

#include <gmock/gmock.h>

#include "core/Doors.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/BackKey.h"
#include "toolkit/ChoicePopup.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RewardBoxPopup.h"
#include "toolkit/RoulettePopup.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A bare screen to ask from. It counts how often a popup has it show the wallet anew.
class Owner : public Screen {
public:
    void refreshWallet() override { ++refreshes; }

    int refreshes = 0;
};

class AlertTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        root = show(make<Owner>());
    }

    // The buttons are children of the panel, not of the alert, and are told apart by their tags.
    // It suits the popups here as well, since they are built the same way.
    static RVKControlButton* findButton(const Node* alert, int tag) {
        return alert->findChild<NinePatch>()->findChild<RVKControlButton>(tag);
    }
    static void press(const Node* alert, int tag) { tap(findButton(alert, tag)); }
    // Once it has grown.
    static Alert* open(AlertOptions options) {
        Alert* alert = Alert::show(std::move(options));
        run(1);
        return alert;
    }

    // A question that notes what follows its end.
    Alert* ask(Node* asker) {
        return open({.message = "?",
                     .label1 = "no",
                     .label2 = "yes",
                     .onButton1 = [this] { heard.emplace_back("no"); },
                     .onButton2 = [this] { heard.emplace_back("yes"); },
                     .onClose = [this] { heard.emplace_back("closed"); },
                     .asker = asker});
    }

    Owner* root = nullptr;
    std::vector<std::string> heard;
};

// With two buttons the return key could mean either, so it does nothing. With one it works like a
// press.
TEST_F(AlertTest, TheReturnKeyPressesTheOnlyButton) {
    ask(nullptr);
    handleReturnKey();
    EXPECT_THAT(heard, IsEmpty());
    open({.message = "!", .label1 = "ok", .onButton1 = [this] { heard.emplace_back("ok"); }});
    handleReturnKey();
    run(1);
    EXPECT_THAT(heard, ElementsAre("ok"));
}

// A message is not opened twice while the same text still lies there. The question says "?" too,
// but it has buttons and is no substitute for a message, hence three children.
TEST_F(AlertTest, WhatLiesThereUnreadIsNotSaidAgain) {
    ask(nullptr);
    const RefPtr<Alert> first = showMessage("?");
    EXPECT_EQ(showMessage("?"), first);
    EXPECT_NE(showMessage("!"), first);
    EXPECT_EQ(root->getChildrenCount(), 3) << "the question and two messages";
    first->removeFromParent();
    // The first message is still held by its reference, so the new one can't be given the same
    // address and pass for it.
    EXPECT_NE(showMessage("?"), first);
}

TEST_F(AlertTest, WithoutAButtonATouchAnywhereClosesIt) {
    const RefPtr<Alert> question = ask(root);
    tap(Vec2{5, 5});
    EXPECT_TRUE(question->isRunning());
    // Removed from outside, the question calls none of its functions; that is why heard holds a
    // single "closed" in the end.
    question->removeFromParent();

    const RefPtr<Alert> plain =
        open({.message = "A touch anywhere closes this one", .onClose = [this] { heard.emplace_back("closed"); }});
    tap(Vec2{5, 5});
    EXPECT_FALSE(plain->isRunning());
    EXPECT_THAT(heard, ElementsAre("closed"));
}

TEST_F(AlertTest, NothingIsTouchedThroughIt) {
    int clicks = 0;
    // This button fills the whole area below the alert, so a touch that got through anywhere would
    // be counted.
    RVKControlButton* below = makeButton({.size = {480, 320}, .onClick = [&] { ++clicks; }});
    below->setPosition(240, 160);
    show(below);
    const RefPtr<Alert> alert = Alert::create({.message = "!", .label1 = "ok"});
    show(alert.get());
    run(1);
    tap(Vec2{5, 5});
    tap(Vec2{240, 180});
    press(alert, Alert::BUTTON_1);
    EXPECT_EQ(clicks, 0);
    // The alert has gone, and the same place now reaches the button. The zero before was therefore
    // the alert's doing and not that of a dead button.
    tap(Vec2{240, 180});
    EXPECT_EQ(clicks, 1);
}

TEST_F(AlertTest, ItsButtonsFunctionRunsOnceAndThenThatOfItsEnd) {
    // Nothing but the stage holds it, so that the click takes its last reference.
    const Vec2 button = centreOf(findButton(ask(root), Alert::BUTTON_2));
    tap(button);
    tap(button);  // of a quick double tap, one counts
    EXPECT_THAT(heard, ElementsAre("yes", "closed"));
    EXPECT_FALSE(root->findChild<Alert>());
}

TEST_F(AlertTest, OutlivesAScreenThatHasLeftAndThenTellsNobody) {
    // The reference keeps the owner alive after it has left. What silences the alert is thus the
    // owner's absence from the stage, not its destruction.
    const RefPtr<Owner> owner = make<Owner>();
    root->addChild(owner);
    const RefPtr<Alert> alert = ask(owner);
    owner->removeFromParent();
    press(alert, Alert::BUTTON_1);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_FALSE(alert->isRunning());
}

// A short text gets the least height of 131, and ten lines push the panel beyond 160.
TEST_F(AlertTest, GrowsWithItsText) {
    const auto heightOf = [](const std::string& message) {
        return open({.message = message, .label1 = "ok"})->findChild<NinePatch>()->getHeight();
    };
    EXPECT_FLOAT_EQ(heightOf("short"), 131);
    std::string message;
    for (int i = 0; i < 10; ++i) message += "A line of this message.\n";
    EXPECT_GT(heightOf(message), 160);
}

// The price makes a second button although no label2 is given. Its width is 79 plus 4 for each
// digit: 1500 has four, which gives 95.
TEST_F(AlertTest, ShowsThePriceOnAWiderButton) {
    RVKControlButton* button = findButton(
        open({.message = "?", .label1 = "no", .currency = Currency::Diamond, .amount = 1500}), Alert::BUTTON_2);
    EXPECT_FLOAT_EQ(button->getWidth(), 79 + 4 * 4);
    EXPECT_TRUE(findText(button, "1500"));
}

TEST_F(AlertTest, FitsALowScreen) {
    const Size screen = director()->getScreenSize();
    // The director is shared by the tests, so the old size is put back at the end. The checks are
    // EXPECTs, which don't leave early and skip that.
    director()->setScreenSize({960, 432});
    std::string message;
    for (int i = 0; i < 20; ++i) message += "A line of this message.\n";
    const Rect panel = open({.message = message, .label1 = "ok"})->findChild<NinePatch>()->getBoundingBox();
    const Rect visible{director()->getVisibleOrigin(), director()->getVisibleSize()};
    // If the lower left and the upper right corner are both visible, so is the rest of the panel.
    EXPECT_TRUE(visible.contains(panel.origin));
    EXPECT_TRUE(visible.contains(panel.origin + Vec2{panel.size.width, panel.size.height}));
    director()->setScreenSize(screen);
}

// --- The back key ---

class BackKeyTest : public AlertTest {
protected:
    // The stack is emptied after the base has shown its screen, so that an entry from before can't
    // answer the key in place of the alert under test.
    void SetUp() override {
        AlertTest::SetUp();
        backKeyStack().clear();
    }
};

// One press closes one alert, beginning with the newest.
TEST_F(BackKeyTest, PressesWhatCameLast) {
    const RefPtr<Alert> first = open({.message = "first", .label1 = "ok"});
    const RefPtr<Alert> second = open({.message = "second", .label1 = "ok"});
    handleBackKey();
    EXPECT_TRUE(first->isRunning());
    EXPECT_FALSE(second->isRunning());
    handleBackKey();
    EXPECT_FALSE(first->isRunning());
}

// With a picture and label 0082 the back key closes the alert through onClose but does not run the
// button's function.
TEST_F(BackKeyTest, ARewardIsNotTakenByMistake) {
    open({.message = "!",
          .label1 = text("0082"),
          .onButton1 = [this] { heard.emplace_back("taken"); },
          .onClose = [this] { heard.emplace_back("closed"); },
          .picture = Sprite::createEmpty()});
    handleBackKey();
    EXPECT_THAT(heard, ElementsAre("closed"));
}

// With the same label but no picture the key does nothing, and it is not handed down to the alert
// below either. An alert without a button, opened on top, still closes.
TEST_F(BackKeyTest, ReachesNothingBelowAnAlert) {
    const RefPtr<Alert> below = open({.message = "!", .label1 = "ok"});
    const RefPtr<Alert> reward = open({.message = "!", .label1 = text("0082")});
    handleBackKey();
    EXPECT_TRUE(reward->isRunning());
    const RefPtr<Alert> plain = open({.message = "Without a button"});
    handleBackKey();
    EXPECT_FALSE(plain->isRunning());
    press(reward, Alert::BUTTON_1);
    EXPECT_TRUE(below->isRunning());
}

// The guide was opened from the popup, and a single press takes both away.
TEST_F(BackKeyTest, ClosesTheGuideWithTheButtonsPopup) {
    const RefPtr<Alert> alert = open({.message = "!", .label1 = "ok"});
    ASSERT_TRUE(DescriptionLayer::show(GUIDE_SHOP, 1));
    handleBackKey();
    EXPECT_FALSE(root->findChild(DescriptionLayer::TAG));
    EXPECT_FALSE(alert->isRunning());
}

// With an empty stack the key opens the question about leaving, and a second press answers it with
// no.
TEST_F(BackKeyTest, AsksWhetherToQuitAndTakesItselfForANo) {
    handleBackKey();
    const RefPtr<Alert> question = root->findChild<Alert>();
    ASSERT_TRUE(question);
    run(1);
    // What has opened below it meanwhile has nothing to say.
    backKeyStack().clear();
    handleBackKey();
    EXPECT_FALSE(question->isRunning());
    // The press that closed the question must not open the next one at once.
    EXPECT_FALSE(root->findChild<Alert>());

    handleBackKey();
    // The first button is the no: the question goes, while the connection and the game stay. The
    // yes is tried last, because the director has ended after it.
    press(root->findChild<Alert>(), Alert::BUTTON_1);
    EXPECT_FALSE(root->findChild<Alert>());
    EXPECT_TRUE(network()->isConnected());
    EXPECT_FALSE(director()->hasEnded());

    handleBackKey();
    press(root->findChild<Alert>(), Alert::BUTTON_2);
    EXPECT_TRUE(director()->hasEnded());
}

// --- Prizes and choices ---

Item* makePrize(int grade) {
    Item* item = Item::create();
    item->setImgNo(7);
    item->setGrade(grade);
    item->setName("prize");
    return item;
}

TEST_F(AlertTest, TheRouletteCanBeClosedOnceItHasStopped) {
    std::vector<RefPtr<Item>> items;
    // The grades run from 1 to 5 and start over: number 4 gets grade 5, number 5 gets grade 1.
    for (int i = 0; i < 30; ++i) items.emplace_back(makePrize(1 + i % 5));
    const auto* popup = show(RoulettePopup::create({.candidates = items, .won = makePrize(3)}));
    const RVKControlButton* button = findButton(popup, Alert::BUTTON_1);
    run(1);
    // After one second the wheel still turns and the button is locked; a tenth of a second later
    // it has stopped and the button is free.
    EXPECT_FALSE(button->isEnabled());
    run(0.1f);
    EXPECT_TRUE(button->isEnabled());
}

// The item shown belongs to the caller, so its picture number and grade must be the same after the
// animation. The children of the panel are counted to see that flashes and coins are cleared away.
TEST_F(AlertTest, TheRewardBoxLeavesItsItemAsItWasAndNoPieces) {
    const RefPtr<Item> item = makePrize(4);
    const auto* popup = show(RewardBoxPopup::create({.message = "!", .item = item, .gold = 1500}));
    const Node* panel = popup->findChild<NinePatch>();
    // The counts are taken on both sides of the two second mark, at 1.9 and at 2.1 seconds, where
    // the last flash gives way to the coins.
    run(1.9f);
    const int before = panel->getChildrenCount();
    run(0.2f);
    EXPECT_EQ(panel->getChildrenCount(), before - 1 + 80);  // the last flash goes, and 80 coins come
    run(3);
    EXPECT_EQ(panel->getChildrenCount(), before - 1);
    EXPECT_EQ(item->getImgNo(), 7);
    EXPECT_EQ(item->getGrade(), 4);
}

TEST_F(AlertTest, AChoiceShowsTheWalletAnewAndTellsWhatWasChosen) {
    const RefPtr<ChoicePopup> choice = ChoicePopup::create({.question = "?",
                                                            .freeLabel = "a",
                                                            .paidLabel = "b",
                                                            .price = 30,
                                                            .onFree = [this] { heard.emplace_back("free"); },
                                                            .onPaid = [this] { heard.emplace_back("paid"); },
                                                            .onClose = [this] { heard.emplace_back("closed"); },
                                                            .asker = root});
    show(choice.get());
    // Being shown is enough for one refresh; the choice made later is not needed for it.
    EXPECT_EQ(root->refreshes, 1);
    run(1);
    press(choice, ChoicePopup::BUTTON_2);
    EXPECT_THAT(heard, ElementsAre("paid", "closed"));
    EXPECT_FALSE(choice->isRunning());
}

TEST_F(AlertTest, OnlyTheAlertThatWasAskedSharesTheCode) {
    // The code is shared from a Village screen here, so the usual root makes room and must not be
    // used from here on.
    root->removeFromParent();
    show(EmptyScreen::create(ScreenRole::Village));
    bool isCodeShown = false;
    // Stands in for the window that shows the code. It refers to a local variable, so it has to be
    // taken out of the shared doors before the test ends.
    doors().shareCode = [&](const ServerMessage&, const std::function<void()>&) {
        isCodeShown = true;
        return Node::create();
    };
    const RefPtr<Alert> other = open({.message = "!", .label1 = "ok"});
    const RefPtr<Alert> alert = open({.message = "!", .label1 = "ok", .picture = Sprite::createEmpty()});
    press(alert, Alert::BUTTON_SHARE_CODE);
    EXPECT_EQ(lastKey(), "getRecommendInfo");
    // Two answers are needed: the first opens the window with the code, the second closes the
    // alert whose button was pressed. The other alert stays.
    answer("getRecommendInfo");
    EXPECT_TRUE(isCodeShown);
    answer("shareCode");
    EXPECT_FALSE(alert->isRunning());
    EXPECT_TRUE(other->isRunning());
    doors().shareCode = nullptr;
}

// --- The button's guard against repeated clicks ---

TEST_F(GameTest, APressRightAfterAClickIsNone) {
    const struct {
        int64_t pause;  // from the click to the next press, in milliseconds
        float hold;
        int clicks;
    } cases[] = {{200, 0, 1}, {250, 2, 1}, {300, 0, 1}, {301, 0, 2}, {5000, 0, 2}, {-3'600'000, 0, 2}};
    for (const auto& [pause, hold, expected] : cases) {
        int clicks = 0;
        RVKControlButton* button = makeButton({.size = {50, 50}, .onClick = [&] { ++clicks; }});
        button->setPosition(100, 100);
        show(button);
        finger().touchBegan(0, {100, 100});
        // The time is read just before the click, so the pause is measured from the click and not
        // from the start of the touch.
        const int64_t now = Clock::getMilliseconds();
        finger().touchEnded(0, {100, 100});
        Clock::setForTest(now + pause);
        finger().touchBegan(0, {100, 100});
        run(hold);
        finger().touchEnded(0, {100, 100});
        EXPECT_EQ(clicks, expected) << pause;
        // Calls from the program pass the guard by, so both are added even right after a press.
        button->click();
        button->click();
        EXPECT_EQ(clicks, expected + 2) << "The program clicks as often as it wants";
        button->removeFromParent();
        step();
    }
}

// The second tap follows at once and would fall under the guard; allowNextClick lifts it, so both
// count.
TEST_F(GameTest, AButtonCanBeMadeReadyForTheNextPress) {
    int clicks = 0;
    RVKControlButton* button = makeButton({.size = {50, 50}, .onClick = [&] { ++clicks; }});
    show(button);
    for (int i = 0; i < 2; ++i) {
        tap(button);
        button->allowNextClick();
    }
    EXPECT_EQ(clicks, 2);
}

}  // namespace
}  // namespace game
