#pragma once

#include <string>

#include "engine/base/Types.h"

namespace engine {

// The program's side of the process's life. Constructing one makes it the application.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* getInstance();

    // Called once the window is ready. The foreground handler follows right after; then background and foreground in
    // turn.
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
};

enum class Language { English, Korean, Japanese, Chinese, French, German, Spanish, Other };
// The device's language. One that the game does not know counts as English.
Language getDeviceLanguage();

void showMessageBox(const std::string& message, const std::string& title);

struct WindowOptions {
    std::string title;
    Size size{960, 640};
    bool hidden = false;
};

// Opens the window with its graphics context and input. Under SDL_VIDEODRIVER=offscreen it needs no display.
bool openWindow(const WindowOptions& options);
// Whether anybody can see the window.
bool hasDisplay();
void closeWindow();
// Runs frames until the window is closed or `Director::end` is called.
int runApplication();
// Handles waiting input and runs one frame of the given length; for tests and screenshots.
void runFrame(float dt);

}  // namespace engine
