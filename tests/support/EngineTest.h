#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>

#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/storage/Files.h"

namespace engine {

// An engine without a window: an empty scene on the stage, a clock that only moves with the steps, and a finger.
class EngineTest : public ::testing::Test {
protected:
    static constexpr float FRAME = 1.0f / 60;
    static constexpr int64_t START_TIME = 1'577'872'800'000;  // 2020-01-01, 10:00 UTC

    void SetUp() override {
        Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
        Clock::setForTest(START_TIME);
        seedRandom(1);
        director()->setNotificationNode(nullptr);
        showScene(Scene::create());
    }

    // Leaves an empty stage, so that nothing of one test reaches into the next.
    void TearDown() override {
        director()->setNotificationNode(nullptr);
        showScene(Scene::create());
        Clock::setForTest(-1);
    }

    static Director* director() { return Director::getInstance(); }
    static Scene* scene() { return director()->getRunningScene(); }

    static void showScene(Scene* next) {
        director()->replaceScene(next);
        director()->step(0);
    }

    static void step(float seconds = FRAME) { director()->step(seconds); }

    // At the usual pace of frames.
    static void run(float seconds) {
        const int frames = static_cast<int>(std::lround(seconds / FRAME));
        for (int i = 0; i < frames; ++i) director()->step(FRAME);
    }

    // --- The finger; stage points ---
    static TouchDispatcher& finger() { return director()->getTouchDispatcher(); }

    static Vec2 centreOf(const Node* node) {
        return node->convertToStageSpace({node->getWidth() / 2, node->getHeight() / 2});
    }

    static void tap(Vec2 point) {
        finger().touchBegan(0, point);
        step();
        finger().touchEnded(0, point);
        step();
    }
    // Fails when there is no such node.
    static void tap(const Node* node) {
        ASSERT_TRUE(node);
        tap(centreOf(node));
    }

    // Puts the finger down and moves it there in one frame a step; `lift` it afterwards.
    static void drag(Vec2 from, Vec2 to, int steps = 5) {
        finger().touchBegan(0, from);
        step();
        for (int i = 1; i <= steps; ++i) {
            finger().touchMoved(0, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
            step();
        }
    }
    static void lift(Vec2 point) {
        finger().touchEnded(0, point);
        step();
    }
    static void swipe(Vec2 from, Vec2 to, int steps = 5) {
        drag(from, to, steps);
        lift(to);
    }

    static void pressBackKey() {
        finger().keyReleased(KEY_BACK);
        step();
    }
};

}  // namespace engine
