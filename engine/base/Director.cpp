/*
 * Holds the stage and the frame loop: the running scene, the sizes, the shared managers and
 * `step`, which carries one frame from timers to drawing. A scene change, a posted call or the end
 * of the application is merely noted when asked for. `step` takes up the first two at fixed points
 * of the frame, so a scene is not swapped under a running timer or action. Objects kept for the
 * frame live until the pool is drained, after drawing.
 */
#include "engine/base/Director.h"

#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/action/ActionManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {

struct Director::State {
    Scheduler scheduler;
    ActionManager actions;
    TouchDispatcher touches;
    std::unique_ptr<Renderer> renderer;

    RefPtr<Scene> scene;
    RefPtr<Scene> nextScene;
    RefPtr<Node> notificationNode;

    Size designSize{480, 320};
    Size screenSize{960, 640};
    Vec2 screenCorner;
    float contentScaleFactor = 2;

    float animationInterval = 1.0f / 60;
    int frameCount = 0;
    bool animating = true;
    bool drawing = false;
    bool ended = false;

    std::mutex postMutex;
    std::vector<std::function<void()>> posted;
    std::vector<std::function<void()>> calls;  // taken from `posted`, to run without the lock
};

Director* Director::getInstance() {
    // Never destroyed: objects that end at exit still ask for it.
    static auto* instance = new Director();
    return instance;
}

Director::Director() : _state(new State()) {}
Director::~Director() {
    delete _state;
}

// --- The stage ---

void Director::replaceScene(Scene* scene) {
    if (!scene) {
        LOG_ERROR("replaceScene: no scene");
        return;
    }
    // A second request before the next scene change replaces the first.
    _state->nextScene = scene;
}

Scene* Director::getRunningScene() const {
    return _state->scene;
}

void Director::enterNextScene() {
    // Emptied before the scenes are told, so that a scene asked for by `onExit` or `onEnter` stays
    // noted for the next frame.
    const RefPtr<Scene> next = std::exchange(_state->nextScene, nullptr);
    if (!next || next == _state->scene) return;
    if (const RefPtr<Scene> old = _state->scene) {
        old->keepForFrame();
        old->onExit();
        old->endActionsAndTimers();
    }
    // Set between the two, so that `getRunningScene` names the old scene in its `onExit` and the
    // new one in its `onEnter`.
    _state->scene = next;
    next->onEnter();
}

void Director::setNotificationNode(Node* node) {
    const RefPtr<Node> old = std::exchange(_state->notificationNode, node);
    if (!old || old == node) return;
    old->keepForFrame();
    // The node itself was not entered, so its children alone are told to leave.
    for (const auto& child : old->getChildren()) {
        if (child->isRunning()) child->onExit();
    }
    old->endActionsAndTimers();
}

Node* Director::getNotificationNode() const {
    return _state->notificationNode;
}

void Director::setDesignSize(Size size) {
    _state->designSize = size;
}
Size Director::getDesignSize() const {
    return _state->designSize;
}
void Director::setScreenSize(Size pixels, Vec2 corner) {
    _state->screenSize = pixels;
    _state->screenCorner = corner;
}
Vec2 Director::getScreenCorner() const {
    return _state->screenCorner;
}
Size Director::getScreenSize() const {
    return _state->screenSize;
}

float Director::getPixelsPerPoint() const {
    const auto& [design, screen] = std::tie(_state->designSize, _state->screenSize);
    // A screen of 1200 by 640 over a design of 480 by 320 gives 2.5 and 2, so 2.5 counts and the
    // design fills the screen.
    return std::max(screen.width / design.width, screen.height / design.height);
}

Size Director::getVisibleSize() const {
    return _state->screenSize / getPixelsPerPoint();
}

Vec2 Director::getVisibleOrigin() const {
    const Size visible = getVisibleSize();
    // With a visible size of 480 by 256 in a design of 480 by 320 the origin is (0, 32): 32 points
    // are cut below and 32 above.
    return {(_state->designSize.width - visible.width) / 2, (_state->designSize.height - visible.height) / 2};
}

void Director::setContentScaleFactor(float factor) {
    _state->contentScaleFactor = factor;
}
float Director::getContentScaleFactor() const {
    return _state->contentScaleFactor;
}

// --- Time ---

void Director::step(float dt) {
    // First, so that timers and actions read this frame's time from a test's clock.
    Clock::advanceForTest(dt);
    _state->scheduler.update(dt);
    _state->actions.update(dt);
    runPostedCalls();
    // Before drawing, so that a new scene is drawn in the frame in which it enters.
    enterNextScene();
    _state->actions.start();
    if (_state->drawing) draw();
    drainAutoreleasePool();
    ++_state->frameCount;
}

void Director::runPostedCalls() {
    {
        const std::lock_guard lock(_state->postMutex);
        // The lock is held just for the swap, so a call may itself post without a deadlock; what
        // it posts runs in the next frame.
        std::swap(_state->posted, _state->calls);
    }
    for (const auto& call : _state->calls) call();
    _state->calls.clear();
}

void Director::draw() {
    Renderer& renderer = getRenderer();
    renderer.beginFrame();
    if (_state->scene) _state->scene->visit(renderer, {});
    if (_state->notificationNode) _state->notificationNode->visit(renderer, {});
    renderer.endFrame();
}

void Director::setAnimationInterval(float seconds) {
    _state->animationInterval = seconds;
}
float Director::getAnimationInterval() const {
    return _state->animationInterval;
}
void Director::stopAnimation() {
    _state->animating = false;
}
void Director::startAnimation() {
    _state->animating = true;
}
bool Director::isAnimating() const {
    return _state->animating;
}
int Director::getFrameCount() const {
    return _state->frameCount;
}

void Director::post(std::function<void()> call) {
    const std::lock_guard lock(_state->postMutex);
    _state->posted.push_back(std::move(call));
}

Scheduler& Director::getScheduler() {
    return _state->scheduler;
}
ActionManager& Director::getActionManager() {
    return _state->actions;
}
TouchDispatcher& Director::getTouchDispatcher() {
    return _state->touches;
}

Renderer& Director::getRenderer() {
    // Made at first use, so that frames without drawing need no renderer.
    if (!_state->renderer) _state->renderer = std::make_unique<Renderer>();
    return *_state->renderer;
}

void Director::setDrawing(bool drawing) {
    _state->drawing = drawing;
}

bool Director::saveScreenshot(const std::string& path) {
    if (!_state->drawing) return false;
    // Drawn afresh, so that the picture shows changes made since the last frame.
    draw();
    return getRenderer().readScreen().savePng(path);
}

void Director::end() {
    _state->ended = true;
}
bool Director::hasEnded() const {
    return _state->ended;
}

}  // namespace engine
