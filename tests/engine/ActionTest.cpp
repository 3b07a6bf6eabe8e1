/*
 * Runs actions on nodes of a live scene and checks the node's properties, the order in which calls
 * fire and how many actions are still running. The fixture puts a new node on the stage for each
 * test, and note() builds actions that write their name into calls, so an order of events can be
 * compared as a list. Tests move time by calling step or run, and the expected values follow from
 * plain arithmetic on the lengths of the actions. Several tests let a call change or restart the
 * very node that is running it.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/action/Action.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

using namespace action;
using ::testing::ElementsAre;

class ActionTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        node = Node::create();
        scene()->addChild(node);
    }

    // The name is copied into the callback because the parameter is only a reference, and the call
    // may run long after the caller's string is gone.
    Action* note(const std::string& name) {
        return call([this, name] { calls.push_back(name); });
    }

    static void expectNear(Vec2 actual, Vec2 expected) {
        EXPECT_NEAR(actual.x, expected.x, 0.01f);
        EXPECT_NEAR(actual.y, expected.y, 0.01f);
    }

    // A plain pointer, valid while the scene holds the node. A test that takes the node off the
    // stage must first hold it with a RefPtr.
    Node* node = nullptr;
    std::vector<std::string> calls;
};

TEST_F(ActionTest, CallsOfParallelBranchesRunInOrderOfTheirDueTimes) {
    Node* other = Node::create();
    scene()->addChild(other);
    node->runAction(together({
        sequence({delay(0.30f), note("30"), delay(0.35f), note("65"), delay(0), note("65 next")}),
        sequence({delay(0.10f), note("10"), repeat(sequence({delay(0.15f), note("each 15")}), 3)}),
    }));
    other->runAction(sequence({delay(0.60f), note("60 of another")}));
    other->runAction(sequence({delay(0.05f), note("05 of another")}));
    // One step covers all due times, so the calls have to be sorted by time across branches and
    // nodes. The repeated part is due at 0.10 + 0.15 = 0.25, then at 0.40 and 0.55, which puts
    // "30" after its first round and "60 of another" after its last.
    step(1);
    EXPECT_THAT(calls, ElementsAre("05 of another", "10", "each 15", "30", "each 15", "each 15", "60 of another", "65",
                                   "65 next"));
    EXPECT_EQ(node->getRunningActionsCount(), 0);
}

TEST_F(ActionTest, TimeBeyondAnEndBelongsToWhatFollows) {
    node->runAction(sequence({moveBy(0.25f, {100, 0}), delay(0.25f), moveBy(1, {0, 100})}));
    step(0.2f);
    expectNear(node->getPosition(), {80, 0});
    // The total is now 1.0 s: the first move ended at 0.25 and the delay at 0.5, which leaves 0.5
    // s for the second move and so 50 of its 100 units. Had the step been cut at each end, the
    // node would lag behind.
    step(0.8f);
    expectNear(node->getPosition(), {100, 50});
    step(0.5f);
    EXPECT_EQ(node->getPosition(), (Vec2{100, 100}));
    EXPECT_EQ(node->getRunningActionsCount(), 0);
}

TEST_F(ActionTest, ZeroLengthActionsEndInTheFrameInWhichTheyAreReached) {
    node->runAction(sequence({hide(), moveTo(0, {5, 5}), note("a"), scaleTo(0, 2), place({7, 7}), note("b")}));
    step(0);
    EXPECT_THAT(calls, ElementsAre("a", "b"));
    EXPECT_FALSE(node->isVisible());
    EXPECT_EQ(node->getPosition(), (Vec2{7, 7}));
    EXPECT_EQ(node->getScale(), 2);

    // An endless round without a length must not hang the frame.
    node->runAction(repeatForever(note("round")));
    step();
    step();
    // "a" and "b" are already in the list, so this allows one to four rounds over two frames: the
    // repeat makes progress but is bounded.
    EXPECT_GE(calls.size(), 3u);
    EXPECT_LE(calls.size(), 6u);
}

// The stop comes at 0.1 s within a step of a whole second. The rest of its own sequence, the
// parallel branch due at 0.2 and the separate action due at 0.15 must all stay silent, although
// the same step would have reached them.
TEST_F(ActionTest, ACallMayStopEverythingOfItsNode) {
    node->runAction(together({
        sequence({delay(0.2f), note("never")}),
        sequence({delay(0.1f), call([this] { node->stopAllActions(); }), note("never")}),
    }));
    node->runAction(sequence({delay(0.15f), note("never")}));
    step(1);
    EXPECT_TRUE(calls.empty());
    EXPECT_EQ(node->getRunningActionsCount(), 0);
}

TEST_F(ActionTest, ANodeMayLeaveOrStartAnewFromItsCall) {
    // Keeps the node alive once removeSelf has taken it from the scene, so that it can be examined
    // and added again.
    const RefPtr<Node> kept = node;
    node->runAction(sequence({removeSelf(), note("never")}));
    step();
    EXPECT_EQ(kept->getParent(), nullptr);
    EXPECT_TRUE(calls.empty());

    scene()->addChild(kept);
    std::function<void()> again = [&] {
        calls.emplace_back("again");
        kept->runAction(sequence({delay(0), call(again)}));
    };
    again();
    // One direct call and one for each of three steps make four, so a zero delay does not let the
    // rounds chase each other within a single step.
    for (int i = 0; i < 3; ++i) step();
    EXPECT_EQ(calls.size(), 4u);
    // The pending action refers to again, a local variable, so it has to be stopped before this
    // function returns.
    kept->stopAllActions();
}

// As walkers do: a step that lost the rest of its frame would halt them at each cell.
TEST_F(ActionTest, StepsThatStartEachOtherMakeOneEvenWay) {
    // 34 units in 0.34 s are 100 units per second. Frame 21 falls at 0.35 s, 0.01 s after the
    // first move ended. That rest must go to the move started by the call, giving 35 and not 34.
    const std::function<void()> go = [&] { node->runAction(sequence({moveBy(0.34f, {34, 0}), call(go)})); };
    go();
    for (int i = 1; i <= 100; ++i) {
        step(1.0f / 60);
        EXPECT_NEAR(node->getPositionX(), static_cast<float>(i) * 100 / 60, 0.05f);
    }
    node->stopAllActions();
}

TEST_F(ActionTest, WaitsUntilTheNodeEntersAndStartsFromThere) {
    const RefPtr<Node> later = Node::create();
    later->runAction(moveBy(1, {60, 0}), 7);
    run(0.5f);
    // Nothing has moved yet, so the move starts from x = 10 once the node enters. Half of its 60
    // units then gives 40.
    later->setPosition(10, 0);
    scene()->addChild(later);
    run(0.5f);
    expectNear(later->getPosition(), {40, 0});
    // With false the node keeps its actions: the half-finished move is still found by its tag 7
    // but stands still off the stage.
    scene()->removeChild(later, false);
    run(0.5f);
    expectNear(later->getPosition(), {40, 0});
    EXPECT_NE(later->findAction(7), nullptr);
    scene()->addChild(later);
    later->stopActionByTag(7);
    run(0.5f);
    expectNear(later->getPosition(), {40, 0});
}

TEST_F(ActionTest, TimedActionsAtHalfTimeAndAtTheirEnd) {
    struct Case {
        const char* name;
        RefPtr<Action> action;
        std::function<Vec2(Node*)> read;
        Vec2 half;
        Vec2 end;
    };
    const auto position = [](Node* n) { return n->getPosition(); };
    const auto scale = [](Node* n) { return Vec2{n->getScaleX(), n->getScaleY()}; };
    // Each reader packs two numbers into a Vec2, so one comparison serves all cases.
    const auto rotation = [](Node* n) { return Vec2{n->getRotation(), n->getFlip()}; };
    const auto opacity = [](Node* n) {
        return Vec2{static_cast<float>(n->getOpacity()), n->isVisible() ? 1.0f : 0.0f};
    };
    const auto color = [](Node* n) {
        return Vec2{static_cast<float>(n->getColor().r), static_cast<float>(n->getColor().b)};
    };
    // Some halves worked out: rotateTo goes from 0 to 340 by way of -10, read as 350. The curve
    // gives x = 0.375 * 40 + 0.125 * 40 = 20 and y = 2 * 0.375 * 40 = 30. Ease in with 3 gives
    // 0.5^3 = 0.125, ease out with 0.5 gives 0.5^2 = 0.25. The eased sequence stands at 0.25 of
    // its length, just where its first move ends.
    const Case cases[] = {
        {"moveTo", moveTo(1, {20, 40}), position, {10, 20}, {20, 40}},
        {"jumpBy", jumpBy(1, {20, 0}, 30, 1), position, {10, 30}, {20, 0}},
        {"curveTo", curveTo(1, {0, 40}, {40, 40}, {40, 0}), position, {20, 30}, {40, 0}},
        {"scaleTo", scaleTo(1, 3, 0), scale, {2, 0.5f}, {3, 0}},
        {"rotateTo, the shorter way", rotateTo(1, 340), rotation, {350, 0}, {340, 0}},
        {"rotateBy", rotateBy(1, 720), rotation, {360, 0}, {720, 0}},
        {"flip", flip(1, 90, 180), rotation, {0, 180}, {0, 270}},
        {"fadeIn", fadeIn(1), opacity, {128, 1}, {255, 1}},
        {"fadeOut", fadeOut(1), opacity, {128, 1}, {0, 1}},
        {"blink", blink(1, 3), opacity, {255, 0}, {255, 1}},
        {"tintTo", tintTo(1, {55, 0, 0}), color, {155, 128}, {55, 0}},
        {"ease in", ease(Ease::In, moveTo(1, {100, 0}), 3), position, {12.5f, 0}, {100, 0}},
        {"ease out", ease(Ease::Out, moveTo(1, {100, 0}), 0.5f), position, {25, 0}, {100, 0}},
        {"ease back out", ease(Ease::BackOut, moveTo(1, {100, 0})), position, {108.77f, 0}, {100, 0}},
        {"eased sequence",
         ease(Ease::In, sequence({moveBy(0.25f, {100, 0}), moveBy(0.75f, {0, 75})})),
         position,
         {100, 0},
         {100, 75}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // The copy must do the same as the original.
        for (const RefPtr<Action>& action : {c.action, RefPtr<Action>(c.action->clone())}) {
            // A new node for each run, so that the copy starts from the same untouched state as
            // the original.
            Node* fresh = Node::create();
            scene()->addChild(fresh);
            fresh->runAction(action);
            step(0.5f);
            expectNear(c.read(fresh), c.half);
            step(0.5f);
            expectNear(c.read(fresh), c.end);
            EXPECT_EQ(fresh->getRunningActionsCount(), 0);
        }
    }
}

TEST_F(ActionTest, ASecondBlinkDoesNotKeepWhatTheFirstHasHidden) {
    node->runAction(blink(1, 3));
    step(0.1f);
    // The second blink must start while the node is hidden, or the test would prove nothing.
    ASSERT_FALSE(node->isVisible());
    node->runAction(blink(1, 3));
    run(1.5f);
    EXPECT_TRUE(node->isVisible());
}

TEST_F(ActionTest, RelativeMovesAddUpAndReverse) {
    Action* way = sequence({moveBy(0.5f, {30, 0}), jumpBy(0.5f, {0, 50}, 10, 2)});
    // Taken before the way runs. It undoes only its own 30 and 50, so the 100 of the parallel move
    // remains at the end.
    const RefPtr<Action> back = way->reverse();
    node->runAction(way);
    node->runAction(moveBy(1, {0, 100}));
    run(1);
    expectNear(node->getPosition(), {30, 150});
    node->runAction(back);
    run(1);
    expectNear(node->getPosition(), {0, 100});
    EXPECT_EQ(place({0, 0})->reverse(), nullptr);
}

TEST_F(ActionTest, EasesStartAtTheBeginningAndEndAtTheEnd) {
    for (int i = 0; i <= static_cast<int>(Ease::ElasticInOut); ++i) {
        // Starts outside the curve, so a tween that never reports shows up as a jump of 1.
        float value = -1;
        float previous = 0;
        float largestJump = 0;
        node->runAction(ease(static_cast<Ease>(i), tween(1, 0, 1, [&](float v) { value = v; })));
        for (int frame = 0; frame < 100; ++frame) {
            step(0.01f);
            largestJump = std::max(largestJump, std::abs(value - previous));
            previous = value;
        }
        EXPECT_EQ(value, 1) << i;
        EXPECT_LT(largestJump, 0.2f) << "curve " << i << " has a gap";
    }
}

TEST_F(ActionTest, LongEasedSequencesReachTheirLastCall) {
    std::vector<Action*> parts(300);
    for (Action*& part : parts) part = delay(0.35f);
    // The call has no length and sits at the very end of 300 * 0.35 = 105 s, where a rounding
    // error in the summed lengths could leave it out.
    parts.push_back(note("end"));
    node->runAction(ease(Ease::In, sequence(parts)));
    step(200);
    EXPECT_THAT(calls, ElementsAre("end"));
}

TEST_F(ActionTest, WhatFadesInIsNeverDrawnAtFullStrengthBefore) {
    director()->post([this] { node->runAction(fadeIn(1)); });
    step();
    // The fade was started by posted work within this same step, yet the node must already be
    // transparent when it is first drawn.
    EXPECT_EQ(node->getOpacity(), 0);
    run(0.5f);
    EXPECT_NEAR(node->getOpacity(), 128, 1);
}

TEST_F(ActionTest, OneActionServesTwoNodes) {
    Node* other = Node::create();
    scene()->addChild(other);
    Action* move = moveTo(1, {10, 0});
    node->runAction(move);
    // Both nodes run the same object at once, so the progress of one must not disturb the other.
    other->runAction(move);
    run(1);
    EXPECT_EQ(node->getPositionX(), 10);
    EXPECT_EQ(other->getPositionX(), 10);
}

}  // namespace
}  // namespace engine
