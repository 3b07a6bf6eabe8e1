/*
 * Checks which nodes hear a touch or a key, in what order, and when they stop hearing it. Named
 * listeners write each call to one log, and public switches make them decline a touch, cover their
 * children or change the tree in the middle of a call. Most tests build a small tree, send one
 * finger down, along and up, and compare the whole log, so a call too many fails as well as a
 * missing one. Nodes later in the drawing order are asked first.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "support/EngineTest.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class Listener : public Node {
public:
    static Listener* create(const std::string& name, std::vector<std::string>* log) {
        Listener* listener = make<Listener>();
        listener->_name = name;
        listener->_log = log;
        listener->setTouchEnabled(true);
        listener->setSwallowsTouches(true);
        return listener;
    }

    bool onTouchBegan(Touch*) override {
        note("began");
        if (whenTouched) whenTouched();
        // Declining means that the moves and the end of this touch don't come here either.
        return claims;
    }
    void onTouchMoved(Touch*) override { note("moved"); }
    void onTouchEnded(Touch*) override { note("ended"); }
    void onTouchCancelled(Touch*) override { note("cancelled"); }
    void onKeyReleased(int) override { note("key"); }
    // Asked about the listener's children, not about itself. The default of 1000 lies beyond the
    // points used, so nothing is clipped unless a test says so.
    bool isClippedAway(Vec2 point) const override { return point.x >= clipFrom; }

    bool claims = true;
    float clipFrom = 1000;
    std::function<void()> whenTouched;

private:
    void note(const char* what) { _log->push_back(_name + ' ' + what); }

    std::string _name;
    std::vector<std::string>* _log = nullptr;
};

class TouchTest : public EngineTest {
protected:
    Listener* add(const std::string& name, Node* parent = nullptr, int zOrder = 0) {
        Listener* listener = Listener::create(name, &log);
        (parent ? parent : scene())->addChild(listener, zOrder);
        return listener;
    }

    std::vector<std::string> touch(Vec2 point = {10, 10}) {
        // Starts from an empty log, so the result holds this one touch and nothing from setting up
        // or from earlier touches.
        log.clear();
        finger().touchBegan(0, point);
        finger().touchMoved(0, point + Vec2{1, 0});
        finger().touchEnded(0, point);
        return log;
    }

    std::vector<std::string> log;
};

TEST_F(TouchTest, TheFrontMostIsAskedFirstAndAClaimThatSwallowsStopsTheRest) {
    Listener* back = add("back");
    Listener* front = add("front");
    // A negative z puts a child behind its own parent, so from front to back the order is above
    // front, front, below front, back, lower z.
    Listener* below = add("below front", front, -1);
    Listener* above = add("above front", front);
    add("lower z", nullptr, -5);
    EXPECT_THAT(touch(), ElementsAre("above front began", "above front moved", "above front ended"));

    // The first declines, the second claims but lets the touch pass, the third is switched off and
    // the next claims and swallows. So two nodes follow the touch and lower z isn't asked.
    above->claims = false;
    front->setSwallowsTouches(false);
    below->setTouchEnabled(false);
    EXPECT_THAT(touch(), ElementsAre("above front began", "front began", "back began", "front moved", "back moved",
                                     "front ended", "back ended"));

    front->setSwallowsTouches(true);
    // In this mode a claim doesn't stop the touch, even with swallowing switched on, so it gets
    // down to lower z.
    front->setTouchMode(TouchMode::AllAtOnce);
    back->claims = false;
    above->setTouchEnabled(false);
    EXPECT_THAT(touch(), ElementsAre("front began", "back began", "lower z began", "front moved", "lower z moved",
                                     "front ended", "lower z ended"));
}

TEST_F(TouchTest, NothingHiddenOrClippedAwayIsTouched) {
    Listener* window = add("window");
    window->claims = false;
    Listener* inner = add("inner", window);
    window->clipFrom = 100;
    // The point lies beyond clipFrom: the window itself is still asked, but the child inside it
    // isn't.
    EXPECT_THAT(touch({150, 0}), ElementsAre("window began"));
    window->setVisible(false);
    EXPECT_THAT(touch(), IsEmpty());
    window->setVisible(true);

    // The listener in front hides the one behind just now.
    Listener* front = add("front");
    front->claims = false;
    // Whether a node is visible is looked up when its turn comes, not when the finger comes down,
    // so inner is left out although it was visible at first.
    front->whenTouched = [&] { inner->setVisible(false); };
    EXPECT_THAT(touch(), ElementsAre("front began", "window began"));
}

TEST_F(TouchTest, ARemovedNodeGetsNoFurtherCall) {
    Listener* first = add("first");
    Listener* second = add("second");
    second->setSwallowsTouches(false);
    // It returns a claim after having removed itself, and that claim must count for nothing.
    second->whenTouched = [&] { second->removeFromParent(); };
    EXPECT_THAT(touch(), ElementsAre("second began", "first began", "first moved", "first ended"));

    // Not even when it is back before the touch ends.
    const RefPtr<Node> kept = first;
    log.clear();
    finger().touchBegan(0, {1, 1});
    // Leaving the stage ends the claim for good. The node is back before the next move, yet hears
    // neither that nor a cancel.
    first->removeFromParent(false);
    scene()->addChild(first);
    finger().touchMoved(0, {2, 2});
    finger().touchEnded(0, {2, 2});
    EXPECT_THAT(log, ElementsAre("first began"));
}

TEST_F(TouchTest, WhatHangsOnTheNotificationNodeIsTouchedFirstOnceItHasEntered) {
    add("scene");
    Node* above = Node::create();
    director()->setNotificationNode(above);
    Listener* banner = add("banner", above);
    EXPECT_THAT(touch(), ElementsAre("scene began", "scene moved", "scene ended"));
    // Having entered, it comes before everything in the scene. A child added to it later enters by
    // itself and needs no such call.
    banner->onEnter();
    EXPECT_THAT(touch(), ElementsAre("banner began", "banner moved", "banner ended"));
    add("later child", banner);
    EXPECT_THAT(touch(), ElementsAre("later child began", "later child moved", "later child ended"));
    banner->removeFromParent();
    EXPECT_THAT(touch(), ElementsAre("scene began", "scene moved", "scene ended"));
}

TEST_F(TouchTest, FurtherFingers) {
    struct Case {
        TouchMode mode;
        std::vector<std::string> heard;
    };
    Listener* back = add("back");
    Listener* front = add("front");
    // The second finger makes the difference. One by one, front keeps to the first finger but
    // still swallows the second. With each finger, it claims both and swallows both. All at once,
    // the first finger passes on to back, which then holds it and so hears nothing of the second.
    const Case cases[] = {
        {TouchMode::OneByOne, {"front began", "front ended"}},  // and still covers the one behind
        {TouchMode::EachFinger, {"front began", "front began", "front ended", "front ended"}},
        {TouchMode::AllAtOnce,
         {"front began", "back began", "front began", "front ended", "front ended", "back ended"}},
    };
    for (const Case& c : cases) {
        log.clear();
        front->setTouchMode(c.mode);
        finger().touchBegan(1, {1, 1});
        finger().touchBegan(2, {2, 2});
        finger().touchEnded(2, {2, 2});
        finger().touchEnded(1, {1, 1});
        EXPECT_EQ(log, c.heard);
    }
    back->removeFromParent();
}

TEST_F(TouchTest, AListHearsWhatItsRowsSwallowAndMayTakeItOver) {
    Listener* list = add("list");
    // Sharing lets the list hear a touch that a row inside it has claimed and swallowed, which a
    // list needs if it is to turn the touch into a scroll.
    list->setSharesTouches(true);
    Listener* row = add("row", list);
    Touch* current = nullptr;
    list->whenTouched = [&] { log.emplace_back(finger().isHeldBelow(current, list) ? "held" : "free"); };
    add("popup")->setVisible(false);

    log.clear();
    finger().touchBegan(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("row began", "list began", "free"));
    row->removeFromParent();
    finger().touchEnded(0, {1, 1});
}

TEST_F(TouchTest, SwitchingOffCancels) {
    Listener* listener = add("listener");
    log.clear();
    finger().touchBegan(0, {1, 1});
    // The cancel comes at once, and the lifted finger is no longer reported.
    listener->setTouchEnabled(false);
    finger().touchEnded(0, {1, 1});
    EXPECT_THAT(log, ElementsAre("listener began", "listener cancelled"));
}

TEST_F(TouchTest, KeysReachAllWhoListenFrontMostFirst) {
    add("deaf");
    add("back")->setKeyEnabled(true);
    Node* above = Node::create();
    director()->setNotificationNode(above);
    Listener* window = add("window", above);
    window->setKeyEnabled(true);
    pressBackKey();
    EXPECT_THAT(log, ElementsAre("back key"));
    log.clear();
    // Keys, unlike touches, aren't claimed: after the window has heard one, back hears it too.
    window->onEnter();
    pressBackKey();
    EXPECT_THAT(log, ElementsAre("window key", "back key"));
    EXPECT_THAT(touch(), ElementsAre("window began", "window moved", "window ended"));
}

}  // namespace
}  // namespace engine
