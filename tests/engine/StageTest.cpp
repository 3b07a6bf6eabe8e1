/*
 * Checks how nodes are placed, ordered, entered, left and freed, and how scenes and screen sizes
 * change. Most tests hang nodes on the running scene, change the tree, run a frame with step() and
 * compare a log or numbers. The log is filled by nodes that write down their own entering, leaving
 * and destruction, so the order of its entries is what is being tested. Removed nodes and replaced
 * scenes are freed during a frame, which is why a test steps before it expects them gone.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/action/Action.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

using ::testing::ElementsAre;

// Writes down what happens to it.
class Witness : public Node {
public:
    static Witness* create(const std::string& name, std::vector<std::string>* log) {
        Witness* witness = make<Witness>();
        witness->_name = name;
        witness->_log = log;
        return witness;
    }
    ~Witness() override {
        // The log is set only after construction, so it may still be null here.
        if (_log) _log->push_back(_name + " gone");
    }

    void onEnter() override {
        // Written before the base class passes the call on to the children, while onExit writes
        // after it. So a parent's entry comes before its children's on entering and after them on
        // leaving.
        _log->push_back(_name + " enters");
        Node::onEnter();
        if (whenEntered) whenEntered();
    }
    void onExit() override {
        Node::onExit();
        _log->push_back(_name + " leaves");
        if (whenLeft) whenLeft();
    }

    std::function<void()> whenEntered;
    std::function<void()> whenLeft;

private:
    std::string _name;
    std::vector<std::string>* _log = nullptr;
};

class StageTest : public EngineTest {
protected:
    Witness* witness(const std::string& name) { return Witness::create(name, &log); }

    std::vector<int> tagsOfChildren() const {
        std::vector<int> tags;
        for (const auto& child : scene()->getChildren()) tags.push_back(child->getTag());
        return tags;
    }

    std::vector<std::string> log;
};

TEST_F(StageTest, NodesArePlacedByTheirCornerAndTurnAboutTheirCentre) {
    Node* node = Node::create();
    node->setContentSize({40, 20});
    node->setPosition(100, 100);
    EXPECT_EQ(node->getBoundingBox(), Rect(100, 100, 40, 20));
    node->setScale(2);
    // The centre at (120, 110) stays put while the size doubles to 80 by 40, so the corner moves
    // to (80, 90).
    EXPECT_EQ(node->getBoundingBox(), Rect(80, 90, 80, 40));
    node->setScale(1);
    node->setRotation(90);
    const Vec2 turned = node->convertToStageSpace({0, 0});  // clockwise: the lower left goes to the upper left
    EXPECT_NEAR(turned.x, 110, 0.001f);
    EXPECT_NEAR(turned.y, 130, 0.001f);
    node->setRotation(0);
    node->setFlip(60);
    // A flip turns the node about its upright axis: the cosine of 60 degrees leaves half of the
    // 40.
    EXPECT_NEAR(node->getBoundingBox().size.width, 20, 0.001f);
    node->setFlip(0);
    node->setAnchorPoint({1, 0});
    node->setScale(0.5f);
    // With an anchor set, the position is that of the anchor. The lower right corner stays at
    // (100, 100), so a width of 20 begins at 80.
    EXPECT_EQ(node->getBoundingBox(), Rect(80, 100, 20, 10));
}

TEST_F(StageTest, PointsPassThroughAllParents) {
    Node* outer = Node::create();
    Node* inner = Node::create();
    outer->addChild(inner);
    outer->setContentSize({100, 100});
    outer->setPosition(50, 0);
    outer->setScale(2);
    inner->setPosition(10, 10);
    inner->setContentSize({5, 5});
    // Scaling by 2 about its centre (100, 50) moves the outer node's corner to (0, -50). The inner
    // one at (10, 10) is then at 0 + 20 and -50 + 20, and its 5 points of size cover 10 on the
    // stage.
    EXPECT_EQ(inner->convertToStageSpace({0, 0}), (Vec2{20, -30}));
    EXPECT_EQ(inner->convertToNodeSpace({22, -28}), (Vec2{1, 1}));
    EXPECT_TRUE(inner->containsStagePoint({29, -21}));
    EXPECT_FALSE(inner->containsStagePoint({31, -21}));
    outer->setScaleX(0);
    EXPECT_FALSE(inner->containsStagePoint({100, 0})) << "nothing is left to touch";
}

TEST_F(StageTest, ChildrenStandInOrderOfZThenOfAdding) {
    Node* nodes[5];
    const int zOrders[] = {0, 5, 0, -1, 5};
    for (int i = 0; i < 5; ++i) scene()->addChild(nodes[i] = Node::create(), zOrders[i], i);
    EXPECT_THAT(tagsOfChildren(), ElementsAre(3, 0, 2, 1, 4));
    // A changed z counts as a new arrival: node 1 goes behind none of its equals but after node 2,
    // although it was added earlier.
    nodes[1]->setZOrder(0);
    nodes[3]->setZOrder(9);
    EXPECT_THAT(tagsOfChildren(), ElementsAre(0, 2, 1, 4, 3));
    nodes[4]->setZOrder(-3);
    EXPECT_THAT(tagsOfChildren(), ElementsAre(4, 0, 2, 1, 3));
    // Neither a null child nor a node added to itself changes the tree.
    scene()->addChild(nullptr);
    nodes[0]->addChild(nodes[0]);
    EXPECT_EQ(scene()->getChildrenCount(), 5);
}

TEST_F(StageTest, ChildrenEnterAndLeaveWithTheirParent) {
    Witness* parent = witness("parent");
    parent->addChild(witness("child"));
    // By now the parent is running, so a child added here enters at once.
    parent->whenEntered = [&] { parent->addChild(witness("late child")); };
    scene()->addChild(parent);
    EXPECT_THAT(log, ElementsAre("parent enters", "child enters", "late child enters"));
    log.clear();
    parent->removeFromParent();
    EXPECT_THAT(log, ElementsAre("child leaves", "late child leaves", "parent leaves"));
    EXPECT_EQ(parent->getParent(), nullptr) << "it lives until the end of the frame";
    log.clear();
    step();
    // The parent's own destructor body runs before the base class lets go of the children, so it
    // is the first to go.
    EXPECT_THAT(log, ElementsAre("parent gone", "child gone", "late child gone"));
}

TEST_F(StageTest, TheListOfChildrenMayChangeWhileItIsWalked) {
    for (int i = 0; i < 4; ++i) scene()->addChild(Node::create(), 0, i);
    std::vector<int> walked;
    // The walk keeps to the list as it was at the start: the nodes added on the way, with tag 9,
    // aren't visited.
    for (const auto& child : scene()->getChildren()) {
        walked.push_back(child->getTag());
        child->removeFromParent();
        scene()->addChild(Node::create(), 0, 9);
    }
    EXPECT_THAT(walked, ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(tagsOfChildren(), ElementsAre(9, 9, 9, 9));

    // The same from the handlers that the engine calls in its own walks.
    Witness* first = witness("first");
    Witness* second = witness("second");
    // Whichever leaves first removes the other one while removeAllChildren is still at work. Both
    // must go, and each be freed just once.
    first->whenLeft = [&] { second->removeFromParent(); };
    second->whenLeft = [&] { first->removeFromParent(); };
    scene()->addChild(first);
    scene()->addChild(second);
    scene()->removeAllChildren();
    EXPECT_EQ(scene()->getChildrenCount(), 0);
    step();
    EXPECT_EQ(std::count(log.begin(), log.end(), "first gone"), 1);
}

TEST_F(StageTest, TimersAndActionsWaitOffTheStageAndEndWithCleanup) {
    const RefPtr<Node> node = Node::create();
    int ticks = 0;
    // An interval of 0 means a tick in every frame, so the ticks count the frames in which the
    // node was running.
    node->schedule("tick", 0, [&](float) { ++ticks; });
    node->runAction(action::moveBy(1, {60, 0}));
    step();
    EXPECT_EQ(ticks, 0);
    scene()->addChild(node);
    step();
    EXPECT_EQ(ticks, 1);
    // Without cleanup the timer and the action are merely paused. After two running frames the
    // action has moved 2 of its 60 points, with the pause left out.
    node->removeFromParent(false);
    step();
    EXPECT_EQ(ticks, 1);
    scene()->addChild(node);
    step();
    EXPECT_EQ(ticks, 2);
    EXPECT_NEAR(node->getPositionX(), 2, 0.001f);
    // This removal does clean up, so coming back to the scene doesn't revive them.
    node->removeFromParent();
    scene()->addChild(node);
    step();
    EXPECT_EQ(ticks, 2);
    EXPECT_EQ(node->getRunningActionsCount(), 0);
}

TEST_F(StageTest, TheOldSceneLeavesBeforeTheNewOneEntersAtTheFrameBoundary) {
    scene()->addChild(witness("old"));
    Scene* next = Scene::create();
    next->addChild(witness("new"));
    log.clear();
    Scene* old = scene();
    // Only noted here; the change happens in the next step, so code still running in the old scene
    // isn't cut off.
    director()->replaceScene(next);
    EXPECT_EQ(scene(), old);
    EXPECT_TRUE(log.empty());
    step();
    EXPECT_EQ(scene(), next);
    EXPECT_THAT(log, ElementsAre("old leaves", "new enters", "old gone"));
}

TEST_F(StageTest, TheProgramEntersWhatHangsOnTheNotificationNode) {
    Node* above = Node::create();
    director()->setNotificationNode(above);
    Witness* window = witness("window");
    int ticks = 0;
    window->schedule("tick", 0, [&](float) { ++ticks; });
    above->addChild(window);
    step();
    EXPECT_TRUE(log.empty());
    EXPECT_EQ(ticks, 0);

    // The notification node doesn't run what hangs on it, so the window is entered by hand. From
    // then on its children enter along with it and its timers tick.
    window->onEnter();
    window->addChild(witness("row"));
    step();
    EXPECT_THAT(log, ElementsAre("window enters", "row enters"));
    EXPECT_EQ(ticks, 1);

    showScene(Scene::create());
    EXPECT_TRUE(window->isRunning());

    Witness* before = witness("banner");
    // Entering before being added works as well, and the removal must then report leaving once.
    before->onEnter();
    above->addChild(before);
    log.clear();
    before->removeFromParent();
    EXPECT_THAT(log, ElementsAre("banner leaves"));

    log.clear();
    director()->setNotificationNode(nullptr);
    EXPECT_FALSE(window->isRunning());
}

TEST_F(StageTest, TheScreenIsFilledAndTheOverflowCut) {
    director()->setScreenSize({1920, 1080});
    // The larger of the two ratios to 480 by 320 is taken: 1920 / 480 = 4 beats 1080 / 320 =
    // 3.375. So 1080 / 4 = 270 of the height is seen, with 25 cut off below and above.
    EXPECT_EQ(director()->getVisibleSize(), (Size{480, 270}));
    EXPECT_EQ(director()->getVisibleOrigin(), (Vec2{0, 25}));
    director()->setScreenSize({1280, 960});
    EXPECT_NEAR(director()->getVisibleSize().width, 426.67f, 0.01f);
    EXPECT_NEAR(director()->getVisibleOrigin().x, 26.67f, 0.01f);
    director()->setScreenSize({960, 640});
}

}  // namespace
}  // namespace engine
