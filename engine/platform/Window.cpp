#define SDL_MAIN_HANDLED
#include "engine/platform/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/control/EditBox.h"
#include "engine/net/SocketIo.h"
#include "engine/platform/Application.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Touch.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isInBackground = false;
// The box that the keyboard types into.
const EditBox* servedBox = nullptr;
// How long what was sent last may take to leave before the process is put to sleep.
constexpr float FLUSH_SECONDS = 0.5f;
// Fingers that are down; a finger's place in the list is its number for the game.
std::vector<SDL_FingerID> fingers;

constexpr SDL_FingerID MOUSE = -1;
constexpr SDL_FingerID NO_FINGER = -2;

Director& director() {
    return *Director::getInstance();
}

TouchDispatcher& touches() {
    return director().getTouchDispatcher();
}

// All of the window in pixels, also the bars beside the picture.
Size windowSize;
Size firstSize;

// What was visible at first stays so: screens are laid out for it. In a window of another shape it has bars beside it.
void updateScreenSize() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    if (width <= 0 || height <= 0) return;
    windowSize = {static_cast<float>(width), static_cast<float>(height)};
    if (firstSize == Size()) firstSize = windowSize;
    const float scale = std::min(windowSize.width / firstSize.width, windowSize.height / firstSize.height);
    const Size picture{std::round(firstSize.width * scale), std::round(firstSize.height * scale)};
    director().setScreenSize(picture, {std::floor((windowSize.width - picture.width) / 2),
                                       std::floor((windowSize.height - picture.height) / 2)});
}

bool createContext() {
    context = SDL_GL_CreateContext(window);
    if (!context) {
        LOG_ERROR("No graphics context: %s", SDL_GetError());
        return false;
    }
    SDL_GL_SetSwapInterval(1);
    director().getRenderer().restore();
    return true;
}

// `x` and `y` are parts of the window from its upper-left corner.
Vec2 toStage(float x, float y) {
    const Vec2 pixel{x * windowSize.width, (1 - y) * windowSize.height};
    return director().getVisibleOrigin() + (pixel - director().getScreenCorner()) / director().getPixelsPerPoint();
}

Vec2 toStage(int x, int y) {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return toStage(static_cast<float>(x) / static_cast<float>(std::max(width, 1)),
                   static_cast<float>(y) / static_cast<float>(std::max(height, 1)));
}

int findFinger(SDL_FingerID finger) {
    const auto found = std::find(fingers.begin(), fingers.end(), finger);
    return found == fingers.end() ? -1 : static_cast<int>(found - fingers.begin());
}

void fingerDown(SDL_FingerID finger, Vec2 point) {
    if (findFinger(finger) >= 0) return;
    int number = findFinger(NO_FINGER);
    if (number < 0) {
        number = static_cast<int>(fingers.size());
        fingers.push_back(finger);
    }
    fingers[number] = finger;
    touches().touchBegan(number, point);
}

void fingerMoved(SDL_FingerID finger, Vec2 point) {
    if (const int number = findFinger(finger); number >= 0) touches().touchMoved(number, point);
}

void fingerUp(SDL_FingerID finger, Vec2 point) {
    const int number = findFinger(finger);
    if (number < 0) return;
    fingers[number] = NO_FINGER;
    touches().touchEnded(number, point);
}

void liftAllFingers() {
    for (size_t i = 0; i < fingers.size(); ++i) {
        if (std::exchange(fingers[i], NO_FINGER) != NO_FINGER) touches().touchCancelled(static_cast<int>(i));
    }
}

void enterBackground() {
    if (isInBackground) return;
    isInBackground = true;
    liftAllFingers();
    if (Application* application = Application::getInstance()) application->applicationDidEnterBackground();
    SocketIoClient::flush(FLUSH_SECONDS);
}

void enterForeground() {
    if (!isInBackground) return;
    isInBackground = false;
    // Phones may take the graphics context of a program that is out of sight.
    if (SDL_GL_MakeCurrent(window, context) != 0) {
        LOG_INFO("The graphics context is lost and made anew");
        contextLost();
        SDL_GL_DeleteContext(context);
        createContext();
    }
    if (Application* application = Application::getInstance()) application->applicationWillEnterForeground();
}

void handleWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
        case SDL_WINDOWEVENT_DISPLAY_CHANGED:  // perhaps with other pixels a point
            updateScreenSize();
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            enterBackground();
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:  // what a maximised window returns with
            enterForeground();
            break;
        default:
            break;
    }
}

void keyPressed(SDL_Keycode key, bool isHeld) {
    EditBox* box = EditBox::getOpenBox();
    const bool isReturn = key == SDLK_RETURN || key == SDLK_KP_ENTER;
    // On the way down: what ends the typing must not press a button as well.
    if (!box && isReturn && !isHeld) touches().keyReleased(KEY_RETURN);
    if (!box) return;
    if (key == SDLK_BACKSPACE) box->deleteBackward();
    if (key == SDLK_TAB) box->openNext();
    if (isReturn) box->pressReturn();
}

void keyReleased(SDL_Keycode key) {
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) {
        // As on a phone, the first press only puts the keyboard away.
        if (EditBox* box = EditBox::getOpenBox())
            box->close();
        else
            touches().keyReleased(KEY_BACK);
    } else if (key == SDLK_HOME || key == SDLK_AC_HOME) {
        touches().keyReleased(KEY_HOME);
    } else if (key == SDLK_F1) {
        touches().keyReleased(KEY_F1);
    }
}

void handleEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
        case SDL_APP_TERMINATING:
            director().end();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            enterBackground();
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            enterForeground();
            break;
        case SDL_WINDOWEVENT:
            handleWindowEvent(event.window);
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) fingerDown(MOUSE, toStage(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            fingerMoved(MOUSE, toStage(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) fingerUp(MOUSE, toStage(event.button.x, event.button.y));
            break;
        case SDL_FINGERDOWN:
            fingerDown(event.tfinger.fingerId, toStage(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERMOTION:
            fingerMoved(event.tfinger.fingerId, toStage(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERUP:
            fingerUp(event.tfinger.fingerId, toStage(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_KEYDOWN:
            keyPressed(event.key.keysym.sym, event.key.repeat != 0);
            break;
        case SDL_KEYUP:
            keyReleased(event.key.keysym.sym);
            break;
        case SDL_TEXTINPUT:
            if (EditBox* box = EditBox::getOpenBox()) box->insertText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            if (EditBox* box = EditBox::getOpenBox()) box->setComposition(event.edit.text);
            break;
        default:
            break;
    }
}

// The keyboard is up while a box is open, and what it composes appears beside that box.
void updateKeyboard() {
    const EditBox* box = EditBox::getOpenBox();
    if (std::exchange(servedBox, box) == box) return;
    if (!box) {
        SDL_StopTextInput();
        return;
    }
    // What is half composed does not move on to the next box.
    SDL_ClearComposition();
    int width = 0;
    SDL_GetWindowSize(window, &width, nullptr);
    // The system counts in points of its own, from the upper left.
    const float pixelSize = static_cast<float>(width) / windowSize.width;
    const float scale = director().getPixelsPerPoint() * pixelSize;
    const Vec2 corner = (box->convertToStageSpace({0, box->getHeight()}) - director().getVisibleOrigin()) * scale +
                        director().getScreenCorner() * pixelSize;
    const SDL_Rect area{static_cast<int>(corner.x), static_cast<int>(windowSize.height * pixelSize - corner.y),
                        static_cast<int>(box->getWidth() * scale), static_cast<int>(box->getHeight() * scale)};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

}  // namespace

bool openWindow(const WindowOptions& options) {
    if (window) return true;
    SDL_SetMainReady();
    // A finger is no mouse and a mouse no finger: otherwise each would be heard twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) {
        LOG_ERROR("No display: %s", SDL_GetError());
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    // Of its own, so that the driver outlives each window: loading it takes longer than all the rest.
    static const int driverLoaded = SDL_GL_LoadLibrary(nullptr);
    if (driverLoaded != 0) LOG_ERROR("No graphics driver: %s", SDL_GetError());
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                         (options.hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_SHOWN);
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              static_cast<int>(options.size.width), static_cast<int>(options.size.height), flags);
    if (!window) LOG_ERROR("No window: %s", SDL_GetError());
    if (!window || !createContext()) {
        closeWindow();
        return false;
    }
    SDL_StopTextInput();
    updateScreenSize();
    director().setDrawing(true);
    return true;
}

void closeWindow() {
    director().setDrawing(false);
    contextLost();
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    firstSize = {};
    fingers.clear();
    servedBox = nullptr;
}

void runFrame(float dt) {
    for (SDL_Event event; window && SDL_PollEvent(&event);) handleEvent(event);
    if (!director().isAnimating()) return;
    director().step(dt);
    if (!window) return;
    updateKeyboard();
    SDL_GL_SwapWindow(window);
}

double getSeconds() {
    return static_cast<double>(SDL_GetPerformanceCounter()) / static_cast<double>(SDL_GetPerformanceFrequency());
}

void waitUntil(double seconds) {
    // While nothing moves, the next event is all there is to wait for.
    if (!director().isAnimating()) {
        SDL_WaitEventTimeout(nullptr, 100);
        return;
    }
    const double rest = seconds - getSeconds();
    if (rest > 0.001) SDL_Delay(static_cast<Uint32>(rest * 1000));
}

bool hasDisplay() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && driver != std::string_view("offscreen") && driver != std::string_view("dummy");
}

void showMessageBox(const std::string& message, const std::string& title) {
    LOG_INFO("%s: %s", title.c_str(), message.c_str());
    if (hasDisplay()) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), message.c_str(), window);
}

Language getDeviceLanguage() {
    static constexpr struct {
        std::string_view code;
        Language language;
    } LANGUAGES[] = {{"en", Language::English}, {"ko", Language::Korean}, {"ja", Language::Japanese},
                     {"zh", Language::Chinese}, {"fr", Language::French}, {"de", Language::German},
                     {"es", Language::Spanish}, {"it", Language::Other},  {"ru", Language::Other},
                     {"hu", Language::Other},   {"pt", Language::Other},  {"ar", Language::Other},
                     {"nb", Language::Other},   {"pl", Language::Other}};

    SDL_Locale* locales = SDL_GetPreferredLocales();
    Language language = Language::English;
    if (locales && locales->language) {
        for (const auto& entry : LANGUAGES) {
            if (entry.code == locales->language) language = entry.language;
        }
    }
    SDL_free(locales);
    return language;
}

}  // namespace engine
