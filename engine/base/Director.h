#pragma once

#include <functional>
#include <string>

#include "engine/base/Scheduler.h"
#include "engine/base/Types.h"

namespace engine {

class ActionManager;
class Node;
class Renderer;
class Scene;
class TouchDispatcher;

// Runs the frames: input, timers, actions, posted calls, drawing. Main thread only, except `post`.
class Director {
public:
    static Director* getInstance();

    // --- The stage ---
    // Takes effect at the frame boundary; the old scene leaves before the new one enters.
    void replaceScene(Scene* scene);
    Scene* getRunningScene() const;
    // Lies above every scene and survives their changes. The engine never enters it nor what is hung on it.
    void setNotificationNode(Node* node);
    Node* getNotificationNode() const;

    // Design points, scaled by the larger ratio and centred; what overflows the screen is cut.
    void setDesignSize(Size size);
    Size getDesignSize() const;
    void setScreenSize(Size pixels);
    Size getScreenSize() const;
    Vec2 getVisibleOrigin() const;
    Size getVisibleSize() const;
    // Screen pixels a design point.
    float getPixelsPerPoint() const;
    // Picture pixels a design point.
    void setContentScaleFactor(float factor);
    float getContentScaleFactor() const;

    // --- Time ---
    // Runs one whole frame. The application calls it at the frame interval, a test with its own clock.
    void step(float dt);
    void setAnimationInterval(float seconds);
    float getAnimationInterval() const;
    // While stopped, the application neither steps nor draws; posted calls wait.
    void stopAnimation();
    void startAnimation();
    bool isAnimating() const;
    int getFrameCount() const;

    // From any thread: runs the call on the main thread in the next frame.
    void post(std::function<void()> call);

    Scheduler& getScheduler();
    ActionManager& getActionManager();
    TouchDispatcher& getTouchDispatcher();
    Renderer& getRenderer();
    // Switched on by the window once there is a graphics context. Without one the frames run undrawn.
    void setDrawing(bool drawing);

    // Draws the stage as it is and writes it as a PNG.
    bool saveScreenshot(const std::string& path);

    // Ends the application after this frame.
    void end();
    bool hasEnded() const;

private:
    Director();
    ~Director();

    void enterNextScene();
    void runPostedCalls();
    void draw();

    struct State;
    State* _state;
};

}  // namespace engine
