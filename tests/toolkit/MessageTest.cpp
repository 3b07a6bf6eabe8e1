/*
 * Checks short messages and the loading layer by reading the labels found under one plain screen.
 * SetUp shows that screen as root; a test then calls the free show functions, lets time pass with
 * run and compares texts, places or visibility. labels() walks the tree afresh, so its pointers
 * hold good just until a message leaves.
 */
#include <gmock/gmock.h>

#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/text/Label.h"
#include "support/game/GameTest.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

using testing::ElementsAre;

class MessageTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        root = show(make<PlainScreen>());
    }

    struct PlainScreen : Screen {};

    // All texts on the screen, in the order in which they came.
    std::vector<Label*> labels() const {
        std::vector<Label*> found;
        // A std::function, since the lambda must name itself to recurse. A node is visited before
        // its children, so the result follows the tree: a warning shown after an error can still
        // be listed before it.
        const std::function<void(Node*)> visit = [&](Node* node) {
            if (auto* label = dynamic_cast<Label*>(node)) found.push_back(label);
            for (const auto& child : node->getChildren()) visit(child);
        };
        visit(root);
        return found;
    }
    std::vector<std::string> texts() const {
        std::vector<std::string> found;
        for (const Label* label : labels()) found.push_back(label->getText());
        return found;
    }

    Screen* root = nullptr;
};

TEST_F(MessageTest, StacksShortMessages) {
    // The newest line stands at half the screen's height and the older ones move up: "two" by one
    // line, "one" by two.
    for (const char* text : {"one", "two", "three"}) showError(text);
    const auto lines = labels();
    ASSERT_EQ(lines.size(), 3u);
    const float height = lines[0]->getHeight() + 10;  // with the plate's edges
    EXPECT_NEAR(lines[2]->getPositionY(), root->getHeight() / 2, 0.01f);
    EXPECT_NEAR(lines[1]->getPositionY(), root->getHeight() / 2 + height, 0.01f);
    EXPECT_NEAR(lines[0]->getPositionY(), root->getHeight() / 2 + 2 * height, 0.01f);
    // The two runs bracket the lifetime: still there after 2.9 seconds, gone after 3.1.
    run(2.9f);
    EXPECT_EQ(labels().size(), 3u);
    run(0.2f);
    EXPECT_TRUE(labels().empty());

    for (int i = 0; i < 1000; ++i) showError("flood");
    EXPECT_LT(labels().size(), 50u) << "those above the screen are gone";

    // Nothing is expected of these calls but that they return when there is no screen to write on.
    screens().clear();
    showError("no screen");
    showBelow({}, "a", "no screen");
}

TEST_F(MessageTest, ARefusalLeavesWithItsPopup) {
    Screen* popup = make<PlainScreen>();
    root->addChild(popup);
    showError("too expensive");
    run(0.1f);
    EXPECT_THAT(texts(), ElementsAre("too expensive"));
    popup->removeFromParent();
    run(0.1f);
    EXPECT_THAT(texts(), ElementsAre());
    showError("too late");
    run(1);
    EXPECT_THAT(texts(), ElementsAre("too late"));
}

TEST_F(MessageTest, KeepsTheNewestWarningsBelowTheBattlesClock) {
    constexpr float CLOCK = 38;  // with the handle of the menu
    // The third warning drives out the first. Each has two labels, the name and the text with a
    // space before it, so indices 0 and 2 are the names of the older and the newer warning, and
    // their parents the plates.
    for (const char* text : {"one", "two", "three"}) showAbove({}, "Boar", text);
    EXPECT_THAT(texts(), ElementsAre("Boar", " two", "Boar", " three"));
    const Node* older = labels()[0]->getParent();
    const Node* newest = labels()[2]->getParent();
    EXPECT_GE(older->getPositionY(), newest->getPositionY() + newest->getHeight());
    EXPECT_LE(older->getPositionY() + older->getHeight(), root->getHeight() - CLOCK);

    const float before = newest->getPositionY();
    // Room taken above moves the plates down by just that much, and later warnings start from the
    // shifted place.
    setRoomAbove(43);
    EXPECT_EQ(newest->getPositionY(), before - 43);
    showAbove({}, "Boar", "four");
    EXPECT_EQ(labels()[2]->getParent()->getPositionY(), before - 43);
    showError("voted already");
    const Node* error = labels().back();
    EXPECT_LT(error->getPositionY() + error->getHeight(), before - 43) << "it covers no warning";
    setRoomAbove(0);
    EXPECT_EQ(labels()[2]->getParent()->getPositionY(), before);
    setRoomAbove(std::nullopt);
    showAbove({}, "Boar", "five");
    EXPECT_FALSE(labels()[2]->getParent()->isVisible()) << "the battle's menu is open";
    setRoomAbove(0);
    EXPECT_TRUE(labels()[2]->getParent()->isVisible());
}

