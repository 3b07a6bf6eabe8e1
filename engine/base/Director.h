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
    // Changes the scene at the frame boundary; the old one leaves before the new one enters.
    void replaceScene(Scene* scene);
    Scene* getRunningScene() const;
    // A node above every scene that survives their changes. The engine never enters it nor what is hung on it.
    void setNotificationNode(Node* node);
    Node* getNotificationNode() const;

    // The stage in design points, scaled by the larger ratio and centred; what overflows the screen is cut.
    void setDesignSize(Size size);
    Size getDesignSize() const;
    // The corner is where the picture begins in a window that has bars beside it, in pixels from the lower left.
    void setScreenSize(Size pixels, Vec2 corner = {});
    Size getScreenSize() const;
    Vec2 getScreenCorner() const;
    Vec2 getVisibleOrigin() const;
    Size getVisibleSize() const;
    // How many screen pixels a design point takes.
    float getPixelsPerPoint() const;
    // How many pixels of a picture a design point takes.
    void setContentScaleFactor(float factor);
    float getContentScaleFactor() const;

    // --- Time ---
    // Runs one whole frame. The application calls it at the frame interval, a test with its own clock.
    void step(float dt);
    void setAnimationInterval(float seconds);
    float getAnimationInterval() const;
    // Stops the application's frames: it neither steps nor draws, and posted calls wait.
    void stopAnimation();
    void startAnimation();
    bool isAnimating() const;
    int getFrameCount() const;

    // Runs a call on the main thread in the next frame. Any thread may post.
    void post(std::function<void()> call);

    Scheduler& getScheduler();
    ActionManager& getActionManager();
    TouchDispatcher& getTouchDispatcher();
    Renderer& getRenderer();
    // Drawing is switched on by the window once there is a graphics context. Without one the frames run undrawn.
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