TEST_F(MessageTest, WarningsLeaveOneErrorOfThoseThatCameBefore) {
    for (const char* text : {"one", "two"}) showError(text);
    showAbove({}, "Boar", "bites");
    EXPECT_THAT(texts(), ElementsAre("Boar", " bites", "two"));
    setRoomAbove(43);
    showAbove({}, "Boar", "roars");
    EXPECT_THAT(texts(), ElementsAre("Boar", " bites", "Boar", " roars"));
    setRoomAbove(0);
}

TEST_F(MessageTest, SomeStayAsLongAsTheyAreTrue) {
    bool isSo = true;
    // The second question replaces the first. The lambda refers to the local isSo, so these
    // messages must be gone before the test returns.
    for (const char* question : {"who?", "where?"}) askBelow({}, "Fire", question, [&] { return isSo; });
    EXPECT_THAT(texts(), ElementsAre("Fire", " where?"));
    const float foot = labels()[0]->getParent()->getPositionY();
    showBelow({}, "no", "mana");
    EXPECT_GT(labels()[2]->getParent()->getPositionY(), foot);
    showAbove({}, "Boar", "bites", [&] { return isSo; });
    // Ten seconds outlast "no mana", which has no condition; the other two stay while theirs
    // holds.
    run(10);
    EXPECT_THAT(texts(), ElementsAre("Fire", " where?", "Boar", " bites"));
    isSo = false;
    run(0.1f);
    EXPECT_THAT(texts(), ElementsAre("Boar", " bites"));
    run(0.3f);
    EXPECT_TRUE(labels().empty());

    // The condition is false from the start, yet the warning stays for 0.9 seconds and leaves by
    // 1.3.
    showAbove({}, "Boar", "bites at once", [&] { return isSo; });
    run(0.9f);
    EXPECT_FALSE(labels().empty()) << "it can be read";
    run(0.4f);
    EXPECT_TRUE(labels().empty());
}

TEST_F(MessageTest, ColoursAMarkedPart) {
    // A % with a digit opens the coloured part and the next % closes it, so "b" becomes a label of
    // its own at index 2. The colour passed in goes to the name.
    showBelow({1, 2, 3}, "name", "a%1b%c");
    EXPECT_THAT(texts(), ElementsAre("name", " a", "b", "c"));
    EXPECT_EQ(labels()[0]->getColor(), (Color3B{1, 2, 3}));
    EXPECT_EQ(labels()[2]->getColor(), (Color3B{55, 156, 248}));
    run(3.1f);
    // None of these counts as a mark: the text stays in one label, percent signs included.
    for (const char* plain : {"50%", "%1a%", "a%%", "a"}) {
        showAbove({}, "n", plain);
        EXPECT_THAT(texts(), ElementsAre("n", std::string(" ") + plain));
        run(3.1f);
    }
}

TEST_F(MessageTest, BlocksTheScreenUntilTheOwnerRemovesIt) {
    int calls = 0;
    const auto add = [&](float seconds) { return LoadingLayer::show(root, "wait", seconds, [&] { ++calls; }); };
    // Even with 0 seconds the callback takes longer than 0.9. It comes once and leaves the layer
    // in place.
    LoadingLayer* overlay = add(0);
    run(0.9f);
    EXPECT_EQ(calls, 0);
    run(5);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(overlay->isRunning());
    overlay->removeFromParent();

    overlay = add(2);
    run(1);
    overlay->removeFromParent();
    run(5);
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace game
